using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// Where he wants to be: his place in the team's shape, shifted by opponents and by the danger to his goal; or the point from
/// which he marks his man, or the loose ball.
/// </summary>
internal sealed class OffTheBall(AiTestPlayer man) : PlayerThought(man)
{
    /// <summary>Starts to run to his place beyond the first distance and stops within the second.</summary>
    public const float SpringStartRange = 5, SpringStopRange = 1.5f;
    private const float NearEnough = 2, WorthTheWay = 3.5f, LeftBehind = 3;
    private const float SprintPace = 14;
    private const float FollowStartRange = 5, FollowStopRange = 2;
    /// <summary>From a man before the own goal, and when he goes after him there.</summary>
    private const float AtHisSide = 2.8f, AfterHim = 1.5f;
    /// <summary>An opponent nearer than the first distance begins to shift him sideways, until beyond the second.</summary>
    private const float AvoidMinDistance = 15, AvoidMaxDistance = 18, BaseAvoidAmount = 5;
    /// <summary>Part of the way across to the ball by which everybody closes up.</summary>
    private const float ClosingUp = 0.1f;
    /// <summary>For each opponent the side, −1 or 1 along z, to which he shifts me; 0 while he is far.</summary>
    private sbyte[] avoidSides = [];
    public bool Moving { get; private set; }
    private bool isAvoiding, isTurtling, isFollowing, isSpringApplied;
    /// <summary>The runner to the ball of the last frame does not also run to his place.</summary>
    private bool wasRunner;
    public float ForcedMarkingTimer { get; set; }
    private Vector3 followPos;

    /// <summary>His places in defence and attack, from the left of the pitch to the right.</summary>
    private (Vector3 Low, Vector3 High) OuterPlaces => ParentTeam!.FieldSide == FieldSide.Left
        ? (Man.DefenseFormationPosition, Man.OffenseFormationPosition)
        : (Man.OffenseFormationPosition, Man.DefenseFormationPosition);

    /// <summary>From his place in defence over the default one to the one in attack; for the right team the other way round.</summary>
    public Vector3 GetPositionByLerp(float teamLerp)
    {
        (Vector3 low, Vector3 high) = OuterPlaces;
        float t = 2 * Mathx.Clamp01(teamLerp);
        return t < 1 ? Vector3.Lerp(low, Man.DefaultFormationPosition, t) : Vector3.Lerp(Man.DefaultFormationPosition, high, t - 1);
    }

    /// <summary>Decides, and finds out where to run; the team calls it for all before anybody runs.</summary>
    public void PlayerAI(float dt)
    {
        BallComesBy = false;
        if (IsPlayerControlled || Man.IsLocked || Type == FieldObjectType.Goalkeeper) return;
        OnTheBall.ShootOrPass();
        ElbowRoom.LeavesItToUser = AiTeam!.Marking.UserGoesForBall(Man);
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
        Moving = isSpringApplied || isAvoiding || isFollowing || isTurtling || ElbowRoom.IsInTheWay || IsBehindGoalLine;
    }

    // ---------------------------------------------------------------- his place

    private Vector3 PlaceInShape(Ball ball, bool teamHasBall, float dt)
    {
        if (HasBall || HasJustShot) return Vector3.Lerp(TargetPosition, Attacking.WhereToCarry(), Mathx.Clamp01(Attacking.AttackSpeed * dt));
        if (teamHasBall) return Attacking.PlaceInAttack(ball);
        float block = AiTeam!.LerpPosition;
        // Without the ball the block's position counts along the half of the pitch that holds the ball.
        (Vector3 low, Vector3 high) = OuterPlaces;
        Vector3 shape = ball.Position.X < 0 ? Vector3.Lerp(low, Man.DefaultFormationPosition, block)
            : Vector3.Lerp(Man.DefaultFormationPosition, high, block);
        shape = CloseUp(shape + Man.Offset, ball);
        if (Man.PositionType != TeamPositionType.Attacker) shape.X -= AiTeam.Style.Deep * Ahead;
        return Man.PositionType == TeamPositionType.Defender ? AiTeam.AtMost(shape, AiTeam.BackLine) : shape;
    }

    /// <summary>A defender whom the play has left behind.</summary>
    private bool IsOutrun => !ParentTeam!.HasBall && (Man.PositionType == TeamPositionType.Defender
        ? AiTeam!.FromOwnLine(Spot) - AiTeam.BackLine > LeftBehind
        : Man.PositionType == TeamPositionType.Midfielder && IsBehindPlay);

    /// <summary>They have played past him: the ball is nearer to his goal than he is, and so is his place.</summary>
    private bool IsBehindPlay => AiTeam!.FromOwnLine(Spot) is var from
        && from > AiTeam.FromOwnLine(AiTeam.BallSoon) && from - AiTeam.FromOwnLine(TargetPosition) > WorthASprint;

    /// <summary>The whole team moves over to where the ball is.</summary>
    public static Vector3 CloseUp(Vector3 place, Ball ball) => place with { Z = Mathx.Lerp(place.Z, ball.Position.Z, ClosingUp) };

    private float Sidestep(bool teamHasBall)
    {
        isAvoiding = false;
        if (!teamHasBall) return 0;
        if (HasBall) return Attacking.Dodge();
        if (Attacking.OffersHimself) return 0; // he has looked for the open way already
        ReadOnlySpan<AiTestPlayer> enemies = AiTeam!.Opponents!.Players;
        if (avoidSides.Length != enemies.Length) avoidSides = new sbyte[enemies.Length];
        float sum = 0;
        for (int i = 0; i < enemies.Length; i++)
        {
            float distance = Vector3.Distance(Spot, enemies[i].Spot);
            if (distance > (avoidSides[i] == 0 ? AvoidMinDistance : AvoidMaxDistance))
            {
                avoidSides[i] = 0;
                continue;
            }
            if (avoidSides[i] == 0) avoidSides[i] = (sbyte)(enemies[i].Spot.Z > Spot.Z ? 1 : -1);
            isAvoiding = true;
            sum += avoidSides[i] * BaseAvoidAmount * Math.Max(0, 1 - distance / AvoidMinDistance);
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
        if (!wasRunner) isSpringApplied = IsOutrun || distance > (isSpringApplied ? SpringStopRange : SpringStartRange);
        wasRunner = false;
        if (isSpringApplied || distance >= (Moving ? NearEnough : WorthTheWay)) return;
        isAvoiding = isTurtling = false; // near enough
    }

    // ---------------------------------------------------------------- his man, or the ball

    private void Follow(float dt)
    {
        if (MarkedPlayer is { } man && !BallComesBy)
        {
            followPos = man.HasBall ? Man.IsAtTheBall ? WhereHeWillBe(man) : GoalSideOf(man) : BetweenBallAnd(man);
            if (Stadium.Instance is { } stadium && !stadium.IsInsideField(followPos, out Vector3 inside)) followPos = inside;
            followPos.Y = Controller.DefaultY;
            float distance = Vector3.Distance(Spot, followPos);
            isFollowing = Presses(man, dt)
                || distance > (AiTeam!.Marking.IsBeforeOurGoal(man) ? AfterHim : isFollowing ? FollowStopRange : FollowStartRange);
            if (Man.IsTackling && man.HasBall && !ElbowRoom.LeavesItToUser && AiTeam!.CanDoAction && Controller.CanTackle && man.MayBeTackledBy(Man))
                TryTackle(man);
        }
        else if (IsRunner)
        {
            Ball ball = AiTeam!.Ball!;
            followPos = (!ball.IsMoving ? AiTeam.MarkedBallPos
                : IsTheirHighBall(ball) ? ball.Movement.WhereToMeet(Spot, SprintPace, PhysicsBallMovement.LeapHigh)
                : ball.Movement.WhereToMeet(Spot, SprintPace)) with { Y = Controller.DefaultY };
            isFollowing = wasRunner = true;
        }
        else isFollowing = false;
    }

    /// <summary>The loose ball is his. Where no opponent fights for it he lets the user's man have it, if that one gets there first.</summary>
    private bool IsRunner => (AiTeam!.PlayerMarkingBall == Man || BallComesBy)
        && !(ElbowRoom.LeavesItToUser && OnTheBall.Room(AiTeam.Ball!.Position) > Uncontested);
    private const float Uncontested = 16;

    /// <summary>In a scramble the ball is anybody's, also his who marks somebody or was not sent for it.</summary>
    public bool BallComesBy { get; private set; }

    private bool IsAtArmsLength(Ball ball)
    {
        const float near = 5, fast = 25;
        return ball is { HasOwner: false, IsMoving: true } && (!ball.IsPassed || ball.WasReflected) && ball.PreviousOwner != Man
            && ball.Position.Y < PitchMeasures.BodyHeight && (ball.Position - Spot).Flat().LengthSquared() < near * near
            && ball.Movement.Body.Velocity.LengthSquared() < fast * fast;
    }

    /// <summary>Whoever waits until it comes down leaves it to their man: he attacks it.</summary>
    private bool IsTheirHighBall(Ball ball) => ball is { IsPassed: true, HriskoHit: false } && ball.PreviousOwner?.ParentTeam != ParentTeam;

    /// <summary>He runs after his shot: a parried ball may be his.</summary>
    private bool HasJustShot => AiTeam!.Ball is { HasOwner: false, IsPassed: false } ball && ball.PreviousOwner == Man;

    private bool Presses(AiTestPlayer man, float dt)
    {
        if (!man.HasBall) return false;
        if (Man.IsForcedMarking) return true;
        ForcedMarkingTimer += dt;
        if (ForcedMarkingTimer < PatienceWith(man)) return false;
        (Man.IsForcedMarking, ForcedMarkingTimer) = (true, 0);
        return true;
    }

    /// <summary>Defenders go for a soloist at once: they have seen him come.</summary>
    private float PatienceWith(AiTestPlayer man) => Strength.ForcedMarkingTimeout * (1 - man.Solo);

    private Vector3 WhereHeWillBe(AiTestPlayer man)
    {
        if (man.Lingers) return RoundHim(man);
        float time = Math.Clamp(Vector3.Distance(Spot, man.Spot) / SprintPace, Man.TackleAnimTime, FarthestAhead);
        return BarsHisWay(man) ? GoalSideSoon(man) : man.SoonAt(time);
    }

    /// <summary>
    /// Who is between him and the goal does not dash past him: he drops off ahead of him, where the next touch is his.
    /// </summary>
    private bool BarsHisWay(AiTestPlayer man) => AiTeam!.Marking.IsGoalSide(Man, man) && Vector3.Distance(Spot, man.Spot) < BarsFrom;

    private Vector3 GoalSideSoon(AiTestPlayer man)
    {
        const float soon = 0.3f;
        Vector3 there = man.SoonAt(soon);
        return there + (AiTeam!.BrankaPosition - there).Flat().Normalized() * AheadOfHim;
    }
    private const float FarthestAhead = 1, BarsFrom = 30, AheadOfHim = 5;

    /// <summary>Who stands with his back to him has the ball where no foot reaches it: he goes round him.</summary>
    private Vector3 RoundHim(AiTestPlayer man)
    {
        const float arm = 3, aStep = 60;
        float shielded = ShieldedBy(man);
        if (MathF.Abs(shielded) < BesideTheBall) return AiTeam!.Ball!.Position;
        Vector3 round = man.Spot + Mathx.Direction(Mathx.YawOf(Spot - man.Spot) + Math.Clamp(shielded, -aStep, aStep)) * arm;
        if (Vector3.Distance(Spot, man.Spot) < 2 * arm) Controller.KeepFacing(round); // whoever faces him stops before him
        return round;
    }
    private const float BesideTheBall = 60;

    /// <summary>Degrees from here to the ball, round the man who has it.</summary>
    private float ShieldedBy(AiTestPlayer man) =>
        Mathx.DeltaAngle(Mathx.YawOf(Spot - man.Spot), Mathx.YawOf(AiTeam!.Ball!.Position - man.Spot));

    /// <summary>The last resort, for a man who gets away.</summary>
    private bool MaySlideAt(AiTestPlayer man) => Man.IsForcedMarking && AiTeam!.MaySlide && !AiTeam.Marking.IsGoalSide(Man, man)
        && man.Type != FieldObjectType.Goalkeeper && Stadium.Instance?.IsInPenaltyArea(man.Spot, (int)ParentTeam!.FieldSide) != true;

    private Vector3 GoalSideOf(AiTestPlayer man)
    {
        Vector3 goal = ParentTeam!.Branka?.BrankarSpot ?? AiTeam!.BrankaPosition;
        Vector3 way = (TargetPosition + man.Spot + goal) * 0.333f - man.Spot;
        float far = Mathx.InverseLerp(AiTestPlayer.TackleRange * AiTestPlayer.TackleRange,
            AiTestPlayer.EngageRange * AiTestPlayer.EngageRange, way.LengthSquared());
        const float least = 0.1f * AiTestPlayer.EngageRange;
        return NearMyPlace(man.Spot + way.Normalized() * (least + far * (AiTestPlayer.EngageRange - AiTestPlayer.TackleRange - least)));
    }

    /// <summary>The deeper in the own half, the farther he stands off towards the ball, to cut out the pass.</summary>
    private Vector3 BetweenBallAnd(AiTestPlayer man)
    {
        Ball ball = AiTeam!.Ball!;
        Vector3 way = (ball.Owner?.Position ?? ball.Position) - man.Spot;
        if (AiTeam.Marking.IsBeforeOurGoal(man))
        {
            Vector3 toGoal = (AiTeam.BrankaPosition - man.Spot).Normalized();
            return man.SoonAt() + (toGoal + way.Normalized()).Normalized() * AtHisSide;
        }
        float deep = -man.Spot.X * ParentTeam!.FieldSide.Attack();
        float k = deep > 0 ? Math.Min(1, deep / 70) : 1;
        float most = Math.Min(AiTestPlayer.EngageRange - AiTestPlayer.TackleRange,
            Math.Max(AiTestPlayer.TackleRange, way.Length() - AiTestPlayer.TackleRange));
        Vector3 point = NearMyPlace(man.Spot + way.Normalized() * (AiTestPlayer.TackleRange + k * (most - AiTestPlayer.TackleRange)));
        return Man.PositionType == TeamPositionType.Defender ? AiTeam.AtMost(point, AiTeam.FromOwnLine(man.Spot) - BackLine.GoalSide) : point;
    }

    private Vector3 NearMyPlace(Vector3 point)
    {
        Vector3 way = point - TargetPosition;
        return Man.StepsOut || way.Length() <= AiTestPlayer.EngageRange ? point : TargetPosition + way.Normalized() * AiTestPlayer.EngageRange;
    }

    private void TryTackle(AiTestPlayer man)
    {
        if (man.Lingers && MathF.Abs(ShieldedBy(man)) > BesideTheBall) return;
        // From nearby a slide would carry him past the ball.
        bool slide = MaySlideAt(man) && Vector3.Distance(Spot, man.SoonAt(Man.SlideAnimTime)) > Man.TackleAnimDistance;
        float distance = Vector3.Distance(Spot, man.SoonAt(slide ? Man.SlideAnimTime : Man.TackleAnimTime));
        (float time, float reach) = slide ? (Man.SlideAnimTime, Man.SlideAnimDistance) : (Man.TackleAnimTime, Man.TackleAnimDistance);
        // The clip carries even a standing man so far.
        if (distance > 0 && time > 0 && distance >= MathF.Max(reach, Controller.RealAvgSpeed * time)) return;
        Man.SetTackleTarget(man);
        if (slide) AiTeam!.HasSlid();
        Man.TacklePlayer(slide);
        Man.IsForcedMarking = false;
    }

    /// <summary>He ran on there after a ball, or was pushed. A step too far does not keep him from a ball that lies right before the line.</summary>
    private bool IsBehindGoalLine => Math.Abs(Spot.X) > PitchMeasures.HalfLength + (Man.IsAtTheBall ? AStepTooFar : 0);
    private const float AStepTooFar = 1.5f;

    /// <summary>Nobody's way ends in a net or behind it. His swing carries him on: only for the ball he goes up to the line.</summary>
    private Vector3 OnPitch(Vector3 place)
    {
        float last = PitchMeasures.HalfLength - (Man.IsAtTheBall || MarkedPlayer is { HasBall: true } ? 1.5f : 5);
        return place with { X = Math.Clamp(place.X, -last, last) };
    }

    private const float FullSpeedFrom = 8, SlowestWalk = 0.3f;
    /// <summary>Who offers himself farther away than the first sprints there; the second is near a ball that comes down.</summary>
    private const float WorthASprint = 10, AtLanding = 5;

    public bool Run()
    {
        Controller.Haste = 1;
        if (IsBehindGoalLine) return Man.MoveAndChangeState(PitchMeasures.BackOnPitch(Spot), true);
        if (MarkedPlayer == null || BallComesBy)
        {
            if (IsRunner) return RunToBall(AiTeam!.Ball!);
            // A few steps aside are walked.
            if (!HasBall) Controller.Haste = ElbowRoom.IsInTheWay ? 1 : HasteTo(TargetPosition);
            bool hastens = ParentTeam!.HasBall ? !HasBall && ShowsHimself : IsOutrun;
            if (hastens) Controller.UpdateSprint(true);
            return Man.MoveAndChangeState(OnPitch(ElbowRoom.RunsTo), hastens);
        }
        if (!isFollowing && !ElbowRoom.IsInTheWay) return false;
        // Nobody watches a sprinter run past.
        bool hurries = Man.IsForcedMarking || IsOutrun || MarkedPlayer is { HasBall: true, Controller.IsSprinting: true };
        if (hurries) Controller.UpdateSprint(true);
        else if (!MarkedPlayer.HasBall) Controller.Haste = ElbowRoom.IsInTheWay ? 1 : HasteTo(followPos);
        return Man.MoveAndChangeState(OnPitch(ElbowRoom.RunsTo), hurries);
    }

    /// <summary>To where he can be played to, and ahead of the ball, he sprints.</summary>
    private bool ShowsHimself => Vector3.Distance(Spot, TargetPosition) > WorthASprint
        && (AiTeam!.Supports(Man) || (TargetPosition.X - Spot.X) * Ahead > WorthASprint);

    /// <summary>Towards a ball that comes, and already a little to where he wants to play it.</summary>
    private Vector3 HalfOpen(Vector3 ball)
    {
        const float open = 0.5f;
        return (ball - Spot).Flat().Normalized() + (AiTeam!.Opponents!.BrankaPosition - Spot).Flat().Normalized() * open;
    }

    /// <summary>Nobody jogs to a loose ball. But who is there before it waits, or a high pass would fly over his head.</summary>
    private bool RunToBall(Ball ball)
    {
        float far = Vector3.Distance(Spot, followPos);
        bool isEarly = ball.IsMoving && far < Math.Min(AtLanding, (followPos - ball.Position).Flat().Length());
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
