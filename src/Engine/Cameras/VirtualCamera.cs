using System.Numerics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Cameras;

/// <summary>Position, direction and field of view of a camera.</summary>
public readonly record struct View(Vector3 Position, Quaternion Rotation, float FieldOfView)
{
    /// <summary>Distance to its subject. 0: to the ground in the centre of the picture.</summary>
    public float Distance { get; init; }
}

/// <summary>
/// A camera position without a picture of its own. The <see cref="CameraBlender"/> shows the one that was enabled last. It can follow one target and
/// look at another. Derived classes film in their own way.
/// </summary>
public class VirtualCamera : Component
{
    private Vector3 aim, aimVelocity, walkVelocity;
    private bool settled;

    public float FieldOfView { get; set; } = 40;
    public SceneObject? Follow { get; set; }
    public SceneObject? LookAt { get; set; }
    /// <summary>From the followed object to the camera, in world directions. Zero: the camera doesn't move.</summary>
    public Vector3 FollowOffset { get; set; }
    public Vector3 LookAtOffset { get; set; }
    /// <summary>Height of the picture at the target, in world units. The lens adapts to the distance. 0: the lens stays as it is.</summary>
    public float HeightSeen { get; set; }
    /// <summary>Seconds to catch up with its targets. 0: at once.</summary>
    public float SmoothTime { get; set; } = 0.3f;
    /// <summary>Seconds to change from the previous camera to this one. 0 is a cut.</summary>
    public float BlendTime { get; set; } = 0.9f;
    /// <summary>Shows what this camera films.</summary>
    public CameraBlender? Blender { get; set; }

    protected internal override void OnEnabled()
    {
        settled = false;
        Blender.Alive()?.Take(this);
    }

    protected internal override void OnDisabled() => Blender.Alive()?.Leave(this);

    /// <summary>The view for this frame. Called once, late in the frame, and only while the camera is needed.</summary>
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
