using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// A picture with depth whose edges are smooth. A graphics card simply paints it at twice its size. PERF: a processor would have to
/// colour four times as many pixels; it only looks four times which body each belongs to.
/// </summary>
internal sealed class SmoothPicture
{
    private const int Fine = 2, Samples = 4;

    private readonly RenderTexture2D shown;
    /// <summary>Where it is painted: with its samples still apart, if it has any.</summary>
    private readonly RenderTexture2D canvas;
    private readonly uint colours;

    public SmoothPicture(int width, int height)
    {
        (Width, Height) = (width, height);
        if (Display.HasGraphicsCard)
        {
            canvas = shown = Raylib.LoadRenderTexture(width * Fine, height * Fine);
            Raylib.SetTextureFilter(shown.Texture, TextureFilter.Bilinear);
            return;
        }
        shown = FlatPicture.Load(width, height);
        canvas = shown with { Id = Rlgl.LoadFramebuffer() };
        colours = ProcessorGl.LoadSamples(width, height, Samples, hasDepth: false);
        uint depth = ProcessorGl.LoadSamples(width, height, Samples, hasDepth: true);
        Rlgl.FramebufferAttach(canvas.Id, colours, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Renderbuffer, 0);
        Rlgl.FramebufferAttach(canvas.Id, depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Renderbuffer, 0);
    }

    public int Width { get; }
    public int Height { get; }
    public uint Texture => shown.Texture.Id;
    public long Bytes => Width * Height * (long)(Fine * Fine) * 8;

    /// <summary>Empty and clear.</summary>
    public void Open()
    {
        Raylib.BeginTextureMode(canvas);
        Raylib.ClearBackground(new Color(0, 0, 0, 0));
    }

    public void Close()
    {
        if (canvas.Id != shown.Id)
        {
            Rlgl.DrawRenderBatchActive();
            EdgeSmoother.Copy(canvas.Id, shown.Id, Width, Height);
        }
        Raylib.EndTextureMode();
    }

    public void Unload()
    {
        if (canvas.Id != shown.Id)
        {
            Rlgl.UnloadFramebuffer(canvas.Id); // and the depth with it
            ProcessorGl.UnloadSamples(colours);
        }
        Raylib.UnloadRenderTexture(shown);
    }
}
