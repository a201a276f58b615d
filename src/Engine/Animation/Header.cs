using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation;

/// <summary>Whoever heads a ball has left the ground before it comes, and his forehead is where it is.</summary>
internal sealed class Header(BodyPose body) : BodyPart(body)
{
    /// <summary>Seconds from the ground to the ball, and down again.</summary>
    private const float Rises = 0.3f;
    /// <summary>Metres from the joint of the head to the middle of a ball at the forehead.</summary>
    private const float Above = 0.23f, Before = 0.16f;
    /// <summary>Metres that a man jumps, and metres a second as he leaves the ground.</summary>
    private const float Highest = 0.75f, Quickest = 4.5f;

    private Vector3 at;
    private double when = double.NegativeInfinity;
    private float hop;

    /// <param name="ball">In the world: there it will be.</param>
    public void Begin(Vector3 ball, float seconds) => (at, when) = (ball, Animator.World.Time.Now + seconds);

    /// <summary>1 when he is at the ball, 0 on the ground.</summary>
    public float Up
    {
        get
        {
            float part = (float)(Animator.World.Time.Now - when) / Rises;
            return MathF.Max(0, 1 - part * part);
        }
    }

    /// <summary>Before his feet step where they shall: below the ball. And who hangs in the air steps nowhere.</summary>
    public void GoBelowBall()
    {
        if (Up <= 0) return;
        Vector3 forehead = World(Frames[(int)Bone.Head].Translation + Vector3.UnitZ * Before) - Balance.Aside;
        Balance.StepsTo = Animator.World.Time.Now > when ? Balance.Stepped
            : Vector3.Lerp(Balance.StepsTo, (at - forehead).Flat(), MathF.Min(1, Up * 2));
    }

    public void Leap(float dt)
    {
        float up = Up, head = Frames[(int)Bone.Head].Translation.Y - hop, lacks = Local(at).Y - Above - head;
        float wanted = Math.Clamp(lacks, 0, Highest) * up;
        hop = dt < BodyPose.Forgotten ? MathF.Min(wanted, hop + Quickest * dt) : 0;
        if (hop <= 0) return;
        const float tucked = 0.3f, toesDown = 42, spread = 58, full = 0.25f;
        float off = Mathx.Clamp01(hop / full);
        Values[PelvisY] += hop * 100;
        for (int side = 0; side < 2; side++)
        {
            Values[FootY + side] += hop * 100 * (1 + tucked * side);
            Toward(FootPitch + side, toesDown, off);
            Toward(ArmOut + side, spread, off * 0.6f);
        }
    }
}
