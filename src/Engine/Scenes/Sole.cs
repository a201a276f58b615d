namespace Corvane.Engine.Scenes;

/// <summary>
/// The only component of its kind, for everybody to find: the match, its ball, its stadium. Held weakly, so that a static field does not
/// keep a finished match in memory.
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
