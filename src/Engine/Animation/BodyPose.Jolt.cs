using System.Numerics;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation;

/// <summary>A shoulder that runs into him throws his trunk aside; he sways back and catches his balance with his arms.</summary>
public sealed partial class BodyPose
{
    /// <summary>Degrees by which the trunk hangs out of its balance, and degrees a second.</summary>
    private Vector3 sway, swaying;

    /// <param name="push">In the world; as long as 1 is a hard one.</param>
    public void Jolt(Vector3 push)
    {
        const float hard = 330;
        swaying += Vector3.Transform(push, Quaternion.Inverse(animator.Object.Rotation)) * hard;
    }

    private void SwayBack(float dt)
    {
        const float stiff = 160, calms = 15, step = 0.02f, over = 0.05f; // over: degrees too small to be seen
        if (dt >= Forgotten) sway = swaying = default;
        if (sway.LengthSquared() + swaying.LengthSquared() < over * over) return;
        for (float left = dt; left > 0; left -= step)
        {
            float now = MathF.Min(left, step);
            swaying -= (sway * stiff + swaying * calms) * now;
            sway += swaying * now;
        }
        const float hips = 0.5f, arms = 2.2f; // centimetres and degrees for each degree of the trunk
        pose[PelvisX] += sway.X * hips;
        pose[PelvisZ] += sway.Z * hips;
        pose[PelvisTilt] += sway.X;
        pose[PelvisPitch] += sway.Z;
        float balance = sway.Length() * arms;
        for (int side = 0; side < 2; side++) pose[ArmOut + side] += balance;
    }
}
