namespace Corvane.Engine.Storage;

public enum Reading
{
    Sound, Nothing,
    /// <summary>It can't be opened now.</summary>
    Locked,
    /// <summary>It was written by a later release.</summary>
    Newer,
}

/// <summary>
/// A record in two files that are written in turn, so that the previous save is always intact. The first save goes to both. The preferences say which
/// file is valid. If they are lost, the number inside the files decides.
/// </summary>
/// <param name="indexKey">The preference that names the valid file.</param>
/// <param name="path">Path of file 0 and file 1.</param>
/// <param name="toBytes">Converts the current record to bytes.</param>
public sealed class TwinFile(PreferenceStore preferences, string indexKey, Func<int, string> path, Func<long, byte[]> toBytes)
{
    /// <summary>The valid content of a file.</summary>
    /// <param name="Take">Replaces the record with this content.</param>
    public sealed record Content(long Number, Action Take)
    {
        /// <summary>An intact file that only a later release can read.</summary>
        public static readonly Content Newer = new(0, static () => { });
    }

    private long number;
    private string? newer;

    internal string IndexKey => indexKey;

    /// <summary>Changed but not being saved yet, or the disk has refused it.</summary>
    public bool IsDirty { get; internal set; }

    /// <summary>Some files couldn't be opened, or were written by a later release. They are never overwritten.</summary>
    public bool IsLocked { get; private set; }

    /// <summary>All files were damaged, so their content is lost.</summary>
    public bool IsLost { get; private set; }

    // ---------------------------------------------------------------- reading

    /// <summary>Loads the newest intact file. Waits briefly for a locked one, which never counts as missing.</summary>
    /// <param name="parse">Returns null for a damaged file, which is then set aside.</param>
    public Reading Load(Func<byte[], Content?> parse)
    {
        (IsLocked, IsLost, newer) = (false, false, null);
        int named = preferences.GetInt(indexKey, -1), at = 0;
        if (!preferences.HasKey(indexKey) && !preferences.WereLost) return Reading.Nothing; // a first save that was never finished does not count
        Content? best = null;
        foreach (int slot in named > 0 ? (ReadOnlySpan<int>)[1, 0] : [0, 1])
        {
            Content? found = Read(slot, parse);
            if (IsLocked) return newer == null ? Reading.Locked : Reading.Newer;
            if (found != null && (best == null || found.Number > best.Number)) (best, at) = (found, slot);
            if (best != null && named >= 0) break;
        }
        if (best == null) return Reading.Nothing;
        IsLost = false;
        preferences.SetInt(indexKey, at);
        number = best.Number;
        best.Take();
        IsDirty = false;
        return Reading.Sound;
    }

    private Content? Read(int slot, Func<byte[], Content?> parse)
    {
        string file = path(slot);
        try
        {
            if (preferences.ReadFile(file) is not { } bytes) return null;
            Content? content = parse(bytes);
            if (content == Content.Newer) (IsLocked, newer) = (true, file);
            if (content != null) return content;
        }
        catch (IOException e)
        {
            Console.Error.WriteLine(e.Message);
            IsLocked = true;
            return null;
        }
        SafeFile.SetAside(file);
        IsLost = true; // unless the other one is intact
        return null;
    }

    /// <summary>Renames the files of a later release, so that this one can start again. False if that fails.</summary>
    public bool SetNewerAside() => newer != null && SafeFile.SetAside(newer, "newer");

    // ---------------------------------------------------------------- writing

    /// <summary>The file that isn't valid now, its new content, and the file that is valid until then.</summary>
    internal (int Slot, string Path, byte[] Bytes, string Twin) Freeze()
    {
        int slot = preferences.GetInt(indexKey) > 0 ? 0 : 1;
        return (slot, path(slot), toBytes(++number), path(1 - slot));
    }
}
