namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// Shots that beat him. One sees why, and none seems to go through him: he is in the air, stretches to the ball's side, and it passes beyond
/// his fingertips.
/// </summary>
public sealed partial class NewBrankarController
{
    /// <summary>Units: only for a ball as high and as far from him he leaps in vain; for others he falls. Nearer he would hop on the spot.</summary>
    private const float LeapsForHigh = 2.2f, LeapsForFar = 4.5f;
    /// <summary>How far from him it passes, in units, and the part of his dive that is still before him then. Near him he cannot be too short.</summary>
    private static readonly Curve TooLate = new((3, 0.42f), (5, 0.27f));

    private bool IsOverHim => Leap.IsOutOfReach(FocusPointRaw.Y);
    private bool IsBeatenBy(float aside, float flight) => reading.IsBeaten(aside, flight) || (IsOverHim && Game is { IsMatch: true });

    /// <summary>How far he may dive, so that his hands do not get there.</summary>
    private static float TooShortFor(float aside)
    {
        const float lacks = 1.5f, stretched = 2.1f, jumps = 0.72f; // units; from his hips to his hands; part of a dive that his hips go
        return MathF.Max(0, (aside - lacks - stretched) / jumps);
    }
}
