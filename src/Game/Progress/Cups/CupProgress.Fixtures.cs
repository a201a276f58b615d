using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Progress.Cups;

/// <summary>The cup's matches, as they are announced and set up.</summary>
public abstract partial class CupProgress
{
    /// <summary>The first open match. Null before the qualification and after the final.</summary>
    public Fixture? Next =>
        Matches.FirstOrDefault(m => m is { Open: true, Completed: false, Stage: not CupMatchStage.Trophy }) is { } match ? FixtureOf(match) : null;

    /// <summary>True if there is a match to play: a new one, or a won one that may be played again for fun.</summary>
    public bool HasMatchToPlay =>
        Matches.Any(m => m is { Open: true, Stage: not CupMatchStage.Trophy } && !(m.Completed && Rules.StartsWithKnockout));

    /// <summary>Also for a match that is played again for fun.</summary>
    public Fixture FixtureOf(CupMatchProgressNode match)
    {
        int slot = SlotOf(match);
        bool isGroup = match.Stage == CupMatchStage.Group;
        (int home, int away) = Rules.IsSecondLeg(slot) ? (match.EnemyTeamId, MyTeam) : (MyTeam, match.EnemyTeamId);
        return new Fixture(home, away, MyTeam, TitleOf(match),
            info => info.SetCupGame(Rules.Type, match.LevelId, isGroup ? slot + 1 : 0, isGroup ? 0 : slot))
        {
            StadiumId = Rules.Level(match.LevelId)?.StadiumId ?? 1, IsSecondLeg = Rules.IsSecondLeg(slot),
        };
    }

    public int SlotOf(CupMatchProgressNode match) => save!.GetMatchIndex(match.LevelId);

    /// <summary>For example "Round 2" or "Semi-final".</summary>
    public string TitleOf(CupMatchProgressNode match)
    {
        int slot = SlotOf(match), inPlayoff = slot - Rules.GroupMatches.Length;
        if (match.Stage == CupMatchStage.Group) return $"{Loc.Get("label_round")} {slot + 1}";
        int untilFinal = Rules.PlayoffMatches.Length - 1 - inPlayoff;
        if (Rules.StartsWithKnockout) untilFinal = (untilFinal + 1) / 2; // all rounds except the final have two legs
        return Loc.Get($"tournament_stage{TournamentProgressSave.Final - untilFinal}");
    }
}
