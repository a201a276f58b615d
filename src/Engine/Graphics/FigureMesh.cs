using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Engine.Animation;
using Corvane.Engine.Content;

namespace Corvane.Engine.Graphics;

/// <summary>
/// 44 bytes, uploaded as they are. The bytes of <see cref="Surface"/>, lowest first: 255 for skin instead of cloth, 255 for hair, 255 for the boots'
/// colour, and the amount of ambient light.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public struct FigureVertex
{
    public Vector3 Position, Normal;
    public Vector2 Texture;
    public uint Surface, Bones, Weights;
}

/// <summary>One level of detail of a skinned body, in the space of the <see cref="Skeleton"/>.</summary>
public sealed record FigureMesh(FigureVertex[] Vertices, ushort[] Indices)
{
    /// <summary>From close-ups (0) to the far side of the pitch.</summary>
    public const int Levels = 6;

    private static ReadOnlySpan<byte> Magic => "FIG1"u8;

    public int Triangles => Indices.Length / 3;

    /// <summary>Reads parts such as "outfield+round+quiff" from Figures/*.figure and joins them, level by level.</summary>
    public static FigureMesh[] Load(ContentFolder content, string parts)
    {
        string[] names = parts.Split('+', StringSplitOptions.RemoveEmptyEntries);
        FigureMesh[][] read = [.. names.Select(part => content.Read($"Figures/{part}.figure", Read))];
        return [.. Enumerable.Range(0, Levels).Select(level => Join([.. read.Select(part => part[level])]))];
    }

    public static FigureMesh[] Read(Stream file)
    {
        using var reader = new BinaryReader(file);
        if (!reader.ReadBytes(4).AsSpan().SequenceEqual(Magic)) throw new InvalidDataException("This is not a figure.");
        var levels = new FigureMesh[Levels];
        for (int i = 0; i < Levels; i++)
        {
            levels[i] = new FigureMesh(new FigureVertex[reader.ReadInt32()], new ushort[reader.ReadInt32()]);
            file.ReadExactly(MemoryMarshal.AsBytes(levels[i].Vertices.AsSpan()));
            file.ReadExactly(MemoryMarshal.AsBytes(levels[i].Indices.AsSpan()));
        }
        return levels;
    }

    public static void Write(Stream file, FigureMesh[] levels)
    {
        using var writer = new BinaryWriter(file);
        writer.Write(Magic);
        foreach (FigureMesh level in levels)
        {
            writer.Write(level.Vertices.Length);
            writer.Write(level.Indices.Length);
            writer.Write(MemoryMarshal.AsBytes(level.Vertices.AsSpan()));
            writer.Write(MemoryMarshal.AsBytes(level.Indices.AsSpan()));
        }
    }

    public static FigureMesh Join(FigureMesh[] parts)
    {
        var vertices = new List<FigureVertex>();
        var indices = new List<ushort>();
        foreach (FigureMesh part in parts)
        {
            int first = vertices.Count;
            vertices.AddRange(part.Vertices);
            foreach (ushort i in part.Indices) indices.Add(checked((ushort)(first + i)));
        }
        return new FigureMesh([.. vertices], [.. indices]);
    }
}
