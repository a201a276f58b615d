namespace Corvane.Engine.Storage;

/// <summary>Writes files so that after a power failure they are either old or new, never a mixture.</summary>
public static class SafeFile
{
    /// <summary>A file has been written. For tests that stop the game between two files.</summary>
    public static event Action<string>? Written;

    public static void WriteAllText(string path, string text) => WriteAllBytes(path, System.Text.Encoding.UTF8.GetBytes(text));

    /// <param name="waits">Waits until the disk has stored it. Otherwise a power failure may lose the file, but the end of the game can't.</param>
    public static void WriteAllBytes(string path, ReadOnlySpan<byte> bytes, bool waits = true)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        string fresh = path + ".new";
        using (var file = new FileStream(fresh, FileMode.Create, FileAccess.Write, FileShare.None))
        {
            file.Write(bytes);
            file.Flush(flushToDisk: waits);
        }
        File.Move(fresh, path, overwrite: true);
        Written?.Invoke(path);
    }

    /// <summary>Writes a second copy of data that is already safe. If this fails, the save still counts.</summary>
    internal static void WriteTwin(string path, ReadOnlySpan<byte> bytes)
    {
        try
        {
            WriteAllBytes(path, bytes);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"{Path.GetFileName(path)} cannot be written: {e.Message}");
        }
    }

    /// <summary>Null if there is no file. Waits for a moment if another program is using it.</summary>
    /// <exception cref="IOException">The file exists but can't be opened. It may be intact, so it must not be overwritten.</exception>
    public static byte[]? ReadAllBytes(string path)
    {
        const int Attempts = 8, PauseMs = 25;
        for (int attempt = 1; ; attempt++)
        {
            try { return File.ReadAllBytes(path); }
            catch (Exception e) when (e is FileNotFoundException or DirectoryNotFoundException) { return null; }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                if (attempt >= Attempts) throw new IOException($"{path} cannot be opened: {e.Message}", e);
#pragma warning disable RS0030 // only during loading, and hardly ever
                Thread.Sleep(PauseMs);
#pragma warning restore RS0030
            }
        }
    }

    /// <summary>Renames a file so that it is neither read nor overwritten. False if that fails.</summary>
    /// <param name="why">One word: the file is damaged, or newer than this release.</param>
    public static bool SetAside(string path, string why = "damaged")
    {
        for (int i = 1; i <= 100; i++)
        {
            string aside = $"{path}.{why}{i}";
            if (File.Exists(aside)) continue;
            try
            {
                File.Move(path, aside);
                Console.Error.WriteLine($"{Path.GetFileName(path)} is {why} and was set aside");
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Console.Error.WriteLine($"{Path.GetFileName(path)} is {why} and cannot be set aside: {e.Message}");
                return false;
            }
        }
        return false;
    }
}
