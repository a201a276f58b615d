using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation;

/// <summary>Eyes that follow something and hands that go for it.</summary>
internal sealed class Attention(BodyPose body) : BodyPart(body)
{
    private float lookTurn, lookNod, lookShare;

    public void Look()
    {
        float ease = 1 - MathF.Exp(-Body.LastDt * 9), share = 0;
        if (Body.LookAt is { } point)
        {
            Vector3 p = Local(point) - Frames[(int)Bone.Head].Translation;
            float turn = MathF.Atan2(p.X, p.Z) * 180 / MathF.PI;
            float nod = -MathF.Atan2(p.Y, MathF.Sqrt(p.X * p.X + p.Z * p.Z)) * 180 / MathF.PI;
            if (MathF.Abs(turn) < 130)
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

    /// <summary>Past a ball that comes close nobody runs as if it were not there: his shoulders go after it, whatever his legs do.</summary>
    private void TurnShoulders(float looks)
    {
        const float part = 0.6f, ease = 11, far = 7, close = 3.5f; // 1/s, metres
        bool isFree = Body.InOwnStep && !Balance.IsActing && !Balance.IsPivoting;
        float near = isFree && Body.LookAt is { } point ? Mathx.InverseLerp(far, close, Local(point).Flat().Length()) : 0;
        shoulders += (lookTurn * part * near * looks - shoulders) * (1 - MathF.Exp(-Body.LastDt * ease));
        Values[SpineTurn] += shoulders;
    }

    /// <summary>Towards whoever stands close, the longer the closer: up to 1.</summary>
    public Vector3 Crowd { get; private set; }
    /// <summary>As <see cref="Crowd"/>, to whom he struggles with.</summary>
    private Vector3 rival;

    public void FeelNeighbour(float dt)
    {
        const float touches = 0.7f, begins = 1.25f; // metres
        Vector3 way = Body.Beside is { } point ? Local(point).Flat() : default;
        Vector3 wanted = Body.Beside == null ? default : way.Normalized() * Mathx.InverseLerp(begins, touches, way.Length());
        Crowd = dt < BodyPose.Forgotten ? Vector3.Lerp(Crowd, wanted, 1 - MathF.Exp(-dt * 16)) : wanted;
        const float shoulder = 1.6f, arm = 2.2f; // both lean: that is where their shoulders meet
        wanted = Body.Beside == null || !Body.Struggles ? default : way.Normalized() * Mathx.InverseLerp(arm, shoulder, way.Length());
        rival = dt < BodyPose.Forgotten ? Vector3.Lerp(rival, wanted, 1 - MathF.Exp(-dt * 11)) : wanted;
        Body.Beside = null;
    }

    /// <summary>Hips give way, the arm on whose side somebody stands comes to the body, and nobody bends into him.</summary>
    public void KeepOff()
    {
        const float givesWay = 13; // centimetres
        float close = Crowd.Length(), away = givesWay * (1 - rival.Length());
        if (close < 0.01f) return;
        Values[PelvisX] -= Crowd.X * away;
        Values[PelvisZ] -= Crowd.Z * away;
        for (int side = 0; side < 2; side++)
        {
            float outwards = side == 0 ? 1 : -1, by = Mathx.Clamp01(0.6f * close + Crowd.X * outwards);
            Values[ArmOut + side] += (MathF.Min(Values[ArmOut + side], 2) - Values[ArmOut + side]) * by;
            Values[ArmSwing + side] += (Math.Clamp(Values[ArmSwing + side], -22, 4) - Values[ArmSwing + side]) * by;
            Values[ArmElbow + side] += (MathF.Max(Values[ArmElbow + side], 75) - Values[ArmElbow + side]) * by;
        }
        if (Balance.IsActing || Crowd.Z <= 0) return;
        Values[PelvisPitch] -= MathF.Max(Values[PelvisPitch], 0) * Crowd.Z;
        Values[SpineBend] -= MathF.Max(Values[SpineBend], 0) * Crowd.Z;
    }

    /// <summary>
    /// His whole weight against the other's shoulder, feet wide of him: the two stand like a roof. The free arm keeps his balance, the other
    /// one holds him off: across his chest, or a hand on the back of whoever gets away.
    /// </summary>
    public void HoldOff()
    {
        const float leans = 21, bows = 10, hips = 30, feet = 13, sinks = 9, freeArm = 66, guard = 48, elbow = 62; // degrees, centimetres
        const float across = 34, onHisBack = 78, behind = -44, stretched = 18;
        float much = rival.Length();
        if (much < 0.02f || Balance.IsActing) return;
        Values[PelvisTilt] += rival.X * leans;
        Values[PelvisX] += rival.X * hips;
        Values[PelvisPitch] += MathF.Max(0, rival.Z) * bows;
        Values[PelvisY] -= sinks * much;
        float ahead = rival.Z / much, sideways = rival.X / much;
        for (int side = 0; side < 2; side++)
        {
            float outwards = side == 0 ? 1 : -1;
            float holds = Mathx.Clamp01(0.5f + 2 * sideways * outwards); // this arm, rather than the other
            Values[FootX + side] -= rival.X * outwards * feet;
            Toward(ArmOut + side, Mathx.Lerp(freeArm, guard * (1 - MathF.Max(0, ahead) / 2), holds), much * 0.85f);
            Toward(ArmSwing + side, across + MathF.Max(0, ahead) * (onHisBack - across) + MathF.Min(0, ahead) * (across - behind), much * 0.8f * holds);
            Toward(ArmElbow + side, Mathx.Lerp(elbow, stretched, MathF.Abs(ahead) * holds), much * 0.7f);
        }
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
        // Hands do not grow: they go for a ball that comes near where they are anyway.
        Vector3 p = Local(Body.HandsAt);
        Vector3 palms = (Palm(Frames, Bone.HandL) + Palm(Frames, Bone.HandR)) / 2;
        float gap = (palms - p).Length();
        float wish = grip += Math.Clamp(Body.Reach * Math.Clamp(2.2f - gap / 0.7f, 0, 1) - grip, -quickest * Body.LastDt, quickest * Body.LastDt);
        if (wish <= 0) return;
        Stoop(p.Y);
        const float arm = 0.5f; // metres; a ball that has gone would keep them stretched to the last
        if (Body.InOneHand)
        {
            CarryInRightHand(p);
            return;
        }
        p = (gap > arm ? Vector3.Lerp(palms, p, arm / gap) : p) * 100;
        for (int side = 0; side < 2; side++)
        {
            float outwards = side == 0 ? 1 : -1, was = Math.Clamp(Values[HandReach + side], 0, 1), share = Math.Max(wish, was);
            float by = wish / share;
            Toward(HandX + side, p.X * outwards + 10);
            Toward(HandY + side, p.Y);
            Toward(HandZ + side, p.Z - 4);
            Values[HandReach + side] = share;

            void Toward(int channel, float value) => Values[channel] += (value - Values[channel]) * by;
        }
    }

    /// <summary>Metres over the grass.</summary>
    private const float Hips = 0.85f;
    private float stoops;

    /// <summary>Nobody's arms reach the grass: he bends down, unless his clip does that for him.</summary>
    private void Stoop(float height)
    {
        const float low = 0.2f, sinks = 34, bends = 34, curls = 34, quickest = 6; // metres, centimetres, degrees, 1/s
        float wanted = Balance.IsActing ? 0 : Mathx.InverseLerp(Hips, low, height) * grip;
        if (wanted == 0 && stoops == 0) return;
        stoops += Math.Clamp(wanted - stoops, -quickest * Body.LastDt, quickest * Body.LastDt);
        float much = stoops * stoops * (3 - 2 * stoops);
        Values[PelvisY] -= sinks * much;
        Values[PelvisPitch] += bends * much;
        Values[SpineBend] += curls * much;
    }

    /// <summary>The ball lies on the fingers, farther from the shoulder than the hand.</summary>
    private void CarryInRightHand(Vector3 ball)
    {
        const float fromWrist = 0.19f; // metres
        Vector3 wrist = (ball - (ball - Frames[(int)Bone.UpperArmR].Translation).Normalized() * fromWrist) * 100;
        Toward(HandX + 1, -wrist.X, grip);
        Toward(HandY + 1, wrist.Y, grip);
        Toward(HandZ + 1, wrist.Z, grip);
        Toward(HandReach + 1, 1, grip);
    }

    private float empty;

    /// <summary>Who has caught nothing does not rise with his arms round it: both hands push him up from the grass.</summary>
    public void OpenArms(float dt)
    {
        const float opens = 7, loose = 74, round = 94; // 1/s, degrees of an elbow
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

    /// <summary>Nothing comes to him: his hands need not be ready.</summary>
    public void LetArmsHang(float dt)
    {
        const float lets = 5, swing = 2, apart = 13, elbow = 16; // 1/s, degrees
        atEase = dt < BodyPose.Forgotten ? Mathx.MoveTowards(atEase, Body.IsAtEase && !Balance.IsActing ? 1 : 0, dt * lets) : Body.IsAtEase ? 1 : 0;
        if (atEase <= 0) return;
        for (int side = 0; side < 2; side++)
        {
            Toward(ArmSwing + side, swing, atEase);
            Toward(ArmOut + side, apart, atEase);
            Toward(ArmElbow + side, elbow, atEase);
            Values[HandReach + side] *= 1 - atEase;
        }
    }

    private const int Chest = 2;
    private int reaching = -1; // with the left or the right foot, or the chest
    private readonly float[] readiness = new float[3]; // one foot may still let go while the other goes for it
    private float meets, lunges;
    private Vector3 meetsBefore;

    /// <summary>Degrees to the left by which he turns to a high ball: it shall not run down his back.</summary>
    public float TurnToBall
    {
        get
        {
            const float aside = 45, high = 0.75f, standing = 170, running = 60, runs = 4, close = 0.1f; // degrees, metres, metres a second
            if (Body.Meets < 0.01f || Body.Lunges || Balance.IsActing) return 0;
            Vector3 ball = Local(Body.MeetsAt), over = ball.Flat();
            if (ball.Y < high || over.Length() < close) return 0;
            float off = Mathx.DeltaAngle(0, Mathx.YawOf(over) + Balance.Lag), most = Mathx.Lerp(standing, running, Animator.Values.Pace / runs);
            return Math.Clamp(off - Math.Clamp(off, -aside, aside), -most, most);
        }
    }

    public void MeetBall(float dt)
    {
        const float radius = 13, breast = 100, knee = 50, quickest = 9, letsGo = 6, inTurn = 0.5f;
        lunges = Mathx.MoveTowards(lunges, Body.Lunges ? 1 : 0, dt * quickest);
        float wanted = Jolts.IsPoking || Balance.IsActing && !Body.Lunges ? 0 : Balance.IsPivoting ? Body.Meets * inTurn : Body.Meets;
        Vector3 ball = Local(Body.MeetsAt) * 100;
        if (readiness.Max() > 0.01f) ball = Vector3.Lerp(meetsBefore, ball, 1 - MathF.Exp(-dt * 20)); // it may bounce, a leg may not
        meetsBefore = ball;
        if (wanted < 0.01f || reaching == Chest && ball.Y < knee) reaching = -1;
        if (wanted >= 0.01f && reaching < 0) reaching = ball.Y > breast && !Body.Lunges ? Chest : NearerFoot(ball);
        float stride = Body.InOwnStep || reaching == Chest ? 0 : Mathx.Clamp01(Animator.Values.Pace / 2.5f);
        float left = Mathx.Lerp(reaching == 0 ? 1 : 0, SwingsAt(0, ball), stride),
            right = Mathx.Lerp(reaching == 1 ? 1 : 0, SwingsAt(1, ball), stride);
        if (IsReady(0, left)) ReachWithFoot(0, ball, radius);
        if (IsReady(1, right)) ReachWithFoot(1, ball, radius);
        if (IsReady(Chest, reaching == Chest ? 1 : 0) || hop > 0.5f) GiveWithChest(ball, dt); // who has jumped comes down first
        else hop = falling = 0;

        bool IsReady(int part, float goes)
        {
            float ready = readiness[part] += Math.Clamp(wanted * goes - readiness[part], -letsGo * dt, quickest * dt);
            meets = ready * ready * (3 - 2 * ready); // a leg has weight
            return meets > 0.01f;
        }
    }

    /// <summary>Who runs with the ball plays it in his stride, with each foot while it swings ahead.</summary>
    private float SwingsAt(int foot, Vector3 ball)
    {
        const float from = -45, fully = 0, lifted = 3; // centimetres
        var place = new Vector3(foot == 0 ? Values[FootX] : -Values[FootX + 1], 0, Values[FootZ + foot]);
        float ahead = Mathx.InverseLerp(from, fully, Vector3.Dot(place, ball.Flat().Normalized()));
        return ahead * Mathx.Clamp01(Values[FootY + foot] / lifted);
    }

    private float hop, falling, taken;

    /// <summary>Steps and hops under a high ball, bends back and spreads the arms.</summary>
    private void GiveWithChest(Vector3 ball, float dt)
    {
        const float touches = 26, farthest = 52, breastHeight = 128, highestHop = 26, inStep = 0.6f, backLength = 45; // centimetres
        const float jumps = 18, gravity = 981, hangs = 12;
        Vector3 way = ball.Flat();
        float away = way.Length(), wanted = Math.Clamp(ball.Y - breastHeight, 0, highestHop) * meets;
        if (wanted > hop) (hop, falling) = (hop + (wanted - hop) * (1 - MathF.Exp(-dt * jumps)), 0);
        else hop = MathF.Max(wanted, hop - (falling += gravity * dt) * dt); // the ball drops faster off a chest than he does
        way *= Math.Clamp(away - touches, 0, farthest) / MathF.Max(away, 1) * meets;
        Values[PelvisX] += way.X * inStep;
        Values[PelvisZ] += way.Z * inStep;
        Values[PelvisTilt] += MathF.Atan(way.X * (1 - inStep) / backLength) * Mathx.Rad2Deg;
        Values[PelvisPitch] += MathF.Atan(way.Z * (1 - inStep) / backLength) * Mathx.Rad2Deg;
        Values[PelvisY] += hop;
        float off = Mathx.Clamp01(hop / hangs) * 0.85f; // legs that nothing carries do not run on in the air: one knee comes up, the other leg trails
        for (int side = 0; side < 2; side++)
        {
            bool leads = Animator.Values.Offbeat < 0.5f == (side == 0);
            Toward(FootX + side, 17, off);
            Toward(FootZ + side, leads ? 16 : -34, off);
            Toward(FootY + side, leads ? 12 : 4, off);
            Toward(FootPitch + side, leads ? 18 : 66, off);
            Toward(FootKnee + side, 14, off);
            Values[FootY + side] += hop;
        }
        const float arched = -32, givesWay = 30, seconds = 0.12f; // degrees; the breast goes to meet the ball and then gives way
        taken = Body.InOwnStep ? 0 : MathF.Min(1, taken + dt / seconds);
        Values[SpineBend] += (arched + givesWay * taken) * meets;
        Values[PelvisZ] += 5 * (1 - taken) * meets;
        Values[PelvisY] -= (5 + 7 * taken) * meets;
        Values[HeadNod] += (10 + 16 * taken) * meets;
        for (int side = 0; side < 2; side++)
        {
            Toward(ArmSwing + side, Mathx.Lerp(26, -14, taken), meets * 0.8f);
            Toward(ArmOut + side, Mathx.Lerp(74, 50, taken), meets * 0.85f);
            Toward(ArmElbow + side, 64, meets * 0.8f);
        }
    }

    public void Toward(int channel, float value, float by) => Values[channel] += (value - Values[channel]) * by;

    /// <summary>With the inside of the nearer foot, as far as a leg can without falling over.</summary>
    private void ReachWithFoot(int side, Vector3 ball, float radius)
    {
        const float farthest = 62, step = 20, slides = 55, toes = 8; // they are ahead of the ankle
        float outwards = side == 0 ? 1 : -1;
        var place = new Vector2(ball.X * outwards, ball.Z);
        float away = place.Length(), lunge = Math.Clamp(away - radius - farthest, 0, Mathx.Lerp(step, slides, lunges));
        place /= MathF.Max(away, 1);
        Values[PelvisX] += place.X * outwards * lunge * meets;
        Values[PelvisZ] += place.Y * lunge * meets;
        place *= MathF.Min(away - radius - toes, farthest + lunge);
        Toward(FootX + side, place.X, meets);
        Toward(FootZ + side, place.Y - 8, meets);
        Toward(FootY + side, Math.Clamp(ball.Y - radius + 4, 3, 50), meets);
        Toward(FootPitch + side, -6, meets);
        Toward(FootTurn + side, 50, meets);
        Toward(FootY + 1 - side, MathF.Min(Values[FootY + 1 - side], 2), meets * 0.8f); // something must carry him
    }

    /// <summary>Rather the one that will be in the air anyway when the ball is there, if there is time: the other one carries him.</summary>
    private int NearerFoot(Vector3 ball)
    {
        float patience = 3 * Mathx.Clamp01(Body.MeetsIn / 0.2f);
        Body.Compose(-Body.MeetsIn, Life.Ahead, Body.Unseen);
        return Distance(0) < Distance(1) ? 0 : 1;

        float Distance(int foot)
        {
            float outwards = foot == 0 ? 1 : -1;
            return MathF.Abs(Body.Unseen[FootX + foot] * outwards - ball.X)
                + MathF.Abs(Body.Unseen[FootZ + foot] - ball.Z) - patience * MathF.Min(Body.Unseen[FootY + foot], 20);
        }
    }
}
