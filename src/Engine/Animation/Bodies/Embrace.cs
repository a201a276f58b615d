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
    /// <summary>Half the width and half the depth of the modelled trunk at a height, in metres.</summary>
    private static readonly (float Height, float Wide, float Deep)[] Trunk =
        [(0.96f, 0.175f, 0.128f), (1.08f, 0.172f, 0.124f), (1.19f, 0.190f, 0.130f), (1.30f, 0.214f, 0.139f), (1.39f, 0.214f, 0.134f), (1.46f, 0.19f, 0.112f)];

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
        (Vector3 skin, Vector3 away) = Surface(at);
        Bone bone = at.Y > 1.15f ? Bone.Chest : at.Y > 1.04f ? Bone.Spine : Bone.Pelvis;
        Vector3 place = Find(skin);
        return (place, (Find(skin + away * 0.1f) - place).Normalized());

        Vector3 Find(Vector3 point) => other == Body ? Body.SkinIn(Values, bone, point) : Local(other.OnSkin(bone, point));
    }

    /// <returns>The point on the modelled body in that direction from its spine, and the direction away from the skin there.</returns>
    private static (Vector3 Skin, Vector3 Away) Surface(Vector3 at)
    {
        const float square = 2.6f; // 2 would be an ellipse
        const float chest = 1.36f, shoulders = 1.46f, flattest = 0.75f; // metres between which the skin begins to face upwards, and how much
        int i = 1;
        while (i < Trunk.Length - 1 && Trunk[i].Height < at.Y) i++;
        (float low, float wide, float deep) = Trunk[i - 1];
        float part = Mathx.InverseLerp(low, Trunk[i].Height, at.Y);
        (wide, deep) = (Mathx.Lerp(wide, Trunk[i].Wide, part), Mathx.Lerp(deep, Trunk[i].Deep, part));
        float x = MathF.Abs(at.X) / wide, z = MathF.Abs(at.Z) / deep;
        float size = MathF.Pow(MathF.Pow(x, square) + MathF.Pow(z, square), 1 / square);
        var away = new Vector3(MathF.CopySign(MathF.Pow(x, square - 1) / wide, at.X), 0, MathF.CopySign(MathF.Pow(z, square - 1) / deep, at.Z));
        float slope = Mathx.InverseLerp(chest, shoulders, at.Y);
        return (new Vector3(at.X / size, at.Y, at.Z / size), Vector3.Lerp(away.Normalized(), Vector3.UnitY, slope * flattest).Normalized());
    }
}
