using System.Numerics;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>Blends away the steps along the edges of bodies on an empty ground. For processors, to which several samples a pixel are too dear.</summary>
internal sealed class EdgeBlender
{
    private const string Code = """
        #version 330
        in vec2 uv;
        uniform sampler2D picture;
        uniform vec2 pixel;
        out vec4 result;
        const vec4 eye = vec4(0.3, 0.59, 0.11, 1.0); // also a step to where nothing is makes an edge
        float lightAt(ivec2 at) { return dot(texelFetch(picture, at, 0), eye); }
        void main() {
            // PERF: the neighbours as they are; only on an edge is it worth to mix what lies between pixels.
            ivec2 at = ivec2(uv / pixel);
            vec4 light = vec4(lightAt(at + ivec2(-1, -1)), lightAt(at + ivec2(1, -1)), lightAt(at + ivec2(-1, 1)), lightAt(at + ivec2(1, 1)));
            float low = min(min(light.x, light.y), min(light.z, light.w)), high = max(max(light.x, light.y), max(light.z, light.w));
            if (high - low < 0.06) { result = texelFetch(picture, at, 0); return; }
            // Along an edge the neighbours on its line are alike: blend with them, and only there.
            vec2 way = vec2(light.z + light.w - light.x - light.y, light.x + light.z - light.y - light.w);
            way = clamp(way / (min(abs(way.x), abs(way.y)) + dot(light, vec4(0.03125)) + 0.008), -6.0, 6.0) * pixel;
            vec4 near = 0.5 * (texture(picture, uv + way * 0.1667) + texture(picture, uv - way * 0.1667));
            vec4 far = 0.5 * near + 0.25 * (texture(picture, uv + way * 0.5) + texture(picture, uv - way * 0.5));
            float mixed = dot(far, eye);
            result = mixed < low || mixed > high ? near : far;
        }
        """;

    private readonly PixelPass pass = new("shapes", Code);
    private readonly int pixel;

    public EdgeBlender() => pixel = pass.Shader.Find("pixel");

    /// <summary>Into the picture that is open.</summary>
    public void Blend(Texture2D picture)
    {
        pass.Begin();
        GpuShader.Set(pixel, new Vector2(1f / picture.Width, 1f / picture.Height));
        pass.Paint(picture.Id);
    }
}
