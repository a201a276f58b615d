/*
 * Turns glyphs, simple shapes and vector drawings into pixels with Skia. Letters and plate shapes
 * are painted white into an Atlas and come back as a Sprite whose offset leads from its origin to
 * its upper left pixel. Drawings and lettering for the scene become bitmaps that the caller owns.
 * Both ways build letters from Outline and LetterPaint. Nothing here remembers a finished sprite,
 * so calling a method twice stores the picture twice; the one thing kept is the loaded typefaces.
 */
using System.Numerics;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;
using Corvane.Engine.Ui.Fonts;
using SkiaSharp;

namespace Corvane.Engine.Desktop.Ui;

using Drawing = Corvane.Engine.Ui.Drawing;

/// <summary>Paints letters, shapes and drawings, once each.</summary>
internal static class Artist
{
    /// <summary>The font has nothing heavier than bold, so headlines get an outline of this relative size.</summary>
    private const float HeavyOutline = 0.038f;

    private static readonly SKTypeface?[] Faces = new SKTypeface?[4];
    private static readonly int[] Weights = [400, 500, 600, 700];

    /// <summary>
    /// The index, from 0 to 3, picks an entry of Weights. The face is loaded at its first use and
    /// then shared, so callers must not dispose it.
    /// </summary>
    public static SKTypeface FaceOf(int index) =>
        Faces[index] ??= SKTypeface.FromData(SKData.CreateCopy(Typeface.Of(Weights[index]).Data));

    public static SKColor ToSkia(this Colour c)
    {
        // Red is in the lowest byte and alpha in the highest: 0x800000FF is red at about half
        // opacity.
        uint rgba = c.Packed;
        return new SKColor((byte)rgba, (byte)(rgba >> 8), (byte)(rgba >> 16), (byte)(rgba >> 24));
    }

    /// <summary>
    /// Skia's constructor goes row by row with the shift last in each row, so M21 comes before M12
    /// here.
    /// </summary>
    private static SKMatrix ToSkia(this Matrix3x2 m) => new(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1);

    // ---------------------------------------------------------------- letters

    public static SKPath Outline(int face, ushort glyph, float size, float condense, float lean)
    {
        using var font = new SKFont(FaceOf(face), size) { Subpixel = true, Hinting = SKFontHinting.None, LinearMetrics = true };
        // A glyph without an outline gives an empty path, so callers needn't check for null. They
        // own the path and dispose it.
        SKPath path = font.GetGlyphPath(glyph) ?? new SKPath();
        // Y points down, so parts above the baseline have negative y and the minus sign leans them
        // to the right. At 10 degrees, a point 20 pixels up moves by 0.176 * 20, about 3.5 pixels.
        var shape = new SKMatrix(condense, -MathF.Tan(lean * MathF.PI / 180), 0, 0, 1, 0, 0, 0, 1);
        path.Transform(shape);
        return path;
    }

    private static SKPaint LetterPaint(bool heavy, float size, SKColor colour) => new()
    {
        Color = colour, IsAntialias = true, Style = heavy ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill,
        StrokeWidth = heavy ? HeavyOutline * size : 0, StrokeJoin = SKStrokeJoin.Miter, StrokeMiter = 3,
    };

    /// <param name="shift">A fraction of a pixel to the right, so that small letters are exactly placed and sharp.</param>
    public static Sprite Letter(Atlas atlas, int face, ushort glyph, bool heavy, float size, float condense, float lean, float shift)
    {
        using SKPath path = Outline(face, glyph, size, condense, lean);
        using SKPaint paint = LetterPaint(heavy, size, SKColors.White);
        SKRect box = path.TightBounds;
        // One pixel for smooth edges. An outline reaches half its width beyond straight edges; the
        // full width also leaves some room for pointed corners.
        float grow = 1 + (heavy ? HeavyOutline * size : 0);
        // Rounding outwards to whole pixels keeps the fraction in the shift alone. The shift
        // widens just the right side, so it must not be negative. A space has an empty box and
        // still gets a transparent sprite of 2 by 2 pixels when the shift is 0.
        int left = (int)MathF.Floor(box.Left - grow), top = (int)MathF.Floor(box.Top - grow);
        int width = (int)MathF.Ceiling(box.Right + grow + shift) - left, height = (int)MathF.Ceiling(box.Bottom + grow) - top;
        return atlas.Paint(width, height, left, top, canvas =>
        {
            canvas.Translate(shift - left, -top);
            canvas.DrawPath(path, paint);
        });
    }

    // ---------------------------------------------------------------- shapes

    /// <summary>A white rounded square for nine-slice scaling. With <paramref name="line"/> above 0, only its border.</summary>
    public static Sprite Rounded(Atlas atlas, float radius, float line)
    {
        // Two corners and four pixels between them to stretch. Radius 8 without a line gives
        // corners of 9 and a side of 22.
        int side = 2 * Corner(radius, line) + 4;
        return atlas.Paint(side, side, -1, -1, canvas =>
        {
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
            if (line > 0) (paint.Style, paint.StrokeWidth) = (SKPaintStyle.Stroke, line);
            // A stroke is centred on its path. Moving the path in by half the line, and reducing
            // the radius as much, keeps the outer edge one pixel from the border and its radius as
            // requested.
            float inset = 1 + line / 2;
            canvas.DrawRoundRect(inset, inset, side - 2 * inset, side - 2 * inset, radius - line / 2, radius - line / 2, paint);
        });
    }

    /// <summary>Pixels at a plate's edge that aren't stretched.</summary>
    public static int Corner(float radius, float line) => (int)MathF.Ceiling(MathF.Max(radius, line)) + 1;

    public static Sprite Shadow(Atlas atlas, float radius, float blur)
    {
        // The margin holds the blur outside the plate, and radius + blur covers the part inside
        // that the corner still affects. Radius 8 and blur 10 give a margin of 14 and a side of
        // 66, with two pixels in the middle to stretch.
        int margin = (int)MathF.Ceiling(blur * 1.3f) + 1, side = 2 * (margin + (int)MathF.Ceiling(radius + blur)) + 2;
        return atlas.Paint(side, side, -margin, -margin, canvas =>
        {
            // Skia needs a sigma above 0, even for a shadow without blur.
            using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, MathF.Max(0.1f, blur / 2));
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true, MaskFilter = soft };
            canvas.DrawRoundRect(margin, margin, side - 2 * margin, side - 2 * margin, radius, radius, paint);
        });
    }

    /// <summary>A white horizontal line with soft edges.</summary>
    public static Sprite Line(Atlas atlas) => atlas.Paint(4, 18, 0, 0, canvas =>
    {
        using var paint = new SKPaint { Color = SKColors.White };
        // The empty rows above and below make the edges soft when the texture is filtered.
        canvas.DrawRect(0, 1, 4, 16, paint);
    });

    // ---------------------------------------------------------------- drawings

    /// <summary>For the scene, which shows it at any size. It gets as many pixels as a square with this side, whatever its proportions.</summary>
    public static SKBitmap Paint(Drawing drawing, int side)
    {
        // Width times height becomes side squared: a drawing of 400 by 100 with side 100 is scaled
        // by 0.5 to 200 by 50.
        float scale = side / MathF.Sqrt(drawing.Width * drawing.Height);
        return Paint((int)MathF.Round(drawing.Width * scale), (int)MathF.Round(drawing.Height * scale), canvas =>
        {
            canvas.Scale(scale);
            Draw(canvas, drawing);
        });
    }

    /// <summary>Text in the centre of a square.</summary>
    public static SKBitmap Paint(Lettering lettering, int side) => Paint(side, side, canvas =>
    {
        var layout = new TextLayout();
        layout.Set(lettering.Letters, lettering.Style);
        // The longer dimension fills 94% of the square, which leaves 3% on each side for the
        // shadow's wider outline.
        float scale = side * 0.94f / MathF.Max(layout.Size.X, layout.Size.Y);
        canvas.Translate(side / 2f, side / 2f);
        canvas.Scale(scale);
        canvas.Translate(-layout.Size.X / 2, -layout.Size.Y / 2);
        float height = layout.Size.Y;
        // The shadow comes first, so that the letters cover it.
        Write(canvas, layout, lettering.Shadow, lower: height * 0.025f, wider: height * 0.08f);
        Write(canvas, layout, lettering.Colour);
    });

    private static void Write(SKCanvas canvas, TextLayout text, Colour colour, float lower = 0, float wider = 0)
    {
        foreach (Letter letter in text.Letters)
        {
            using SKPath path = Outline(letter.Face, letter.Glyph, letter.Size, text.Style.Condense, text.Style.Lean);
            using SKPaint paint = LetterPaint(letter.Heavy, letter.Size, colour.ToSkia());
            if (wider > 0)
            {
                (paint.Style, paint.StrokeJoin) = (SKPaintStyle.StrokeAndFill, SKStrokeJoin.Round);
                // Added to a heavy letter's own outline, so its shadow still extends beyond it.
                paint.StrokeWidth += wider;
            }
            // Moved after leaning, so each letter leans around its own origin and the line stays
            // level.
            path.Transform(SKMatrix.CreateTranslation(letter.X, letter.Y + lower));
            canvas.DrawPath(path, paint);
        }
    }

    /// <summary>A picture for the scene.</summary>
    public static SKBitmap Paint(int width, int height, Action<SKCanvas> paint)
    {
        using var painted = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(painted))
        {
            canvas.Clear(SKColors.Transparent);
            paint(canvas);
        }
        // Skia paints with premultiplied alpha. ReadPixels then converts the result to the format
        // that TextureStore expects.
        var plain = new SKBitmap(TextureStore.Plain(width, height));
        using SKPixmap from = painted.PeekPixels(), to = plain.PeekPixels();
        from.ReadPixels(to);
        return plain;
    }

    public static void Draw(SKCanvas canvas, Drawing drawing)
    {
        // Later strokes cover earlier ones. Within a stroke, the order is fill, gradient, line.
        foreach (Stroke stroke in drawing.Strokes)
        {
            using SKPath path = SKPath.ParseSvgPathData(stroke.Path) ?? throw new FormatException($"{drawing.Name}: not a path: {stroke.Path}");
            path.FillType = stroke.EvenOdd ? SKPathFillType.EvenOdd : SKPathFillType.Winding;
            // The path itself is transformed, not the canvas, so line width and gradient points
            // stay in the drawing's units, whatever the stroke's place does.
            path.Transform(stroke.Place.ToSkia());
            using SKMaskFilter? soft = stroke.Blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, stroke.Blur) : null;
            using var paint = new SKPaint { IsAntialias = true, MaskFilter = soft };
            if (stroke.Fill is { } fill)
            {
                paint.Color = fill.ToSkia();
                canvas.DrawPath(path, paint);
            }
            if (stroke.Field is { } field)
            {
                using SKShader shader = ShaderOf(field);
                // The paint's alpha also applies to a shader, so an earlier translucent fill
                // colour would make the gradient fainter.
                paint.Color = SKColors.White;
                paint.Shader = shader;
                canvas.DrawPath(path, paint);
                // A shader takes precedence over the colour, so the line would otherwise get the
                // gradient too.
                paint.Shader = null;
            }
            // Skia draws a stroke of width 0 as a hairline, not as nothing.
            if (stroke.LineWidth <= 0) continue;
            (paint.Color, paint.Style, paint.StrokeWidth) = (stroke.Line.ToSkia(), SKPaintStyle.Stroke, stroke.LineWidth);
            (paint.StrokeJoin, paint.StrokeCap) = (SKStrokeJoin.Round, SKStrokeCap.Butt);
            canvas.DrawPath(path, paint);
        }
    }

    private static SKShader ShaderOf(ColourField field)
    {
        SKColor[] colours = [.. field.Stops.Select(s => s.Colour.ToSkia())];
        float[] places = [.. field.Stops.Select(s => s.At)];
        SKPoint from = new(field.From.X, field.From.Y), to = new(field.To.X, field.To.Y);
        if (!field.Round) return SKShader.CreateLinearGradient(from, to, colours, places, SKShaderTileMode.Clamp);
        // An ellipse. Its half axes are given by the vector from the centre to the second point.
        var stretch = SKMatrix.CreateScale(to.X - from.X, to.Y - from.Y).PostConcat(SKMatrix.CreateTranslation(from.X, from.Y));
        // The unit circle is scaled first, then moved. From (50, 40) to (80, 60) gives half axes
        // of 30 and 20, so the last colour is reached at (80, 40) and (50, 60). The points must
        // differ in both x and y.
        return SKShader.CreateRadialGradient(new SKPoint(0, 0), 1, colours, places, SKShaderTileMode.Clamp, stretch);
    }
}
