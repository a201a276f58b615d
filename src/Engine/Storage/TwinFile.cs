namespace Corvane.Engine.Storage;

public enum Reading
{
    Sound, Nothing,
    /// <summary>It cannot be opened now.</summary>
    Locked,
    /// <summary>A later release has written it.</summary>
    Newer,
}

/// <summary>
/// A record kept in two files written in turn: the save before the last one is always whole. The very first goes to both. Which file
/// counts stands among the preferences; should they be lost, the running number inside the files tells.
/// </summary>
/// <param name="indexKey">The preference that names the file that counts.</param>
/// <param name="path">Of file 0 and file 1.</param>
/// <param name="toBytes">The record as it stands now.</param>
public sealed class TwinFile(PreferenceStore preferences, string indexKey, Func<int, string> path, Func<long, byte[]> toBytes)
{
    /// <summary>A file that makes sense.</summary>
    /// <param name="Take">Makes it the record.</param>
    public sealed record Content(long Number, Action Take)
    {
        /// <summary>Whole, but only a later release knows what it means.</summary>
        public static readonly Content Newer = new(0, static () => { });
    }

    private long number;
    private string? newer;

    internal string IndexKey => indexKey;

    /// <summary>Changed and not yet on its way to the disk, or the disk has refused it.</summary>
    public bool IsDirty { get; internal set; }

    /// <summary>There are files that could not be opened, or only by a later release. Nothing is written over them.</summary>
    public bool IsLocked { get; private set; }

    /// <summary>There were files, and none of them made sense: what they held is gone.</summary>
    public bool IsLost { get; private set; }

    // ---------------------------------------------------------------- reading

    /// <summary>Gives the newest whole file. One that is only locked is waited for a little, and never taken for a missing one.</summary>
    /// <param name="parse">Null for a file that makes no sense: it is set aside.</param>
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
        IsLost = true; // unless the other one is whole
        return null;
    }

    /// <summary>Moves what a later release has written out of the way, unharmed: this one may begin anew. False when it cannot be moved.</summary>
    public bool SetNewerAside() => newer != null && SafeFile.SetAside(newer, "newer");

    // ---------------------------------------------------------------- writing

    /// <summary>The file that does not count, what belongs into it, and the file that counts until then.</summary>
    internal (int Slot, string Path, byte[] Bytes, string Twin) Freeze()
    {
        int slot = preferences.GetInt(indexKey) > 0 ? 0 : 1;
        return (slot, path(slot), toBytes(++number), path(1 - slot));
    }
}
