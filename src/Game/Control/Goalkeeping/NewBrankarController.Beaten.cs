namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// Shots that beat him. One sees why, and none seems to go through him: he throws himself to the ball's side, but it is past him before he is stretched.
/// </summary>
public sealed partial class NewBrankarController
{
    /// <summary>How far from him it passes, in units, and the part of his dive that is still before him then.</summary>
    private static readonly Curve Lacks = new((3, 0.6f), (7, 0.35f));
    /// <summary>He no longer gets as high as the ball, but only to this part of it.</summary>
    private const float FallsShort = 0.6f;

    private bool IsOverHim => Leap.IsOutOfReach(FocusPointRaw.Y);
    private bool IsBeatenBy(float aside, float flight) => reading.IsBeaten(aside, flight) || (IsOverHim && Game is { IsMatch: true });
}
