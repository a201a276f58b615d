using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress.Daily;

public sealed class DailyChallengeProgressSave
{
    public const float CycleTimeoutMinutes = 1440;

    [JsonInclude] public DailyChallengeCycle? Cycle { get; internal set; }
    [JsonInclude] public DailyChallengeProgressLadder? Ladder { get; internal set; }
    /// <summary>
    /// The ranking after the player's last win, when everybody had played the same number of levels. Empty if it equals the current ranking.
    /// </summary>
    [JsonInclude] internal DailyChallengeProgressLadderItem[] Even { get; set; } = [];
    [JsonInclude] public string PlayerName { get; internal set; } = "";
    /// <summary>Number of cycles so far.</summary>
    [JsonInclude] public int CycleNum { get; internal set; }
    [JsonInclude] public bool DoubleRewards { get; internal set; }
    /// <summary>When the cycle ends, in UTC. Stored in the protected preferences.</summary>
    [JsonIgnore] public DateTime CycleTimeout { get; private set; }

    private static DateTime Now => World.Current.Platform.UtcNow;

    public void SetName(string name) => PlayerName = name;

    public void CreateCycle(int numItems, bool doubleRewards)
    {
        DoubleRewards = doubleRewards;
        CycleNum++;
        Cycle = new DailyChallengeCycle(numItems);
        ResetTimeout();
    }

    /// <summary>Clearing the ranking keeps its division.</summary>
    public void CreateOrClearLadder(int numPlayers)
    {
        if (Ladder is { NumItems: > 0 } && Ladder.NumItems == numPlayers) Ladder.Clear();
        else Ladder = new DailyChallengeProgressLadder(numPlayers);
    }

    public static DateTime NewCycleTimeout() => Now.AddMinutes(CycleTimeoutMinutes);
    public void ResetTimeout() => CycleTimeout = NewCycleTimeout();

    /// <summary>The time left. Returns false if the clock was set back: the end then moves to within a day and should be saved.</summary>
    public bool ValidTimeSpan(out TimeSpan span)
    {
        span = CycleTimeout - Now;
        if (span.TotalDays <= 1) return true;
        CycleTimeout -= TimeSpan.FromDays(Math.Ceiling(span.TotalDays) - 1);
        span = CycleTimeout - Now;
        return false;
    }

    /// <summary>Returns false if the text isn't a valid time.</summary>
    public bool UpdateCycleTimeout(string text)
    {
        if (!GameData.ReadTime(text, out DateTime time)) return false;
        CycleTimeout = time;
        return true;
    }
}
