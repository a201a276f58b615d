using System.Numerics;

namespace Corvane.Engine.Ui;

public abstract partial class Widget
{
    /// <summary>Presses on this widget belong to it and not to what lies behind.</summary>
    protected internal virtual bool TakesPointer => false;
    /// <summary>Can be reached with the arrow keys.</summary>
    protected internal virtual bool TakesFocus => false;

    /// <summary>What its window is there for: the keys begin here.</summary>
    public bool IsMain { get; set; }

    // All points are canvas units in the widget's own untransformed picture, as Frame is.
    protected internal virtual void OnPointerDown(Vector2 point) { }
    protected internal virtual void OnPointerDrag(Vector2 point, Vector2 move) { }
    /// <param name="inside">False when the finger has left the widget or something else has taken it over: no click.</param>
    protected internal virtual void OnPointerUp(Vector2 point, bool inside) { }
    protected internal virtual void OnPointerEnter() { }
    protected internal virtual void OnPointerExit() { }
    /// <summary>Enter or the pad's A, pressed while it has the focus.</summary>
    protected internal virtual void OnSubmit() { }
    /// <summary>An arrow key while it has the focus; true when it has used it.</summary>
    protected internal virtual bool OnArrow(int x, int y) => false;

    /// <summary>The next press would be for it, by the pointer or by keys; or no longer.</summary>
    protected internal virtual void OnAimed(bool isIt) { }

    /// <summary>The arrow keys have come to it.</summary>
    protected internal virtual void OnReached() { }

    /// <summary>Where the arrow keys go from anything inside it; null: to whatever is nearest that way.</summary>
    protected internal virtual Widget? FocusBeside(int x, int y) => null;

    /// <summary>Q and E or the pad's shoulders, wherever the focus is: pages are turned with them.</summary>
    protected internal virtual bool OnTurn(int way) => false;

    internal Widget? Hit(Vector2 point)
    {
        if (!visible || Alpha <= 0) return null;
        if (IsMoved)
        {
            if (!Matrix3x2.Invert(Transform, out Matrix3x2 back)) return null;
            point = Vector2.Transform(point, back);
        }
        if (ClipsChildren && !Frame.Contains(point)) return null;
        for (int i = Children.Count - 1; i >= 0; i--)
            if (Children[i].Hit(point) is { } hit) return hit;
        return TakesPointer && Touches(point) ? this : null;
    }

    /// <summary>Whether a point lies on the widget; round or leaned ones may look closer.</summary>
    protected virtual bool Touches(Vector2 point) => Frame.Contains(point);

    /// <summary>From the canvas into this widget's own untransformed picture.</summary>
    internal Vector2 ToLocal(Vector2 point)
    {
        if (Parent != null) point = Parent.ToLocal(point);
        return IsMoved && Matrix3x2.Invert(Transform, out Matrix3x2 back) ? Vector2.Transform(point, back) : point;
    }

    /// <summary>Where it is seen on the canvas, with all that moves it.</summary>
    public Rect Seen
    {
        get
        {
            Matrix3x2 all = Matrix3x2.Identity;
            for (Widget? w = this; w != null; w = w.Parent)
                if (w.IsMoved) all *= w.Transform;
            return Rect.Around(
                Vector2.Transform(new(Frame.X, Frame.Y), all), Vector2.Transform(new(Frame.Right, Frame.Y), all),
                Vector2.Transform(new(Frame.X, Frame.Bottom), all), Vector2.Transform(new(Frame.Right, Frame.Bottom), all));
        }
    }

    /// <summary>Its opacity with all that it lies in.</summary>
    internal float SeenAlpha => Alpha * (Parent?.SeenAlpha ?? 1);

    /// <summary>It does not lean as buttons do, nor does the mark of the focus around it.</summary>
    public bool IsUpright { get; init; }

    /// <summary>It is round, and so is the mark of the focus around it.</summary>
    protected internal virtual bool IsRound => false;

    /// <summary>The mark of the focus lies behind its children: somebody steps out of it.</summary>
    public bool StandsBeforeFocus { get; init; }

    /// <summary>What the mark of the focus surrounds.</summary>
    protected internal virtual Rect Outline => Seen;

    public Widget? Find(string name)
    {
        if (Name == name) return this;
        foreach (Widget child in Children.All)
            if (child.Find(name) is { } found) return found;
        return null;
    }
}
