namespace Corvane.Engine.Animation;

/// <summary>
/// What a state plays: one clip, or several mixed by the animator's parameters. Mixed clips run in step with each other, so
/// that feet meet the ground together. The first clip's events count.
/// </summary>
public abstract class ClipMix(params Clip[] clips)
{
    public Clip[] Clips { get; } = clips;
    internal bool HasEvents { get; } = clips[0].Events.Length > 0;

    /// <summary>True: mixed for good when the state begins, whatever the parameters do later.</summary>
    public virtual bool DecidesOnce => false;

    /// <summary>Writes the share of each clip; together 1.</summary>
    /// <returns>Factor on the pace of the whole, such as for running faster than the fastest clip.</returns>
    public abstract float Weigh(AnimationValues values, Span<float> weights);
}

public sealed class SingleClip(Clip clip) : ClipMix(clip)
{
    public override float Weigh(AnimationValues values, Span<float> weights)
    {
        weights[0] = 1;
        return 1;
    }
}

/// <summary>Clips in a row of rising values of one parameter; neighbours are mixed.</summary>
public sealed class Blend(int parameter, params (float Value, Clip Clip)[] row) : ClipMix([.. row.Select(r => r.Clip)])
{
    private readonly float[] stops = [.. row.Select(r => r.Value)];
    private int index = -1;

    public override float Weigh(AnimationValues values, Span<float> weights)
    {
        if (index < 0) index = values.IndexOf(parameter);
        float value = values[index];
        weights.Clear();
        int i = 0;
        while (i < stops.Length - 2 && value > stops[i + 1]) i++;
        float share = stops.Length == 1 ? 0 : Math.Clamp((value - stops[i]) / (stops[i + 1] - stops[i]), 0, 1);
        weights[i] = 1 - share;
        if (share > 0) weights[i + 1] = share;
        return 1;
    }
}

/// <summary>Clips at points of a plane of two parameters; near ones count most.</summary>
public sealed class Blend2D(int across, int along, params (float X, float Y, Clip Clip)[] points) : ClipMix([.. points.Select(p => p.Clip)])
{
    private int x = -1, y = -1;

    public override float Weigh(AnimationValues values, Span<float> weights)
    {
        if (x < 0) (x, y) = (values.IndexOf(across), values.IndexOf(along));
        float sum = 0, px = values[x], py = values[y];
        for (int i = 0; i < points.Length; i++)
        {
            float dx = px - points[i].X, dy = py - points[i].Y, near = 1 / (dx * dx + dy * dy + 1e-4f);
            sum += weights[i] = near * near;
        }
        for (int i = 0; i < points.Length; i++) weights[i] /= sum;
        return 1;
    }
}
