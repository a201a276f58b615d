using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>All clips dive horizontally. For a high ball, this keeps the hands in place and lets the body hang below them.</summary>
internal sealed class Climb(BodyPose body) : BodyPart(body)
{
    public void HangBelowHands()
    {
        const float reach = 120, steeper = 0.62f; // centimetres from his hips to his hands; part of the tilt that is gone then
        if (Body.Climbs <= 0) return;
        float flat = Values[PelvisTilt], steep = flat * (1 - steeper * Body.Climbs);
        (float aside, float up) = MathF.SinCos(flat * Mathx.Deg2Rad);
        (float asideNow, float upNow) = MathF.SinCos(steep * Mathx.Deg2Rad);
        Values[PelvisTilt] = steep;
        Values[PelvisX] += reach * (aside - asideNow);
        Values[PelvisY] += reach * (up - upNow);
    }
}
