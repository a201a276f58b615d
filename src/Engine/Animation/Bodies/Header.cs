using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>Jumps for a header, so that the forehead meets the ball when it arrives.</summary>
internal sealed class Header(BodyPose body) : BodyPart(body)
{
    /// <summary>Seconds from the ground to the ball. Coming down takes equally long.</summary>
    private const float Rises = 0.3f;
    // Metres from the head's joint to the centre of a ball at the forehead.
    private const float Above = 0.2f; // up
    private const float Before = 0.145f; // forward
    private const float Highest = 0.75f; // metres; height of the jump
    private const float Quickest = 4.5f; // metres per second at take-off

    private Vector3 at;
    private double when = double.NegativeInfinity;
    private float hop;

    /// <param name="ball">World position where they will meet.</param>
    public void Begin(Vector3 ball, float seconds) => (at, when) = (ball, Animator.World.Time.Now + seconds);

    public float In => (float)(when - Animator.World.Time.Now);

    /// <summary>From 0 on the ground to 1 at the ball.</summary>
    public float Up
    {
        get
        {
            float part = In / Rises;
            return MathF.Max(0, 1 - part * part);
        }
    }

    /// <summary>Moves him below the ball before he jumps. In the air he takes no steps.</summary>
    public void GoBelowBall()
    {
        if (Up <= 0) return;
        Vector3 forehead = World(Frames[(int)Bone.Head].Translation + Vector3.UnitZ * Before) - Balance.Aside;
        Balance.StepsTo = In < 0 ? Balance.Stepped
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

    /// <summary>Both arms pull him up, and his back bends like a bow. Then he heads the ball, and his knees bend as he lands.</summary>
    public void UseWholeBody()
    {
        const float swing = 58; // degrees that the arms swing
        const float elbow = 92; // degrees of the elbows
        const float spread = 44; // degrees between arms and body
        const float bow = -28; // degrees that the back bends before the header
        const float through = 36; // and after it
        const float nods = 22; // degrees that the head nods
        const float strikes = 0.07f; // seconds before and after the ball
        const float lands = 0.22f; // seconds after the ball when he lands
        const float isUp = 0.6f; // seconds after the ball when he stands upright
        const float sinks = 7; // centimetres that the knees give way, in addition to the clip
        const float bends = 5; // degrees that the back bends
        float since = -In, off = OffTheGround;
        float gives = since > lands && since < isUp ? MathF.Sin((since - lands) / (isUp - lands) * MathF.PI) : 0;
        Values[PelvisY] -= sinks * gives;
        Values[SpineBend] += bends * gives;
        if (off <= 0 || Balance.IsActing) return;
        float struck = Mathx.InverseLerp(-strikes, strikes, since);
        Toward(SpineBend, Mathx.Lerp(bow, through, struck), off);
        Toward(HeadNod, Mathx.Lerp(-nods, nods, struck), off);
        Toward(HeadFree, 1, off); // otherwise he would only look at the ball
        for (int side = 0; side < 2; side++)
        {
            Toward(ArmSwing + side, Mathx.Lerp(swing, -swing / 3, struck), off * 0.9f);
            Toward(ArmOut + side, spread, off * 0.8f);
            Toward(ArmElbow + side, elbow, off * 0.9f);
        }
    }
}
