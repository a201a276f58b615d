namespace Corvane.Dravolin.Control.Devices;

/// <summary>
/// The behaviour of a button on the screen. The widget that draws it reports the pointer here, and shows <see cref="Visible"/> and
/// <see cref="HasBall"/>.
/// </summary>
public sealed class ControlButton : Component
{
    private bool pointerIn, pointerDown;

    public Action? ClickDelegate, HoldDelegate, DownDelegate, UpDelegate, ExitDelegate;
    /// <summary>The button was hidden while it was pressed, so no click will follow.</summary>
    public Action? GoneDelegate;

    /// <summary>The situation on the pitch needs this button.</summary>
    public bool Visible => Object.ActiveSelf;
    /// <summary>Decides which label the button shows: "shoot" or "slide", "pass" or "switch".</summary>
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

    /// <summary>Pressed and released on the button. Follows <see cref="PointerUp"/>.</summary>
    public void Click() => ClickDelegate?.Invoke();

    protected override void Update()
    {
        if (pointerIn && pointerDown) HoldDelegate?.Invoke();
    }

    /// <summary>A button that is hidden while it is pressed still reports the release.</summary>
    protected override void OnDisabled()
    {
        if (!pointerDown) return;
        pointerDown = false;
        UpDelegate?.Invoke();
        GoneDelegate?.Invoke();
    }
}
