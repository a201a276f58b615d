using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>
/// How somebody meets a shot from close range: hand, foot and hips move towards the ball, usually too late. A goalkeeper makes himself wide before it.
/// </summary>
internal sealed class Reflex(BodyPose body) : BodyPart(body)
{
    /// <summary>Seconds until he is fully stretched.</summary>
    private const float Out = 0.13f;
    // Centimetres of movement towards the ball.
    private const float Hips = 26; // hips
    private const float Ahead = 16; // hand and foot

    private const float Breast = 100; // centimetres; no foot goes higher

    private float wide;

    public void Spread(float dt)
    {
        const float changes = 6; // per second
        const float sinks = -25, bends = 16; // centimetres, and degrees
        const float ahead = 26, apart = 62, elbow = 26; // degrees of the arms
        wide = dt < BodyPose.Forgotten ? Mathx.MoveTowards(wide, Balance.IsActing ? 0 : Body.Spreads, dt * changes) : Body.Spreads;
        if (wide <= 0) return;
        float by = Mathx.Smooth(wide);
        Toward(PelvisY, sinks, by);
        Toward(PelvisPitch, bends, by);
        for (int side = 0; side < 2; side++)
        {
            Toward(ArmSwing + side, ahead, by);
            Toward(ArmOut + side, apart, by);
            Toward(ArmElbow + side, elbow, by);
            Values[HandReach + side] *= 1 - by;
        }
    }

    private double thrown = double.NegativeInfinity;
    private float stays;
    private bool hasHands;
    private Vector3 passes;
    /// <summary>The same in the body's own space, in centimetres. It stays fixed while he moves.</summary>
    private Vector3? there;

    /// <param name="ball">World position.</param>
    /// <param name="seconds">How long he holds the reach. Returning takes equally long.</param>
    /// <param name="hand">He may use his hands. Otherwise he lifts his foot to the ball.</param>
    public void Throw(Vector3 ball, float seconds, bool hand) =>
        (thrown, passes, stays, there, hasHands) = (Animator.World.Time.Now, ball, seconds, null, hand);

    public void Stretch()
    {
        const float misses = 34, low = 45, high = 150;
        float time = (float)(Animator.World.Time.Now - thrown);
        if (time < 0 || time >= stays * 2) return;
        Vector3 ball = there ??= Local(passes) * 100;
        if (!hasHands && ball.Y > Breast) return; // that one is for his chest
        float begins = 1 - Mathx.Clamp01(time / Out), ends = Mathx.Clamp01((time - stays) / stays);
        float by = (1 - begins * begins) * (1 - Mathx.Smooth(ends));
        float aside = MathF.Max(0, MathF.Abs(ball.X) - misses), down = hasHands ? Mathx.InverseLerp(high, low, ball.Y) : Mathx.InverseLerp(low, 0, ball.Y);
        int side = ball.X > 0 ? 0 : 1;
        Lean(side == 0 ? 1 : -1, down, by);
        StretchLeg(side, aside, ball.Y, down, by);
        StretchArms(side, aside, ball.Y, by);
    }

    /// <param name="down">1 for a ball on the grass, 0 for one at head height.</param>
    private void Lean(float outwards, float down, float by)
    {
        const float sinks = 12; // centimetres that the hips sink, unless they are lower already
        const float sinksLow = 30; // additional centimetres for a low ball
        const float leans = 16; // degrees that he leans
        const float leansLow = 12; // additional degrees for a low ball
        const float lies = 60; // degrees; from here on he is falling anyway
        Values[PelvisX] += outwards * Hips * by;
        Values[PelvisY] = MathF.Min(Values[PelvisY], -(sinks + sinksLow * down) * by);
        // If he is already falling to that side, he needn't lean more.
        Values[PelvisTilt] += outwards * (leans + leansLow * down) * by * (1 - Mathx.Clamp01(Values[PelvisTilt] * outwards / lies));
    }

    private void StretchLeg(int side, float aside, float height, float down, float by)
    {
        const float least = Hips + 14, most = 88, toesOut = 35, highest = 70;
        Toward(FootX + side, Math.Clamp(aside, least, most), by);
        Toward(FootY + side, hasHands ? 2 + 6 * down : Math.Clamp(height, 8, highest), by);
        Toward(FootZ + side, Ahead, by);
        Toward(FootTurn + side, toesOut, by);
        if (!hasHands) Toward(FootY + 1 - side, MathF.Min(Values[FootY + 1 - side], 2), by); // he stands on the other one
    }

    /// <summary>An arm that doesn't go to the ball keeps his balance.</summary>
    private void StretchArms(int side, float aside, float height, float by)
    {
        const float least = Hips + 30, most = Hips + 95, lowest = 30, highest = 190, balance = 62;
        Toward(ArmOut + 1 - side, balance, by * 0.8f);
        if (!hasHands)
        {
            Toward(ArmOut + side, balance, by * 0.8f);
            return;
        }
        Toward(HandX + side, Math.Clamp(aside, least, most), by);
        Toward(HandY + side, Math.Clamp(height, lowest, highest), by);
        Toward(HandZ + side, Ahead + 12, by);
        Values[HandReach + side] = MathF.Max(Values[HandReach + side], by);
    }
}
