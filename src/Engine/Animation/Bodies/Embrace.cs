using System.Numerics;
using Corvane.Engine.Maths;
using static Corvane.Engine.Animation.Channels;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>
/// Lays his hands on the trunk of somebody else or on his own hips, whatever their heights and builds. Clips say where: "on 1" means that the hand's
/// place belongs to the other one's body, "on -1" to his own, and only its direction from the spine and its height count.
/// </summary>
internal sealed class Embrace(BodyPose body) : BodyPart(body)
{
    /// <summary>For each hand: where its palm points, or zero if it touches nobody.</summary>
    public Vector3[] Palms { get; } = new Vector3[2];

    public void LayHands()
    {
        for (int side = 0; side < 2; side++)
        {
            Palms[side] = default;
            float on = Values[HandOn + side];
            if (MathF.Abs(on) < 0.5f || Values[HandReach + side] <= 0) continue;
            if ((on < 0 ? Body : Body.Embraces) is { } touched) Touch(touched, side);
            else Values[HandReach + side] = 0;
        }
    }

    private void Touch(BodyPose other, int side)
    {
        const float thick = 0.03f, fromWrist = 0.085f; // metres from the skin to the wrist, and from there to the palm
        const float arm = 0.7f, tooFar = 0.85f; // metres from his shoulder; farther away, he doesn't reach for the other one
        // Metres. On a taller man his hand lies lower, or his arm would hide his own face. One hand stays above the other.
        const float belowShoulder = 0.03f, highest = 1.32f, hips = 0.95f, mostLowered = 0.13f;
        float outwards = side == 0 ? 1 : -1;
        var at = new Vector3(Values[HandX + side] * outwards, Values[HandY + side], Values[HandZ + side]) / 100;
        Vector3 shoulder = Body.JointIn(Values, side == 0 ? Bone.UpperArmL : Bone.UpperArmR);
        (Vector3 place, Vector3 away) = On(other, at);
        float tooHigh = other == Body ? 0 : place.Y + belowShoulder + MathF.Max(0, highest - at.Y) - shoulder.Y;
        if (tooHigh > 0) (place, away) = On(other, at with { Y = MathF.Max(hips, at.Y - MathF.Min(tooHigh, mostLowered)) });
        Vector3 way = place - shoulder, fingers = (way - away * Vector3.Dot(way, away)).Normalized();
        Vector3 wrist = (place + away * thick - fingers * fromWrist) * (100 * Skeleton.Model.HipHeight / Skeleton.HipHeight);
        (Values[HandX + side], Values[HandY + side], Values[HandZ + side]) = (wrist.X * outwards, wrist.Y, wrist.Z);
        Values[HandReach + side] *= Mathx.InverseLerp(tooFar, arm, way.Length());
        Palms[side] = -away * Values[HandReach + side];
    }

    /// <summary>A point on the skin of the other one, or on his own, and the direction away from it, both in the own body's space.</summary>
    private (Vector3 Place, Vector3 Away) On(BodyPose other, Vector3 at)
    {
        (Vector3 skin, Vector3 away) = Trunk.Surface(at);
        Bone bone = at.Y > 1.15f ? Bone.Chest : at.Y > 1.04f ? Bone.Spine : Bone.Pelvis;
        Vector3 place = Find(skin);
        return (place, (Find(skin + away * 0.1f) - place).Normalized());

        Vector3 Find(Vector3 point) => other == Body ? Body.SkinIn(Values, bone, point) : Local(other.OnSkin(bone, point));
    }
}
