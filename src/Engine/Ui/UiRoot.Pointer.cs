using System.Numerics;
using Corvane.Engine.Input;

namespace Corvane.Engine.Ui;

public sealed partial class UiRoot
{
    /// <summary>A finger that has moved this far drags the list, and no longer presses the button.</summary>
    private const float DragThreshold = 14;

    private struct Hold
    {
        public int Finger;
        public Widget Widget;
        public Vector2 Start, Last;
        public bool Inside, Scrolls;
    }

    private readonly List<Hold> holds = [];
    private readonly List<ScrollView> gliding = [];
    private Widget? hovered;

    /// <summary>Whether a widget is at this point (pixels, y upwards), so that the pitch must not react.</summary>
    public bool Covers(Vector2 pixel)
    {
        Layout(); // a window may have opened in this frame
        Vector2 point = ToCanvas(pixel);
        foreach (Hold hold in holds)
            if (Vector2.DistanceSquared(hold.Last, point) < 1) return true; // the widget may have closed its window with this press
        return HitAt(point) != null;
    }

    private Widget? HitAt(Vector2 point)
    {
        for (int i = canvases.Count - 1; i >= 0; i--)
            if (canvases[i].IsOpen && canvases[i].Order >= PaintsFrom && canvases[i].Hit(point) is { } hit) return hit;
        return null;
    }

    private void DispatchPointer()
    {
        InputState input = World.Input;
        if (clicked is var (_, _, since) && input.Now - since > DoubleClick) clicked = null; // it would keep its window in memory
        // Released fingers are kept for one more frame, so that the game sees what the release belonged to.
        for (int i = holds.Count - 1; i >= 0; i--)
            if (holds[i].Widget == null!) holds.RemoveAt(i);
        for (int i = 0; i < input.Touches.Count; i++)
        {
            Touch touch = input.Touches[i];
            Vector2 point = ToCanvas(touch.Position);
            if (touch.Phase == TouchPhase.Began) Begin(touch.Finger, point);
            else
                for (int k = 0; k < holds.Count; k++)
                    if (holds[k].Finger == touch.Finger && holds[k].Widget != null!) Go(k, touch.Phase, point);
        }
        Hover(input.IsByPointer ? HitAt(ToCanvas(input.Pointer)) : null);
        if (input.Wheel != 0 && HitAt(ToCanvas(input.Pointer)) is { } below) (ScrollAbove(below) ?? ListBeside(below))?.Wheel(input.Wheel);
    }

    /// <summary>Maximum seconds between the two presses of a double-click.</summary>
    private const double DoubleClick = 0.3;

    private (Canvas Window, Vector2 Point, double Since)? clicked;

    /// <summary>The first click has opened or closed a window, so the second one wasn't meant for what is there now.</summary>
    private bool IsSecondHalf(Vector2 point, Widget hit) =>
        clicked is var (window, before, _) && hit.Canvas != window && Vector2.Distance(before, point) < DragThreshold;

    private void Begin(int finger, Vector2 point)
    {
        if (HitAt(point) is not { } hit || !hit.Canvas!.Hears() || IsSecondHalf(point, hit)) return;
        clicked = (hit.Canvas, point, World.Input.Now);
        focus = null;
        ScrollAbove(hit)?.Stop();
        holds.Add(new Hold { Finger = finger, Widget = hit, Start = point, Last = point, Inside = true });
        hit.OnPointerDown(hit.ToLocal(point));
    }

    private const float Shrinks = 0.06f;

    private void Go(int index, TouchPhase phase, Vector2 point)
    {
        Hold hold = holds[index];
        Widget widget = hold.Widget;
        bool gone = !widget.IsShown;
        Vector2 local = widget.ToLocal(point);
        if (phase is TouchPhase.Ended or TouchPhase.Cancelled || gone)
        {
            (hold.Widget, hold.Last) = (null!, point);
            holds[index] = hold;
            // A pressed button shrinks, so a press on its edge still counts.
            Vector2 inwards = Vector2.Lerp(point, widget.Seen.Center, Shrinks);
            widget.OnPointerUp(local, phase == TouchPhase.Ended && !gone && (hold.Scrolls || HitAt(point) == widget || HitAt(inwards) == widget));
            if (widget is ScrollView { IsGliding: true } view) Glides(view);
            return;
        }
        if (!hold.Scrolls && Vector2.Distance(point, hold.Start) > DragThreshold && widget is not Slider
            && ScrollAbove(widget) is { } scroll && scroll.Wants(point - hold.Start))
        {
            if (widget != scroll)
            {
                widget.OnPointerUp(local, false);
                scroll.OnPointerDown(scroll.ToLocal(hold.Start));
                hold.Last = hold.Start; // the list follows the finger
            }
            (hold.Widget, hold.Scrolls) = (widget = scroll, true);
            local = scroll.ToLocal(point);
        }
        bool inside = hold.Scrolls || HitAt(point) == widget;
        if (inside != hold.Inside)
        {
            hold.Inside = inside;
            if (inside) widget.OnPointerEnter(); else widget.OnPointerExit();
        }
        Vector2 move = point - hold.Last;
        hold.Last = point;
        holds[index] = hold;
        if (move != Vector2.Zero || widget is ScrollView) widget.OnPointerDrag(local, move);
    }

    internal void Glides(ScrollView view)
    {
        if (!gliding.Contains(view)) gliding.Add(view);
    }

    private void Hover(Widget? now)
    {
        if (now == hovered) return;
        hovered?.OnPointerExit();
        hovered = now;
        now?.OnPointerEnter();
    }

    /// <summary>The only list in the same part of the window, so that the wheel also works over its tabs. Null if there are several.</summary>
    private static ScrollView? ListBeside(Widget widget)
    {
        for (Widget? part = widget.Parent; part != null; part = part.Parent)
        {
            int lists = 0;
            ScrollView? found = null;
            Count(part, ref lists, ref found);
            if (lists > 0) return lists == 1 ? found : null;
        }
        return null;

        static void Count(Widget below, ref int lists, ref ScrollView? found)
        {
            if (!below.Visible) return;
            if (below is ScrollView view && view.Range != Vector2.Zero) (lists, found) = (lists + 1, view);
            else foreach (Widget child in below.Children) Count(child, ref lists, ref found);
        }
    }

    private static ScrollView? ScrollAbove(Widget widget)
    {
        for (Widget? w = widget; w != null; w = w.Parent)
            if (w is ScrollView view) return view;
        return null;
    }
}
