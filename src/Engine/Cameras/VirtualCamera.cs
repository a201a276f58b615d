using System.Numerics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Cameras;

/// <summary>Where a camera stands, where it looks and how wide.</summary>
public readonly record struct View(Vector3 Position, Quaternion Rotation, float FieldOfView)
{
    /// <summary>To what it films; 0: to the ground in the middle of the picture.</summary>
    public float Distance { get; init; }
}

/// <summary>
/// A point of view without a picture of its own: the <see cref="CameraBlender"/> shows the one that was enabled last. It can follow one
/// target and look at another. Derived classes film in their own way.
/// </summary>
public class VirtualCamera : Component
{
    private Vector3 aim, aimVelocity, walkVelocity;
    private bool settled;

    public float FieldOfView { get; set; } = 40;
    public SceneObject? Follow { get; set; }
    public SceneObject? LookAt { get; set; }
    /// <summary>From the followed object to the camera, along the axes of the world. Zero: it stays where it stands.</summary>
    public Vector3 FollowOffset { get; set; }
    public Vector3 LookAtOffset { get; set; }
    /// <summary>World units that the picture is high where the target stands: the lens follows the distance. 0: it stays as it is.</summary>
    public float HeightSeen { get; set; }
    /// <summary>Seconds in which it catches up with its targets; 0: at once.</summary>
    public float SmoothTime { get; set; } = 0.3f;
    /// <summary>Seconds from the camera before to this one; 0 is a cut.</summary>
    public float BlendTime { get; set; } = 0.9f;
    /// <summary>Shows what this camera films.</summary>
    public CameraBlender? Blender { get; set; }

    protected internal override void OnEnabled()
    {
        settled = false;
        Blender.Alive()?.Take(this);
    }

    protected internal override void OnDisabled() => Blender.Alive()?.Leave(this);

    /// <summary>The view of this frame. Asked once a frame, late, and only while this camera matters.</summary>
    public virtual View Film(float dt)
    {
        float smooth = settled ? SmoothTime : 0, distance = 0;
        if (FollowOffset != Vector3.Zero && Follow.Alive() is { } walked)
            Object.Position = Approach(Object.Position, walked.Position + FollowOffset, ref walkVelocity, smooth, dt);
        if (LookAt.Alive() is { } seen)
        {
            aim = Approach(aim, seen.Position + LookAtOffset, ref aimVelocity, smooth, dt);
            Object.Rotation = Mathx.LookRotation(aim - Object.Position);
            distance = MathF.Max(1, Vector3.Distance(aim, Object.Position));
            if (HeightSeen > 0) FieldOfView = MathF.Atan(HeightSeen / 2 / distance) * 2 * Mathx.Rad2Deg;
        }
        settled = true;
        return new View(Object.Position, Object.Rotation, FieldOfView) { Distance = distance };
    }

    private static Vector3 Approach(Vector3 from, Vector3 to, ref Vector3 velocity, float smooth, float dt)
    {
        if (smooth > 0) return Mathx.SmoothDamp(from, to, ref velocity, smooth, dt);
        velocity = default;
        return to;
    }
}
