using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using Corvane.Engine.Desktop.Drawing;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Software;

/// <summary>
/// The stands and other distant objects, painted at half the size below the sharp picture, so that they look slightly out of focus.
/// </summary>
/// <remarks>PERF: without a graphics card, a full stand takes a fifth of the frame. This is four times as fast.</remarks>
internal sealed unsafe class Backdrop
{
    private const int Coarse = 2, Together = 8;
    /// <summary>Radius of the strongest blur, as a share of the picture's height.</summary>
    private const float Farthest = 1 / 120f;

    private RenderTexture2D picture;
    private readonly DepthLayers layers = new();
    /// <summary>From the lowest row up. Transparent where something behind it is visible.</summary>
    private uint[] pixels = [], painted = [];
    /// <summary>One of its rows mixed with the next one, with some extra pixels on both sides.</summary>
    private uint[] row = [];

    /// <summary>PERF: it is empty below this row, which is most of it.</summary>
    private int lowest;

    private int Width => picture.Texture.Width;
    private int Height => picture.Texture.Height;

    /// <summary>Everything drawn until it is closed becomes part of it.</summary>
    public void Open(Vector2 window)
    {
        (int width, int height) = ((int)(window.X + 1) / Coarse, (int)(window.Y + 1) / Coarse);
        if (Width != width || Height != height)
        {
            if (picture.Id != 0) Raylib.UnloadRenderTexture(picture);
            picture = Raylib.LoadRenderTexture(width, height);
            ProcessorGl.StoreLikeWindow(picture.Texture.Id, width, height);
            (pixels, painted, row) = (new uint[width * height], new uint[width * height], new uint[width + 2 * Together]);
        }
        Raylib.BeginTextureMode(picture);
        Rlgl.ClearColor(0, 0, 0, 0);
        ProcessorGl.ClearColours();
        layers.Begin(window);
        Rlgl.EnableDepthTest();
        Rlgl.DisableColorBlend();
        Rlgl.EnableBackfaceCulling();
        Rlgl.SetCullFace(SceneRenderer.FrontFace);
    }

    /// <param name="from">Nothing of it is visible below this height of the window; -1 is the lower edge.</param>
    /// <param name="blur">From 0 to 1.</param>
    public void Close(float from, float blur)
    {
        lowest = Math.Clamp((int)((from + 1) / 2 * Height) - 1, 0, Height);
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        ProcessorGl.Read(painted.AsSpan(lowest * Width), 0, lowest, Width, Height - lowest);
        if (blur == 0) Sharpen();
        else Blur((int)MathF.Ceiling(blur * Farthest * Height));
        Rlgl.SetCullFace(SceneRenderer.BackFace);
        Rlgl.EnableColorBlend();
        Rlgl.DisableDepthTest();
        DepthLayers.End();
        Raylib.EndTextureMode();
    }

    /// <summary>Increases contrast, so that faces and shirts stay recognisable at twice the size. The outline stays as it is.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Sharpen()
    {
        int width = Width, last = painted.Length - width - Together;
        Vector256<byte> half = Vector256.Create((byte)0x7F); // two bytes are halved at once, so this removes the bit from the neighbour
        Vector256<uint> full = Vector256.Create(0xFF00_0000);
        fixed (uint* from = painted, to = pixels)
        {
            int i = lowest * width, second = i + width + 1;
            for (; i < second && i < painted.Length; i++) to[i] = from[i];
            for (; i <= last; i += Together)
            {
                Vector256<uint> here = Vector256.Load(from + i);
                if (here != default)
                {
                    Vector256<uint> left = Vector256.Load(from + i - 1), right = Vector256.Load(from + i + 1);
                    Vector256<uint> above = Vector256.Load(from + i + width), below = Vector256.Load(from + i - width);
                    Vector256<byte> around = Avx2.Average(Avx2.Average(left.AsByte(), right.AsByte()), Avx2.Average(above.AsByte(), below.AsByte()));
                    Vector256<byte> more = (Avx2.SubtractSaturate(here.AsByte(), around).AsUInt16() >>> 1).AsByte() & half;
                    Vector256<byte> less = (Avx2.SubtractSaturate(around, here.AsByte()).AsUInt16() >>> 1).AsByte() & half;
                    Vector256<uint> sharp = Avx2.SubtractSaturate(Avx2.AddSaturate(here.AsByte(), more), less).AsUInt32();
                    Vector256<uint> isInside = Vector256.Equals(left & right & above & below & here & full, full);
                    here = Vector256.ConditionalSelect(isInside, sharp, here);
                }
                here.Store(to + i);
            }
            for (; i < painted.Length; i++) to[i] = from[i];
        }
    }

    /// <summary>First along the rows, then across them, each time with a larger distance.</summary>
    private void Blur(int times)
    {
        for (int away = 1; away <= times; away++)
        {
            MixNeighbours(painted, pixels, away);
            MixNeighbours(pixels, painted, away * Width);
        }
        (painted, pixels) = (pixels, painted);
    }

    /// <summary>Half of each pixel plus a quarter of two others. Pixels at the ends stay unchanged.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void MixNeighbours(uint[] points, uint[] mixed, int away)
    {
        int first = Math.Min(lowest * Width + away, points.Length), last = points.Length - away - Together;
        points.AsSpan(lowest * Width, first - lowest * Width).CopyTo(mixed.AsSpan(lowest * Width));
        fixed (uint* from = points, to = mixed)
        {
            int i = first;
            for (; i <= last; i += Together)
            {
                Vector256<byte> others = Avx2.Average(Vector256.Load(from + i - away).AsByte(), Vector256.Load(from + i + away).AsByte());
                Avx2.Average(Vector256.Load(from + i).AsByte(), others).AsUInt32().Store(to + i);
            }
            for (; i < points.Length; i++) to[i] = from[i];
        }
    }

    /// <summary>Draws it over a row of the window.</summary>
    /// <param name="y">From the top.</param>
    /// <param name="columns">The window's columns in <paramref name="to"/>.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Lay(Span<uint> to, int y, (int From, int To) columns)
    {
        // Each pixel of the window is a quarter of a pixel away from the centre of one here.
        int own = Math.Min(y / Coarse, Height - 1), next = Math.Clamp(own + (y % Coarse == 0 ? -1 : 1), 0, Height - 1);
        if (Height - 1 - own <= lowest && lowest > 0) return;
        int width = Width;
        fixed (uint* all = pixels, mixed = row)
        {
            uint* near = all + (Height - 1 - own) * width, far = all + (Height - 1 - next) * width, middle = mixed + Together;
            Vector256<uint> any = default;
            int x = 0;
            for (; x + Together <= width; x += Together)
            {
                Vector256<uint> both = Mostly(Vector256.Load(near + x), Vector256.Load(far + x));
                any |= both;
                both.Store(middle + x);
            }
            for (; x < width; x++)
            {
                middle[x] = Mostly(Vector256.CreateScalar(near[x]), Vector256.CreateScalar(far[x])).ToScalar();
                any |= Vector256.CreateScalar(middle[x]);
            }
            if (any == default) return;
            (middle[-1], middle[width]) = (middle[0], middle[width - 1]);
            for (int i = columns.From / Coarse; i * Coarse < columns.To; i += Together)
            {
                Vector256<uint> here = Vector256.Load(middle + i);
                if (here == default && middle[i - 1] == 0 && middle[i + Together] == 0) continue;
                Vector256<uint> left = Mostly(here, Vector256.Load(middle + i - 1)), right = Mostly(here, Vector256.Load(middle + i + 1));
                Vector256<uint> low = Avx2.UnpackLow(left, right), high = Avx2.UnpackHigh(left, right);
                Put(Avx2.Permute2x128(low, high, 0x20), to, i * Coarse - columns.From);
                Put(Avx2.Permute2x128(low, high, 0x31), to, i * Coarse + Together - columns.From);
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static void Put(Vector256<uint> eight, Span<uint> row, int at)
    {
        if ((uint)at > (uint)(row.Length - Together))
        {
            PutPart(eight, row, at);
            return;
        }
        ref uint first = ref Unsafe.Add(ref MemoryMarshal.GetReference(row), at);
        Over(eight, Vector256.LoadUnsafe(ref first)).StoreUnsafe(ref first);
    }

    /// <param name="at">Position in the row. Some pixels are outside.</param>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void PutPart(Vector256<uint> eight, Span<uint> row, int at)
    {
        Span<uint> some = stackalloc uint[Together];
        int first = Math.Max(0, -at), count = Math.Min(Together, row.Length - at) - first;
        if (count <= 0) return;
        Span<uint> inside = row.Slice(at + first, count);
        inside.CopyTo(some[first..]);
        Over(eight, Vector256.Create(some)).CopyTo(some);
        some.Slice(first, count).CopyTo(inside);
    }

    /// <summary>Three quarters of the first and a quarter of the second.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector256<uint> Mostly(Vector256<uint> one, Vector256<uint> other) =>
        Avx2.Average(one.AsByte(), Avx2.Average(one.AsByte(), other.AsByte())).AsUInt32();

    /// <summary>Its colours are already multiplied by its alpha.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector256<uint> Over(Vector256<uint> picture, Vector256<uint> under)
    {
        const uint Full = 0xFF00_0000;
        Vector256<uint> alpha = picture & Vector256.Create(Full);
        if (alpha == Vector256.Create(Full)) return picture;
        Vector256<byte> free = Avx2.Shuffle(Vector256.Create(byte.MaxValue) - picture.AsByte(),
            Vector256.Create(Vector128.Create((byte)3, 3, 3, 3, 7, 7, 7, 7, 11, 11, 11, 11, 15, 15, 15, 15)));
        Vector256<ushort> low = Avx2.MultiplyHigh(Avx2.UnpackLow(default, under.AsByte()).AsUInt16(), Avx2.UnpackLow(free, free).AsUInt16()) >>> 8;
        Vector256<ushort> high = Avx2.MultiplyHigh(Avx2.UnpackHigh(default, under.AsByte()).AsUInt16(), Avx2.UnpackHigh(free, free).AsUInt16()) >>> 8;
        return Avx2.AddSaturate(picture.AsByte(), Avx2.PackUnsignedSaturate(low.AsInt16(), high.AsInt16())).AsUInt32();
    }
}
