/*
 * Draws the countdown ring of the daily challenge. The constructor lays out a plate with a label
 * and a time text, Show stores the remaining share of the day and writes the time, and Draw paints
 * a dark full ring with the bright remainder over it. Both rings go through Arc, which fills one
 * shared point buffer.
 */
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Daily;

/// <summary>The clock around the special match: a ring that runs out with the day, and the hours left.</summary>
internal sealed class DailyClock : Widget
{
    private const float Radius = 172, Thick = 20;
    private const int Steps = 96;

    private static readonly Face Plate = Theme.Plate(Theme.Ink, 14);

    /// <summary>
    /// Holds the longest ribbon, Steps + 2 points for a share of 1, so a share above 1 would
    /// overrun it.
    /// </summary>
    private readonly Vector2[] arc = new Vector2[Steps + 2];
    private readonly Text time = new("", Theme.Figures(42));
    private float left = 1;

    public DailyClock()
    {
        string timeLeft = string.Format(Loc.Get("challenge_cycle_timeout"), "").Trim();
        (Left, Top, Width, Height) = (DailyChallengesUI.CentreX - Radius, DailyChallengesUI.CentreY - Radius, 2 * Radius, 2 * Radius);
        Children.Add(new Plate(Plate)
        {
            Top = 2 * Radius - 46, Height = 96,
            Children =
            {
                new Row(16)
                {
                    Padding = new Vector2(24, 0),
                    Children =
                    {
                        Widgets.Icon(Icons.Clock, 46, Theme.Aqua),
                        new Column(2) { Align = Align.Start, Children = { new Text(timeLeft, Theme.Body(22, 700), Theme.Mist), time } },
                    },
                },
            },
        });
    }

    public void Show(TimeSpan remaining)
    {
        // Six hours give 0.25. A day or more fills the ring, and a negative time empties it.
        left = (float)Math.Clamp(remaining.TotalDays, 0, 1);
        time.Value = Utils.FormatTime(remaining);
    }

    protected override void Draw(Brush brush)
    {
        Arc(brush, 1, Colour.Hex("#5E0A24").Fade(0.75f));
        if (left > 0) Arc(brush, left, Theme.Aqua);
    }

    /// <summary>Draws part of the ring from the top. A full ring overlaps its own start.</summary>
    private void Arc(Brush brush, float share, Colour colour)
    {
        // Half a ring gives 48 + 2 = 50 points, so its end lies one step past the exact share.
        int count = (int)MathF.Ceiling(share * Steps) + 2;
        for (int i = 0; i < count; i++)
        {
            float turn = MathF.Tau * i / Steps - MathF.PI / 2;
            arc[i] = Frame.Center + Radius * new Vector2(MathF.Cos(turn), MathF.Sin(turn));
        }
        brush.Ribbon(arc.AsSpan(0, count), Thick, Thick, colour, colour);
    }
}
