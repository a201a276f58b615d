using Corvane.Engine.Scenes;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>Draws all renderers of the stage as its camera sees them.</summary>
internal sealed class SceneRenderer(World world) : IDisposable
{
    public World World { get; } = world;

    public void Draw() => Raylib.ClearBackground(new Color(11, 43, 181, 255));

    public void Dispose() { }
}
