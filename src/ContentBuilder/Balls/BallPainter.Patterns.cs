using System.Numerics;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Balls;

public static partial class BallPainter
{
    private static Func<Place, Vector3> Brush(BallRecipe ball)
    {
        (Vector3 first, Vector3 second, Vector3 third) = (Of(ball.First), Of(ball.Second), Of(ball.Third));
        return ball.Pattern switch
        {
            BallPattern.Stars => p => p.Far < StarAt(p.Turn, 0.40f) ? p.Five % 2 == 0 ? second : third : Sewn(p, first),
            BallPattern.Beach => p => Beach(p, first, second, third),
            BallPattern.Moon => Moon(first, second, third),
            BallPattern.Blades => p => Blade(p) is var at && at == 0 ? Sewn(p, first) : at == 1 ? second : third,
            BallPattern.Net => p => p.Edge < 0.020f ? second : p.IsFive ? third : first,
            BallPattern.Royal => p => Royal(p, first, second, third),
            BallPattern.Melon => p => Melon(p.N, first, second, third),
            BallPattern.Globe => p => Globe(p.N, first, second, third),
            BallPattern.Lava => Lava(first, second, third),
            BallPattern.Mirror => p => Mirror(p.N, first, second, third),
            BallPattern.Dragon => p => Dragon(p.N, first, second, third),
            BallPattern.Crystal => Crystal(first, second, third),
            _ => p => p.IsFive ? second : Sewn(p, first),
        };

        static Vector3 Of(SKColor c) => new(c.Red, c.Green, c.Blue);
    }

    /// <summary>Slightly darker at the seams.</summary>
    private static Vector3 Sewn(Place p, Vector3 leather) => leather * (p.Edge < 0.007f ? 0.7f : 1);

    private static float StarAt(float turn, float size)
    {
        const float waist = 0.42f;
        float point = MathF.Abs(MathF.IEEERemainder(turn, MathF.Tau / 5)) / (MathF.PI / 5); // 0 at a tip, 1 between two tips
        (float sine, float cosine) = MathF.SinCos(MathF.PI / 5);
        (float x, float y) = MathF.SinCos(point * MathF.PI / 5);
        // The line from the tip (0, 1) to the inner corner.
        (float wx, float wy) = (sine * waist, cosine * waist);
        return size * wx / (wx * y + (1 - wy) * x);
    }

    private static Vector3 Beach(Place p, Vector3 first, Vector3 second, Vector3 third)
    {
        Vector3 n = Vector3.Transform(p.N, Quaternion.CreateFromAxisAngle(Vector3.UnitX, 0.5f));
        if (MathF.Abs(n.Y) > 0.965f) return first;
        int segment = (int)((MathF.Atan2(n.X, n.Z) / MathF.Tau + 1) * 8) % 4;
        return segment == 1 ? second : segment == 3 ? third : first;
    }

    private static Func<Place, Vector3> Moon(Vector3 first, Vector3 second, Vector3 third)
    {
        var dice = new Random(11);
        (Vector3 At, float Size)[] craters = [.. Enumerable.Range(0, 70).Select(i => (Point(), 0.05f + 0.24f * MathF.Pow(dice.NextSingle(), 4)))];
        (Vector3 At, float Size)[] seas = [.. Enumerable.Range(0, 16).Select(i => (Point(), 0.15f + 0.28f * dice.NextSingle()))];
        return p =>
        {
            Vector3 ground = seas.Any(s => Vector3.Dot(s.At, p.N) > MathF.Cos(s.Size)) ? second : first;
            foreach ((Vector3 at, float size) in craters)
            {
                float far = MathF.Acos(Math.Clamp(Vector3.Dot(at, p.N), -1, 1)) / size;
                if (far < 0.80f) return Vector3.Lerp(ground, third, 0.55f);
                if (far < 1) return Vector3.Lerp(ground, new Vector3(255), 0.55f);
            }
            return ground;
        };

        Vector3 Point()
        {
            while (true)
            {
                var v = new Vector3(dice.NextSingle() * 2 - 1, dice.NextSingle() * 2 - 1, dice.NextSingle() * 2 - 1);
                if (v.Length() is > 0.1f and < 1) return Vector3.Normalize(v);
            }
        }
    }

    /// <summary>Five blades spiral around each centre. Returns 1 or 2 for the blades, 0 between them.</summary>
    private static int Blade(Place p)
    {
        const float reach = 0.54f;
        if (p.Far > reach) return 0;
        float at = MathF.Abs(MathF.IEEERemainder(p.Turn + p.Far * 2.4f, MathF.Tau / 5) / (MathF.PI / 5)), outwards = p.Far / reach;
        return at < 0.78f * MathF.Sqrt(1 - outwards) ? outwards < 0.45f ? 2 : 1 : 0;
    }

    private static Vector3 Royal(Place p, Vector3 first, Vector3 second, Vector3 third)
    {
        if (p.Edge < 0.010f) return third;
        if (p.IsFive) return p.Far < StarAt(p.Turn, 0.25f) ? first : second;
        return first * (0.90f + 0.10f * (p.Field % 3) / 2f);
    }

    // ---------------------------------------------------------------- those without fields

    /// <summary>A ripe melon, with a light spot where it lay on the ground.</summary>
    private static Vector3 Melon(Vector3 n, Vector3 first, Vector3 second, Vector3 third)
    {
        if (n.Y > 0.985f) return third;
        float jag = 0.012f * MathF.Sin(n.Y * 19) + 0.009f * MathF.Sin(n.Y * 43 + n.X * 3);
        float stripe = Fraction((MathF.Atan2(n.X, n.Z) / MathF.Tau + jag) * 9);
        return stripe < 0.42f ? second : stripe is < 0.47f or > 0.95f ? Vector3.Lerp(second, first, 0.6f) : first;
    }

    /// <summary>Seas, land and ice of an imaginary planet.</summary>
    private static Vector3 Globe(Vector3 n, Vector3 first, Vector3 second, Vector3 third)
    {
        float height = MathF.Sin(n.X * 3.1f + 1.3f) + MathF.Sin(n.Z * 3.7f - n.Y * 2.2f) + MathF.Sin(n.Y * 4.3f + n.X * 2.7f + 0.6f)
            + 0.45f * MathF.Sin(n.X * 9.2f - n.Z * 7.1f) + 0.3f * MathF.Sin(n.Y * 15 + n.Z * 12.3f);
        if (MathF.Abs(n.Y) + 0.03f * height > 0.9f) return third;
        return height > 1.25f ? second * 0.82f : height > 0.55f ? second : height > 0.35f ? Vector3.Lerp(first, third, 0.35f) : first;
    }

    /// <summary>Pieces of dark crust float on the lava.</summary>
    private static Func<Place, Vector3> Lava(Vector3 first, Vector3 second, Vector3 third)
    {
        Vector3[] clods = Strewn(46);
        return p =>
        {
            Vector3 bent = Vector3.Normalize(p.N + 0.07f * new Vector3(MathF.Sin(p.N.Y * 17), MathF.Sin(p.N.Z * 19), MathF.Sin(p.N.X * 23)));
            (int clod, _, float crack) = Nearest(clods, bent);
            return crack switch
            {
                < 0.14f => third,
                < 0.26f => second,
                < 0.30f => Vector3.Lerp(first, second, 0.4f),
                _ => first * (0.8f + clod % 4 * 0.07f),
            };
        };
    }

    /// <summary>Rings of small mirrors, each reflecting a different light.</summary>
    private static Vector3 Mirror(Vector3 n, Vector3 first, Vector3 second, Vector3 third)
    {
        const int rings = 15;
        float down = (MathF.Asin(Math.Clamp(n.Y, -1, 1)) / MathF.PI + 0.5f) * rings;
        int ring = Math.Clamp((int)down, 0, rings - 1), count = Math.Max(4, (int)(rings * 2 * MathF.Sin((ring + 0.5f) / rings * MathF.PI)));
        float across = (MathF.Atan2(n.X, n.Z) / MathF.Tau + 0.5f) * count;
        if (Fraction(down) < 0.09f || Fraction(across) < 0.09f) return first * 0.5f;
        return ((int)across * 7 + ring * 5 + (int)across * ring) % 11 is var light && light < 2 ? second : light < 4 ? third
            : light < 6 ? new Vector3(255) : first * (0.75f + light * 0.022f);
    }

    /// <summary>Overlapping scales.</summary>
    private static Vector3 Dragon(Vector3 n, Vector3 first, Vector3 second, Vector3 third)
    {
        const int rows = 12, inRow = 18;
        float down = (0.5f - MathF.Asin(Math.Clamp(n.Y, -1, 1)) / MathF.PI) * rows, across = (MathF.Atan2(n.X, n.Z) / MathF.Tau + 0.5f) * inRow;
        int row = (int)down - 1; // the upper scale is on top
        float edge = Left(row);
        if (edge < 0) edge = Left(row + 1);
        return edge < 0.1f ? third : Vector3.Lerp(second, first, Math.Clamp(edge * 0.9f, 0, 1));

        float Left(int scale)
        {
            float x = Fraction(across + (scale + 2) % 2 * 0.5f) * 2 - 1;
            return 1 + 0.55f * MathF.Sqrt(1 - x * x) - (down - scale);
        }
    }

    /// <summary>Cut like a gem, so that each face has its own brightness.</summary>
    private static Func<Place, Vector3> Crystal(Vector3 first, Vector3 second, Vector3 third)
    {
        Vector3[] faces = Strewn(44);
        return p =>
        {
            (int face, int next, float edge) = Nearest(faces, p.N);
            return edge < 0.010f ? new Vector3(255) : ((face * 7 + next * 11 + face * next) % 9) switch
            {
                0 => new Vector3(250), 1 or 5 => second, 2 or 6 => third, var light => first * (0.82f + light * 0.022f),
            };
        };
    }

    private static float Fraction(float value) => value - MathF.Floor(value);

    /// <summary>Random points on the ball with a minimum distance.</summary>
    private static Vector3[] Strewn(int count)
    {
        var dice = new Random(5);
        return [.. Enumerable.Range(0, count).Select(i =>
        {
            float up = 1 - (i + 0.5f) * 2 / count, flat = MathF.Sqrt(1 - up * up), turn = i * 2.39996f;
            Vector3 astray = new Vector3(dice.NextSingle(), dice.NextSingle(), dice.NextSingle()) - new Vector3(0.5f);
            return Vector3.Normalize(new Vector3(flat * MathF.Cos(turn), up, flat * MathF.Sin(turn)) + astray * 1.6f / MathF.Sqrt(count));
        })];
    }

    /// <summary>The closest point, the second closest, and the difference between their distances.</summary>
    private static (int Which, int Next, float Edge) Nearest(Vector3[] points, Vector3 n)
    {
        (int which, int next, float first, float second) = (0, 0, -1f, -1f);
        for (int i = 0; i < points.Length; i++)
        {
            float near = Vector3.Dot(points[i], n);
            if (near > first) (which, next, first, second) = (i, which, near, first);
            else if (near > second) (next, second) = (i, near);
        }
        return (which, next, MathF.Acos(Math.Clamp(second, -1, 1)) - MathF.Acos(Math.Clamp(first, -1, 1)));
    }
}
