using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// A picture with depth whose edges are smooth. A graphics card simply paints it at twice its size. PERF: a processor would colour
/// four times as many pixels for that; it blends the steps away afterwards, as it does in the window.
/// </summary>
internal sealed class SmoothPicture
{
    private const int Fine = 2;

    private static readonly EdgeBlender? Blender = Display.HasGraphicsCard ? null : new EdgeBlender();

    private readonly RenderTexture2D painted;
    /// <summary>The same when nothing has to be blended.</summary>
    private readonly RenderTexture2D shown;

    public SmoothPicture(int width, int height)
    {
        (Width, Height) = (width, height);
        int fine = Blender == null ? Fine : 1;
        painted = Raylib.LoadRenderTexture(width * fine, height * fine);
        Raylib.SetTextureFilter(painted.Texture, TextureFilter.Bilinear);
        Raylib.SetTextureWrap(painted.Texture, TextureWrap.Clamp);
        shown = Blender == null ? painted : FlatPicture.Load(width, height);
    }

    public int Width { get; }
    public int Height { get; }
    public uint Texture => shown.Texture.Id;
    public long Bytes => Width * Height * 12L;

    /// <summary>Empty and clear.</summary>
    public void Open()
    {
        Raylib.BeginTextureMode(painted);
        Raylib.ClearBackground(new Color(0, 0, 0, 0));
    }

    public void Close()
    {
        Raylib.EndTextureMode();
        if (Blender == null) return;
        Raylib.BeginTextureMode(shown);
        Blender.Blend(painted.Texture);
        Raylib.EndTextureMode();
    }

    public void Unload()
    {
        if (shown.Id != painted.Id) Raylib.UnloadRenderTexture(shown);
        Raylib.UnloadRenderTexture(painted);
    }
}
