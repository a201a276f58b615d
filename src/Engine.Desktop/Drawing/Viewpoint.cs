using System.Numerics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using Raylib_cs;
using Camera = Corvane.Engine.Graphics.Camera;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>This frame's camera, and what it sees.</summary>
internal sealed class Viewpoint
{
    /// <summary>The four sides of the visible area, and the near plane.</summary>
    private readonly Vector4[] planes = new Vector4[Sight.Planes];
    private Vector2 depth;

    /// <summary>Size in pixels.</summary>
    public Vector2 Window { get; private set; }
    public Vector3 Eye { get; private set; }
    public Vector3 Right { get; private set; }
    public Vector3 Up { get; private set; }
    public Vector3 Forward { get; private set; }
    /// <summary>Size, in half windows, of something that is as large as its distance: horizontal and vertical.</summary>
    public Vector2 Lens { get; private set; }
    /// <summary>The range of the window's depths used by this frame, from 0 to 1.</summary>
    public (float Near, float Far) Layer { get; set; } = (0, 1);
    /// <summary>The window's edges are at -1 and 1.</summary>
    public Matrix4x4 ToWindow { get; private set; }
    /// <summary>The same in the format of shaders.</summary>
    public Matrix4x4 ToCard { get; private set; }
    /// <summary>The columns of the window that show the scene.</summary>
    public (int From, int To) Seen { get; private set; }

    /// <param name="seen">PERF: objects that are only visible in other columns are skipped.</param>
    public void LookThrough(Camera camera, Vector2 window, (int From, int To) seen)
    {
        (Window, Seen) = (window, seen);
        SceneObject o = camera.Object;
        (Eye, Right, Up, Forward) = (o.Position, o.Right, o.Up, o.Forward);
        Matrix4x4 projection = Sight.Projection(camera.FieldOfView * Mathx.Deg2Rad, window.X / window.Y, camera.Near, camera.Far);
        Lens = new Vector2(projection.M11, projection.M22);
        depth = new Vector2(-projection.M33, projection.M43);
        ToWindow = Sight.View(Eye, Right, Up, Forward) * projection;
        ToCard = Matrix4x4.Transpose(ToWindow);
        Sight.FindPlanes(ToWindow, planes, 2 * seen.From / window.X - 1, 2 * seen.To / window.X - 1);
    }

    /// <summary>The window's depth value for a distance.</summary>
    /// <param name="near">The inverse of the distance.</param>
    public float DepthOf(float near) => float.Lerp(Layer.Near, Layer.Far, MathF.Max(0, 0.5f + 0.5f * (depth.X + depth.Y * near)));

    public bool Reaches(Vector3 centre, float radius) => Sight.Reaches(planes, centre, radius);

    /// <summary>The part of the window that contains these points and a margin. The window's edges are at -1 and 1.</summary>
    /// <param name="toWindow">From the points' space to the window.</param>
    /// <returns>Left, lower, right and upper edge.</returns>
    public Vector4 Frame(ReadOnlySpan<Vector3> places, in Matrix4x4 toWindow, float margin)
    {
        Vector2 low = new(2), high = new(-2);
        foreach (Vector3 place in places)
        {
            Vector4 at = Vector4.Transform(new Vector4(place, 1), toWindow);
            float near = 1 / MathF.Max(at.W, 0.5f);
            Vector2 seen = new Vector2(at.X, at.Y) * near, around = Lens * (margin * near);
            (low, high) = (Vector2.Min(low, seen - around), Vector2.Max(high, seen + around));
        }
        return new Vector4(low, high.X, high.Y);
    }

    /// <summary>Limits drawing to this part of the window.</summary>
    /// <param name="part">From <see cref="Frame"/>. Null: everything that shows the scene.</param>
    public void Open(Vector4? part = null)
    {
        Vector4 pixels = ((part ?? new Vector4(-1, -1, 1, 1)) + Vector4.One) / 2 * new Vector4(Window, Window.X, Window.Y);
        int left = Math.Max((int)pixels.X, Seen.From), right = Math.Min((int)MathF.Ceiling(pixels.Z), Seen.To),
            bottom = Math.Max((int)pixels.Y, 0), top = Math.Min((int)MathF.Ceiling(pixels.W), (int)Window.Y);
        Rlgl.Scissor(left, bottom, Math.Max(right - left, 0), Math.Max(top - bottom, 0));
    }
}
