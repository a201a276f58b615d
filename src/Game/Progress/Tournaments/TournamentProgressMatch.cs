using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress.Tournaments;

/// <summary>One leg; goals of the tie's first and second team, whoever was the host.</summary>
public sealed class TournamentProgressMatchResult
{
    [JsonConstructor]
    internal TournamentProgressMatchResult() { }
    public TournamentProgressMatchResult(int homeGoals, int awayGoals, int winner) => Set(homeGoals, awayGoals, winner);

    [JsonInclude] public int HomeGoals { get; private set; }
    [JsonInclude] public int AwayGoals { get; private set; }
    /// <summary>Who won the shoot-out and with it the tie: 1 the first team, 2 the second, 0 there was none.</summary>
    [JsonInclude] public int Winner { get; private set; }

    /// <summary>By how many goals the first team won it on the pitch: the one that the shoot-out has added is none.</summary>
    internal int Lead => HomeGoals - AwayGoals - Winner switch { 1 => 1, 2 => -1, _ => 0 };

    public void Set(int home, int away, int winner) => (HomeGoals, AwayGoals, Winner) = (home, away, winner);
}

/// <summary>Two teams, one of which goes on.</summary>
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

    /// <summary>Goals of the first and the second team over the legs played.</summary>
    public (int First, int Second) Aggregate => (Legs.Sum(l => l.HomeGoals), Legs.Sum(l => l.AwayGoals));

    /// <summary>0 while nobody leads.</summary>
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

    /// <summary>The next leg; a complete tie takes no more.</summary>
    public void AddResult(int home, int away, int forcedWinner)
    {
        if (WasPlayed) return;
        var leg = new TournamentProgressMatchResult(home, away, forcedWinner);
        if (FirstGame == null) FirstGame = leg;
        else SecondGame = leg;
    }

    /// <summary>Penalties that nobody watches: one goal more for the winner of the last leg.</summary>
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
