using Corvane.Engine.Desktop.Software;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// A picture with depth and smooth edges. A graphics card simply draws it at twice the size. PERF: a software renderer would need four times as long,
/// so it blends jagged edges afterwards, as in the window.
/// </summary>
internal sealed class SmoothPicture
{
    private const int Fine = 2;

    private static readonly StepSmoother? Smoother = Display.HasGraphicsCard ? null : new StepSmoother(isCutOut: true);
    private static uint[] before = [], after = [];

    /// <summary>Pixels, from the lower left.</summary>
    public readonly record struct Part(int X, int Y, int Width, int Height);

    private readonly RenderTexture2D picture;
    private Part painted;

    public SmoothPicture(int width, int height)
    {
        (Width, Height) = (width, height);
        int fine = Smoother == null ? Fine : 1;
        picture = Raylib.LoadRenderTexture(width * fine, height * fine);
        Raylib.SetTextureFilter(picture.Texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(picture.Texture, TextureWrap.Clamp);
    }

    public int Width { get; }
    public int Height { get; }
    public uint Texture => picture.Texture.Id;
    public long Bytes => Width * Height * 8L;

    /// <summary>Starts with a transparent picture.</summary>
    /// <param name="seen">PERF: a software renderer only draws and smooths this part.</param>
    public void Open(Part seen)
    {
        const int More = StepSmoother.Reach; // the smoother also reads pixels around the visible part
        // In a window of odd size, the visible part may be outside the picture. Then there is nothing to draw.
        int x = Math.Clamp(seen.X - More, 0, Width), y = Math.Clamp(seen.Y - More, 0, Height);
        painted = new Part(x, y, Math.Clamp(seen.X + seen.Width + More, x, Width) - x, Math.Clamp(seen.Y + seen.Height + More, y, Height) - y);
        Raylib.BeginTextureMode(picture);
        Raylib.ClearBackground(new Color(0, 0, 0, 0)); // everything, because clearing a part would mean drawing it
        if (Smoother == null) return;
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(painted.X, painted.Y, painted.Width, painted.Height);
    }

    public void Close()
    {
        Rlgl.DrawRenderBatchActive();
        if (Smoother != null)
        {
            Rlgl.DisableScissorTest();
            Smooth(Smoother);
        }
        Raylib.EndTextureMode();
    }

    private void Smooth(StepSmoother smoother)
    {
        int pixels = painted.Width * painted.Height;
        if (after.Length < pixels) (before, after) = (new uint[pixels + StepSmoother.Beyond], new uint[pixels]);
        ProcessorGl.Read(before, painted.X, painted.Y, painted.Width, painted.Height, ProcessorGl.Rgba);
        smoother.Smooth(before, after, painted.Width, painted.Height);
        ProcessorGl.Write(after, Texture, painted.X, painted.Y, painted.Width, painted.Height, ProcessorGl.Rgba);
    }

    public void Unload() => Raylib.UnloadRenderTexture(picture);
}
