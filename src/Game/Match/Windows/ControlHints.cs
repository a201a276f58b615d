using System.Numerics;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>How to play, at the lower right, in the words of the device in use. It goes after some time of play.</summary>
internal sealed class ControlHints : Widget
{
    private const string SeenKey = "controlHintsSeen";
    /// <summary>Seconds of play after which everybody knows.</summary>
    private const float Enough = 45;

    private readonly Row keys, swipes;
    private readonly Text[] caps = new Text[3];
    private float seen = -1;

    public ControlHints()
    {
        swipes = new Row(14)
        {
            Right = 0, Bottom = 0,
            Children =
            {
                Hint(Widgets.Icon(Icons.Swipe, 34), Loc.Get("hint_swipe", "Swipe to shoot")),
                Hint(Widgets.Icon(Icons.Pass, 34), Loc.Get("hint_tap", "Tap a team-mate to pass")),
            },
        };
        keys = new Row(14)
        {
            Right = 0, Bottom = 0,
            Children =
            {
                Hint(KeyCap(0), Loc.Get("control_pass", "Pass")), Hint(KeyCap(1), Loc.Get("control_shoot", "Shoot")), Hint(KeyCap(2), Loc.Get("control_sprint", "Sprint")),
            },
        };
        Visible = false;
        Children.Add(swipes);
        Children.Add(keys);
    }

    private static Plate Hint(Widget sign, string text) => new(Theme.Plate(Theme.Ink.Fade(0.62f)))
    {
        Height = 64, Children = { new Row(14) { Padding = new Vector2(26, 0), Children = { sign, new Text(text, Theme.Body(26)) } } },
    };

    private Plate KeyCap(int index)
    {
        caps[index] = new Text("", new TextStyle(20, 800), Theme.Ink) { Left = 12, Right = 12 };
        return new Plate(new Face(Theme.White) { Radius = 9, EdgeDepth = 4, Edge = Theme.Haze }) { Height = 36, Children = { caps[index] } };
    }

    /// <param name="isQuiet">Something else asks for the player's attention.</param>
    public void Follow(PlayerInputManager controls, bool touches, bool isQuiet)
    {
        if (seen < 0) seen = controls.World.Preferences.GetInt(SeenKey, 0) > 0 ? Enough : 0;
        swipes.Visible = touches && controls.IsSwipe;
        keys.Visible = !touches;
        Visible = seen < Enough && !isQuiet;
        if (!Visible) return;
        for (int i = 0; i < caps.Length; i++) caps[i].Value = controls.Keys.CapOf((ControlAction)i);
        seen += controls.World.Time.DeltaTime;
        Alpha = MathF.Min(1, (Enough - seen) / 2);
        if (seen >= Enough) controls.World.Preferences.SetInt(SeenKey, 1);
    }
}
