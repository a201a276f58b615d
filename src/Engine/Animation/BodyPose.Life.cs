using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation;

/// <summary>What a living body does all the time, whatever it is told.</summary>
public sealed partial class BodyPose
{
    private float effort, breath;

    /// <summary>Who has run hard breathes deep for a while.</summary>
    private void Breathe(float dt)
    {
        const float hard = 8, tires = 0.2f, recovers = 0.05f; // m/s, 1/s
        float wanted = Math.Clamp(animator.Values.Pace / hard, 0, 1);
        effort += (wanted - effort) * (1 - MathF.Exp(-dt * (wanted > effort ? tires : recovers)));
        breath = (breath + dt * (0.25f + 0.5f * effort)) % 1;
        float air = MathF.Sin(breath * MathF.Tau), depth = 0.6f + 3 * effort;
        pose[Spine] -= air * depth;
        pose[HeadNod] -= air * depth * 0.4f;
        for (int side = 0; side < 2; side++) pose[Arm + 2 + side] += air * depth * 0.6f;
    }
}
