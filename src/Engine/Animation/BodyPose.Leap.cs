using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation;

/// <summary>Jumping over something that comes along the ground. Only the picture jumps; the game knows nothing of it.</summary>
public sealed partial class BodyPose
{
    /// <summary>Seconds; and so long he stands on the grass before he jumps again: he would hang in the air over who lies there.</summary>
    private const float InAir = 0.52f, OnGround = 0.8f;

    private double leapt = double.NegativeInfinity;

    /// <summary>Now, unless he has just done so.</summary>
    public void Leap()
    {
        double now = animator.World.Time.Now;
        if (now - leapt > InAir + OnGround) leapt = now;
    }

    private void LeapOver()
    {
        const float high = 32, tucked = 17, stride = 20, toesDown = 30, spread = 48; // centimetres, degrees
        float part = (float)(animator.World.Time.Now - leapt) / InAir;
        if (part is <= 0 or >= 1) return;
        float up = 4 * part * (1 - part), off = MathF.Min(1, up * 1.6f);
        pose[PelvisY] += high * up;
        for (int side = 0; side < 2; side++)
        {
            Toward(FootZ + side, side == 0 ? stride : -stride, off * 0.7f);
            Toward(FootPitch + side, toesDown, off);
            pose[FootY + side] = MathF.Max(pose[FootY + side], 0) * (1 - off / 2) + (high + tucked) * up;
            Toward(ArmOut + side, spread, off * 0.7f);
        }
    }
}
