using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.UI;

/// <summary>A key, named as on the device that the user plays with. Hidden from users who play without keys.</summary>
public sealed class DeviceKey
{
    private readonly Text name;
    private readonly string onKeyboard, onPad;

    public Plate Cap { get; }

    public DeviceKey(float height, string onKeyboard = "R", string onPad = "Y")
    {
        (this.onKeyboard, this.onPad) = (onKeyboard, onPad);
        name = new Text("", new TextStyle(height * 0.57f, 800), Theme.Ink) { Left = height / 3, Right = height / 3 };
        Cap = Signs.KeyCap(name, height);
    }

    public void Follow(InputState hands)
    {
        Cap.Visible = !PlayerSettings.OnlyPoints(hands);
        name.Value = hands.LastSource == InputSource.Gamepad ? onPad : onKeyboard;
    }
}
