using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress.Tournaments;

/// <summary>Result of one leg. Home means the tie's first team and away the second, wherever the leg was played.</summary>
public sealed class TournamentProgressMatchResult
{
    [JsonConstructor]
    internal TournamentProgressMatchResult() { }
    public TournamentProgressMatchResult(int homeGoals, int awayGoals, int winner) => Set(homeGoals, awayGoals, winner);

    [JsonInclude] public int HomeGoals { get; private set; }
    [JsonInclude] public int AwayGoals { get; private set; }
    /// <summary>The winner of the shoot-out: 1 the first team, 2 the second, 0 if there was none.</summary>
    [JsonInclude] public int Winner { get; private set; }

    /// <summary>Goal difference of the first team on the pitch, without the extra goal for the shoot-out.</summary>
    internal int Lead => HomeGoals - AwayGoals - Winner switch { 1 => 1, 2 => -1, _ => 0 };

    public void Set(int home, int away, int winner) => (HomeGoals, AwayGoals, Winner) = (home, away, winner);
}

/// <summary>A tie between two teams; the winner goes on.</summary>
public sealed class TournamentProgressMatch : IScheduledGame
{
    [JsonConstructor]
    internal TournamentProgressMatch() { }
    public TournamentProgressMatch(int stage, int firstTeamID, int secondTeamID, bool hasTwoMatches = true) =>
        (Stage, FirstTeamID, SecondTeamID, HasTwoMatches) = (stage, firstTeamID, secondTeamID, hasTwoMatches);

    /// <summary>0 first round, 1 quarter-final, 2 semi-final, 3 final.</summary>
    [JsonInclude] public int Stage { get; private set; }
    [JsonInclude] public int FirstTeamGroupNum { get; private set; }
    [JsonInclude] public int FirstTeamGroupPos { get; private set; }
    [JsonInclude] public int SecondTeamGroupNum { get; private set; }
    [JsonInclude] public int SecondTeamGroupPos { get; private set; }
    [JsonInclude] public int FirstTeamID { get; private set; }
    [JsonInclude] public int SecondTeamID { get; private set; }
    [JsonInclude, JsonPropertyName("winnerID")] internal int KnownWinner { get; private set; }
    [JsonInclude] public TournamentProgressMatchResult? FirstGame { get; private set; }
    [JsonInclude] public TournamentProgressMatchResult? SecondGame { get; private set; }
    [JsonInclude] public bool HasTwoMatches { get; private set; }

    int IScheduledGame.Round => Stage;
    int IScheduledGame.HomeTeamId => FirstTeamID;
    int IScheduledGame.AwayTeamId => SecondTeamID;

    public bool WasPlayed => FirstGame != null && (SecondGame != null || !HasTwoMatches);
    public bool Has(int teamId) => FirstTeamID == teamId || SecondTeamID == teamId;
    [JsonIgnore] public int WinnerID => KnownWinner != 0 ? KnownWinner : KnownWinner = GetWinner();

    public string FirstTeamPlaceholderName => $"{SeasonProgressGroup.GroupNumToName(FirstTeamGroupNum)}{FirstTeamGroupPos}";
    public string SecondTeamPlaceholderName => $"{SeasonProgressGroup.GroupNumToName(SecondTeamGroupNum)}{SecondTeamGroupPos}";

    internal IEnumerable<TournamentProgressMatchResult> Legs =>
        FirstGame == null ? [] : SecondGame == null ? [FirstGame] : [FirstGame, SecondGame];

    /// <summary>Goals of the first and the second team in all legs played so far.</summary>
    public (int First, int Second) Aggregate => (Legs.Sum(l => l.HomeGoals), Legs.Sum(l => l.AwayGoals));

    /// <summary>0 while the tie is level.</summary>
    public int GetWinner()
    {
        if (FirstGame == null) return 0;
        (int first, int second) = Aggregate;
        return (SecondGame ?? FirstGame).Winner switch
        {
            1 => FirstTeamID,
            2 => SecondTeamID,
            _ => first > second ? FirstTeamID : second > first ? SecondTeamID : 0,
        };
    }

    /// <summary>Adds the result of the next leg. Ignored if the tie is complete.</summary>
    public void AddResult(int home, int away, int forcedWinner)
    {
        if (WasPlayed) return;
        var leg = new TournamentProgressMatchResult(home, away, forcedWinner);
        if (FirstGame == null) FirstGame = leg;
        else SecondGame = leg;
    }

    /// <summary>Simulates a shoot-out. The winner gets one extra goal in the last leg.</summary>
    internal void AutoPenaltyPlay()
    {
        int first, second;
        do (first, second) = (Utils.RandomPenaltyScore(), Utils.RandomPenaltyScore());
        while (first == second);
        TournamentProgressMatchResult last = (SecondGame ?? FirstGame)!;
        if (first > second) last.Set(last.HomeGoals + 1, last.AwayGoals, 1);
        else last.Set(last.HomeGoals, last.AwayGoals + 1, 2);
    }
}
