using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Club.Common;
using Corvane.Dravolin.Screens.Club.Statistics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club;

/// <summary>The four objectives of the season, with the club's progress and the coins to claim.</summary>
public sealed class RealCareerSeasonObjectivesUI() : RealCareerSubsceneUI("label_season_objectives")
{
    private const float CardHeight = 872;

    /// <summary>Opens a page of the statistics.</summary>
    public required Action<RealCareerStatisticsSubsceneType> Follow { get; init; }

    protected override void Fill()
    {
        var cards = new Row(26) { Left = 0, Right = 0, Height = CardHeight, Align = Align.Stretch, Comes = From.Below.OneByOne };
        foreach (RealCareerSeasonObjectiveProgressItem goal in Tables.AvailableSeasonObjectives)
            if (goal.Definition is { } asked)
                cards.Children.Add(new RealCareerSeasonObjective(goal, asked, Tables, MyClub) { Grow = 1, Claim = Claim, Follow = Follow });
        Stage.Children.Add(cards);
    }

    private void Claim(RealCareerSeasonObjective card)
    {
        if (Tables.ClaimSeasonObjective(card.ProgressItem) is not (> 0 and var coins)) return;
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.AchievementClaim);
        MainMenu.Instance?.TopLeftMenu.UpdateCurrency(coins);
        card.UpdateSeasonObjective();
        card.Celebrate();
    }
}
