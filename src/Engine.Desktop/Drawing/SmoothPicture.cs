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
    private int lowest;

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
    /// <param name="hidden">PERF: so many rows from below nobody will see; a processor leaves them empty.</param>
    public void Open(int hidden = 0)
    {
        Raylib.BeginTextureMode(picture);
        Raylib.ClearBackground(new Color(0, 0, 0, 0));
        lowest = Smoother == null ? 0 : Math.Clamp(hidden - StepSmoother.Reach, 0, Height - 1); // the smoother looks beyond what is seen
        if (lowest == 0) return;
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(0, lowest, Width, Height - lowest);
    }

    public void Close()
    {
        Rlgl.DrawRenderBatchActive();
        if (lowest > 0) Rlgl.DisableScissorTest();
        if (Smoother != null) Smooth(Smoother);
        Raylib.EndTextureMode();
    }

    private void Smooth(StepSmoother smoother)
    {
        int height = Height - lowest, pixels = Width * height;
        if (after.Length < pixels) (before, after) = (new uint[pixels + StepSmoother.Beyond], new uint[pixels]);
        ProcessorGl.Read(before, 0, lowest, Width, height, ProcessorGl.Rgba);
        smoother.Smooth(before, after, Width, height);
        ProcessorGl.Write(after, Texture, 0, lowest, Width, height, ProcessorGl.Rgba);
    }

    public void Unload() => Raylib.UnloadRenderTexture(picture);
}
