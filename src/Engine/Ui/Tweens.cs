using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Engine.Maths;

namespace Corvane.Engine.Ui;

public enum Ease { Linear, In, Out, Pop, Sine }

/// <summary>The properties that can be animated.</summary>
public enum Change { Nothing, Alpha, X, Y, Scale, ScaleX, ScaleY, Rotation }

/// <summary>Animates widgets in real time, paused or not. A new animation of a property replaces the old one.</summary>
public sealed class Tweens
{
    internal struct Tween
    {
        public Widget Widget;
        public Change Change;
        public float From, To, Seconds, Delay, Time;
        public Ease Ease;
        public bool Loops;
        public Action? Then;
    }

    private readonly List<Tween> running = [];

    internal void Start(Tween tween)
    {
        Stop(tween.Widget, tween.Change);
        Apply(tween.Widget, tween.Change, tween.From);
        running.Add(tween);
    }

    /// <param name="change">Null: all animations of the widget.</param>
    internal void Stop(Widget widget, Change? change = null)
    {
        for (int i = running.Count - 1; i >= 0; i--)
            if (running[i].Widget == widget && (change == null || running[i].Change == change)) running.RemoveAt(i);
    }

    /// <summary>Restores an earlier state of everything except these widgets, whose animations continue.</summary>
    public void LeaveAlone(Func<Widget, bool> these, Action putBack)
    {
        List<Tween> now = running.FindAll(t => these(t.Widget));
        putBack();
        running.RemoveAll(t => these(t.Widget));
        running.AddRange(now);
    }

    /// <summary>Something behind the front window is still moving. Endless animations don't count.</summary>
    internal bool AnyBehind() =>
        running.Exists(static t => t is { Loops: false, Change: not Change.Nothing, Widget.Canvas.IsBehind: true });

    internal void Step(float dt)
    {
        for (int i = 0; i < running.Count; i++)
        {
            ref Tween t = ref CollectionsMarshal.AsSpan(running)[i];
            t.Time += dt;
            float share = t.Seconds <= 0 ? 1 : (t.Time - t.Delay) / t.Seconds;
            if (share < 0) continue;
            if (t.Loops)
            {
                if (t.Widget.Canvas?.Root == null) // removed; keeping it would keep whole windows in memory
                {
                    running.RemoveAt(i--);
                    continue;
                }
                Apply(t.Widget, t.Change, t.From + (t.To - t.From) * (0.5f - 0.5f * MathF.Cos(share * MathF.PI)));
                continue;
            }
            Apply(t.Widget, t.Change, t.From + (t.To - t.From) * Eased(t.Ease, Mathx.Clamp01(share)));
            if (share < 1) continue;
            Action? then = t.Then;
            running.RemoveAt(i--);
            then?.Invoke();
        }
    }

    public static float Eased(Ease ease, float t) => ease switch
    {
        Ease.In => t * t * t,
        Ease.Out => 1 - (1 - t) * (1 - t) * (1 - t),
        Ease.Pop => 1 + 2.2f * (t - 1) * (t - 1) * (t - 1) + 1.2f * (t - 1) * (t - 1), // goes about 5 % beyond the target, then back
        Ease.Sine => 0.5f - 0.5f * MathF.Cos(t * MathF.PI),
        _ => t,
    };

    internal static void Apply(Widget w, Change change, float v)
    {
        switch (change)
        {
            case Change.Alpha: w.Alpha = v; break;
            case Change.X: w.Offset = new Vector2(v, w.Offset.Y); break;
            case Change.Y: w.Offset = new Vector2(w.Offset.X, v); break;
            case Change.Scale: w.Scale = new Vector2(v); break;
            case Change.ScaleX: w.Scale = new Vector2(v, w.Scale.Y); break;
            case Change.ScaleY: w.Scale = new Vector2(w.Scale.X, v); break;
            case Change.Rotation: w.Rotation = v; break;
        }
    }
}

public static class Motion
{
    /// <summary>Animates a property in real time. If the widget isn't visible, it changes at once.</summary>
    public static T Animate<T>(this T widget, Change change, float from, float to, float seconds,
        Ease ease = Ease.Out, float delay = 0, Action? then = null) where T : Widget
    {
        if (widget.Canvas?.Root is { } root)
            root.Tweens.Start(new()
            {
                Widget = widget, Change = change, From = from, To = to, Seconds = seconds, Ease = ease, Delay = delay, Then = then,
            });
        else
        {
            Tweens.Apply(widget, change, to);
            then?.Invoke();
        }
        return widget;
    }

    /// <summary>Runs an action after this many real seconds. A later call for the same widget replaces it.</summary>
    public static void After(this Widget widget, float seconds, Action then) => widget.Animate(Change.Nothing, 0, 0, seconds, then: then);

    /// <summary>Moves back and forth while it is on the screen.</summary>
    public static T Swing<T>(this T widget, Change change, float from, float to, float seconds) where T : Widget
    {
        widget.Canvas?.Root?.Tweens.Start(new()
        {
            Widget = widget, Change = change, From = from, To = to, Seconds = seconds / 2, Ease = Ease.Sine, Loops = true,
        });
        return widget;
    }

    public static void StopMotion(this Widget widget) => widget.Canvas?.Root?.Tweens.Stop(widget);
}
