using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Progress;

/// <summary>Keeps one progress object of each kind for the whole run.</summary>
public sealed class ProgressManager : Component
{
    private static ProgressManager? instance;

    private readonly Dictionary<Type, IGameModeProgressNoKit> known = [];
    private readonly List<IGameModeProgressNoKit> inOrder = [];

    public static ProgressManager Instance =>
        instance.Alive() ?? World.Current.First<ProgressManager>() ?? World.Current.Create<ProgressManager>("__ProgressManager");

    protected override void Awake()
    {
        if (instance.Alive() == null) instance = this;
        World.KeepAcrossScenes(Object);
    }

    /// <summary>Read on first use, or begun anew when nothing was ever saved.</summary>
    public new T Get<T>() where T : IGameModeProgressNoKit, new()
    {
        if (known.TryGetValue(typeof(T), out IGameModeProgressNoKit? found)) return (T)found;
        var made = new T();
        made.SetProgressManager(this);
        known.Add(typeof(T), made);
        inOrder.Add(made);
        if (!made.LoadProgress(false) && made.LastLoadResponse is Core.LoadResponse.FileDoesNotExist) made.Create();
        return made;
    }

    public bool HasDirty => inOrder.Exists(p => p.IsDirty);

    /// <summary>Tries again what could not be saved; stops at the first that still cannot.</summary>
    public bool SaveDirty() => inOrder.TrueForAll(p => !p.IsDirty || p.SaveProgress());

    protected override void OnQuit() => SaveDirty();
}
