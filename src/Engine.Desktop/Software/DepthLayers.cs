using System.Numerics;

namespace Corvane.Engine.Desktop.Software;

/// <summary>
/// PERF: clearing the depth buffer is slow without a graphics card. It isn't necessary if everything in a frame is closer than the last one. So each
/// frame gets its own range of depths.
/// </summary>
internal sealed class DepthLayers
{
    /// <summary>With more ranges, each is less precise: with eight, lines on a distant wall would flicker.</summary>
    private const int Count = 4;

    private int next = Count;
    private Vector2 size;

    /// <summary>Everything drawn before is behind everything drawn until <see cref="End"/>.</summary>
    /// <param name="size">Size of the current picture.</param>
    /// <returns>Start and end of the range, from 0 to 1.</returns>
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

    /// <summary>Something else has drawn there.</summary>
    public void Forget() => next = Count;
}
