using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>Makes sudden movements of the game look natural: the body leans into curves, turns with a delay and keeps its soles still.</summary>
internal sealed class Balance(BodyPose body) : BodyPart(body)
{
    private Vector3 placeBefore;
    public float Lag { get; private set; }
    private float objectYaw, yawBefore, lean, leaning, usualSpeed, surge, surging;

    /// <summary>The fastest visible turn, in degrees per second.</summary>
    private const float Whirls = 640;

    /// <summary>He was moved somewhere else: nobody runs that far between two frames.</summary>
    public bool IsPlacedAnew => Vector3.DistanceSquared(Animator.Object.Position, placeBefore) > 3 * 3;

    /// <summary>
    /// The game may turn a player at once, but the body follows with a delay. <see cref="Lag"/> is how far it still has to turn, in degrees to the
    /// left.
    /// </summary>
    public void TurnSmoothly(float dt)
    {
        const float ease = 13;
        // A runner must not seem to run backwards, so he turns faster than a standing player.
        float yaw = Animator.Object.Yaw, quickest = Mathx.Lerp(330, 440, Mathx.Clamp01(Animator.Values.Pace / 3));
        if (dt is > 0 and < BodyPose.Forgotten)
        {
            Lag = Mathx.DeltaAngle(0, Lag + Mathx.DeltaAngle(objectYaw, yaw) - TurnedByClips); // the short way round
            float wanted = Strike.Turn != 0 ? Strike.Turn : Reception.TurnToBall is var turn and not 0 ? turn : Footwork.Turn, behind = Lag - wanted;
            Lag -= Math.Clamp(behind * (1 - MathF.Exp(-dt * ease)), -quickest * dt, quickest * dt);
            if (wanted == 0 && MathF.Abs(Lag) < 0.1f) Lag = 0;
            // Also when both a clip and the game turn him.
            float turns = Mathx.DeltaAngle(yawBefore, yaw - Lag), most = Whirls * dt;
            Lag += turns - Math.Clamp(turns, -most, most);
        }
        else if (dt > 0) Lag = 0;
        objectYaw = yaw;
    }

    /// <summary>Offset between where he is drawn and where he is in the game.</summary>
    public Vector3 Aside => Stepped + Pushed;

    /// <summary>The offset that he should step to, like <see cref="Aside"/>. Set it in every frame.</summary>
    public Vector3 StepsTo { get; set; }
    /// <summary>How far he has stepped so far, in world space.</summary>
    public Vector3 Stepped { get; private set; }
    /// <summary>How far another body pushes him away, in world space.</summary>
    public Vector3 Pushed { get; set; }

    private Vector3 stepping;

    public void StepAside(float dt)
    {
        // Seconds, and units per second. A quarter of a metre in a tenth of a second looks like a quick side step, more looks like a jump.
        const float there = 0.08f, back = 0.3f, quickest = 5.3f;
        bool hasTime = StepsTo.LengthSquared() < Stepped.LengthSquared() && Vector3.Dot(StepsTo, Stepped) >= 0; // here he hides somebody
        float time = hasTime ? Mathx.Lerp(back, there, Body.Meets) : there; // a ball doesn't wait
        if (dt < BodyPose.Forgotten) Stepped = Mathx.SmoothDamp(Stepped, StepsTo, ref stepping, time, dt, quickest);
        else (Stepped, Pushed, stepping) = (StepsTo, default, default);
        StepsTo = default;
    }

    /// <summary>Turns that belong to a clip need no delay.</summary>
    private float TurnedByClips
    {
        get
        {
            float turn = 0;
            foreach (LayerPlayer layer in Animator.Layers) turn += layer.Current.Turn + (layer.Next?.Turn ?? 0);
            return turn;
        }
    }

    /// <summary>The faster and tighter the curve, the more he leans.</summary>
    public void LeanIntoCurves(float dt)
    {
        Vector3 place = Animator.Object.Position;
        float yaw = objectYaw - Lag;
        if (dt is > 0 and < BodyPose.Forgotten)
        {
            const float gravity = 9.81f * Skeleton.UnitsPerMetre; // units per second squared
            const float most = 17; // degrees
            const float falls = 0.09f; // seconds to lean more
            const float rises = 0.2f; // seconds to straighten up
            const float leastPace = 3; // units per second; slower runners don't lean
            const float fullPace = 12; // units per second; from here on they lean fully
            float speed = (place - placeBefore).Flat().Length() / dt, turning = Mathx.DeltaAngle(yawBefore, yaw) * Mathx.Deg2Rad / dt;
            float wanted = speed > 60 || IsActing || IsPivoting ? 0 : MathF.Atan(speed * turning / gravity) * Mathx.Rad2Deg * 0.8f;
            wanted = Math.Clamp(wanted, -most, most) * Mathx.InverseLerp(leastPace, fullPace, speed); // a slow runner turns on his feet
            float time = wanted * lean >= 0 && MathF.Abs(wanted) < MathF.Abs(lean) ? rises : falls;
            lean = Mathx.SmoothDamp(lean, wanted, ref leaning, time, dt);
            Surge(speed, dt);
        }
        else if (dt > 0) lean = leaning = surge = surging = usualSpeed = 0; // while paused, nothing changes
        (placeBefore, yawBefore) = (place, yaw);
        LeanIntoStart();
        float by = lean * (1 - Mathx.Clamp01(-Neighbour.Crowd.X * MathF.Sign(lean))); // but not into a player next to him
        if (MathF.Abs(by) < 0.3f) return;
        const float plants = 1.5f, arms = 1.6f;
        float aside = MathF.Sin(by * Mathx.Deg2Rad) * 48, outer = MathF.Abs(by) * arms;
        Values[PelvisX] -= aside; // negative is to the right
        Values[PelvisY] -= (1 - MathF.Cos(by * Mathx.Deg2Rad)) * 90;
        Values[PelvisTilt] -= by;
        // The outer foot lands far out and pushes him around the curve. With his feet together, he would seem to fall over.
        Values[FootX] += aside * (by > 0 ? plants : 2 - plants);
        Values[FootX + 1] -= aside * (by < 0 ? plants : 2 - plants);
        for (int side = 0; side < 2; side++) Values[ArmOut + side] += outer;
    }

    /// <summary>He leans forward to start. To stop, he leans back on bent knees and balances with his arms.</summary>
    private void LeanIntoStart()
    {
        const float sinks = 0.25f, sits = 0.6f, tilts = 0.4f, bends = 0.5f, arms = 1.8f; // for each degree
        bool stops = surge < 0;
        Values[PelvisZ] += MathF.Sin(surge * Mathx.Deg2Rad) * 38;
        Values[PelvisY] -= MathF.Abs(surge) * (stops ? sits : sinks);
        Values[PelvisPitch] += surge * (stops ? tilts : 1);
        if (!stops) return;
        Values[SpineBend] -= surge * bends;
        for (int side = 0; side < 2; side++) Values[ArmOut + side] -= surge * arms;
    }

    /// <summary>Forward for a start, back for a stop.</summary>
    private void Surge(float speed, float dt)
    {
        const float settles = 5, degrees = 4, back = -18, ahead = 23;
        usualSpeed += (speed - usualSpeed) * (1 - MathF.Exp(-dt * settles));
        float wanted = speed > 60 || IsActing || IsPivoting ? 0 : Math.Clamp((speed - usualSpeed) * degrees, back, ahead) * MathF.Min(1, speed / 3);
        surge = Mathx.SmoothDamp(surge, wanted, ref surging, 0.1f, dt);
    }

    /// <summary>Kicks and tackles have their own balance.</summary>
    public bool IsActing
    {
        get
        {
            ReadOnlySpan<LayerPlayer> layers = Animator.Layers;
            for (int i = 1; i < layers.Length; i++)
                if (layers[i].Goal.State.Motion != null && layers[i].Layer.Mask == BodyMask.All) return true;
            return false;
        }
    }

    /// <summary>Turns on the spot with feet wide apart, which have their own balance too.</summary>
    public bool IsPivoting => Animator.Layers[0].Goal.State.TurnsBy != null;

    // ---------------------------------------------------------------- soles

    private readonly Vector2[] sole = new Vector2[2], drag = new Vector2[2];
    private readonly bool[] stands = new bool[2];
    private readonly float[] lift = new float[2], toes = new float[2], twist = new float[2], haste = new float[2];

    /// <summary>
    /// Keeps each foot where it touched down, even if blends, curves and turns move it. If the difference gets too large, the foot takes a step. In
    /// centimetres, and degrees to the left.
    /// </summary>
    public void KeepSolesStill(float dt)
    {
        const float most = 20, down = 0.7f, mostTwist = 30, stepsRound = 26, stepsAtOnce = 60, walks = 1.2f; // walks: m/s
        bool known = dt < BodyPose.Forgotten;
        float metres = 0.01f * Skeleton.HipHeight / Skeleton.Model.HipHeight; // longer legs take longer steps
        for (int side = 0; side < 2; side++)
        {
            float outwards = side == 0 ? 1 : -1, heading = Values[FootTurn + side] * outwards + Lag - objectYaw;
            Vector3 world = World(new Vector3(Values[FootX + side] * outwards, 0, Values[FootZ + side]) * metres + BallOfFoot(side));
            Vector2 wanted = new Vector2(world.X, world.Z) * (100 / Body.Unit);
            bool low = Values[FootY + side] < down && Values[LegFree + side] < 0.2f;
            if (!known || (wanted - sole[side]).LengthSquared() > 300 * 300) (drag[side], twist[side], stands[side]) = (default, 0, false);

            float turned = Mathx.DeltaAngle(heading, toes[side]);
            // To turn on the spot, he moves one foot after the other.
            bool stepsAfter = Animator.Values.Pace < walks && MathF.Abs(turned) > (stands[1 - side] ? stepsRound : stepsAtOnce);
            if (low && stands[side] && !stepsAfter && (wanted - sole[side]).Length() < most)
            {
                (drag[side], twist[side]) = (sole[side] - wanted, Math.Clamp(turned, -mostTwist, mostTwist));
                haste[side] = 0;
            }
            else
            {
                haste[side] += (20 - haste[side]) * (1 - MathF.Exp(-dt * 25)); // legs have weight
                float left = MathF.Exp(-dt * haste[side]);
                (drag[side], twist[side]) = (drag[side] * left, twist[side] * left);
                stands[side] = low && drag[side].Length() < 3 && MathF.Abs(twist[side]) < 4;
                (sole[side], toes[side]) = (wanted + drag[side], heading + twist[side]);
            }
            float length = drag[side].Length(), steps = stands[side] || !known ? 0 : MathF.Min(7, length * 0.5f + MathF.Abs(twist[side]) * 0.25f);
            lift[side] += (steps - lift[side]) * (1 - MathF.Exp(-dt * 24));
            Values[FootY + side] += lift[side];
            if (length < 0.05f && MathF.Abs(twist[side]) < 0.1f) continue;
            Values[FootTurn + side] += twist[side] * outwards;
            Values[FootKnee + side] += twist[side] * outwards / 2;
            Vector3 shifted = Local(world + new Vector3(drag[side].X, 0, drag[side].Y) * (Body.Unit / 100)) - BallOfFoot(side);
            (Values[FootX + side], Values[FootZ + side]) = (shifted.X * outwards / metres, shifted.Z / metres);
        }
    }

    /// <summary>Offset from the ankle in metres, along the ground.</summary>
    private Vector3 BallOfFoot(int side) =>
        Vector3.Transform(new Vector3(0, 0, Skeleton.BallOfFoot.Z), Mathx.Turn(Values[FootTurn + side] * (side == 0 ? 1 : -1)));
}
