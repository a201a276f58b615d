namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// What a player can be told to do with the ball. Each action locks him and the ball and starts an animation, which triggers the kick itself.
/// </summary>
public partial class SoccerPlayer
{
    private const float UsualShotPower = 0.65f;

    /// <summary>How inaccurate his shots are, compared with an average player.</summary>
    public float AimFault { get; set; } = 1;
    /// <summary>How much harder his shots are to save than an average player's. A goalkeeper's skill makes up for it.</summary>
    public float Finishing { get; set; }
    /// <summary>The same for his latest shot, as a logarithm of odds. Nobody saves much from a player who had time to aim.</summary>
    public float Composure { get; set; }
    /// <summary>How predictable he has become after running a long way alone, 0 to 1.</summary>
    public virtual float Solo => 0;
    /// <summary>He has the ball, but goes nowhere with it.</summary>
    public virtual bool Lingers => false;

    /// <summary>Where the pending pass or throw, and the pending shot, should go.</summary>
    internal Vector3 PassPosition { get; private set; }
    internal Vector3 ShootPosition { get; private set; }
    internal bool LiftsPass { get; private set; }
    internal bool IsThrowIn { get; set; }
    internal bool ThrowsWhereArrowPoints { get; set; }
    internal bool KickInIsPass { get; private set; }
    /// <summary>Set for a shot by swipe: its direction, and the squared distance from the ball to the goalkeeper's spot.</summary>
    internal (Vector3 Direction, float RefDistance)? Swipe { get; set; }
    /// <summary>Where the user's shot should cross the goal line, and its speed.</summary>
    internal (Vector3 Point, float Speed)? GoalAim { get; private set; }
    /// <summary>The team-mate whom the user controls after the kick.</summary>
    internal SoccerPlayer? SwitchTarget { get; set; }
    /// <summary>The receiver, while he kicks a pass.</summary>
    public SoccerPlayer? PassTarget => State == PlayerState.Passing ? SwitchTarget : null;
    internal bool? MissOverride { get; private set; }

    /// <summary>Lets a career level decide whether the computer's penalty misses.</summary>
    public void SetMissOverride(bool o) => MissOverride = o;
    public void ResetMissOverride() => MissOverride = null;

    private void LockWithBall()
    {
        Lock(true);
        GameBall?.Lock(this);
    }

    // ---------------------------------------------------------------- passes and throws

    /// <param name="lifted">Over players on the way.</param>
    public void PassBall(Vector3 point, bool lifted = false)
    {
        LockWithBall();
        (PassPosition, LiftsPass) = (point, lifted);
        GameBall?.SetIsPassed(true);
        Controller.PassAnim(point, Mathx.SignedAngle(Object.Forward, (point - Position).Normalized()));
        ChangeState(PlayerState.Passing);
    }

    public void PassBall(SoccerPlayer? receiver, bool overridePassPosition, Vector3 point, bool lifted = false)
    {
        if (receiver is null || !HasBall) return;
        PrepareReceiver(receiver);
        PassBall(AtBallHeight(overridePassPosition ? point : receiver.Position), lifted);
    }

    public void ThrowBall(Vector3 point)
    {
        IsThrowIn = true;
        LockWithBall();
        GameBall?.SetIsPassed(true);
        PassPosition = point;
        Controller.ThrowAnim(point);
        ChangeState(PlayerState.Passing);
        if (IsPlayerControlled) Game?.HideShootingArrow();
    }

    public void ThrowBall(SoccerPlayer? receiver)
    {
        if (receiver is null || !HasBall) return;
        PrepareReceiver(receiver);
        ThrowBall(AtBallHeight(receiver.Position + AwayFromMarker(receiver)));
    }

    /// <summary>The step from a receiver to the side where no opponent stands. A throw to his feet would be for both of them.</summary>
    private Vector3 AwayFromMarker(SoccerPlayer receiver)
    {
        const float marks = 8, aStep = 3; // units
        if (Game?.Interceptors(ParentTeam!)?.GetClosestPlayer(receiver.Position) is not { } marker) return default;
        Vector3 away = (receiver.Position - marker.Position).Flat();
        return away.Length() < marks ? away.Normalized() * aStep : default;
    }

    private void PrepareReceiver(SoccerPlayer receiver)
    {
        SwitchTarget = receiver;
        receiver.SetIsPasee();
    }

    private static Vector3 AtBallHeight(Vector3 p) => p with { Y = Core.BallZeroY };

    /// <summary>
    /// Where a pass to this place must land. Short passes land halfway and roll to the receiver's feet instead of flying at his chest. Lessons use
    /// the exact place.
    /// </summary>
    public Vector3 ToHisFeet(Vector3 place)
    {
        if (Game is not { IsMatch: true }) return place;
        float flies = Mathx.Lerp(ShortFlight, 1, Mathx.InverseLerp(ShortPass, LongPass, (place - Position).Flat().Length()));
        return Vector3.Lerp(Position, place, flies) with { Y = place.Y };
    }

    private const float ShortFlight = 0.58f; // a short pass lands after this share of the way and rolls on
    private const float ShortPass = 42; // units
    private const float LongPass = 62; // from here on a pass flies all the way

    // ---------------------------------------------------------------- shots

    public void ShootBall() => ShootBall(UsualShotPower);

    /// <summary>Shoots at the opponents' goal.</summary>
    public void ShootBall(float shotPow)
    {
        ShotPower = shotPow;
        if (Stadium.Instance is { } pitch) ShootBall(pitch.GoalShootPoint((int)(ParentTeam?.FieldSide ?? FieldSide.Left).Other()));
    }

    public void ShootBall(Vector3 target)
    {
        (Swipe, GoalAim) = (null, null);
        BeginShot(target);
    }

    /// <summary>Shoots through a point in the goal mouth.</summary>
    public void ShootAtGoal(Vector3 point, float speed, float power)
    {
        (ShotPower, Swipe, GoalAim) = (power, null, (point, speed));
        BeginShot(OnGround(point));
    }

    /// <param name="refDistance">Squared distance from the ball to the goalkeeper's spot.</param>
    public void SwipeShootBall(Vector3 dir, float angle, float power, float refDistance)
    {
        (ShotPower, Swipe, GoalAim) = (power, (dir, refDistance), null);
        if (GameBall is { } ball) BeginShot(OnGround(ball.Position + dir.Flat() * 5));
    }

    private void BeginShot(Vector3 target)
    {
        GameState? state = Game?.State;
        bool isPenalty = state is GameState.PenaltyAttacking or GameState.PenaltyDefending;
        bool isSetPiece = isPenalty || state is GameState.Corner or GameState.FreeKick;
        if ((!HasBall && !isSetPiece) || (isSetPiece && !Game!.CanShootSetPiece)) return;
        ShootPosition = target;
        if (isSetPiece)
        {
            if (!isPenalty) GameBall?.SetIsPassed(true);
            Controller.PenaltyAnim();
            if (isPenalty && !Game!.IsMatch) Game.NextStage();
        }
        else if (Game is { IsThrowIn: true })
        {
            ThrowsWhereArrowPoints = IsPlayerControlled; // with the button; a tap gives the exact place
            ThrowBall(target);
        }
        else Controller.ShootAnim(target);
        LockWithBall();
        ChangeState(PlayerState.Shooting);
    }

    // ---------------------------------------------------------------- goalkeepers

    /// <summary>A goalkeeper's kick, from his hands or off the ground.</summary>
    public void ShootBall(Vector3 target, bool fromGround, bool lifted = true)
    {
        if (!HasBall && !fromGround) return;
        LiftsPass = lifted;
        Game?.KickInTaken();
        if (!IsPlayerControlled && !IsDummy && HasBall && !BallInHands)
        {
            Controller.ResetRotation();
            (ShotPower, Swipe) = (1, null);
            BeginShot(target);
            return;
        }
        LockWithBall();
        ShootPosition = target;
        Controller.ShootBall(target, fromGround);
    }

    public void BrankarKickinShootBall() => BrankarKickinShootBall(false, Vector3.Zero);

    /// <summary>The user's goal kick.</summary>
    public void BrankarKickinShootBall(bool pass, Vector3 point)
    {
        if (GameBall == null) return;
        if (HasBall) GiveBall(null);
        LockWithBall();
        (KickInIsPass, PassPosition) = (pass, point);
        Game?.KickInStarted();
        Controller.PenaltyAnim();
        if (Game is not { IsMatch: true } match) return;
        // Team-mates see where he aims, so the closest one sets off before the kick.
        Vector3 there = pass ? point : GameBall.WouldLand(KickInAngle(match), ShotPower, ParentTeam?.FieldSide == FieldSide.Left);
        ParentTeam?.GetClosestPlayer(there)?.MoveAndChangeState(OnGround(there), allowSprint: true);
    }

    internal static Vector2 KickInAngle(IPitchGame game) => new(game.ShootingAngle.X - 180, game.ShootingAngle.Y);

    // ---------------------------------------------------------------- receivers of a throw-in

    /// <summary>A free team-mate near the line, or null.</summary>
    public virtual SoccerPlayer? FreeForThrowIn => null;

    // ---------------------------------------------------------------- receivers of a goalkeeper's ball

    /// <summary>Throws the ball to a free team-mate. Returns false if there is none.</summary>
    public virtual bool ThrowToFreeMate(bool hasTime) => false;

    /// <summary>Where he kicks the ball if nobody is free for a throw, and whether over somebody's head. Null: anywhere.</summary>
    public virtual (Vector3 Place, bool IsLifted)? WhereToKickOut(bool fromGround) => null;

    public static bool IsCentreBack(SoccerPlayer? player) => player is
    {
        Type: FieldObjectType.FieldPlayer, PositionType: TeamPositionType.Defender, SideType: TeamPositionSide.Center,
    };

    // ---------------------------------------------------------------- tackles and tricks

    public virtual void TacklePlayer(bool slide)
    {
        if (!slide && TackleTarget is null) return;
        Lock(true);
        if (slide) Tackling.BeginSlide();
        Controller.TackleAnim(slide);
        ChangeState(PlayerState.Tackling);
    }

    /// <returns>Whether the trick begins.</returns>
    public bool SpecialMove()
    {
        bool begins = Controller.SpecialMoveAnim();
        if (begins) Lock(true);
        return begins;
    }
}
