using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>
/// Jumps for a header, so that the forehead meets the ball when it arrives. The game only starts the clip when he has the ball. That would be too late to
/// draw neck and back behind him, so the body is in it long before.
/// </summary>
internal sealed class Header(BodyPose body) : BodyPart(body)
{
    /// <summary>Seconds from the ground to the ball. Coming down takes equally long.</summary>
    private const float Rises = 0.3f;
    // Metres from the head's joint to the centre of a ball at the forehead.
    private const float Above = 0.2f; // up
    private const float Before = 0.145f; // forward
    private const float Highest = 0.5f; // metres by which he jumps higher than in the clip
    private const float Quickest = 4.5f; // metres per second at take-off
    private const float TakesOver = 0.15f, HandsBack = 0.16f; // seconds until the clip has replaced what he did, and the other way round
    private const float PushesOff = 0.18f; // seconds before the ball when his feet leave the grass
    private const float Stands = 0.84f; // part of the clip after which he is on his feet again

    private const float Slowest = 0.5f, Fastest = 1.4f; // times the speed of the clip

    /// <summary>Seconds before the ball. Who begins later would still rise when it has left, so he heads it with his feet on the grass.</summary>
    private const float TooLate = 0.15f;
    private const float Lasts = 0.5f; // seconds after the ball until he is done

    private readonly float[] pose = new float[Pose.Count], runs = new float[Pose.Count];
    private Vector3 at;
    private double when = double.NegativeInfinity;
    private float hop, share, phase;
    private bool stands;

    /// <summary>Where his head is in the clip when it meets the ball, in the body's own space.</summary>
    private Vector3 head;

    /// <param name="ball">World position where they will meet.</param>
    public void Begin(Vector3 ball, float seconds)
    {
        if (In <= 0) stands = seconds < TooLate;
        (at, when) = (ball, Animator.World.Time.Now + seconds);
    }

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
        if (Up <= 0 || Animator.Graph.Header is not { } header) return;
        Sample(header, header.Clips[0].Events[0].Phase);
        if (stands) StayDown(pose);
        head = Body.JointIn(pose, Bone.Head);
        Vector3 runsOn = Animator.Object.Forward * (Animator.Values.Pace * Skeleton.UnitsPerMetre * MathF.Max(0, In));
        Vector3 forehead = World(head + Vector3.UnitZ * Before) - Balance.Aside + runsOn;
        Balance.StepsTo = In < 0 ? Balance.Stepped
            : Vector3.Lerp(Balance.StepsTo, (at - forehead).Flat(), MathF.Min(1, Up * 2));
    }

    /// <summary>World position of a ball at his forehead in the moment when he hits it. Until then, his head is far behind it.</summary>
    public Vector3? Meets => In > 0 && Up > 0 && head != default ? World(head + new Vector3(0, Above + Higher, Before)) : null;

    /// <summary>Metres that he jumps higher than in the clip.</summary>
    private float Higher => stands ? 0 : Math.Clamp(Local(at).Y - Above - head.Y, 0, Highest);

    /// <summary>He bends like a bow, and then heads the ball with neck, back and arms.</summary>
    public void Swing(float dt)
    {
        if (Animator.Graph.Header is not { } header) return;
        Clip clip = header.Clips[0];
        float wanted = clip.Events[0].Phase - In / clip.Length, step = dt / clip.Length;
        // The game corrects the moment while the ball comes. He doesn't jerk, but swings slower or faster.
        phase = share > 0 ? phase + Math.Clamp(wanted - phase, step * Slowest, step * Fastest) : wanted;
        bool isOn = phase > 0 && phase < Stands && (!Balance.IsActing || IsPlaying(clip));
        share = dt < BodyPose.Forgotten ? Mathx.MoveTowards(share, isOn ? 1 : 0, dt / (isOn ? TakesOver : HandsBack)) : 0;
        if (share <= 0) return;
        Sample(header, phase);
        float by = Mathx.Smooth(share);
        for (int i = PelvisX; i < pose.Length; i++)
            if (i < BallX || i > BallZ) Toward(i, pose[i], by);
    }

    private void Sample(ClipMix header, float phase)
    {
        Span<float> weights = stackalloc float[2];
        header.Weigh(Animator.Values, weights);
        header.Clips[0].Sample(phase, pose);
        header.Clips[1].Sample(phase, runs);
        for (int i = 0; i < pose.Length; i++) pose[i] += (runs[i] - pose[i]) * weights[1];
    }

    private bool IsPlaying(Clip clip)
    {
        foreach (LayerPlayer layer in Animator.Layers)
            if (layer.Goal.State.Motion?.Clips[0] == clip) return true;
        return false;
    }

    private static void StayDown(float[] pose)
    {
        float high = MathF.Max(0, MathF.Min(pose[FootY], pose[FootY + 1]));
        foreach (int channel in (ReadOnlySpan<int>)[PelvisY, FootY, FootY + 1]) pose[channel] -= high;
    }

    public void Leap(float dt)
    {
        if (stands && In > -Lasts) StayDown(Values);
        float part = In / PushesOff, up = MathF.Max(0, 1 - part * part);
        float wanted = up > 0 ? Higher * up : 0;
        hop = dt < BodyPose.Forgotten ? MathF.Min(wanted, hop + Quickest * dt) : 0;
        if (hop <= 0) return;
        Values[PelvisY] += hop * 100;
        for (int side = 0; side < 2; side++) Values[FootY + side] += hop * 100;
    }
}
