using Corvane.Engine.Desktop.Ui;
using Corvane.Engine.Scenes;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>A frame in the window: the scene, with the interface on top.</summary>
internal sealed class Picture
{
    private readonly SceneRenderer scene;
    private readonly UiPainter widgets;

    public Picture(World world)
    {
        scene = new SceneRenderer(world);
        widgets = new UiPainter(world, scene);
    }

    /// <summary>Memory of textures and the interface's atlas pages. Buffers and meshes are small in comparison.</summary>
    public long Bytes => scene.Textures.Bytes + widgets.Bytes;

    /// <summary>The last frame took longer than others, because something in it was painted for the first time.</summary>
    public bool HasNew => widgets.HasNew;

    /// <summary>Leaves the frame open, so that screenshots can be taken.</summary>
    public void Draw()
    {
        Raylib.BeginDrawing();
        widgets.Gather();
        scene.Draw(widgets.Gap);
        widgets.Draw();
    }
}
