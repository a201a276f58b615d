using Corvane.Dravolin.Control.Devices;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Creates the user's controls in a scene: one object with the stick, the buttons and the manager behind them.</summary>
public static class Controls
{
    public static PlayerInputManager Create(World world)
    {
        SceneObject root = world.Create("controls");
        var manager = new PlayerInputManager
        {
            Joystick = new JoystickEventHandler(),
            PassButton = Button("pass"),
            ShootButton = Button("shoot"),
            SpecialButton = Button("special"),
            SwipeSpecialButton = Button("swipe special"),
            JumpLeftButton = Button("jump left"),
            JumpRightButton = Button("jump right"),
        };
        root.Add(manager); // before the stick, so that the stick's orders are the newest when the players move
        root.Add(manager.Joystick);
        return manager;

        ControlButton Button(string name) => root.AddChild(name).Add<ControlButton>();
    }
}
