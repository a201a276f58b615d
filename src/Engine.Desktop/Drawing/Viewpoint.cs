using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>The eye of this frame's camera, and what it sees.</summary>
internal sealed class Viewpoint
{
    private readonly Vector4[] planes = new Vector4[Sight.Planes];

    public Vector3 Eye { get; private set; }
    public Vector3 Right { get; private set; }
    public Vector3 Up { get; private set; }
    public Vector3 Forward { get; private set; }
    /// <summary>How much larger than the window something seems that is as large as its distance, in both directions.</summary>
    public Vector2 Lens { get; private set; }
    /// <summary>Edges of the window lie at -1 and 1.</summary>
    public Matrix4x4 ToWindow { get; private set; }
    /// <summary>The same, as shaders read it.</summary>
    public Matrix4x4 ToCard { get; private set; }
    /// <summary>The four sides of what is seen, and what is too near.</summary>
    public ReadOnlySpan<Vector4> Planes => planes;
    /// <summary>The columns of the window in which the scene is seen.</summary>
    public (int From, int To) Seen { get; private set; }

    /// <param name="seen">PERF: what lies only behind the other columns is left out.</param>
    public void LookThrough(Camera camera, Vector2 window, (int From, int To) seen)
    {
        Seen = seen;
        SceneObject o = camera.Object;
        (Eye, Right, Up, Forward) = (o.Position, o.Right, o.Up, o.Forward);
        Matrix4x4 projection = Sight.Projection(camera.FieldOfView * Mathx.Deg2Rad, window.X / window.Y, camera.Near, camera.Far);
        Lens = new Vector2(projection.M11, projection.M22);
        ToWindow = Sight.View(Eye, Right, Up, Forward) * projection;
        ToCard = Matrix4x4.Transpose(ToWindow);
        Sight.FindPlanes(ToWindow, planes, 2 * seen.From / window.X - 1, 2 * seen.To / window.X - 1);
    }

    public bool Reaches(Vector3 centre, float radius) => Sight.Reaches(planes, centre, radius);
}
