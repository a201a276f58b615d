using System.Numerics;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;
using SkiaSharp;

namespace Corvane.Engine.Desktop.Ui;

using Drawing = Corvane.Engine.Ui.Drawing;

/// <summary>Shows a world's widgets over the scene. What was painted once is only moved, tinted and faded.</summary>
internal sealed class UiPainter(World world, FigurePainter figures) : Brush, IDisposable
{
    /// <summary>Letters below this height are painted at four parts of a pixel; larger ones need it no more.</summary>
    private const float FineLetters = 40;

    private readonly record struct PictureKey(Texture Texture, int Width, int Height, bool Covers);

    private readonly Atlas atlas = new();
    private readonly QuadBatch quads = new();
    private readonly FigureMirror mirror = new(figures);
    private readonly Dictionary<ulong, Sprite> letters = [], shapes = [];
    private readonly Dictionary<PictureKey, Sprite> pictures = [];
    private readonly Stack<QuadBatch.Clip> clips = new();
    private QuadBatch.Clip clip;
    private float scale;
    private Scene? scene;
    /// <summary>Canvas to pixels, with all that moves the widget.</summary>
    private Matrix3x2 place;
    private bool isStill;

    public int Calls => quads.Calls;
    public int Quads => quads.Quads;
    public long Bytes => atlas.Bytes;

    public void Draw()
    {
        Vector2 window = world.Input.ScreenSize;
        bool nextScene = scene != world.Scenes.Current;
        if (atlas.MakeRoom()) ForgetLost();
        // What little is seen of each page can hold them all: then a new scene begins with empty ones.
        if (scale != world.Ui.Scale || (nextScene && atlas.IsFull)) Forget();
        (scale, scene) = (world.Ui.Scale, world.Scenes.Current);
        clip = new QuadBatch.Clip(0, 0, (int)window.X, (int)window.Y);
        quads.Begin();
        mirror.Begin();
        world.Ui.Paint(this);
        mirror.Paint();
        quads.Draw(atlas, mirror, window);
    }

    private void ForgetLost()
    {
        Forget(letters);
        Forget(shapes);
        Forget(pictures);

        void Forget<TKey>(Dictionary<TKey, Sprite> painted) where TKey : notnull
        {
            foreach ((TKey key, Sprite sprite) in painted) // removing while walking is allowed here
                if (!atlas.Has(sprite.Page)) painted.Remove(key);
        }
    }

    private void Forget()
    {
        atlas.Clear();
        letters.Clear();
        shapes.Clear();
        pictures.Clear();
    }

    /// <summary>Before each thing that is drawn.</summary>
    private void Follow()
    {
        Matrix3x2 m = Transform;
        isStill = m.M11 == 1 && m.M22 == 1 && m.M12 == 0 && m.M21 == 0;
        place = m * Matrix3x2.CreateScale(scale);
    }

    private Vector2 Place(float x, float y) => Vector2.Transform(new Vector2(x, y), place);

    /// <summary>Red, green and blue already carry the alpha.</summary>
    private uint Ink(Colour c)
    {
        float a = c.A * Alpha;
        return new Colour(c.R * a, c.G * a, c.B * a, a).Packed;
    }

    private static Colour Times(Colour a, Colour b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    // ---------------------------------------------------------------- plates

    public override void Plate(Rect rect, Face face, Colour tint)
    {
        if (rect.Width <= 0 || rect.Height <= 0) return;
        Follow();
        if (isStill) rect = Snap(rect);
        float radius = MathF.Min(face.Radius, MathF.Min(rect.Width, rect.Height) / 2);
        if (face.Shadow is { } shadow)
        {
            Sprite soft = Shape(ShapeKind.Shadow, radius * scale, face.ShadowBlur * scale);
            int corner = soft.Width / 2 - 1;
            Nine(soft, rect.Move(0, face.ShadowDrop), -soft.Left, corner + soft.Left, face.Lean, face.ShadowDrop, shadow, tint with { R = 1, G = 1, B = 1 });
        }
        Sprite body = Rounded(radius, 0);
        float inner = Artist.Corner(radius * scale, 0);
        if (face.Edge is { } edge)
            Nine(body, rect.Move(0, face.EdgeDepth), 1, inner, face.Lean, face.EdgeDepth, edge, tint);
        Nine(body, rect, 1, inner, face.Lean, 0, face.Fill, tint);
        if (face.Rim is { } rim)
            Nine(Rounded(radius, face.RimWidth), rect, 1, Artist.Corner(radius * scale, face.RimWidth * scale), face.Lean, 0, rim, tint);
    }

    private Rect Snap(Rect r)
    {
        Vector2 from = Place(r.X, r.Y), to = Place(r.Right, r.Bottom), move = from / scale - new Vector2(r.X, r.Y);
        float x = MathF.Round(from.X), y = MathF.Round(from.Y), right = MathF.Max(x + 1, MathF.Round(to.X)), bottom = MathF.Max(y + 1, MathF.Round(to.Y));
        return new Rect(x / scale - move.X, y / scale - move.Y, (right - x) / scale, (bottom - y) / scale);
    }

    private enum ShapeKind { Rounded, Shadow, Line }

    private Sprite Rounded(float radius, float line) => Shape(ShapeKind.Rounded, radius * scale, line * scale);

    private Sprite Shape(ShapeKind kind, float radius, float width)
    {
        ulong key = (ulong)kind << 60 | (ulong)(uint)(radius * 8) << 30 | (uint)(width * 8);
        if (shapes.TryGetValue(key, out Sprite known)) return known;
        return shapes[key] = kind switch
        {
            ShapeKind.Rounded => Artist.Rounded(atlas, radius, width),
            ShapeKind.Shadow => Artist.Shadow(atlas, radius, width),
            _ => Artist.Line(atlas),
        };
    }

    /// <summary>
    /// A sprite cut in nine, whose corners keep their size, leaned and coloured along a gradient.
    /// </summary>
    /// <param name="outer">Pixels of the sprite that lie outside the rectangle.</param>
    /// <param name="inner">Pixels inside it that do not stretch.</param>
    /// <param name="drop">How far it lies below the face whose lean it continues.</param>
    private void Nine(Sprite sprite, Rect rect, float outer, float inner, float lean, float drop, Gradient colours, Colour tint)
    {
        Span<Cut> across = stackalloc Cut[12], down = stackalloc Cut[12];
        int columns = Cuts(across, rect.X, rect.Width, outer, inner, sprite.X, sprite.Width, atlas.WidthOf(sprite.Page), colours.ToRight ? colours : null);
        int rows = Cuts(down, rect.Y, rect.Height, outer, inner, sprite.Y, sprite.Height, atlas.HeightOf(sprite.Page), colours.ToRight ? null : colours);
        float middle = rect.Center.Y - drop;
        for (int r = 0; r + 1 < rows; r++)
        {
            Cut top = down[r], bottom = down[r + 1];
            if (bottom.At <= top.At) continue;
            float topShift = lean * (middle - top.At), bottomShift = lean * (middle - bottom.At);
            for (int c = 0; c + 1 < columns; c++)
            {
                Cut left = across[c], right = across[c + 1];
                if (right.At <= left.At) continue;
                uint a, b, d, e;
                if (colours.ToRight)
                {
                    a = e = Ink(Times(colours.At(left.Share + 1e-4f), tint));
                    b = d = Ink(Times(colours.At(right.Share - 1e-4f), tint));
                }
                else
                {
                    a = b = Ink(Times(colours.At(top.Share + 1e-4f), tint));
                    d = e = Ink(Times(colours.At(bottom.Share - 1e-4f), tint));
                }
                Span<QuadBatch.Corner> q = quads.Add(sprite.Page, clip);
                q[0] = new() { Place = Place(left.At + topShift, top.At), Texture = new(left.Texture, top.Texture), Colour = a };
                q[1] = new() { Place = Place(right.At + topShift, top.At), Texture = new(right.Texture, top.Texture), Colour = b };
                q[2] = new() { Place = Place(right.At + bottomShift, bottom.At), Texture = new(right.Texture, bottom.Texture), Colour = d };
                q[3] = new() { Place = Place(left.At + bottomShift, bottom.At), Texture = new(left.Texture, bottom.Texture), Colour = e };
            }
        }
    }

    /// <summary>A line through the plate: where, which place of the texture, which share of the gradient.</summary>
    private record struct Cut(float At, float Texture, float Share);

    private int Cuts(Span<Cut> cuts, float start, float length, float outer, float inner, int from, int size, float page, Gradient? colours)
    {
        float o = outer / scale, i = MathF.Min(inner / scale, length / 2), sourceInner = i * scale;
        cuts[0] = new(start - o, from / page, 0);
        cuts[1] = new(start + i, (from + outer + sourceInner) / page, i / length);
        cuts[2] = new(start + length - i, (from + size - outer - sourceInner) / page, 1 - i / length);
        cuts[3] = new(start + length + o, (from + size) / page, 1);
        int count = 4;
        if (colours == null || colours.Stops.Length < 2) return count;
        foreach ((float share, _) in colours.Stops)
        {
            float at = start + share * length;
            int k = 0;
            while (k < count && cuts[k].At < at - 0.01f) k++;
            if (k == 0 || k == count || cuts[k].At < at + 0.01f || count == cuts.Length) continue;
            Cut before = cuts[k - 1], after = cuts[k];
            float t = (at - before.At) / (after.At - before.At);
            for (int m = count; m > k; m--) cuts[m] = cuts[m - 1];
            cuts[k] = new(at, before.Texture + (after.Texture - before.Texture) * t, share);
            count++;
        }
        return count;
    }

    // ---------------------------------------------------------------- pictures

    public override void Picture(Texture texture, Rect rect, Colour tint, bool covers = false)
    {
        if (rect.Width <= 0 || rect.Height <= 0) return;
        Follow();
        if (isStill) rect = Snap(rect);
        Vector2 size = rect.Size * scale * Fineness(rect.Size * scale);
        var key = new PictureKey(texture, Math.Max(1, (int)MathF.Round(size.X)), Math.Max(1, (int)MathF.Round(size.Y)), covers);
        if (!pictures.TryGetValue(key, out Sprite sprite))
        {
            if (texture is FigurePhoto photo && !Figures.PhotoStudio.IsReady(photo, world.Content)) return;
            pictures[key] = sprite = Load(key);
        }
        float w = atlas.WidthOf(sprite.Page), h = atlas.HeightOf(sprite.Page);
        Quad(sprite.Page, Place(rect.X, rect.Y), Place(rect.Right, rect.Y), Place(rect.Right, rect.Bottom), Place(rect.X, rect.Bottom),
            new(sprite.X / w, sprite.Y / h), new((sprite.X + sprite.Width) / w, (sprite.Y + sprite.Height) / h), Ink(tint), Ink(tint),
            solid: atlas.IsSolid(sprite.Page) && Alpha >= 1 && tint.A >= 1);
    }

    /// <summary>What reaches far beyond the window, as turning rays do, is soft light: sharp, one would take 20 MB.</summary>
    private float Fineness(Vector2 pixels)
    {
        const float soft = 720;
        Vector2 window = world.Input.ScreenSize;
        return pixels.X * pixels.Y > 3 * window.X * window.Y ? MathF.Min(1, soft / MathF.Max(pixels.X, pixels.Y)) : 1;
    }

    private Sprite Load(PictureKey key)
    {
        if (key.Texture is Drawing drawing)
            return Fit(key, drawing.Width, drawing.Height, canvas => Artist.Draw(canvas, drawing));
        // Crests are also there in a larger size.
        var large = new Texture(key.Texture.Path + LargeVersion);
        bool useLarge = key.Texture.GetType() == typeof(Texture) && key.Width > LargeFrom && world.Content.Exists(large.Path + ".png");
        using SKBitmap file = TextureStore.Paint(world.Content, useLarge ? large : key.Texture);
        using SKImage image = SKImage.FromBitmap(file);
        return Fit(key, file.Width, file.Height, canvas => canvas.DrawImage(image, 0, 0, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)));
    }

    private const string LargeVersion = "-320";
    private const int LargeFrom = 100;

    private Sprite Fit(PictureKey key, float width, float height, Action<SKCanvas> paint) => atlas.Paint(key.Width, key.Height, 0, 0, canvas =>
    {
        float x = key.Width / width, y = key.Height / height, factor = key.Covers ? MathF.Max(x, y) : MathF.Min(x, y);
        canvas.Translate((key.Width - width * factor) / 2, (key.Height - height * factor) / 2);
        canvas.Scale(factor);
        paint(canvas);
    });

    private void Quad(int page, Vector2 a, Vector2 b, Vector2 c, Vector2 d, Vector2 from, Vector2 to, uint left, uint right, bool solid = false)
    {
        Span<QuadBatch.Corner> q = quads.Add(page, clip, solid);
        q[0] = new() { Place = a, Texture = from, Colour = left };
        q[1] = new() { Place = b, Texture = new(to.X, from.Y), Colour = right };
        q[2] = new() { Place = c, Texture = to, Colour = right };
        q[3] = new() { Place = d, Texture = new(from.X, to.Y), Colour = left };
    }

    public override void Figure(FigureRenderer figure, Rect rect, float low, float high, Colour tint)
    {
        if (rect.Width <= 0 || rect.Height <= 0) return;
        Follow();
        if (isStill) rect = Snap(rect);
        int page = mirror.Add(figure, rect.Size * scale, low, high);
        // Its picture stands on its head, as all do that the card has painted itself.
        Quad(page, Place(rect.X, rect.Y), Place(rect.Right, rect.Y), Place(rect.Right, rect.Bottom), Place(rect.X, rect.Bottom),
            new(0, 1), new(1, 0), Ink(tint), Ink(tint));
    }

    // ---------------------------------------------------------------- text

    public override void Text(TextLayout text, Vector2 at, Colour colour)
    {
        Follow();
        TextStyle style = text.Style;
        uint ink = Ink(colour);
        foreach (ref readonly Letter letter in text.Letters)
        {
            float size = letter.Size * scale;
            bool fine = size < FineLetters && isStill;
            Vector2 pixel = isStill ? Place(at.X + letter.X, at.Y + letter.Y) : default;
            int part = fine ? (int)((pixel.X - MathF.Floor(pixel.X)) * 4) : 0;
            Sprite sprite = Letter(letter, style, size, part);
            if (sprite.Width <= 1) continue;
            float w = atlas.WidthOf(sprite.Page), h = atlas.HeightOf(sprite.Page);
            Vector2 from = new(sprite.X / w, sprite.Y / h), to = new((sprite.X + sprite.Width) / w, (sprite.Y + sprite.Height) / h);
            uint own = letter.Colour.A > 0 ? Ink(letter.Colour with { A = letter.Colour.A * colour.A }) : ink;
            if (isStill)
            {
                float x = (fine ? MathF.Floor(pixel.X) : MathF.Round(pixel.X)) + sprite.Left, y = MathF.Round(pixel.Y) + sprite.Top;
                Quad(sprite.Page, new(x, y), new(x + sprite.Width, y), new(x + sprite.Width, y + sprite.Height), new(x, y + sprite.Height), from, to, own, own);
                continue;
            }
            float left = at.X + letter.X + sprite.Left / scale, top = at.Y + letter.Y + sprite.Top / scale;
            float right = left + sprite.Width / scale, bottom = top + sprite.Height / scale;
            Quad(sprite.Page, Place(left, top), Place(right, top), Place(right, bottom), Place(left, bottom), from, to, own, own);
        }
    }

    private Sprite Letter(in Letter letter, TextStyle style, float size, int part)
    {
        // 16 bits glyph, 2 face, 1 heavy, 2 part, 14 size, 7 width, 5 lean
        ulong key = letter.Glyph | (ulong)letter.Face << 16 | (letter.Heavy ? 1ul : 0) << 18 | (ulong)part << 19
            | (ulong)(size * 4) << 21 | (ulong)(style.Condense * 100) << 35 | (ulong)style.Lean << 43;
        return letters.TryGetValue(key, out Sprite known) ? known
            : letters[key] = Artist.Letter(atlas, letter.Face, letter.Glyph, letter.Heavy, size, style.Condense, style.Lean, part / 4f);
    }

    // ---------------------------------------------------------------- lines

    public override void Ribbon(ReadOnlySpan<Vector2> points, float startWidth, float endWidth, Colour start, Colour end)
    {
        Follow();
        Sprite line = Shape(ShapeKind.Line, 0, 0);
        float w = atlas.WidthOf(line.Page), h = atlas.HeightOf(line.Page), u = (line.X + 2) / w;
        Vector2 from = new(u, line.Y / h), to = new(u, (line.Y + line.Height) / h), before = default;
        int last = points.Length - 1;
        for (int i = 0; i <= last; i++)
        {
            Vector2 along = points[Math.Min(i + 1, last)] - points[Math.Max(i - 1, 0)];
            if (along.LengthSquared() < 1e-6f) along = Vector2.UnitX;
            float share = (float)i / Math.Max(1, last);
            Vector2 side = Vector2.Normalize(new Vector2(along.Y, -along.X)) * ((startWidth + (endWidth - startWidth) * share) / 2 + 0.5f / scale);
            if (i > 0)
            {
                Vector2 a = points[i - 1], b = points[i];
                Quad(line.Page, Place(a.X + before.X, a.Y + before.Y), Place(b.X + side.X, b.Y + side.Y), Place(b.X - side.X, b.Y - side.Y), Place(a.X - before.X, a.Y - before.Y),
                    from, to, Ink(start.Mix(end, (i - 1f) / last)), Ink(start.Mix(end, share)));
            }
            before = side;
        }
    }

    // ---------------------------------------------------------------- clips

    public override void PushClip(Rect rect)
    {
        Follow();
        clips.Push(clip);
        Vector2 a = Place(rect.X, rect.Y), b = Place(rect.Right, rect.Bottom);
        int x = Math.Max(clip.X, (int)MathF.Round(a.X)), y = Math.Max(clip.Y, (int)MathF.Round(a.Y));
        int right = Math.Min(clip.X + clip.Width, (int)MathF.Round(b.X)), bottom = Math.Min(clip.Y + clip.Height, (int)MathF.Round(b.Y));
        clip = new QuadBatch.Clip(x, y, Math.Max(0, right - x), Math.Max(0, bottom - y));
    }

    public override void PopClip() => clip = clips.Pop();

    public void Dispose()
    {
        atlas.Dispose();
        mirror.Dispose();
    }
}
