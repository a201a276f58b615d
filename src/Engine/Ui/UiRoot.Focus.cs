using System.Numerics;
using Corvane.Engine.Input;

namespace Corvane.Engine.Ui;

/// <summary>Decides which widget has the focus: where it starts in a window, and where the arrows move it.</summary>
public sealed partial class UiRoot
{
    private Widget? focus;
    /// <summary>The focus of the last frame, before a new window took it.</summary>
    private Widget? worked;
    private Rect workedAt;
    private Canvas? lastWindow;
    /// <summary>From where the arrows went up to the bar. Down leads back there.</summary>
    private Widget? belowBar;

    /// <summary>The widget that the keys control. Its frame is only drawn while keys or a gamepad are used.</summary>
    public Widget? Focus
    {
        get => focus is { IsShown: true, TakesFocus: true } ? focus : null;
        set
        {
            focus = value;
            if (value?.Canvas is { } canvas && canvas != KeyWindow) canvas.LeftAt = value; // its window is still covered, and begins there later
        }
    }

    public bool ShowsFocus => Focus != null && World.Input.LastSource is InputSource.Keyboard or InputSource.Gamepad;

    /// <summary>
    /// Chooses the focus of the front window. In a new window it starts at the main button, even after a press on a permanent bar. In a window that
    /// was covered by a question, it returns to where it was.
    /// </summary>
    private void KeepFocus(Canvas window)
    {
        bool isNew = window != lastWindow;
        if (isNew && lastWindow is { IsOpen: true }) lastWindow.LeftAt = worked;
        lastWindow = window;
        bool isGone = !isNew && focus != null && Focus == null;
        if (Focus is not { } now || now.Canvas != window && (isNew || !Joins(now.Canvas!, window)))
            focus = (isGone ? Heir(window) : null) ?? LeftBehind(window) ?? MainAction(window) ?? MainActionBeside(window) ?? First(window);
        worked = focus;
        if (worked != null) workedAt = worked.Seen;
    }

    private static Widget? LeftBehind(Canvas window) => window.LeftAt is { IsShown: true, TakesFocus: true } was ? was : null;

    /// <summary>The topmost widget to press, so that the focus is always visible. If there is only text, the back button.</summary>
    private Widget? First(Canvas window) => Nearest(window, new Rect(0, 0, window.Frame.Width, 0), Vector2.UnitY, null) ?? InBar(window);

    private Widget? InBar(Canvas window)
    {
        foreach (Canvas bar in canvases)
            if (Joins(bar, window) && Nearest(bar, default, Vector2.UnitY, null) is { } back) return back;
        return null;
    }

    private void MoveFocus(Canvas window, int x, int y)
    {
        if (Focus is not { } from) return;
        Widget? next = null;
        for (Widget? w = from.Parent; w != null && next == null; w = w.Parent) next = w.FocusBeside(x, y);
        bool isTold = next != null;
        next ??= Nearest(window, from.Seen, x != 0 ? new Vector2(x, 0) : new Vector2(0, y), from);
        if (x != 0 && from.Canvas != window) next ??= Nearest(window, from.Seen, new Vector2(x, 0), null); // beyond the bar's last button
        if (y < 0 && from.Canvas == window) next ??= InBar(window); // the bar is above everything, however far to the side its buttons are
        if (next == null)
        {
            if (!arrows.IsRepeating) from.Refuse();
            return;
        }
        if (from.Canvas == window && next.Canvas != window) belowBar = from;
        bool returns = from.Canvas != window && next.Canvas == window && belowBar is { IsShown: true, TakesFocus: true } && belowBar.Canvas == window;
        if (returns) next = belowBar!;
        ScrollView? scroll = ScrollAbove(next);
        if (!isTold && !returns && scroll != ScrollAbove(from)) next = scroll?.Entrance?.Invoke() ?? next;
        focus = next;
        scroll?.Reveal(next);
        next.Reached?.Invoke();
        FocusMoved?.Invoke();
    }

    private bool IsBare(ScrollView list, Vector2 point)
    {
        if (!list.Seen.Contains(point)) return false;
        Widget? hit = HitAt(point);
        while (hit != null && hit != list) hit = hit.Parent;
        return hit != null;
    }

    /// <summary>Where the focus starts.</summary>
    private static Widget? MainAction(Widget below)
    {
        if (!below.Visible) return null;
        if (below is { IsMain: true, TakesFocus: true }) return below;
        foreach (Widget child in below.Children)
            if (MainAction(child) is { } found) return found;
        return null;
    }

    private Widget? MainActionBeside(Canvas window)
    {
        foreach (Canvas canvas in canvases)
            if (Joins(canvas, window) && MainAction(canvas) is { } found) return found;
        return null;
    }

    /// <summary>The new focus if the old widget has disappeared or is disabled: the most useful one, or the closest of several.</summary>
    private Widget? Heir(Canvas window)
    {
        Widget? best = null;
        (int Worth, float Near) most = default;
        Look(window);
        if (best != null && !World.Input.IsByPointer) ScrollAbove(best)?.Reveal(best); // with a pointer, nothing moves by itself
        return best;

        void Look(Widget w)
        {
            if (!w.Visible) return;
            if (w.TakesFocus)
            {
                (int, float) its = ((w.TakesPointer ? 2 : 0) + (w.IsMain ? 1 : 0), -Vector2.DistanceSquared(w.Seen.Center, workedAt.Center));
                if (best == null || its.CompareTo(most) > 0) (best, most) = (w, its);
            }
            foreach (Widget child in w.Children) Look(child);
        }
    }

    /// <summary>Widgets farther to the side than this, relative to their distance ahead, aren't in that direction. Equals 60 degrees.</summary>
    private const float Steepest = 1.73f;

    /// <summary>
    /// The next widget in a direction. Distances are measured between edges, so that size doesn't matter. Widgets straight ahead come first; others
    /// must begin beyond this one. Widgets that are scrolled out of view or covered don't count. A bar is above a window, not next to it. If nothing
    /// else is above or below, the target may be far to the side, because it couldn't be reached otherwise.
    /// </summary>
    private Widget? Nearest(Canvas window, Rect from, Vector2 way, Widget? but)
    {
        Widget? best = null, aslant = null;
        float least = float.MaxValue, leastAslant = float.MaxValue;
        ScrollView? list = but == null ? null : ScrollAbove(but);
        foreach (Canvas canvas in canvases)
            if (canvas == (but?.Canvas ?? window) || way.X == 0 && (canvas == window || but != null && Joins(canvas, window))) Look(canvas);
        return best ?? aslant;

        void Look(Widget w)
        {
            if (!w.Visible) return;
            if (w.TakesFocus && w != but)
            {
                Rect to = w.Seen;
                Vector2 d = to.Center - from.Center, reach = (to.Size + from.Size) / 2, larger = Vector2.Max(to.Size, from.Size);
                (float along, float aside) = (Vector2.Dot(d, way), MathF.Abs(way.X != 0 ? d.Y : d.X));
                (float room, float width, float length) = way.X != 0 ? (reach.X, reach.Y, larger.X) : (reach.Y, reach.X, larger.Y);
                float gap = MathF.Max(0, aside - width), cost = MathF.Max(0, along - room) + 2 * gap + 0.3f * aside;
                bool lies = along > 1 && (gap == 0 || along >= length / 2 && aside <= Steepest * along) && cost < least;
                bool liesAslant = way.X == 0 && along >= room && cost < leastAslant;
                if ((lies || liesAslant) && (ScrollAbove(w) is not { } scroll || scroll == list || IsBare(scroll, to.Center)))
                {
                    if (lies) (best, least) = (w, cost);
                    if (liesAslant) (aslant, leastAslant) = (w, cost);
                }
            }
            foreach (Widget child in w.Children) Look(child);
        }
    }
}
