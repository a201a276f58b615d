using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>The touch stick. If the user plays with swipes, it is only faintly visible.</summary>
internal sealed class ThumbStick : Widget
{
    private static readonly Face
        Base = Theme.Disc(Theme.Ink.Fade(0.24f)) with { RimWidth = 5, Rim = Colour.White.Fade(0.5f) },
        FaintBase = Theme.Disc(Theme.Ink.Fade(0.16f)) with { RimWidth = 5, Rim = Colour.White.Fade(0.32f) },
        Knob = Theme.Disc(Colour.White.Fade(0.6f)) with { RimWidth = 4, Rim = Colour.White.Fade(0.8f) };

    private static readonly Drawing Arrows = new("stick-arrows", 290, 290,
        [new Stroke("M145 16l16 20h-32ZM145 274l16-20h-32ZM16 145l20-16v32ZM274 145l-20-16v32Z") { Fill = Colour.White.Fade(0.8f) }]);
    private static readonly Drawing Mark = new("stick-mark", 48, 48, [new Stroke("M6 12H16L24 30L32 12H42L29 40H19Z") { Fill = Theme.Azure }]);

    private Vector2 centre, knob;
    private float radius;
    private bool isFaint;

    /// <summary>Its area on the canvas.</summary>
    public Rect Place => Around(centre, radius);

    public ThumbStick() => (Fill, Visible) = (0, false);

    public void Follow(JoystickEventHandler stick, bool swipe, UiRoot ui)
    {
        Visible = stick.Visible;
        knob = ui.ToCanvas(stick.Knob);
        (centre, radius, isFaint) = (ui.ToCanvas(stick.Centre), stick.BaseRadius / ui.Scale, swipe);
    }

    protected override void Draw(Brush brush)
    {
        float knobSize = isFaint ? 46 : 52;
        brush.Plate(Around(centre, radius), isFaint ? FaintBase : Base, Colour.White);
        if (!isFaint) brush.Picture(Arrows, Around(centre, radius), Colour.White);
        brush.Plate(Around(knob, knobSize), Knob, Colour.White);
        if (!isFaint) brush.Picture(Mark, Around(knob, 22), Colour.White);
    }

    private static Rect Around(Vector2 at, float r) => new(at.X - r, at.Y - r, 2 * r, 2 * r);
}
