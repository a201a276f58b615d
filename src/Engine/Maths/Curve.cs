namespace Corvane.Engine.Maths;

/// <summary>A curve of straight lines between keys, sorted by time. Constant before the first and after the last.</summary>
public sealed class Curve(params (float Time, float Value)[] keys)
{
    private readonly (float Time, float Value)[] keys = keys;

    public IReadOnlyList<(float Time, float Value)> Keys => keys;
    public float Length => keys.Length == 0 ? 0 : keys[^1].Time;

    public float At(float time)
    {
        if (keys.Length == 0) return 0;
        if (time <= keys[0].Time) return keys[0].Value;
        if (time >= keys[^1].Time) return keys[^1].Value;
        int low = 0, high = keys.Length - 1;
        while (high - low > 1)
        {
            int middle = (low + high) / 2;
            if (keys[middle].Time <= time) low = middle; else high = middle;
        }
        var (a, b) = (keys[low], keys[high]);
        return a.Value + (b.Value - a.Value) * ((time - a.Time) / (b.Time - a.Time));
    }
}
