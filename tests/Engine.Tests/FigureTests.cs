using System.Numerics;
using Corvane.Engine.Content;
using Corvane.Engine.Graphics;

namespace Corvane.Engine.Tests;

public sealed class FigureTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory();

    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public void Parts_are_joined_level_by_level()
    {
        Save("body", corners: 5);
        Save("hair", corners: 3);
        FigureMesh[] figure = FigureMesh.Load(new ContentFolder(folder.FullName), "body+hair");

        Assert.Equal(FigureMesh.Levels, figure.Length);
        for (int level = 0; level < FigureMesh.Levels; level++)
        {
            Assert.Equal(8, figure[level].Vertices.Length);
            Assert.Equal([0, 1, 4, 5, 6, 7], figure[level].Indices);     // the hair's corners come after the body's
            Assert.Equal(new Vector3(level, 2, 0), figure[level].Vertices[7].Position);
        }
    }

    [Fact]
    public void A_damaged_file_is_named_as_such() =>
        Assert.Throws<InvalidDataException>(() => FigureMesh.Read(new MemoryStream([1, 2, 3, 4, 5, 6, 7, 8])));

    private void Save(string name, int corners)
    {
        Directory.CreateDirectory(Path.Combine(folder.FullName, "Figures"));
        using FileStream file = File.Create(Path.Combine(folder.FullName, "Figures", name + ".figure"));
        FigureMesh.Write(file, [.. Enumerable.Range(0, FigureMesh.Levels).Select(Level)]);

        FigureMesh Level(int level) => new(
            [.. Enumerable.Range(0, corners).Select(i => new FigureVertex { Position = new Vector3(level, i, 0) })], [0, 1, (ushort)(corners - 1)]);
    }
}
