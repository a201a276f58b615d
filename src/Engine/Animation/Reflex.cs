using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation;

/// <summary>A ball comes from near: at once he throws hand, foot and hips to where it passes him, and mostly not quite there.</summary>
internal sealed class Reflex(BodyPose body) : BodyPart(body)
{
    /// <summary>Seconds until he is stretched.</summary>
    private const float Out = 0.13f;

    private double thrown = double.NegativeInfinity;
    private float stays;
    private Vector3 passes;
    /// <summary>The same in the body's own space, in centimetres: it does not turn with him once he is under way.</summary>
    private Vector3? there;

    /// <param name="ball">In the world.</param>
    /// <param name="seconds">Until he takes it back, which lasts as long again.</param>
    public void Throw(Vector3 ball, float seconds) => (thrown, passes, stays, there) = (Animator.World.Time.Now, ball, seconds, null);

    public void Stretch()
    {
        const float leg = 88, arm = 95, ahead = 16, hips = 26, misses = 34, low = 45, high = 150; // centimetres
        const float sinks = 12, sinksLow = 30, leans = 16, leansLow = 12, lies = 60, balance = 62, toesOut = 35; // centimetres, degrees
        float time = (float)(Animator.World.Time.Now - thrown);
        if (time < 0 || time >= stays * 2) return;
        Vector3 ball = there ??= Local(passes) * 100;
        float begins = 1 - Mathx.Clamp01(time / Out), ends = Mathx.Clamp01((time - stays) / stays);
        float by = (1 - begins * begins) * (1 - ends * ends * (3 - 2 * ends));
        int side = ball.X > 0 ? 0 : 1, other = 1 - side;
        float outwards = side == 0 ? 1 : -1, aside = MathF.Max(0, MathF.Abs(ball.X) - misses), down = 1 - Mathx.InverseLerp(low, high, ball.Y);
        Values[PelvisX] += outwards * hips * by;
        Values[PelvisY] -= (sinks + sinksLow * down) * by;
        // Who is already falling there leans far enough.
        Values[PelvisTilt] += outwards * (leans + leansLow * down) * by * (1 - Mathx.Clamp01(Values[PelvisTilt] * outwards / lies));
        Toward(FootX + side, Math.Clamp(aside, hips + 14, leg), by);
        Toward(FootY + side, 2 + 6 * down, by);
        Toward(FootZ + side, ahead, by);
        Toward(FootTurn + side, toesOut, by);
        Toward(HandX + side, Math.Clamp(aside, hips + 30, hips + arm), by);
        Toward(HandY + side, Math.Clamp(ball.Y, 30, 190), by);
        Toward(HandZ + side, ahead + 12, by);
        Values[HandReach + side] = MathF.Max(Values[HandReach + side], by);
        Toward(ArmOut + other, balance, by * 0.8f);
    }
}
