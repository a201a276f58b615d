using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Desktop.Software;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Tests;

/// <summary>Footballers are painted side by side into one picture.</summary>
public class BodyPainterTests
{
    private readonly Viewpoint view = new();
    private readonly World world = new();
    private readonly Camera camera;
    private readonly BodyPainter painter = new();

    public BodyPainterTests() => camera = world.Create<Camera>("camera");

    /// <summary>Another body is painted right next to it, or the picture ends.</summary>
    [Fact]
    public void A_body_larger_than_its_area_is_cut_off()
    {
        const int wide = 1020, high = 100, room = 1280; // not a multiple of the pixels processed at once
        Look(room, high);
        Look(wide, high);

        Assert.NotNull(Paint(size: 900, away: 50));
        for (int i = 0; i < high * room; i++) Assert.Equal(i % room < wide, painter.Picture[i] != 0);
    }

    /// <summary>Two players stand arm in arm. The closer one's hand may be behind the other's back.</summary>
    [Theory]
    [InlineData(40, true)]
    [InlineData(60, false)]
    public void An_outline_only_surrounds_visible_parts(float away, bool isSeen)
    {
        Look(400, 720);
        BodyPainter.Part body = Paint(size: 30, away: 50)!.Value, hand = Paint(size: 5, away)!.Value;
        uint[] before = [.. painter.Picture];
        painter.Outline(hand, body);
        Assert.Equal(isSeen, !before.AsSpan().SequenceEqual(painter.Picture));
    }

    private void Look(int wide, int high)
    {
        view.LookThrough(camera, new Vector2(wide, high), (0, wide));
        painter.Begin(view, world.Stage.Light);
    }

    /// <summary>A triangle that is visible from both sides.</summary>
    private BodyPainter.Part? Paint(float size, float away)
    {
        FigureVertex[] corners = [Corner(-size, -size), Corner(0, 2 * size), Corner(size, -size)];
        var palette = new Vector4[Skeleton.Count * 3];
        (palette[0], palette[1], palette[2]) = (Vector4.UnitX, Vector4.UnitY, Vector4.UnitZ);
        return painter.Paint(new FigureCorners(new FigureMesh(corners, [0, 1, 2, 0, 2, 1])), palette, Matrix4x4.Identity, Colour.White, Colour.White,
            [new BodyPainter.Cloth(4)]);

        FigureVertex Corner(float x, float y) => new() { Position = new Vector3(x, y, away), Normal = Vector3.UnitY, Weights = 0xFF };
    }
}
