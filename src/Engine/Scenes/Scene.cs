namespace Corvane.Engine.Scenes;

/// <summary>What was loaded together and goes together.</summary>
public sealed class Scene(int index, string name)
{
    public readonly List<SceneObject> Objects = [];

    public int Index { get; } = index;
    public string Name { get; } = name;
    public bool Loaded { get; internal set; }

    public override string ToString() => Name;
}

/// <summary>
/// The scenes a game knows by number. A scene is built by a method: no scene files. Loading is spread over frames when
/// the method yields, so that a loading picture can move.
/// </summary>
public sealed class SceneDirector(World world)
{
    private readonly record struct Entry(string Name, Func<Scene, IEnumerator<Wait>> Build);

    private readonly Dictionary<int, Entry> known = [];
    private readonly List<Scene> loaded = [];

    public IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>Objects that outlive every scene.</summary>
    public Scene Lasting { get; } = new(-1, "lasting") { Loaded = true };

    /// <summary>Where new objects go when nobody says otherwise.</summary>
    public Scene Current { get; private set; } = new(-2, "empty") { Loaded = true };

    public void Register(int index, string name, Action<Scene> build) => Register(index, name, scene =>
    {
        build(scene);
        return Enumerable.Empty<Wait>().GetEnumerator();
    });

    public void Register(int index, string name, Func<Scene, IEnumerator<Wait>> build) => known[index] = new Entry(name, build);

    public bool IsLoaded(int index) => loaded.Exists(s => s.Index == index && s.Loaded);

    /// <summary>Loads a scene; unless <paramref name="additive"/>, all others go first. Done when the returned operation says so.</summary>
    public SceneLoad Load(int index, bool additive = false)
    {
        if (!known.TryGetValue(index, out Entry entry)) throw new ArgumentException($"no scene has the number {index}");
        var load = new SceneLoad(new Scene(index, entry.Name));
        // Begun between frames, so that no component loses its world in the middle of its own step.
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
        while (loaded.Contains(load.Scene)) // one that is left while it loads is not built to its end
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

/// <summary>A scene on its way.</summary>
public sealed class SceneLoad(Scene scene)
{
    public Scene Scene { get; } = scene;
    public bool IsDone { get; internal set; }
}
