using Corvane.Engine.Desktop.Ui;
using Corvane.Engine.Scenes;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>One frame in the window: the scene, then the interface over it.</summary>
internal sealed class Picture(World world) : IDisposable
{
    private readonly SceneRenderer scene = new(world);
    private readonly UiPainter widgets = new(world);

    /// <summary>Leaves the frame open, so that pictures can be taken of it.</summary>
    public void Draw()
    {
        Raylib.BeginDrawing();
        scene.Draw();
        widgets.Draw();
    }

    public void Dispose()
    {
        widgets.Dispose();
        scene.Dispose();
        Raylib.CloseWindow();
    }
}
