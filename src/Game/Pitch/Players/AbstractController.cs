using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Turns orders into movement and animation of one footballer. The match, the teams, the input and the computer players
/// all speak to footballers through this class; what an order does not concern, a controller leaves at its default here.
/// </summary>
public abstract class AbstractController : Component
{
    /// <summary>Units a second in a sprint without the ball: by it everybody judges who is first at a place.</summary>
    public const float SprintPace = 14;
    private const float WatchSpeed = 7;
    /// <summary>Degrees. Up to the first angle only his eyes follow the play; beyond it he turns until it is within the second.</summary>
    private const float SeenAside = 45, SeenAhead = 8;

    private bool turnsToWatch;

    /// <summary>The marks "is about to tackle" and "is about to be tackled".</summary>
    public TackleIndicators? Indicators { get; set; }
    /// <summary>Arrows on the ground around the user's player; they also show his stamina.</summary>
    public Sipka? SmeroveSipky { get; set; }
    /// <summary>Where the marker of the controlled player hangs.</summary>
    public SceneObject? SelectorTransform { get; set; }
    /// <summary>What the camera looks at instead of the root.</summary>
    public SceneObject? CameraTransform { get; set; }

    public SceneObject Transform => Object;

    // ---------------------------------------------------------------- questions

    public virtual FieldObjectType Type => FieldObjectType.Unknown;
    public abstract BallOwner GetPlayerComponent { get; }

    public virtual bool CanPass => false;
    public virtual bool CanShoot => false;
    public virtual bool CanSpecialMove => false;
    public virtual bool CanTackle => false;
    public virtual bool CanBeTackled => false;
    public virtual bool CanSprint => false;
    /// <summary>No action animation stands in the way of a new way to run.</summary>
    public virtual bool CanUpdateMovement => true;

    /// <summary>Somebody lies or slides so near to him that their legs overlap in the picture.</summary>
    public bool IsEntangled { get; set; }

    public virtual bool IsSprinting => false;
    /// <summary>He sprints, or would if it were clear already that the press was no mere tap.</summary>
    public virtual bool IsHurrying => IsSprinting;
    /// <summary>How much breath he has left for sprints, 0 to 1.</summary>
    public virtual float Stamina => 1;
    public virtual bool IsWalking => false;
    public virtual bool IsMoving => false;
    public virtual bool IsSpecialMove => false;
    public virtual bool IsLocked => false;
    public virtual bool IsAnimating => false;
    /// <summary>Has stood still too long.</summary>
    public virtual bool IsInactive => false;
    public virtual bool IsTackling => false;
    /// <summary>A sliding tackle plays or begins.</summary>
    public virtual bool IsSlideFull() => false;
    /// <summary>Slides, or was brought down.</summary>
    public virtual bool IsOnTheGround => false;
    /// <summary>Somebody has brought him down, and he lies there.</summary>
    public virtual bool WasFelled => false;
    /// <summary>
    /// The same for his own team, who gain nothing by running through him: to them a goalkeeper is down whenever he dives.
    /// </summary>
    public virtual bool IsDownForMates => IsOnTheGround;
    /// <summary>He is on his way up, and too high to be jumped over.</summary>
    public virtual bool IsGettingUp => false;
    /// <summary>From his hips to his head, or to his feet, while he is <see cref="IsOnTheGround"/>.</summary>
    public virtual Vector3 LiesAlong => Transform.Forward;
    /// <summary>Ready for a restart.</summary>
    public virtual bool IsReady => true;
    /// <summary>He takes a free ball that comes to him.</summary>
    public virtual bool ReachesForBall => false;
    /// <summary>A goalkeeper has something to face.</summary>
    public virtual bool HasFocus => false;

    /// <summary>Home of a goalkeeper.</summary>
    public virtual Vector3 BasePosition => Vector3.Zero;
    public virtual Quaternion BaseRotation => Quaternion.Identity;
    /// <summary>Height of the root above the ground.</summary>
    public virtual float DefaultY => 0;
    public virtual float Speed => 0;
    public virtual float RealAvgSpeed => 0;

    /// <summary>The direction he wants to face or run in.</summary>
    public virtual Vector3 LookDirection
    {
        get => Transform.Forward;
        set { }
    }

    public virtual bool LockedMovement => false;
    public virtual void LockMovement(bool m) { }
    public virtual void SetLockedTurnSpeed(float f) { }
    /// <summary>
    /// A stick shows the exact direction: he turns there at once, even while he can't move. Keys only know eight directions.
    /// </summary>
    public virtual bool IsPointed { get => false; set { } }

    public virtual void SetCanFocus(bool f) { }
    public virtual bool CanFocus => true;

    public virtual float AnimSpeed => 1;
    public virtual void SetAnimSpeed(float s) { }
    /// <summary>Part of full speed, 0..1.</summary>
    public virtual void SetMaxSpeed(float m) { }
    /// <summary>Part of full speed that a player of the computer thinks his present way is worth.</summary>
    public float Haste { get; set; } = 1;
    /// <summary>The part of his pace that an opponent at his shoulder leaves him.</summary>
    public float Freedom { get; set; } = 1;
    /// <summary>Units a second. If he ran faster he would run into somebody.</summary>
    public float MostPace { get; set; } = float.MaxValue;
    /// <summary>Added to the direction in which he runs, so that he keeps clear of others; 1 would be as strong as his own wish.</summary>
    public Vector3 Detour { get; set; }

    public virtual void SetIsPlayerControlled(bool c) => SuspendTurnTimer(false);
    public virtual void SuspendTurnTimer(bool s) { }

    // ---------------------------------------------------------------- running

    /// <param name="dest">A point; or, with <paramref name="isDirection"/>, the two axes of a stick in x and y.</param>
    public virtual bool InputMovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null) =>
        MovePlayerTo(dest, allowSprint, isDirection, callback);

    /// <param name="dest">A point to reach; or, with <paramref name="isDirection"/>, the reverse of the direction to run in.</param>
    /// <returns>Whether the order was taken.</returns>
    public abstract bool MovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null);

    public virtual bool MovePlayerOnPath(Vector3[] path, bool allowSprint = false, Action? callback = null) => false;
    public virtual bool Walk() => true;
    public virtual void Sprint(bool s) { }
    /// <summary>Asked in every frame by whoever wants him to sprint; keeps the books of his stamina.</summary>
    public virtual void UpdateSprint(bool on) { }
    public virtual void ResetSprintStamina() { }

    public virtual void StopCharacterAfter(bool force = false) { }
    public virtual void StopCharacterAfter(float time, bool force = false) { }
    /// <param name="stopNav">Also forget where he was going.</param>
    public virtual bool StopCharacter(bool stopNav, bool force = false) => false;
    public virtual void ForceStop() { }

    public virtual void LockOnBall(bool b) { }
    public virtual bool IsLockedOnBall => false;

    // ---------------------------------------------------------------- placing and turning

    public void EnableArrow(bool e)
    {
        SmeroveSipky?.Object.SetActive(e);
        SmeroveSipky?.ToggleSipkaEnabled(e);
    }

    public virtual void LookAt(Vector3 target)
    {
        Vector3 way = target with { Y = DefaultY } - Transform.Position;
        if (way.LengthSquared() > 1e-10f) Transform.Rotation = Mathx.LookRotation(way);
    }

    /// <summary>Called in every frame by one who stands and follows the play.</summary>
    public void Watch(Vector3 target)
    {
        Vector3 way = (target - Transform.Position).Flat();
        if (way.LengthSquared() < 0.01f) return;
        turnsToWatch = MathF.Abs(Mathx.DeltaAngle(Transform.Yaw, Mathx.YawOf(way))) > (turnsToWatch ? SeenAhead : SeenAside);
        if (turnsToWatch) TurnTo(way);
    }

    protected void TurnTo(Vector3 way) =>
        Transform.Rotation = Mathx.Turn(Mathx.LerpAngle(Transform.Yaw, Mathx.YawOf(way), 1 - MathF.Exp(-WatchSpeed * Time.DeltaTime)));

    /// <summary>Until the next frame he runs with his face to this point, sideways or backwards if need be.</summary>
    public virtual void KeepFacing(Vector3 point) { }

    public virtual void SetRotation(float angleY) => Transform.Rotation = Mathx.Turn(angleY);
    public virtual void RotatePlayer(float angle, float rotationSpeed = 4.23f) { }
    public virtual void UpdateBasePosition() { }
    public virtual void UpdateBaseRotation() { }
    public virtual void ResetPosition(bool alsoRotation = true) { }
    public virtual void ResetRotation() { }

    // ---------------------------------------------------------------- actions

    public virtual void PassAnim(Vector3 target, float angle) { }
    public virtual void ShootAnim(Vector3 target) { }
    /// <summary>A goalkeeper kicks or throws the ball he holds.</summary>
    public virtual void ShootBall(Vector3 target, bool fromGround) { }
    /// <summary>Throw-in: take the stance (<paramref name="start"/>), or throw.</summary>
    public virtual void ThrowAnim(Vector3 target, bool start = false) { }
    /// <summary>Run-up and kick of a set piece.</summary>
    public virtual void PenaltyAnim() { }
    public virtual void TackleAnim(bool slide) { }
    /// <param name="way">That the ball takes from his foot.</param>
    public virtual void TackleWon(Vector3 way) { }
    /// <summary>The ball goes off his body that way, won or bounced. Only moves his body: the ball has gone already.</summary>
    public virtual void KnocksBall(Vector3 way) { }
    public virtual ProceduralAnimation? GetTackleAnimation => null;
    public virtual ProceduralAnimation? GetSlideAnimation => null;
    public virtual bool SpecialMoveAnim() => true;
    /// <summary>He leaves the trick unfinished, to do something else.</summary>
    public virtual void BreakOffTrick() { }
    /// <summary>He comes out of his trick that way over the ground.</summary>
    public virtual void BendTrick(Vector3 way) { }
    /// <summary>Whoever lies there after a slide in vain is wanted again.</summary>
    public virtual void GetUp() { }
    /// <param name="push">Away from whoever has won: there he stumbles. None: he has overreached, and goes on ahead.</param>
    public virtual void Stagger(bool slide, Vector3 push = default) { }
    public virtual void SetIsTackled() { }
    /// <summary>Somebody runs into him, or he into somebody.</summary>
    /// <param name="push">Units a second.</param>
    public virtual void Jostle(Vector3 push) { }
    /// <summary>He has put his foot into nothing, stumbles after the ball and needs a step or two to go on.</summary>
    public virtual void Overreach(Vector3 after) { }
    /// <summary>He has just lost a duel, missed the ball or been passed: for a moment neither his foot nor his shoulder is in it again.</summary>
    public virtual bool IsBeaten => false;
    /// <summary>He has the ball out of a duel, and for a moment nobody keeps him from getting away with it.</summary>
    public virtual bool RunsClear => false;
    /// <summary>A duel is over: from now on he <see cref="RunsClear"/>, or <see cref="IsBeaten"/>.</summary>
    public virtual void WinDuel() { }
    public virtual void LoseDuel() { }
    /// <summary>Units a second. A harder push has no more effect.</summary>
    public const float HardPush = 12;

    /// <summary>Units from spine to spine.</summary>
    public const float ShoulderToShoulder = 2.2f;
    /// <summary>
    /// Puts his shoulder into whoever has the ball. That one keeps it, but he is driven off his line and loses a step: what no foot reaches
    /// now it may reach then.
    /// </summary>
    /// <returns>Whether he gets there.</returns>
    public virtual bool Barge(SoccerPlayer carrier) => false;
    /// <summary>He is about to hit him with his shoulder, or has just done so.</summary>
    public virtual bool IsBarging(BallOwner other) => false;

    public virtual void GiveBall(bool b, bool inHands) { }
    public virtual void ChangeBallAnchor(bool inHands) { }
    public virtual SceneObject? GetBallAnchor(bool hands) => null;

    /// <summary>He has been put somewhere else: no last stride carries him on from there.</summary>
    public virtual void ComeToRest() { }

    // ---------------------------------------------------------------- joy and sorrow

    public virtual void Celebrate(bool c, bool run = false, float offset = 0) { }
    public virtual void CelebrateRun(Vector3 target) { }
    /// <summary>In this very way, until <see cref="Celebrate"/> ends it.</summary>
    public virtual void Rejoice(Joy how, float offset = 0) { }
    /// <param name="animId">One of <see cref="Sorrow"/>; 0: any.</param>
    public virtual void Cry(bool c, bool rootMotion = true, int animId = 0, float offset = 0) { }
    /// <summary>In this very way, until <see cref="Cry"/> ends it.</summary>
    public void Grieve(Sorrow how) => Cry(true, rootMotion: true, (int)how);
    public virtual void Stretch(bool s) { }
    /// <summary>The whistle will soon go: some hop and swing their arms until <see cref="Stretch"/> ends it, each in his own way.</summary>
    public virtual void LoosenUp() { }
    public virtual void HoldTrophy(bool s) { }
    public virtual void GiveTrophy(SceneObject t) { }
    /// <param name="animId">One of <see cref="Gesture"/>.</param>
    public virtual void PlayUpperBodyAnim(int animId) { }
    /// <summary>With his arms alone, once.</summary>
    public void Show(Gesture how) => PlayUpperBodyAnim((int)how);
    public virtual void BlockGoalAnimations(bool t) { }
    public virtual void ForceStopAnimations() { }

    public virtual void ToggleDefaultCollider(bool t) { }

    // ---------------------------------------------------------------- shared reckoning

    /// <summary>What the animation needs to know of a wanted direction.</summary>
    /// <param name="directionOut">0 straight ahead up to 1 sideways and behind; the sign tells the side, + is right.</param>
    /// <param name="speedOut">Squared length of the wish, at most 1.</param>
    /// <param name="angleOut">Degrees, + to the right; kept while a turn on the spot runs.</param>
    public void DestinationToWorldSpace(
        Vector3 rootDir, Vector3 destIn, ref float directionOut, ref float speedOut, ref float angleOut, bool isPivoting)
    {
        Vector3 way = destIn.Normalized();
        speedOut = MathF.Min(destIn.LengthSquared(), 1);
        float dot = Vector3.Dot(rootDir, way), angle = Math.Clamp(Mathx.SignedAngle(rootDir, way), -179, 179);
        if (!isPivoting) angleOut = angle;
        directionOut = dot < 0 ? 1 : 1 - MathF.Min(dot, 1);
        if (angle < 0) directionOut = -directionOut;
    }
}
