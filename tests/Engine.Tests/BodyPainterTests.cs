using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Desktop.Software;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Engine.Tests;

/// <summary>Footballers, painted one beside the other into one picture.</summary>
public class BodyPainterTests
{
    private readonly Viewpoint view = new();
    private readonly World world = new();
    private readonly Camera camera;
    private readonly BodyPainter painter = new();

    public BodyPainterTests() => camera = world.Create<Camera>("camera");

    /// <summary>Right beside it stands another one, or the picture ends.</summary>
    [Fact]
    public void A_body_that_reaches_beyond_the_window_is_cut_at_its_part()
    {
        const int wide = 1020, high = 100, room = 1280; // no whole number of the pixels that are worked on at once
        Look(room, high);
        Look(wide, high);

        Assert.NotNull(Paint(size: 900, away: 50));
        for (int i = 0; i < high * room; i++) Assert.Equal(i % room < wide, painter.Picture[i] != 0);
    }

    /// <summary>Two men arm in arm: the nearer one's hand may lie behind the other's back.</summary>
    [Theory]
    [InlineData(40, true)]
    [InlineData(60, false)]
    public void A_line_lies_only_round_what_is_seen_before_the_other(float away, bool isSeen)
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

    /// <summary>A triangle, whichever side is the front one.</summary>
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
