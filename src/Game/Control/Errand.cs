using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>A run that a player was ordered to make: to a place, along a path, or to a ball that is played to him.</summary>
internal sealed class Errand(NewPlayerController legs) : LegsPart(legs)
{
    // How near a place counts as reached, in squared units.
    private const float SprintReach = 15, WalkReach = 5, Reach = 2.25f, KeeperReach = 4;
    private const float BallReach = 0.04f; // to a ball, a player runs on until he has it

    // Units from the place where a player takes a pass.
    private const float WaitingReach = 0.25f; // here he stops and waits
    private const float FacesBallWithin = 1.6f, FacesHighBallWithin = 3; // these last steps he makes with his eyes on the ball
    private const float SprintsFrom = 5;

    // Units a second.
    public const float RunningPace = 10; // without sprinting
    private const float EasyPace = 6;

    private readonly Queue<Vector3> movementPath = [];
    private Action? movementCallback, pathFinishedCallback; // on arrival at the next place, and at the end of the whole path
    private Action? pathReached; // kept so that a path allocates nothing on its way
    private Vector3 moveTarget;

    public bool HasTarget { get; private set; }
    /// <summary>The player has arrived and slows down.</summary>
    public bool HadTarget { get; set; }

    /// <param name="then">Called on arrival. Null keeps the callback of the last order.</param>
    public void Begin(Vector3 to, Action? then)
    {
        (moveTarget, HasTarget, HadTarget) = (to, true, false);
        movementCallback = then ?? movementCallback;
    }

    /// <summary>Drops the target because the user steers.</summary>
    public void Drop() => HasTarget = false;

    /// <summary>The player has arrived, or has something better to do.</summary>
    public void End() => (HasTarget, HadTarget) = (false, true);

    public void GiveUp()
    {
        HasTarget = false;
        LockOnBall(false);
        movementCallback = null;
    }

    public void TargetReached()
    {
        Player.FinishMoving();
        End();
        Action? then = movementCallback;
        movementCallback = null;
        then?.Invoke();
    }

    /// <summary>Repeats the order every frame, so that direction, speed and turn stay up to date.</summary>
    public void Follow()
    {
        bool meetsBall = LockedOnBall && BallIsOnItsWay; // even if he already stands there: otherwise an opponent would step in front of him
        // A goalkeeper on guard moves by himself, but the user's keeper goes where he is sent.
        if ((!HasTarget && !meetsBall) || (Legs.HasFocus && !Player.IsPlayerControlled)) return;
        if (meetsBall)
        {
            MeetBall();
            return;
        }
        float distance = Vector3.DistanceSquared(Legs.Transform.LocalPosition, moveTarget);
        float reach = LockedOnBall ? BallReach : Breath.IsSprinting ? SprintReach : Strides.IsWalking ? WalkReach
            : Legs.IsKeeper ? KeeperReach : Reach;
        if (distance < reach) TargetReached();
        if (!HasTarget) return;
        if (LockedOnBall && Ball != null) Strides.MovePlayerTo(Ball.Position, false, false);
        else Strides.GoOnTo(moveTarget, !Legs.IsKeeper);
    }

    // ---------------------------------------------------------------- to the ball

    public bool LockedOnBall { get; private set; }

    /// <summary>
    /// While a ball comes to the player, the user's stick doesn't steer him away from it: it says where he goes with the ball. He also runs after a
    /// team-mate's pass as long as he can get it. Any other ball that bounces away is left to the user.
    /// </summary>
    public bool IsBoundToBall => LockedOnBall && ((IsTeamMatesPass && !isPassLost) || !BouncesAway);

    /// <summary>An opponent gets the pass first, or it runs out of play.</summary>
    private bool isPassLost;

    private bool BouncesAway => Ball is { HriskoHit: true } && Vector3.Dot(Ball.Movement.Body.Velocity, (Position - Ball.Position).Flat()) < 0;

    private bool BallIsOnItsWay => Ball is { HasOwner: false, IsMoving: true };

    public void LockOnBall(bool b)
    {
        bool released = LockedOnBall && !b;
        if (b && !LockedOnBall)
            (playedAt, positionThen, velocityThen, isPassLost) = (Time.Now, Position, Player.StopsForPass(Player.WayIn(1)), false);
        LockedOnBall = b;
        if (!released) return;
        Breath.EndSprintToBall();
        if (!Legs.IsMoving) return;
        End();
        Strides.AllowSuddenTurn();
    }

    /// <summary>Stops the run to a ball that somebody has, or that lies still while the player was never sent to it.</summary>
    public void ForgetLostBall()
    {
        if (LockedOnBall && (Ball is { HasOwner: true } || (!HasTarget && !BallIsOnItsWay))) LockOnBall(false);
    }

    // When the ball was played to this player, and his position and velocity at that moment.
    private double playedAt;
    private Vector3 positionThen, velocityThen;

    private bool IsTeamMatesPass =>
        Ball is { IsPassed: true, WasReflected: false, PreviousOwner: { } passer } && passer.ParentTeam == Player.ParentTeam;

    /// <summary>
    /// The player takes a team-mate's pass without leaving his run, or where he stands. He only comes towards the ball if an opponent would
    /// otherwise get it first.
    /// </summary>
    private Vector3 WhereToTakePass()
    {
        const float reach = 0.3f, legReach = 2.2f; // units
        const float costOfASecond = 8; // units away from his run that are as bad as a second later
        const float longestWait = 1.6f; // seconds
        if (!IsTeamMatesPass || Game?.Interceptors(Player.ParentTeam!) is not { } opponents)
            return Ball!.Movement.WhereToMeet(Position, RunningPace);
        if (Player.IsPlayerControlled && Player.LeapsForCross && !Ball!.HriskoHit
            && Ball.Movement.WhereToMeet(Position, RunningPace, PhysicsBallMovement.LeapHigh) is { Y: > PhysicsBallMovement.ChestHigh } inTheAir)
            return inTheAir; // he leaps for it before a defender heads it away
        float sincePlayed = (float)(Time.Now - playedAt), least = float.MaxValue;
        Vector3? best = null, atFullStretch = null;
        isPassLost = true; // until a place is found where he gets it
        PhysicsBallMovement.Course way = new(Ball!.Movement);
        while (way.GoesOn() && (best == null || way.After < longestWait))
        {
            // He runs to the first place where he can have the ball. For a better place farther on he needn't hurry.
            float pace = best == null ? RunningPace : EasyPace;
            if (way.At.Y > PhysicsBallMovement.ChestHigh) continue;
            float missing = (way.At - Position).Flat().Length() - pace * way.After;
            if (best == null && missing < legReach) atFullStretch ??= way.At;
            if (missing > reach) continue;
            Vector3 besideHisRun = way.At - positionThen - velocityThen * (sincePlayed + way.After);
            float cost = besideHisRun.Flat().Length() + costOfASecond * way.After;
            if (best != null && (cost > least || CanReach(opponents, way.At, way.After))) break;
            if (best == null) isPassLost = CanReach(opponents, way.At, way.After) || Stadium.Instance?.IsInsideField(way.At, out _) == false;
            (best, least) = (way.At, cost);
        }
        // Running after a pass that an opponent gets first is useless. The ball may still pass so near that he can put out a leg for it.
        return (isPassLost ? atFullStretch : null) ?? best ?? way.At;
    }

    /// <summary>An opponent can be at this place within so many seconds.</summary>
    private static bool CanReach(Team opponents, Vector3 place, float after)
    {
        const float reaction = 0.2f; // seconds
        const float legReach = 2; // units
        foreach (SoccerPlayer? man in opponents.Players)
            if (man != null && (man.Position - place).Flat().Length() < AbstractController.SprintPace * (after - reaction) + legReach) return true;
        return false;
    }

    /// <summary>Runs to the place where the player takes the ball, and waits there if he is early.</summary>
    private void MeetBall()
    {
        Vector3 point = Legs.GoalLines.Within(WhereToTakePass());
        float far = (point - Position).Flat().Length();
        // For the last steps he keeps his eyes on the ball. Otherwise he would turn with each of them.
        float steps = Ball!.Movement.InAir ? FacesHighBallWithin : FacesBallWithin;
        if (far < Math.Min(steps, (point - Ball.Position).Flat().Length())) Legs.KeepFacing(Ball.Position);
        if (far > WaitingReach)
        {
            if (far > SprintsFrom) Breath.SprintToBall();
            Strides.MovePlayerTo(point, false, false);
            return;
        }
        Strides.SlowDown();
        if (Strides.Speed < 1 && !Legs.FacesPoint) Legs.LookAt(Ball.Position);
    }

    // ---------------------------------------------------------------- along a path

    public bool MovePlayerOnPath(Vector3[] points, bool allowSprint = false, Action? callback = null)
    {
        if (points.Length == 0) return false;
        if (points.Length == 1) return Strides.MovePlayerTo(points[0], allowSprint, false, callback);
        movementPath.Clear();
        foreach (Vector3 point in points) movementPath.Enqueue(point);
        pathFinishedCallback = callback;
        return Strides.MovePlayerTo(movementPath.Dequeue(), allowSprint, false, pathReached ??= MovementPathReached);
    }

    private void MovementPathReached()
    {
        if (!movementPath.TryDequeue(out Vector3 next)) return;
        Strides.MovePlayerTo(next, Strides.SprintIsAllowed, false, movementPath.Count > 0 ? pathReached : pathFinishedCallback);
    }

    public void ForgetPath() => movementPath.Clear();
}
