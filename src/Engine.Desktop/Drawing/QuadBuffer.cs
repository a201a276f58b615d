using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>All flat things of a frame (sprites, lines, particles), built here and sent to the graphics card in one piece.</summary>
internal sealed unsafe class QuadBuffer
{
    [StructLayout(LayoutKind.Sequential)]
    private struct Corner
    {
        public Vector3 Position;
        public Vector2 Texture;
        public uint Colour;
    }

    private const int MostQuads = 16383; // four corners each, counted in 16 bits
    private const int Float = 0x1406, Byte = 0x1401;

    private readonly Corner[] corners = new Corner[MostQuads * 4];
    // Two by turns: the card may still be reading the one of the last frame.
    private readonly (uint Array, uint Buffer)[] halves = new (uint, uint)[2];
    private int frame;

    public int Count { get; private set; }

    public QuadBuffer()
    {
        var indices = new ushort[MostQuads * 6];
        for (int q = 0; q < MostQuads; q++)
            for (int k = 0; k < 6; k++) indices[q * 6 + k] = (ushort)(q * 4 + (k < 3 ? k : k == 3 ? 0 : k - 2));
        for (int i = 0; i < halves.Length; i++)
        {
            uint array = Rlgl.LoadVertexArray();
            Rlgl.EnableVertexArray(array);
            uint buffer = Rlgl.LoadVertexBuffer(null, corners.Length * sizeof(Corner), true);
            Attribute(0, 3, Float, false, 0);
            Attribute(2, 2, Float, false, 12);
            Attribute(3, 4, Byte, true, 20);
            fixed (ushort* data = indices) Rlgl.LoadVertexBufferElement(data, indices.Length * sizeof(ushort), false);
            Rlgl.DisableVertexArray();
            halves[i] = (array, buffer);
        }

        static void Attribute(uint index, int count, int type, bool normalised, int offset)
        {
            Rlgl.SetVertexAttribute(index, count, type, normalised, sizeof(Corner), offset);
            Rlgl.EnableVertexAttribute(index);
        }
    }

    public void Clear()
    {
        Count = 0;
        frame ^= 1;
    }

    /// <summary>Corners run round the quad, the first with the upper left of the texture part (u0, v0).</summary>
    public void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 d, uint colourAB, uint colourCD, Vector2 from, Vector2 to)
    {
        if (Count >= MostQuads) return;
        Span<Corner> q = corners.AsSpan(Count++ * 4, 4);
        q[0] = new Corner { Position = a, Texture = from, Colour = colourAB };
        q[1] = new Corner { Position = b, Texture = new Vector2(to.X, from.Y), Colour = colourAB };
        q[2] = new Corner { Position = c, Texture = to, Colour = colourCD };
        q[3] = new Corner { Position = d, Texture = new Vector2(from.X, to.Y), Colour = colourCD };
    }

    public void Send()
    {
        if (Count == 0) return;
        fixed (Corner* data = corners) Rlgl.UpdateVertexBuffer(halves[frame].Buffer, data, Count * 4 * sizeof(Corner), 0);
    }

    public void Draw(int first, int count)
    {
        Rlgl.EnableVertexArray(halves[frame].Array);
        Rlgl.DrawVertexArrayElements(first * 6, count * 6, null);
    }
}
