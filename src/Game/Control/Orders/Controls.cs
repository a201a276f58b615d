namespace Corvane.Dravolin.Control.Orders;

/// <summary>Puts the user's hands into a scene: one object with the stick, the buttons and what they steer.</summary>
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
        root.Add(manager); // before the stick: its orders are the newest when the footballers run
        root.Add(manager.Joystick);
        return manager;

        ControlButton Button(string name) => root.AddChild(name).Add<ControlButton>();
    }
}
