using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Daily;

/// <summary>Shows whether this cycle has double rewards and how to get them, and what tomorrow brings: a higher division or double rewards.</summary>
internal sealed class DoubleRewards : Widget
{
    /// <summary>Ends before the name of the first level.</summary>
    private const float WordsWidth = 385, BadgeWidth = 96;

    private readonly Text title = new("", Theme.Display(36)) { MaxWidth = WordsWidth },
        hint = new("", Theme.Body(24)) { Wraps = true, Width = WordsWidth };
    private readonly Plate badge = new(Theme.Plate(Theme.Aqua, 14)) { Width = BadgeWidth, Height = 84 };
    private readonly Text factor = new("", Theme.Display(58), Theme.Ink);
    private readonly Text gain = new("", Theme.Display(36)) { MaxWidth = WordsWidth };
    private readonly Image picture = new() { Width = BadgeWidth };
    private readonly Row tomorrow;

    public DoubleRewards()
    {
        (Left, Top, Width) = (64, Theme.BelowBar, 540);
        badge.Children.Add(factor);
        var words = new Column(6) { Align = Align.Start, Children = { title, hint } };
        var rewards = new Row(22) { Align = Align.Start, Children = { badge, words } };
        var when = new Column(2) { Align = Align.Start, Children = { gain, new Text(Loc.Get("challenge_reward_tomorrow"), Theme.Label(22)) } };
        tomorrow = new Row(22) { Children = { picture, when } };
        Children.Add(new Column(18) { Left = 0, Top = 0, Align = Align.Start, Children = { rewards, tomorrow } });
    }

    /// <param name="promotedTo">The division that the player is about to reach. Null if there is none.</param>
    public void DoubleRewardTexts(bool isDouble, int? promotedTo)
    {
        tomorrow.Visible = promotedTo != null || !isDouble;
        (picture.Texture, picture.Height, gain.Value) = promotedTo is { } next
            ? (DailyChallengeLadder.Shield(next), 77, Loc.Get($"division_{next}")) : (Icons.Gift, 62, Loc.Get("challenge_reward_prefix"));
        (factor.Value, badge.Alpha) = (isDouble ? "×2" : "×1", isDouble ? 1 : 0.6f);
        title.Value = Loc.Get(isDouble ? "challenge_bonus_active" : "challenge_bonus_inactive");
        hint.Value = string.Format(Loc.Get(isDouble ? "challenge_return_keep" : "challenge_return_activate"), Loc.Get("challenge_return_tomorrow"));
    }
}
