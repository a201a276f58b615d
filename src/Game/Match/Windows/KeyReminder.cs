using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>Lists the keys in the pause, with their uses in attack and defence.</summary>
internal sealed class KeyReminder : Column
{
    private static readonly (ControlAction Action, string Attack, string Defence)[] Lines =
    [
        (ControlAction.Pass, "control_pass", "control_switch"),
        (ControlAction.Shoot, "control_shoot", "control_tackle"),
        (ControlAction.Special, "control_sprint", "control_slide"),
    ];

    private static readonly (Texture Sign, string Attack, string Defence)[] ByMouse =
    [
        (Icons.MouseRight, "control_run", "control_sprint"),
        (Icons.Click, "control_pass", "control_switch"),
        (Icons.Drag, "control_shoot", "control_slide"),
    ];

    private readonly Text[] caps = new Text[Lines.Length];
    private readonly Row[] keys = new Row[Lines.Length], mouse = new Row[ByMouse.Length];

    public KeyReminder() : base(8)
    {
        Align = Align.Start;
        for (int i = 0; i < Lines.Length; i++)
        {
            caps[i] = new Text("", new TextStyle(22, 800), Theme.Ink) { Left = 13, Right = 13 };
            Children.Add(keys[i] = Line(Signs.KeyCap(caps[i], 40), Lines[i].Attack, Lines[i].Defence));
        }
        for (int i = 0; i < ByMouse.Length; i++)
            Children.Add(mouse[i] = Line(Widgets.Icon(ByMouse[i].Sign, 40, Theme.Haze), ByMouse[i].Attack, ByMouse[i].Defence));
    }

    private static Row Line(Widget sign, string attack, string defence) =>
        new(16) { Children = { sign, new Text($"{Loc.Get(attack)} / {Loc.Get(defence)}", Theme.Body(26), Theme.Haze) } };

    /// <summary>Hidden on touch screens, whose buttons are labelled.</summary>
    public void Tell(PlayerInputManager? controls)
    {
        Visible = controls is { IsOnScreen: false };
        if (!Visible) return;
        // The Escape key alone doesn't mean that the user plays with keys.
        bool byMouse = controls!.OnlyPoints || (controls.World.Input.LastSource == InputSource.Keyboard && PlayerSettings.Hands == Hands.OnMouse);
        foreach (Row line in keys) line.Visible = !byMouse;
        foreach (Row line in mouse) line.Visible = byMouse;
        for (int i = 0; i < caps.Length; i++) caps[i].Value = controls!.Keys.CapOf(Lines[i].Action);
    }
}
