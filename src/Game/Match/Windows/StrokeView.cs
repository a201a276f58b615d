using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>The arrow of a swipe, from the ball to the target. It is thin, because players may be behind it.</summary>
internal sealed class StrokeView : Widget
{
    private const float HeadLength = 40, HeadWidth = 44;
    private const float WidthAtBall = 8, WidthAtHead = 18;
    private const float BesideBall = 16; // the arrow begins so far from the ball's centre

    private static readonly Colour Pale = Colour.Hex("#FFF6B0");

    private Vector2 from, to;

    public StrokeView() => Visible = false;

    public void Follow(SwipeTrail trail, Camera? eyes, UiRoot ui)
    {
        Visible = false;
        if (!trail.Visible || eyes == null) return;
        Vector3 ball = eyes.WorldToScreen(trail.Start), end = eyes.WorldToScreen(trail.End);
        if (ball.Z <= 0 || end.Z <= 0) return; // behind the camera
        (from, to) = (ui.ToCanvas(new(ball.X, ball.Y)), ui.ToCanvas(new(end.X, end.Y)));
        (Visible, Alpha) = (true, trail.Alpha);
    }

    protected override void Draw(Brush brush)
    {
        Vector2 way = to - from;
        float length = way.Length();
        if (length < BesideBall + HeadLength) return;
        way /= length;
        Vector2 neck = to - way * HeadLength;
        brush.Ribbon([from + way * BesideBall, neck], WidthAtBall, WidthAtHead, Theme.Sun.Fade(0.5f), Theme.Sun.Mix(Pale, 0.4f));
        brush.Ribbon([neck, to], HeadWidth, 0, Pale, Pale);
    }
}
