using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Desktop.Figures;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Tests;

/// <summary>Footballers, painted one beside the other into one picture.</summary>
public class BodyPainterTests
{
    /// <summary>Right beside it stands another one, or the picture ends.</summary>
    [Fact]
    public void A_body_that_reaches_beyond_the_window_is_cut_at_its_part()
    {
        const int wide = 1020, high = 100, room = 1280; // no whole number of the pixels that are worked on at once
        var world = new World();
        Camera camera = world.Create<Camera>("camera");
        var view = new Viewpoint();
        FigureVertex[] corners = [Corner(-900, -900), Corner(0, 1800), Corner(900, -900)];
        var body = new FigureCorners(new FigureMesh(corners, [0, 1, 2, 0, 2, 1])); // whichever side is the front one
        var palette = new Vector4[Skeleton.Count * 3];
        (palette[0], palette[1], palette[2]) = (Vector4.UnitX, Vector4.UnitY, Vector4.UnitZ);
        var painter = new BodyPainter();
        foreach (int window in (ReadOnlySpan<int>)[room, wide])
        {
            view.LookThrough(camera, new Vector2(window, high), (0, window));
            painter.Begin(view, world.Stage.Light);
        }

        Assert.NotNull(painter.Paint(body, palette, Matrix4x4.Identity, Colour.White, Colour.White, [new BodyPainter.Cloth(4, IsFine: false)]));
        for (int i = 0; i < high * room; i++) Assert.Equal(i % room < wide, painter.Picture[i] != 0);

        static FigureVertex Corner(float x, float y) => new() { Position = new Vector3(x, y, 50), Normal = Vector3.UnitY, Weights = 0xFF };
    }
}
