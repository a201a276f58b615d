namespace Corvane.Dravolin.Control.Devices;

/// <summary>What the stick needs from the code that steers the players.</summary>
public interface IPlayerInputManager
{
    AbstractController? CurrentController { get; }
    /// <summary>The stick and the buttons are shown on the screen.</summary>
    bool IsOnScreen { get; }
    /// <summary>The stick on the screen is pushed. Called as often as the stick's own rate says.</summary>
    void JoyStickEvent();
    /// <summary>Keys or a gamepad's stick are pushed.</summary>
    void GamepadEvent();
    void ControllerUp();
}
