using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress;

/// <summary>A player's statistics in one competition.</summary>
public sealed class PlayerStats
{
    [JsonInclude, JsonPropertyName("playerId")] public int PlayerId { get; internal set; }
    [JsonInclude, JsonPropertyName("matchesPlayed")] public int MatchesPlayed { get; internal set; }
    [JsonInclude, JsonPropertyName("goals")] public int Goals { get; internal set; }
    [JsonInclude, JsonPropertyName("assists")] public int Assists { get; internal set; }
    [JsonInclude, JsonPropertyName("hattricks")] public int Hattricks { get; internal set; }
    [JsonInclude, JsonPropertyName("avgRating")] public float AverageRating { get; internal set; }
    [JsonInclude, JsonPropertyName("ownGoals")] public int OwnGoals { get; internal set; }

    [JsonConstructor]
    internal PlayerStats() { }
    public PlayerStats(int playerId) => PlayerId = playerId;

    public void ResetStats() => (MatchesPlayed, Goals, Assists, Hattricks, AverageRating) = (0, 0, 0, 0, 0);

    public void AddMatchPlayed() => MatchesPlayed++;

    public void AddMatchStats(int goals, int assists, int ownGoals, bool addMatchPlayed)
    {
        if (addMatchPlayed) AddMatchPlayed();
        Goals += goals;
        Assists += assists;
        OwnGoals += ownGoals;
        Hattricks += goals / 3;
    }

    private readonly record struct Worth(float CleanSheet, float GoalAgainst, float GoalFor, float Assist, float Goal, float Save);

    /// <summary>Rates the last match from 1 to 10 and updates the average. The match must already be counted.</summary>
    public float AddRating(PlayerRolePosition role, Ending matchResult, int teamGA, int teamGF, int assists, int goals, int gkSaves)
    {
        if (MatchesPlayed == 0) return 1;
        float rating = matchResult switch { Ending.Won => 6, Ending.Lost => 2, _ => 4 };
        Worth? worth = role switch
        {
            PlayerRolePosition.Goalkeeper => new(1, -0.5f, 0.15f, 1, 1, 0.1f),
            PlayerRolePosition.Defender => new(0.75f, -0.4f, 0.25f, 0.25f, 0.5f, 0),
            PlayerRolePosition.Midfielder => new(0.5f, -0.3f, 0.35f, 0.5f, 0.4f, 0),
            PlayerRolePosition.Attacker => new(0.25f, -0.2f, 0.4f, 0.5f, 0.75f, 0),
            _ => null,
        };
        if (worth is { } w)
            rating = Math.Clamp(rating + (teamGA == 0 ? w.CleanSheet : 0) + teamGA * w.GoalAgainst + teamGF * w.GoalFor
                + assists * w.Assist + goals * w.Goal + gkSaves * w.Save, 1, 10);
        rating = Thousandths(rating);
        AverageRating = MatchesPlayed == 1 ? rating
            : Thousandths((rating + AverageRating * (MatchesPlayed - 1)) / MatchesPlayed);
        return rating;
    }

    private static float Thousandths(float value) => MathF.Round(value * 1000, MidpointRounding.ToEven) / 1000;
}
