using System.Numerics;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Desktop.Software;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Ui;

/// <summary>
/// PERF: most of a screen's lower layers never move: the background, plates, and everything behind a dialog. They are stored as one picture, which is
/// drawn instead when something moves on top.
/// </summary>
internal sealed class StillLayers
{
    /// <summary>Number of unchanged frames after which something counts as still.</summary>
    private const int Long = 20;
    /// <summary>With fewer quads, drawing them is as fast as copying the picture.</summary>
    private const int Worthwhile = 2;

    private RenderTexture2D picture;
    private int steady = int.MaxValue, frames;

    /// <summary>How many of the frame's quads, from the first, are in the picture.</summary>
    public int Count { get; private set; }

    public void Forget() => (Count, steady, frames) = (0, int.MaxValue, 0);

    /// <param name="same">So many quads, from the first, are as they were in the last frame.</param>
    /// <returns>The picture must be painted now, with <see cref="Count"/> quads.</returns>
    public bool Follow(int same, Vector2 size)
    {
        if (same < Count) Count = 0;
        steady = Math.Min(steady, same);
        if (++frames < Long) return false;
        int still = steady;
        (frames, steady) = (0, int.MaxValue);
        if (still < Count + Worthwhile) return false;
        Count = still;
        if (!FlatPicture.Fit(ref picture, (int)size.X, (int)size.Y)) return true;
        ProcessorGl.StoreLikeWindow(picture.Texture.Id, (int)size.X, (int)size.Y);
        Raylib.SetTextureFilter(picture.Texture, TextureFilter.Point); // it is seen pixel for pixel
        return true;
    }

    public uint Texture => picture.Texture.Id;

    /// <summary>Into a picture of its size, which stays open.</summary>
    public void CopyTo(uint other) => WindowPixels.Copy(picture.Id, other, picture.Texture.Width, picture.Texture.Height);

    public void Open() => Rlgl.EnableFramebuffer(picture.Id);
}
