using Corvane.Dravolin.ContentBuilder.Painting;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Stadium;

/// <summary>
/// Paints the players' tunnel as seen from the pitch, and the board above it. Contains shares like the stands: red for the walls, green for the trim,
/// blue for white light.
/// </summary>
public static class TunnelPainter
{
    private const int Width = 1024, Height = 512, Board = 128;
    /// <summary>Corners of the tunnel's far end.</summary>
    private const float Left = 392, Right = 632, Top = 226, Bottom = 404;

    public static void Build(string folder)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(new SKColor(60, 0, 0));
            Corridor(canvas);
            Doors(canvas);
            Glow(canvas);
            Stripes(canvas);
        }
        Canvas.Save(Path.Combine(folder, "tunnel.png"), bitmap);
    }

    /// <param name="x">0 at the left wall, 1 at the right.</param>
    /// <param name="y">0 at the ceiling, 1 on the floor.</param>
    /// <param name="deep">0 at the entrance, 1 at the far end, in perspective.</param>
    private static SKPoint At(float x, float y, float deep)
    {
        float left = Left * deep, right = Width + (Right - Width) * deep;
        float top = Board + (Top - Board) * deep, bottom = Height + (Bottom - Height) * deep;
        return new(left + (right - left) * x, top + (bottom - top) * y);
    }

    /// <summary>Converts equal steps into perspective, where they shrink with distance.</summary>
    private static float Deep(float steps) => 1.5f * steps / (steps + 4);

    private static void Corridor(SKCanvas c)
    {
        const int Steps = 8;
        for (int i = 0; i < Steps; i++)
        {
            float near = Deep(i), far = Deep(i + 1);
            byte lit = (byte)(70 + i * 16);
            Fill(c, new(lit, 0, (byte)(i * 3)), At(0, 0, near), At(1, 0, near), At(1, 0, far), At(0, 0, far));
            Fill(c, new((byte)(lit + 30), 0, (byte)(i * 5)), At(0, 1, near), At(1, 1, near), At(1, 1, far), At(0, 1, far));
            // A carpet from the doors to the grass.
            Fill(c, new(30, (byte)(120 + i * 15), (byte)(i * 6)), At(0.2f, 1, near), At(0.8f, 1, near), At(0.8f, 1, far), At(0.2f, 1, far));
            foreach (int wall in (ReadOnlySpan<int>)[0, 1])
            {
                byte panel = (byte)(lit + (i % 2 == 0 ? 46 : 22));
                Fill(c, new(panel, 0, (byte)(i * 5)), At(wall, 0, near), At(wall, 1, near), At(wall, 1, far), At(wall, 0, far));
                // Two stripes that lead outside.
                Fill(c, new(20, (byte)(150 + i * 12), (byte)(i * 6)),
                    At(wall, 0.5f, near), At(wall, 0.62f, near), At(wall, 0.62f, far), At(wall, 0.5f, far));
                Fill(c, new(60, 60, (byte)(110 + i * 12)), At(wall, 0.66f, near), At(wall, 0.69f, near), At(wall, 0.69f, far), At(wall, 0.66f, far));
            }
            float end = near + (far - near) * 0.55f;
            foreach (float lamp in (ReadOnlySpan<float>)[0.22f, 0.62f])
                Fill(c, new(60, 20, 255), At(lamp, 0, near), At(lamp + 0.16f, 0, near), At(lamp + 0.16f, 0, end), At(lamp, 0, end));
        }
    }

    private static void Doors(SKCanvas c)
    {
        Fill(c, new(90, 10, 60), At(0, 0, 1), At(1, 0, 1), At(1, 1, 1), At(0, 1, 1));
        foreach (float door in (ReadOnlySpan<float>)[0.12f, 0.52f])
            Fill(c, new(70, 60, 130), At(door, 0.16f, 1), At(door + 0.36f, 0.16f, 1), At(door + 0.36f, 1, 1), At(door, 1, 1));
    }

    /// <summary>The light at the far end.</summary>
    private static void Glow(SKCanvas c)
    {
        using var light = new SKPaint
        {
            BlendMode = SKBlendMode.Plus,
            Shader = SKShader.CreateRadialGradient(new((Left + Right) / 2, (Top + Bottom) / 2), 330,
                [new SKColor(26, 22, 74), new SKColor(8, 6, 26), SKColors.Black], [0, 0.45f, 1], SKShaderTileMode.Clamp),
        };
        c.DrawRect(0, Board, Width, Height - Board, light);
    }

    /// <summary>No text, because the score and hints often cover the board.</summary>
    private static void Stripes(SKCanvas c)
    {
        Fill(c, new(70, 0, 0), new(0, 0), new(Width, 0), new(Width, Board), new(0, Board));
        Fill(c, new(120, 0, 0), new(0, 12), new(Width, 12), new(Width, Board - 12), new(0, Board - 12));
        Fill(c, new(0, 255, 110), new(0, 12), new(Width, 12), new(Width, 18), new(0, 18));
        Fill(c, new(0, 255, 110), new(0, Board - 18), new(Width, Board - 18), new(Width, Board - 12), new(0, Board - 12));
        const float Step = 64, Wide = 26, Lean = 34, Top = 30, Foot = Board - 30;
        for (float x = Step / 2 - Lean; x < Width; x += Step)
            Fill(c, new(40, 190, 60), new(x + Lean, Top), new(x + Lean + Wide, Top), new(x + Wide, Foot), new(x, Foot));
    }

    private static void Fill(SKCanvas c, SKColor shares, params ReadOnlySpan<SKPoint> corners)
    {
        using var paint = new SKPaint { Color = shares, IsAntialias = true };
        using var shape = new SKPathBuilder();
        shape.AddPoly(corners, true);
        using SKPath path = shape.Detach();
        c.DrawPath(path, paint);
    }
}
