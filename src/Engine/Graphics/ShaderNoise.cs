using Corvane.Engine.Maths;

namespace Corvane.Engine.Graphics;

/// <summary>Random patterns for shaders, the same at each place in every frame.</summary>
public static class ShaderNoise
{
    /// <summary>"chance" gives each cell a number, "hills" interpolates smoothly between them. Both go from 0 to 1.</summary>
    public const string Hills = """
        float chance(vec2 cell) {
            vec3 p = fract(cell.xyx * vec3(0.1031, 0.1030, 0.0973));
            p += dot(p, p.yzx + 33.33);
            return fract((p.x + p.y) * p.z);
        }
        float hills(vec2 at) {
            vec2 cell = floor(at), way = fract(at);
            way *= way * (3.0 - 2.0 * way);
            return mix(mix(chance(cell), chance(cell + vec2(1.0, 0.0)), way.x), mix(chance(cell + vec2(0.0, 1.0)), chance(cell + 1.0), way.x), way.y);
        }
        """;

    /// <summary>The same hills for code that runs on the processor.</summary>
    public static float HillsAt(float x, float y)
    {
        float left = MathF.Floor(x), above = MathF.Floor(y), right = Mathx.Smooth(x - left), down = Mathx.Smooth(y - above);
        float upper = float.Lerp(Chance(left, above), Chance(left + 1, above), right);
        return float.Lerp(upper, float.Lerp(Chance(left, above + 1), Chance(left + 1, above + 1), right), down);
    }

    private static float Chance(float x, float y)
    {
        (float a, float b, float c) = (Rest(x * 0.1031f), Rest(y * 0.1030f), Rest(x * 0.0973f));
        float more = a * (b + 33.33f) + b * (c + 33.33f) + c * (a + 33.33f);
        return Rest((a + b + 2 * more) * (c + more));

        static float Rest(float of) => of - MathF.Floor(of);
    }
}
