using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch;

/// <summary>A body in the picture, as seen from a ball that flies past it: now and in the next moments, if both go on as they move now.</summary>
internal sealed class Outline(FigureRenderer man)
{
    private const int Moments = 10;
    private const float Apart = 1 / 60f; // seconds
    private const float BallRadius = 0.3f; // units, as it is drawn

    private static readonly (Bone From, Bone To, float Thick)[] Limbs = // in metres
    [
        (Bone.Pelvis, Bone.Neck, 0.17f), (Bone.Neck, Bone.Head, 0.17f), (Bone.UpperArmL, Bone.UpperArmR, 0.1f),
        (Bone.ThighL, Bone.ShinL, 0.1f), (Bone.ThighR, Bone.ShinR, 0.1f), (Bone.ShinL, Bone.ToeL, 0.07f), (Bone.ShinR, Bone.ToeR, 0.07f),
        (Bone.UpperArmL, Bone.ForearmL, 0.07f), (Bone.UpperArmR, Bone.ForearmR, 0.07f),
        (Bone.ForearmL, Bone.FingersL, 0.07f), (Bone.ForearmR, Bone.FingersR, 0.07f),
    ];
    private const int WithoutArms = 7;

    /// <summary>The ends of his limbs in the last picture.</summary>
    private readonly (Vector3 From, Vector3 To)[] ends = new (Vector3, Vector3)[Limbs.Length];
    /// <summary>From the ball to the ends of each limb, to the right and up in the picture.</summary>
    private readonly (Vector2 From, Vector2 To)[,] ways = new (Vector2, Vector2)[Moments, Limbs.Length];
    private readonly float[] heights = new float[Moments]; // of the ball
    private long frame;
    private int count;
    private float unit;

    /// <summary>Call this for every picture.</summary>
    /// <param name="ball">Where it is drawn, and its velocity.</param>
    /// <param name="across">Direction to the right in the picture, and from the camera into it.</param>
    /// <param name="rises">How far the camera looks down for each unit forwards.</param>
    public bool Follow(Clock time, Vector3 ball, Vector3 pace, Vector3 across, Vector3 into, float rises)
    {
        if (man.Object.Get<Animator>() is not { Body: { } body }) return false;
        float perSecond = frame == time.Frame - 1 && time.DeltaTime > 0 ? 1 / time.DeltaTime : 0;
        (frame, unit) = (time.Frame, body.Unit);
        count = body.Reach > 0 ? WithoutArms : Limbs.Length; // a ball that his hands touch needn't miss them
        for (int i = 0; i < Limbs.Length; i++)
        {
            Vector3 from = man.Object.ToWorld(body.Joint(Limbs[i].From)), to = man.Object.ToWorld(body.Joint(Limbs[i].To));
            Vector3 fromGoes = (from - ends[i].From) * perSecond, toGoes = (to - ends[i].To) * perSecond;
            ends[i] = (from, to);
            for (int k = 0; k < Moments; k++)
            {
                float after = k * Apart;
                Vector3 there = ball + pace * after + FootballMath.BallGravity * (after * after / 2);
                heights[k] = there.Y = MathF.Max(there.Y, PitchMeasures.BallRadius);
                ways[k, i] = (Seen(from + fromGoes * after - there), Seen(to + toGoes * after - there));
            }
        }
        return true;

        Vector2 Seen(Vector3 way) => new(Vector3.Dot(way, across), way.Y + Vector3.Dot(way, into) * rises);
    }

    /// <summary>How much ball and body cover each other if the ball is drawn this far aside.</summary>
    /// <returns>The sum of units over all moments, and the seconds until it begins.</returns>
    public (float Sum, float In) Covers(Vector2 aside)
    {
        const float lowest = PitchMeasures.BallRadius, highest = PitchMeasures.GoalHeight - 2 * BallRadius;
        (float sum, int first) = (0, Moments);
        for (int k = Moments - 1; k >= 0; k--)
        {
            bool fits = heights[k] + aside.Y is > lowest and < highest || MathF.Abs(aside.Y) < 0.01f;
            if (!fits) return (float.MaxValue, 0);
            float deepest = 0;
            for (int i = 0; i < count; i++)
            {
                (Vector2 from, Vector2 to) = ways[k, i];
                Vector2 along = to - from;
                float part = Mathx.Clamp01(Vector2.Dot(aside - from, along) / MathF.Max(along.LengthSquared(), 0.01f));
                deepest = MathF.Max(deepest, Limbs[i].Thick * unit + BallRadius - Vector2.Distance(aside, from + along * part));
            }
            if (deepest > 0) (sum, first) = (sum + deepest, k);
        }
        return (sum, first * Apart);
    }
}
