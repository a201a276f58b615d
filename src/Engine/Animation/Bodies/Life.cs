using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>Everything that a body does all the time: breathing, blinking, small movements while standing, and swinging clothes.</summary>
internal sealed class Life(BodyPose body) : BodyPart(body)
{
    /// <summary>How much of his personal posture is visible, from 0 to 1.</summary>
    private float himself;

    /// <summary>Gives every player his own posture, so that people recognise him from afar. It fades during kicks and tackles.</summary>
    public void HoldHimself()
    {
        const float jogs = 3; // m/s
        const float lifted = 4; // centimetres above which a foot counts as lifted
        const float changes = 6; // change per second
        const float breast = 138; // degrees; higher hands would be in front of his face
        himself = Mathx.MoveTowards(himself, Balance.IsActing ? 0 : 1, Body.LastDt * changes);
        if (himself <= 0) return;
        float runs = Mathx.Clamp01(Animator.Values.Pace / jogs);
        float upright = Own(7.13f), elbows = Own(13.7f), wide = Own(29.3f), swings = Own(41.9f), toes = Own(61.3f), heels = Own(83.9f) * runs;
        Values[SpineBend] += (7 + 13 * runs) * upright;
        Values[PelvisPitch] += 8 * runs * upright;
        Values[HeadNod] += 5 * elbows - 8 * runs * upright; // he still looks ahead
        float swing = (Values[ArmSwing] - Values[ArmSwing + 1]) * (0.25f + 0.35f * runs) * swings;
        for (int side = 0; side < 2; side++)
        {
            float raised = Values[ArmSwing + side] + Values[ArmElbow + side];
            float own = side == 0 ? swing : -swing;
            Values[ArmSwing + side] += own > 0 ? own * (1 - runs) : own;
            Values[ArmElbow + side] += (26 + 24 * runs) * elbows;
            // Keeps his hands out of his face while running.
            Values[ArmElbow + side] -= MathF.Max(0, Values[ArmSwing + side] + Values[ArmElbow + side] - MathF.Max(raised, breast));
            Values[ArmOut + side] += (11 + 17 * runs) * wide;
            Values[FootTurn + side] += 9 * toes;
            Values[FootY + side] += MathF.Max(0, Values[FootY + side] - lifted) * 0.7f * heels;
        }

        float Own(float of) => this.Own(of) * himself;
    }

    /// <summary>A number between -0.5 and 0.5 that is always the same for this player.</summary>
    private float Own(float of) => Animator.Values.Offbeat * of % 1 - 0.5f;

    /// <summary>From 0 to 1: how alert he stands, because play is close.</summary>
    public float Alert { get; set; }

    /// <summary>A goalkeeper keeps his hands ready even while he walks.</summary>
    public bool ReadyOnTheMove { get; set; }

    private float alert, beat, restless, step, stands;

    /// <summary>Bent knees, hands ready, and never completely still.</summary>
    public void StandReady(float dt)
    {
        const float wakes = 5; // speed of getting ready, per second
        const float comesToRest = 14; // the same after a run
        const float relaxes = 1.5f; // speed of relaxing
        const float acts = 14; // speed during kicks and dives
        const float bounce = 1.4f; // centimetres that he bounces
        const float bouncing = 1.3f; // bounces per second
        const float walks = 1.5f; // m/s; faster players aren't standing
        const float runs = 5; // m/s; the same for a goalkeeper
        bool known = dt < BodyPose.Forgotten;
        float wanted = Balance.IsActing ? 0 : Alert * (1 - Math.Clamp(Animator.Values.Pace / (ReadyOnTheMove ? runs : walks), 0, 1));
        // Dives and kicks use the whole body.
        float pace = Balance.IsActing ? acts : wanted < alert ? relaxes : Mathx.Lerp(wakes, comesToRest, restless);
        alert = known ? alert + (wanted - alert) * (1 - MathF.Exp(-dt * pace)) : wanted;
        restless = !known ? 0 : Balance.IsActing || Animator.Values.Pace > walks ? 1 : MathF.Max(0, restless - dt / TreadsOn);
        if (alert < 0.01f) return;
        beat = (beat + dt * (bouncing + 0.4f * Animator.Values.Offbeat)) % 1;
        Toward(PelvisY, -11 + bounce * MathF.Sin(beat * MathF.Tau), alert);
        Toward(PelvisPitch, 11, alert);
        Toward(SpineBend, 10, alert);
        for (int side = 0; side < 2; side++)
        {
            Toward(ArmSwing + side, 18, alert);
            Toward(ArmOut + side, 20, alert);
            Toward(ArmElbow + side, 56, alert);
            Values[HandReach + side] *= 1 - alert;
        }
        if (Body.InOwnStep) Tread(dt); // otherwise his feet must stay at the ball
    }

    /// <summary>Seconds of small steps after a kick, a throw or a run.</summary>
    private const float TreadsOn = 1.5f;

    /// <summary>After a run he takes a few light steps on the spot until his feet are apart. He repeats them from time to time.</summary>
    private void Tread(float dt)
    {
        const float steps = 2.3f; // steps per second
        const float high = 6; // centimetres that a foot is lifted
        const float sways = 2; // centimetres that the hips sway
        const float every = 4.3f; // seconds between two bouts of steps
        const float share = 0.25f; // share of that time in which he steps
        const float wide = 20; // centimetres between the centre and each foot
        const float staggered = 8; // centimetres that one foot is ahead
        const float heels = 16; // degrees that a heel lifts
        const float walks = 0.8f; // m/s; faster players aren't standing
        const float settles = 8; // change per second
        // Running legs change their stance at once. Knees and arms take longer.
        float wanted = Balance.IsActing ? 0 : 1 - Mathx.Clamp01(Animator.Values.Pace / walks);
        stands = dt < BodyPose.Forgotten ? Mathx.MoveTowards(stands, wanted, dt * settles) : wanted;
        float still = alert * stands;
        bool again = (Animator.World.Time.Now / every + Animator.Values.Offbeat * 13) % 1 < share;
        step = (step + dt * steps) % 1;
        float by = still * MathF.Max(restless, again ? 0.7f : 0), swing = MathF.Sin(step * MathF.Tau);
        Values[PelvisX] += sways * by * swing;
        for (int side = 0; side < 2; side++)
        {
            float lifted = MathF.Max(0, side == 0 ? -swing : swing), ahead = (Animator.Values.Offbeat < 0.5f) == (side == 0) ? staggered : -staggered;
            Toward(FootX + side, wide, still);
            Toward(FootZ + side, ahead, still);
            Values[FootY + side] += high * by * lifted;
            Values[FootPitch + side] += heels * by * lifted;
        }
    }

    /// <summary>How far the drawn legs are ahead of the game's, as a share of a stride.</summary>
    public float Ahead => ownStep + otherFoot + late;

    /// <summary>Number of drawn strides per stride of the game. Their length is the inverse.</summary>
    public float Cadence { get; private set; } = 1;
    public float Stride { get; private set; } = 1;

    private float ownStep, otherFoot, late;
    private bool walked;

    /// <summary>Starts to run with the free foot, not the one he stands on.</summary>
    /// <param name="shown">His pose in the last frame.</param>
    public void GoOnWithTheSameFoot(float[] shown)
    {
        bool walks = Animator.Layers[0].Goal.State.Motion is { IsGait: true } && !Balance.IsActing, sets = walks && !walked;
        walked = walks;
        if (!sets) return;
        float half = otherFoot;
        float stays = AwayFrom(half);
        otherFoot = AwayFrom(0.5f - half) < stays ? 0.5f - half : half;

        float AwayFrom(float foot)
        {
            Clips.Compose(0, ownStep + foot, Body.Unseen);
            float away = 0;
            for (int side = 0; side < 2; side++)
                away += MathF.Abs(Body.Unseen[FootZ + side] - shown[FootZ + side]) + MathF.Abs(Body.Unseen[FootY + side] - shown[FootY + side]);
            return away;
        }
    }

    /// <summary>
    /// A whole team may start to run at the same moment, but soon each player has his own rhythm. Longer legs take longer strides, and fewer. Only a
    /// player who must reach the ball in step with the game shortens them instead.
    /// </summary>
    public void FindOwnStep(float dt)
    {
        const float most = 0.5f; // largest shift, as a share of a stride
        const float finds = 2.5f; // speed of reaching it, per second
        const float hurries = 0.5f; // how much faster his steps get to catch up
        const float eases = 6; // per stride; so that his strides don't change their length at once
        const float shortest = 0.6f; // stride length compared to the clip's
        const float longest = 1.15f;
        const float paces = 0.2f; // differences between players
        float own = Body.InOwnStep ? Own(17.9f) * most * Math.Clamp(Animator.Values.Pace / 3, 0, 1) : 0;
        PlayingState legs = Animator.Layers[0].Goal;
        float strides = legs.State.Motion is { IsGait: true } ? MathF.Abs(legs.Rate) * dt : 0;
        float longer = Body.Stature * Skeleton.HipHeight / Skeleton.Model.HipHeight, his = longer * (1 + paces * Own(97.3f)), before = ownStep + late;
        ownStep = dt < BodyPose.Forgotten ? ownStep + (own - ownStep) * (1 - MathF.Exp(-dt * finds)) : own;
        late = Body.InOwnStep ? late - strides * (1 - 1 / his) : Mathx.MoveTowards(late, 0, strides * MathF.Min(hurries, MathF.Abs(late) * eases));
        if (strides > 0) Cadence = 1 + (ownStep + late - before) / strides;
        Stride = Math.Clamp(1 / (longer * MathF.Max(Cadence, 0.1f)), shortest, longest);
        late -= MathF.Round(late);
    }

    /// <summary>After a leap he runs on from the foot on which he comes down.</summary>
    /// <param name="since">Seconds since that foot touched down; negative before that.</param>
    public void LandOn(int foot, float since)
    {
        PlayingState legs = Animator.Layers[0].Goal;
        if (legs.State.Motion is not { IsGait: true }) return;
        late = foot * 0.5f + legs.Rate * since - legs.Phase - ownStep - otherFoot;
        late -= MathF.Round(late);
    }

    private float effort, breath;

    /// <summary>After a fast run he breathes deeply for a while.</summary>
    public void Breathe(float dt)
    {
        const float hard = 8; // m/s at full effort
        const float tires = 0.2f; // per second
        const float recovers = 0.05f; // per second
        float wanted = Math.Clamp(Animator.Values.Pace / hard, 0, 1);
        effort += (wanted - effort) * (1 - MathF.Exp(-dt * (wanted > effort ? tires : recovers)));
        breath = (breath + dt * (0.25f + 0.5f * effort)) % 1;
        float air = MathF.Sin(breath * MathF.Tau), depth = 0.6f + 3 * effort;
        Values[SpineBend] -= air * depth;
        Values[HeadNod] -= air * depth * 0.4f;
        for (int side = 0; side < 2; side++) Values[ArmOut + side] += air * depth * 0.6f;
        if (Values[HeadMouth] >= 0) Values[HeadMouth] = MathF.Max(Values[HeadMouth], (effort - 0.35f) * (0.6f + 0.3f * air));
    }

    private const float EyeTop = 0.1204f, EyeBottom = 0.0853f, MouthTop = 0.0594f; // above the head's joint

    private float untilBlink = 1;

    public void MoveFace(float dt)
    {
        const float blink = 0.13f;
        untilBlink -= dt;
        if (untilBlink < -blink) untilBlink = 0.6f + (Animator.Values.Offbeat * 7.3f + breath * 11.7f) % 1 * 4;
        float lids = MathF.Max(Values[HeadLids], untilBlink < 0 ? 1 - MathF.Abs(untilBlink / blink * 2 + 1) * 0.6f : 0);
        if (Values[HeadLids] < -Seen) LaughWithEyes(-Values[HeadLids]);
        else Show(Bone.Lids, lids, EyeTop);
        if (Values[HeadMouth] < -Seen) Wail(-Values[HeadMouth]);
        else Show(Bone.Mouth, Values[HeadMouth], MouthTop);
    }

    /// <summary>Smaller openings of eyes or mouth aren't drawn.</summary>
    private const float Seen = 0.1f;

    /// <summary>Moves a hidden part of the face to the front, and opens it downwards from its upper edge.</summary>
    private void Show(Bone part, float open, float top)
    {
        const float recedes = 0.005f; // the chin does, and the cheek
        if (open < Seen) return;
        open = MathF.Min(open, 1);
        Matrix4x4 move = Matrix4x4.CreateScale(1, open, 1);
        move.Translation = new Vector3(0, top * (1 - open), BodyPose.FaceDepth + recedes * (1 - open)) * Skeleton.HeadScale;
        Frames[(int)part] = move * Frames[(int)Bone.Head];
    }

    /// <summary>A laugh raises the cheeks, so the lids close from below and curve upwards.</summary>
    private void LaughWithEyes(float shut)
    {
        // The face curves back towards the cheeks. Without this correction, an upside-down lid would disappear below the brow.
        const float bulges = 0.0033f, leans = 0.08f, middle = (EyeTop + EyeBottom) / 2;
        shut = MathF.Min(shut, 1);
        // Half a turn puts the left lid on the right eye, upside down.
        Matrix4x4 move = Matrix4x4.CreateScale(-1, -shut, 1);
        move.M23 = -leans;
        move.Translation = new Vector3(0, EyeBottom + EyeTop * shut, BodyPose.FaceDepth + bulges + leans * middle) * Skeleton.HeadScale;
        Frames[(int)Bone.Lids] = move * Frames[(int)Bone.Head];
    }

    /// <summary>An upside-down laugh: the corners point down, and it covers the painted smile.</summary>
    private void Wail(float open)
    {
        const float recedes = 0.145f, wide = 1.1f, line = 0.0389f, bulges = 0.001f; // metres for each one down to the chin; the lower lip
        open = MathF.Min(open, 1);
        float up = line + MouthTop * open;
        Matrix4x4 move = Matrix4x4.CreateScale(-wide, -open, 1);
        move.M23 = -recedes * (1 + open);
        move.Translation = new Vector3(0, up, BodyPose.FaceDepth + bulges + recedes * up) * Skeleton.HeadScale;
        Frames[(int)Bone.Mouth] = move * Frames[(int)Bone.Head];
    }

    // ---------------------------------------------------------------- clothes

    private readonly Vector3[] cloth = new Vector3[3], clothSpeed = new Vector3[3], clothAnchor = new Vector3[3];

    /// <summary>The shirt hangs wide enough to cover the shorts when it swings.</summary>
    private static readonly Matrix4x4 Flare = Matrix4x4.CreateScale(1.05f, 1, 1.135f);

    /// <summary>While he sits, the hem is flat. Otherwise it would hang below him like a sack.</summary>
    private static readonly Matrix4x4 Seated = Matrix4x4.CreateScale(1.02f, 0.6f, 0.9f) * Matrix4x4.CreateTranslation(0, 0.03f, 0.02f);

    /// <summary>How far both thighs are raised: 0 when he stands, about 1 when he sits.</summary>
    private float Lap
    {
        get
        {
            Matrix4x4 hips = Frames[(int)Bone.Pelvis], left = Frames[(int)Bone.ThighL], right = Frames[(int)Bone.ThighR];
            var ahead = new Vector3(hips.M31, hips.M32, hips.M33);
            return -Vector3.Dot(ahead, new Vector3(left.M21 + right.M21, left.M22 + right.M22, left.M23 + right.M23)) / (2 * ahead.LengthSquared());
        }
    }

    public void SwingClothes(float dt)
    {
        const float hem = 0.009f, shorts = 0.006f; // metres; together less than there is room between them, or shorts would show through the shirt
        const float sits = 0.55f; // a crouching or running player needs the whole space
        Swing(0, Bone.Hem, Bone.Pelvis, -0.12f, hem, dt);
        const float crouches = 0.45f, bows = 0.7f; // how far his hips point down: in a bow, a flat hem would show the shorts through the shirt
        float sitting = Mathx.InverseLerp(sits, 1, Lap) * Mathx.InverseLerp(bows, crouches, -Frames[(int)Bone.Pelvis].M32);
        Frames[(int)Bone.Hem] = Matrix4x4.Lerp(Flare, Seated, sitting) * Frames[(int)Bone.Hem];
        Swing(1, Bone.ShortsL, Bone.ThighL, -0.26f, shorts, dt);
        Swing(2, Bone.ShortsR, Bone.ThighR, -0.26f, shorts, dt);
    }

    /// <summary>Swings a loose part like a weight on a spring, which follows its bone with a delay.</summary>
    /// <param name="below">Distance of the weight along the bone, in metres.</param>
    /// <param name="most">Its largest distance from there.</param>
    private void Swing(int i, Bone part, Bone carrier, float below, float most, float dt)
    {
        const float stiff = 260, damps = 9, air = 1.6f;
        Vector3 hangs = Vector3.Transform(new Vector3(0, below, 0), Frames[(int)carrier]), anchor = World(hangs) / Body.Unit;
        if (dt >= BodyPose.Forgotten || Vector3.DistanceSquared(anchor, clothAnchor[i]) > 1) (cloth[i], clothSpeed[i]) = (default, default);
        else if (dt > 0)
        {
            Vector3 pace = (anchor - clothAnchor[i]) / dt, lag = cloth[i] + clothAnchor[i] - anchor;
            clothSpeed[i] += (-stiff * lag - damps * (clothSpeed[i] - pace) - air * pace) * dt;
            lag += clothSpeed[i] * dt;
            float length = lag.Length();
            if (length > most)
            {
                lag *= most / length;
                clothSpeed[i] = pace;
            }
            cloth[i] = lag;
        }
        clothAnchor[i] = anchor;
        Frames[(int)part] = Frames[(int)carrier] * Matrix4x4.CreateTranslation(Local((anchor + cloth[i]) * Body.Unit) - hangs);
    }
}
