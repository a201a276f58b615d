using Corvane.Engine.Graphics;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>Footprints for a graphics card: a texture that each new one is written into.</summary>
internal sealed class PrintsPicture
{
    /// <summary>After the texture units used by figures.</summary>
    public const int Slot = 3;

    private Footprints? shown;
    private Texture2D picture;
    private int written;

    /// <summary>Makes the footprints available to surfaces. Null for a floor without any.</summary>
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
