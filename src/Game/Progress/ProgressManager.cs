using Corvane.Engine.Storage;

namespace Corvane.Dravolin.Progress;

/// <summary>Holds the one progress object of each kind.</summary>
public sealed class ProgressManager
{
    private static readonly OnePerWorld<ProgressManager> One = new(static () => new ProgressManager());

    private readonly Dictionary<Type, IGameModeProgressNoKit> progressMap = [];

    private ProgressManager() { }

    public static ProgressManager Instance => One.Value;

    private static Vault Vault => World.Current.Vault;

    /// <summary>Loads the progress on first use, or creates it if nothing was saved. If loading failed, tries again on each call.</summary>
    public T Get<T>() where T : IGameModeProgressNoKit, new()
    {
        if (progressMap.TryGetValue(typeof(T), out IGameModeProgressNoKit? found))
        {
            if (found.HasLoadError) found.LoadProgress(false);
            return (T)found;
        }
        var made = new T();
        made.SetProgressManager(this);
        progressMap.Add(typeof(T), made);
        if (!made.LoadProgress(false) && !made.HasLoadError) made.Create();
        return made;
    }

    /// <summary>Null if nobody has called <see cref="Get"/> for it yet.</summary>
    public T? Known<T>() where T : IGameModeProgressNoKit => progressMap.GetValueOrDefault(typeof(T)) as T;

    /// <summary>Receives everything the player does that may count for achievements and quests. Tests can set their own listener.</summary>
    public IRewards Rewards { get => field ??= new Ears(Get<AchievementProgress>(), Get<DailyQuestsProgress>()); set; }

    /// <summary>Files exist but can't be opened, so the game mustn't continue without them.</summary>
    public bool IsLocked => progressMap.Values.Any(p => p.HasLoadError && !p.IsNewer);

    /// <summary>Some files were saved by a later release.</summary>
    public bool IsNewer => progressMap.Values.Any(p => p.IsNewer);

    /// <summary>Sets aside whatever a later release has saved.</summary>
    public void BeginAnew()
    {
        foreach (IGameModeProgressNoKit progress in progressMap.Values.ToArray()) progress.BeginAnew();
    }

    /// <summary>Progress was lost to damaged files, and the player hasn't been told yet.</summary>
    public bool HidesLoss => !KnowsLoss && (Currency.IsLost || progressMap.Values.Any(p => p.IsLost));
    public bool KnowsLoss { get; set; }

    /// <summary>The player knows that nothing can be saved at the moment.</summary>
    public bool PlaysOnUnsaved { get; set; }

    /// <summary>Something isn't safely on disk yet.</summary>
    public bool HasDirtyGameSaves => Vault.HasFailed || progressMap.Values.Any(p => p.IsDirty) || Currency.HasInstance && Currency.Instance.IsDirty;

    /// <summary>Waits until everything is on disk. Returns false if writing fails, or if older files still can't be opened.</summary>
    public bool SaveDirty()
    {
        foreach (IGameModeProgressNoKit progress in progressMap.Values)
            if (progress.HasLoadError) progress.LoadProgress(false);
        if (Currency.HasInstance && Currency.Instance.IsDirty) Currency.Instance.Save();
        return Vault.Flush() && !HasDirtyGameSaves;
    }
}
