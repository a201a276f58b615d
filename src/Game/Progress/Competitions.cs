namespace Corvane.Dravolin.Progress;

public static class Competitions
{
    private static readonly ICompetition League = new LeagueMatch();

    /// <summary>The competition of the match that is set up.</summary>
    public static ICompetition Of(GameInfo info) => info.GameType switch
    {
        GameType.QuickMatch => new FriendlyMatch(info),
        _ => League,
    };

    /// <summary>The cups whose goals daily quests ask for, in the order that the quests number them; -1: not one of them.</summary>
    public static int GetNodePoolIndex(GameType type) => Array.IndexOf(NodeGameModePool, type);

    private static readonly GameType[] NodeGameModePool = [GameType.Copa, GameType.Euro, GameType.LoC, GameType.Qatar];

    private sealed class LeagueMatch : ICompetition;
}
