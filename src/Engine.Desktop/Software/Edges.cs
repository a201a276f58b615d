using System.Numerics;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Desktop.Software;

/// <summary>
/// Finds the parts of the window that need smooth edges: bodies, goal frames and the ball. On larger objects, jagged edges are hardly visible.
/// </summary>
internal sealed class Edges(Viewpoint view, MeshPainter things)
{
    private const float Large = 14;

    private readonly EdgeSmoother smoother = new();

    /// <param name="part">See <see cref="Viewpoint.Frame"/>.</param>
    public void Add(Vector4 part) => smoother.Add(part);

    public void Add(MeshRenderer thing)
    {
        if (things.Load(thing.Mesh).Radius > Large || thing.Material.IsGround || thing.Material.HasRoughEdges) return;
        Matrix4x4 toWindow = thing.Object.Matrix * view.ToWindow;
        foreach (Mesh.Bar bar in thing.Mesh.Bars) Add(bar, toWindow);
        if (thing.Mesh.Bars.Length == 0) smoother.Add(things.FrameOf(thing));
    }

    /// <summary>Split into pieces. The area of a diagonal bar would include everything behind it, such as the net and the crowd.</summary>
    private void Add(Mesh.Bar bar, in Matrix4x4 toWindow)
    {
        const float longest = 3;
        int pieces = (int)MathF.Ceiling(Vector3.Distance(bar.From, bar.To) / longest);
        for (int i = 0; i < pieces; i++) smoother.Add(view.Frame([At(i), At(i + 1)], toWindow, bar.Radius));

        Vector3 At(int end) => Vector3.Lerp(bar.From, bar.To, (float)end / pieces);
    }

    public void Smooth(Vector2 window) => smoother.Smooth((int)window.X, (int)window.Y, view.Seen);
}
