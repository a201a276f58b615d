using System.Diagnostics.CodeAnalysis;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// Keeps resources that must be freed manually, such as textures, while they are needed. They are freed when several scenes didn't use them, or
/// earlier if there are too many. So the next match can reuse them.
/// </summary>
internal sealed class SceneCache<TKey, TValue>(Action<TValue> unload, Func<TValue, long>? weigh = null)
    where TKey : notnull
{
    /// <summary>The last scene and the current one.</summary>
    private const int ScenesKept = 2;
    /// <summary>Some visible resources aren't requested in every frame.</summary>
    private const int FramesInSight = 4;

    private sealed class Entry(TValue value, long weight)
    {
        public readonly TValue Value = value;
        public readonly long Weight = weight;
        public int LastScene, LastFrame;
    }

    private readonly Dictionary<TKey, Entry> entries = [];
    private int scene, frame;

    public long Weight { get; private set; }

    public bool TryGet(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        bool known = entries.TryGetValue(key, out Entry? entry);
        if (known) Touch(entry!);
        value = known ? entry!.Value : default;
        return known;
    }

    public TValue Add(TKey key, TValue value)
    {
        var entry = new Entry(value, weigh?.Invoke(value) ?? 0);
        Touch(entry);
        entries.Add(key, entry);
        Weight += entry.Weight;
        return value;
    }

    private void Touch(Entry entry) => (entry.LastScene, entry.LastFrame) = (scene, frame);

    /// <summary>Gives it to the caller, who must free it.</summary>
    public bool Take(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        bool known = entries.Remove(key, out Entry? entry);
        if (known) Weight -= entry!.Weight;
        value = known ? entry!.Value : default;
        return known;
    }

    /// <param name="most">Maximum total size. Visible resources always stay.</param>
    public void NextFrame(long most)
    {
        frame++;
        while (Weight > most && FindLongestUnseen(out TKey? key)) Unload(key);
    }

    private bool FindLongestUnseen([MaybeNullWhen(false)] out TKey longest)
    {
        int since = frame - FramesInSight, recent = since;
        longest = default;
        foreach ((TKey key, Entry entry) in entries)
            if (entry.LastFrame < since) (longest, since) = (key, entry.LastFrame);
        return since < recent;
    }

    public void NextScene()
    {
        scene++;
        foreach ((TKey key, Entry entry) in entries) // removing entries in this loop is allowed
            if (scene - entry.LastScene >= ScenesKept) Unload(key);
    }

    public void Clear()
    {
        foreach (TKey key in entries.Keys) Unload(key);
    }

    private void Unload(TKey key)
    {
        if (Take(key, out TValue? value)) unload(value);
    }
}
