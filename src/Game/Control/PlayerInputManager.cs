using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Control;

/// <summary>
/// Turns hands into orders for the one footballer the user steers. Keys and gamepad always work; mouse and touch follow
/// the stored scheme: buttons on the screen, or taps and swipes on the pitch.
/// </summary>
public sealed partial class PlayerInputManager : Component, IPlayerInputManager
{
    /// <summary>Squared push of the stick that sets a player in motion; once he runs he follows every push.</summary>
    private const float SpeedMagThreshold = 0.5f;
    private const float ButtonShotPower = 0.75f;

    private static PlayerInputManager? instance;
    public static PlayerInputManager? Instance => instance.Alive();

    // Parts on the screen, made together with this.
    public required ControlButton PassButton { get; init; }
    public required ControlButton ShootButton { get; init; }
    public required ControlButton SpecialButton { get; init; }
    public required ControlButton SwipeSpecialButton { get; init; }
    public required ControlButton JumpLeftButton { get; init; }
    public required ControlButton JumpRightButton { get; init; }
    public required JoystickEventHandler Joystick { get; init; }
    public SwipeTrail Trail { get; } = new();
    public ControlKeys Keys { get; private set; } = null!;
    public IPowerBar? PowerBooster { get; set; }

    /// <summary>Off: the user's hands move nothing, and what they held is let go.</summary>
    public bool InputEnabled
    {
        get;
        set
        {
            if (field && !value) LetGoOfEverything();
            field = value;
        }
    } = true;

    public bool AllowSprintDefault { get; set; }
    public bool IsSwipe { get; private set; }
    /// <summary>
    /// Stick and buttons are on the screen: for fingers, and for a mouse that has
    /// no keys beside it or where he has chosen buttons.
    /// </summary>
    public bool IsOnScreen => IsSwipe ? PlayerSettings.OnlyPoints(Input) : Input.IsByPointer;
    public AbstractController? CurrentController { get; private set; }
    public Team? TeamA { get; private set; }
    public Team? TeamB { get; private set; }

    private IControlledGame? game;
    private Ball? ball;
    private bool maxPowerMode, randomPowerMode;
    private float shootMaxPower = 1;

    private bool wasOverThreshold, isFarOut;
    private float mouseAlone;
    private float x, y;

    // What came before the player was ready for it, and what he shall do with a ball that is on its way.
    private Shot? queuedShot;
    private Pass? queuedPass, oneTouchPass;
    private bool oneTouchShotQueued, oneTouchShotIsSwipe;
    private double oneTouchTime;

    private readonly record struct Shot(
        float Power, bool IsSwipe = false, Vector3 Direction = default, float ReferenceDistance = 0, Vector3? Aim = null);
    /// <param name="Point">None: to the best man ahead.</param>
    private readonly record struct Pass(Vector3? Point = null, float Power = 0);

    private SoccerPlayer? Player => CurrentController?.GetPlayerComponent as SoccerPlayer;
    private Camera? Eyes => World.Stage.Camera;

    // ---------------------------------------------------------------- life

    protected override void Awake()
    {
        instance = this;
        Keys = new ControlKeys(Input);
    }

    protected override void OnEnabled()
    {
        ball ??= Ball.Instance;
        if (ball != null) ball.OwnerChanged += OnBallOwnerChanged;
    }

    protected override void OnDisabled()
    {
        if (ball != null) ball.OwnerChanged -= OnBallOwnerChanged;
        LetGoOfEverything();
    }

    protected override void Start()
    {
        game = World.First<IControlledGame>();
        if (ball == null && (ball = Ball.Instance) != null) ball.OwnerChanged += OnBallOwnerChanged;
        PowerBooster ??= World.First<IPowerBar>();
        PowerBooster?.Hide();
        IsSwipe = PlayerSettings.Swipe;
        maxPowerMode = GameInfo.Instance.SpecialMode == SpecialMode.MaxPower;
        randomPowerMode = GameInfo.Instance.SpecialMode == SpecialMode.RandomPower;
        Joystick.Setup(this, Keys, IsSwipe);
        WireButtons();
    }

    /// <summary>The window has lost the player's attention: nothing may stay pressed.</summary>
    protected override void OnFocus(bool focused)
    {
        if (!focused) LetGoOfEverything();
    }

    private void LetGoOfEverything()
    {
        ForgetButtons();
        DropGesture();
        Joystick.DoOnPointerUp(force: true);
        PowerBooster?.Hide();
    }

    // ---------------------------------------------------------------- a frame

    protected override void Update()
    {
        if (!World.Ui.TakesKeys) Keys.WatchHands(); // whoever picks a button by the arrows still runs as he ran before
        WatchMouse();
        if (IsSwipe) TapInput();
        ReadKeys();
        Player?.Controller.Indicators?.Answer(passKey || shootKey || specialKey || tracking);
        if (queuedDive != null)
        {
            if (IsPenaltyDefend) Dive(); else queuedDive = null;
        }
        if (!GameIsPlaying || game is { LockedByKickoff: true }) return;
        if (!PlayQueuedPass()) PlayQueuedShot();
    }

    /// <summary>Whoever ran by keys yesterday and plays by mouse alone today could not run: after some seconds he is given the stick.</summary>
    private void WatchMouse()
    {
        const float alone = 4;
        mouseAlone = Input.LastSource != InputSource.Mouse || Keys.Axes != default ? 0
            : IsOpenPlay && GameIsPlaying && SteersOutfield ? mouseAlone + Time.DeltaTime : mouseAlone;
        if (mouseAlone > alone) PlayerSettings.Hands = Hands.OnMouse;
    }

    private bool PlayQueuedPass()
    {
        if (queuedPass is not { } pass) return false;
        if (Player is not { HasBall: true }) queuedPass = null;
        if (queuedPass == null || !CurrentController!.CanPass) return false;
        queuedPass = null;
        Play(pass);
        return true;
    }

    private void Play(Pass pass)
    {
        Player!.SetShotPower(pass.Power);
        if (pass.Point is { } point) PassWrapper(point, isSwipe: true);
        else PassToBest();
    }

    private void PlayQueuedShot()
    {
        if (queuedShot is not { } shot) return;
        if (!HasBall) queuedShot = null;
        else if (CurrentController!.CanShoot)
        {
            queuedShot = null;
            ShootBall(shot);
        }
    }

    // ---------------------------------------------------------------- running and aiming

    public void JoyStickEvent()
    {
        if (Joystick.Axes == Vector2.Zero)
        {
            ControllerUp();
            return;
        }
        Steer(Joystick.Axes);
        if (SprintsByStick) SprintFarOut(Joystick.IsFarOut);
    }

    public void GamepadEvent() => Steer(Keys.Axes);
    public void ControllerUp()
    {
        wasOverThreshold = false;
        heldOver = default;
        SprintFarOut(false);
    }

    /// <summary>A mouse that holds the stick cannot hold a button too: it pulls the stick out of its ring.</summary>
    public bool SprintsByStick => IsSwipe && Input.LastSource == InputSource.Mouse && MaySprint && SteersOutfield;

    private void SprintFarOut(bool isFar)
    {
        if ((isFar || isFarOut) && !specialDown) CurrentController?.UpdateSprint(isFar);
        isFarOut = isFar;
    }

    public float GetX() => x;
    public float GetY() => y;

    private void Steer(Vector2 axes)
    {
        if (!InputEnabled || CurrentController == null) return;
        if (SteersOutfield && (Allowed & (Can.Move | Can.Turn)) == 0) return; // keys do no more than the stick, which is hidden then
        if (axes != Vector2.Zero)
        {
            (pointed, pointedTime) = (StickView.OnPitch(World, new Vector3(axes, 0)), Time.Now);
            pointedByStick = Keys.AreStick || Joystick.Axes != default;
        }
        if (!CanMove) return;
        (x, y) = (axes.X, axes.Y);
        if (TurnsArrow)
        {
            float fine = axes.Length(); // half a push turns it a quarter as fast: a thumb has to find a corner too
            if (!wasOverThreshold) game!.UpdateShootingArrow(x * fine, y * fine); // a push that still comes from running is no aim
            return;
        }
        if (axes.LengthSquared() <= SpeedMagThreshold && !wasOverThreshold) return;
        if (game is { IsMatch: true, IsPlaying: false } && State is not (GameState.PenaltyDefending or GameState.Corner)) return;
        if (HasBall || IsTurned(axes)) heldOver = default;
        if (heldOver != default && GoForBall()) return;
        CurrentController.InputMovePlayerTo(new Vector3(AtFreeBall(axes), 0), AllowSprint, true);
        wasOverThreshold = true;
    }

    /// <summary>The user takes a set piece: his stick aims.</summary>
    private bool TurnsArrow => game != null && (game.IsThrowIn || State is GameState.PenaltyAttacking or GameState.FreeKick or GameState.BrankarKickIn
        || (State == GameState.Corner && (!game.IsMatch || Player!.ParentTeam is { HasBall: true })));

    /// <summary>How the stick was held when the game gave him another man: until it moves it says nothing about the new one.</summary>
    private Vector2 heldOver;

    private bool IsTurned(Vector2 axes)
    {
        const float sameWay = 0.9f;
        return heldOver != default && Vector2.Dot(Vector2.Normalize(axes), Vector2.Normalize(heldOver)) < sameWay;
    }

    /// <summary>What anybody would do with the new man first.</summary>
    private bool GoForBall()
    {
        if (!OpenPlay || !SteersOutfield || ball is not { Owner: null or SoccerPlayer { Type: FieldObjectType.FieldPlayer } }) return false;
        if (CurrentController!.IsLockedOnBall || Player!.IsFocusing) return true; // he is on his way
        Player.MovePlayerTo(ball.Owner is SoccerPlayer carrier ? Soon(carrier) : ball.Movement.WhereToMeet(Player.Position, ChasePace), AllowSprint);
        return true;
    }

    // ---------------------------------------------------------------- whom he steers

    public void SetCurrentController(AbstractController? c, bool ignoreTimer)
    {
        if (c == CurrentController) return;
        if (CurrentController is { } before)
        {
            before.UpdateSprint(false); // the new man begins fresh, the old one is no longer driven
            handedOver = Time.Now;
        }
        (CurrentController, left) = (c, null);
        (heldOver, awaitsPass) = (wasOverThreshold && game is { IsMatch: true } ? new Vector2(x, y) : default, false);
        ShowSpecialButton();
    }

    public void SetTeams(Team a, Team b) => (TeamA, TeamB) = (a, b);
    public Team? OtherTeam(Team? t) => t is null ? null : t == TeamA ? TeamB : t == TeamB ? TeamA : null;

    private void DropQueues() => (queuedPass, queuedShot) = (null, null);

    /// <summary>Runs after the carrier and tackles him.</summary>
    private void TacklePlayer()
    {
        if (!CanTackle || !ball!.Owner!.CanBeFocused) return;
        DropQueues();
        Player!.SetFocusTarget(ball.Owner, true);
    }

    /// <summary>Runs to the free ball.</summary>
    private void FocusBall()
    {
        DropQueues();
        Player!.SetFocusTarget(ball, true);
    }
}
