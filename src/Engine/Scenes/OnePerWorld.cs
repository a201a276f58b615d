namespace Corvane.Engine.Scenes;

/// <summary>A global value that is created on first use. Each world has its own, so a new world starts like a restarted program.</summary>
public sealed class OnePerWorld<T>(Func<T> make) where T : class
{
    // PERF: what the world that was asked last answered. It is asked many times in each frame.
    private World? last;
    private T? value;

    public bool Exists => World.Current.Shared.ContainsKey(this);

    public T Value
    {
        get
        {
            World here = World.Current;
            if (here == last) return value!;
            if (!here.Shared.TryGetValue(this, out object? own)) here.Shared[this] = own = make();
            (last, value) = (here, (T)own);
            return value;
        }
    }
}
