using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>What a swiping finger draws: a comet with an arrow at its head.</summary>
internal sealed class StrokeView : Widget
{
    private const int Most = 48;
    private const float LeastStep = 14, HeadLength = 74, HeadWidth = 92;

    private static readonly Colour Pale = Colour.Hex("#FFF6B0");

    private readonly Vector2[] points = new Vector2[Most];
    private int count;
    private Vector2 seen;

    public StrokeView() => Visible = false;

    public void Follow(SwipeTrail trail, UiRoot ui)
    {
        Visible = trail.Visible;
        Alpha = trail.Alpha;
        if (!trail.Visible)
        {
            count = 0;
            return;
        }
        Vector2 end = ui.ToCanvas(trail.End);
        if (count == 0) points[count++] = ui.ToCanvas(trail.Start);
        if (!trail.Following) Carry(end - seen);
        seen = end;
        if (!trail.Following || Vector2.Distance(points[count - 1], end) < LeastStep) return;
        if (count == Most)
        {
            // Every second one goes: the line stays, its points become fewer.
            for (int i = 1; i < Most / 2; i++) points[i] = points[2 * i];
            count = Most / 2;
        }
        points[count++] = end;
    }

    /// <summary>Drawn to its end, it stays on what it points at while the picture moves.</summary>
    private void Carry(Vector2 by)
    {
        for (int i = 0; i < count; i++) points[i] += by;
    }

    protected override void Draw(Brush brush)
    {
        if (count < 2) return;
        Vector2 tip = points[count - 1], way = tip - points[Math.Max(0, count - 4)];
        if (way.LengthSquared() < 1) return;
        brush.Ribbon(points.AsSpan(0, count), 8, 40, Theme.Sun.Fade(0), Theme.Sun.Mix(Pale, 0.4f));
        Vector2 ahead = Vector2.Normalize(way);
        brush.Ribbon([tip - ahead * 6, tip + ahead * HeadLength], HeadWidth, 0, Pale, Pale);
    }
}
