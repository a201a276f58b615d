namespace Corvane.Engine.Scenes;

/// <summary>Objects that are loaded and removed together.</summary>
public sealed class Scene(int index, string name)
{
    public readonly List<SceneObject> Objects = [];

    public int Index { get; } = index;
    public string Name { get; } = name;
    public bool Loaded { get; internal set; }

    public override string ToString() => Name;
}

/// <summary>
/// The game's scenes by number. Each is built by a method, without scene files. If the method yields, loading is spread over several frames, so that
/// a loading screen can move.
/// </summary>
public sealed class SceneDirector(World world)
{
    private readonly record struct Entry(string Name, Func<Scene, IEnumerator<Wait>> Build);

    private readonly Dictionary<int, Entry> known = [];
    private readonly List<Scene> loaded = [];

    public IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>Contains objects that stay when scenes change.</summary>
    public Scene Lasting { get; } = new(-1, "lasting") { Loaded = true };

    /// <summary>The scene that new objects belong to by default.</summary>
    public Scene Current { get; private set; } = new(-2, "empty") { Loaded = true };

    public void Register(int index, string name, Action<Scene> build) => Register(index, name, scene =>
    {
        build(scene);
        return Enumerable.Empty<Wait>().GetEnumerator();
    });

    public void Register(int index, string name, Func<Scene, IEnumerator<Wait>> build) => known[index] = new Entry(name, build);

    public bool IsLoaded(int index) => loaded.Exists(s => s.Index == index && s.Loaded);

    /// <summary>Loads a scene. Removes all others first, unless <paramref name="additive"/>. The returned operation says when it is done.</summary>
    public SceneLoad Load(int index, bool additive = false)
    {
        if (!known.TryGetValue(index, out Entry entry)) throw new ArgumentException($"no scene has the number {index}");
        var load = new SceneLoad(new Scene(index, entry.Name));
        // Starts between frames, so that no component is removed during its own update.
        world.AtFrameEnd(() => Begin(load, entry, additive));
        return load;
    }

    private void Begin(SceneLoad load, Entry entry, bool additive)
    {
        if (!additive)
            foreach (Scene old in loaded.ToArray()) UnloadNow(old);
        loaded.Add(load.Scene);
        if (!additive || loaded.Count == 1) Current = load.Scene;
        world.Sequences.Run(null, Build(load, entry, additive));
    }

    private IEnumerator<Wait> Build(SceneLoad load, Entry entry, bool additive)
    {
        IEnumerator<Wait> build = entry.Build(load.Scene);
        while (loaded.Contains(load.Scene)) // stops if the scene is left while loading
        {
            Scene before = Current;
            Current = load.Scene;
            bool more = build.MoveNext();
            Current = additive ? before : load.Scene;
            if (!more)
            {
                load.Scene.Loaded = load.IsDone = true;
                yield break;
            }
            yield return build.Current;
        }
    }

    public void Unload(int index) => world.AtFrameEnd(() =>
    {
        if (loaded.Find(s => s.Index == index) is { } scene) UnloadNow(scene);
    });

    private void UnloadNow(Scene scene)
    {
        loaded.Remove(scene);
        scene.Loaded = false;
        foreach (SceneObject thing in scene.Objects.ToArray()) world.Destroy(thing);
    }
}

/// <summary>A scene that is being loaded.</summary>
public sealed class SceneLoad(Scene scene)
{
    public Scene Scene { get; } = scene;
    public bool IsDone { get; internal set; }
}
