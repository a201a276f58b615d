using System.Numerics;
using Corvane.Engine.Maths;

namespace Corvane.Engine.Animation.Bodies;

/// <summary>The shape of the modelled trunk in its shirt, for hands that lie on it and arms that pass it.</summary>
internal static class Trunk
{
    private const float Square = 2.6f; // 2 would be an ellipse

    /// <summary>Half the width and half the depth at a height, in metres.</summary>
    private static readonly (float Height, float Wide, float Deep)[] Shape =
        [(0.96f, 0.175f, 0.128f), (1.08f, 0.172f, 0.124f), (1.19f, 0.190f, 0.130f), (1.30f, 0.214f, 0.139f), (1.39f, 0.214f, 0.134f), (1.46f, 0.19f, 0.112f)];

    /// <returns>The point on the skin in that direction from the spine, and the direction away from the skin there.</returns>
    public static (Vector3 Skin, Vector3 Away) Surface(Vector3 at)
    {
        const float chest = 1.36f, shoulders = 1.46f, flattest = 0.75f; // metres between which the skin begins to face upwards, and how much
        (float wide, float deep) = At(at.Y);
        float x = MathF.Abs(at.X) / wide, z = MathF.Abs(at.Z) / deep, size = Size(x, z);
        var away = new Vector3(MathF.CopySign(MathF.Pow(x, Square - 1) / wide, at.X), 0, MathF.CopySign(MathF.Pow(z, Square - 1) / deep, at.Z));
        float slope = Mathx.InverseLerp(chest, shoulders, at.Y);
        return (new Vector3(at.X / size, at.Y, at.Z / size), Vector3.Lerp(away.Normalized(), Vector3.UnitY, slope * flattest).Normalized());
    }

    /// <summary>The way out for a point that is less than <paramref name="thick"/> metres from the skin, or below it. Zero if it is outside.</summary>
    public static Vector3 WayOut(Vector3 at, float thick)
    {
        const float fades = 0.06f; // metres above and below the trunk
        if (at.Y < Shape[0].Height - fades || at.Y > Shape[^1].Height + fades) return default;
        (float wide, float deep) = At(at.Y);
        float x = MathF.Abs(at.X) / (wide + thick), z = MathF.Abs(at.Z) / (deep + thick);
        if (x >= 1 || z >= 1 || Size(x, z) is var size && size >= 1) return default;
        float much = MathF.Min(1, (fades - MathF.Max(Shape[0].Height - at.Y, at.Y - Shape[^1].Height)) / fades);
        return at.Flat() * (much * (1 / MathF.Max(size, 0.2f) - 1));
    }

    private static float Size(float x, float z) => MathF.Pow(MathF.Pow(x, Square) + MathF.Pow(z, Square), 1 / Square);

    private static (float Wide, float Deep) At(float height)
    {
        int i = 1;
        while (i < Shape.Length - 1 && Shape[i].Height < height) i++;
        (float low, float wide, float deep) = Shape[i - 1];
        float part = Mathx.InverseLerp(low, Shape[i].Height, height);
        return (Mathx.Lerp(wide, Shape[i].Wide, part), Mathx.Lerp(deep, Shape[i].Deep, part));
    }
}
