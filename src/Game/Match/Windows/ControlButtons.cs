using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// The stick, the buttons and the trace of a swipe, as the current situation needs them. They are shown for touch screens, and for players with a
/// mouse who want buttons. Players with keys see only the pitch.
/// </summary>
public sealed class ControlButtons : GameWindow
{
    // Lengths in canvas units.
    // Sizes of the buttons.
    private const float Large = 136;
    private const float Usual = 116;
    // Distance of the three buttons from the right edge, and of all from the lower edge.
    private const float InCorner = 44;
    private const float BesideOne = 208;
    private const float BesideBoth = 352;
    private const float AtFoot = 28;
    // Room that hints leave on the right for a button, or for the taker of a corner there. The buttons then move up above him.
    private const float BesideButton = 228;
    private const float BesideTaker = 408;
    private const float AboveTaker = 170;
    private const double TakerGoneAfter = 0.8; // seconds after the kick until he has left the picture

    private const float Beyond = 1; // units beyond the line where the ball is out, so that there is nothing to press
    private const double PromptGoneAfter = 0.35; // seconds until a prompt has freed the place of the hints

    // Stick and buttons fade when a player runs under them.
    private const float AlphaOverPlayers = 0.5f; // to this opacity
    private const float FadeSpeed = 2.4f; // per second
    private const float Foresight = 0.35f; // seconds before he is there

    private readonly ThumbStick stick = new();
    private readonly StrokeView stroke = new();
    private readonly List<ThumbButton> buttons = [];
    private ThumbButton special = null!, swipeSpecial = null!;
    private PlayerInputManager? controls;
    private ControlHints hints = null!;
    private double promptSeen = double.NegativeInfinity, takerLeaves = double.NegativeInfinity;
    private float takenFrom;

    /// <summary>While one of these is visible, the controls aren't explained.</summary>
    public GameWindow[] Prompts { get; set; } = [];
    /// <summary>The referee's message while play rests, or advice during play.</summary>
    public GameWindow? Call { get; set; }

    /// <summary>The hints are still new to the player, so nothing else may take their place.</summary>
    public bool Teaches => !IsHidden && hints.IsRead;

    protected override Canvas Build() => new(WindowLayers.Controls)
    {
        Comes = From.Here,
        Children = { stick, stroke, (hints = new ControlHints()) },
    };

    /// <summary>Places the kick button in the corner and the others beside it, at the bottom of the picture, where the fewest players run.</summary>
    private void Take(PlayerInputManager manager)
    {
        controls = manager;
        foreach (ThumbButton old in buttons) MainCanvas.Children.Remove(old);
        buttons.Clear();
        Add(manager.ShootButton, Large, InCorner,
            (Icons.Shoot, "control_shoot", "Shoot"), (Icons.Tackle, "control_tackle", "Tackle"), (Icons.Pass, "control_throw", "Throw"));
        Add(manager.PassButton, Usual, BesideOne,
            (Icons.Pass, "control_pass", "Pass"), (Icons.Swap, "control_switch", "Switch"));
        var both = new ThumbButton.Sign(Icons.Sprint, "control_trick", "Trick") { Also = "control_sprint" };
        special = Add(manager.SpecialButton, Usual, BesideBoth,
            (Icons.Sprint, "control_sprint", "Sprint"), (Icons.Tackle, "control_slide", "Slide"), both);
        swipeSpecial = Add(manager.SwipeSpecialButton, Usual, InCorner,
            (Icons.Sprint, "control_sprint", "Sprint"), (Icons.Sprint, "control_sprint", "Sprint"), both);
        ThumbButton.Sign left = (Icons.Left, "button_left", "Left"), right = (Icons.Right, "button_right", "Right");
        Add(manager.JumpLeftButton, Large, BesideOne, left, left);
        Add(manager.JumpRightButton, Large, InCorner, right, right);
    }

    private ThumbButton Add(ControlButton control, float size, float right,
        ThumbButton.Sign withBall, ThumbButton.Sign without, ThumbButton.Sign? rarely = null)
    {
        var button = new ThumbButton(control, size, withBall, without, rarely) { Right = right, Bottom = AtFoot };
        buttons.Add(button);
        MainCanvas.Children.Add(button);
        return button;
    }

    protected override void LateUpdate()
    {
        if (PlayerInputManager.Instance is not { } now || IsHidden) return;
        if (now != controls) Take(now);
        bool isPrompted = Array.Exists(Prompts, p => !p.IsHidden);
        if (isPrompted) promptSeen = Time.UnscaledNow;
        if (!HasWork(now, isPrompted))
        {
            foreach (Widget widget in MainCanvas.Children) widget.Visible = false;
            // There is nothing to press yet, but explain what to do when the corner comes.
            if (ControlHints.IsTheirCorner(now) && !isPrompted && Call is not { IsHidden: false })
                hints.Follow(now, now.OnlyPoints, isQuiet: false);
            return;
        }
        ShowButtons(now);
        float corner = MakeRoomForTaker(now);
        stick.Follow(now.Joystick, now.IsSwipe, World.Ui);
        stroke.Follow(now.Trail, now.Eyes, World.Ui);
        Thin(stick, stick.Place);
        foreach (ThumbButton button in buttons) Thin(button, button.Frame);
        hints.Aside = corner > 0 ? InCorner + BesideTaker : swipeSpecial.Visible ? BesideButton : Theme.MarginX;
        hints.Follow(now, now.OnlyPoints, Time.UnscaledNow - promptSeen < PromptGoneAfter);
    }

    /// <summary>
    /// False at a goal, in a ceremony, while the ball is out, when the opponents take a corner, or when nobody plays. Nothing then covers the
    /// picture, and a tap is free for prompts.
    /// </summary>
    private bool HasWork(PlayerInputManager now, bool isPrompted)
    {
        if (!now.InputEnabled || now.OnlyWatches) return false;
        if (now is not { Task: SetPieceTask.None, Game: { IsMatch: true } game }) return true;
        bool isOut = now.Ball is { } ball
            && (isPrompted || (!game.IsPlaying // or the message is advice during play
                && (Call is { IsHidden: false } || PitchMeasures.ToBoards(ball.Position) < PitchMeasures.BoardDistance - Beyond))); // for throw-ins
        return !isOut && game.State != GameState.Corner;
    }

    private void ShowButtons(PlayerInputManager now)
    {
        bool isRare = now.Task == SetPieceTask.Throw || now.Allowed.HasFlag(Can.ForTricks);
        foreach (ThumbButton button in buttons) button.Follow(now.IsOnScreen, isRare);
        special.Right = now.ShootButton.Visible ? BesideBoth : InCorner; // the thumb's usual place, if nothing else is there
    }

    private void Thin(Widget glass, Rect place)
    {
        if (!glass.Visible) return;
        float wanted = Behind.Men(World, place) + Behind.Men(World, place, soon: Foresight) > Behind.Hardly ? AlphaOverPlayers : 1;
        glass.Alpha = Mathx.MoveTowards(glass.Alpha, wanted, FadeSpeed * Time.DeltaTime);
    }

    /// <summary>At near corners, moves a button or the stick up above the taker, where only boards are; but never while a thumb is on it.</summary>
    /// <returns>The x of that corner, or 0 if there is none.</returns>
    private float MakeRoomForTaker(PlayerInputManager now)
    {
        float corner = now.Task == SetPieceTask.Corner && now.Ball is { Position: { Z: < 0, X: var x } } ? x : 0;
        if (corner != 0) (takenFrom, takerLeaves) = (corner, Time.Now + TakerGoneAfter);
        float taker = Time.Now < takerLeaves ? takenFrom : 0;
        foreach (ThumbButton button in buttons)
        {
            if (!button.IsDown) button.Bottom = AtFoot + (taker > 0 ? AboveTaker : 0);
            if (taker > 0 && button.Right > InCorner) button.Visible = false; // it would still cover him
        }
        if (!now.Joystick.JoystickEvent) now.Joystick.Lift = taker < 0 ? AboveTaker : 0;
        return corner;
    }
}
