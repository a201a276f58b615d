namespace Corvane.Dravolin.Practice;

/// <summary>Clock, points and pieces of one attempt at a ranked level.</summary>
public sealed class ChallengeBook(LevelChallengeType type, float timeLimit, int startScore = 0)
{
    public LevelChallengeType Type { get; } = type;
    /// <summary>Seconds that the easiest star allows; 0 unless time counts.</summary>
    public float TimeLimit { get; } = timeLimit;
    /// <summary>Seconds used, penalties included.</summary>
    public float Timer { get; set; }
    public int Score { get; set; }
    public int Objectives { get; set; }

    public float TimeLeft => TimeLimit - Timer;

    /// <summary>
    /// The value by which the attempt is ranked. A ball that was in the air when time ran out may still hit: as if in the last second.
    /// </summary>
    public float Reward => Type switch
    {
        LevelChallengeType.Time => MathF.Min(Timer, TimeLimit),
        LevelChallengeType.Score => Score,
        LevelChallengeType.Attempts => Objectives,
        _ => 0,
    };

    public void Reset() => (Timer, Score, Objectives) = (0, startScore, 0);
}
