namespace Corvane.Engine.Scenes;

/// <summary>Something that the whole game shares, made when first asked for. Each world begins with its own, as after a restart.</summary>
public sealed class OnePerWorld<T>(Func<T> make) where T : class
{
    private World? world;
    private T? value;

    public bool Exists => value != null && world == World.Current;

    public T Value
    {
        get
        {
            if (!Exists) (world, value) = (World.Current, make());
            return value!;
        }
    }
}
