using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Menu.Teams;

/// <summary>A background split by a slanted white line, with a colour for each team. New colours are wiped in.</summary>
public sealed class TeamGround : Widget
{
    private const float LineWidth = 14;
    private const float WipeTime = 0.35f; // seconds

    /// <summary>
    /// Light from above, darker edges and V shapes, drawn over any colour. A single picture, because each full-screen layer costs time.
    /// </summary>
    private static readonly Drawing Light = new("team-light", 1920, 1080,
    [
        new Stroke("M0 0H1920V1080H0Z")
        {
            Field = new ColourField(new(960, 330), new(2100, 1000), true,
                (0, Colour.White.Fade(0.16f)), (0.35f, Colour.White.Fade(0)), (0.4f, Theme.Ink.Fade(0)), (1, Theme.Ink.Fade(0.7f))),
        },
        .. Backgrounds.Wedges.Strokes,
    ]);

    private static readonly Face Leaned = new(Theme.White) { Lean = Theme.Lean };

    private readonly Side left, right;
    private float splitFrom, splitTo;
    private double splitSince = double.NegativeInfinity;

    /// <param name="split">Where the line crosses the middle of the height, in units from the centre.</param>
    public TeamGround(float split = 0)
    {
        (Fill, splitFrom, splitTo) = (0, split, split);
        (left, right) = (new Side(this, false), new Side(this, true));
    }

    /// <summary>In taller windows, a line outside the centre keeps its position at the lower edge, where the lists end.</summary>
    private float Split => float.Lerp(splitFrom, splitTo, Wiped(splitSince))
        + (splitTo == 0 ? 0 : (Frame.Height - UiRoot.ReferenceHeight) * Theme.Lean / 2);

    /// <summary>Progress of a change that started at this time.</summary>
    private float Wiped(double since) => Tweens.Eased(Ease.Out, (float)Math.Clamp((Now - since) / WipeTime, 0, 1));

    /// <summary>Moves the line.</summary>
    public void MoveSplit(float to)
    {
        if (to == splitTo) return;
        (splitFrom, splitTo, splitSince) = (Split, to, Now);
    }

    public void Set(Colour left, Colour right)
    {
        this.left.Set(left);
        this.right.Set(right);
    }

    protected override void Draw(Brush brush)
    {
        left.Draw(brush);
        right.Draw(brush);
        brush.Picture(Light, Frame, Colour.White, covers: true);
        brush.Plate(new Rect(Frame.Center.X + Split - LineWidth / 2, Frame.Y, LineWidth, Frame.Height), Leaned, Colour.White);
    }

    private sealed class Side(TeamGround ground, bool isRight)
    {
        private Colour before, now;
        private double since = double.NegativeInfinity;

        public void Set(Colour colour)
        {
            if (colour == now) return;
            (before, now, since) = (now, colour, now == default ? double.NegativeInfinity : ground.Now);
        }

        public void Draw(Brush brush)
        {
            Rect all = ground.Frame;
            float middle = all.Center.X + ground.Split, over = all.Height * Theme.Lean;
            (float from, float to) = isRight ? (middle, all.Right + over) : (all.X - over, middle + over);
            Rect room = new(from, all.Y, to - from, all.Height);
            float share = ground.Wiped(since);
            if (share < 1) brush.Plate(room, Leaned, before);
            Rect wiped = room with { Width = room.Width * share };
            brush.Plate(isRight ? wiped : wiped with { X = room.Right - wiped.Width }, Leaned, now);
        }
    }
}
