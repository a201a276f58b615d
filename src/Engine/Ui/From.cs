using System.Numerics;

namespace Corvane.Engine.Ui;

/// <summary>
/// Where a widget comes from when its canvas opens, fading in; it leaves the same way, quicker. Said in the tree:
/// <c>new Text(title) { Comes = From.Above }</c>. At rest such a widget has no offset, full size and full opacity.
/// </summary>
public sealed record From(float X, float Y, float Scale = 1)
{
    internal enum Moment { Enters, TurnsBack, Leaves, Closes, IsThere }

    private const float In = 0.28f, Out = 0.17f, BetweenChildren = 0.04f;
    /// <summary>Later children come in together with this one, so that nobody has to wait for a screen.</summary>
    private const int OneAfterAnother = 7;

    public static readonly From
        Here = new(0, 0), Left = new(-200, 0), Right = new(200, 0), Above = new(0, -120), Below = new(0, 60), Small = new(0, 0, 0.9f);

    private float delay;
    private bool oneByOne, startsAtRest, staysToTheEnd;

    public From After(float seconds) => this with { delay = seconds };
    /// <summary>Not the widget but its children, each a little after the one before.</summary>
    public From OneByOne => this with { oneByOne = true };
    /// <summary>There from the first frame on; only its leaving is seen.</summary>
    public From AtOnce => this with { startsAtRest = true };

    /// <summary>A ground that covers the scene until the canvas closes, while the rest may leave before.</summary>
    public From Lasting => this with { staysToTheEnd = true };

    /// <summary>Lets a widget and all below it come or go. False when there is nothing to see.</summary>
    internal static bool Play(Widget widget, Moment moment)
    {
        bool any = widget.Comes != null;
        if (widget.Comes is { oneByOne: true } each)
        {
            int before = 0;
            for (int i = 0; i < widget.Children.Count; i++)
            {
                each.Move(widget.Children[i], moment, each.delay + before * BetweenChildren);
                if (i >= widget.FirstInSight && widget.Children[i].Visible) before = Math.Min(before + 1, OneAfterAnother);
            }
        }
        else widget.Comes?.Move(widget, moment, widget.Comes.delay);
        for (int i = 0; i < widget.Children.Count; i++) any |= Play(widget.Children[i], moment);
        return any;
    }

    /// <summary>Comes in again as when its canvas opened: something else lies in it now.</summary>
    public static void Enter(Widget widget) => Play(widget, Moment.Enters);

    internal static void WhenGone(Canvas canvas, Action then) => canvas.After(Out, then);

    private void Move(Widget w, Moment moment, float after)
    {
        if (moment == Moment.IsThere || moment == Moment.Enters && startsAtRest)
        {
            w.StopMotion();
            (w.Alpha, w.Offset, w.Scale) = (1, Vector2.Zero, Vector2.One);
            return;
        }
        if (moment == Moment.Leaves && staysToTheEnd) return;
        Go(Change.Alpha, w.Alpha, 0, 1);
        if (X != 0) Go(Change.X, w.Offset.X, X, 0);
        if (Y != 0) Go(Change.Y, w.Offset.Y, Y, 0);
        if (Scale != 1) Go(Change.Scale, w.Scale.X, Scale, 1);

        void Go(Change change, float now, float away, float rest)
        {
            if (moment is Moment.Leaves or Moment.Closes) w.Animate(change, now, away, Out, Ease.In);
            else w.Animate(change, moment == Moment.Enters ? away : now, rest, In, change == Change.Scale ? Ease.Pop : Ease.Out, after);
        }
    }
}
