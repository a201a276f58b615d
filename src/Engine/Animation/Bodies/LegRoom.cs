using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>Keeps the ball out of a player's legs: a foot steps a little aside before the ball comes.</summary>
internal sealed class LegRoom(BodyPose body) : BodyPart(body)
{
    /// <summary>Seconds that a leg looks ahead, and half of those that it takes for its step.</summary>
    private const float Foresees = 0.08f, Steps = 0.05f;
    /// <summary>Legs swing in curves: of the way that a straight line would lead them.</summary>
    private const float Swings = 0.7f;
    /// <summary>
    /// Metres from the middle of the ball to that of a limb. The foot that plays it must touch it, so a little less than both are thick.
    /// </summary>
    private const float FromThigh = 0.19f, FromShin = 0.17f, FromFoot = 0.17f;
    /// <summary>Metres over the ball's middle: a sole may rest on it.</summary>
    private const float OnTop = 0.09f;
    /// <summary>Metres: a longer step would throw him over.</summary>
    private const float Farthest = 0.3f;

    private static readonly Bone[] Joints =
        [Bone.ThighL, Bone.ShinL, Bone.FootL, Bone.ToeL, Bone.ThighR, Bone.ShinR, Bone.FootR, Bone.ToeR];

    /// <summary>Metres and metres a second: the ball, and the <see cref="Joints"/> where they would be without a step.</summary>
    private Vector3 ball, ballPace;
    private readonly Vector3[] joints = new Vector3[Joints.Length], paces = new Vector3[Joints.Length];
    private bool known;

    private readonly Vector3[] step = new Vector3[2], stepping = new Vector3[2];

    /// <summary>After the legs have found their places.</summary>
    /// <returns>Whether one of them has to find another.</returns>
    public bool MakeWay(float dt)
    {
        if (Body.BallNear is { } near) Follow(Local(near), dt);
        else known = false;
        for (int side = 0; side < 2; side++)
        {
            Vector3 wanted = known && Values[LegFree + side] < 0.5f ? Wanted(side) : default;
            if (dt < BodyPose.Forgotten) step[side] = Mathx.SmoothDamp(step[side], wanted, ref stepping[side], Steps, dt);
            else (step[side], stepping[side]) = (wanted, default);
            const float unseen = 0.002f, lifts = 3, highest = 6; // metres; centimetres for each metre a second
            if (wanted == default && step[side].Length() < unseen) step[side] = stepping[side] = default;
            Values[FootX + side] += step[side].X * (side == 0 ? 100 : -100);
            Values[FootZ + side] += step[side].Z * 100;
            Values[FootY + side] += MathF.Min(highest, stepping[side].Length() * lifts);
        }
        return step[0] != default || step[1] != default;
    }

    private void Follow(Vector3 at, float dt)
    {
        if (dt <= 0) return; // a paused game keeps its picture
        bool moves = known && dt < BodyPose.Forgotten;
        (ballPace, ball, known) = (moves ? (at - ball) / dt : default, at, true);
        for (int i = 0; i < Joints.Length; i++)
        {
            Vector3 joint = Frames[(int)Joints[i]].Translation;
            (paces[i], joints[i]) = (moves ? (joint - joints[i]) * (Swings / dt) : default, joint);
        }
    }

    /// <summary>How far his foot has to step aside.</summary>
    private Vector3 Wanted(int side)
    {
        Vector3 thigh = Lacks(side, 0, FromThigh), shin = Lacks(side, 1, FromShin);
        Vector3 wanted = shin.LengthSquared() > thigh.LengthSquared() ? shin : thigh;
        if (wanted == default) wanted = FootLacks(side);
        return wanted * MathF.Min(1, Farthest / MathF.Max(wanted.Length(), 0.01f));
    }

    /// <summary>A boot plays the ball with its side or its tip: it goes back until it only touches.</summary>
    private Vector3 FootLacks(int side)
    {
        int ankle = side * (Joints.Length / 2) + 2;
        Vector3 from = joints[ankle] + paces[ankle] * Steps, bone = joints[ankle + 1] + paces[ankle + 1] * Steps - from;
        Vector3 there = ball + ballPace * Steps;
        Vector3 gap = from + bone * Mathx.Clamp01(Vector3.Dot(there - from, bone) / bone.LengthSquared()) - there;
        return gap.Y > OnTop || gap.Length() >= FromFoot ? default : gap.Flat().Normalized() * (FromFoot - gap.Length());
    }

    /// <param name="limb">0 is the thigh, 1 the shin.</param>
    private Vector3 Lacks(int side, int limb, float room)
    {
        const int looks = 4;
        const float rolls = 1, centred = 0.005f, leastLever = 0.4f; // metres a second, metres, part of the leg
        int upper = side * (Joints.Length / 2) + limb;
        Vector3 nearest = default, course = default;
        float part = 0, least = room * room;
        for (int i = 0; i <= looks; i++)
        {
            float after = Foresees * i / looks;
            Vector3 from = joints[upper] + paces[upper] * after, bone = joints[upper + 1] + paces[upper + 1] * after - from;
            Vector3 there = ball + ballPace * after;
            float along = Mathx.Clamp01(Vector3.Dot(there - from, bone) / bone.LengthSquared());
            Vector3 gap = from + bone * along - there;
            if (gap.LengthSquared() >= least) continue;
            (least, nearest, part) = (gap.LengthSquared(), gap.Flat(), along);
            course = (ballPace - Vector3.Lerp(paces[upper], paces[upper + 1], along)).Flat();
        }
        if (least >= room * room) return default;
        // Across the ball's way, and on to the side where the leg has begun to go.
        if (course.LengthSquared() > rolls * rolls) nearest -= course * (Vector3.Dot(nearest, course) / course.LengthSquared());
        float off = nearest.Length(), lacks = room - off;
        if (off < centred) nearest = step[side] != default ? step[side] : new Vector3(side == 0 ? 1 : -1, 0, 0);
        else if (Vector3.Dot(nearest, step[side]) < 0) (nearest, lacks) = (-nearest, room + off);
        return nearest.Normalized() * (lacks / MathF.Max(leastLever, (limb + part) / 2));
    }
}
