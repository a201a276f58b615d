using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Markers;

/// <summary>How long the user's man can still sprint. It comes when he has lost some breath, and goes when he has it again.</summary>
internal sealed class BreathBar : Widget
{
    /// <summary>As high as the pointer beside it: over that his name may stand.</summary>
    private const float Wide = 13, High = 40, Rim = 3, Fades = 5;
    /// <summary>So much is left when it is worth a look; and from there on it turns red.</summary>
    private const float Fresh = 0.85f, Little = 0.5f;

    private static readonly Face Trough = new(Theme.Ink.Fade(0.85f)) { Radius = Wide / 2 }, Empty = new(Theme.Failure) { Radius = Wide / 2 },
        Filling = new(Colour.White) { Radius = Wide / 2 - Rim };

    /// <summary>So many times it comes with its name, in all matches; then he knows it.</summary>
    private const int Named = 4;
    private const string TimesKey = "breathNamed";

    private readonly Plate name = new(new Face(Theme.Ink.Fade(0.75f)) { Radius = 8 })
    {
        Left = Wide + 8, Height = 34, Children = { new Text(Loc.Get("control_sprint"), Theme.Body(22, 700)) { Left = 10, Right = 10 } },
    };
    private float share = 1;

    public BreathBar()
    {
        (Left, Top, Width, Height, Alpha) = (0, 0, Wide, High, 0);
        Children.Add(name);
    }

    /// <param name="breath">1 fresh, 0 exhausted.</param>
    public void Follow(float breath, float dt)
    {
        if (Alpha == 0 && breath < Fresh && Canvas?.Root?.World.Preferences is { } notes)
        {
            int times = notes.GetInt(TimesKey);
            name.Visible = times < Named;
            if (name.Visible) notes.SetInt(TimesKey, times + 1);
        }
        (share, Alpha) = (breath, Mathx.MoveTowards(Alpha, breath < Fresh ? 1 : 0, Fades * dt));
    }

    protected override void Draw(Brush brush)
    {
        brush.Plate(Frame, share > 0 ? Trough : Empty, Colour.White);
        Rect inner = Frame.Grow(-Rim);
        float height = inner.Height * share;
        if (height > 1)
            brush.Plate(inner with { Y = inner.Bottom - height, Height = height }, Filling, Theme.Failure.Mix(Theme.Sun, Mathx.Clamp01(share / Little)));
    }
}
