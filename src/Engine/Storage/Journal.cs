using System.Security.Cryptography;

namespace Corvane.Engine.Storage;

/// <summary>
/// The last save in one file that nobody waits for: what the system was given stays, however the game ends. Only a power failure may
/// cost it; then the files of the save before are whole.
/// </summary>
internal sealed class Journal(string folder)
{
    private readonly string path = Path.Combine(folder, "journal");

    /// <param name="number">Of the save; it grows.</param>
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
            // The files themselves come next, and they tell when the disk refuses them.
        }
    }

    /// <summary>The last save, in the order in which its files are written; nothing when they have reached it.</summary>
    /// <param name="reached">The number of the save that they hold.</param>
    public List<(string Path, byte[] Bytes)> Read(int reached)
    {
        if (SafeFile.ReadAllBytes(path) is not { Length: > SHA256.HashSizeInBytes } all) return [];
        ReadOnlySpan<byte> content = all.AsSpan(SHA256.HashSizeInBytes);
        if (!all.AsSpan().StartsWith(SHA256.HashData(content))) return [];
        var stream = new MemoryStream(all, SHA256.HashSizeInBytes, content.Length);
        using var reader = new BinaryReader(stream);
        if (reader.ReadInt32() <= reached) return [];
        List<(string, byte[])> files = [(path, all)]; // first of all it has to outlive a power failure, too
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
            // By its number the next start sees that it is old.
        }
    }
}
