/*
 * Adds a short-lived child to a widget, draws sparks that move outwards from its edge and shrink,
 * and takes the child away again with a timer.
 */
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>Sparks that fly out of something that has just opened or arrived.</summary>
public sealed class Burst : Widget
{
    private const float Duration = 0.7f;

    private readonly Face spark;
    private readonly int count;
    private readonly float reach;
    /// <summary>
    /// NaN until the first Draw, so the movement starts with the first frame drawn and not when the
    /// widget is made.
    /// </summary>
    private double begun = double.NaN;

    private Burst(Colour colour, int count, float reach) =>
        (spark, this.count, this.reach) = (Theme.Disc(colour.Mix(Colour.White, 0.35f)), count, reach);

    public static void At(Widget thing, Colour colour, int count = 18, float reach = 170)
    {
        if (thing.Canvas == null) return;
        var burst = new Burst(colour, count, reach) { Fill = 0 };
        thing.Children.Add(burst);
        burst.After(Duration, () => thing.Children.Remove(burst));
    }

    protected override void Draw(Brush brush)
    {
        if (double.IsNaN(begun)) begun = Now;
        // The way out slows down towards the end: at half the time, t = 0.5 gives way = 0.875.
        float t = Math.Clamp((float)(Now - begun) / Duration, 0, 1), way = 1 - (1 - t) * (1 - t) * (1 - t);
        for (int i = 0; i < count; i++)
        {
            // Sparks start half the frame's width from the centre. The remainder varies how far
            // they fly, from 0.6 to 1 of reach.
            float angle = i * MathF.Tau / count + i % 3 * 0.11f, far = Frame.Width / 2 + reach * way * (0.6f + i * 7 % 5 * 0.1f);
            float size = (8 + i * 5 % 4 * 4) * (1 - t * t);
            Vector2 at = Frame.Center + far * new Vector2(MathF.Cos(angle), MathF.Sin(angle));
            brush.Plate(new Rect(at.X - size / 2, at.Y - size / 2, size, size), spark, Colour.White);
        }
    }
}
