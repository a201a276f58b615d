using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>Moves a foot or the chest towards a ball that arrives.</summary>
internal sealed class Reception(BodyPose body) : BodyPart(body)
{
    private const int Chest = 2;
    private int reaching = -1; // with the left or the right foot, or the chest
    private readonly float[] readiness = new float[3]; // one foot may still relax while the other one reaches
    private float meets, lunges;
    private Vector3 meetsBefore;

    /// <summary>From 0 to 1: how much he takes a high ball with his chest.</summary>
    public float TakesHigh => readiness[Chest];

    /// <summary>Degrees that he turns left to face a high ball, so that it doesn't come down on his back.</summary>
    public float TurnToBall
    {
        get
        {
            const float aside = 45; // degrees that the ball may be to the side
            const float high = 0.75f; // metres; lower balls are for the feet
            const float standing = 170; // degrees that he can turn while standing
            const float running = 60; // and while running
            const float runs = 4; // m/s
            const float close = 0.1f; // metres; a ball right above him has no direction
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
        if (readiness.Max() > 0.01f) ball = Vector3.Lerp(meetsBefore, ball, 1 - MathF.Exp(-dt * 20)); // smoothly, even if it bounces
        meetsBefore = ball;
        if (wanted < 0.01f || reaching == Chest && ball.Y < knee) reaching = -1;
        if (wanted >= 0.01f && reaching < 0) reaching = ball.Y > breast && !Body.Lunges ? Chest : NearerFoot(ball);
        float stride = Body.InOwnStep || reaching == Chest ? 0 : Mathx.Clamp01(Animator.Values.Pace / 2.5f);
        float left = Mathx.Lerp(reaching == 0 ? 1 : 0, SwingsAt(0, ball), stride),
            right = Mathx.Lerp(reaching == 1 ? 1 : 0, SwingsAt(1, ball), stride);
        if (IsReady(0, left)) ReachWithFoot(0, ball, radius);
        if (IsReady(1, right)) ReachWithFoot(1, ball, radius);
        if (IsReady(Chest, reaching == Chest ? 1 : 0) || hop > 0.5f) GiveWithChest(ball, dt); // after a jump, he lands first
        else hop = falling = taken = 0;

        bool IsReady(int part, float goes)
        {
            float ready = readiness[part] += Math.Clamp(wanted * goes - readiness[part], -letsGo * dt, quickest * dt);
            meets = Mathx.Smooth(ready); // legs have weight
            return meets > 0.01f;
        }
    }

    /// <summary>While running, he plays the ball in his stride, with the foot that swings forward.</summary>
    private float SwingsAt(int foot, Vector3 ball)
    {
        const float from = -45, fully = 0, lifted = 3; // centimetres
        var place = new Vector3(foot == 0 ? Values[FootX] : -Values[FootX + 1], 0, Values[FootZ + foot]);
        float ahead = Mathx.InverseLerp(from, fully, Vector3.Dot(place, ball.Flat().Normalized()));
        return ahead * Mathx.Clamp01(Values[FootY + foot] / lifted);
    }

    private float hop, falling, taken;

    /// <summary>Steps and jumps to a high ball, leans back and spreads his arms.</summary>
    private void GiveWithChest(Vector3 ball, float dt)
    {
        const float touches = 26, farthest = 52, breastHeight = 128, highestHop = 26, inStep = 0.6f, backLength = 45; // centimetres
        const float jumps = 18, gravity = 981, hangs = 12;
        Vector3 way = ball.Flat();
        float away = way.Length(), wanted = Math.Clamp(ball.Y - breastHeight, 0, highestHop) * meets;
        if (wanted > hop) (hop, falling) = (hop + (wanted - hop) * (1 - MathF.Exp(-dt * jumps)), 0);
        else hop = MathF.Max(wanted, hop - (falling += gravity * dt) * dt); // the ball drops off his chest faster than he lands
        way *= Math.Clamp(away - touches, 0, farthest) / MathF.Max(away, 1) * meets;
        Values[PelvisX] += way.X * inStep;
        Values[PelvisZ] += way.Z * inStep;
        Values[PelvisTilt] += MathF.Atan(way.X * (1 - inStep) / backLength) * Mathx.Rad2Deg;
        Values[PelvisPitch] += MathF.Atan(way.Z * (1 - inStep) / backLength) * Mathx.Rad2Deg;
        Values[PelvisY] += hop;
        float off = Mathx.Clamp01(hop / hangs) * 0.85f; // in the air, legs don't keep running: one knee comes up, the other leg trails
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
        const float arched = -32, givesWay = 30, seconds = 0.12f; // degrees; the chest meets the ball and then moves back with it
        taken = Mathx.MoveTowards(taken, Body.InOwnStep ? 0 : 1, dt / seconds);
        Values[SpineBend] += (arched + givesWay * taken) * meets;
        Values[PelvisZ] += 5 * (1 - taken) * meets;
        Toward(PelvisY, hop - 5 - 7 * taken, meets); // however low he was before, he is tall below the ball
        Values[HeadNod] += (10 + 16 * taken) * meets;
        for (int side = 0; side < 2; side++)
        {
            Toward(ArmSwing + side, Mathx.Lerp(26, -14, taken), meets * 0.8f);
            Toward(ArmOut + side, Mathx.Lerp(74, 50, taken), meets * 0.85f);
            Toward(ArmElbow + side, 64, meets * 0.8f);
        }
    }

    /// <summary>With the inside of the closer foot, as far as he can reach without falling.</summary>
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
        Toward(FootY + 1 - side, MathF.Min(Values[FootY + 1 - side], 2), meets * 0.8f); // the other foot must stay on the ground
    }

    /// <summary>Prefers the foot that will be in the air when the ball arrives, because the other one carries him.</summary>
    private int NearerFoot(Vector3 ball)
    {
        float patience = 3 * Mathx.Clamp01(Body.MeetsIn / 0.2f);
        Clips.Compose(-Body.MeetsIn, Life.Ahead, Body.Unseen);
        return Distance(0) < Distance(1) ? 0 : 1;

        float Distance(int foot)
        {
            float outwards = foot == 0 ? 1 : -1;
            return MathF.Abs(Body.Unseen[FootX + foot] * outwards - ball.X)
                + MathF.Abs(Body.Unseen[FootZ + foot] - ball.Z) - patience * MathF.Min(Body.Unseen[FootY + foot], 20);
        }
    }
}
