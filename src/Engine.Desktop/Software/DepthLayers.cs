using System.Numerics;

namespace Corvane.Engine.Desktop.Software;

/// <summary>
/// PERF: without a graphics card it takes long to clear the depth buffer. A frame need not do it as long as all of it lies nearer than the
/// last one: so each gets a layer of depths of its own.
/// </summary>
internal sealed class DepthLayers
{
    /// <summary>The more there are, the thinner they get: with eight, lines on a far wall would flicker.</summary>
    private const int Count = 4;

    private int next = Count;
    private Vector2 size;

    /// <summary>What was painted before lies behind all that is painted until <see cref="End"/>.</summary>
    /// <param name="size">Of the picture that is open.</param>
    /// <returns>Where the layer begins and ends, from 0 to 1.</returns>
    public (float Near, float Far) Begin(Vector2 size)
    {
        if (next == Count || this.size != size)
        {
            ProcessorGl.ClearDepth();
            (next, this.size) = (0, size);
        }
        float far = 1 - next++ / (float)Count, near = far - 1f / Count;
        ProcessorGl.SetDepth(near, far);
        return (near, far);
    }

    public static void End() => ProcessorGl.SetDepth(0, 1);

    /// <summary>Others have painted there.</summary>
    public void Forget() => next = Count;
}
