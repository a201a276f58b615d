using Corvane.Dravolin.Control.Devices;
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
    private const float High = 40, WordsWidth = 360;

    private static readonly (ControlAction Action, string Attack, string Defence)[] Lines =
    [
        (ControlAction.Pass, "control_pass", "control_switch"),
        (ControlAction.Shoot, "control_shoot", "control_tackle"),
        (ControlAction.Special, "control_sprint", "control_slide"),
    ];

    private readonly Text[] caps = new Text[Lines.Length];
    private readonly Column keys = new(8) { Align = Align.Start }, mouse = new(8) { Align = Align.Start };

    public KeyReminder()
    {
        Align = Align.Start;
        Children.Add(keys);
        Children.Add(mouse);
        for (int i = 0; i < Lines.Length; i++)
        {
            caps[i] = new Text("", new TextStyle(22, 800), Theme.Ink) { Left = 13, Right = 13 };
            keys.Children.Add(Line(Signs.KeyCap(caps[i], High), Both(Lines[i].Attack, Lines[i].Defence)));
        }
        ByMouse(Icons.MouseRight, $"{Loc.Get("control_run")} ({Loc.Get("help_mouse_hold")}) / {Loc.Get("control_trick")} ({Loc.Get("help_mouse_click")})");
        ByMouse(Icons.Click, Both("control_pass", "control_switch"));
        ByMouse(Icons.Drag, Both("control_shoot", "control_slide"));
        ByMouse(Icons.Tackle, Loc.Get("hint_chase"));

        void ByMouse(Texture sign, string does) => mouse.Children.Add(Line(Widgets.Icon(sign, High, Theme.Haze), does));
    }

    private static string Both(string attack, string defence) => $"{Loc.Get(attack)} / {Loc.Get(defence)}";

    private static Row Line(Widget sign, string does) =>
        new(16) { Children = { sign, new Text(does, Theme.Body(26), Theme.Haze) { MaxWidth = WordsWidth } } };

    /// <summary>Hidden on touch screens, whose buttons are labelled.</summary>
    public void Tell(PlayerInputManager? controls)
    {
        Visible = controls is { IsOnScreen: false };
        if (!Visible) return;
        // The Escape key alone doesn't mean that the user plays with keys.
        bool byMouse = controls!.OnlyPoints || (controls.World.Input.LastSource == InputSource.Keyboard && PlayerSettings.Hands == Hands.OnMouse);
        (keys.Visible, mouse.Visible) = (!byMouse, byMouse);
        for (int i = 0; i < caps.Length; i++) caps[i].Value = controls!.Keys.CapOf(Lines[i].Action);
    }
}
