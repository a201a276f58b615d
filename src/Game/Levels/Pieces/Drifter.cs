using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>Makes a disc drift about in the goal mouth. It turns back at the edges.</summary>
/// <param name="lowest">Limit of its middle: height, and place along the goal line.</param>
internal sealed class Drifter(PratciseCheckpoint disc, Vector2 lowest, Vector2 highest)
{
    private Vector3 drift;

    public Vector3 Middle
    {
        get => disc.Position + new Vector3(0, disc.Height / 2, 0);
        private set => disc.Position = value - new Vector3(0, disc.Height / 2, 0);
    }

    /// <summary>Starts at the first point and drifts towards the second.</summary>
    public void TargetSetup(Vector3 from, Vector3 to)
    {
        Middle = from;
        drift = (to - from).Normalized();
    }

    public void TargetMovement(float way)
    {
        Vector3 at = Middle += drift * way;
        if (at.Y <= lowest.X) drift.Y = MathF.Abs(drift.Y);
        else if (at.Y >= highest.X) drift.Y = -MathF.Abs(drift.Y);
        if (at.Z <= lowest.Y) drift.Z = MathF.Abs(drift.Z);
        else if (at.Z >= highest.Y) drift.Z = -MathF.Abs(drift.Z);
    }
}
