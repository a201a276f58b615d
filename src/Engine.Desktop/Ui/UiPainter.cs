/*
 * Gathers a world's widgets into textured quads and then draws them. Gather lets the widgets call
 * the brush methods, which turn canvas coordinates into pixels, look up or paint sprites in the
 * atlas and add quads; Draw then hands those quads to the card, so it needs a Gather before it.
 * Each brush method that places something calls Follow first, because the matrix and the stillness
 * flag it sets are shared by all helpers. The sprite dictionaries hold places in atlas pages, so
 * they must be cleared along with those pages. Gathering is repeated within a frame while missing
 * pictures are being painted.
 */
using System.Numerics;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Engine.Desktop.Ui;

/// <summary>Shows a world's widgets over the scene. What was painted once is only moved, tinted and faded.</summary>
internal sealed partial class UiPainter(World world, SceneRenderer things) : Brush
{
    /// <summary>Letters below this height are painted at four parts of a pixel; larger ones need it no more.</summary>
    private const float FineLetters = 40;

    private readonly record struct PictureKey(Texture Texture, int Width, int Height, bool Covers);

    private readonly Atlas atlas = new();
    private readonly QuadBatch quads = new();
    private readonly FigureMirror mirror = new(things);
    private readonly Dictionary<ulong, Sprite> letters = [], shapes = [];
    private readonly Dictionary<PictureKey, Sprite> pictures = [];
    /// <summary>Needed in this frame, and not painted yet.</summary>
    private readonly HashSet<PictureKey> missing = [];
    /// <summary>
    /// Beside the outer clip lies the number of quads at the time of the push, so that a fade can
    /// begin with the first quad added inside.
    /// </summary>
    private readonly Stack<(QuadBatch.Clip Outer, int FirstQuad)> clips = new();
    private QuadBatch.Clip clip;
    private float scale;
    private Scene? scene;
    /// <summary>Canvas to pixels, with all that moves the widget.</summary>
    private Matrix3x2 place;
    /// <summary>
    /// Set by Follow: the widget is only moved, not scaled, turned or slanted. Snapping to whole
    /// pixels relies on it.
    /// </summary>
    private bool isStill;
    /// <summary>What lies behind the front window can be shown again: all its pictures are there.</summary>
    private bool hasGround, awaitsPictures;

    public long Bytes => atlas.Bytes + mirror.Bytes;

    /// <summary>This frame took longer than others, because something was painted for the first time.</summary>
    public bool HasNew { get; private set; }

    /// <summary>What is to be painted in this frame.</summary>
    public void Gather()
    {
        HasNew = false;
        Vector2 window = world.Input.ScreenSize;
        // Must be asked before the scene field is overwritten further down.
        bool nextScene = scene != world.Scenes.Current;
        // Freed pages must be noticed before anything is gathered, or the dictionaries would still
        // hand out sprites on them.
        if (atlas.MakeRoom()) ForgetLost();
        // A few things in sight keep all pages from being freed, so a new scene begins with empty ones.
        if (scale != world.Ui.Scale || (nextScene && atlas.IsFull)) Forget();
        (scale, scene) = (world.Ui.Scale, world.Scenes.Current);
        clip = new QuadBatch.Clip(0, 0, (int)window.X, (int)window.Y);
        mirror.NextFrame();
        // Set once for all passes of the loop. A picture is admitted while anything is left, even
        // if it is larger than the rest: one of 1920 x 1080 takes 2,073,600 of 1,048,576 pixels,
        // the remainder turns negative, and the next pass paints no more, which ends the loop.
        mayPaint = MostNew;
        do
        {
            // Each pass starts afresh, since quads gathered before a picture was painted lack it.
            // What is still missing after the last pass is asked for again in the next frame.
            awaitsPictures = false;
            quads.Begin();
            mirror.Begin();
            curtains.Clear();
            world.Ui.Paint(this);
        }
        while (PaintMissing());
        mirror.Paint();
        HasNew |= mirror.HasNew;
        if (!HasNew && world.Stage.Camera == null) atlas.Provide((int)window.X, (int)window.Y);
    }

    public void Draw() => quads.Draw(atlas, mirror, world.Input.ScreenSize, isAlone: world.Stage.Camera == null);

    public override void KeepGround()
    {
        // Pictures missed so far in this pass would be missing from the repeated ground too, so it
        // is then not offered for reuse.
        hasGround = !awaitsPictures;
        quads.KeepGround();
        mirror.KeepGround();
    }

    public override bool RepeatGround()
    {
        // False means that nothing was added, so the ground has to be painted in the usual way.
        if (!hasGround) return false;
        quads.RepeatGround();
        mirror.RepeatGround();
        return true;
    }

    private void ForgetLost()
    {
        // The kept quads may refer to a page that is gone, so they go as well.
        hasGround = false;
        quads.Forget();
        Forget(letters);
        Forget(shapes);
        Forget(pictures);

        void Forget<TKey>(Dictionary<TKey, Sprite> painted) where TKey : notnull
        {
            foreach ((TKey key, Sprite sprite) in painted) // removing while walking is allowed here
                if (!atlas.Has(sprite.Page)) painted.Remove(key);
        }
    }

    /// <summary>
    /// Sizes in the keys are in pixels, so after a change of scale the old sprites no longer fit.
    /// Atlas and dictionaries are emptied together; an entry left behind would point into a cleared
    /// page.
    /// </summary>
    private void Forget()
    {
        hasGround = false;
        quads.Forget();
        atlas.Clear();
        letters.Clear();
        shapes.Clear();
        pictures.Clear();
    }

    /// <summary>Before each thing that is drawn.</summary>
    private void Follow()
    {
        Matrix3x2 m = Transform;
        // M31 and M32, the shift, are left out on purpose: a widget that merely slides still
        // counts as still.
        isStill = m.M11 == 1 && m.M22 == 1 && m.M12 == 0 && m.M21 == 0;
        // The scale comes last and so also multiplies the shift: at scale 1.5, x = 4 moved by 10
        // lands on pixel 21.
        place = m * Matrix3x2.CreateScale(scale);
    }

    private Vector2 Place(float x, float y) => Place(new Vector2(x, y));
    private Vector2 Place(Vector2 point) => Vector2.Transform(point, place);

    /// <summary>Red, green and blue already carry the alpha.</summary>
    private uint Ink(Colour c)
    {
        // White at alpha 0.5 under a brush Alpha of 0.5 becomes 0.25 in all four channels.
        float a = c.A * Alpha;
        return new Colour(c.R * a, c.G * a, c.B * a, a).Packed;
    }

    private static Colour Times(Colour a, Colour b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    /// <summary>What stands still begins and ends with whole pixels: then its sides are sharp.</summary>
    private Rect Snap(Rect r)
    {
        Vector2 from = Place(r.X, r.Y), to = Place(r.Right, r.Bottom);
        // The size comes from the rounded edges, not from the rounded width, so that neighbours
        // sharing an edge still meet: edges at 10.4 and 20.6 become 10 and 21, thus 11 pixels.
        // Nothing gets thinner than one pixel.
        return Snap(r, Vector2.Max(Vector2.One, Vector2.Round(to) - Vector2.Round(from)));
    }

    /// <param name="pixels">Its size.</param>
    private Rect Snap(Rect r, Vector2 pixels)
    {
        // Goes back to canvas units by dividing by the scale alone, which is right only while
        // isStill holds; callers check that first.
        Vector2 from = Place(r.X, r.Y), at = new Vector2(r.X, r.Y) + (Vector2.Round(from) - from) / scale, size = pixels / scale;
        return new Rect(at.X, at.Y, size.X, size.Y);
    }

    /// <summary>A part of a page, where it is seen on the canvas.</summary>
    private void Show(int page, Rect rect, Vector2 from, Vector2 to, uint ink, bool solid = false) =>
        Quad(page, Place(rect.X, rect.Y), Place(rect.Right, rect.Y), Place(rect.Right, rect.Bottom), Place(rect.X, rect.Bottom),
            from, to, ink, ink, solid);

    /// <summary>Corners in pixels, running round it from the upper left.</summary>
    private void Quad(int page, Vector2 a, Vector2 b, Vector2 c, Vector2 d, Vector2 from, Vector2 to, uint left, uint right, bool solid = false)
    {
        // Left belongs to corners a and d, right to b and c. A ribbon uses this to run its colour
        // from one point to the next.
        Span<QuadBatch.Corner> q = quads.Add(page, clip, solid);
        q[0] = new() { Place = a, Texture = from, Colour = left };
        q[1] = new() { Place = b, Texture = new(to.X, from.Y), Colour = right };
        q[2] = new() { Place = c, Texture = to, Colour = right };
        q[3] = new() { Place = d, Texture = new(from.X, to.Y), Colour = left };
    }

    /// <summary>Upper left and lower right corner of a sprite in its page.</summary>
    private (Vector2 From, Vector2 To) PartOf(in Sprite sprite)
    {
        var page = new Vector2(atlas.WidthOf(sprite.Page), atlas.HeightOf(sprite.Page));
        return (new Vector2(sprite.X, sprite.Y) / page, new Vector2(sprite.X + sprite.Width, sprite.Y + sprite.Height) / page);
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
            // The fraction is cut down to quarters: a letter at 12.6 gets part 2, a sprite painted
            // half a pixel further right.
            int part = fine ? (int)((pixel.X - MathF.Floor(pixel.X)) * 4) : 0;
            Sprite sprite = Letter(letter, style, size, part);
            if (sprite.Width <= 1) continue;
            (Vector2 from, Vector2 to) = PartOf(sprite);
            // An alpha of zero means the letter has no colour of its own. One that has takes over
            // only the alpha of the text's colour, so it fades with the rest.
            uint own = letter.Colour.A > 0 ? Ink(letter.Colour with { A = letter.Colour.A * colour.A }) : ink;
            if (isStill)
            {
                // Fine letters are rounded down because their sprite already holds the fraction;
                // 12.6 rounded to 13 would count it twice.
                float x = (fine ? MathF.Floor(pixel.X) : MathF.Round(pixel.X)) + sprite.Left, right = x + sprite.Width;
                float y = MathF.Round(pixel.Y) + sprite.Top, bottom = y + sprite.Height;
                Quad(sprite.Page, new(x, y), new(right, y), new(right, bottom), new(x, bottom), from, to, own, own);
                continue;
            }
            // Sprite measures are pixels, and Show multiplies by the scale again, so they are
            // divided by it here. Nothing is snapped, as the letter may be scaled or turned.
            Vector2 corner = at + new Vector2(letter.X, letter.Y) + new Vector2(sprite.Left, sprite.Top) / scale;
            Show(sprite.Page, new Rect(corner.X, corner.Y, sprite.Width / scale, sprite.Height / scale), from, to, own);
        }
    }

    /// <summary>
    /// The size is keyed in quarter pixels, cut off: 20.1 and 20.2 both give 80 and share the
    /// sprite painted first. It must stay below 4096 pixels, or it would run into the bits of the
    /// width.
    /// </summary>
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
        // A single column inside the sprite is used for both ends, so the texture changes only
        // across the ribbon.
        float w = atlas.WidthOf(line.Page), h = atlas.HeightOf(line.Page), u = (line.X + 2) / w;
        Vector2 from = new(u, line.Y / h), to = new(u, (line.Y + line.Height) / h), sideBefore = default;
        int last = points.Length - 1;
        for (int i = 0; i <= last; i++)
        {
            // The direction at a point runs from its predecessor to its successor; at the ends the
            // point itself stands in. Both adjoining quads use the same side vector there, so they
            // join without a gap.
            Vector2 along = points[Math.Min(i + 1, last)] - points[Math.Max(i - 1, 0)];
            // Coinciding points have no direction, and normalizing a zero vector would give NaN.
            if (along.LengthSquared() < 1e-6f) along = Vector2.UnitX;
            // With a single point, last is 0 and the maximum avoids 0 / 0; no quad is added then.
            float share = (float)i / Math.Max(1, last);
            // Half the width plus half a pixel: from 8 to 4 at scale 2, the middle reaches 6 / 2 +
            // 0.25 = 3.25 canvas units to each side.
            Vector2 side = Vector2.Normalize(new Vector2(along.Y, -along.X)) * ((startWidth + (endWidth - startWidth) * share) / 2 + 0.5f / scale);
            if (i > 0)
            {
                Vector2 a = points[i - 1], b = points[i];
                Quad(line.Page, Place(a + sideBefore), Place(b + side), Place(b - side), Place(a - sideBefore),
                    from, to, Ink(start.Mix(end, (i - 1f) / last)), Ink(start.Mix(end, share)));
            }
            sideBefore = side;
        }
    }

    public override void Patch(Vector2 a, Vector2 b, Vector2 c, Vector2 d, Colour first, Colour other)
    {
        Follow();
        Quad(QuadBatch.Plain, Place(a), Place(b), Place(c), Place(d), default, default, Ink(first), Ink(other));
    }

    // ---------------------------------------------------------------- clips

    public override void PushClip(Rect rect)
    {
        Follow();
        // Each push needs its pop within the same pass, since the clip is reset only once a frame,
        // before the loop.
        clips.Push((clip, quads.Count));
        Vector2 a = Place(rect.X, rect.Y), b = Place(rect.Right, rect.Bottom);
        int x = Math.Max(clip.X, (int)MathF.Round(a.X)), y = Math.Max(clip.Y, (int)MathF.Round(a.Y));
        int right = Math.Min(clip.X + clip.Width, (int)MathF.Round(b.X)), bottom = Math.Min(clip.Y + clip.Height, (int)MathF.Round(b.Y));
        // A rectangle outside the outer clip gives an empty one, not a negative size: 120 to 150
        // within 0 to 100 has x = 120, right = 100 and width 0.
        clip = new QuadBatch.Clip(x, y, Math.Max(0, right - x), Math.Max(0, bottom - y));
    }

    public override void PopClip(Vector2 fade)
    {
        (QuadBatch.Clip outer, int firstQuad) = clips.Pop();
        // Must come before the outer clip returns, because the fade is measured from the inner
        // one. Its widths are turned from canvas units into pixels.
        if (fade != default) quads.Fade(firstQuad, clip, fade * scale);
        clip = outer;
    }
}
