using System.Numerics;

namespace Corvane.Engine.Ui;

/// <summary>
/// Describes how a widget appears when its canvas opens; it leaves in reverse, but faster. For example <c>new Text(title) { Comes = From.Above }</c>.
/// At rest, such a widget has no offset, full size and full opacity.
/// </summary>
public sealed record From(float X, float Y, float Scale = 1)
{
    internal enum Moment { Enters, TurnsBack, Leaves, Closes, IsThere }

    private const float In = 0.28f, Out = 0.17f, BetweenChildren = 0.04f;
    /// <summary>Children after this one appear together with it, so that nobody has to wait for a screen.</summary>
    private const int OneAfterAnother = 7;

    public static readonly From
        Here = new(0, 0), Left = new(-200, 0), Right = new(200, 0), Above = new(0, -120), Below = new(0, 60), Small = new(0, 0, 0.9f);

    private float delay;
    private bool oneByOne, startsAtRest, staysToTheEnd;

    public From After(float seconds) => this with { delay = seconds };
    /// <summary>Animates the children instead of the widget, each slightly later than the last.</summary>
    public From OneByOne => this with { oneByOne = true };
    /// <summary>Visible from the first frame. Only its exit is animated.</summary>
    public From AtOnce => this with { startsAtRest = true };

    /// <summary>A background that stays until the canvas closes, while everything else may leave earlier.</summary>
    public From Lasting => this with { staysToTheEnd = true };

    /// <summary>Starts the animation of a widget and its children. False if there is none.</summary>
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

    /// <summary>Repeats the opening animation, because the widget shows something new.</summary>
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
