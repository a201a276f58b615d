using System.Numerics;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Engine.Tests;

/// <summary>Widgets on a canvas, controlled by a finger.</summary>
public abstract class OnScreen
{
    protected static readonly TextStyle Type = new(40);

    protected readonly World world = new();

    protected Canvas Show(params Widget[] widgets)
    {
        var canvas = new Canvas();
        foreach (Widget w in widgets) canvas.Children.Add(w);
        world.Ui.Add(canvas);
        world.Ui.Layout();
        return canvas;
    }

    protected void Touch(float x, float y, bool down)
    {
        world.Input.SetFinger(0, Pixel(x, y), down);
        world.Step(1 / 60f);
    }

    protected Vector2 Pixel(float x, float y) => new(x * world.Ui.Scale, world.Input.ScreenSize.Y - y * world.Ui.Scale);
}
