using System.Security.Cryptography;

namespace Corvane.Engine.Storage;

/// <summary>
/// The last save in a single file. Nothing waits for the disk, because the system keeps written data however the game ends. Only a power failure can
/// lose it, and then the files of the previous save are intact.
/// </summary>
internal sealed class Journal(string folder)
{
    private readonly string path = Path.Combine(folder, "journal");

    /// <param name="number">Number of the save. It always increases.</param>
    public void Keep(int number, IEnumerable<(string Path, byte[] Bytes)> files)
    {
        using var content = new MemoryStream();
        using (var writer = new BinaryWriter(content))
        {
            writer.Write(new byte[SHA256.HashSizeInBytes]);
            writer.Write(number);
            foreach ((string file, byte[] bytes) in files)
            {
                writer.Write(Path.GetFileName(file));
                writer.Write(bytes.Length);
                writer.Write(bytes);
            }
        }
        byte[] all = content.ToArray();
        SHA256.HashData(all.AsSpan(SHA256.HashSizeInBytes), all);
        try
        {
            SafeFile.WriteAllBytes(path, all, waits: false);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The files themselves are written next, and report errors of the disk.
        }
    }

    /// <summary>The last save, in the order in which its files are written. Empty if they are already up to date.</summary>
    /// <param name="reached">Number of the save that the files contain.</param>
    public List<(string Path, byte[] Bytes)> Read(int reached)
    {
        if (SafeFile.ReadAllBytes(path) is not { Length: > SHA256.HashSizeInBytes } all) return [];
        ReadOnlySpan<byte> content = all.AsSpan(SHA256.HashSizeInBytes);
        if (!all.AsSpan().StartsWith(SHA256.HashData(content))) return [];
        var stream = new MemoryStream(all, SHA256.HashSizeInBytes, content.Length);
        using var reader = new BinaryReader(stream);
        if (reader.ReadInt32() <= reached) return [];
        List<(string, byte[])> files = [(path, all)]; // first, the journal itself must survive a power failure
        while (stream.Position < stream.Length)
            files.Add((Path.Combine(folder, Path.GetFileName(reader.ReadString())), reader.ReadBytes(reader.ReadInt32())));
        return files;
    }

    public void Remove()
    {
        try
        {
            File.Delete(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Its number tells the next start that it is outdated.
        }
    }
}
