namespace Corvane.Engine.Storage;

/// <summary>Files that are either the old ones or the new ones, whenever the power fails: never half of each.</summary>
public static class SafeFile
{
    /// <summary>A file has taken its place. For tests that stop the game between any two of them.</summary>
    public static event Action<string>? Written;

    public static void WriteAllText(string path, string text) => WriteAllBytes(path, System.Text.Encoding.UTF8.GetBytes(text));

    /// <param name="waits">Until the disk has it. Otherwise a power failure may cost the file, but not the end of the game.</param>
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

    /// <summary>A second copy of what is safe already: the save counts, whatever becomes of it.</summary>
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

    /// <summary>Null when there is none. A file that somebody else holds for a moment is waited for.</summary>
    /// <exception cref="IOException">It is there but cannot be opened: it may be whole, so nothing may be written over it.</exception>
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
#pragma warning disable RS0030 // only while something is loaded, and hardly ever
                Thread.Sleep(PauseMs);
#pragma warning restore RS0030
            }
        }
    }

    /// <summary>Keeps a file beside its place, where nothing reads it and nothing writes over it. False when it cannot be moved.</summary>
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
