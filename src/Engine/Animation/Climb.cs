using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation;

/// <summary>The clips dive flat. Who goes for a ball high over him climbs to it: below the hands, which stay where they are, his body hangs down.</summary>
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
