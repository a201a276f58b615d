namespace Corvane.Engine.Scenes;

/// <summary>
/// Whoever is the only one of his kind, for all to find: a match, its ball, its stadium. Only the scene holds him, so that what is over
/// leaves the memory with it, although this stays for ever.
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
