using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Daily;

/// <summary>Whether this ring counts twice, and what to do for it.</summary>
internal sealed class DoubleRewards : Widget
{
    private readonly Text title = new("", Theme.Display(36)), hint = new("", Theme.Body(24)) { Wraps = true, Width = 320 };
    private readonly Plate badge = new(Theme.Plate(Theme.Aqua, 14)) { Width = 96, Height = 84 };
    private readonly Text factor = new("", Theme.Display(58), Theme.Ink);

    public DoubleRewards()
    {
        (Left, Top, Width) = (64, Theme.BelowBar, 460);
        badge.Children.Add(factor);
        var words = new Column(6) { Align = Align.Start, Children = { title, hint } };
        Children.Add(new Row(22) { Left = 0, Top = 0, Align = Align.Start, Children = { badge, words } });
    }

    public void Tell(bool isDouble)
    {
        (factor.Value, badge.Alpha) = (isDouble ? "×2" : "×1", isDouble ? 1 : 0.6f);
        title.Value = Loc.Get(isDouble ? "challenge_bonus_active" : "challenge_bonus_inactive");
        hint.Value = string.Format(Loc.Get(isDouble ? "challenge_return_keep" : "challenge_return_activate"), Loc.Get("challenge_return_tomorrow"));
    }
}
