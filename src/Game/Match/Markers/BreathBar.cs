using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>How long the user's man can still sprint. It comes when he has lost some breath, and goes when he has it again.</summary>
internal sealed class BreathBar : Widget
{
    private const float Long = 62, High = 12, Rim = 3, Fades = 5;
    /// <summary>So much is left when it is worth a look.</summary>
    private const float Fresh = 0.85f;
    /// <summary>From here on it turns red.</summary>
    private const float Little = 0.5f;

    private static readonly Face Trough = Theme.Plate(Theme.Ink.Fade(0.85f), High / 2), Empty = Theme.Plate(Theme.Failure, High / 2),
        Filling = Theme.Plate(Colour.White, High / 2 - Rim);

    private float share = 1;

    public BreathBar() => (Left, Top, Width, Height, Alpha) = (0, 0, Long, High, 0);

    /// <param name="breath">1 fresh, 0 exhausted.</param>
    public void Follow(float breath, float dt) =>
        (share, Alpha) = (breath, Mathx.MoveTowards(Alpha, breath < Fresh ? 1 : 0, Fades * dt));

    protected override void Draw(Brush brush)
    {
        brush.Plate(Frame, share > 0 ? Trough : Empty, Colour.White);
        Rect inner = Frame.Grow(-Rim);
        float width = inner.Width * share;
        if (width > 1) brush.Plate(inner with { Width = width }, Filling, Theme.Failure.Mix(Theme.Sun, Mathx.Clamp01(share / Little)));
    }
}
