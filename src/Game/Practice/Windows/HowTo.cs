using Corvane.Dravolin.Control;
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
    private static readonly (Can Can, ControlAction? Action, string Key, Texture Button, Texture Gesture)[] All =
    [
        (Can.Move, null, "control_run", Icons.Stick, Icons.Stick),
        (Can.Pass, ControlAction.Pass, "control_pass", Icons.Pass, Icons.Tap),
        (Can.Shoot, ControlAction.Shoot, "control_shoot", Icons.Shoot, Icons.Swipe),
        (Can.Special, ControlAction.Special, "control_sprint", Icons.Sprint, Icons.Sprint),
        (Can.JumpLeft, ControlAction.Pass, "button_left", Icons.Left, Icons.Tap),
        (Can.JumpRight, ControlAction.Shoot, "button_right", Icons.Right, Icons.Tap),
    ];

    private readonly List<(Text Cap, Plate Key, Image Sign, int Which)> shown = [];
    private InputSource source;

    private readonly Row row = new(26) { Shrinks = true };

    public HowTo() => Children.Add(row);

    public void Set(Can can)
    {
        row.Children.Clear();
        shown.Clear();
        source = (InputSource)(-1);
        for (int i = 0; i < All.Length; i++)
        {
            if (!can.HasFlag(All[i].Can)) continue;
            var cap = new Text("", new TextStyle(26, 800), Theme.White) { Left = 14, Right = 14 };
            var key = new Plate(new Face(Theme.Azure) { Radius = 10, EdgeDepth = 5, Edge = Theme.Royal }) { Height = 46, Children = { cap } };
            Image sign = Widgets.Icon(Icons.Stick, 46, Theme.Azure);
            shown.Add((cap, key, sign, i));
            row.Children.Add(new Row(12) { Children = { key, sign, new Text(Loc.Get(All[i].Key), Theme.Body(28, 700), Theme.BodyOnWhite) } });
        }
    }

    public void Follow(World world)
    {
        if (world.Input.LastSource == source || PlayerInputManager.Instance is not { } controls) return;
        source = world.Input.LastSource;
        bool touches = source == InputSource.Pointer;
        foreach ((Text cap, Plate key, Image sign, int which) in shown)
        {
            (_, ControlAction? action, _, Texture button, Texture gesture) = All[which];
            (key.Visible, sign.Visible) = (!touches, touches);
            sign.Texture = controls.IsSwipe ? gesture : button;
            cap.Value = action is { } a ? controls.Keys.CapOf(a) : source == InputSource.Gamepad ? "L" : controls.Keys.RunsOnArrows ? "← ↑ ↓ →" : "W A S D";
        }
    }
}
