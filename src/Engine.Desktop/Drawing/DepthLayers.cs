using System.Numerics;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// PERF: a processor clears the depth of a window number by number. It need not be done for each frame as long as all of a frame lies before all
/// of the last one: so each gets a layer of its own.
/// </summary>
internal sealed class DepthLayers
{
    /// <summary>The more there are, the thinner they get: with eight, lines on a far wall would flicker.</summary>
    private const int Count = 4;

    private int next = Count;
    private Vector2 size;

    /// <summary>Whatever is there is farther away than all that is painted until <see cref="End"/>.</summary>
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
