using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Engine.Content;
using Corvane.Engine.Graphics;
using Raylib_cs;
using SkiaSharp;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>Loads pictures by name as textures on the graphics card, once each.</summary>
internal sealed class TextureStore(ContentFolder content)
{
    /// <summary>Functions that paint each type of picture. A plain <see cref="Texture"/> is a file.</summary>
    private static readonly Dictionary<Type, Func<Texture, ContentFolder, SKBitmap>> Painters = new()
    {
        [typeof(FigurePrint)] = (t, _) => Figures.PrintPainter.Paint((FigurePrint)t),
        [typeof(FigurePhoto)] = (t, content) => Figures.PhotoStudio.Take((FigurePhoto)t, content),
        [typeof(PixelTexture)] = (t, _) => FromPixels((PixelTexture)t),
        [typeof(Engine.Ui.Drawing)] = (t, _) => Ui.Artist.Paint((Engine.Ui.Drawing)t, 512),
        [typeof(Engine.Ui.Lettering)] = (t, _) => Ui.Artist.Paint((Engine.Ui.Lettering)t, 512),
    };

    /// <summary>Bytes. A match with all kits, faces and names needs about 90 MB.</summary>
    private const long MostInScene = 96 << 20;
    /// <summary>Less in menus, where a few players are visible at a time while hundreds of kits pass by.</summary>
    private const long MostInMenu = 48 << 20;
    /// <summary>Pictures in progress, of some megabytes each. Their window may close before they are ready.</summary>
    private const int MostBegun = 6;

    private readonly SceneCache<Texture, Texture2D> loaded = new(Raylib.UnloadTexture, SizeOf);
    /// <summary>The pictures of each <see cref="HalvedTexture"/>, by how often they are halved.</summary>
    private readonly SceneCache<string, Texture2D[]> halved = new(sizes => Array.ForEach(sizes, Raylib.UnloadTexture), sizes => sizes.Sum(SizeOf));
    private readonly SceneCache<Texture, Task<SKBitmap>> begun = new(GiveUp, _ => 1);
    /// <summary>For small pictures from files; see <see cref="FilledPart"/>.</summary>
    private readonly Dictionary<Texture, (Vector2 From, Vector2 To)> filled = [];
    private Texture2D? white, grey, black, clear;

    public uint White => (white ??= Upload(Dot(SKColors.White))).Id;
    public uint Grey => (grey ??= Upload(Dot(SKColors.Gray))).Id;
    public uint Black => (black ??= Upload(Dot(SKColors.Black))).Id;
    public uint Clear => (clear ??= Upload(Dot(SKColors.Transparent))).Id;

    /// <summary>A white texture for null.</summary>
    public uint Id(Texture? texture) => texture == null ? White : Get(texture).Id;

    public Texture2D Get(Texture texture)
    {
        if (texture is HalvedTexture size) return InAllSizes(size.Path)[size.Times];
        if (loaded.TryGet(texture, out Texture2D known)) return known;
        using SKBitmap bitmap = begun.Take(texture, out Task<SKBitmap>? painted) ? painted.GetAwaiter().GetResult() : Paint(content, texture);
        if (!filled.ContainsKey(texture) && texture.GetType() == typeof(Texture)) filled[texture] = FindFilled(bitmap);
        Texture2D uploaded = Upload(bitmap);
        // PERF: reading four adjacent pixels is the slowest part of drawing in software.
        if (texture is PixelTexture { IsGrain: true } && !Display.HasGraphicsCard)
            Rlgl.TextureParameters(uploaded.Id, Rlgl.TEXTURE_MIN_FILTER, Rlgl.TEXTURE_FILTER_MIP_NEAREST);
        // A graphics card does this well, so grass keeps its blades at low angles.
        if (texture is PixelTexture { IsGrain: true } && Display.HasGraphicsCard)
            Rlgl.TextureParameters(uploaded.Id, Rlgl.TEXTURE_FILTER_ANISOTROPIC, 8);
        return loaded.Add(texture, uploaded);
    }

    /// <summary>PERF: play would stutter if the picture were read again when the camera comes closer and needs another size.</summary>
    private Texture2D[] InAllSizes(string path)
    {
        if (halved.TryGet(path, out Texture2D[]? known)) return known;
        var sizes = new List<Texture2D>();
        SKBitmap picture = Read(content, path);
        for (; Math.Min(picture.Width, picture.Height) > 1; picture = Halve(picture))
            sizes.Add(Display.HasGraphicsCard ? Upload(picture) : UploadAlone(picture));
        picture.Dispose();
        return halved.Add(path, [.. sizes]);
    }

    /// <summary>The picture is empty outside this part. Its corners are at 0 and 1.</summary>
    public (Vector2 From, Vector2 To) FilledPart(Texture texture)
    {
        Get(texture);
        return filled.TryGetValue(texture, out (Vector2, Vector2) part) ? part : (Vector2.Zero, Vector2.One);
    }

    private static (Vector2 From, Vector2 To) FindFilled(SKBitmap picture)
    {
        const int Most = 256, Around = 6; // pixels; in smaller versions of a picture the margin is wider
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

    /// <summary>It can be drawn without delay. If not, it is now being painted in the background.</summary>
    public bool IsReady(Texture? texture)
    {
        if (texture == null || loaded.TryGet(texture, out _)) return true;
        if (!begun.TryGet(texture, out Task<SKBitmap>? painting)) begun.Add(texture, painting = Task.Run(() => Paint(content, texture)));
        if (!painting.IsCompleted || hasUploaded) return false;
        Get(texture);
        return hasUploaded = true;
    }

    /// <summary>PERF: one in each frame. A screen with several players would open with a jerk.</summary>
    private bool hasUploaded;

    private static void GiveUp(Task<SKBitmap> painting) =>
        painting.ContinueWith(static t => t.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);

    /// <summary>Including its smaller versions.</summary>
    public static long SizeOf(Texture2D texture) => texture.Width * texture.Height * 4L * 4 / 3;

    public long Bytes => loaded.Weight + halved.Weight;

    /// <param name="isMenu">Only the interface is visible.</param>
    public void NextFrame(bool isMenu)
    {
        loaded.NextFrame(isMenu ? MostInMenu : MostInScene);
        begun.NextFrame(MostBegun);
        hasUploaded = false;
    }

    public void NextScene()
    {
        loaded.NextScene();
        halved.NextScene();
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

    /// <summary>The colour format for the scene's shaders: not multiplied by alpha.</summary>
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

    /// <summary>Averages each channel separately, like a graphics card, because some pictures contain data instead of colours.</summary>
    private static unsafe SKBitmap Halve(SKBitmap whole)
    {
        var half = new SKBitmap(Plain(whole.Width / 2, whole.Height / 2));
        // PERF: read once, because the bitmap's properties are slower than the calculation.
        (int width, int height, int row, int halfRow) = (half.Width * 4, half.Height, whole.RowBytes, half.RowBytes);
        byte* from = (byte*)whole.GetPixels(), to = (byte*)half.GetPixels();
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                byte* a = from + 2 * y * row + (x & ~3) * 2 + (x & 3), b = a + row;
                to[y * halfRow + x] = (byte)((a[0] + a[4] + b[0] + b[4] + 2) / 4);
            }
        whole.Dispose();
        return half;
    }

    /// <summary>Without smaller versions, but filtered, otherwise it would flicker when the camera moves.</summary>
    private static unsafe Texture2D UploadAlone(SKBitmap bitmap)
    {
        Texture2D texture = Raylib.LoadTextureFromImage(new Image
        {
            Data = (void*)bitmap.GetPixels(), Width = bitmap.Width, Height = bitmap.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8,
        });
        Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
        return texture;
    }

    private static Texture2D Upload(SKBitmap bitmap)
    {
        Texture2D texture = UploadAlone(bitmap);
        Raylib.GenTextureMipmaps(ref texture);
        // PERF: in software, blending between two versions of each texture would take a sixth of the frame.
        Raylib.SetTextureFilter(texture, Display.HasGraphicsCard ? TextureFilter.Trilinear : TextureFilter.Bilinear);
        return texture;
    }

    /// <summary>Delays the switch to smaller versions of these textures by this share of a step. For software rendering.</summary>
    public static void Sharpen(ReadOnlySpan<uint> textures, float share)
    {
        const int BiasInPercent = 0x4000; // constant of Rlgl
        if (Display.HasGraphicsCard) return;
        foreach (uint texture in textures) Rlgl.TextureParameters(texture, BiasInPercent, (int)(share * -100));
    }
}
