using System.Numerics;

namespace Corvane.Engine.Ui;

public abstract partial class Widget
{
    /// <summary>It receives presses, which then don't reach anything behind it.</summary>
    protected internal virtual bool TakesPointer => false;
    /// <summary>The arrow keys can select it.</summary>
    protected internal virtual bool TakesFocus => false;

    /// <summary>The main button of its window, where the focus starts.</summary>
    public bool IsMain { get; set; }

    // All points are in canvas units, relative to the widget without its transformation, like Frame.
    protected internal virtual void OnPointerDown(Vector2 point) { }
    protected internal virtual void OnPointerDrag(Vector2 point, Vector2 move) { }
    /// <param name="inside">False if the finger has left the widget or another widget has taken over. Then it isn't a click.</param>
    protected internal virtual void OnPointerUp(Vector2 point, bool inside) { }
    protected internal virtual void OnPointerEnter() { }
    protected internal virtual void OnPointerExit() { }
    /// <summary>Enter, or A on a gamepad, while it has the focus.</summary>
    protected internal virtual void OnSubmit() => Refuse();
    /// <summary>An arrow key while it has the focus. Return true if it was used.</summary>
    protected internal virtual bool OnArrow(int x, int y) => false;

    /// <summary>Plays the click of a button, for anything else that can be pressed.</summary>
    protected void PlayClick() => Canvas?.Root?.ButtonPressed?.Invoke();

    /// <summary>Answers a press that has no effect: shakes the widget and plays a sound, so that the player knows he was heard.</summary>
    public void Refuse()
    {
        Canvas?.Root?.PressRefused?.Invoke();
        Shake();
    }

    private void Shake(float far = 24, int times = 5)
    {
        const float swing = 0.06f; // seconds from side to side
        this.Animate(Change.X, Offset.X, times == 0 ? 0 : far, swing, Ease.Sine, then: times == 0 ? null : () => Shake(far * -0.75f, times - 1));
    }

    /// <summary>It is now the target of the next press, by pointer or keys, or no longer is.</summary>
    protected internal virtual void OnAimed(bool isIt) { }

    /// <summary>Called when the arrow keys have selected it.</summary>
    public Action? Reached { get; set; }

    /// <summary>Where the arrow keys go from any widget inside. Null: to the closest one in that direction.</summary>
    protected internal virtual Widget? FocusBeside(int x, int y) => null;

    /// <summary>Q and E, or the gamepad's shoulder buttons, wherever the focus is. They turn pages.</summary>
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

    /// <summary>Whether a point is on the widget. Override it for round or slanted shapes.</summary>
    protected virtual bool Touches(Vector2 point) => Frame.Contains(point);

    /// <summary>Converts a point on the canvas to the widget's own untransformed space.</summary>
    internal Vector2 ToLocal(Vector2 point)
    {
        if (Parent != null) point = Parent.ToLocal(point);
        return IsMoved && Matrix3x2.Invert(Transform, out Matrix3x2 back) ? Vector2.Transform(point, back) : point;
    }

    /// <summary>Its visible position on the canvas, including all transformations.</summary>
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

    /// <summary>Its opacity including all its parents.</summary>
    internal float SeenAlpha => Alpha * (Parent?.SeenAlpha ?? 1);

    /// <summary>Neither the widget nor the focus frame around it is slanted like buttons.</summary>
    public bool IsUpright { get; init; }

    /// <summary>The widget and the focus frame around it are round.</summary>
    protected internal virtual bool IsRound => false;

    /// <summary>The focus frame is behind its children, so that a figure can step out of it.</summary>
    public bool StandsBeforeFocus { get; init; }

    /// <summary>The area that the focus frame surrounds.</summary>
    protected internal virtual Rect Outline => Seen;

    public Widget? Find(string name)
    {
        if (Name == name) return this;
        foreach (Widget child in Children.All)
            if (child.Find(name) is { } found) return found;
        return null;
    }
}
