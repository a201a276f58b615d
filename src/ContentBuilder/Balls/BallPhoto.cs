using System.Numerics;
using Corvane.Dravolin.ContentBuilder.Trophies;
using Corvane.Engine.Graphics;
using Corvane.Engine.Graphics.Studio;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Balls;

/// <summary>Draws pictures of balls for the menus.</summary>
public static class BallPhoto
{
    /// <summary>The match ball: twelve dark panels on white.</summary>
    private static readonly BallRecipe Match = new(BallPattern.Classic, SKColors.White, new SKColor(14, 22, 62), default);

    public static Finish Finish(BallRecipe? ball = null) =>
        new(Colour.Hex("E4E8F4"), BallPainter.Paint(ball ?? Match, ball == null ? 2048 : 1024, Turn), Gloss: 0.2f);

    private static readonly Matrix4x4 Turn = Matrix4x4.CreateFromYawPitchRoll(0.35f, 0.30f, 0.2f);

    public static Pixels Take(int size, BallRecipe? ball = null)
    {
        var photographer = new Photographer(size, size, new Vector3(0, 0.6f, 9), Vector3.Zero, 13.4f);
        photographer.Add(Ball(), Matrix4x4.Identity, Finish(ball));
        return photographer.Take();
    }

    /// <summary>A sphere with radius 1.</summary>
    public static Mesh Ball()
    {
        var turner = new Turner();
        turner.Ball(Vector3.Zero, 1);
        Mesh ball = turner.Take(Colour.White);
        return new Mesh
        {
            Positions = ball.Positions, Normals = ball.Normals, Indices = ball.Indices,
            TextureCoordinates = [.. ball.Positions.Select(p =>
                new Vector2(MathF.Atan2(p.X, p.Z) / MathF.Tau + 0.5f,
                0.5f - MathF.Asin(Math.Clamp(p.Y, -1, 1)) / MathF.PI))],
        };
    }
}
