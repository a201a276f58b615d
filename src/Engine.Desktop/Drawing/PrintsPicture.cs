using Corvane.Engine.Graphics;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>Footprints as a graphics card sees them: a picture into which each new one is written.</summary>
internal sealed class PrintsPicture
{
    /// <summary>Behind those that figures use.</summary>
    public const int Slot = 3;

    private Footprints? shown;
    private Texture2D picture;
    private int written;

    /// <summary>From now on surfaces find them there; none for a floor without.</summary>
    public unsafe void Show(Footprints? prints)
    {
        if (prints != shown)
        {
            if (shown != null) Raylib.UnloadTexture(picture);
            (shown, written) = (prints, 0);
            if (prints != null) picture = Blank();
        }
        byte white = 255;
        for (; written < (prints?.Places.Count ?? 0); written++)
            Raylib.UpdateTextureRec(picture, new Rectangle(prints!.Places[written].X, prints.Places[written].Z, 1, 1), &white);
        Rlgl.ActiveTextureSlot(Slot);
        Rlgl.EnableTexture(prints == null ? 0 : picture.Id);
        Rlgl.ActiveTextureSlot(0);
    }

    private static unsafe Texture2D Blank()
    {
        fixed (byte* nothing = new byte[Footprints.Size * Footprints.Size])
        {
            Texture2D blank = Raylib.LoadTextureFromImage(new Image
            {
                Data = nothing, Width = Footprints.Size, Height = Footprints.Size, Mipmaps = 1, Format = PixelFormat.UncompressedGrayscale,
            });
            Raylib.SetTextureFilter(blank, TextureFilter.Bilinear);
            return blank;
        }
    }
}
