using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Progress.Results;

/// <summary>A finished match from the player's side. A shoot-out counts as one goal for its winner.</summary>
/// <param name="AddStatistics">Adds what the team's players did to the competition's numbers.</param>
public readonly record struct MatchResult(int My, int Their, bool WasShootout = false, Action<TeamStats>? AddStatistics = null)
{
    public bool Won => My > Their;
}

/// <summary>What a match means to the competition it belongs to. The match itself knows none of them.</summary>
public interface ICompetition
{
    /// <summary>Time is up: must somebody win now?</summary>
    bool NeedsWinner(int my, int their);

    /// <summary>Books the result. A trophy is lifted on the pitch at once.</summary>
    TrophyDefinition? Record(MatchResult result, IRewards rewards);
}

/// <summary>Finds the competition of a match. Rooms above announce their own.</summary>
public sealed class Competitions
{
    private static readonly OnePerWorld<Competitions> One = new(static () => new Competitions());

    private readonly Dictionary<GameType, ICompetition> known = new()
    {
        [GameType.QuickMatch] = new Friendly(),
        [GameType.Season] = new SeasonMatches(),
        [GameType.Tournament] = new TournamentMatches(),
        [GameType.Pratcise] = new CareerMatches(),
        [GameType.DailyChallenge] = new SpecialMatches(),
        [GameType.Copa] = new CupMatches<CopaProgress>(),
        [GameType.Euro] = new CupMatches<EuroProgress>(),
        [GameType.LoC] = new CupMatches<LoCProgress>(),
        [GameType.Qatar] = new CupMatches<QatarProgress>(),
    };

    /// <summary>That of the match set up in <see cref="GameInfo"/>.</summary>
    public static ICompetition Current => One.Value.known.GetValueOrDefault(GameInfo.Instance.GameType) ?? One.Value.known[GameType.QuickMatch];

    public static void Announce(GameType type, ICompetition competition) => One.Value.known[type] = competition;

    private sealed class Friendly : ICompetition
    {
        public bool NeedsWinner(int my, int their) => my == their;
        public TrophyDefinition? Record(MatchResult result, IRewards rewards) => null;
    }
}
