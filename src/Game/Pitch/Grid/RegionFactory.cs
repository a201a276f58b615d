using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Pitch.Grid;

/// <summary>
/// The geometry of the grid that the team AI uses: equal cells over the field, counted from the corner with the smallest x and z. The defaults fit a
/// field of 200 x 130 units.
/// </summary>
public sealed class RegionFactory : Component
{
    /// <summary>Set once the stadium exists.</summary>
    public Collider? FieldCollider { get; set; }

    public int NumRegionsX { get; init; } = 43;
    public int NumRegionsY { get; init; } = 25;

    /// <summary>Cells of the goal at the high-x end, which the left team attacks; in the order in which shots prefer them.</summary>
    public int[] AwayGoalRegionIndexes { get; init; } = [515, 558, 601];
    /// <summary>Cells of the goal at the low-x end.</summary>
    public int[] HomeGoalRegionIndexes { get; init; } = [473, 516, 559];
    public int HomeGoalRefPoint { get; init; } = 516;
    public int AwayGoalRefPoint { get; init; } = 558;

    private Vector3 FieldSize => FieldCollider?.Shape is Shape.Box box ? box.Size : Vector3.Zero;

    public float FieldWidth => FieldSize.X;
    public float FieldHeight => FieldSize.Z;
    public float RegionWidth => NumRegionsX <= 0 ? 1 : FieldWidth / NumRegionsX;
    public float RegionHeight => NumRegionsY <= 0 ? 1 : FieldHeight / NumRegionsY;
    public float TackleSafeDistance => Math.Min(RegionWidth, RegionHeight);
    public Vector3 FieldStart => FieldCollider is { } pitch
        ? pitch.Object.Position - new Vector3(FieldWidth / 2, 0, FieldHeight / 2)
        : Vector3.Zero;

    public int Count => NumRegionsX * NumRegionsY;

    public int PosToIndex(int x, int y) => x + y * NumRegionsX;
    public bool IndexIsValid(int index) => index >= 0 && index < Count;
    public Vector3 RawWorldPosToNormalized(Vector3 p) => p - FieldStart;

    /// <summary>−1 outside the grid.</summary>
    public int RawWorldPosToValidIndex(Vector3 p)
    {
        Vector3 local = p - FieldStart;
        if (local.X < 0 || local.Z < 0) return -1;
        int index = WorldPosToIndex(local);
        return IndexIsValid(index) ? index : -1;
    }

    /// <param name="local">Relative to <see cref="FieldStart"/>.</param>
    public int WorldPosToIndex(Vector3 local)
    {
        int column = (int)(local.X / RegionWidth), row = (int)(local.Z / RegionHeight);
        return row >= NumRegionsY || column >= NumRegionsX ? -1 : column + NumRegionsX * row;
    }

    /// <summary>The centre of a cell.</summary>
    public Vector3 RegionToWorldPos(float x, float y) =>
        FieldStart + new Vector3(RegionWidth * (x + 0.5f), 0, RegionHeight * (y + 0.5f));
}
