/*
 * Paints a ball pattern into a texture and photographs a unit sphere that wears it. Take gives a
 * Photographer the sphere from Ball and the surface from Finish, whose texture comes from Leather,
 * and Leather asks Pattern for the shade of each texel. Leather's mapping from texel to direction
 * is the inverse of Ball's texture coordinates, so a change to one needs the matching change in
 * the other.
 */
using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Graphics.Studio;

namespace Corvane.Dravolin.ContentBuilder.Trophies;

/// <summary>The match ball for the screens: twelve dark fields on white, as on the pitch.</summary>
public static class BallPhoto
{
    private const int Wide = 2048, High = 1024;
    private static readonly Vector3[] Corners = Icosahedron(), Faces = Dodecahedron();

    /// <summary>
    /// Each call paints the whole texture again, so keep the result if it is needed more than once.
    /// </summary>
    public static Finish Finish() => new(Colour.Hex("E4E8F4"), Leather(), Gloss: 0.2f);

    public static Pixels Take(int size)
    {
        var photographer = new Photographer(size, size, new Vector3(0, 0.6f, 9), Vector3.Zero, 13.4f);
        photographer.Add(Ball(), Matrix4x4.Identity, Finish());
        return photographer.Take();
    }

    /// <summary>One unit from its middle to its skin.</summary>
    public static Mesh Ball()
    {
        var turner = new Turner();
        turner.Ball(Vector3.Zero, 1);
        Mesh ball = turner.Take(Colour.White);
        // The radius above must be 1, because p.Y is read directly as the sine of the latitude.
        // Clamp keeps a rounding error beyond 1 from making Asin return NaN. The point (1, 0, 0)
        // gets (0.75, 0.5).
        return new Mesh
        {
            Positions = ball.Positions, Normals = ball.Normals, Indices = ball.Indices,
            TextureCoordinates = [.. ball.Positions.Select(p =>
                new Vector2(MathF.Atan2(p.X, p.Z) / MathF.Tau + 0.5f,
                0.5f - MathF.Asin(Math.Clamp(p.Y, -1, 1)) / MathF.PI))],
        };
    }

    private static Pixels Leather()
    {
        var pixels = new Pixels(Wide, High);
        Matrix4x4 turn = Matrix4x4.CreateFromYawPitchRoll(0.35f, 0.30f, 0.2f);
        // Each round writes the bytes of its own row, so the rows need no lock.
        Parallel.For(0, High, y =>
        {
            for (int x = 0; x < Wide; x++)
            {
                (float up, float flat) = MathF.SinCos((0.5f - (y + 0.5f) / High) * MathF.PI);
                (float sine, float cosine) = MathF.SinCos(((x + 0.5f) / Wide - 0.5f) * MathF.Tau);
                float shade = Pattern(Vector3.TransformNormal(new Vector3(sine * flat, up, cosine * flat), turn));
                int at = (y * Wide + x) * 4;
                pixels.Rgba[at] = (byte)float.Lerp(14, 255, shade);
                pixels.Rgba[at + 1] = (byte)float.Lerp(22, 255, shade);
                pixels.Rgba[at + 2] = (byte)float.Lerp(62, 255, shade);
                pixels.Rgba[at + 3] = 255;
            }
        });
        return pixels;
    }

    /// <summary>0 on the dark fields, 1 on the white ones, a little less on their seams.</summary>
    private static float Pattern(Vector3 n)
    {
        // A point belongs to the flat face of the cut icosahedron that it would press against.
        float dark = Corners.Max(c => Vector3.Dot(c, n)) * 0.97417f, first = -1, second = -1;
        // One pass keeps the two largest products. A face listed twice would make them equal and
        // put a seam everywhere, so the lists must have no duplicates.
        foreach (Vector3 face in Faces)
        {
            float near = Vector3.Dot(face, n);
            if (near > first) (first, second) = (near, first);
            else if (near > second) second = near;
        }
        // Towards a corner, first is about 0.795 and dark 0.974, which gives 0. In the middle of a
        // white field they are 1 and about 0.774, which gives 1.
        float field = Math.Clamp((first - dark) / 0.004f + 0.5f, 0, 1);
        // The seam is full up to a difference of 0.005 and gone at 0.009. Where two white fields
        // meet, the result is 0.7.
        float seam = Math.Clamp((0.007f - MathF.Abs(first - MathF.Max(second, dark))) / 0.004f + 0.5f, 0, 1);
        return field * (1 - seam * 0.3f);
    }

    private static Vector3[] Icosahedron() => [.. Cyclic(0, 0.525731f, 0.850651f)];

    private static Vector3[] Dodecahedron() => [.. Signs(new Vector3(0.577350f)), .. Cyclic(0, 0.934172f, 0.356822f)];

    private static IEnumerable<Vector3> Cyclic(float a, float b, float c) =>
        new[] { new Vector3(a, b, c), new Vector3(b, c, a), new Vector3(c, a, b) }.SelectMany(Signs).Distinct();

    /// <summary>
    /// The bits of i choose the signs: 5 gives (1, -1, 1). Adding zero turns -0 into 0, so a zero
    /// coordinate leaves equal copies for Distinct to drop.
    /// </summary>
    private static IEnumerable<Vector3> Signs(Vector3 v) =>
        Enumerable.Range(0, 8).Select(i => v * new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i & 4) / 2 - 1)).Select(p =>
            p + Vector3.Zero).Distinct();
}
