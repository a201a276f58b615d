using System.Numerics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Graphics;

/// <summary>Looks along its object's forward direction (+z). The camera with the highest <see cref="Depth"/> draws the scene.</summary>
public sealed class Camera : Component
{
    /// <summary>Vertical angle in degrees.</summary>
    public float FieldOfView
    {
        get;
        set => halfHeight = MathF.Tan((field = value) * Mathx.Deg2Rad / 2);
    }

    /// <summary>Half of what is visible at a distance of 1. PERF: the lens changes far less often than somebody looks through it.</summary>
    private float halfHeight;

    public Camera() => FieldOfView = 40;

    /// <summary>Objects closer than this aren't drawn. A larger distance gives more precise depths far away.</summary>
    public float Near { get; set; } = 2;
    public float Far { get; set; } = 600;
    public int Depth { get; set; }
    /// <summary>Shows something else for a moment. Play continues, and the user aims with the camera behind it.</summary>
    public bool IsInsert { get; init; }

    protected internal override void OnEnabled() => World.Stage.Add(this);
    protected internal override void OnDisabled() => World.Stage.Remove(this);

    private Vector2 Window => World.Input.ScreenSize;

    /// <summary>Shows <paramref name="times"/> as much as with this lens. Below 1, everything looks closer.</summary>
    public void Widen(float lens, float times) => FieldOfView = 2 * MathF.Atan(MathF.Tan(lens / 2 * Mathx.Deg2Rad) * times) * Mathx.Rad2Deg;

    /// <summary>
    /// Position in the window, from 0 to 1 from the lower left. z is the distance along the view direction, negative behind the camera.
    /// </summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        Vector3 p = Vector3.Transform(point - Object.Position, Quaternion.Inverse(Object.Rotation));
        float z = MathF.Abs(p.Z) < 1e-4f ? 1e-4f : p.Z;
        return new Vector3(0.5f + p.X / (z * halfHeight * Window.X / Window.Y) / 2, 0.5f + p.Y / (z * halfHeight) / 2, p.Z);
    }

    public bool Sees(Vector3 point) => WorldToViewport(point) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 };

    /// <summary>In pixels, y upwards.</summary>
    public Vector3 WorldToScreen(Vector3 point)
    {
        Vector3 v = WorldToViewport(point);
        return new Vector3(v.X * Window.X, v.Y * Window.Y, v.Z);
    }

    /// <summary>The ray from a pixel (y upwards) into the world.</summary>
    public (Vector3 From, Vector3 Direction) ScreenRay(Vector2 pixel)
    {
        var way = new Vector3((pixel.X / Window.X * 2 - 1) * halfHeight * Window.X / Window.Y, (pixel.Y / Window.Y * 2 - 1) * halfHeight, 1);
        return (Object.Position, Vector3.Normalize(Vector3.Transform(way, Object.Rotation)));
    }
}
