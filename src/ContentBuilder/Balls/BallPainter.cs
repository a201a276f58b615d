using System.Numerics;
using Corvane.Engine.Graphics.Studio;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Balls;

/// <summary>A ball as written in the club data.</summary>
public sealed record BallRecipe(BallPattern Pattern, SKColor First, SKColor Second, SKColor Third);

/// <summary>
/// Paints a ball's texture, with longitude across and latitude down. Most patterns follow the 32 panels of a classic football: 12 pentagons and 20
/// hexagons.
/// </summary>
public static partial class BallPainter
{
    private static readonly Vector3[] Fives = [.. Cyclic(0, 0.525731f, 0.850651f)];
    private static readonly Vector3[] Sixes = [.. Signs(new Vector3(0.577350f)), .. Cyclic(0, 0.934172f, 0.356822f)];

    /// <summary>For each pentagon, the direction to one of its neighbours, and the direction at a right angle to it.</summary>
    private static readonly (Vector3 Ahead, Vector3 Aside)[] Bearings = [.. Fives.Select(middle =>
    {
        Vector3 next = Fives.First(f => Vector3.Dot(f, middle) is > 0.4f and < 0.5f);
        Vector3 ahead = Vector3.Normalize(next - middle * Vector3.Dot(next, middle));
        return (ahead, Vector3.Cross(middle, ahead));
    })];

    /// <summary>A point on the ball.</summary>
    /// <param name="Field">Number of its panel. Pentagons come first.</param>
    /// <param name="Edge">Distance to the next panel; 0 on the seam.</param>
    /// <param name="Far">Distance from the centre of the nearest pentagon, in radians.</param>
    /// <param name="Turn">Angle around that centre.</param>
    private readonly record struct Place(Vector3 N, int Field, float Edge, int Five, float Far, float Turn)
    {
        public bool IsFive => Field < 12;
    }

    /// <param name="turn">Rotation of the ball, for pictures.</param>
    public static Pixels Paint(BallRecipe ball, int wide, Matrix4x4? turn = null)
    {
        int high = wide / 2;
        var pixels = new Pixels(wide, high);
        Func<Place, Vector3> colourAt = Brush(ball);
        Parallel.For(0, high, y =>
        {
            for (int x = 0; x < wide; x++)
            {
                Vector3 sum = default;
                foreach ((float across, float down) in (ReadOnlySpan<(float, float)>)[(0.17f, 0.33f), (0.67f, 0.17f), (0.33f, 0.83f), (0.83f, 0.67f)])
                {
                    (float up, float flat) = MathF.SinCos((0.5f - (y + down) / high) * MathF.PI);
                    (float sine, float cosine) = MathF.SinCos(((x + across) / wide - 0.5f) * MathF.Tau);
                    var n = new Vector3(sine * flat, up, cosine * flat);
                    sum += colourAt(Find(turn is { } lies ? Vector3.TransformNormal(n, lies) : n));
                }
                int at = (y * wide + x) * 4;
                (pixels.Rgba[at], pixels.Rgba[at + 1], pixels.Rgba[at + 2], pixels.Rgba[at + 3]) =
                    ((byte)(sum.X / 4), (byte)(sum.Y / 4), (byte)(sum.Z / 4), 255);
            }
        });
        return pixels;
    }

    /// <summary>Finds the panel of a point: the face of the truncated icosahedron that lies in its direction.</summary>
    private static Place Find(Vector3 n)
    {
        const float flatter = 0.97417f;
        (int field, float first, float second, int five, float nearFive) = (0, -1f, -1f, 0, -1f);
        for (int i = 0; i < 32; i++)
        {
            float near = i < 12 ? Vector3.Dot(Fives[i], n) : Vector3.Dot(Sixes[i - 12], n);
            if (i < 12 && near > nearFive) (five, nearFive) = (i, near);
            if (i < 12) near *= flatter;
            if (near > first) (field, first, second) = (i, near, first);
            else if (near > second) second = near;
        }
        (Vector3 ahead, Vector3 aside) = Bearings[five];
        return new Place(n, field, first - second, five, MathF.Acos(Math.Clamp(nearFive, -1, 1)),
            MathF.Atan2(Vector3.Dot(n, aside), Vector3.Dot(n, ahead)));
    }

    // ---------------------------------------------------------------- middles of the fields

    private static IEnumerable<Vector3> Cyclic(float a, float b, float c) =>
        new[] { new Vector3(a, b, c), new Vector3(b, c, a), new Vector3(c, a, b) }.SelectMany(Signs).Distinct();

    private static IEnumerable<Vector3> Signs(Vector3 v) =>
        Enumerable.Range(0, 8).Select(i => v * new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i & 4) / 2 - 1)).Select(p =>
            p + Vector3.Zero).Distinct();
}
