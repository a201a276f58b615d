using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control;

/// <summary>A run that a player was ordered to make: to a place, along a path, or to a ball that is played to him.</summary>
internal sealed class Errand(NewPlayerController legs) : LegsPart(legs)
{
    private const float SprintReach = 15, WalkReach = 5, Reach = 2.25f, KeeperReach = 4; // squared
    /// <summary>To a ball he runs until he has it.</summary>
    private const float BallReach = 0.04f, WaitingReach = 0.25f, StepsUnderIt = 3, StepsToMeetIt = 1.6f;
    /// <summary>Units a second without sprinting, and at ease.</summary>
    public const float RunningPace = 10;
    private const float EasyPace = 6;
    /// <summary>To a ball that is so many units away he sprints.</summary>
    private const float SprintsFrom = 5;

    private readonly Queue<Vector3> movementPath = [];
    /// <summary>What is to happen when he is there, and at the end of a whole path.</summary>
    private Action? movementCallback, pathFinishedCallback;
    private Action? pathReached; // kept, so that the legs of a path make no garbage
    private Vector3 moveTarget;

    public bool HasTarget { get; private set; }
    /// <summary>He has come there, and his speed runs out.</summary>
    public bool HadTarget { get; set; }

    /// <param name="then">None: what was to happen on arrival still does.</param>
    public void Begin(Vector3 to, Action? then)
    {
        (moveTarget, HasTarget, HadTarget) = (to, true, false);
        movementCallback = then ?? movementCallback;
    }

    /// <summary>He is steered instead.</summary>
    public void Drop() => HasTarget = false;

    /// <summary>He is where he was to go, or has something better to do than to go on.</summary>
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

    /// <summary>An order to a point is given anew in every frame: that keeps direction, speed and turn fresh.</summary>
    public void Follow()
    {
        bool meetsBall = LockedOnBall && BallIsOnItsWay; // also who stands where it comes down: there somebody would run in front of him
        // What a goalkeeper guards against leads him; but the user's goes where he is sent.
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
    /// The user's stick does not lead him off a ball that comes to him: it says where he goes with it. A mate's pass he also runs after, as long
    /// as it may be his; any other that bounces away is the user's affair.
    /// </summary>
    public bool IsBoundToBall => LockedOnBall && ((IsMatesPass && !isLost) || !BouncesAway);

    /// <summary>The pass is theirs, or runs out of play before he is there.</summary>
    private bool isLost;

    private bool BouncesAway => Ball is { HriskoHit: true } && Vector3.Dot(Ball.Movement.Body.Velocity, (Position - Ball.Position).Flat()) < 0;

    private bool BallIsOnItsWay => Ball is { HasOwner: false, IsMoving: true };

    public void LockOnBall(bool b)
    {
        bool released = LockedOnBall && !b;
        if (b && !LockedOnBall) (playedAt, wasThere, ran, isLost) = (Time.Now, Position, Player.StopsForPass(Player.WayIn(1)), false);
        LockedOnBall = b;
        if (!released) return;
        Breath.EndSprintToBall();
        if (!Legs.IsMoving) return;
        End();
        Strides.TakesAnyWay();
    }

    /// <summary>Somebody has it, or it lies there and he was not sent to it.</summary>
    public void ForgetLostBall()
    {
        if (LockedOnBall && (Ball is { HasOwner: true } || (!HasTarget && !BallIsOnItsWay))) LockOnBall(false);
    }

    /// <summary>When it was played to him, where he was then, and how far he ran in a second.</summary>
    private double playedAt;
    private Vector3 wasThere, ran;

    private bool IsMatesPass =>
        Ball is { IsPassed: true, WasReflected: false, PreviousOwner: { } passer } && passer.ParentTeam == Player.ParentTeam;

    /// <summary>
    /// He goes on with his run, or stays where he stands, and takes a mate's pass there. He comes towards it only where an opponent would else
    /// be first.
    /// </summary>
    private Vector3 WhereToTakePass()
    {
        const float reach = 0.3f, aSecondLater = 8, longestWait = 1.6f; // units, what a second counts in units, and seconds
        Team? opponents = Game is { IsMatch: true } ? Game.OtherTeam(Player.ParentTeam!) : null;
        if (opponents == null || !IsMatesPass) return Ball!.Movement.WhereToMeet(Position, RunningPace);
        if (Player.IsPlayerControlled && Player.LeapsForCross && !Ball!.HriskoHit) // he goes to meet it, or a defender heads it away before him
            return Ball.Movement.WhereToMeet(Position, RunningPace, PhysicsBallMovement.LeapHigh);
        float sincePlayed = (float)(Time.Now - playedAt), least = float.MaxValue;
        Vector3? best = null;
        isLost = true; // unless there is a place where he has it
        PhysicsBallMovement.Course way = new(Ball!.Movement);
        while (way.GoesOn() && (best == null || way.After < longestWait))
        {
            // He runs to the first place where he can have it; for a better one farther on he need not hurry.
            float pace = best == null ? RunningPace : EasyPace;
            if (way.At.Y > PhysicsBallMovement.ChestHigh || (way.At - Position).Flat().Length() > pace * way.After + reach) continue;
            Vector3 besideHisRun = way.At - wasThere - ran * (sincePlayed + way.After);
            float off = besideHisRun.Flat().Length() + aSecondLater * way.After;
            if (best != null && (off > least || AreThereBy(opponents, way.At, way.After))) break;
            if (best == null) isLost = AreThereBy(opponents, way.At, way.After) || Stadium.Instance?.IsInsideField(way.At, out _) == false;
            (best, least) = (way.At, off);
        }
        return best ?? way.At;
    }

    /// <summary>One of them can be at this place after so many seconds.</summary>
    private static bool AreThereBy(Team opponents, Vector3 place, float after)
    {
        const float looksUp = 0.2f, leg = 2; // seconds, units
        foreach (SoccerPlayer? man in opponents.Players)
            if (man != null && (man.Position - place).Flat().Length() < AbstractController.SprintPace * (after - looksUp) + leg) return true;
        return false;
    }

    /// <summary>Runs to where he takes the ball, and waits for it there if he is early.</summary>
    private void MeetBall()
    {
        Vector3 point = Legs.GoalLines.Within(WhereToTakePass());
        float far = (point - Position).Flat().Length();
        // The last steps, and those under a high ball, he makes with his eyes on it: else he would turn to each of them.
        float steps = Ball!.Movement.InAir ? StepsUnderIt : StepsToMeetIt;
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
