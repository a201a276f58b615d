using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// The stick, the buttons and the stroke of a swipe, as the controls want them at this moment. They are there for fingers, and
/// for a mouse that has asked for buttons; whoever has keys sees the pitch alone.
/// </summary>
public sealed class ControlButtons : GameWindow
{
    /// <summary>Sizes of the buttons; canvas units, as all lengths here.</summary>
    private const float Large = 136, Usual = 116;
    /// <summary>From the right edge: the button in the corner, the next one and the third; and all of them from the lower edge.</summary>
    private const float InCorner = 44, BesideOne = 208, BesideBoth = 352, AtFoot = 28;
    /// <summary>Room that hints leave at the right for a button, or for the taker of a corner there; so high the button rises above him.</summary>
    private const float BesideButton = 228, BesideTaker = 408, AboveTaker = 170;
    /// <summary>Seconds after the kick in which the picture leaves him.</summary>
    private const double TakerLeaves = 0.8;
    /// <summary>Units of the pitch: so far beyond the lines the ball is out, and nobody has anything to press.</summary>
    private const float Beyond = 1;
    /// <summary>Seconds in which a prompt leaves the place where the hints stand.</summary>
    private const double PromptLeaves = 0.35;
    /// <summary>
    /// Stick and buttons fade when a man runs under them: to this share, by so much in a second, and so many seconds before he is there.
    /// </summary>
    private const float OverMen = 0.5f, FadesBy = 2.4f, Ahead = 0.35f;

    private readonly ThumbStick stick = new();
    private readonly StrokeView stroke = new();
    private readonly List<ThumbButton> buttons = [];
    private ThumbButton special = null!, swipeSpecial = null!;
    private PlayerInputManager? controls;
    private ControlHints hints = null!;
    private double promptSeen = double.NegativeInfinity, takerLeaves = double.NegativeInfinity;
    private float takenFrom;

    /// <summary>While one of them is up, nobody explains the controls.</summary>
    public GameWindow[] Prompts { get; set; } = [];
    /// <summary>What the referee says: while it is read, play rests.</summary>
    public GameWindow? Call { get; set; }

    /// <summary>The hints are news to him: nothing else comes in their place.</summary>
    public bool Teaches => !IsHidden && hints.IsRead;

    protected override Canvas Build() => new(WindowLayers.Controls)
    {
        Comes = From.Here,
        Children = { stick, stroke, (hints = new ControlHints()) },
    };

    /// <summary>The kick in the corner, the others beside it, all at the foot of the picture: there the fewest men run.</summary>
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
            // There is nothing to press yet, but he hears what he can do when it comes.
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
        hints.Follow(now, now.OnlyPoints, Time.UnscaledNow - promptSeen < PromptLeaves);
    }

    /// <summary>
    /// Not at a goal, in a ceremony, while the ball is out, when they take a corner, or where nobody plays: then nothing lies over the
    /// picture, and a tap belongs to whoever waits for one.
    /// </summary>
    private bool HasWork(PlayerInputManager now, bool isPrompted)
    {
        if (!now.InputEnabled || now.OnlyWatches) return false;
        if (now is not { Task: SetPieceTask.None, Game: { IsMatch: true } game }) return true;
        bool isOut = now.Ball is { } ball
            && (isPrompted || Call is { IsHidden: false }
                || (!game.IsPlaying && PitchMeasures.ToBoards(ball.Position) < PitchMeasures.BoardDistance - Beyond)); // a throw comes from out there
        return !isOut && game.State != GameState.Corner;
    }

    private void ShowButtons(PlayerInputManager now)
    {
        bool isRare = now.Task == SetPieceTask.Throw || now.Allowed.HasFlag(Can.ForTricks);
        foreach (ThumbButton button in buttons) button.Follow(now.IsOnScreen, isRare);
        special.Right = now.ShootButton.Visible ? BesideBoth : InCorner; // the corner is the thumb's, if nothing else is there
    }

    private void Thin(Widget glass, Rect place)
    {
        if (!glass.Visible) return;
        float wanted = Behind.Men(World, place) + Behind.Men(World, place, soon: Ahead) > Behind.Hardly ? OverMen : 1;
        glass.Alpha = Mathx.MoveTowards(glass.Alpha, wanted, FadesBy * Time.DeltaTime);
    }

    /// <summary>
    /// At the near corners button or stick rises above the taker, where only boards are; but never under the thumb that holds it.
    /// </summary>
    /// <returns>Where that corner lies along the pitch; 0: there is none.</returns>
    private float MakeRoomForTaker(PlayerInputManager now)
    {
        float corner = now.Task == SetPieceTask.Corner && now.Ball is { Position: { Z: < 0, X: var x } } ? x : 0;
        if (corner != 0) (takenFrom, takerLeaves) = (corner, Time.Now + TakerLeaves);
        float taker = Time.Now < takerLeaves ? takenFrom : 0;
        foreach (ThumbButton button in buttons)
        {
            if (!button.IsDown) button.Bottom = AtFoot + (taker > 0 ? AboveTaker : 0);
            if (taker > 0 && button.Right > InCorner) button.Visible = false; // it would still lie on him
        }
        if (!now.Joystick.JoystickEvent) now.Joystick.Lift = taker < 0 ? AboveTaker : 0;
        return corner;
    }
}
