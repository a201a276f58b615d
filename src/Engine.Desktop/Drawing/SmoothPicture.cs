using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// A picture with depth whose edges are smooth. A graphics card simply paints it at twice its size. PERF: a processor would colour
/// four times as many pixels for that; it blends the steps away afterwards, as it does in the window.
/// </summary>
internal sealed class SmoothPicture
{
    private const int Fine = 2;

    private static readonly StepSmoother? Smoother = Display.HasGraphicsCard ? null : new StepSmoother(isCutOut: true);
    private static uint[] before = [], after = [];

    private readonly RenderTexture2D picture;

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

    /// <summary>Empty and clear.</summary>
    public void Open()
    {
        Raylib.BeginTextureMode(picture);
        Raylib.ClearBackground(new Color(0, 0, 0, 0));
    }

    public void Close()
    {
        Rlgl.DrawRenderBatchActive();
        if (Smoother != null) Smooth(Smoother);
        Raylib.EndTextureMode();
    }

    private void Smooth(StepSmoother smoother)
    {
        int pixels = Width * Height;
        if (after.Length < pixels) (before, after) = (new uint[pixels + StepSmoother.Beyond], new uint[pixels]);
        ProcessorGl.Read(before, 0, 0, Width, Height, ProcessorGl.Rgba);
        smoother.Smooth(before, after, Width, Height);
        ProcessorGl.Write(after, Texture, 0, 0, Width, Height, ProcessorGl.Rgba);
    }

    public void Unload() => Raylib.UnloadRenderTexture(picture);
}
