namespace Corvane.Dravolin.Pitch.Players;

/// <summary>
/// What he can be told to do with the ball. Each action locks him and the ball and starts an animation; the kick itself comes
/// when the animation releases it.
/// </summary>
public partial class SoccerPlayer
{
    private const float UsualShotPower = 0.65f;

    /// <summary>How far his shots go astray, compared with those of a usual player.</summary>
    public float AimFault { get; set; } = 1;
    /// <summary>How much harder his shots are to read than those of a usual player; a goalkeeper's skill makes up for it.</summary>
    public float Finishing { get; set; }
    /// <summary>How much everybody has long since seen what he is about to do, 0..1: he has come all the way alone.</summary>
    public virtual float Solo => 0;

    /// <summary>Target of the pending pass or throw, and of the pending shot.</summary>
    internal Vector3 PassPosition { get; private set; }
    internal Vector3 ShootPosition { get; private set; }
    internal bool LiftsPass { get; private set; }
    internal bool IsThrowIn { get; set; }
    internal bool ThrowsWhereArrowPoints { get; set; }
    internal bool KickInIsPass { get; private set; }
    /// <summary>His shot is the user's stroke: its direction, and the squared distance from the ball to the goalkeeper's spot.</summary>
    internal (Vector3 Direction, float RefDistance)? Swipe { get; set; }
    /// <summary>Where the user's shot shall pass the goal line, and how fast it leaves.</summary>
    internal (Vector3 Point, float Speed)? GoalAim { get; private set; }
    /// <summary>The team-mate who gets the user's control when the ball has left.</summary>
    internal SoccerPlayer? SwitchTarget { get; set; }
    /// <summary>To whom he is about to play the ball: the foot is on its way.</summary>
    public SoccerPlayer? PassTarget => State == PlayerState.Passing ? SwitchTarget : null;
    internal bool? MissOverride { get; private set; }

    /// <summary>A career level decides whether the computer's penalty misses.</summary>
    public void SetMissOverride(bool o) => MissOverride = o;
    public void ResetMissOverride() => MissOverride = null;

    private void LockWithBall()
    {
        Lock(true);
        GameBall?.Lock(this);
    }

    // ---------------------------------------------------------------- passes and throws

    /// <param name="lifted">Over whoever stands on the way.</param>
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
        ThrowBall(AtBallHeight(receiver.Position));
    }

    private void PrepareReceiver(SoccerPlayer receiver)
    {
        SwitchTarget = receiver;
        receiver.SetIsPasee();
    }

    private static Vector3 AtBallHeight(Vector3 p) => p with { Y = Core.BallZeroY };

    /// <summary>
    /// Where a pass must come down that is meant for this place: short ones halfway, to roll to his feet rather than fly at
    /// his chest; long ones there. Lessons ask for exact passes.
    /// </summary>
    public Vector3 ToHisFeet(Vector3 place)
    {
        if (Game is not { IsMatch: true }) return place;
        float flies = Mathx.Lerp(ShortFlight, 1, Mathx.InverseLerp(ShortPass, LongPass, (place - Position).Flat().Length()));
        return Vector3.Lerp(Position, place, flies) with { Y = place.Y };
    }

    private const float ShortPass = 42, LongPass = 62, ShortFlight = 0.58f;

    // ---------------------------------------------------------------- shots

    public void ShootBall() => ShootBall(UsualShotPower);

    /// <summary>At the other team's goal.</summary>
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

    /// <summary>Through a point of the goal's mouth.</summary>
    public void ShootAtGoal(Vector3 point, float speed, float power)
    {
        (ShotPower, Swipe, GoalAim) = (power, null, (point, speed));
        BeginShot(OnGround(point));
    }

    /// <param name="refDistance">Squared, from the ball to the goalkeeper's spot.</param>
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
            ThrowsWhereArrowPoints = IsPlayerControlled; // by button; a tap names the place itself
            ThrowBall(target);
        }
        else Controller.ShootAnim(target);
        LockWithBall();
        ChangeState(PlayerState.Shooting);
    }

    // ---------------------------------------------------------------- goalkeepers

    /// <summary>Out of the hands or off the ground.</summary>
    public void ShootBall(Vector3 target, bool fromGround)
    {
        if (!HasBall && !fromGround) return;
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
        // They see where he means to kick it: the nearest is on his way before the ball is.
        Vector3 there = pass ? point : GameBall.WouldLand(KickInAngle(match), ShotPower, ParentTeam?.FieldSide == FieldSide.Left);
        ParentTeam?.GetClosestPlayer(there)?.MoveAndChangeState(OnGround(there), allowSprint: true);
    }

    internal static Vector2 KickInAngle(IPitchGame game) => new(game.ShootingAngle.X - 180, game.ShootingAngle.Y);

    // ---------------------------------------------------------------- whom a thrower finds

    /// <summary>Null: nobody stands free near the line.</summary>
    public virtual SoccerPlayer? FreeForThrowIn => null;

    // ---------------------------------------------------------------- whom a goalkeeper finds

    /// <summary>Out of his hands to a free man. False: there is none.</summary>
    public virtual bool ThrowToFreeMate(bool hasTime) => false;

    /// <summary>To a centre back; null: he kicks it far.</summary>
    public virtual Vector3? ShortGoalKick() => ParentTeam is { Players: var mates } ? (Array.Find(mates, IsCentreBack) ?? mates[2])?.Position : null;

    /// <summary>To somebody far out; null: anywhere.</summary>
    public virtual Vector3? LongGoalKick() => null;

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

    /// <returns>Whether he may play one already.</returns>
    public bool SpecialMove()
    {
        bool begins = Controller.SpecialMoveAnim();
        if (begins) Lock(true);
        return begins;
    }
}
