namespace Corvane.Dravolin.Control.Orders;

/// <summary>
/// What a button on the screen means while it is pressed; how it looks is the interface's business. The widget reports
/// the pointer here and shows <see cref="Visible"/> and <see cref="HasBall"/>.
/// </summary>
public sealed class ControlButton : Component
{
    private bool pointerIn, pointerDown;

    public Action? ClickDelegate, HoldDelegate, DownDelegate, UpDelegate, ExitDelegate;
    /// <summary>It has gone away under the finger: what was pressed will never be let go on it.</summary>
    public Action? GoneDelegate;

    /// <summary>Wanted by the situation on the pitch.</summary>
    public bool Visible => Object.ActiveSelf;
    /// <summary>Which of the two faces it shows: "shoot" or "slide", "pass" or "switch".</summary>
    public bool HasBall { get; private set; }

    public void SetHasBall(bool b) => HasBall = b;

    public void PointerDown()
    {
        pointerDown = true;
        DownDelegate?.Invoke();
    }

    public void PointerEnter() => pointerIn = true;

    public void PointerExit()
    {
        if (pointerIn) ExitDelegate?.Invoke();
        pointerIn = false;
    }

    public void PointerUp()
    {
        pointerDown = false;
        UpDelegate?.Invoke();
    }

    /// <summary>Pressed and let go on the button; comes after <see cref="PointerUp"/>.</summary>
    public void Click() => ClickDelegate?.Invoke();

    protected override void Update()
    {
        if (pointerIn && pointerDown) HoldDelegate?.Invoke();
    }

    /// <summary>A button that goes away under the finger still reports its release.</summary>
    protected override void OnDisabled()
    {
        if (!pointerDown) return;
        pointerDown = false;
        UpDelegate?.Invoke();
        GoneDelegate?.Invoke();
    }
}
