using Corvane.Engine.Desktop.Ui;
using Corvane.Engine.Scenes;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>One frame in the window: the scene, then the interface over it.</summary>
internal sealed class Picture
{
    private readonly SceneRenderer scene;
    private readonly UiPainter widgets;

    public Picture(World world)
    {
        scene = new SceneRenderer(world);
        widgets = new UiPainter(world, scene);
    }

    /// <summary>What textures and the interface's pages take; buffers and meshes are little beside them.</summary>
    public long Bytes => scene.Textures.Bytes + widgets.Bytes;

    /// <summary>Leaves the frame open, so that pictures can be taken of it.</summary>
    public void Draw()
    {
        Raylib.BeginDrawing();
        widgets.Gather();
        scene.Draw(widgets.Gap);
        widgets.Draw();
    }
}
