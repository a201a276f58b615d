using System.Numerics;
using Corvane.Engine.Desktop.Figures;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// Finds the parts of the window that are worth smoothing: bodies, goals and the ball. Larger things hardly show their steps and would
/// cost the most.
/// </summary>
internal sealed class Edges(Viewpoint view, MeshPainter things)
{
    private const float Large = 14;

    private readonly EdgeSmoother smoother = new();

    public void AddBodies(IReadOnlyList<Renderer> all)
    {
        Span<Vector3> outline = stackalloc Vector3[Outline.Count];
        for (int i = 0; i < all.Count; i++)
        {
            if (all[i] is not FigureRenderer { Visible: true, Pose: not null } body || !view.Reaches(body.Object.Position, 5)) continue;
            Outline.Of(body, outline);
            Add(outline, view.ToWindow, Outline.Flesh);
        }
    }

    public void Add(MeshRenderer thing)
    {
        GpuMesh mesh = things.Load(thing.Mesh);
        if (mesh.Radius > Large || thing.Material.IsGround || thing.Material.IsBackground) return;
        Span<Vector3> box = stackalloc Vector3[8];
        for (int corner = 0; corner < box.Length; corner++) box[corner] = mesh.Corner(corner);
        Add(box, thing.Object.Matrix * view.ToWindow, 0);
    }

    /// <summary>The part of the window that holds these places and as much around them.</summary>
    private void Add(ReadOnlySpan<Vector3> places, in Matrix4x4 toWindow, float margin)
    {
        Vector2 low = new(2), high = new(-2);
        foreach (Vector3 place in places)
        {
            Vector4 at = Vector4.Transform(new Vector4(place, 1), toWindow);
            float near = 1 / MathF.Max(at.W, 0.5f);
            Vector2 seen = new Vector2(at.X, at.Y) * near, around = view.Lens * (margin * near);
            (low, high) = (Vector2.Min(low, seen - around), Vector2.Max(high, seen + around));
        }
        smoother.Add(low, high);
    }

    public void Smooth(Vector2 window) => smoother.Smooth((int)window.X, (int)window.Y, view.Seen);
}
