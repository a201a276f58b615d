namespace Corvane.Dravolin.Practice;

/// <summary>Time, score and objectives of one attempt at a ranked level.</summary>
public sealed class ChallengeBook(LevelChallengeType type, float timeLimit, int startScore = 0)
{
    public LevelChallengeType Type { get; } = type;
    /// <summary>Seconds allowed for the first star. 0 unless the level is ranked by time.</summary>
    public float TimeLimit { get; } = timeLimit;
    /// <summary>Seconds used, including penalties.</summary>
    public float Timer { get; set; }
    public int Score { get; set; }
    public int Objectives { get; set; }

    public float TimeLeft => TimeLimit - Timer;

    /// <summary>
    /// The value that decides the rank. A ball that is in the air when time runs out may still score: that counts as the last second.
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
