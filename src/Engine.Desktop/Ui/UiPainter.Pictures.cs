using System.Numerics;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;
using SkiaSharp;

namespace Corvane.Engine.Desktop.Ui;

using Drawing = Corvane.Engine.Ui.Drawing;

/// <summary>Pictures: painted once in the size in which they are seen; and figures, which are painted anew in each frame.</summary>
internal sealed partial class UiPainter
{
    public override void Picture(Texture texture, Rect rect, Colour tint, bool covers = false)
    {
        if (rect.Width <= 0 || rect.Height <= 0) return;
        Follow();
        if (isStill && IsCutOff(rect)) return;
        Vector2 size = PixelsOf(rect);
        if (isStill) rect = covers ? Snap(rect) : Snap(rect, size);
        size *= Fineness(size);
        var key = new PictureKey(texture, Math.Max(1, (int)MathF.Round(size.X)), Math.Max(1, (int)MathF.Round(size.Y)), covers);
        if (!pictures.TryGetValue(key, out Sprite sprite))
        {
            awaitsPictures = true;
            if (texture is not FigurePhoto photo || Figures.PhotoStudio.IsReady(photo, world.Content)) missing.Add(key);
            return;
        }
        (Vector2 from, Vector2 to) = PartOf(sprite);
        Vector2 pixel = rect.Size / new Vector2(key.Width, key.Height);
        rect = new Rect(rect.X + sprite.Left * pixel.X, rect.Y + sprite.Top * pixel.Y, sprite.Width * pixel.X, sprite.Height * pixel.Y);
        Show(sprite.Page, rect, from, to, Ink(tint), solid: atlas.IsSolid(sprite.Page) && Alpha >= 1 && tint.A >= 1);
    }

    /// <summary>Pixels of new pictures in a frame: a background and some small ones. Otherwise a screen would open with a jerk.</summary>
    private const int MostNew = 1 << 20;
    /// <summary>How many of them are left for this frame.</summary>
    private int mayPaint;

    /// <summary>
    /// PERF: a screen that opens needs dozens of pictures. A single thread would delay it. Those that lie on top may come a frame later.
    /// </summary>
    /// <returns>True if there are new pictures, so the interface must be gathered again.</returns>
    private bool PaintMissing()
    {
        var keys = new List<PictureKey>();
        foreach (PictureKey key in missing)
        {
            if (mayPaint <= 0) break;
            mayPaint -= key.Width * key.Height;
            keys.Add(key);
        }
        missing.Clear();
        if (keys.Count == 0) return false;
        var painted = new Painted[keys.Count];
        Parallel.For(0, keys.Count, i => painted[i] = Paint(keys[i]));
        for (int i = 0; i < keys.Count; i++)
            using (painted[i].Picture) pictures[keys[i]] = atlas.Keep(painted[i].Picture, painted[i].Left, painted[i].Top);
        hasGround = false;
        return HasNew = true;
    }

    /// <param name="Left">Empty pixels beside it.</param>
    /// <param name="Top">Empty pixels above it.</param>
    private readonly record struct Painted(SKBitmap Picture, int Left, int Top);

    /// <summary>PERF: this size doesn't depend on the place. Otherwise a picture would be painted several times while it moves.</summary>
    private Vector2 PixelsOf(Rect rect) => Vector2.Max(Vector2.One, Vector2.Round(rect.Size * scale));

    /// <summary>Farther along in a list: its picture is not even read before it comes into sight.</summary>
    private bool IsCutOff(Rect rect)
    {
        (Vector2 from, Vector2 to) = (Place(rect.X, rect.Y), Place(rect.Right, rect.Bottom));
        return to.X <= clip.X || to.Y <= clip.Y || from.X >= clip.X + clip.Width || from.Y >= clip.Y + clip.Height;
    }

    /// <summary>What reaches far beyond the window, as turning rays do, is soft light: sharp, one would take 20 MB.</summary>
    private float Fineness(Vector2 pixels)
    {
        const float soft = 720;
        Vector2 window = world.Input.ScreenSize;
        return pixels.X * pixels.Y > 3 * window.X * window.Y ? MathF.Min(1, soft / MathF.Max(pixels.X, pixels.Y)) : 1;
    }

    private Painted Paint(PictureKey key)
    {
        if (key.Texture is Drawing drawing)
            return Fit(key, drawing.Width, drawing.Height, canvas => Artist.Draw(canvas, drawing));
        // Crests are also there in a larger size.
        var large = new Texture(key.Texture.Path + LargeVersion);
        bool useLarge = key.Texture.GetType() == typeof(Texture) && key.Width > LargeFrom && world.Content.Exists(large.Path + ".png");
        using SKBitmap file = TextureStore.Paint(world.Content, useLarge ? large : key.Texture);
        using SKImage image = SKImage.FromBitmap(file);
        var smoothly = new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear);
        return Fit(key, file.Width, file.Height, canvas => canvas.DrawImage(image, 0, 0, smoothly));
    }

    private const string LargeVersion = "-320";
    private const int LargeFrom = 100;

    /// <summary>PERF: where it does not fill its place, nothing is kept or painted.</summary>
    private static Painted Fit(PictureKey key, float width, float height, Action<SKCanvas> paint)
    {
        float x = key.Width / width, y = key.Height / height, factor = key.Covers ? MathF.Max(x, y) : MathF.Min(x, y);
        float left = (key.Width - width * factor) / 2, top = (key.Height - height * factor) / 2;
        int before = Math.Max(0, (int)left), above = Math.Max(0, (int)top);
        SKBitmap picture = Atlas.Paint(key.Width - 2 * before, key.Height - 2 * above, canvas =>
        {
            canvas.Translate(left - before, top - above);
            canvas.Scale(factor);
            paint(canvas);
        });
        return new Painted(picture, before, above);
    }

    public override void Figure(FigureRenderer figure, Rect rect, float low, float high, Colour tint) => Mirror(figure, rect, low, high, tint);
    public override void Model(MeshRenderer model, Rect rect, float low, float high, Colour tint) => Mirror(model, rect, low, high, tint);

    private void Mirror(Renderer thing, Rect rect, float low, float high, Colour tint)
    {
        if (rect.Width <= 0 || rect.Height <= 0) return;
        Follow();
        Vector2 pixels = PixelsOf(rect);
        if (isStill) rect = Snap(rect, pixels);
        int hidden = isStill ? Math.Max(0, (int)Place(rect.X, rect.Bottom).Y - clip.Y - clip.Height - 1) : 0;
        int page = mirror.Add(thing, pixels, low, high, hidden);
        Rect seen = mirror.SeenOf(page);
        rect = new Rect(rect.X + seen.X * rect.Width, rect.Y + seen.Y * rect.Height, seen.Width * rect.Width, seen.Height * rect.Height);
        // Its picture stands on its head, as all do that the card has painted itself.
        Show(page, rect, new(seen.X, 1 - seen.Y), new(seen.Right, 1 - seen.Bottom), Ink(tint));
    }
}
