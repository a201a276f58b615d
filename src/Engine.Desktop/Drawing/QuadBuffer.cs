using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>A frame's quads, collected here and sent to the graphics card at once.</summary>
/// <typeparam name="TCorner">The shader's input for each corner, in the graphics card's layout.</typeparam>
internal sealed unsafe class QuadBuffer<TCorner> where TCorner : unmanaged
{
    private const int MostQuads = 16383; // four corners each, with 16-bit indices

    private readonly TCorner[] corners = new TCorner[(MostQuads + 1) * 4]; // anything that doesn't fit goes into the last quad, which isn't drawn
    // Two buffers in turn, because the graphics card may still be reading the last frame's.
    private readonly (uint Array, uint Buffer)[] halves = new (uint, uint)[2];
    private int half;

    public int Count { get; private set; }

    /// <param name="fields">The fields of <typeparamref name="TCorner"/>, in order.</param>
    public QuadBuffer(params ReadOnlySpan<VertexField> fields)
    {
        var indices = new ushort[MostQuads * 6];
        ReadOnlySpan<int> triangles = [0, 1, 2, 0, 2, 3];
        for (int i = 0; i < indices.Length; i++) indices[i] = (ushort)(i / 6 * 4 + triangles[i % 6]);
        for (int i = 0; i < halves.Length; i++)
        {
            uint array = Rlgl.LoadVertexArray();
            Rlgl.EnableVertexArray(array);
            uint buffer = Rlgl.LoadVertexBuffer(null, MostQuads * 4 * sizeof(TCorner), true);
            VertexField.Describe(fields);
            fixed (ushort* data = indices) Rlgl.LoadVertexBufferElement(data, indices.Length * sizeof(ushort), false);
            Rlgl.DisableVertexArray();
            halves[i] = (array, buffer);
        }
    }

    public void Clear()
    {
        Count = 0;
        half ^= 1;
    }

    /// <summary>Keeps the first quads of the last frame.</summary>
    public void Repeat(int count) => Count = count;

    /// <summary>Returns space for the four corners of another quad, in order around it.</summary>
    public Span<TCorner> Add()
    {
        Span<TCorner> quad = corners.AsSpan(Count * 4, 4);
        if (Count < MostQuads) Count++;
        return quad;
    }

    /// <summary>The corners of a quad added in this frame.</summary>
    public ReadOnlySpan<TCorner> this[int quad] => corners.AsSpan(quad * 4, 4);

    public Span<TCorner> Change(int quad) => corners.AsSpan(quad * 4, 4);

    public void Send()
    {
        if (Count == 0) return;
        fixed (TCorner* data = corners) Rlgl.UpdateVertexBuffer(halves[half].Buffer, data, Count * 4 * sizeof(TCorner), 0);
    }

    public void Draw(int first, int count)
    {
        Rlgl.EnableVertexArray(halves[half].Array);
        Rlgl.DrawVertexArrayElements(first * 6, count * 6, null);
    }
}
