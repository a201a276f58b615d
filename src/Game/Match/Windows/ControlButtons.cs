using System.Numerics;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// The stick, the buttons and the stroke of a swipe, as the controls want them at this moment. They are there for fingers, and
/// for a mouse that has asked for buttons; whoever has keys sees the pitch alone.
/// </summary>
public sealed class ControlButtons : GameWindow
{
    private readonly StickView stick = new();
    private readonly StrokeView stroke = new();
    private readonly List<ThumbButton> buttons = [];
    private ThumbButton special = null!, swipeSpecial = null!, shoot = null!;
    private PlayerInputManager? controls;
    private ControlHints hints = null!;
    private const float BesideButton = 228, BesideTaker = 408, AboveTaker = 170, InCorner = 48, BesideOne = 214, BesideBoth = 358, AtFoot = 36;
    private const float Large = 150, Usual = 128;
    /// <summary>So far outside the ball is out: nobody has anything to press.</summary>
    private const float Beyond = 1;
    /// <summary>Seconds in which a prompt leaves the place where the hints stand.</summary>
    private const double PromptLeaves = 0.35;
    private double promptSeen = double.NegativeInfinity;

    /// <summary>While one of them is up, nobody explains the controls.</summary>
    public GameWindow[] Prompts { get; set; } = [];
    /// <summary>What the referee says: while it is read, play rests.</summary>
    public GameWindow? Call { get; set; }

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
        shoot = Add(manager.ShootButton, Large, InCorner, AtFoot, ThumbButton.Sun,
            (Icons.Shoot, "control_shoot", "Shoot"), (Icons.Tackle, "control_tackle", "Tackle"), (Icons.Pass, "control_throw", "Throw"));
        Add(manager.PassButton, Usual, BesideOne, AtFoot, ThumbButton.White, (Icons.Pass, "control_pass", "Pass"), (Icons.Swap, "control_switch", "Switch"));
        var both = new ThumbButton.Sign(Icons.Sprint, "control_trick", "Trick") { Also = "control_sprint" };
        special = Add(manager.SpecialButton, Usual, BesideBoth, AtFoot, ThumbButton.Azure,
            (Icons.Sprint, "control_sprint", "Sprint"), (Icons.Tackle, "control_slide", "Slide"), both);
        swipeSpecial = Add(manager.SwipeSpecialButton, Usual, InCorner, AtFoot, ThumbButton.Azure,
            (Icons.Sprint, "control_sprint", "Sprint"), (Icons.Sprint, "control_sprint", "Sprint"), both);
        Add(manager.JumpLeftButton, Large, BesideOne, AtFoot, ThumbButton.White, (Icons.Left, "button_left", "Left"), (Icons.Left, "button_left", "Left"));
        Add(manager.JumpRightButton, Large, InCorner, AtFoot, ThumbButton.White, (Icons.Right, "button_right", "Right"), (Icons.Right, "button_right", "Right"));
    }

    private ThumbButton Add(ControlButton control, float size, float right, float bottom, Face face,
        ThumbButton.Sign withBall, ThumbButton.Sign without, ThumbButton.Sign? rarely = null)
    {
        var button = new ThumbButton(control, face, size, withBall, without, rarely) { Right = right, Bottom = bottom };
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
        bool isOut = now is { Task: SetPieceTask.None, Game.IsMatch: true, Ball: { } ball }
            && (isPrompted || Call is { IsHidden: false } || PitchMeasures.ToBoards(ball.Position) < PitchMeasures.BoardDistance - Beyond);
        bool isTheirCorner = now is { Task: SetPieceTask.None, Game: { IsMatch: true, State: GameState.Corner } };
        if (!now.InputEnabled || isOut || isTheirCorner || now is { TeamA.IsPlayerControlled: false, TeamB.IsPlayerControlled: false })
        {
            // A goal, a ceremony, the ball is out, they take a corner, or nobody plays: nothing lies over the picture, and a tap belongs to
            // whoever waits for one.
            foreach (Widget widget in MainCanvas.Children) widget.Visible = false;
            return;
        }
        bool touches = now.IsOnScreen;
        bool isRare = now.Task == SetPieceTask.Throw || now.Allowed.HasFlag(Can.ForTricks);
        // A mouse sprints by the stick, which it cannot let go for a button: to it that one is for tricks.
        bool onlyTricks = now.IsSwipe && World.Input.LastSource == InputSource.Mouse;
        foreach (ThumbButton button in buttons) button.Follow(touches, isRare || onlyTricks);
        if (onlyTricks && !now.SwipeSpecialButton.HasBall) swipeSpecial.Visible = false;
        special.Right = now.ShootButton.Visible ? BesideBoth : InCorner; // the corner is the thumb's, if nothing else is there
        // At the near corners button or stick rises above the taker, where only boards are; but never under the thumb that holds it.
        float corner = now.Task == SetPieceTask.Corner && now.Ball is { Position: { Z: < 0, X: var x } } ? x : 0;
        if (!shoot.IsDown) shoot.Bottom = AtFoot + (corner > 0 ? AboveTaker : 0);
        if (!now.Joystick.JoystickEvent) now.Joystick.Lift = corner < 0 ? AboveTaker : 0;
        stick.Follow(now.Joystick, now.IsSwipe, now.SprintsByStick, World.Ui);
        stroke.Follow(now.Trail, World.Ui);
        hints.Aside = corner > 0 ? InCorner + BesideTaker : swipeSpecial.Visible ? BesideButton : Theme.MarginX;
        hints.Follow(now, touches, Time.UnscaledNow - promptSeen < PromptLeaves);
    }
}

/// <summary>A round button for the thumb, with one face for play with the ball, one without, and perhaps one for throw-ins.</summary>
internal sealed class ThumbButton : Widget
{
    internal readonly record struct Sign(Texture Icon, string Key, string Name)
    {
        /// <summary>Key of a second word: held, the button does something else.</summary>
        public string Also { get; init; } = "";

        public static implicit operator Sign((Texture Icon, string Key, string Name) s) => new(s.Icon, s.Key, s.Name);
    }

    public static readonly Face
        Sun = Disc("#FFE44D", "#FFC400", "#C98F00"), White = Disc("#FFFFFF", "#DCE6FF", "#98A9DE"), Azure = Disc("#3F6DFF", "#1B4DFF", "#0D2FB0");

    private static Face Disc(string top, string foot, string edge) =>
        Theme.Disc(Gradient.Down((0, Colour.Hex(top)), (1, Colour.Hex(foot)))).Raised(22, 34) with
        {
            EdgeDepth = 9, Edge = Colour.Hex(edge), RimWidth = 7, Rim = Colour.White.Fade(0.28f),
        };

    private const float Travel = 7, PressTime = 0.05f;

    private readonly ControlButton control;
    private readonly Face face, pressed;
    private readonly Widget withBall, without, rarely;

    public bool IsDown { get; private set; }

    public ThumbButton(ControlButton control, Face face, float size, Sign withBall, Sign without, Sign? rarely)
    {
        (this.control, this.face, pressed, Name) = (control, face, face with { EdgeDepth = face.EdgeDepth - Travel }, "thumb " + control.Object.Name);
        Width = Height = size;
        Colour ink = face == Azure ? Theme.White : Theme.Ink;
        Children.Add(this.withBall = Label(withBall, size, ink));
        Children.Add(this.without = Label(without, size, ink));
        Children.Add(this.rarely = Label(rarely ?? withBall, size, ink));
        Visible = false;
    }

    private static Column Label(Sign sign, float size, Colour ink)
    {
        float iconSize = size * (sign.Also.Length > 0 ? 0.3f : 0.42f);
        var label = new Column(4) { Children = { Widgets.Icon(sign.Icon, iconSize, ink), Word(sign.Key, sign.Name) } };
        if (sign.Also.Length > 0) label.Children.Add(Word(sign.Also, ""));
        return label;

        Text Word(string key, string name) => new(Loc.Get(key, name), Theme.Display(size * 0.155f), ink);
    }

    /// <param name="isRare">A throw-in, or a level of tricks.</param>
    public void Follow(bool touches, bool isRare)
    {
        Visible = touches && control.Visible;
        withBall.Visible = control.HasBall && !isRare;
        rarely.Visible = control.HasBall && isRare;
        without.Visible = !control.HasBall;
        if (Visible) Behind.ShineThrough(control.World, this, Frame);
    }

    protected override bool TakesPointer => true;
    protected override bool Touches(Vector2 point) => Vector2.Distance(point, Frame.Center) <= Frame.Width / 2 + 8;

    protected override void OnPointerDown(Vector2 point)
    {
        IsDown = true;
        this.Animate(Change.Y, 0, Travel, PressTime);
        control.PointerEnter();
        control.PointerDown();
    }

    protected override void OnPointerEnter()
    {
        if (IsDown) control.PointerEnter();
    }

    protected override void OnPointerExit()
    {
        if (IsDown) control.PointerExit();
    }

    protected override void OnPointerUp(Vector2 point, bool inside)
    {
        if (!IsDown) return;
        IsDown = false;
        this.Animate(Change.Y, Offset.Y, 0, PressTime);
        control.PointerUp();
        if (inside) control.Click();
        control.PointerExit();
    }

    protected override void Draw(Brush brush) => brush.Plate(Frame, IsDown ? pressed : face, Colour.White);
}

/// <summary>The movement stick. With swipes on the pitch it is only a faint hint.</summary>
internal sealed class StickView : Widget
{
    private static readonly Face
        Base = Theme.Disc(Theme.Ink.Fade(0.3f)) with { RimWidth = 6, Rim = Colour.White.Fade(0.55f) },
        FaintBase = Theme.Disc(Theme.Ink.Fade(0.16f)) with { RimWidth = 5, Rim = Colour.White.Fade(0.32f) },
        Knob = Theme.Disc(Gradient.Down((0, Theme.White), (1, Colour.Hex("#C9D6FF")))).Raised(10, 22, 0.4f),
        FaintKnob = Theme.Disc(Colour.White.Fade(0.6f)),
        MaySprint = Theme.Disc(Theme.Ink.Fade(0.06f)) with { RimWidth = 4, Rim = Colour.White.Fade(0.26f) },
        Sprints = Theme.Disc(Theme.Sun.Fade(0.14f)) with { RimWidth = 7, Rim = Theme.Sun.Fade(0.9f) };

    private static readonly Drawing Arrows = new("stick-arrows", 290, 290,
        [new Stroke("M145 16l16 20h-32ZM145 274l16-20h-32ZM16 145l20-16v32ZM274 145l-20-16v32Z") { Fill = Colour.White.Fade(0.8f) }]);
    private static readonly Drawing Mark = new("stick-mark", 48, 48, [new Stroke("M6 12H16L24 30L32 12H42L29 40H19Z") { Fill = Theme.Azure }]);

    private Vector2 centre, knob;
    private float radius;
    private bool isFaint, sprints, isFarOut;

    public StickView() => (Fill, Visible) = (0, false);

    /// <param name="sprints">Pulled out of its ring it makes him sprint.</param>
    public void Follow(JoystickEventHandler stick, bool swipe, bool sprints, UiRoot ui)
    {
        (this.sprints, isFarOut) = (sprints && stick.JoystickEvent, stick.IsFarOut);
        Visible = stick.Visible;
        knob = ui.ToCanvas(stick.Knob(this.sprints ? OnScreenStick.FarOut : 1));
        (centre, radius, isFaint) = (ui.ToCanvas(stick.Centre), stick.BaseRadius / ui.Scale, swipe);
        if (Visible) Behind.ShineThrough(ui.World, this, Around(centre, radius));
    }

    protected override void Draw(Brush brush)
    {
        if (sprints) brush.Plate(Around(centre, radius * OnScreenStick.FarOut), isFarOut ? Sprints : MaySprint, Colour.White);
        brush.Plate(Around(centre, radius), isFaint ? FaintBase : Base, Colour.White);
        if (!isFaint) brush.Picture(Arrows, Around(centre, radius), Colour.White);
        brush.Plate(Around(knob, isFaint ? 46 : 52), isFaint ? FaintKnob : Knob, Colour.White);
        if (!isFaint) brush.Picture(Mark, Around(knob, 22), Colour.White);
    }

    private static Rect Around(Vector2 at, float r) => new(at.X - r, at.Y - r, 2 * r, 2 * r);
}

/// <summary>What a swiping finger draws: a comet with an arrow at its head.</summary>
internal sealed class StrokeView : Widget
{
    private const int Most = 48;
    private const float LeastStep = 14, HeadLength = 74, HeadWidth = 92;

    private static readonly Colour Pale = Colour.Hex("#FFF6B0");

    private readonly Vector2[] points = new Vector2[Most];
    private int count;

    public StrokeView() => Visible = false;

    public void Follow(SwipeTrail trail, UiRoot ui)
    {
        Visible = trail.Visible;
        Alpha = trail.Alpha;
        if (!trail.Visible)
        {
            count = 0;
            return;
        }
        Vector2 end = ui.ToCanvas(trail.End);
        if (count == 0) points[count++] = ui.ToCanvas(trail.Start);
        if (!trail.Following || Vector2.Distance(points[count - 1], end) < LeastStep) return;
        if (count == Most)
        {
            // Every second one goes: the line stays, its points become fewer.
            for (int i = 1; i < Most / 2; i++) points[i] = points[2 * i];
            count = Most / 2;
        }
        points[count++] = end;
    }

    protected override void Draw(Brush brush)
    {
        if (count < 2) return;
        Vector2 tip = points[count - 1], way = tip - points[Math.Max(0, count - 4)];
        if (way.LengthSquared() < 1) return;
        brush.Ribbon(points.AsSpan(0, count), 8, 40, Theme.Sun.Fade(0), Theme.Sun.Mix(Pale, 0.4f));
        Vector2 ahead = Vector2.Normalize(way);
        brush.Ribbon([tip - ahead * 6, tip + ahead * HeadLength], HeadWidth, 0, Pale, Pale);
    }
}
