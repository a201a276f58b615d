using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress.Tournaments;

public sealed class TournamentProgressSave : IKitRecord
{
    internal const int Format = 3, Final = 3;

    /// <summary>The first round in the order of the draw, then each later stage in the order in which it started.</summary>
    [JsonInclude] public List<TournamentProgressMatch> Matches { get; internal set; } = [];
    [JsonInclude] internal TeamStats?[]? Stats { get; set; }
    public int Version { get; set; }
    public KitType KitType { get; set; }
    public int AlternativeKitId { get; set; }

    public IEnumerable<TournamentProgressMatch> MatchesPerStage(int stage) => Matches.Where(m => m.Stage == stage);
    public TournamentProgressMatch? MatchPerStage(int stage) => Matches.Find(m => m.Stage == stage);
    [JsonIgnore] public bool PlayoffEnded => Matches.TrueForAll(m => m.WasPlayed);

    /// <param name="cannotBePlayed">Only look for a tie that isn't finished.</param>
    public TournamentProgressMatch? GetMatch(int stage, int teamId, bool cannotBePlayed) =>
        Matches.Find(m => m.Stage == stage && m.Has(teamId) && !(cannotBePlayed && m.WasPlayed));

    /// <summary>The last stage that the team has reached or, with <paramref name="cannotBePlayed"/>, the one it still has to play. -1 if
    /// none.</summary>
    public int GetStage(int teamId, bool cannotBePlayed) =>
        (cannotBePlayed ? Matches.Find(m => m.Has(teamId) && !m.WasPlayed) : Matches.FindLast(m => m.Has(teamId)))?.Stage ?? -1;

    public TeamStats? GetStatsForTeam(int teamId) => Stats?.FirstOrDefault(s => s?.TeamId == teamId);

    internal void AddNations(int numNations, IReadOnlyList<TeamDefinition?> nations)
    {
        int[] ids = [.. nations.Take(numNations).OfType<TeamDefinition>().Select(n => n.ID)];
        for (int i = 0; i + 1 < ids.Length; i += 2) Matches.Add(new TournamentProgressMatch(0, ids[i], ids[i + 1]));
    }

    /// <summary>Creates the next stage. The winners of neighbouring ties meet.</summary>
    public void ProgressToStage(int newStage)
    {
        if (newStage <= 0) return;
        TournamentProgressMatch[] before = [.. MatchesPerStage(newStage - 1)];
        for (int i = 0; i + 1 < before.Length; i += 2)
            Matches.Add(new TournamentProgressMatch(newStage, before[i].WinnerID, before[i + 1].WinnerID, hasTwoMatches: newStage < Final));
    }
}
