using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>Jumps for a header so that the forehead is at the ball when it arrives.</summary>
internal sealed class Header(BodyPose body) : BodyPart(body)
{
    /// <summary>Seconds from the ground to the ball, and down again.</summary>
    private const float Rises = 0.3f;
    /// <summary>Metres from the joint of the head to the middle of a ball at the forehead.</summary>
    private const float Above = 0.2f, Before = 0.145f;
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

    /// <summary>Moves him below the ball, before the feet take their steps; in the air he takes none.</summary>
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
        const float tucked = 0.3f, toesDown = 42;
        float off = OffTheGround;
        Values[PelvisY] += hop * 100;
        for (int side = 0; side < 2; side++)
        {
            Values[FootY + side] += hop * 100 * (1 + tucked * side);
            Toward(FootPitch + side, toesDown, off);
        }
    }

    private float OffTheGround => Mathx.Clamp01(hop / 0.25f);

    /// <summary>
    /// Both arms pull him up and his back bends like a bow; then the forehead goes through the ball, and his knees give way as he lands.
    /// </summary>
    public void UseWholeBody()
    {
        const float swing = 58, elbow = 92, spread = 44, bow = -28, through = 36, nods = 22, strikes = 0.07f; // degrees, seconds
        const float lands = 0.22f, isUp = 0.6f, sinks = 20, bends = 12; // seconds after the ball, centimetres, degrees
        float since = (float)(Animator.World.Time.Now - when), off = OffTheGround;
        float gives = since > lands && since < isUp ? MathF.Sin((since - lands) / (isUp - lands) * MathF.PI) : 0;
        Values[PelvisY] -= sinks * gives;
        Values[SpineBend] += bends * gives;
        if (off <= 0 || Balance.IsActing) return;
        float struck = Mathx.InverseLerp(-strikes, strikes, since);
        Toward(SpineBend, Mathx.Lerp(bow, through, struck), off);
        Toward(HeadNod, Mathx.Lerp(-nods, nods, struck), off);
        Toward(HeadFree, 1, off); // else he would only look after the ball
        for (int side = 0; side < 2; side++)
        {
            Toward(ArmSwing + side, Mathx.Lerp(swing, -swing / 3, struck), off * 0.9f);
            Toward(ArmOut + side, spread, off * 0.8f);
            Toward(ArmElbow + side, elbow, off * 0.9f);
        }
    }
}
