using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// Turns orders into the movement and animation of one player. The match, the teams, the user's input and the AI all control players through this
/// class. A controller overrides only what it supports.
/// </summary>
public abstract class AbstractController : Component
{
    /// <summary>Speed of a sprint without the ball (units a second). Everybody uses it to judge who reaches a place first.</summary>
    public const float SprintPace = 14;
    private const float WatchSpeed = 7;
    // Degrees from straight ahead to the ball.
    private const float SeenAside = 45; // a standing player begins to turn towards play from here on
    private const float SeenAhead = 8; // and stops within this angle

    private bool turnsToWatch;

    /// <summary>The marks for "about to tackle" and "about to be tackled".</summary>
    public TackleIndicators? Indicators { get; set; }
    /// <summary>Arrows on the ground around the user's player. They also show his stamina.</summary>
    public Sipka? SmeroveSipky { get; set; }
    /// <summary>Where the marker of the controlled player hangs.</summary>
    public SceneObject? SelectorTransform { get; set; }
    /// <summary>What the camera looks at instead of the root object.</summary>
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
    /// <summary>False while an action animation prevents a change of direction.</summary>
    public virtual bool CanUpdateMovement => true;

    /// <summary>A lying or sliding player is so close that their legs overlap in the picture.</summary>
    public bool IsEntangled { get; set; }

    public virtual bool IsSprinting => false;
    /// <summary>He sprints, or will as soon as the press turns out to be more than a tap.</summary>
    public virtual bool IsHurrying => IsSprinting;
    /// <summary>Energy left for sprints, 0 to 1.</summary>
    public virtual float Stamina => 1;
    public virtual bool IsWalking => false;
    public virtual bool IsMoving => false;
    public virtual bool IsSpecialMove => false;
    public virtual bool IsLocked => false;
    public virtual bool IsAnimating => false;
    /// <summary>He has stood still for too long.</summary>
    public virtual bool IsInactive => false;
    public virtual bool IsTackling => false;
    /// <summary>A sliding tackle is playing or about to begin.</summary>
    public virtual bool IsSlideFull() => false;
    /// <summary>He is sliding, or was brought down.</summary>
    public virtual bool IsOnTheGround => false;
    /// <summary>An opponent has brought him down, and he is still on the ground.</summary>
    public virtual bool WasFelled => false;
    /// <summary>Whether he is on the ground as far as his team-mates are concerned. They avoid a goalkeeper during every dive.</summary>
    public virtual bool IsDownForMates => IsOnTheGround;
    /// <summary>He is getting up, and already too high to be jumped over.</summary>
    public virtual bool IsGettingUp => false;
    /// <summary>The direction from his hips to his head or feet while he <see cref="IsOnTheGround"/>.</summary>
    public virtual Vector3 LiesAlong => Transform.Forward;
    /// <summary>Ready for a restart.</summary>
    public virtual bool IsReady => true;
    /// <summary>He takes a free ball that comes to him.</summary>
    public virtual bool ReachesForBall => false;
    /// <summary>A goalkeeper has somebody or something to watch.</summary>
    public virtual bool HasFocus => false;

    /// <summary>The place to which a goalkeeper returns.</summary>
    public virtual Vector3 BasePosition => Vector3.Zero;
    public virtual Quaternion BaseRotation => Quaternion.Identity;
    /// <summary>Height of the root above the ground.</summary>
    public virtual float DefaultY => 0;
    public virtual float Speed => 0;
    public virtual float RealAvgSpeed => 0;

    /// <summary>The direction in which he wants to face or run.</summary>
    public virtual Vector3 LookDirection
    {
        get => Transform.Forward;
        set { }
    }

    public virtual bool LockedMovement => false;
    public virtual void LockMovement(bool m) { }
    public virtual void SetLockedTurnSpeed(float f) { }
    /// <summary>
    /// Directions come from a stick, which is exact: he turns there at once, even while he can't move. Keys only know eight directions.
    /// </summary>
    public virtual bool IsPointed { get => false; set { } }

    public virtual void SetCanFocus(bool f) { }
    public virtual bool CanFocus => true;

    public virtual float AnimSpeed => 1;
    public virtual void SetAnimSpeed(float s) { }
    /// <summary>Share of full speed, 0 to 1.</summary>
    public virtual void SetMaxSpeed(float m) { }
    /// <summary>Share of full speed at which a computer player wants to run now.</summary>
    public float Haste { get; set; } = 1;
    /// <summary>Share of his speed that an opponent at his shoulder leaves him.</summary>
    public float Freedom { get; set; } = 1;
    /// <summary>Units a second. Any faster and he would run into somebody.</summary>
    public float MostPace { get; set; } = float.MaxValue;
    /// <summary>Added to his running direction so that he avoids other players. At length 1 it counts as much as his own direction.</summary>
    public Vector3 Detour { get; set; }

    public virtual void SetIsPlayerControlled(bool c) => SuspendTurnTimer(false);
    public virtual void SuspendTurnTimer(bool s) { }

    // ---------------------------------------------------------------- running

    /// <param name="dest">A point, or, with <paramref name="isDirection"/>, the two axes of a stick in x and y.</param>
    public virtual bool InputMovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null) =>
        MovePlayerTo(dest, allowSprint, isDirection, callback);

    /// <param name="dest">A point to reach, or, with <paramref name="isDirection"/>, the opposite of the direction to run in.</param>
    /// <returns>Whether he accepts the order.</returns>
    public abstract bool MovePlayerTo(Vector3 dest, bool allowSprint, bool isDirection, Action? callback = null);

    public virtual bool MovePlayerOnPath(Vector3[] path, bool allowSprint = false, Action? callback = null) => false;
    public virtual bool Walk() => true;
    public virtual void Sprint(bool s) { }
    /// <summary>Called every frame with whether he should sprint. Also updates his stamina.</summary>
    public virtual void UpdateSprint(bool on) { }
    public virtual void ResetSprintStamina() { }

    public virtual void StopCharacterAfter(bool force = false) { }
    public virtual void StopCharacterAfter(float time, bool force = false) { }
    /// <param name="stopNav">Also forget his destination.</param>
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

    /// <summary>Called every frame for players who stand and follow play.</summary>
    public void Watch(Vector3 target)
    {
        Vector3 way = (target - Transform.Position).Flat();
        if (way.LengthSquared() < 0.01f) return;
        turnsToWatch = MathF.Abs(Mathx.DeltaAngle(Transform.Yaw, Mathx.YawOf(way))) > (turnsToWatch ? SeenAhead : SeenAside);
        if (turnsToWatch) TurnTo(way);
    }

    protected void TurnTo(Vector3 way) =>
        Transform.Rotation = Mathx.Turn(Mathx.LerpAngle(Transform.Yaw, Mathx.YawOf(way), 1 - MathF.Exp(-WatchSpeed * Time.DeltaTime)));

    /// <summary>For this frame he faces the point while he runs, sideways or backwards if necessary.</summary>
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
    /// <summary>A goalkeeper kicks or throws the ball from his hands.</summary>
    public virtual void ShootBall(Vector3 target, bool fromGround) { }
    /// <summary>Throw-in: takes up the ball (<paramref name="start"/>) or throws it.</summary>
    public virtual void ThrowAnim(Vector3 target, bool start = false) { }
    /// <summary>Run-up and kick of a set piece.</summary>
    public virtual void PenaltyAnim() { }
    public virtual void TackleAnim(bool slide) { }
    /// <param name="way">The direction in which the ball leaves his foot.</param>
    public virtual void TackleWon(Vector3 way) { }
    /// <summary>Animates how the ball comes off his body in this direction, won or deflected. The ball itself is already on its way.</summary>
    public virtual void KnocksBall(Vector3 way) { }
    public virtual ProceduralAnimation? GetTackleAnimation => null;
    public virtual ProceduralAnimation? GetSlideAnimation => null;
    public virtual bool SpecialMoveAnim() => true;
    /// <summary>Stops a trick so that he can do something else.</summary>
    public virtual void BreakOffTrick() { }
    /// <summary>Makes him come out of his trick in this direction.</summary>
    public virtual void BendTrick(Vector3 way) { }
    /// <summary>Ends his time on the ground after a failed slide, because he is needed again.</summary>
    public virtual void GetUp() { }
    /// <param name="push">Away from the winner: he stumbles in this direction. Zero: he has overreached and stumbles forwards.</param>
    public virtual void Stagger(bool slide, Vector3 push = default) { }
    public virtual void SetIsTackled() { }
    /// <summary>Another player runs into him, or he into another player.</summary>
    /// <param name="push">Units a second.</param>
    public virtual void Jostle(Vector3 push) { }
    /// <summary>His foot missed the ball: he stumbles after it and needs a step or two to recover.</summary>
    public virtual void Overreach(Vector3 after) { }
    /// <summary>He has just lost a duel, missed the ball or been passed. For a moment he can neither tackle nor barge.</summary>
    public virtual bool IsBeaten => false;
    /// <summary>He has just won a duel. For a moment nobody can stop him from getting away.</summary>
    public virtual bool RunsClear => false;
    /// <summary>Tells him how a duel ended: for a moment he <see cref="RunsClear"/> or <see cref="IsBeaten"/>.</summary>
    public virtual void WinDuel() { }
    public virtual void LoseDuel() { }
    /// <summary>Units a second. Harder pushes have no more effect.</summary>
    public const float HardPush = 12;

    /// <summary>Distance between the spines of two players, in units.</summary>
    public const float ShoulderToShoulder = 2.2f;
    /// <summary>
    /// Barges the carrier with his shoulder. The carrier keeps the ball, but is forced off his line and loses a step, which may bring the ball within
    /// reach.
    /// </summary>
    /// <returns>Whether he is close enough.</returns>
    public virtual bool Barge(SoccerPlayer carrier) => false;
    /// <summary>He is about to barge this opponent, or has just done so.</summary>
    public virtual bool IsBarging(BallOwner other) => false;

    public virtual void GiveBall(bool b, bool inHands) { }
    public virtual void ChangeBallAnchor(bool inHands) { }
    public virtual SceneObject? GetBallAnchor(bool hands) => null;

    /// <summary>He has been placed somewhere else, so his last stride must not continue.</summary>
    public virtual void ComeToRest() { }

    // ---------------------------------------------------------------- joy and sorrow

    public virtual void Celebrate(bool c, bool run = false, float offset = 0) { }
    public virtual void CelebrateRun(Vector3 target) { }
    /// <summary>Celebrates in this way until <see cref="Celebrate"/> ends it.</summary>
    public virtual void Rejoice(Joy how, float offset = 0) { }
    /// <param name="animId">One of <see cref="Sorrow"/>, or 0 for any.</param>
    public virtual void Cry(bool c, bool rootMotion = true, int animId = 0, float offset = 0) { }
    /// <summary>Shows this kind of sorrow until <see cref="Cry"/> ends it.</summary>
    public void Grieve(Sorrow how) => Cry(true, rootMotion: true, (int)how);
    public virtual void Stretch(bool s) { }
    /// <summary>Shortly before kick-off, some players hop and swing their arms, each in his own way, until <see cref="Stretch"/> ends it.</summary>
    public virtual void LoosenUp() { }
    public virtual void HoldTrophy(bool s) { }
    public virtual void GiveTrophy(SceneObject t) { }
    /// <param name="animId">One of <see cref="Gesture"/>.</param>
    public virtual void PlayUpperBodyAnim(int animId) { }
    /// <summary>Plays a gesture once, with the arms only.</summary>
    public void Show(Gesture how) => PlayUpperBodyAnim((int)how);
    public virtual void BlockGoalAnimations(bool t) { }
    public virtual void ForceStopAnimations() { }

    public virtual void ToggleDefaultCollider(bool t) { }

    // ---------------------------------------------------------------- shared calculations

    /// <summary>Converts a wanted direction into the values that the animation needs.</summary>
    /// <param name="directionOut">From 0 (straight ahead) to 1 (sideways or behind). Positive is right.</param>
    /// <param name="speedOut">Squared length of the wanted direction, at most 1.</param>
    /// <param name="angleOut">Degrees, positive to the right. Not updated while he turns on the spot.</param>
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
