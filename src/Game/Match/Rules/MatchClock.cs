namespace Corvane.Dravolin.Match.Rules;

/// <summary>
/// The match clock. Ninety minutes take a few real ones, regardless of slow motion. Each period ends after its stoppage time. The clock can be set to
/// any minute.
/// </summary>
public sealed class MatchClock
{
    /// <summary>From this minute on, only the shoot-out is left.</summary>
    public const int Penalties = 120;
    private const int BaseTimeLength = 2;

    /// <summary>In minutes: when a period starts, up to where the clock counts, and when it is over.</summary>
    private readonly record struct Period(int Start, int Nominal, int Stop, string Added);

    private static readonly Period[] Periods =
    [
        new(0, 45, 47, "+1'"), new(45, 90, 94, "+3'"), new(90, 105, 106, "+1'"), new(105, 120, 121, "+1'"), new(105, 120, 121, ""),
    ];

    private int period;
    /// <summary>Match seconds that pass in one real second.</summary>
    private float scaledSecondLengthInv = 22.5f;
    private float gameTime;

    public bool IsRunning { get; private set; }
    public int GameMinutes { get; private set; }
    public int GameSeconds { get; private set; }

    // ---------------------------------------------------------------- periods

    public bool IsFirstHalf => period == 0;
    public bool IsSecondHalf => period == 1;
    public bool IsFirstOverTime => period == 2;
    public bool IsSecondOverTime => period >= 3;
    /// <summary>Halves and periods of extra time come in pairs.</summary>
    public bool IsSecondOfTwo => IsSecondHalf || IsSecondOverTime;

    /// <summary>The current period is over, including stoppage time.</summary>
    public bool ShouldFinish => GameMinutes >= Periods[period].Stop;
    public bool IsHalfTime => period == 0 && ShouldFinish;
    public bool IsFullTime => period == 1 && ShouldFinish;
    public bool IsFirstOverTimeEnd => period == 2 && ShouldFinish;
    public bool IsSecondOverTimeEnd => period == 3 && ShouldFinish;

    /// <summary>What the clock displays: it stops at the end of regular time and then shows the added minutes.</summary>
    public (int Minutes, int Seconds, string Added) Shown
    {
        get
        {
            Period now = Periods[period];
            bool added = GameMinutes >= now.Nominal;
            return (Math.Clamp(GameMinutes, now.Start, now.Nominal), added ? 0 : GameSeconds, added ? now.Added : "");
        }
    }

    /// <summary>Share of the stoppage time that is left, 0 to 1. 1 before it starts.</summary>
    public float AddedTimeLeft
    {
        get
        {
            Period now = Periods[period];
            return Math.Clamp((now.Stop - GameMinutes - GameSeconds / 60f) / (now.Stop - now.Nominal), 0, 1);
        }
    }

    /// <summary>Real seconds until the period is over.</summary>
    public float SecondsLeft => ((Periods[period].Stop - GameMinutes) * 60 - GameSeconds) / scaledSecondLengthInv;

    /// <summary>Where a match continues if it is left now. Includes the period, because the 46th minute may belong to either half.</summary>
    public (int Period, int Minute, int Second) Moment
    {
        get => (period, GameMinutes, GameSeconds);
        set => (period, GameMinutes, GameSeconds) = (Math.Min(value.Period, Periods.Length - 1), value.Minute, value.Second);
    }

    /// <summary>The moment for matches that consist only of a shoot-out.</summary>
    public static (int Period, int Minute, int Second) PenaltiesOnly => (Periods.Length - 1, Penalties, 0);
    public bool IsPenaltiesOnly => period == Periods.Length - 1;
    public bool HasPeriodBegun => (GameMinutes, GameSeconds) != (Periods[period].Start, 0);
    /// <summary>The walk-out is over.</summary>
    public bool IsUnderway => period > 0 || GameMinutes > 0 || GameSeconds > 0;

    // ---------------------------------------------------------------- setting the time

    /// <param name="gameTimeMult">0: ninety minutes take two real ones. Each step adds two more.</param>
    public void Setup(int gameTimeMult) => scaledSecondLengthInv = 90f / ((gameTimeMult + 1) * BaseTimeLength);

    public void SetGameTime(int minutes, int seconds)
    {
        period = minutes >= Penalties ? 4 : minutes >= 105 ? 3 : minutes >= 90 ? 2 : minutes >= 45 ? 1 : 0;
        (GameMinutes, GameSeconds) = (minutes, seconds);
    }

    /// <summary>Starts the next period.</summary>
    public void SetHalfTime() => Begin(1);
    public void SetFullTime() => Begin(2);
    public void SetFirstOverTimeEnd() => Begin(3);

    /// <summary>Ends the current period at once.</summary>
    public void Finish() => (GameMinutes, GameSeconds) = (Periods[period].Stop, 0);

    private void Begin(int next) => (period, GameMinutes, GameSeconds, gameTime) = (next, Periods[next].Start, 0, 0);

    // ---------------------------------------------------------------- running

    public void StartPlaying() => IsRunning = true;
    public void PausePlaying() => IsRunning = false;

    /// <param name="seconds">Real seconds.</param>
    public void Advance(float seconds)
    {
        if (!IsRunning || period >= 4 || ShouldFinish) return;
        gameTime += seconds * scaledSecondLengthInv;
        int whole = (int)gameTime;
        gameTime -= whole;
        GameSeconds += whole;
        GameMinutes = Math.Min(GameMinutes + GameSeconds / 60, Periods[period].Stop);
        GameSeconds %= 60;
    }
}
