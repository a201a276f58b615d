namespace Corvane.Engine.Scenes;

/// <summary>
/// A global reference to the only component of its kind, such as the match or its ball. It is weak, so that a static field doesn't keep a finished
/// match in memory.
/// </summary>
public sealed class Sole<T> where T : Component
{
    private readonly WeakReference<T?> known = new(null);

    public T? Value
    {
        get => known.TryGetTarget(out T? component) ? component.Alive() : null;
        set => known.SetTarget(value);
    }
}
