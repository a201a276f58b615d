using System.Numerics;

namespace Corvane.Engine.Graphics.Studio;

/// <summary>What a body wears in a picture.</summary>
public sealed record Wardrobe(Pixels Cloth, Pixels Skin, Colour Boots, Pixels? Print = null);

/// <summary>The surface of an object. Metal reflects a studio with bright and dark walls.</summary>
/// <param name="Painted">The mesh has its own colours.</param>
public sealed record Finish(Colour Colour, Pixels? Texture = null, float Gloss = 0.2f, bool Metal = false, bool Painted = false);

/// <summary>
/// Takes still pictures of bodies and objects with a transparent background, without a window or a graphics card: portraits, posters, trophies. It is
/// slow, but smoother than the game's renderer.
/// </summary>
public sealed class Photographer
{
    private readonly int width, height, samples;
    private readonly Vector3 eye, right, up, ahead;
    private readonly float focus;
    private readonly List<Corner> corners = [];
    private readonly List<(int A, int B, int C, int Look)> triangles = [];
    /// <summary>Calculates the colour of a point from the share of sunlight that reaches it (0 to 1).</summary>
    private readonly List<Func<Corner, float, Vector3>> looks = [];

    public Vector3 Sun { get; init; } = Vector3.Normalize(new Vector3(-0.55f, 0.75f, 0.75f));
    /// <summary>A second lamp behind the figure lights its edge.</summary>
    public Vector3 Rim { get; init; } = Vector3.Normalize(new Vector3(0.75f, 0.35f, -0.65f));

    private struct Corner
    {
        public Vector3 Position, Normal;
        public Vector2 Texture;
        public Vector4 Surface;
        /// <summary>For objects with coloured corners; white for all others.</summary>
        public Vector3 Paint;

        public static Corner Mix(in Corner a, in Corner b, in Corner c, float wa, float wb, float wc) => new()
        {
            Position = a.Position * wa + b.Position * wb + c.Position * wc,
            Normal = a.Normal * wa + b.Normal * wb + c.Normal * wc,
            Texture = a.Texture * wa + b.Texture * wb + c.Texture * wc,
            Surface = a.Surface * wa + b.Surface * wb + c.Surface * wc,
            Paint = a.Paint * wa + b.Paint * wb + c.Paint * wc,
        };
    }

    /// <param name="lens">Vertical field of view in degrees.</param>
    /// <param name="samples">Samples per pixel in each direction: 3 is smooth, 2 takes half as long.</param>
    public Photographer(int width, int height, Vector3 eye, Vector3 target, float lens, int samples = 3)
    {
        (this.width, this.height, this.eye, this.samples) = (width, height, eye, samples);
        ahead = Vector3.Normalize(target - eye);
        right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, ahead)); // the world is left-handed
        up = Vector3.Cross(ahead, right);
        focus = height * samples / 2f / MathF.Tan(lens * MathF.PI / 360);
    }

    // ---------------------------------------------------------------- what is in the picture

    /// <param name="palette">Three rows per bone, from an <see cref="IBodyPose"/>.</param>
    public void Add(FigureMesh mesh, ReadOnlySpan<Vector4> palette, Matrix4x4 place, Wardrobe wardrobe)
    {
        int first = corners.Count;
        foreach (FigureVertex v in mesh.Vertices)
        {
            Vector4 a = default, b = default, c = default;
            for (int i = 0; i < 4; i++)
            {
                float weight = (v.Weights >> i * 8 & 255) / 255f;
                int bone = (int)(v.Bones >> i * 8 & 255) * 3;
                a += palette[bone] * weight;
                b += palette[bone + 1] * weight;
                c += palette[bone + 2] * weight;
            }
            var p = new Vector4(v.Position, 1);
            var n = new Vector4(v.Normal, 0);
            corners.Add(new Corner
            {
                Position = Vector3.Transform(new Vector3(Vector4.Dot(a, p), Vector4.Dot(b, p), Vector4.Dot(c, p)), place),
                Normal = Vector3.Normalize(Vector3.TransformNormal(new Vector3(Vector4.Dot(a, n), Vector4.Dot(b, n),
                    Vector4.Dot(c, n)), place)),
                Texture = v.Texture,
                Surface = new Vector4(v.Surface & 255, v.Surface >> 8 & 255, v.Surface >> 16 & 255, v.Surface >> 24) / 255,
            });
        }
        AddTriangles([.. mesh.Indices], first, (corner, sunlight) => Dressed(corner, sunlight, wardrobe));
    }

    public void Add(Mesh mesh, Matrix4x4 place, Finish finish)
    {
        int first = corners.Count;
        for (int i = 0; i < mesh.Positions.Length; i++)
            corners.Add(new Corner
            {
                Position = Vector3.Transform(mesh.Positions[i], place),
                Normal = Vector3.Normalize(Vector3.TransformNormal(mesh.Normals[i], place)),
                Texture = i < mesh.TextureCoordinates.Length ? mesh.TextureCoordinates[i] : default,
                Surface = new Vector4(0, 0, 0, 1),
                Paint = finish.Painted && i < mesh.Colours.Length ? new(mesh.Colours[i].R, mesh.Colours[i].G, mesh.Colours[i].B) : Vector3.One,
            });
        AddTriangles(mesh.Indices, first, (corner, sunlight) => Finished(corner, sunlight, finish));
    }

    /// <param name="first">Index of their first corner.</param>
    private void AddTriangles(int[] indices, int first, Func<Corner, float, Vector3> look)
    {
        for (int i = 0; i < indices.Length; i += 3)
            triangles.Add((first + indices[i], first + indices[i + 1], first + indices[i + 2], looks.Count));
        looks.Add(look);
    }

    // ---------------------------------------------------------------- light

    private Vector3 Dressed(Corner c, float sunlight, Wardrobe wardrobe)
    {
        Vector3 colour;
        bool skin = c.Surface.X > 0.5f;
        if (skin)
        {
            colour = Rgb(wardrobe.Skin.At(c.Texture.X, c.Texture.Y));
            if (c.Surface.Z > 0.5f) colour *= new Vector3(wardrobe.Boots.R, wardrobe.Boots.G, wardrobe.Boots.B);
        }
        else
        {
            colour = Rgb(wardrobe.Cloth.At(c.Texture.X, c.Texture.Y));
            if (wardrobe.Print != null)
                foreach (FigurePrint.Patch patch in (ReadOnlySpan<FigurePrint.Patch>)[FigurePrint.Back, FigurePrint.Front, FigurePrint.Shorts])
                {
                    Vector2 p = (c.Texture - patch.Cloth) / patch.ClothSize;
                    if (p != Vector2.Clamp(p, Vector2.Zero, Vector2.One)) continue;
                    Vector2 at = patch.Print + p * patch.PrintSize;
                    Vector4 ink = wardrobe.Print.At(at.X, at.Y);
                    colour = Vector3.Lerp(colour, Rgb(ink), ink.W);
                }
        }
        float gloss = c.Surface.Z > 0.5f ? 0.25f : c.Surface.Y > 0.5f ? 0.12f : skin ? 0.10f : 0.05f;
        return Lit(c, sunlight, colour, gloss, 24);
    }

    private Vector3 Finished(Corner c, float sunlight, Finish finish)
    {
        Vector3 colour = new Vector3(finish.Colour.R, finish.Colour.G, finish.Colour.B) * c.Paint;
        if (finish.Texture != null) colour *= Rgb(finish.Texture.At(c.Texture.X, c.Texture.Y));
        if (!finish.Metal) return Lit(c, sunlight, colour, finish.Gloss, 40);
        Vector3 n = Vector3.Normalize(c.Normal), way = Vector3.Reflect(Vector3.Normalize(c.Position - eye), n);
        // Reflects bright windows on both sides and above, and a dark floor.
        float wall = 0.70f + 0.50f * Window(way.X, -0.55f, 0.28f) + 0.42f * Window(way.X, 0.70f, 0.16f)
            + 0.3f * Math.Max(0, way.Y) - 0.16f * Math.Max(0, -way.Y);
        var deep = Vector3.Lerp(colour, Vector3.One, Math.Clamp(wall, 0, 1)); // dark gold looks like amber, not like mud
        var glint = new Vector3(Math.Max(0, wall - 1) * 0.5f);
        float shine = MathF.Pow(Math.Max(0, Vector3.Dot(way, Sun)), 30);
        return colour * deep * (wall * (0.8f + 0.2f * sunlight)) + glint + new Vector3(1, 0.95f, 0.8f) * (shine * 0.8f);

        static float Window(float x, float middle, float half) => MathF.Exp(-MathF.Pow((x - middle) / half, 4));
    }

    private Vector3 Lit(in Corner c, float sunlight, Vector3 colour, float gloss, float sharpness)
    {
        Vector3 n = Vector3.Normalize(c.Normal), v = Vector3.Normalize(eye - c.Position);
        float open = c.Surface.W, lamp = Vector3.Dot(n, Sun), wrap = c.Surface.X > 0.5f ? 0.4f : 0.25f;
        float direct = Math.Max(0, (lamp + wrap) / (1 + wrap)) * sunlight;
        Vector3 sum = new Vector3(0.66f, 0.66f, 0.70f) * ((0.84f + 0.16f * n.Y) * open)
            + new Vector3(0.54f, 0.52f, 0.47f) * direct;
        float edge = 1 - Math.Max(0, Vector3.Dot(n, v)), back = Math.Max(0, Vector3.Dot(n, Rim));
        float shine = MathF.Pow(Math.Max(0, Vector3.Dot(n, Vector3.Normalize(Sun + v))), sharpness) * gloss * sunlight;
        return colour * sum + new Vector3(0.75f, 0.85f, 1) * (edge * edge * back * 0.55f * open) + new Vector3(shine);
    }

    private static Vector3 Rgb(Vector4 c) => new(c.X, c.Y, c.Z);

    // ---------------------------------------------------------------- the picture

    public Pixels Take()
    {
        int w = width * samples, h = height * samples;
        Vector3[] seen = [.. corners.Select(corner => Seen(corner.Position, w, h))];
        SunView sun = LookFromSun();
        float[] near = new float[w * h];
        int[] seenTriangle = new int[w * h];
        Fill(seen, w, h, (at, triangle, z) =>
        {
            if (z > near[at]) (near[at], seenTriangle[at]) = (z, triangle);
        });

        var picture = new Pixels(width, height);
        Parallel.For(0, height, y =>
        {
            for (int x = 0; x < width; x++)
            {
                Vector4 sum = default;
                for (int j = 0; j < samples; j++)
                    for (int i = 0; i < samples; i++) sum += Shade(x * samples + i, y * samples + j);
                if (sum.W == 0) continue;
                int to = (y * width + x) * 4;
                picture.Rgba[to] = Byte(sum.X / sum.W);
                picture.Rgba[to + 1] = Byte(sum.Y / sum.W);
                picture.Rgba[to + 2] = Byte(sum.Z / sum.W);
                picture.Rgba[to + 3] = Byte(sum.W / (samples * samples));
            }
        });
        return picture;

        // Only visible points get their light calculated.
        Vector4 Shade(int x, int y)
        {
            int at = y * w + x;
            if (near[at] == 0) return default;
            var (a, b, c, look) = triangles[seenTriangle[at]];
            (float wa, float wb, float wc) = Weights(seen[a], seen[b], seen[c], x + 0.5f, y + 0.5f);
            Corner corner = Corner.Mix(corners[a], corners[b], corners[c], wa * seen[a].Z / near[at],
                wb * seen[b].Z / near[at], wc * seen[c].Z / near[at]);
            return Vector4.Clamp(new Vector4(looks[look](corner, sun.LightAt(corner.Position)), 1), Vector4.Zero, Vector4.One);
        }

        static byte Byte(float share) => (byte)MathF.Round(share * 255);
    }

    /// <returns>Position in the picture, and the inverse of the distance.</returns>
    private Vector3 Seen(Vector3 point, int w, int h)
    {
        Vector3 p = point - eye;
        float depth = Vector3.Dot(p, ahead);
        return new Vector3(w / 2f + Vector3.Dot(p, right) * focus / depth, h / 2f - Vector3.Dot(p, up) * focus / depth, 1 / depth);
    }

    private SunView LookFromSun()
    {
        (Vector3 low, Vector3 high) = (new(float.MaxValue), new(float.MinValue));
        foreach (Corner c in corners) (low, high) = (Vector3.Min(low, c.Position), Vector3.Max(high, c.Position));
        var view = new SunView(Sun, low, high);
        Fill([.. corners.Select(c => view.Seen(c.Position))], SunView.Size, SunView.Size, (at, _, z) => view.Paint(at, z));
        return view;
    }

    private delegate void Paint(int at, int triangle, float z);

    /// <summary>Visits every pixel of every triangle. Several threads each fill a band of rows.</summary>
    private void Fill(Vector3[] points, int w, int h, Paint paint)
    {
        const int Band = 32;
        Parallel.For(0, (h + Band - 1) / Band, band =>
        {
            int from = band * Band, to = Math.Min(h, from + Band);
            for (int t = 0; t < triangles.Count; t++)
            {
                var (ia, ib, ic, _) = triangles[t];
                Vector3 a = points[ia], b = points[ib], c = points[ic];
                int y0 = Math.Max(from, (int)MathF.Ceiling(Math.Min(a.Y, Math.Min(b.Y, c.Y)) - 0.5f));
                int y1 = Math.Min(to - 1, (int)MathF.Floor(Math.Max(a.Y, Math.Max(b.Y, c.Y)) - 0.5f));
                if (y0 > y1) continue;
                int x0 = Math.Max(0, (int)MathF.Ceiling(Math.Min(a.X, Math.Min(b.X, c.X)) - 0.5f));
                int x1 = Math.Min(w - 1, (int)MathF.Floor(Math.Max(a.X, Math.Max(b.X, c.X)) - 0.5f));
                if (MathF.Abs(Area(a, b, c)) < 1e-9f) continue;
                for (int y = y0; y <= y1; y++)
                    for (int x = x0; x <= x1; x++)
                    {
                        (float wa, float wb, float wc) = Weights(a, b, c, x + 0.5f, y + 0.5f);
                        if (wa < 0 || wb < 0 || wc < 0) continue;
                        paint(y * w + x, t, a.Z * wa + b.Z * wb + c.Z * wc);
                    }
            }
        });
    }

    private static float Area(Vector3 a, Vector3 b, Vector3 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

    /// <summary>The weights of the three corners at a point of the triangle.</summary>
    private static (float A, float B, float C) Weights(Vector3 a, Vector3 b, Vector3 c, float x, float y)
    {
        float area = Area(a, b, c);
        float wb = ((x - a.X) * (c.Y - a.Y) - (y - a.Y) * (c.X - a.X)) / area,
            wc = ((b.X - a.X) * (y - a.Y) - (b.Y - a.Y) * (x - a.X)) / area;
        return (1 - wb - wc, wb, wc);
    }
}
