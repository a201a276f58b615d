using System.Runtime.InteropServices;
using Corvane.Engine.Desktop.Software;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>Copies parts of the finished window to memory and back.</summary>
/// <remarks>PERF: as plain memory copies. Drawing over a finished window goes through the whole driver again, however small the area is.</remarks>
internal sealed partial class WindowPixels
{
    /// <summary>A temporary texture for copying back. It is upside down like the window, otherwise it would have to be drawn.</summary>
    private RenderTexture2D picture;

    /// <summary>Call this first in each frame.</summary>
    /// <returns>True if the window's size has changed.</returns>
    public bool Fit(int width, int height)
    {
        if (!FlatPicture.Fit(ref picture, width, height)) return false;
        ProcessorGl.StoreLikeWindow(picture.Texture.Id, width, height);
        return true;
    }

    /// <param name="to">From the lowest row up.</param>
    /// <param name="from">A texture instead of the window, from its first row on.</param>
    public static void Take(Span<uint> to, int x, int y, int width, int height, uint from = 0)
    {
        Rlgl.BindFramebuffer(Source, from);
        ProcessorGl.Read(to, x, y, width, height);
    }

    /// <param name="pixels">From the top row down.</param>
    /// <param name="y">Of the lowest row, from below.</param>
    public void Put(ReadOnlySpan<uint> pixels, int x, int y, int width, int height)
    {
        int first = picture.Texture.Height - y - height;
        ProcessorGl.Write(pixels, picture.Texture.Id, x, first, width, height);
        Rlgl.BindFramebuffer(Source, picture.Id);
        BlitFramebuffer(x, first + height, x + width, first, x, y, x + width, y + height, Colours);
    }

    /// <summary>Call this when everything has been copied back.</summary>
    public static void End() => Rlgl.DisableFramebuffer();

    /// <summary>Copies a texture to another one of the same size, which stays active; 0 is the window.</summary>
    /// <param name="turned">Upside down.</param>
    public static void Copy(uint from, uint to, int width, int height, bool turned = false)
    {
        Rlgl.BindFramebuffer(Source, from);
        Rlgl.BindFramebuffer(Target, to);
        BlitFramebuffer(0, 0, width, height, 0, turned ? height : 0, width, turned ? 0 : height, Colours);
    }

    /// <summary>Copies some rows of an upside-down texture into the window, which has the same size.</summary>
    public static void Lay(uint from, int width, int height, int y, int end)
    {
        Rlgl.BindFramebuffer(Source, from);
        Rlgl.BindFramebuffer(Target, 0);
        BlitFramebuffer(0, y, width, end, 0, height - y, width, height - end, Colours);
    }

    private const uint Source = 0x8CA8, Target = 0x8CA9; // constants of OpenGL
    private const int Colours = 0x4000;

    /// <summary>The binding lacks its parameters.</summary>
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void BlitFramebuffer(int fromX, int fromY, int fromWidth, int fromHeight, int x, int y, int width, int height, int what);
}
