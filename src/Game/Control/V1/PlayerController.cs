/*
 * Joins a player's orders, his movement and his animation, and answers what he may do at the
 * moment. Awake fetches the components that nearly every member relies on, and Start fetches the
 * ball. Each Update first advances the running action, then the locks and timers, then drops a
 * path that is over, and last reports speed and direction to the animator. PlayerMovement calls
 * back for SpeedMod, DefaultY and the locks, and reports its direction through SetMovementAxis.
 * The fields action, hasPath and isTurning decide whether a resting agent has finished or is only
 * paused.
 */
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Animation;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Control.V1;

/// <summary>
/// Drives an outfield player of the first generation. Turns orders into movement, which <see cref="PlayerMovement"/> carries out, and into clips.
/// While the clip of an action plays, its own path moves the player instead.
/// </summary>
public partial class PlayerController : AbstractController
{
    /// <summary>
    /// With an Ability of 1 and no sprint, the top speed of 11 units a second falls to 9.35.
    /// </summary>
    private const float MovementPenaltyWithBall = 0.85f; // factor of his speed

    // Seconds.
    private const float SprintTimeout = 0.5f, StopAfterRelease = 0.15f, TackledTimeout = 1;

    protected Animator? animator;
    protected PlayerMovement agent = null!;
    protected SoccerPlayer player = null!;
    protected Ball? ball;

    /// <summary>
    /// sprintTimer counts up while a sprint is wanted; the others count down. A stopTimer of 0
    /// means that no stop is pending.
    /// </summary>
    private float sprintTimer, tackledTimer, trickTimer, stopTimer;
    /// <summary>
    /// wasLockedOnBall notes that a lock has just ended; TakesDirection then accepts the next
    /// direction without waiting for turnTimer.
    /// </summary>
    private bool isTackled, lockedOnBall, wasLockedOnBall;
    /// <summary>
    /// An order to move is in force. MovePlayerTo and Walk set it, StopCharacter clears it, and
    /// without it an unforced stop does nothing.
    /// </summary>
    protected bool hasPath;

    // The parts of the body, set by the code that builds the player.
    public Collider? PlayerCollider { get; set; }
    public SceneObject? Feet { get; set; }
    public SceneObject? Hands { get; set; }

    /// <summary>
    /// Null if he has no team or its game isn't an IControlledGame; callers have to allow for both.
    /// </summary>
    protected IControlledGame? Game => player.ParentTeam?.Game as IControlledGame;
    /// <summary>Players may take the ball. Always true on an empty training pitch.</summary>
    protected bool PlayRuns => Game is not { IsPlaying: false };

    // ---------------------------------------------------------------- questions

    public override FieldObjectType Type => FieldObjectType.FieldPlayer;
    public override BallOwner GetPlayerComponent => player;
    public override float DefaultY => 0.2f;
    public override float Speed => agent.Speed;
    /// <summary>
    /// The agent keeps its last Speed during a pause, so IsMoving has to be checked as well.
    /// </summary>
    public override float RealAvgSpeed => agent.IsMoving ? agent.Speed : 0;
    public override bool IsMoving => agent.IsMoving;
    public override bool IsSprinting => agent.IsSprinting;
    public override bool IsAnimating => action != null;
    public override bool IsReady => !IsAnimating && !IsMoving;
    public override bool IsSpecialMove => action is { IsTrick: true };
    public override bool IsOnTheGround => action is { IsOnTheGround: true };
    public override bool IsSlideFull() => action == FirstMove.Slide;
    public override bool CanUpdateMovement => !IsAnimating;

    public override bool CanPass => !IsAnimating && player.CanPass;
    public override bool CanShoot => !IsAnimating && player.CanShoot;
    public override bool CanTackle => !IsAnimating && player.CanTackle;
    /// <summary>
    /// Only a turn on the spot protects him here; during other actions the player component
    /// decides.
    /// </summary>
    public override bool CanBeTackled => !isTurning && player.CanBeTackled;
    public override bool CanSpecialMove => !IsAnimating && trickTimer <= 0 && player.CanSpecialMove;
    public override bool CanSprint => !IsAnimating;

    /// <summary>A goalkeeper on guard. Always false for outfield players.</summary>
    public virtual bool InGkMode => false;
    /// <summary>
    /// Read when the agent sets its top speed, so winning or losing the ball counts from the next
    /// order or preset on.
    /// </summary>
    public virtual float SpeedMod => player.HasBall ? MovementPenaltyWithBall : 1;
    /// <summary>
    /// A factor and not a speed: 1.1 gives 12.1 units a second before the other factors. It applies
    /// the next time the agent sets its top speed.
    /// </summary>
    public override void SetMaxSpeed(float m) => agent.Ability = m;

    /// <summary>
    /// While set, the agent still works out direction and speed but leaves the player where he is,
    /// and the animator is told speed 0.
    /// </summary>
    private bool lockedMovement;
    public override bool LockedMovement => lockedMovement;
    public override void LockMovement(bool m) => lockedMovement = m;
    public override bool IsLockedOnBall => lockedOnBall;

    // ---------------------------------------------------------------- life cycle

    protected override void Awake()
    {
        animator = Get<Animator>();
        player = Get<SoccerPlayer>()!;
        agent = Get<PlayerMovement>()!;
        agent.Init(this);
    }

    protected override void Start() => ball = Ball.Instance;

    protected override void Update()
    {
        float dt = Time.DeltaTime;
        // Comes first, so an action that ends in this frame has already given movement back when
        // agent.IsMoving is read below.
        FollowAction(dt);
        // An action pauses the agent, so it ends the lock too.
        if (lockedOnBall && (player.HasBall || !agent.IsMoving)) LockOnBall(false);
        trickTimer = MathF.Max(0, trickTimer - dt);
        // Stays at 0 without the ball, so his first change of direction after getting it is taken
        // at once.
        turnTimer = player.HasBall ? MathF.Max(0, turnTimer - dt) : 0;
        if (isTackled && (tackledTimer -= dt) <= 0)
        {
            isTackled = false;
            ToggleColliders(true);
        }
        // The time stands still during a lock on the ball. Otherwise 0.15 s at 0.1 s a frame ends
        // in the second frame; a new order accepted by MovePlayerTo sets it to 0 and so cancels
        // the stop.
        if (stopTimer > 0 && !lockedOnBall && (stopTimer -= dt) <= 0) StopCharacter(true, true);
        // During an action or a turn the agent is only paused; without these checks the order
        // would be lost before he can run on.
        if (hasPath && !agent.IsMoving && action == null && !isTurning) StopCharacter(false);
        TellAnimator();
    }

    private void TellAnimator()
    {
        bool moves = agent.IsMoving && !lockedMovement;
        animator?.SetFloat(FirstGraph.Speed, RunningMix.ValueOf(moves ? agent.Speed : 0), 0.08f, Time.DeltaTime);
        animator?.SetFloat(FirstGraph.Aside, aside, 0.1f, Time.DeltaTime);
        animator?.SetFloat(FirstGraph.Ahead, ahead);
        // aside is the sine of the angle between movement and facing, so side steps begin at about
        // 17 degrees. Running straight backwards gives 0 and doesn't count.
        animator?.SetBool(FirstGraph.StepsAside, InGkMode || (moves && MathF.Abs(aside) > 0.3f));
    }

    /// <summary>
    /// Straight ahead, the values StopCharacter also restores.
    /// </summary>
    private float ahead = 1, aside;
    /// <summary>Tells the animation where the player moves, relative to where he faces: shares ahead and to the right.</summary>
    public void SetMovementAxis(float ahead, float aside) => (this.ahead, this.aside) = (ahead, aside);

    /// <summary>Called when the player has arrived.</summary>
    public virtual void MovementEnded() { }

    // ---------------------------------------------------------------- sprint

    public override void Sprint(bool s) { }

    /// <summary>A sprint begins after a short delay and ends at once.</summary>
    public override void UpdateSprint(bool on)
    {
        // Adds one frame's time per call, so it has to be called once a frame while the sprint is
        // wanted: at 0.125 s a frame, the fourth call reaches the 0.5 s. Standing still or an
        // action starts the count again.
        sprintTimer = on && agent.IsMoving && CanSprint ? sprintTimer + Time.DeltaTime : 0;
        // A sprint under way goes on whatever the timer says.
        agent.Sprint(on && CanSprint && (agent.IsSprinting || sprintTimer >= SprintTimeout));
    }

    // ---------------------------------------------------------------- the ball

    public override void GiveBall(bool b, bool inHands) => animator?.SetBool(FirstGraph.HasBall, b);

    /// <summary>
    /// Without hands the ball goes to the feet; the result is null if neither is set.
    /// </summary>
    public override SceneObject? GetBallAnchor(bool hands) => hands ? Hands ?? Feet : Feet;

    public override void ChangeBallAnchor(bool inHands)
    {
        if (player.Ball is { } held) held.Parent = GetBallAnchor(inHands);
    }

    public override void LockOnBall(bool b)
    {
        // Has to read lockedOnBall before the next line overwrites it. Releasing twice in a row
        // clears the note again.
        wasLockedOnBall = lockedOnBall && !b;
        lockedOnBall = b;
    }

    /// <summary>A player who touches a free ball takes it.</summary>
    protected override void OnTriggerStay(Collider other)
    {
        // Runs for whatever touches him, so the layer is checked first. A ball with an owner is
        // left alone: it takes a tackle, not a touch.
        if (other.Object.Layer != Layers.Ball || ball is not { HasOwner: false } free || player.HasBall || !PlayRuns) return;
        // Goalkeepers don't take the ball by this route, and nobody does in the preview or while
        // the game accepts no ball.
        if (Type == FieldObjectType.Goalkeeper
            || Game is { State: GameState.MatchPreview } or { CanAcceptBall: false } || !free.CanCatch(player)) return;
        free.Stop();
        player.GiveBall(free);
    }

    /// <summary>
    /// The first contact counts too, without waiting for the next OnTriggerStay.
    /// </summary>
    protected override void OnTriggerEnter(Collider other) => OnTriggerStay(other);

    // ---------------------------------------------------------------- duels

    public override void SetIsTackled()
    {
        // Another tackle during this second doesn't prolong it.
        if (isTackled) return;
        (isTackled, tackledTimer) = (true, TackledTimeout);
        ToggleColliders(false);
    }

    /// <summary>
    /// Actions and tackles switch colliders through this method, so a subclass with more of them
    /// can override it.
    /// </summary>
    public virtual void ToggleColliders(bool t) => ToggleDefaultCollider(t);

    public override void ToggleDefaultCollider(bool t)
    {
        if (PlayerCollider != null) PlayerCollider.Enabled = t;
    }

    public override void LookAt(Vector3 target)
    {
        Vector3 way = (target - Transform.Position).Flat();
        // Closer than 0.001 units on the ground there is no usable direction, and he keeps the one
        // he has.
        if (way.LengthSquared() > 1e-6f) Transform.Rotation = Mathx.LookRotation(way);
    }
}
