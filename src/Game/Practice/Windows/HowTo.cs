using Corvane.Dravolin.Control;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>The keys, buttons or gestures of a level, in the signs of the hand that plays now.</summary>
internal sealed class HowTo : Widget
{
    // A ring with a knob is how the stick looks on the screen.
    private static readonly (Can Can, ControlAction? Action, string Key, Texture Gesture)[] All =
    [
        (Can.Move, null, "control_run", Icons.Target),
        (Can.Turn, null, "hint_aim", Icons.Target),
        (Can.Pass, ControlAction.Pass, "control_pass", Icons.Tap),
        (Can.Shoot, ControlAction.Shoot, "control_shoot", Icons.Swipe),
        (Can.Special, ControlAction.Special, "control_sprint", Icons.Sprint),
        (Can.ForTricks, ControlAction.Special, "control_trick", Icons.Sprint),
        (Can.JumpLeft, ControlAction.Pass, "button_left", Icons.Tap),
        (Can.JumpRight, ControlAction.Shoot, "button_right", Icons.Tap),
    ];

    private readonly List<(Text Cap, Plate Key, Image Sign, int Which)> shown = [];
    private InputSource source;

    private readonly Row row = new(26) { Left = 0, Shrinks = true, Pivot = new System.Numerics.Vector2(0, 0.5f) };

    public HowTo() => Children.Add(row);

    /// <param name="aims">The stick turns the arrow and moves nobody.</param>
    public void Set(Can can, bool aims)
    {
        row.Children.Clear();
        shown.Clear();
        source = (InputSource)(-1);
        for (int i = 0; i < All.Length; i++)
        {
            if (!can.HasFlag(All[i].Can) || IsSaidAlready(can, i)) continue;
            var cap = new Text("", new TextStyle(26, 800), Theme.White) { Left = 14, Right = 14 };
            var key = new Plate(new Face(Theme.Azure) { Radius = 10, EdgeDepth = 5, Edge = Theme.Royal }) { Height = 46, Children = { cap } };
            Image sign = Widgets.Icon(Icons.Stick, 46, Theme.Azure);
            shown.Add((cap, key, sign, i));
            string does = Loc.Get(WordFor(can, i, aims));
            if (All[i].Can == Can.Special && can.HasFlag(Can.ForTricks)) does = $"{Loc.Get("control_trick")} / {does}";
            var word = new Text(does, Theme.Body(28, 700), Theme.BodyOnWhite);
            row.Children.Add(new Row(12) { Children = { key, sign, word } });
        }
    }

    /// <summary>One key for both: a tap plays a trick, held it sprints.</summary>
    private static bool IsSaidAlready(Can can, int i) => All[i].Can == Can.ForTricks && can.HasFlag(Can.Special);

    /// <summary>Who defends hunts and slides with the same keys.</summary>
    private static string WordFor(Can can, int i, bool aims) => All[i].Can switch
    {
        Can.Move when aims => "hint_aim",
        Can.Shoot when can.HasFlag(Can.AlwaysChase) || RivalsHaveBall => "control_tackle",
        Can.Special when can.HasFlag(Can.AlwaysSwipeSlide) => "control_slide",
        _ => All[i].Key,
    };

    private static bool RivalsHaveBall =>
        PratciseGame.Instance?.ControlledPlayer is { } man && Ball.Instance?.Owner is { } owner && owner.ParentTeam != man.ParentTeam;

    private string CapsThatRun(PlayerInputManager controls) =>
        source == InputSource.Gamepad ? "L" : controls.Keys.RunsOnArrows ? "← ↑ ↓ →" : "W A S D";

    /// <summary>Whoever takes to another hand reads its signs at once.</summary>
    public void Follow(World world)
    {
        if (world.Input.LastSource == source || PlayerInputManager.Instance is not { } controls) return;
        source = world.Input.LastSource;
        foreach ((Text cap, Plate key, Image sign, int which) in shown)
        {
            (_, ControlAction? action, _, Texture gesture) = All[which];
            // Whoever holds a mouse runs by the stick on the screen, but has keys as well.
            bool byMouse = source == InputSource.Pointer, swipes = byMouse && controls.IsSwipe && action != null;
            (key.Visible, sign.Visible, sign.Texture) = (!swipes, swipes || (byMouse && action == null), gesture);
            cap.Value = action is { } a ? controls.Keys.CapOf(a) : CapsThatRun(controls);
        }
    }
}
