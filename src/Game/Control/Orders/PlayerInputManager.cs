using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>What the match waits for: a throw-in, a corner, a penalty or free kick, the save of a penalty, or a goal kick.</summary>
public enum SetPieceTask { None, Throw, Corner, Kick, Save, GoalKick }

/// <summary>
/// Turns the user's input into orders for the one player whom he steers. Keys and gamepad always work. Mouse and touch follow the stored setting:
/// buttons on the screen, or taps and swipes on the pitch.
/// </summary>
public sealed class PlayerInputManager : Component, IPlayerInputManager
{
    private static readonly Sole<PlayerInputManager> One = new();
    public static PlayerInputManager? Instance => One.Value;

    // Parts on the screen, created together with the manager.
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
    /// <summary>The player whose number is shown at this point of the screen's edge, because he is outside the picture.</summary>
    public Func<Vector2, SoccerPlayer?> SignUnder { get; set; } = static _ => null;
    /// <summary>Places of things that the player is to run into, in lessons.</summary>
    public Func<IEnumerable<Vector3>> Targets { get; set; } = static () => [];

    /// <summary>Turning the input off releases everything that is held.</summary>
    public bool InputEnabled
    {
        get;
        set
        {
            if (field && !value) LetGoOfEverything();
            field = value;
        }
    } = true;

    public bool IsSwipe { get; private set; }
    /// <summary>The stick and the buttons are on the screen: for touch, and for the mouse if the user has chosen buttons.</summary>
    public bool IsOnScreen => IsSwipe ? Input.IsByTouch : Input.IsByPointer;
    /// <summary>The user plays without any key.</summary>
    public bool OnlyPoints => IsSwipe ? PlayerSettings.OnlyPoints(Input) : Input.IsByPointer;
    /// <summary>What the user kicked or tackled with last.</summary>
    public Hand Hand { get; private set; }
    public AbstractController? CurrentController { get; private set; }
    public Team? TeamA { get; private set; }
    public Team? TeamB { get; private set; }

    internal IControlledGame? Game { get; private set; }
    internal Ball? Ball { get; private set; }
    private float mouseAloneFor;

    internal SoccerPlayer? Player => CurrentController?.GetPlayerComponent as SoccerPlayer;
    internal Camera? Eyes => World.Stage.Eyes;

    // ---------------------------------------------------------------- parts

    internal Situation Situation { get; }
    internal Steering Steering { get; }
    internal HeldStick HeldStick { get; }
    internal MouseRun MouseRun { get; }
    internal Pointing Pointing { get; }
    internal Promise Promise { get; }
    internal Switching Switching { get; }
    internal HandingOver HandingOver { get; }
    internal TheirRestart TheirRestart { get; }
    internal Answers Answers { get; }
    internal BallsWay BallsWay { get; }
    internal LooseBall LooseBall { get; }
    internal Aiming Aiming { get; }
    internal Straying Straying { get; }
    internal Receivers Receivers { get; }
    internal SetPieceReceivers SetPieceReceivers { get; }
    internal Delivery Delivery { get; }
    internal Kicks Kicks { get; }
    internal FirstTime FirstTime { get; }
    internal Buttons Buttons { get; }
    internal PassPress PassPress { get; }
    internal ShootPress ShootPress { get; }
    internal Chase Chase { get; }
    internal Special Special { get; }
    internal Shielding Shielding { get; }
    internal Dives Dives { get; }
    internal Fingers Fingers { get; }
    internal Gestures Gestures { get; }
    internal TapsInPlay TapsInPlay { get; }
    internal SwipeShots SwipeShots { get; }
    internal SetPieceTaps SetPieceTaps { get; }

    public PlayerInputManager()
    {
        (Situation, Steering, HeldStick, Pointing, Switching, LooseBall) = (new(this), new(this), new(this), new(this), new(this), new(this));
        (BallsWay, Delivery, MouseRun, Straying, HandingOver) = (new(this), new(this), new(this), new(this), new(this));
        (TheirRestart, Answers, Promise) = (new(this), new(this), new(this));
        (Aiming, Receivers, SetPieceReceivers, Kicks, Buttons, Special) = (new(this), new(this), new(this), new(this), new(this), new(this));
        (PassPress, ShootPress, FirstTime, Chase, Dives, Shielding) = (new(this), new(this), new(this), new(this), new(this), new(this));
        (Fingers, Gestures, TapsInPlay, SwipeShots, SetPieceTaps) = (new(this), new(this), new(this), new(this), new(this));
    }

    // ---------------------------------------------------------------- life cycle

    protected override void Awake()
    {
        One.Value = this;
        Keys = new ControlKeys(Input);
    }

    protected override void OnEnabled()
    {
        Ball ??= Ball.Instance;
        if (Ball != null) Ball.OwnerChanged += Kicks.OnBallOwnerChanged;
    }

    protected override void OnDisabled()
    {
        if (Ball != null) Ball.OwnerChanged -= Kicks.OnBallOwnerChanged;
        LetGoOfEverything();
    }

    protected override void Start()
    {
        Game = World.First<IControlledGame>();
        if (Ball == null && (Ball = Ball.Instance) != null) Ball.OwnerChanged += Kicks.OnBallOwnerChanged;
        PowerBooster ??= World.First<IPowerBar>();
        PowerBooster?.Hide();
        IsSwipe = PlayerSettings.Swipe;
        Joystick.Setup(this, Keys, IsSwipe);
        Buttons.Wire();
    }

    /// <summary>When the window loses the focus, nothing may stay pressed.</summary>
    protected override void OnFocus(bool focused)
    {
        if (!focused) LetGoOfEverything();
    }

    private void LetGoOfEverything()
    {
        Buttons.Forget();
        Fingers.Drop();
        Joystick.DoOnPointerUp(force: true);
        PowerBooster?.Hide();
    }

    // ---------------------------------------------------------------- every frame

    protected override void Update()
    {
        if (OnlyWatches) return;
        if (!World.Ui.TakesKeys) Keys.DetectLayout(); // arrows in a menu don't change how the user runs
        NoticeMouseAlone();
        HandingOver.Watch();
        if (IsSwipe) Fingers.TapInput();
        MouseRun.Read();
        Steering.Look();
        Chase.Watch();
        LooseBall.Watch();
        Promise.Watch();
        HeldStick.Watch();
        PassPress.Watch();
        if (Buttons.IsInVain && !TheirRestart.Choose()) Switching.FlashRing();
        Buttons.Read();
        FirstTime.Watch();
        if (Player is { } me) me.IsToPlayAtOnce = Situation.IsMatchPlay && (FirstTime.IsMeant || ShootPress.IsMeant || PassPress.IsMeant);
        if (Buttons.KicksByKey) Hand = Hand.Keys;
        else if (Input.Touches.Count > 0) Hand = IsSwipe ? Hand.Strokes : Hand.Buttons;
        bool presses = Buttons.AnyKeyIsDown || Gestures.TouchingScreen || Fingers.LeadsHim;
        Player?.Controller.Indicators?.Answer(presses);
        if (presses || Steering.IsPushed) CurrentController?.GetUp();
        Dives.Watch();
        SetPieceTaps.Watch();
        Special.TrickFirstTime();
        Special.PlayPendingSlide();
        Special.FollowSteps();
        Special.KeepTrickInside();
        Shielding.Watch();
        if (Situation.GameIsPlaying && Game is not { LockedByKickoff: true } && !Kicks.PlayPass()) Kicks.PlayShot();
        Answers.Watch();
    }

    /// <summary>A user who has run by keys before, but now plays by mouse alone for a moment, is shown how to run by mouse.</summary>
    private void NoticeMouseAlone()
    {
        const float longEnough = 1.5f; // seconds
        mouseAloneFor = Input.LastSource != InputSource.Mouse || Keys.Arrows != default ? 0
            : IsOpenPlay && Situation.GameIsPlaying && Situation.SteersOutfield && !Gestures.FocusingBall
                ? mouseAloneFor + Time.DeltaTime : mouseAloneFor; // holding to win the ball needs no keys either, so it tells nothing
        if (mouseAloneFor > longEnough) PlayerSettings.Hands = Hands.OnMouse;
    }

    // ---------------------------------------------------------------- the steered player

    public void SetCurrentController(AbstractController? c, bool ignoreTimer)
    {
        if (c == CurrentController) return;
        CurrentController?.UpdateSprint(false); // nobody steers the old player any more
        Switching.Begin(insteadOf: CurrentController);
        CurrentController = c;
        HeldStick.Begin();
        ShowSpecialButton();
    }

    public void SetTeams(Team a, Team b) => (TeamA, TeamB) = (a, b);
    public Team? OtherTeam(Team? t) => t is null ? null : t == TeamA ? TeamB : t == TeamB ? TeamA : null;

    public void SwitchByState(GameState s, bool hasBall)
    {
        bool open = s == GameState.Match, save = s == GameState.PenaltyDefending;
        if (!open) Aiming.EndKick(); // a direction that was pressed for a pass in play must not aim the set piece
        // At the opponents' corner the user waits.
        bool kick = s is GameState.PenaltyAttacking or GameState.FreeKick || (s == GameState.Corner && hasBall);
        Can kicks = s == GameState.BrankarKickIn ? Can.Shoot | Can.Pass : kick ? Can.Shoot : Can.None; // a goal kick may be short
        SetupControls(Can.Run | (open ? Can.Play : save ? Can.Jump : kicks));
        if (save && IsSwipe) Joystick.Wanted = false; // a tap dives, also in the zone of the stick
        if (hasBall || kick || (s == GameState.BrankarKickIn && Ball?.Owner is { IsPlayerControlled: true })) ShootButton.SetHasBall(true);
    }

    /// <summary>What the user may do now.</summary>
    public Can Allowed { get; private set; } = Can.Play;

    public void SetupControls(Can can)
    {
        Allowed = can;
        bool move = (can & (Can.Move | Can.Turn)) != 0;
        Show(PassButton, can.HasFlag(Can.Pass) && !IsSwipe);
        Show(ShootButton, can.HasFlag(Can.Shoot) && !IsSwipe);
        Show(SpecialButton, can.HasFlag(Can.Special) && !IsSwipe);
        Show(SwipeSpecialButton, can.HasFlag(Can.Special) && IsSwipe);
        Show(JumpLeftButton, can.HasFlag(Can.JumpLeft) && !IsSwipe);
        Show(JumpRightButton, can.HasFlag(Can.JumpRight) && !IsSwipe);
        Joystick.Wanted = can.HasFlag(Can.Move) || (move && !IsSwipe); // with taps and swipes, turning alone needs no stick
        Joystick.HasWholePitch = (can & ~Can.Legs) == 0;
        if (!IsSwipe && !move && Joystick.JoystickEvent) Joystick.DoOnPointerUp(force: true);
        if (Situation.IsLevelFreeKick) ShootButton.SetHasBall(true); // the ball lies there without an owner
    }

    private static void Show(ControlButton button, bool on) => button.Object.SetActive(on);

    /// <summary>Hides the special button for a goalkeeper, who neither sprints nor slides.</summary>
    private void ShowSpecialButton()
    {
        if (Situation.State != GameState.Match || CurrentController == null) return;
        Show(SpecialButton, Situation.SteersOutfield && Situation.MayPress(Can.Special) && !IsSwipe);
        Show(SwipeSpecialButton, Situation.SteersOutfield && Situation.MayPress(Can.Special) && IsSwipe);
    }

    /// <summary>Labels the buttons with what they would do: "pass" and "shoot", or "switch" and "tackle".</summary>
    internal void LabelButtons(BallOwner? owner)
    {
        bool isMatch = Game is { IsMatch: true } && Situation.OpenPlay;
        if (owner == null && isMatch) return; // until somebody has it, the last labels still fit best
        bool canBeLost = Ball is { Object.Active: true } && TeamB?.Players.Length > 0; // some levels have no ball, or no opponents
        bool kicksIn = Situation.State == GameState.BrankarKickIn && !Situation.SteersOutfield; // the ball lies on the grass without an owner
        bool withBall = !canBeLost || Situation.State == GameState.PenaltyAttacking || Situation.IsLevelFreeKick
            || kicksIn || (owner ?? Ball?.PreviousOwner)?.ParentTeam is { IsPlayerControlled: true };
        SpecialButton.SetHasBall(withBall);
        SwipeSpecialButton.SetHasBall(withBall);
        if (isMatch) return; // there the other two follow the promise
        PassButton.SetHasBall(withBall);
        ShootButton.SetHasBall(withBall);
    }

    public void CanPressButtons(bool active)
    {
        const Can Buttons = Can.Pass | Can.Shoot | Can.Special | Can.Jump;
        Allowed = active ? Allowed | Buttons : Allowed & ~Buttons;
    }

    public void LockJoystick(bool a) => Joystick.Lock(a);

    // ---------------------------------------------------------------- passed on

    /// <summary>A finger, key or button that has just closed a window neither passes nor shoots until it is pressed again.</summary>
    public void BlockInput()
    {
        Fingers.UseUp();
        Keys.UseUp();
    }
    /// <summary>A press that was meant to skip a scene doesn't play the ball. But if shoot stays down, it takes the set piece that follows.</summary>
    public void BlockTap()
    {
        Buttons.KeepEarlyPress();
        BlockInput();
    }
    public void SetSwipeClampType(SwipeClampType t) => Gestures.OnlyWay = t;
    public void ResetSwipeClampType() => Gestures.OnlyWay = SwipeClampType.None;
    /// <summary>Nobody has the ball, and a press now is for what the player does when he gets it.</summary>
    public bool IsForNextTouch => LooseBall.IsForNextTouch;
    /// <summary>The user has the ball, or has lost it too recently to have given it up.</summary>
    public bool HasJustHadBall => Time.Now - PassPress.LastOwned < 1;
    /// <summary>A click passes now and a swipe shoots. Otherwise they switch and slide.</summary>
    public bool IsStrokeAShot => Promise.Strokes;
    /// <summary>The next player to get the ball. The camera looks for him.</summary>
    public SoccerPlayer? LikelyReceiver => HandingOver.To ?? Receivers.LikelyReceiver;
    public bool ChargesPass => PassPress.PassDown;
    public Vector3? PassRestsAt => Kicks.PassRestsAt;
    /// <summary>If the key were released now, the pass would be lifted.</summary>
    public bool LiftsPass => PassPress.IsLong && Receivers.LikelyReceiver is { } to && Delivery.IsFar(Player!, to);
    public bool WantsToChase => Chase.IsWanted;
    /// <summary>The user is pressing or pointing somewhere.</summary>
    public bool IsBusy => Buttons.AnyKeyIsDown || Gestures.TouchingScreen || Steering.Push != default;
    public bool IsDown(ControlAction action) => Buttons.IsDown(action);
    public void ShootByHeldKey(bool isForBallToCome = false) => Buttons.ShootByHeldKey(isForBallToCome);
    public (SoccerPlayer? Man, float After) FirstOf(Team? team) => LooseBall.FirstOf(team);
    public float TimeToBall(SoccerPlayer man) => LooseBall.TimeToBall(man);
    public void HandOver(SoccerPlayer to, bool isPassed) => HandingOver.Begin(to, isPassed);
    public void KeepUseful(bool isSeen) => Switching.KeepUseful(isSeen);
    public void JoyStickEvent() => Steering.JoyStickEvent();
    public void GamepadEvent() => Steering.GamepadEvent();
    public void ControllerUp() => Steering.ControllerUp();
    public void SetShootMaxPower(float p) => Kicks.SetShootMaxPower(p);
    public void ResetShootMaxPower() => Kicks.ResetShootMaxPower();
    public SetPieceTask Task => Situation.Task;
    public bool HasChosenDive => Dives.IsChosen;
    /// <summary>A press now chooses a dive.</summary>
    public bool MayDive => Task == SetPieceTask.Save && Dives.IsAwaited;
    public bool TakesLevelFreeKick => Situation is { IsLevelFreeKick: true, SteersOutfield: true, CanPressShootButton: true };
    public bool IsOpenPlay => Situation.OpenPlay;
    /// <summary>The computer plays both teams.</summary>
    public bool OnlyWatches => this is { TeamA.IsPlayerControlled: false, TeamB.IsPlayerControlled: false };
    /// <summary>The user prepares a shot: the gauge fills or will do so when the ball comes, or a finger draws the shot.</summary>
    public bool LoadsShot => ShootPress.IsMeant || Gestures is { TouchingScreen: true, IsSwiping: true };
}
