using System.Runtime.InteropServices;
using Corvane.Engine.Desktop.Software;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>Copies parts of the finished window into memory and back.</summary>
/// <remarks>PERF: by moving them. Whatever is painted over a finished window goes through all of the driver once more, however small it is.</remarks>
internal sealed partial class WindowPixels
{
    /// <summary>Where they lie on their way back, standing on its head like the window: else they would be painted.</summary>
    private RenderTexture2D picture;

    /// <summary>Before anything else in a frame.</summary>
    /// <returns>Whether the window has another size than before.</returns>
    public bool Fit(int width, int height)
    {
        if (!FlatPicture.Fit(ref picture, width, height)) return false;
        ProcessorGl.StoreLikeWindow(picture.Texture.Id, width, height);
        return true;
    }

    /// <param name="to">From the lowest row up.</param>
    /// <param name="from">Another picture than the window: from its first row on.</param>
    public static void Take(Span<uint> to, int x, int y, int width, int height, uint from = 0)
    {
        Rlgl.BindFramebuffer(Source, from);
        ProcessorGl.Read(to, x, y, width, height);
    }

    /// <param name="pixels">From the highest row down.</param>
    /// <param name="y">Of the lowest row, from below.</param>
    public void Put(ReadOnlySpan<uint> pixels, int x, int y, int width, int height)
    {
        int first = picture.Texture.Height - y - height;
        ProcessorGl.Write(pixels, picture.Texture.Id, x, first, width, height);
        Rlgl.BindFramebuffer(Source, picture.Id);
        BlitFramebuffer(x, first + height, x + width, first, x, y, x + width, y + height, Colours);
    }

    /// <summary>When all have been put back.</summary>
    public static void End() => Rlgl.DisableFramebuffer();

    /// <summary>A whole picture into another one of its size, which stays open; 0 is the window.</summary>
    /// <param name="turned">On its head.</param>
    public static void Copy(uint from, uint to, int width, int height, bool turned = false)
    {
        Rlgl.BindFramebuffer(Source, from);
        Rlgl.BindFramebuffer(Target, to);
        BlitFramebuffer(0, 0, width, height, 0, turned ? height : 0, width, turned ? 0 : height, Colours);
    }

    /// <summary>Some rows of a picture that lies on its head into the window, which is as large.</summary>
    public static void Lay(uint from, int width, int height, int y, int end)
    {
        Rlgl.BindFramebuffer(Source, from);
        Rlgl.BindFramebuffer(Target, 0);
        BlitFramebuffer(0, y, width, end, 0, height - y, width, height - end, Colours);
    }

    private const uint Source = 0x8CA8, Target = 0x8CA9; // as OpenGL numbers them
    private const int Colours = 0x4000;

    /// <summary>The binding has it without its measures.</summary>
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void BlitFramebuffer(int fromX, int fromY, int fromWidth, int fromHeight, int x, int y, int width, int height, int what);
}
