namespace Corvane.Dravolin.Control.Orders;

/// <summary>What the stick tells whoever steers the footballers.</summary>
public interface IPlayerInputManager
{
    AbstractController? CurrentController { get; }
    /// <summary>Stick and buttons are on the screen.</summary>
    bool IsOnScreen { get; }
    /// <summary>The stick on the screen is pushed: once for every step of its own rate.</summary>
    void JoyStickEvent();
    /// <summary>Keys or a real stick are pushed.</summary>
    void GamepadEvent();
    void ControllerUp();
}
