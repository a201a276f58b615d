using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Neither key nor thumb is exact: a short push turns the arrow of a set piece by a step, and only held on it goes as fast as it can.</summary>
/// <param name="Slowest">Part of the usual speed with which it begins.</param>
/// <param name="SpeedsUp">Seconds until it has all of it.</param>
/// <param name="Lifts">Part of its speed with which it turns the arrow up and down.</param>
internal readonly record struct ArrowPace(float Slowest, float SpeedsUp, float Lifts = 1)
{
    private static readonly ArrowPace Usual = new(0.2f, 0.8f), FreeKick = new(0.2f, 0.6f, 0.75f), Corner = new(0.15f, 1.2f);

    /// <summary>
    /// From a free kick's place the whole goal is a few degrees wide, and from the wall to the bar it is fewer still; from a corner so are all men
    /// before the goal.
    /// </summary>
    public static ArrowPace Of(GameState state) => state switch
    {
        GameState.FreeKick => FreeKick,
        GameState.Corner => Corner,
        _ => Usual,
    };

    public float After(float seconds) => Mathx.Lerp(Slowest, 1, seconds / SpeedsUp);

    /// <summary>So long it is held for what the full speed would do in so many seconds.</summary>
    public float HoldFor(float seconds)
    {
        float untilFast = (Slowest + 1) / 2 * SpeedsUp, faster = (1 - Slowest) / SpeedsUp;
        return seconds > untilFast ? SpeedsUp + seconds - untilFast
            : (MathF.Sqrt(Slowest * Slowest + 2 * faster * seconds) - Slowest) / faster;
    }
}
