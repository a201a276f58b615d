/*
 * Draws by computing each pixel on the processor. Begin sets the view and makes new buffers, Lawn
 * fills them with ground, Shadow darkens that ground, and Body, Ball and Pole add solid things
 * through Triangle, which keeps what is nearest. End returns the picture. Lawn must come before
 * the solid things, because the depth buffer starts at 0 and would reject whatever lies beyond the
 * centre. Shadows belong between the two, as they ignore depth and would darken figures too.
 */
using Corvane.Engine.Content;
using Corvane.Engine.Graphics;
using SkiaSharp;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>What a player wears.</summary>
internal sealed class Dress(ContentFolder content, bool keeper, string kit)
{
    public readonly FigureMesh Mesh = FigureMesh.Load(content, keeper ? "goalkeeper+oval+crop" : "outfield+oval+crop")[1];
    public readonly SKBitmap Cloth = SKBitmap.Decode(content.FullPath($"Kits/{kit}.png"));
    /// <summary>
    /// Sorted by ordinal, so the choice doesn't depend on the order in which the file system lists
    /// the skins. A folder without any PNG throws.
    /// </summary>
    public readonly SKBitmap Skin = SKBitmap.Decode(Directory.GetFiles(content.FullPath("Skins"), "*.png").Order(StringComparer.Ordinal).First());
}

/// <summary>Draws dressed figures without a graphics card, with parallel projection, parallel light and a depth buffer.</summary>
internal sealed class Painter
{
    /// <summary>
    /// Screen holds pixels of the doubled picture in X and Y, and in Z the depth along the line of
    /// sight, in units.
    /// </summary>
    private readonly record struct Corner(Vector3 Screen, float Light, Vector2 Texture, bool Skin);

    /// <summary>
    /// Points towards the light, so a surface whose normal equals it is brightest.
    /// </summary>
    private static readonly Vector3 Sun = Vector3.Normalize(new Vector3(0.35f, 1, 0.5f));

    private int width, height;
    private float[] depth = [];
    private SKColor[] pixels = [];
    private Vector3 centre, right, up, into;
    private float scale;

    /// <summary>
    /// Everything is drawn at twice the size, which End halves again to smooth the edges. Zoom is
    /// pixels per unit in the finished picture. Pitch must not be 0, since Lawn and Shadow divide
    /// by into.Y, nor 90, where right loses its direction.
    /// </summary>
    public void Begin(int wide, int high, Vector3 look, float view, float pitch, float zoom)
    {
        (width, height, centre, scale) = (wide * 2, high * 2, look, zoom * 2);
        float yaw = (180 + view) * MathF.PI / 180, down = pitch * MathF.PI / 180;
        into = new Vector3(MathF.Sin(yaw) * MathF.Cos(down), -MathF.Sin(down), MathF.Cos(yaw) * MathF.Cos(down));
        // These two and into are at right angles and of length 1, so Screen needs only dot
        // products.
        right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, into));
        up = Vector3.Cross(into, right);
        depth = new float[width * height];
        pixels = new SKColor[width * height];
    }

    /// <summary>Lines on the ground, one unit apart. They make sliding feet visible.</summary>
    public void Lawn()
    {
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                // Undoes Screen: the point of this pixel on the plane through the centre. From
                // there the ray goes on until Y is 0. With into.Y = -0.5, a start at height 1
                // gives a way of 2, which is also the depth that Screen would give.
                Vector3 from = centre + right * ((x - width / 2) / scale) + up * ((height / 2 - y) / scale);
                float way = -from.Y / into.Y;
                Vector3 p = from + into * way;
                bool line = p.X - MathF.Floor(p.X) < 0.04f || p.Z - MathF.Floor(p.Z) < 0.04f, dark = ((int)MathF.Floor(p.Z) & 1) == 0;
                pixels[y * width + x] = line ? new SKColor(120, 190, 110) : dark ? new SKColor(62, 140, 66) : new SKColor(72, 152, 74);
                depth[y * width + x] = way;
            }
    }

    /// <summary>Drawn right below a joint or ball, to show whether it touches the grass.</summary>
    public void Shadow(Vector3 above, float radius)
    {
        Vector3 middle = Screen(above with { Y = 0 });
        int reach = (int)(radius * scale) + 1;
        for (int y = Math.Max(0, (int)middle.Y - reach); y < Math.Min(height, middle.Y + reach); y++)
            for (int x = Math.Max(0, (int)middle.X - reach); x < Math.Min(width, middle.X + reach); x++)
            {
                // Ground seen at a slant looks shorter from top to bottom, and dividing by -into.Y
                // undoes that. At a pitch of 30 degrees, a circle of radius 1 reaches only half a
                // unit up and down on the screen.
                float aside = (x - middle.X) / scale, away = (y - middle.Y) / scale / -into.Y;
                if (aside * aside + away * away > radius * radius) continue;
                SKColor lit = pixels[y * width + x];
                pixels[y * width + x] = new SKColor((byte)(lit.Red * 0.6f), (byte)(lit.Green * 0.6f), (byte)(lit.Blue * 0.6f));
            }
    }

    public void Body(Dress dress, Vector4[] palette, Matrix4x4 place)
    {
        FigureMesh mesh = dress.Mesh;
        var corners = new Corner[mesh.Vertices.Length];
        for (int i = 0; i < corners.Length; i++)
        {
            ref readonly FigureVertex v = ref mesh.Vertices[i];
            Vector4 a = default, b = default, c = default;
            // Blends the matrices of up to four bones, whose numbers and weights are packed one
            // per byte. Each bone has three rows in the palette, so bone 5 starts at row 15.
            // Weights of 128 and 127 add up to 1.
            for (int k = 0; k < 32; k += 8)
            {
                float weight = (v.Weights >> k & 255) / 255f;
                int row = (int)(v.Bones >> k & 255) * 3;
                (a, b, c) = (a + palette[row] * weight, b + palette[row + 1] * weight, c + palette[row + 2] * weight);
            }
            // The fourth component lets the bones' translation move the position but not the
            // normal.
            Vector4 p = new(v.Position, 1), n = new(v.Normal, 0);
            Vector3 normal = Vector3.TransformNormal(new Vector3(Vector4.Dot(a, n), Vector4.Dot(b, n), Vector4.Dot(c, n)), place);
            // Light goes from 0.5, facing away from the sun, to 1, so the dark side stays visible.
            corners[i] = new Corner(Screen(Vector3.Transform(new Vector3(Vector4.Dot(a, p), Vector4.Dot(b, p), Vector4.Dot(c, p)), place)),
                0.5f + 0.5f * Math.Max(0, Vector3.Dot(Vector3.Normalize(normal), Sun)), v.Texture, (v.Surface & 255) > 127);
        }
        for (int i = 0; i < mesh.Indices.Length; i += 3)
            Triangle(corners[mesh.Indices[i]], corners[mesh.Indices[i + 1]], corners[mesh.Indices[i + 2]], null, dress);
    }

    public void Ball(Vector3 at, float radius)
    {
        const int steps = 12;
        // Splits the sphere into 12 by 12 patches of two triangles each; i runs from the top to
        // the bottom, k once around. At the poles, one triangle of each patch has practically no
        // area.
        for (int i = 0; i < steps; i++)
            for (int k = 0; k < steps; k++)
            {
                SKColor colour = (i + k) % 3 == 0 ? new SKColor(50, 60, 90) : new SKColor(250, 250, 250);
                Triangle(At(i, k), At(i + 1, k), At(i, k + 1), colour);
                Triangle(At(i + 1, k), At(i + 1, k + 1), At(i, k + 1), colour);
            }

        Corner At(int i, int k)
        {
            float a = i * MathF.PI / steps, b = k * MathF.Tau / steps;
            var normal = new Vector3(MathF.Sin(a) * MathF.Cos(b), MathF.Cos(a), MathF.Sin(a) * MathF.Sin(b));
            return new Corner(Screen(at + normal * radius), 0.5f + 0.5f * Math.Max(0, Vector3.Dot(normal, Sun)), default, false);
        }
    }

    /// <summary>A white pole or line.</summary>
    public void Pole(Vector3 from, Vector3 to, float thick)
    {
        // At right angles to both the pole and the line of sight, so the strip shows its full
        // width to the viewer. A pole along the line of sight has no such direction and can't be
        // drawn.
        Vector3 aside = Vector3.Normalize(Vector3.Cross(to - from, into)) * (thick / 2);
        Corner a = At(from - aside), b = At(from + aside), c = At(to - aside), d = At(to + aside);
        Triangle(a, b, c, SKColors.White);
        Triangle(b, d, c, SKColors.White);

        Corner At(Vector3 at) => new(Screen(at), 1, default, false);
    }

    /// <summary>
    /// Without a plain colour, dress must be given, because the colour then comes from its
    /// pictures.
    /// </summary>
    private void Triangle(in Corner a, in Corner b, in Corner c, SKColor? plain, Dress? dress = null)
    {
        Vector3 p = a.Screen, q = b.Screen, r = c.Screen;
        // Twice the area, negative for the other winding. Dividing by it below makes the shares of
        // inner pixels positive either way, so triangles are drawn from both sides.
        float area = (q.X - p.X) * (r.Y - p.Y) - (q.Y - p.Y) * (r.X - p.X);
        if (MathF.Abs(area) < 1e-6f) return;
        int left = Math.Max(0, (int)MathF.Min(p.X, MathF.Min(q.X, r.X))), last = Math.Min(width - 1, (int)MathF.Max(p.X, MathF.Max(q.X, r.X)) + 1);
        int top = Math.Max(0, (int)MathF.Min(p.Y, MathF.Min(q.Y, r.Y))), bottom = Math.Min(height - 1, (int)MathF.Max(p.Y, MathF.Max(q.Y, r.Y)) + 1);
        for (int y = top; y <= bottom; y++)
            for (int x = left; x <= last; x++)
            {
                // Shares of the three corners in this pixel, 1 in all; a negative one means it
                // lies outside. With parallel projection, depth, texture and light can be mixed by
                // them directly.
                float u = ((q.X - x) * (r.Y - y) - (q.Y - y) * (r.X - x)) / area;
                float v = ((r.X - x) * (p.Y - y) - (r.Y - y) * (p.X - x)) / area, w = 1 - u - v;
                if (u < 0 || v < 0 || w < 0) continue;
                float z = u * p.Z + v * q.Z + w * r.Z;
                int at = y * width + x;
                if (z >= depth[at]) continue;
                SKColor colour = plain ?? Look(a.Skin ? dress!.Skin : dress!.Cloth, a.Texture * u + b.Texture * v + c.Texture * w);
                float lit = a.Light * u + b.Light * v + c.Light * w;
                (depth[at], pixels[at]) = (z, new SKColor((byte)(colour.Red * lit), (byte)(colour.Green * lit), (byte)(colour.Blue * lit)));
            }
    }

    /// <summary>
    /// Stopping at 0.999 keeps the index inside the picture: in one 512 pixels wide, 1 gives column
    /// 511. Coordinates outside 0 to 1 take the colour of the edge.
    /// </summary>
    private static SKColor Look(SKBitmap picture, Vector2 at) =>
        picture.GetPixel((int)(Math.Clamp(at.X, 0, 0.999f) * picture.Width), (int)(Math.Clamp(at.Y, 0, 0.999f) * picture.Height));

    /// <summary>
    /// Y is turned round because rows count downwards. Depth is 0 at the centre and negative in
    /// front of it. At zoom 10, a point 2 units to the right lands 40 pixels right of the middle.
    /// </summary>
    private Vector3 Screen(Vector3 p)
    {
        Vector3 d = p - centre;
        return new Vector3(Vector3.Dot(d, right) * scale + width / 2, height / 2 - Vector3.Dot(d, up) * scale, Vector3.Dot(d, into));
    }

    /// <summary>
    /// The caller owns the returned bitmap; only the large one is disposed of here.
    /// </summary>
    public SKBitmap End()
    {
        using var large = new SKBitmap(width, height) { Pixels = pixels };
        return large.Resize(new SKImageInfo(width / 2, height / 2), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }
}
