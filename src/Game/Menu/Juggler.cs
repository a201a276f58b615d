using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu;

/// <summary>A footballer who juggles a ball while he waits for his match.</summary>
internal sealed class Juggler : FigureView
{
    private const float BallRadius = 0.27f, TurnsASecond = 0.7f;

    private static readonly Texture Ball = new("Posters/ball");

    private readonly Animator body;

    /// <param name="figure">Must be on an object with an animator for figures in menus.</param>
    public Juggler(FigureRenderer figure) : base(figure)
    {
        body = figure.Get<Animator>()!;
        body.SetTrigger(PresentedGraph.Juggle);
    }

    protected override void Draw(Brush brush)
    {
        base.Draw(brush);
        float unit = Frame.Height / (High - Low);
        Vector3 ball = Vector3.Transform(body.Body.BallOfClips(), body.Object.Rotation);
        var at = new Vector2(Frame.Center.X - ball.X * unit, Frame.Bottom - (ball.Y - Low) * unit); // his left is on our right
        Matrix3x2 before = brush.Transform;
        brush.Transform = Matrix3x2.CreateRotation((float)(body.World.Time.UnscaledNow * TurnsASecond % 1) * MathF.Tau, at) * before;
        float size = 2 * BallRadius * unit;
        brush.Picture(Ball, new Rect(at.X - size / 2, at.Y - size / 2, size, size), Colour.White);
        brush.Transform = before;
    }
}
