using System.Diagnostics.CodeAnalysis;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// Things on the graphics card, which nobody collects: they go when some scenes have passed without them. What the next
/// match needs again, such as the stadium, stays.
/// </summary>
internal sealed class SceneCache<TKey, TValue>(Action<TValue> unload) where TKey : notnull
{
    /// <summary>The last one and the present one.</summary>
    private const int ScenesKept = 2;

    private sealed class Entry(TValue value)
    {
        public readonly TValue Value = value;
        public int LastScene;
    }

    private readonly Dictionary<TKey, Entry> entries = [];
    private int scene;

    public bool TryGet(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        bool known = entries.TryGetValue(key, out Entry? entry);
        if (known) entry!.LastScene = scene;
        value = known ? entry!.Value : default;
        return known;
    }

    public TValue Add(TKey key, TValue value)
    {
        entries.Add(key, new Entry(value) { LastScene = scene });
        return value;
    }

    public void NextScene()
    {
        scene++;
        Unload(e => scene - e.LastScene >= ScenesKept);
    }

    public void Clear() => Unload(_ => true);

    private void Unload(Predicate<Entry> old)
    {
        foreach ((TKey key, Entry entry) in entries) // removing while walking is allowed here
        {
            if (!old(entry)) continue;
            unload(entry.Value);
            entries.Remove(key);
        }
    }
}
