using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// Where a player runs without the ball: to his place in the team's shape, adjusted to opponents and to the danger for his goal; after the opponent
/// he marks; or to a loose ball.
/// </summary>
internal sealed class OffTheBall(AiTestPlayer man) : PlayerThought(man)
{
    public const float SpringStartRange = 5; // farther from his place than this, he starts to run there
    public const float SpringStopRange = 1.5f; // closer than this, he stops
    private const float NearEnough = 2; // a player who is moving stops this close to his target
    private const float WorthTheWay = 3.5f; // a player who stands doesn't walk to a target closer than this
    private const float LeftBehind = 3; // a defender this far in front of the back line has been outrun
    private const float FollowStartRange = 5; // farther from the opponent he marks than this, he starts to follow him
    private const float FollowStopRange = 2; // closer than this, he stops
    private const float AfterHim = 1.5f; // he follows an opponent in front of his own goal this closely
    private const float AvoidMinDistance = 15; // an opponent this close begins to push him sideways
    private const float AvoidMaxDistance = 18; // until he is this far away
    private const float BaseAvoidAmount = 5; // units that he is pushed at most
    /// <summary>For each opponent the side to which he pushes this player, −1 or 1 along z; 0 while he is far away.</summary>
    private sbyte[] enemyAvoidMap = [];
    public bool Moving { get; private set; }
    private bool isAvoiding, isTurtling, isFollowing, isSpringApplied;
    /// <summary>A player who ran for the ball in the last frame doesn't run to his place as well.</summary>
    private bool wasRunner;
    private Vector3 followPos;

    /// <summary>His places in defence and attack, ordered from the left end of the pitch to the right.</summary>
    private (Vector3 Low, Vector3 High) OuterPlaces => ParentTeam!.FieldSide == FieldSide.Left
        ? (Man.DefenseFormationPosition, Man.OffenseFormationPosition)
        : (Man.OffenseFormationPosition, Man.DefenseFormationPosition);

    /// <summary>
    /// From 0 to 1, moves from his place in defence over the default one to that in attack. For the right team it is the other way round.
    /// </summary>
    public Vector3 GetPositionByLerp(float teamLerp)
    {
        (Vector3 low, Vector3 high) = OuterPlaces;
        float t = 2 * Mathx.Clamp01(teamLerp);
        return t < 1 ? Vector3.Lerp(low, Man.DefaultFormationPosition, t) : Vector3.Lerp(Man.DefaultFormationPosition, high, t - 1);
    }

    /// <summary>Decides, and works out where to run. The team calls this for everybody before anybody runs.</summary>
    public void PlayerAI(float dt)
    {
        BallComesBy = false;
        if (IsPlayerControlled || Man.IsLocked || Type == FieldObjectType.Goalkeeper) return;
        OnTheBall.ShootOrPass();
        ElbowRoom.LeavesItToUser = AiTeam!.BallRunner.UserGoesForBall(Man);
        BallComesBy = IsAtArmsLength(AiTeam.Ball!);
        bool teamHasBall = ParentTeam!.HasBall;
        Vector3 target = PlaceInShape(AiTeam!.Ball!, teamHasBall, dt);
        target.Z += Sidestep(teamHasBall);
        if (!teamHasBall) target.Z += Narrow(target.Z);
        else isTurtling = false;
        Man.TargetPosition = target with { Y = Controller.DefaultY };
        Spring();
        Follow(dt);
        ElbowRoom.RunsTo = ElbowRoom.PastTheBall(MarkedPlayer == null ? TargetPosition : followPos);
        Moving = isSpringApplied || isAvoiding || isFollowing || isTurtling || ElbowRoom.IsInTheWay || IsBehindGoalLine
            || Controller.RunsClear;
    }

    // ---------------------------------------------------------------- his place

    private Vector3 PlaceInShape(Ball ball, bool teamHasBall, float dt)
    {
        if (HasBall || HasJustShot) return Vector3.Lerp(TargetPosition, Attacking.WhereToCarry(), Mathx.Clamp01(Attacking.AttackSpeed * dt));
        if (teamHasBall) return Attacking.PlaceInAttack(ball);
        if (IsCover) return AiTeam!.Marking.WhereToCover;
        Vector3 shape = AiTeam!.TeamBlock.PlaceOf(Man, ball);
        if (Man.PositionType == TeamPositionType.Attacker) return shape;
        if (Man.PositionType != TeamPositionType.Defender) return AiTeam.AtMost(shape, AiTeam.MidfieldLine);
        shape.Z += AiTeam.TeamBlock.FillGaps(Man);
        return AiTeam.AtMost(shape, AiTeam.BackLine);
    }

    /// <summary>He covers behind the player who meets the carrier.</summary>
    private bool IsCover => AiTeam!.Marking.Cover == Man;

    /// <summary>Play has left him behind, and he must hurry back.</summary>
    private bool IsOutrun => !ParentTeam!.HasBall && (IsCover ? Vector3.Distance(Spot, TargetPosition) > SpringStartRange
        : Man.PositionType == TeamPositionType.Defender
        ? AiTeam!.FromOwnLine(Spot) - AiTeam.BackLine > LeftBehind
        : Man.PositionType == TeamPositionType.Midfielder && IsBehindPlay);

    /// <summary>Play has gone past him: the ball is closer to his goal than he is, and so is his place.</summary>
    private bool IsBehindPlay => AiTeam!.FromOwnLine(Spot) is var from
        && from > AiTeam.FromOwnLine(AiTeam.BallSoon) && from - AiTeam.FromOwnLine(TargetPosition) > WorthASprint;

    private float Sidestep(bool teamHasBall)
    {
        isAvoiding = false;
        if (!teamHasBall) return 0;
        if (HasBall) return Attacking.Dodge();
        if (Attacking.OffersHimself) return 0; // he has already looked for an open place
        ReadOnlySpan<AiTestPlayer> enemies = AiTeam!.Opponents!.Players;
        if (enemyAvoidMap.Length != enemies.Length) enemyAvoidMap = new sbyte[enemies.Length];
        float sum = 0;
        for (int i = 0; i < enemies.Length; i++)
        {
            float distance = Vector3.Distance(Spot, enemies[i].Spot);
            if (distance > (enemyAvoidMap[i] == 0 ? AvoidMinDistance : AvoidMaxDistance))
            {
                enemyAvoidMap[i] = 0;
                continue;
            }
            if (enemyAvoidMap[i] == 0) enemyAvoidMap[i] = (sbyte)(enemies[i].Spot.Z > Spot.Z ? 1 : -1);
            isAvoiding = true;
            sum += enemyAvoidMap[i] * BaseAvoidAmount * Math.Max(0, 1 - distance / AvoidMinDistance);
        }
        return Math.Clamp(sum, -BaseAvoidAmount, BaseAvoidAmount);
    }

    private float Narrow(float z)
    {
        float offset = AiTeam!.GetOffsetZ(z, Man.PositionType);
        isTurtling = offset != 0;
        return offset;
    }

    private void Spring()
    {
        float distance = Vector3.Distance(TargetPosition, Spot with { Y = TargetPosition.Y });
        if (!wasRunner) isSpringApplied = distance > (isSpringApplied ? SpringStopRange : SpringStartRange) || IsOutrun;
        wasRunner = false;
        if (isSpringApplied || distance >= (Moving ? NearEnough : WorthTheWay)) return;
        isAvoiding = isTurtling = false; // near enough
    }

    // ---------------------------------------------------------------- the opponent he marks, or the ball

    private void Follow(float dt)
    {
        if (MarkedPlayer is { } man && !BallComesBy)
        {
            followPos = Defending.WhereToMeet(man);
            if (Stadium.Instance is { } stadium && !stadium.IsInsideField(followPos, out Vector3 inside)) followPos = inside;
            followPos.Y = Controller.DefaultY;
            float distance = Vector3.Distance(Spot, followPos);
            isFollowing = Defending.Presses(man, dt)
                || distance > (AiTeam!.Marking.IsBeforeOurGoal(man) ? AfterHim : isFollowing ? FollowStopRange : FollowStartRange);
            Defending.TryTackle(man);
        }
        else if (IsRunner)
        {
            Ball ball = AiTeam!.Ball!;
            followPos = (!ball.IsMoving || AiTeam.BallRunner.AwaitsParry ? AiTeam.MarkedBallPos
                : IsToBeHeaded(ball) ? ball.Movement.WhereToMeet(Spot, height: PhysicsBallMovement.LeapHigh)
                : ball.Movement.WhereToMeet(Spot)) with { Y = Controller.DefaultY };
            isFollowing = wasRunner = true;
        }
        else isFollowing = false;
    }

    /// <summary>He goes for the loose ball. If no opponent is near it, he leaves it to a user's player who gets there first.</summary>
    private bool IsRunner => (AiTeam!.PlayerMarkingBall == Man || BallComesBy)
        && !(ElbowRoom.LeavesItToUser && Outlook.Room(AiTeam.Ball!.Position) > Uncontested);
    private const float Uncontested = 9; // units

    /// <summary>In a scramble anybody may take the ball, even if he marks somebody or was not sent for it.</summary>
    public bool BallComesBy { get; private set; }

    private bool IsAtArmsLength(Ball ball)
    {
        const float near = 5; // units
        const float fast = 25; // units a second
        bool isForMates = ball is { IsPassed: true, WasReflected: false }
            && !(ParentTeam!.IsPlayerControlled && ball.PreviousOwner?.ParentTeam != ParentTeam); // the user sees his team-mate stand beside the ball
        return ball is { HasOwner: false, IsMoving: true } && !isForMates && ball.PreviousOwner != Man
            && ball.Position.Y < PitchMeasures.BodyHeight && (ball.Position - Spot).Flat().LengthSquared() < near * near
            && ball.Movement.Body.Velocity.LengthSquared() < fast * fast;
    }

    /// <summary>
    /// A player who waits until a high ball comes down leaves it to his opponent. So he attacks it, and near the opponents' goal he does so with a
    /// cross, too.
    /// </summary>
    private bool IsToBeHeaded(Ball ball) => ball is { IsPassed: true, HriskoHit: false }
        && (ball.PreviousOwner?.ParentTeam != ParentTeam || Outlook.IsBeforeTheirGoal);

    /// <summary>He follows his own shot, because the goalkeeper may parry it to him.</summary>
    private bool HasJustShot => AiTeam!.Ball is { HasOwner: false, IsPassed: false } ball && ball.PreviousOwner == Man;

    /// <summary>He ran there after a ball or was pushed. One step too far doesn't count while he goes for a ball right at the line.</summary>
    private bool IsBehindGoalLine => Math.Abs(Spot.X) > PitchMeasures.HalfLength + (Man.IsAtTheBall ? AStepTooFar : 0);
    private const float AStepTooFar = 1.5f;

    /// <summary>
    /// Keeps his destination out of the nets and on the pitch. With the ball he needs room to turn, and only to get the ball he goes right up to the
    /// line.
    /// </summary>
    private Vector3 OnPitch(Vector3 place)
    {
        const float roomToTurn = 6; // units from the touch line for a player with the ball
        const float onTheLawn = 5; // and for all others
        bool isThere = Man.IsAtTheBall || MarkedPlayer is { HasBall: true };
        float last = PitchMeasures.HalfLength - (isThere ? 1.5f : 5);
        float widest = HasBall ? PitchMeasures.HalfWidth - roomToTurn : isThere ? float.MaxValue : PitchMeasures.HalfWidth - onTheLawn;
        return place with { X = Math.Clamp(place.X, -last, last), Z = Math.Clamp(place.Z, -widest, widest) };
    }

    private const float FullSpeedFrom = 8; // units to his place from which he runs at full speed
    private const float SlowestWalk = 0.3f; // share of that speed when he has nearly arrived
    private const float WorthASprint = 5; // units to a place that are worth a sprint
    private const float AtLanding = 5; // units from where a ball comes down that count as there

    public bool Run()
    {
        Controller.Haste = 1;
        if (IsBehindGoalLine) return Man.MoveAndChangeState(PitchMeasures.BackOnPitch(Spot), true);
        if (Man.OutOfTheDuel.WayOut() is { } away)
        {
            Controller.UpdateSprint(true);
            return Man.MoveAndChangeState(OnPitch(away), true);
        }
        if (Man.Feint.WayPast() is { } past) return Man.MoveAndChangeState(OnPitch(past), true);
        if (MarkedPlayer == null || BallComesBy)
        {
            if (IsRunner) return RunToBall(AiTeam!.Ball!);
            // He walks if it is only a few steps.
            if (!HasBall) Controller.Haste = ElbowRoom.IsInTheWay ? 1 : HasteTo(TargetPosition);
            bool hastens = !ParentTeam!.HasBall ? IsOutrun : HasBreathToSpare && (HasBall ? Outlook.HasGrassBeforeHim : ShowsHimself);
            if (hastens) Controller.UpdateSprint(true);
            return Man.MoveAndChangeState(OnPitch(ElbowRoom.RunsTo), hastens);
        }
        if (!isFollowing && !ElbowRoom.IsInTheWay) return false;
        // He has to sprint after a carrier who sprints.
        bool hurries = Man.IsForcedMarking || IsOutrun || MarkedPlayer is { HasBall: true, Controller.IsSprinting: true };
        if (hurries) Controller.UpdateSprint(true);
        else if (!MarkedPlayer.HasBall) Controller.Haste = ElbowRoom.IsInTheWay ? 1 : HasteTo(followPos);
        return Man.MoveAndChangeState(OnPitch(ElbowRoom.RunsTo), hurries);
    }

    /// <summary>He sprints to a place where he can get a pass, ahead of the ball, and back from behind the defence.</summary>
    private bool ShowsHimself => Vector3.Distance(Spot, TargetPosition) > WorthASprint
        && ((TargetPosition.X - Spot.X) * Ahead > WorthASprint || Attacking.IsBehindThem || AiTeam!.Supports(Man, AiTeam.BallSoon));

    /// <summary>Players keep some stamina for the way back. Forwards and the carrier don't.</summary>
    private bool HasBreathToSpare
    {
        get
        {
            const float wayBack = 0.3f; // share of his stamina that he keeps to get back
            const float aRun = 0.3f; // share that he needs to start another run
            float kept = HasBall || Man.PositionType == TeamPositionType.Attacker ? 0 : wayBack;
            return Controller.Stamina > Man.Strength.Thrift * (kept + (Controller.IsSprinting ? 0 : aRun));
        }
    }

    /// <summary>Facing a ball that comes to him, and already a little where he wants to play it.</summary>
    private Vector3 HalfOpen(Vector3 ball)
    {
        const float open = 0.5f;
        return (ball - Spot).Flat().Normalized() + (AiTeam!.Opponents!.BrankaPosition - Spot).Flat().Normalized() * open;
    }

    /// <summary>
    /// Nobody jogs to a loose ball or waits for it to roll to him. Only a player who is early for a flying or fast ball waits there, or a high pass
    /// would go over his head.
    /// </summary>
    private bool RunToBall(Ball ball)
    {
        float far = Vector3.Distance(Spot, followPos);
        bool isEarly = ball.IsMoving && (ball.Movement.InAir || ball.Speed > AbstractController.SprintPace)
            && far < Math.Min(AtLanding, (followPos - ball.Position).Flat().Length());
        if (isEarly)
        {
            Controller.Haste = Math.Min(1, far / 2);
            if (ball.Movement.InAir) Controller.KeepFacing(Spot + HalfOpen(ball.Position));
        }
        Controller.UpdateSprint(!isEarly);
        return Man.MoveAndChangeState(OnPitch(followPos), true);
    }

    private float HasteTo(Vector3 place) => Math.Clamp(Vector3.Distance(Spot, place) / FullSpeedFrom, SlowestWalk, 1);
}
