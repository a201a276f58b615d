using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Engine.Content;
using Corvane.Engine.Graphics;
using Raylib_cs;
using SkiaSharp;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>Turns named pictures into textures on the graphics card, once each.</summary>
internal sealed class TextureStore(ContentFolder content)
{
    /// <summary>Who paints which kind of picture. A plain <see cref="Texture"/> is a file.</summary>
    private static readonly Dictionary<Type, Func<Texture, ContentFolder, SKBitmap>> Painters = new()
    {
        [typeof(FigurePrint)] = (t, _) => Figures.PrintPainter.Paint((FigurePrint)t),
        [typeof(FigurePhoto)] = (t, content) => Figures.PhotoStudio.Take((FigurePhoto)t, content),
        [typeof(PixelTexture)] = (t, _) => FromPixels((PixelTexture)t),
        [typeof(HalvedTexture)] = (t, content) => Halve(Read(content, t.Path), ((HalvedTexture)t).Times),
        [typeof(Engine.Ui.Drawing)] = (t, _) => Ui.Artist.Paint((Engine.Ui.Drawing)t, 512),
        [typeof(Engine.Ui.Lettering)] = (t, _) => Ui.Artist.Paint((Engine.Ui.Lettering)t, 512),
    };

    /// <summary>Bytes: a match with all its kits, faces and names needs some 90 MB.</summary>
    private const long MostInScene = 96 << 20;
    /// <summary>Some men at a time, while hundreds of kits pass by.</summary>
    private const long MostInMenu = 48 << 20;
    /// <summary>Of some megabytes each. Their window may close before they are done.</summary>
    private const int MostBegun = 6;

    private readonly SceneCache<Texture, Texture2D> loaded = new(Raylib.UnloadTexture, SizeOf);
    private readonly SceneCache<Texture, Task<SKBitmap>> begun = new(GiveUp, _ => 1);
    /// <summary>Of small pictures from files: see <see cref="FilledPart"/>.</summary>
    private readonly Dictionary<Texture, (Vector2 From, Vector2 To)> filled = [];
    private Texture2D? white, grey, black, clear;

    public uint White => (white ??= Upload(Dot(SKColors.White))).Id;
    public uint Grey => (grey ??= Upload(Dot(SKColors.Gray))).Id;
    public uint Black => (black ??= Upload(Dot(SKColors.Black))).Id;
    public uint Clear => (clear ??= Upload(Dot(SKColors.Transparent))).Id;

    /// <summary>White for none.</summary>
    public uint Id(Texture? texture) => texture == null ? White : Get(texture).Id;

    public Texture2D Get(Texture texture)
    {
        if (loaded.TryGet(texture, out Texture2D known)) return known;
        using SKBitmap bitmap = begun.Take(texture, out Task<SKBitmap>? painted) ? painted.GetAwaiter().GetResult() : Paint(content, texture);
        if (!filled.ContainsKey(texture) && texture.GetType() == typeof(Texture)) filled[texture] = FindFilled(bitmap);
        bool isAlone = texture is HalvedTexture && !Display.HasGraphicsCard;
        Texture2D uploaded = isAlone ? UploadAlone(bitmap) : Upload(bitmap);
        // Point for point, they would flicker as the camera moves.
        if (isAlone) Raylib.SetTextureFilter(uploaded, TextureFilter.Bilinear);
        // PERF: of all that a processor does for a pixel, fetching its four neighbours takes longest.
        if (texture is PixelTexture { IsGrain: true } && !Display.HasGraphicsCard)
            Rlgl.TextureParameters(uploaded.Id, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_MIP_NEAREST);
        // A card does it well: seen flat, grass keeps its blades.
        if (texture is PixelTexture { IsGrain: true } && Display.HasGraphicsCard)
            Rlgl.TextureParameters(uploaded.Id, Rlgl.TEXTURE_FILTER_ANISOTROPIC, 8);
        return loaded.Add(texture, uploaded);
    }

    /// <summary>Outside this part the picture is empty; its own corners lie at 0 and 1.</summary>
    public (Vector2 From, Vector2 To) FilledPart(Texture texture)
    {
        Get(texture);
        return filled.TryGetValue(texture, out (Vector2, Vector2) part) ? part : (Vector2.Zero, Vector2.One);
    }

    private static (Vector2 From, Vector2 To) FindFilled(SKBitmap picture)
    {
        const int Most = 256, Around = 6; // pixels; in smaller versions of a picture the rim is broader
        (int width, int height) = (picture.Width, picture.Height);
        if (Math.Max(width, height) > Most) return (Vector2.Zero, Vector2.One);
        Vector2 low = new(Most), high = default;
        ReadOnlySpan<uint> pixels = MemoryMarshal.Cast<byte, uint>(picture.GetPixelSpan());
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
                if (pixels[y * width + x] >> 24 != 0) (low, high) = (Vector2.Min(low, new(x, y)), Vector2.Max(high, new(x + 1, y + 1)));
        var size = new Vector2(width, height);
        return high == default ? (Vector2.Zero, Vector2.One)
            : (Vector2.Max(low - new Vector2(Around), default) / size, Vector2.Min(high + new Vector2(Around), size) / size);
    }

    /// <summary>Can be shown without making the frame wait; if not, it is painted beside the game from now on.</summary>
    public bool IsReady(Texture? texture)
    {
        if (texture == null || loaded.TryGet(texture, out _)) return true;
        if (!begun.TryGet(texture, out Task<SKBitmap>? painting)) begun.Add(texture, painting = Task.Run(() => Paint(content, texture)));
        return painting.IsCompleted;
    }

    private static void GiveUp(Task<SKBitmap> painting) =>
        painting.ContinueWith(static t => t.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);

    /// <summary>With its smaller versions.</summary>
    public static long SizeOf(Texture2D texture) => texture.Width * texture.Height * 4L * 4 / 3;

    public long Bytes => loaded.Weight;

    /// <param name="isMenu">There is only the interface to be seen.</param>
    public void NextFrame(bool isMenu)
    {
        loaded.NextFrame(isMenu ? MostInMenu : MostInScene);
        begun.NextFrame(MostBegun);
    }

    public void NextScene()
    {
        loaded.NextScene();
        begun.Clear();
    }

    public static SKBitmap Paint(ContentFolder content, Texture texture) =>
        Painters.TryGetValue(texture.GetType(), out Func<Texture, ContentFolder, SKBitmap>? paint)
            ? paint(texture, content) : Read(content, texture.Path);

    public static SKBitmap Read(ContentFolder content, string path)
    {
        foreach (string ending in (ReadOnlySpan<string>)[".png", ".webp", ".jpg"])
        {
            if (!content.Exists(path + ending)) continue;
            using Stream file = content.Open(path + ending);
            using SKCodec? codec = SKCodec.Create(file);
            SKBitmap? picture = codec == null ? null : SKBitmap.Decode(codec, Plain(codec.Info.Width, codec.Info.Height));
            return picture ?? throw new InvalidDataException($"content/{path}{ending} is damaged: build the content again");
        }
        throw new FileNotFoundException($"content/{path}.png is missing: build the content again");
    }

    /// <summary>As the shaders of the scene want their pictures: colours that are not yet multiplied by their alpha.</summary>
    public static SKImageInfo Plain(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);

    private static SKBitmap Dot(SKColor colour)
    {
        var dot = new SKBitmap(Plain(1, 1));
        dot.SetPixel(0, 0, colour);
        return dot;
    }

    private static unsafe SKBitmap FromPixels(PixelTexture texture)
    {
        var bitmap = new SKBitmap(Plain(texture.Width, texture.Height));
        texture.Paint().CopyTo(new Span<byte>((void*)bitmap.GetPixels(), bitmap.ByteCount));
        return bitmap;
    }

    /// <summary>Each number is mixed with its neighbours for itself, as the card does it: some pictures hold other things than colours.</summary>
    private static unsafe SKBitmap Halve(SKBitmap whole, int times)
    {
        if (times == 0) return whole;
        var half = new SKBitmap(Plain(whole.Width / 2, whole.Height / 2));
        // PERF: asked for once; in the loop, a bitmap's own answers would take longer than all the mixing.
        (int width, int height, int row, int halfRow) = (half.Width * 4, half.Height, whole.RowBytes, half.RowBytes);
        byte* from = (byte*)whole.GetPixels(), to = (byte*)half.GetPixels();
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                byte* a = from + 2 * y * row + (x & ~3) * 2 + (x & 3), b = a + row;
                to[y * halfRow + x] = (byte)((a[0] + a[4] + b[0] + b[4] + 2) / 4);
            }
        whole.Dispose();
        return Halve(half, times - 1);
    }

    /// <summary>Without smaller versions.</summary>
    private static unsafe Texture2D UploadAlone(SKBitmap bitmap) => Raylib.LoadTextureFromImage(new Image
    {
        Data = (void*)bitmap.GetPixels(), Width = bitmap.Width, Height = bitmap.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8,
    });

    private static Texture2D Upload(SKBitmap bitmap)
    {
        Texture2D texture = UploadAlone(bitmap);
        Raylib.GenTextureMipmaps(ref texture);
        // PERF: the second look into each texture is a sixth of the frame when a processor has to paint it.
        Raylib.SetTextureFilter(texture, Display.HasGraphicsCard ? TextureFilter.Trilinear : TextureFilter.Bilinear);
        return texture;
    }

    /// <summary>Takes the next smaller versions of these textures later than usual, by this share of a step. For processors.</summary>
    public static void Sharpen(ReadOnlySpan<uint> textures, float share)
    {
        const int BiasInPercent = 0x4000; // as Rlgl counts its parameters
        if (Display.HasGraphicsCard) return;
        foreach (uint texture in textures) Rlgl.TextureParameters(texture, BiasInPercent, (int)(share * -100));
    }
}
