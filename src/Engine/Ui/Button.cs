using System.Numerics;

namespace Corvane.Engine.Ui;

/// <summary>Something to press. Its look comes from its children, or from a theme's own type of button.</summary>
public class Button : Widget
{
    /// <summary>Size under the mouse and under the finger; seconds from one to the other.</summary>
    private const float Hovered = 1.02f, Pressed = 0.97f;
    protected const float Feel = 0.08f;

    private bool enabled = true;

    /// <summary>A disabled button still blocks presses on what is behind it.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            IsPressed &= value;
            OnEnabledChanged();
        }
    }

    public Action? Clicked { get; set; }
    public bool IsPressed { get; private set; }
    public bool IsHovered { get; private set; }

    protected internal override bool TakesPointer => true;
    protected internal override bool TakesFocus => enabled;

    protected internal override void OnPointerDown(Vector2 point)
    {
        IsPressed = enabled;
        OnTouched();
        if (!enabled) Refuse();
    }

    protected internal override void OnPointerUp(Vector2 point, bool inside)
    {
        bool clicked = IsPressed && inside;
        IsPressed = false;
        OnTouched();
        if (clicked) Click();
    }

    protected internal override void OnPointerEnter()
    {
        IsHovered = true;
        OnTouched();
    }

    protected internal override void OnPointerExit()
    {
        IsHovered = false;
        OnTouched();
    }

    protected internal override void OnSubmit()
    {
        if (!enabled)
        {
            Refuse();
            return;
        }
        GiveWay();
        Click();
    }

    /// <summary>Looks pressed for a moment when a key presses it.</summary>
    protected virtual void GiveWay() => this.Animate(Change.Scale, Pressed, IsHovered ? Hovered : 1, 2 * Feel);

    private void Click()
    {
        if (Canvas?.Root is { } root)
        {
            root.PressedAt = Seen;
            root.ButtonPressed?.Invoke();
        }
        OnClick();
        Clicked?.Invoke();
    }

    protected virtual void OnClick() { }
    protected virtual void OnEnabledChanged() { }

    /// <summary>Shows whether it is hovered or pressed.</summary>
    protected virtual void OnTouched() =>
        this.Animate(Change.Scale, Scale.X, !enabled ? 1 : IsPressed ? Pressed : IsHovered ? Hovered : 1, Feel);
}

/// <summary>A switch with the states on and off.</summary>
public class Toggle : Button
{
    public bool IsOn { get; set; }
    public Action<bool>? Changed { get; set; }

    protected override void OnClick()
    {
        IsOn = !IsOn;
        Changed?.Invoke(IsOn);
    }
}
