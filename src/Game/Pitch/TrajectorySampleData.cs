namespace Corvane.Dravolin.Pitch;

/// <summary>A recorded flight of a ball kicked along +x: distance and height over time.</summary>
/// <param name="AngleY">Elevation at the kick, degrees.</param>
/// <param name="Distance">From the kick to where it came to rest.</param>
public sealed record TrajectorySample(float AngleY, float ShotPower, float Distance, Curve CurveX, Curve CurveY)
{
    public float Duration => CurveY.Length;
}

/// <summary>Recorded flights for a grid of elevations and powers. Penalties are predicted from them, including bounces.</summary>
public sealed partial class TrajectorySampleData
{
    public const float ShotDelta = 0.1f, AngleDelta = 5;

    public List<TrajectorySample> Data { get; } = [];
    public TrajectorySample? LastData => Data.Count == 0 ? null : Data[^1];
    public void AddData(TrajectorySample s) => Data.Add(s);
    public void Clear() => Data.Clear();

    /// <summary>Finds up to four recorded flights closest to this kick.</summary>
    public void QueryData(float angle, float shotPower, TrajectoryQuery query)
    {
        query.Clear();
        query.Setup(angle, shotPower);
        float low = (int)(angle / AngleDelta) * AngleDelta, weak = (int)(shotPower * 10) * ShotDelta;
        foreach (TrajectorySample s in Data)
            if ((Same(s.AngleY, low) || Same(s.AngleY, low + AngleDelta)) && (Same(s.ShotPower, weak) || Same(s.ShotPower, weak + ShotDelta)))
                query.Add(s);
        query.Sort();
    }

    internal static bool Same(float a, float b) => MathF.Abs(a - b) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);
}

/// <summary>A blend of the recorded flights closest to one kick. Reuse one object for all queries.</summary>
public sealed class TrajectoryQuery
{
    public const int QueryLength = 4;

    /// <summary>Sorts by angle, then by power, with empty entries last.</summary>
    private static readonly Comparer<TrajectorySample?> QueryDataComparer = Comparer<TrajectorySample?>.Create(static (a, b) =>
        a == null || b == null ? (a == null).CompareTo(b == null)
        : a.AngleY != b.AngleY ? a.AngleY.CompareTo(b.AngleY) : a.ShotPower.CompareTo(b.ShotPower));

    private readonly TrajectorySample?[] samples = new TrajectorySample?[QueryLength];
    private float angle, power, powerLerp, angleLerp;
    private bool anglesAreSame;

    public int Size { get; private set; }

    public void Setup(float a, float p) => (angle, power) = (a, p);

    public void Clear()
    {
        Array.Clear(samples);
        Size = 0;
    }

    /// <returns>False if it already holds four flights.</returns>
    public bool Add(TrajectorySample s)
    {
        if (Size == QueryLength) return false;
        samples[Size++] = s;
        return true;
    }

    public void Sort()
    {
        (powerLerp, angleLerp, anglesAreSame) = (0, 0, false);
        if (Size < 2) return;
        Array.Sort(samples, QueryDataComparer);
        (TrajectorySample a, TrajectorySample b) = (samples[0]!, samples[1]!);
        anglesAreSame = Size == 2 && TrajectorySampleData.Same(a.AngleY, b.AngleY);
        if (Size == 4 || anglesAreSame) powerLerp = Mathx.InverseLerp(a.ShotPower, b.ShotPower, power);
        if (Size == 4) angleLerp = Mathx.InverseLerp(a.AngleY, samples[2]!.AngleY, angle);
        else if (Size == 2 && !anglesAreSame) angleLerp = Mathx.InverseLerp(a.AngleY, b.AngleY, angle);
    }

    /// <summary>The distance covered after this time. Returns false if no flight lasts that long.</summary>
    public bool QueryX(float t, out float result, bool tIsNormalized = false) => Query(t, 0, out result, tIsNormalized);
    /// <summary>The height after this time.</summary>
    public bool QueryY(float t, out float result, bool tIsNormalized = false) => Query(t, 1, out result, tIsNormalized);

    public bool Query(float t, int axis, out float result, bool tIsNormalized)
    {
        result = 0;
        if (!tIsNormalized && !LastsBeyond(t)) return false;
        result = Size switch
        {
            1 => At(0),
            2 => Mathx.Lerp(At(0), At(1), anglesAreSame ? powerLerp : angleLerp),
            4 => Mathx.Lerp(Mathx.Lerp(At(0), At(1), powerLerp), Mathx.Lerp(At(2), At(3), powerLerp), angleLerp),
            _ => 0, // a gap in the grid
        };
        return Size > 0;

        float At(int i)
        {
            TrajectorySample s = samples[i]!;
            float time = tIsNormalized ? Mathx.Clamp01(t) * s.Duration : t;
            return (axis == 0 ? s.CurveX : s.CurveY).At(time);
        }
    }

    private bool LastsBeyond(float t)
    {
        for (int i = 0; i < Size; i++)
            if (samples[i]!.Duration > t) return true;
        return false;
    }
}
