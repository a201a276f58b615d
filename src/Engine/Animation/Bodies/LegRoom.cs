using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>Keeps the ball from going through a player's legs: the foot steps slightly aside before it arrives.</summary>
internal sealed class LegRoom(BodyPose body) : BodyPart(body)
{
    private const float Foresees = 0.08f; // seconds that a leg looks ahead
    private const float Steps = 0.05f; // seconds; half the duration of its step
    /// <summary>Legs swing in curves, so they cover only this share of the straight way.</summary>
    private const float Swings = 0.7f;
    /// <summary>
    /// Metres from the ball's centre to the centre of a limb. Slightly less than their combined thickness, because the foot that plays the ball must
    /// touch it.
    /// </summary>
    private const float FromThigh = 0.19f, FromShin = 0.17f, FromFoot = 0.17f;
    /// <summary>Metres above the ball's centre. A sole may rest on the ball.</summary>
    private const float OnTop = 0.09f;
    /// <summary>Metres. A longer step would make him fall.</summary>
    private const float Farthest = 0.3f;

    private static readonly Bone[] Joints =
        [Bone.ThighL, Bone.ShinL, Bone.FootL, Bone.ToeL, Bone.ThighR, Bone.ShinR, Bone.FootR, Bone.ToeR];

    /// <summary>Position in metres and speed in metres per second: of the ball, and of the <see cref="Joints"/> without a step.</summary>
    private Vector3 ball, ballPace;
    private readonly Vector3[] joints = new Vector3[Joints.Length], paces = new Vector3[Joints.Length];
    private bool known;

    private readonly Vector3[] step = new Vector3[2], stepping = new Vector3[2];

    /// <summary>Call this after the legs have been placed.</summary>
    /// <returns>True if a leg must move.</returns>
    public bool MakeWay(float dt)
    {
        if (Body.BallNear is { } near) Follow(Local(near), dt);
        else known = false;
        for (int side = 0; side < 2; side++)
        {
            Vector3 wanted = known && Values[LegFree + side] < 0.5f ? Wanted(side) : default;
            if (dt < BodyPose.Forgotten) step[side] = Mathx.SmoothDamp(step[side], wanted, ref stepping[side], Steps, dt);
            else (step[side], stepping[side]) = (wanted, default);
            const float unseen = 0.002f; // metres
            const float lifts = 3; // centimetres per metre per second
            const float highest = 6; // centimetres
            if (wanted == default && step[side].Length() < unseen) step[side] = stepping[side] = default;
            Values[FootX + side] += step[side].X * (side == 0 ? 100 : -100);
            Values[FootZ + side] += step[side].Z * 100;
            Values[FootY + side] += MathF.Min(highest, stepping[side].Length() * lifts);
        }
        return step[0] != default || step[1] != default;
    }

    private void Follow(Vector3 at, float dt)
    {
        if (dt <= 0) return; // while paused, nothing changes
        bool moves = known && dt < BodyPose.Forgotten;
        (ballPace, ball, known) = (moves ? (at - ball) / dt : default, at, true);
        for (int i = 0; i < Joints.Length; i++)
        {
            Vector3 joint = Frames[(int)Joints[i]].Translation;
            (paces[i], joints[i]) = (moves ? (joint - joints[i]) * (Swings / dt) : default, joint);
        }
    }

    /// <summary>How far the foot has to step aside.</summary>
    private Vector3 Wanted(int side)
    {
        Vector3 thigh = Lacks(side, 0, FromThigh), shin = Lacks(side, 1, FromShin);
        Vector3 wanted = shin.LengthSquared() > thigh.LengthSquared() ? shin : thigh;
        if (wanted == default) wanted = FootLacks(side);
        return wanted * MathF.Min(1, Farthest / MathF.Max(wanted.Length(), 0.01f));
    }

    /// <summary>A boot plays the ball with its side or tip, so it only moves back until it just touches.</summary>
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
        const float rolls = 1; // metres per second; a slower ball isn't moving
        const float centred = 0.005f; // metres; closer to the bone, neither side is better
        const float leastLever = 0.4f; // share of the leg from the hip down; limits the step for contacts higher up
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
        // At a right angle to the ball's path, on the side that the leg has already started to move to.
        if (course.LengthSquared() > rolls * rolls) nearest -= course * (Vector3.Dot(nearest, course) / course.LengthSquared());
        float off = nearest.Length(), lacks = room - off;
        if (off < centred) nearest = step[side] != default ? step[side] : new Vector3(side == 0 ? 1 : -1, 0, 0);
        else if (Vector3.Dot(nearest, step[side]) < 0) (nearest, lacks) = (-nearest, room + off);
        return nearest.Normalized() * (lacks / MathF.Max(leastLever, (limb + part) / 2));
    }
}
