using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>In a pause: what the keys do, with the ball and without it, for whoever has forgotten.</summary>
internal sealed class KeyReminder : Column
{
    private static readonly (ControlAction Action, string Attack, string Defence)[] Lines =
    [
        (ControlAction.Pass, "control_pass", "control_switch"),
        (ControlAction.Shoot, "control_shoot", "control_tackle"),
        (ControlAction.Special, "control_sprint", "control_slide"),
    ];

    private readonly Text[] caps = new Text[Lines.Length];

    public KeyReminder() : base(8)
    {
        Align = Align.Start;
        for (int i = 0; i < Lines.Length; i++)
        {
            caps[i] = new Text("", new TextStyle(22, 800), Theme.Ink) { Left = 13, Right = 13 };
            var words = new Text($"{Loc.Get(Lines[i].Attack)} / {Loc.Get(Lines[i].Defence)}", Theme.Body(26), Theme.Haze);
            Children.Add(new Row(16) { Children = { Signs.KeyCap(caps[i], 40), words } });
        }
    }

    /// <summary>Fingers have buttons that say it themselves.</summary>
    public void Tell(PlayerInputManager? controls)
    {
        Visible = controls is { OnlyPoints: false };
        if (!Visible) return;
        for (int i = 0; i < caps.Length; i++) caps[i].Value = controls!.Keys.CapOf(Lines[i].Action);
    }
}
