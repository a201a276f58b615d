using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>Turns a player's head to what he looks at, and moves his hands to the ball.</summary>
internal sealed class Attention(BodyPose body) : BodyPart(body)
{
    private float lookTurn, lookNod, lookShare;

    public void Look()
    {
        const float behind = 130; // degrees
        const float near = 4; // metres
        float ease = 1 - MathF.Exp(-Body.LastDt * 9), share = 0;
        if (Body.LookAt is { } point)
        {
            Vector3 p = Local(point) - Frames[(int)Bone.Head].Translation;
            float turn = MathF.Atan2(p.X, p.Z) * 180 / MathF.PI;
            float nod = -MathF.Atan2(p.Y, MathF.Sqrt(p.X * p.X + p.Z * p.Z)) * 180 / MathF.PI;
            // He ignores things far behind him. For close ones, he keeps looking over the same shoulder.
            bool isAhead = MathF.Abs(turn) < behind;
            if (!isAhead) turn = MathF.CopySign(turn, lookTurn);
            if (isAhead || p.Flat().Length() < near)
            {
                share = 1;
                lookTurn += (Math.Clamp(turn, -70, 70) - lookTurn) * ease;
                lookNod += (Math.Clamp(nod, -35, 45) - lookNod) * ease;
            }
        }
        lookShare += (share - lookShare) * ease;
        float by = lookShare * (1 - Math.Clamp(Values[HeadFree], 0, 1));
        Values[HeadTurn] += (lookTurn - Values[HeadTurn]) * by;
        Values[HeadNod] += (lookNod - Values[HeadNod]) * by;
        TurnShoulders(by);
    }

    private float shoulders;

    /// <summary>The shoulders turn to a close ball, whatever the legs do.</summary>
    private void TurnShoulders(float looks)
    {
        const float part = 0.6f; // share of the head's turn
        const float ease = 11; // speed per second
        const float far = 7; // metres; from here on he starts to turn
        const float close = 3.5f; // metres; here he turns fully
        bool isFree = Body.InOwnStep && !Balance.IsActing && !Balance.IsPivoting;
        float near = isFree && Body.LookAt is { } point ? Mathx.InverseLerp(far, close, Local(point).Flat().Length()) : 0;
        shoulders += (lookTurn * part * near * looks - shoulders) * (1 - MathF.Exp(-Body.LastDt * ease));
        Values[SpineTurn] += shoulders;
    }

    public static Vector3 Palm(Matrix4x4[] frames, Bone hand) => Vector3.Transform(new Vector3(0, -0.09f, 0), frames[(int)hand]);

    private float grip;

    public void Hold()
    {
        const float quickest = 13; // 1/s: arms have weight
        if (Body.Reach <= 0)
        {
            grip = 0;
            Stoop(Hips);
            return;
        }
        // Hands only reach for a ball that is already close to them, or within an arm's length of the chest.
        const float inReach = 0.65f, tooFar = 0.9f; // metres
        Vector3 p = Local(Body.HandsAt), breast = (Frames[(int)Bone.UpperArmL].Translation + Frames[(int)Bone.UpperArmR].Translation) / 2;
        Vector3 palms = (Palm(Frames, Bone.HandL) + Palm(Frames, Bone.HandR)) / 2;
        float gap = (palms - p).Length(), surely = Mathx.InverseLerp(tooFar, inReach, Vector3.Distance(breast, p));
        float can = MathF.Max(surely, Math.Clamp(2.2f - gap / 0.7f, 0, 1));
        float wish = grip += Math.Clamp(Body.Reach * can - grip, -quickest * Body.LastDt, quickest * Body.LastDt);
        if (wish <= 0) return;
        Stoop(p.Y);
        const float arm = 0.5f, ahead = 0.1f; // metres; when the ball has gone, the hands must neither stay stretched nor follow it behind his head
        if (Body.InOneHand)
        {
            CarryInRightHand(p);
            return;
        }
        p = (gap > arm ? Vector3.Lerp(palms, p, MathF.Max(surely, arm / gap)) : p) * OfHisBuild;
        p.Z = MathF.Max(p.Z, ahead * OfHisBuild);
        for (int side = 0; side < 2; side++)
        {
            float outwards = side == 0 ? 1 : -1, was = Math.Clamp(Values[HandReach + side], 0, 1), share = Math.Max(wish, was);
            float by = wish / share;
            Toward(HandX + side, p.X * outwards + 10, by);
            Toward(HandY + side, p.Y, by);
            Toward(HandZ + side, p.Z - 4, by);
            Values[HandReach + side] = share;
        }
    }

    private float inVain;
    /// <summary>Vectors from his shoulders to his hands, in metres.</summary>
    private readonly Vector3[] arms = new Vector3[2];

    /// <summary>
    /// Stretches both arms towards a ball that passes him, and further in the direction of his dive. The arms swing out from the shoulders and stay
    /// straight, because the shortest way would lead the hands through his face. They end up almost in line with his trunk.
    /// </summary>
    public void ReachInVain(float dt)
    {
        const float letsGo = 5; // change per second
        const float turns = 900; // degrees per second
        const float stretches = 3; // metres per second
        const float beyond = 0.32f; // metres beyond his reach; from here on the arms only follow the body
        const float arm = 0.62f; // length of an arm in metres
        const float off = 15; // degrees
        bool begins = inVain == 0 || dt >= BodyPose.Forgotten;
        inVain = Body.Misses != null ? 1 : begins ? 0 : Mathx.MoveTowards(inVain, 0, dt * letsGo);
        if (inVain <= 0) return;
        // From the last frame, which was turned at its end.
        Quaternion back = Mathx.Turn(-Balance.Lag);
        Vector3 flies = Vector3.Transform(Frames[(int)Bone.Chest].Translation - Frames[(int)Bone.Pelvis].Translation, back).Normalized();
        for (int side = 0; side < 2; side++)
        {
            Vector3 shoulder = Vector3.Transform(Frames[(int)(side == 0 ? Bone.UpperArmL : Bone.UpperArmR)].Translation, back), way = flies;
            if (begins) arms[side] = Vector3.Transform(Frames[(int)(side == 0 ? Bone.HandL : Bone.HandR)].Translation, back) - shoulder;
            if (Body.Misses is { } ball)
            {
                Vector3 there = Local(ball) - shoulder;
                way = Swing(flies, Vector3.Lerp(flies, there.Normalized(), Mathx.InverseLerp(arm, arm + beyond, there.Length())).Normalized(), off);
            }
            float length = Mathx.MoveTowards(arms[side].Length(), arm, stretches * dt);
            arms[side] = Swing(arms[side].Normalized(), way, turns * Animator.Speed * dt) * length;
            Vector3 place = (shoulder + arms[side]) * OfHisBuild;
            (Values[HandX + side], Values[HandY + side], Values[HandZ + side]) = (side == 0 ? place.X : -place.X, place.Y, place.Z);
            Values[HandReach + side] = inVain;
        }
    }

    private static Vector3 Swing(Vector3 from, Vector3 to, float most)
    {
        float angle = Mathx.Angle(from, to);
        Vector3 axis = Vector3.Cross(from, to);
        return angle < most || axis.LengthSquared() < 1e-6f ? to : Vector3.Transform(from, Mathx.Turn(axis.Normalized(), most));
    }

    /// <summary>Poses are written in centimetres for the standard build. This is their number per metre of this body.</summary>
    private float OfHisBuild => 100 * Skeleton.Model.HipHeight / Skeleton.HipHeight;

    /// <summary>Metres above the grass.</summary>
    private const float Hips = 0.85f;
    private float stoops;

    /// <summary>Makes him bend down to a low ball, unless his clip already does that.</summary>
    private void Stoop(float height)
    {
        const float low = 0.2f; // metres; for balls this low he bends down fully
        const float sinks = 34; // centimetres that the hips sink
        const float bends = 34; // degrees at the hips
        const float curls = 34; // degrees of the back
        const float quickest = 6; // change per second
        float wanted = Balance.IsActing ? 0 : Mathx.InverseLerp(Hips, low, height) * grip;
        if (wanted == 0 && stoops == 0) return;
        stoops += Math.Clamp(wanted - stoops, -quickest * Body.LastDt, quickest * Body.LastDt);
        float much = Mathx.Smooth(stoops);
        Values[PelvisY] -= sinks * much;
        Values[PelvisPitch] += bends * much;
        Values[SpineBend] += curls * much;
    }

    /// <summary>The ball lies on the fingers, farther from the shoulder than the hand.</summary>
    private void CarryInRightHand(Vector3 ball)
    {
        const float fromWrist = 0.19f; // metres
        Vector3 wrist = (ball - (ball - Frames[(int)Bone.UpperArmR].Translation).Normalized() * fromWrist) * OfHisBuild;
        Toward(HandX + 1, -wrist.X, grip);
        Toward(HandY + 1, wrist.Y, grip);
        Toward(HandZ + 1, wrist.Z, grip);
        Toward(HandReach + 1, 1, grip);
    }

    private float empty;

    /// <summary>
    /// After an unsuccessful dive, his arms must not stay around a ball that he doesn't have. His hands push him up from the grass.
    /// </summary>
    public void OpenArms(float dt)
    {
        const float opens = 7; // change per second
        const float loose = 74; // degrees of an elbow that needn't open
        const float round = 94; // degrees of an elbow that opens fully
        const float up = -30, low = -56, toHead = 42, apart = 15, ahead = 36, onGrass = 5; // centimetres
        empty = dt < BodyPose.Forgotten ? Mathx.MoveTowards(empty, Body.IsEmptyHanded ? 1 : 0, dt * opens) : 0;
        if (empty <= 0) return;
        float lies = MathF.Sin(Values[PelvisTilt] * Mathx.Deg2Rad), push = empty * Mathx.InverseLerp(up, low, Values[PelvisY]);
        for (int side = 0; side < 2; side++)
        {
            float outwards = side == 0 ? 1 : -1, bent = empty * Mathx.InverseLerp(loose, round, Values[ArmElbow + side]);
            Toward(ArmSwing + side, 4, bent);
            Toward(ArmOut + side, 24, bent);
            Toward(ArmElbow + side, 34, bent);
            if (push * bent <= 0) continue;
            (Values[HandX + side], Values[HandY + side], Values[HandZ + side]) = (lies * toHead * outwards + apart, onGrass, ahead + Values[PelvisZ]);
            Values[HandReach + side] = push * bent;
        }
    }

    private float atEase;

    /// <summary>While no ball is coming he stands upright and lowers his hands. When he runs, his arms swing.</summary>
    public void StandAtEase(float dt)
    {
        const float lets = 5; // change per second
        const float swing = 2; // degrees forward
        const float apart = 13; // degrees between arm and body
        const float elbow = 16; // degrees of the elbow
        const float stoops = 3; // centimetres that his hips stay below their full height, and degrees of hips and back
        const float stands = 0.3f, walks = 1.4f, runs = 2.6f; // m/s
        atEase = dt < BodyPose.Forgotten ? Mathx.MoveTowards(atEase, Body.IsAtEase && !Balance.IsActing ? 1 : 0, dt * lets) : Body.IsAtEase ? 1 : 0;
        float hang = atEase * Mathx.InverseLerp(runs, walks, Animator.Values.Pace);
        if (hang <= 0) return;
        float upright = atEase * Mathx.InverseLerp(walks, stands, Animator.Values.Pace);
        Toward(PelvisY, -stoops, upright);
        Toward(PelvisPitch, stoops, upright);
        Toward(SpineBend, stoops, upright);
        for (int side = 0; side < 2; side++)
        {
            Toward(ArmSwing + side, swing, hang);
            Toward(ArmOut + side, apart, hang);
            Toward(ArmElbow + side, elbow, hang);
            Values[HandReach + side] *= 1 - hang;
        }
    }
}
