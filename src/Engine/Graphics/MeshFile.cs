using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Engine.Content;

namespace Corvane.Engine.Graphics;

/// <summary>Stiff meshes with coloured corners, made by the content build.</summary>
public static class MeshFile
{
    /// <summary>"Trophies/copa" for "Trophies/copa.mesh".</summary>
    public static Mesh Load(ContentFolder content, string path) => content.Read(path + ".mesh", Read);

    private static Mesh Read(Stream stream)
    {
        using var file = new BinaryReader(stream);
        int corners = file.ReadInt32(), indices = file.ReadInt32();
        return new Mesh
        {
            Positions = Read<Vector3>(corners), Normals = Read<Vector3>(corners),
            Colours = Read<Colour>(corners), Indices = Read<int>(indices),
        };

        T[] Read<T>(int count) where T : unmanaged
        {
            var items = new T[count];
            file.BaseStream.ReadExactly(MemoryMarshal.AsBytes(items.AsSpan()));
            return items;
        }
    }

    public static void Write(Stream stream, Mesh mesh)
    {
        using var file = new BinaryWriter(stream);
        file.Write(mesh.Positions.Length);
        file.Write(mesh.Indices.Length);
        file.Write(MemoryMarshal.AsBytes(mesh.Positions.AsSpan()));
        file.Write(MemoryMarshal.AsBytes(mesh.Normals.AsSpan()));
        file.Write(MemoryMarshal.AsBytes(mesh.Colours.AsSpan()));
        file.Write(MemoryMarshal.AsBytes(mesh.Indices.AsSpan()));
    }
}
