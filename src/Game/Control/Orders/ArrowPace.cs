using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>How fast the arrow of a set piece turns. A short push moves it a little, for exact aiming; a longer one speeds it up to a steady pace.</summary>
/// <param name="Slowest">Share of the full speed at the start of a push.</param>
/// <param name="SpeedsUp">Seconds until the steady pace.</param>
/// <param name="Steady">That pace, as a share of the full speed.</param>
/// <param name="Lifts">Factor for turning up and down.</param>
internal readonly record struct ArrowPace(float Slowest, float SpeedsUp, float Steady = 1, float Lifts = 1)
{
    private static readonly ArrowPace Usual = new(0.2f, 0.8f), FreeKick = new(0.15f, 0.3f, Steady: 0.4f, Lifts: 0.75f), Corner = new(0.15f, 1.2f);

    /// <summary>
    /// Free kicks and corners need finer steps: seen from there the goal, or all the players in front of it, are only a few degrees apart.
    /// </summary>
    public static ArrowPace Of(GameState state) => state switch
    {
        GameState.FreeKick => FreeKick,
        GameState.Corner => Corner,
        _ => Usual,
    };

    /// <returns>Share of the full speed after so many seconds of pushing.</returns>
    public float After(float seconds) => Mathx.Lerp(Slowest, Steady, seconds / SpeedsUp);

    /// <summary>How long to push for the turn that the full speed would make in so many seconds.</summary>
    public float HoldFor(float seconds)
    {
        float untilFast = (Slowest + Steady) / 2 * SpeedsUp, faster = (Steady - Slowest) / SpeedsUp;
        return seconds > untilFast ? SpeedsUp + (seconds - untilFast) / Steady
            : (MathF.Sqrt(Slowest * Slowest + 2 * faster * seconds) - Slowest) / faster;
    }
}
