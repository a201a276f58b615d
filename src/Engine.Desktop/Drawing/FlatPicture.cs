using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>A texture to draw into, without a depth buffer, which would have to be cleared in each frame.</summary>
internal static unsafe class FlatPicture
{
    public static RenderTexture2D Load(int width, int height)
    {
        var picture = new RenderTexture2D
        {
            Id = Rlgl.LoadFramebuffer(),
            Texture = new Texture2D
            {
                Id = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1), Width = width, Height = height, Mipmaps = 1,
                Format = PixelFormat.UncompressedR8G8B8A8,
            },
        };
        Rlgl.FramebufferAttach(picture.Id, picture.Texture.Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        Raylib.SetTextureFilter(picture.Texture, TextureFilter.Bilinear);
        return picture;
    }

    /// <summary>Replaces the texture if its size is wrong.</summary>
    /// <returns>True if it is a new one.</returns>
    public static bool Fit(ref RenderTexture2D picture, int width, int height)
    {
        if (picture.Texture.Width == width && picture.Texture.Height == height) return false;
        if (picture.Id != 0) Raylib.UnloadRenderTexture(picture);
        picture = Load(width, height);
        return true;
    }
}
