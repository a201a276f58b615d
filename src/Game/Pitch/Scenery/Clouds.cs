using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>Clouds above the roofs, all around the stadium.</summary>
/// <remarks>
/// PERF: they are opaque, and their edges have the colour of the sky. So they are drawn together with the stands, without blending.
/// </remarks>
internal static class Clouds
{
    /// <summary>Distance from the middle of the pitch: behind everything else, but within every camera's range.</summary>
    private const float Away = 420;

    private static readonly PixelTexture Heap = PixelTexture.Of("weather:clouds", 256, static p =>
    {
        // Two clouds, one below the other, each flat at the bottom and heaped at the top.
        float number = MathF.Floor(p.Y * 2), y = (p.Y * 2 - number) * 2 - 1, x = p.X * 2 - 1, seed = 31 * number;
        float billows = 0.55f * Hills(2.2f) + 0.28f * Hills(5) + 0.17f * Hills(11), low = MathF.Max(0, y - 0.25f);
        float thick = 1.05f - x * x - 0.8f * y * y - 9 * low * low - 1.25f * (1 - billows), rim = (1 - x * x) * (1 - y * y);
        float covers = Mathx.Clamp01(thick * 3.2f) * Mathx.Clamp01(rim * 6), light = Mathx.Clamp01(0.55f - 0.6f * y + 0.7f * (billows - 0.5f));
        return new Colour(Mathx.Smooth(covers), light, 0);

        float Hills(float fine) => ShaderNoise.HillsAt((x * 2 + 7) * fine + seed, (y + 5) * fine + seed);
    });

    private static readonly Surface Airy = new("clouds", "uniform vec4 _Top, _Horizon, _Clouds;", $$"""
        float high = (place.y - eye.y) / max((viewProjection * vec4(place, 1.0)).w, 1.0);
        own.rgb = mix(_Horizon.rgb, _Top.rgb, clamp(high * {{Sky.Darkens:F1}}, 0.0, 1.0));
        """, """
        vec4 t = texture(picture, uv);
        vec3 white = mix(mix(own.rgb, _Clouds.rgb, 0.62), _Clouds.rgb, t.g);
        result = vec4(mix(own.rgb, white, t.r * _Clouds.a), 1.0);
        """);

    public static Material Make() => new(Airy) { Texture = Heap, TwoSided = true, HasRoughEdges = true };

    public static void Rise(SceneObject parent, Material look)
    {
        const int count = 14;
        var random = new RandomSource(5);
        for (int i = 0; i < count; i++)
        {
            // Alternately low and high, so that no cloud covers another's edge.
            float yaw = (i + random.Range(-0.12f, 0.12f)) * 360 / count, wide = random.Range(70, 125);
            Vector3 way = Mathx.Direction(yaw), right = Vector3.Cross(Vector3.UnitY, way) * wide, up = new(0, wide * random.Range(0.26f, 0.36f), 0);
            Vector3 middle = way * Away + new Vector3(0, i % 2 == 0 ? random.Range(100, 130) : random.Range(170, 215), 0);
            var cloud = new MeshBuilder();
            float top = i % 2 / 2f, bottom = top + 0.5f;
            cloud.Quad(middle - right - up, middle - right + up, middle + right + up, middle + right - up,
                new(0, bottom), new(0, top), new(1, top), new(1, bottom));
            parent.AddChild("cloud").Add(new MeshRenderer(cloud.Build(), look) { IsBackdrop = true, Order = 2 });
        }
    }
}
