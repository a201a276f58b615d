using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>One action of a level: its key or icon, and what it does.</summary>
internal sealed class HowToLine : Row
{
    private const float BesideSign = 58;

    private readonly Text cap = new("", new TextStyle(26, 800), Theme.White) { Left = 14, Right = 14 };
    private readonly Plate key;
    private readonly Image sign;
    private readonly Text words;
    private readonly string does;
    private readonly Texture button;

    /// <summary>Null for running and aiming, which several keys do together.</summary>
    public required ControlAction? Action { get; init; }
    /// <summary>Key of the text that names the action.</summary>
    public required string Word { get; init; }
    public required Texture Gesture { get; init; }
    /// <summary>A full description of the gesture, if the icon alone isn't clear.</summary>
    public required string? GestureInWords { get; init; }

    /// <param name="button">Icon of the button on the screen.</param>
    public HowToLine(string does, Texture button, float width) : base(12)
    {
        (this.does, this.button) = (does, button);
        key = new Plate(new Face(Theme.Azure) { Radius = 10, EdgeDepth = 5, Edge = Theme.Royal }) { Height = 46, Children = { cap } };
        sign = Widgets.Icon(button, 46, Theme.Azure);
        words = new Text(does, Theme.Body(28, 700), Theme.BodyOnWhite) { Wraps = true, MaxWidth = width - BesideSign };
        Children.Add(key, sign, words);
    }

    /// <summary>Shows the key, button or gesture of the device that the player uses now.</summary>
    public void Follow(InputSource source, PlayerInputManager controls)
    {
        bool points = controls.OnlyPoints, swipes = points && controls.IsSwipe;
        bool isMouseAlone = swipes && source == InputSource.Mouse, isMouseBesideKeys = !points && source == InputSource.Mouse;
        bool isShownByFinger = (swipes && Word is HowTo.Aims or HowTo.Lifts) || (isMouseAlone && Word == HowTo.Sprints);
        Visible = !isShownByFinger;
        bool clicks = isMouseBesideKeys && (Gesture == Icons.Click || Gesture == Icons.Drag);
        (key.Visible, sign.Visible) = (!points, points || clicks);
        string? byRightButton = !isMouseAlone ? null : Word switch
        {
            HowTo.Runs => "hint_run_there", // the icon shows which button
            HowTo.Tricks => "hint_mouse_trick",
            _ => null,
        };
        sign.Texture = byRightButton != null ? Icons.MouseRight : swipes || clicks ? Gesture : button;
        words.Value = byRightButton != null ? Loc.Get(byRightButton) : (swipes ? GestureInWords : null) ?? does;
        cap.Value = Action switch
        {
            null when source == InputSource.Gamepad => Loc.Get("hint_left_stick"),
            null => isMouseBesideKeys ? controls.Keys.CapsThatRunBesideMouse
                : Word == HowTo.Aims ? controls.Keys.CapsThatAim : controls.Keys.CapsThatRun,
            ControlAction.Special when isMouseBesideKeys => ControlKeys.SprintBesideMouse,
            { } action => controls.Keys.CapOf(action),
        };
    }
}
