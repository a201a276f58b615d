using Corvane.Engine.Scenes;

namespace Corvane.Engine.Ui;

/// <summary>All widgets of a world; alive without a window, so that a test can press a button by its name.</summary>
public sealed class UiRoot(World world)
{
    public World World { get; } = world;

    /// <summary>Before the game's own steps: pointer and key events reach the widgets.</summary>
    internal void Dispatch() { }
    /// <summary>After the late steps: tweens and layout.</summary>
    internal void Step() { }

    /// <summary>True when a widget lies under this point (pixels, y upwards): the pitch behind it must not react.</summary>
    public bool Covers(System.Numerics.Vector2 pixel) => false;
}
