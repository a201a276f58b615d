using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>
/// Running forwards at any speed. Mixes the two gaits closest to the wanted speed and adjusts the cadence so that the feet don't slide on the grass.
/// </summary>
internal sealed class RunningMix(AnimationGraph graph) : ClipMix(
    graph.Clip("still"), graph.Clip("walk"), graph.Clip("jog"), graph.Clip("run"), graph.Clip("sprint"))
{
    private static readonly int SpeedId = Animator.Id("speed");
    private int speed = -1;

    public override float Weigh(AnimationValues values, Span<float> weights)
    {
        if (speed < 0) speed = values.IndexOf(SpeedId);
        float wanted = MetresPerSecond(values[speed]);
        weights.Clear();
        int i = 0;
        while (i < Clips.Length - 2 && wanted > Clips[i + 1].Pace) i++;
        float share = Math.Clamp((wanted - Clips[i].Pace) / (Clips[i + 1].Pace - Clips[i].Pace), 0, 1);
        (weights[i], weights[i + 1]) = (1 - share, share);
        float stride = Clips[i].Stride.Z * (1 - share) + Clips[i + 1].Stride.Z * share;
        return stride < 0.01f ? 1 : wanted * (Clips[i].Length * (1 - share) + Clips[i + 1].Length * share) / stride;
    }

    /// <summary>Converts the controllers' speed value: 1 is a run of 10 units a second, 2 a sprint of 16, 0.15 a walk of 1.6.</summary>
    public static float MetresPerSecond(float value) => (value <= 0.15f ? value * 10.7f
        : value <= 1 ? 1.6f + (value - 0.15f) * (8.4f / 0.85f)
        : 10 + (value - 1) * 6) / Skeleton.UnitsPerMetre;

    /// <summary>The speed value for a pace in units a second.</summary>
    public static float ValueOf(float pace) => pace <= 1.6f ? pace / 10.7f
        : pace <= 10 ? 0.15f + (pace - 1.6f) * (0.85f / 8.4f)
        : 1 + (pace - 10) / 6;
}

/// <summary>Facing one way and moving another, low and ready. "zDot" is the share of the movement that goes to the right.</summary>
/// <param name="sideOnly">On the goal line "zDot" is the speed to the right.</param>
internal sealed class StanceMix(AnimationGraph graph, bool sideOnly) : ClipMix(
    graph.Clip("ready"), graph.Clip("run"), graph.Clip("shuffleR"), graph.Clip("backpedal"), graph.Clip("shuffleL"))
{
    private static readonly int SpeedId = Animator.Id("speed"), AheadId = Animator.Id("xDot"), SideId = Animator.Id("zDot");
    private const float Ahead = 5.27f, Aside = 3.7f, Back = 3.2f; // m/s at speed 1

    private int speed = -1, ahead, side;

    public override float Weigh(AnimationValues values, Span<float> weights)
    {
        if (speed < 0) (speed, ahead, side) = (values.IndexOf(SpeedId), values.IndexOf(AheadId), values.IndexOf(SideId));
        float right = Math.Clamp(values[side], -1, 1), pace = sideOnly ? Math.Abs(right) : values[speed];
        weights.Clear();
        if (pace < 0.02f)
        {
            weights[0] = 1;
            return 1;
        }
        if (sideOnly) right = MathF.Sign(right);
        float forward = MathF.Sqrt(1 - right * right) * (values[ahead] < 0 ? -1 : 1), sum = MathF.Abs(right) + MathF.Abs(forward);
        Vector2 stride = Sidesteps.Share(Clips, -right, forward, moving: Math.Min(1, pace * 2.5f), weights); // slow movement uses shorter steps
        float length = 0;
        for (int i = 0; i < Clips.Length; i++) length += Clips[i].Length * weights[i];
        float wanted = pace * (MathF.Abs(right) * Aside + MathF.Abs(forward) * (forward > 0 ? Ahead : Back)) / sum;
        return wanted * length / Math.Max(0.05f, stride.Length());
    }
}

/// <summary>A kick from standing or from a run, depending on how fast the player still is.</summary>
internal sealed class KickMix(AnimationGraph graph, string clip) : ClipMix(graph.Clip(clip), graph.Clip(clip + "Run"))
{
    public override bool DecidesOnce => true;

    public override float Weigh(AnimationValues values, Span<float> weights)
    {
        weights[1] = Math.Clamp(values.Pace / 5.27f, 0, 1);
        weights[0] = 1 - weights[1];
        return 1;
    }
}

/// <summary>
/// A player who has lost a duel stumbles in the direction in which he is pushed. "pushedto" is the angle from straight ahead to the right, in
/// degrees.
/// </summary>
internal sealed class StaggerMix(AnimationGraph graph) : ClipMix(
    graph.Clip("stagger"), graph.Clip("staggerR"), graph.Clip("staggerBack"), graph.Clip("staggerL"))
{
    private static readonly int PushedTo = Animator.Id("pushedto");

    public override bool DecidesOnce => true;

    public override float Weigh(AnimationValues values, Span<float> weights)
    {
        const int quarter = 90, round = 360;
        weights.Clear();
        weights[(int)MathF.Round((values[values.IndexOf(PushedTo)] + round) / quarter) % Clips.Length] = 1;
        return 1;
    }
}

/// <summary>
/// A goalkeeper's dive for a ball that he doesn't reach. "gkJumpHeight" is 0 when he falls along the grass, 1 when he flies and 2 when he jumps
/// straight up.
/// </summary>
internal sealed class MissMix(AnimationGraph graph) : ClipMix(graph.Clip("missLow"), graph.Clip("missHigh"), graph.Clip("missUp"))
{
    private static readonly int Height = Animator.Id("gkJumpHeight");

    public override bool DecidesOnce => true;

    public override float Weigh(AnimationValues values, Span<float> weights)
    {
        for (int i = 0; i < weights.Length; i++) weights[i] = Share(i, values[values.IndexOf(Height)]);
        return 1;
    }

    public static float Share(int clip, float height) => MathF.Max(0, 1 - MathF.Abs(height - clip));
}

/// <summary>A goalkeeper gets up after a dive: with the ball in his arms, or pushing himself up with both hands.</summary>
internal sealed class RisingMix(AnimationGraph graph) : ClipMix(graph.Clip("diveUp"), graph.Clip("pushUp"))
{
    private static readonly int HoldsBall = Animator.Id("holdsBall");

    public override bool DecidesOnce => true;

    public override float Weigh(AnimationValues values, Span<float> weights)
    {
        weights[1] = values[values.IndexOf(HoldsBall)] == 0 ? 1 : 0;
        weights[0] = 1 - weights[1];
        return 1;
    }
}

/// <summary>Picks one of several clips by each player's own "animationOffset", so that a team doesn't celebrate in step.</summary>
internal sealed class AnyOf(AnimationGraph graph, params string[] clips) : ClipMix([.. clips.Select(graph.Clip)])
{
    private static readonly int OffsetId = Animator.Id("animationOffset");

    public override bool DecidesOnce => true;

    public override float Weigh(AnimationValues values, Span<float> weights)
    {
        weights.Clear();
        weights[(int)(values[values.IndexOf(OffsetId)] * 997) % Clips.Length] = 1;
        return 1;
    }
}
