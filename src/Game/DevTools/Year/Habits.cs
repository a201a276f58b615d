namespace Corvane.Dravolin.DevTools.Year;

/// <summary>
/// Typical results of a player of one skill level, measured in whole evenings of `--bot evening`. Measure them again when matches change.
/// </summary>
internal sealed record Habits(string Name)
{
    /// <summary>Seconds per match, including everything before and after it. Club matches are longer.</summary>
    public const double Match = 185, ClubMatch = 315;
    /// <summary>How many points weaker the easiest opponents are.</summary>
    private const double Easiest = 40;

    /// <summary>Average goals for and against, with equal opponents and with the easiest.</summary>
    public required ((double Equal, double Easiest) Scores, (double Equal, double Easiest) Concedes) Goals { get; init; }
    public required ((double Equal, double Easiest) Scores, (double Equal, double Easiest) Concedes) InClub { get; init; }
    /// <summary>Percentage of successful attempts at a level, average stars, and seconds per attempt.</summary>
    public required (int Succeed, double Stars, double Seconds) Levels { get; init; }
    /// <summary>Averages per match.</summary>
    public required (int Passes, int Tackles, int Metres, double Slides, double Tricks) Does { get; init; }

    public static double At(int ease, (double Equal, double Easiest) goals) =>
        goals.Equal + (goals.Easiest - goals.Equal) * Math.Clamp(ease / Easiest, -0.1, 1.1);

    public static readonly Habits[] All =
    [
        new("clumsy")
        {
            Goals = ((0.7, 1.3), (0.45, 0.4)), InClub = ((0.9, 2.7), (1.8, 1.4)), Levels = (75, 1.6, 45), Does = (22, 8, 415, 0.1, 0.15),
        },
        new("middling")
        {
            Goals = ((1, 1.8), (0.55, 0.3)), InClub = ((1.7, 2.6), (2, 0.6)), Levels = (99, 2.4, 27), Does = (22, 6, 350, 0.1, 0.2),
        },
        new("good")
        {
            Goals = ((1.3, 2.3), (0.55, 0.3)), InClub = ((2.4, 3.5), (1.5, 0.8)), Levels = (99, 2.8, 25), Does = (23, 5, 340, 0.15, 0.25),
        },
    ];
}
