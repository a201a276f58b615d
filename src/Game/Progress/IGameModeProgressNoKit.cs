using System.Text.Json;
using Corvane.Engine.Scenes;
using Corvane.Engine.Storage;

namespace Corvane.Dravolin.Progress;

/// <summary>
/// Base of everything the player has achieved. Its record lives in two files written in turn, so that the save before the
/// last one is always whole; a preference names the newer one.
/// </summary>
public abstract class IGameModeProgressNoKit
{
    private bool loaded;
    private ProgressManager? manager;

    /// <summary>A save has begun and not yet succeeded.</summary>
    public bool IsDirty { get; private set; }

    public virtual Core.LoadResponse LastLoadResponse { get; private set; }
    public virtual bool HasLoadError => LastLoadResponse is not (Core.LoadResponse.None or Core.LoadResponse.OK or Core.LoadResponse.FileDoesNotExist);

    /// <summary>Name of the files, without folder and ending.</summary>
    protected abstract string SaveFileName { get; }
    /// <summary>The preference that names the newer file.</summary>
    protected abstract string ProgressIndexKey { get; }

    protected ProgressManager? Manager => manager;
    public virtual void SetProgressManager(ProgressManager m) => manager = m;

    /// <summary>Format of the record that was read, and of those written now.</summary>
    public virtual int Version => 0;
    public virtual int CurrentVersion => 0;
    public virtual bool WasUpdated => false;

    /// <summary>A fresh start. Modes that begin with the choice of a team stay empty until then.</summary>
    public virtual void Create() { }

    // ---------------------------------------------------------------- files

    protected virtual string SaveFile(int index) => string.Format(Core.ProgressSaveNameFormat,
        index <= 0 ? SaveFileName : string.Format(Core.ProgressSaveBackupFormat, SaveFileName, index));

    protected virtual int CurrentIndex
    {
        get
        {
            PreferenceStore preferences = World.Current.Preferences;
            if (preferences.HasKey(ProgressIndexKey)) return Math.Clamp(preferences.GetInt(ProgressIndexKey), 0, Core.ProgressSaveMaxBackupCount);
            // The preferences are new or were lost: the file written last.
            return File.GetLastWriteTimeUtc(SaveFile(1)) > File.GetLastWriteTimeUtc(SaveFile(0)) ? 1 : 0;
        }
    }

    private int OtherIndex(int index) => index >= Core.ProgressSaveMaxBackupCount ? 0 : index + 1;

    private void SetIndex(int index)
    {
        World.Current.Preferences.SetInt(ProgressIndexKey, index);
        World.Current.Preferences.Flush();
    }

    // ---------------------------------------------------------------- saving

    public virtual bool SaveProgress() => true;

    protected virtual bool SaveProgress(object what)
    {
        int next = OtherIndex(CurrentIndex);
        IsDirty = true;
        if (!Core.Save(SaveFile(next), what)) return false;
        SetIndex(next);
        IsDirty = false;
        return true;
    }

    // ---------------------------------------------------------------- loading

    public virtual bool LoadProgress(bool force) => false;

    /// <summary>The newer file, or the other one when it is damaged. Damaged files are set aside.</summary>
    protected virtual bool LoadProgress<T>(ref T? save, bool force = false) where T : class
    {
        LastLoadResponse = Core.LoadResponse.OK;
        if (loaded && !force) return true;
        loaded = false;
        int current = CurrentIndex;
        T? record = Read<T>(current);
        if (record == null && LastLoadResponse != Core.LoadResponse.OK)
        {
            int other = OtherIndex(current);
            record = Read<T>(other);
            if (record != null) SetIndex(other);
        }
        if (record == null) return false;
        save = record;
        loaded = true;
        OnSaveFileLoadSuccess();
        return true;
    }

    private T? Read<T>(int index) where T : class
    {
        string file = SaveFile(index);
        LastLoadResponse = Core.LoadWithResponse(file, out string? json);
        if (LastLoadResponse == Core.LoadResponse.OK)
        {
            try
            {
                if (JsonSerializer.Deserialize<T>(json!, Core.SaveFormat) is { } record) return record;
            }
            catch (JsonException) { }
            catch (NotSupportedException) { }
            LastLoadResponse = Core.LoadResponse.ExSerialization;
        }
        // A file that cannot be opened may be whole: it stays. One that makes no sense makes room for a new one.
        if (LastLoadResponse is Core.LoadResponse.FileDoesNotExist or Core.LoadResponse.ExIO or Core.LoadResponse.ExUnauthorizedAccess
            or Core.LoadResponse.ExDirectoryNotFound or Core.LoadResponse.ExOutOfMemory) return null;
        Console.Error.WriteLine($"{Path.GetFileName(file)} is damaged ({LastLoadResponse}) and was set aside");
        SafeFile.SetAside(file);
        LastLoadResponse = Core.LoadResponse.FileDoesNotExist;
        return null;
    }

    /// <summary>A fresh record stands in memory: it counts as read.</summary>
    protected void MarkLoaded() => loaded = true;

    protected virtual void OnSaveFileLoadSuccess() { }
}

/// <summary>Progress of a mode in which the player chooses a kit.</summary>
public abstract class IGameModeProgress : IGameModeProgressNoKit
{
    public virtual void SetCurrentKit(KitType type, int kitId, bool doSave) { }
    public virtual void GetCurrentKit(out KitType type, out int kitId) => (type, kitId) = (KitType.Home, 0);
}
