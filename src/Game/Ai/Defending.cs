using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// How a player defends against the opponent he marks: where he meets him, when he attacks him, and how he wins the ball. The team's
/// <see cref="Marking"/> decides who marks whom.
/// </summary>
internal sealed class Defending(AiTestPlayer man) : PlayerThought(man)
{
    // Units between this player and the opponent.
    private const float AtHisSide = 2.8f; // an opponent who waits in front of our goal
    private const float MeetsHim = 1.5f; // a carrier, once this player attacks him
    private const float AheadOfHim = 6; // a carrier before that
    private const float StandsOff = 10; // the user's player before that: there is a way past, or a moment to shoot
    private const float Covers = 15; // a carrier whom a team-mate already meets
    private const float BeforeAShot = 4; // any carrier who could shoot if he had more room
    private const float BarsFrom = 30; // from this distance on, a player between carrier and goal stays in front of him

    // Units from the own goal line.
    private const float ShootsFrom = 50; // closer than this a carrier could shoot
    private const float NoTimeFrom = 80; // closer than this nobody waits before he attacks a carrier

    private const float FarthestAhead = 1; // seconds: he runs to where the carrier will be by then, at most

    // Degrees around the carrier, from this player to the ball, beyond which his body is in the way of any foot.
    private const float BesideTheBall = 60;
    private const float FromHisSide = 120; // with the carrier at the goal line, where nobody can get round him
    private const float NoWayRound = 4; // units from the goal line where that applies

    /// <summary>Seconds for which he has left the carrier alone.</summary>
    public float ForcedMarkingTimer { get; set; }

    public bool Presses(AiTestPlayer enemy, float dt)
    {
        if (!enemy.HasBall || AiTeam!.AwaitsKickOff) return false;
        if (IsMetByAnother(enemy)) return Man.IsForcedMarking = false;
        if (Man.IsForcedMarking) return true;
        if (RunsAtMe(enemy)) return Man.IsForcedMarking = true;
        ForcedMarkingTimer += dt;
        if (ForcedMarkingTimer < PatienceWith(enemy)) return false;
        (Man.IsForcedMarking, ForcedMarkingTimer) = (true, 0);
        return true;
    }

    /// <summary>A team-mate already stands in the carrier's way. Two would do the work of one, so this one waits behind until he is beaten.</summary>
    private bool IsMetByAnother(AiTestPlayer enemy)
    {
        float mine = Vector3.DistanceSquared(Spot, enemy.Spot);
        foreach (AiTestPlayer mate in enemy.MarkedByPlayers)
            if (!ReferenceEquals(mate, Man) && !mate.Controller.IsBeaten && Vector3.DistanceSquared(mate.Spot, enemy.Spot) < mine
                && AiTeam!.Marking.IsGoalSide(mate, enemy)) return true;
        return false;
    }

    /// <summary>The carrier runs straight at him with the ball at his feet. Instead of retreating, he tackles.</summary>
    private bool RunsAtMe(AiTestPlayer enemy) => enemy.MayBeTackledBy(Man) && ComesStraightAtMe(enemy, upon: 9);

    private bool ComesStraightAtMe(AiTestPlayer enemy, float upon)
    {
        const float straight = 0.85f;
        Vector3 way = (Spot - enemy.Spot).Flat();
        return way.Length() < upon && Vector3.Dot(way.Normalized(), enemy.Object.Forward) > straight;
    }

    /// <summary>
    /// Seconds until he attacks the carrier. He attacks a player on a solo run at once, because everybody has seen him come, and also anybody close
    /// to the box, except the user's player.
    /// </summary>
    private float PatienceWith(AiTestPlayer enemy) => !enemy.IsPlayerControlled && AiTeam!.FromOwnLine(enemy.Spot) < NoTimeFrom
        ? 0 : Strength.ForcedMarkingTimeout * (1 - enemy.Solo);

    public Vector3 WhereToMeet(AiTestPlayer enemy) =>
        !enemy.HasBall ? BetweenBallAnd(enemy) : Man.IsAtTheBall || Man.StepsOut ? WhereHeWillBe(enemy) : GoalSideOf(enemy);

    /// <summary>The deeper in his own half, the farther he moves from the opponent towards the ball, to intercept the pass.</summary>
    private Vector3 BetweenBallAnd(AiTestPlayer enemy)
    {
        Ball ball = AiTeam!.Ball!;
        Vector3 way = (ball.Owner?.Position ?? ball.Position) - enemy.Spot;
        if (AiTeam.Marking.IsBeforeOurGoal(enemy))
        {
            Vector3 toGoal = (AiTeam.BrankaPosition - enemy.Spot).Normalized();
            return enemy.SoonAt() + (toGoal + way.Normalized()).Normalized() * AtHisSide;
        }
        float deep = -enemy.Spot.X * ParentTeam!.FieldSide.Attack();
        float k = deep > 0 ? Math.Min(1, deep / 70) : 1;
        float most = Math.Min(AiTestPlayer.EngageRange - AiTestPlayer.TackleRange,
            Math.Max(AiTestPlayer.TackleRange, way.Length() - AiTestPlayer.TackleRange));
        Vector3 point = NearMyPlace(enemy.Spot + way.Normalized() * (AiTestPlayer.TackleRange + k * (most - AiTestPlayer.TackleRange)));
        return Man.PositionType == TeamPositionType.Defender ? AiTeam.AtMost(point, AiTeam.FromOwnLine(enemy.Spot) - BackLine.GoalSide) : point;
    }

    private Vector3 GoalSideOf(AiTestPlayer enemy)
    {
        Vector3 goal = ParentTeam!.Branka?.BrankarSpot ?? AiTeam!.BrankaPosition;
        Vector3 way = (TargetPosition + enemy.Spot + goal) * 0.333f - enemy.Spot;
        float far = Mathx.InverseLerp(AiTestPlayer.TackleRange * AiTestPlayer.TackleRange,
            AiTestPlayer.EngageRange * AiTestPlayer.EngageRange, way.LengthSquared());
        const float least = 0.1f * AiTestPlayer.EngageRange;
        return NearMyPlace(enemy.Spot + way.Normalized() * (least + far * (AiTestPlayer.EngageRange - AiTestPlayer.TackleRange - least)));
    }

    private Vector3 NearMyPlace(Vector3 point)
    {
        Vector3 way = point - TargetPosition;
        return Man.StepsOut || way.Length() <= AiTestPlayer.EngageRange ? point : TargetPosition + way.Normalized() * AiTestPlayer.EngageRange;
    }

    private Vector3 WhereHeWillBe(AiTestPlayer enemy)
    {
        if (Controller.IsBeaten) return OutOfHisWay(enemy);
        if (enemy.Lingers) return RoundHim(enemy);
        float time = Math.Clamp(Vector3.Distance(Spot, enemy.Spot) / AbstractController.SprintPace, Man.TackleAnimTime, FarthestAhead);
        bool waits = !enemy.MayBeTackledBy(Man); // right next to him he would only be in the way
        return waits || BarsHisWay(enemy) ? GoalSideSoon(enemy) : Man.BesideHim(enemy, time);
    }

    /// <summary>He has moved to the wrong side, which opens the way past him.</summary>
    private Vector3 OutOfHisWay(AiTestPlayer enemy)
    {
        const float steps = 6;
        Vector3 right = enemy.Object.Right;
        return Spot + right * MathF.CopySign(steps, Vector3.Dot(Spot - enemy.Spot, right));
    }

    /// <summary>
    /// A player between carrier and goal doesn't rush past the carrier. He retreats in front of him, where he can win the next touch.
    /// </summary>
    private bool BarsHisWay(AiTestPlayer enemy) => AiTeam!.Marking.IsGoalSide(Man, enemy) && Vector3.Distance(Spot, enemy.Spot) < BarsFrom;

    /// <summary>The first place on the carrier's way to the goal where this player arrives in time.</summary>
    private Vector3 GoalSideSoon(AiTestPlayer enemy)
    {
        const float soon = 0.3f; // seconds that he looks ahead, at least
        const float atOnce = 0.1f; // the same while he attacks the carrier
        const float step = 0.15f;
        float room = RoomFor(enemy), after = Man.IsForcedMarking ? atOnce : soon;
        while (true)
        {
            Vector3 there = enemy.SoonAt(after);
            there += (AiTeam!.BrankaPosition - there).Flat().Normalized() * room;
            if (after >= FarthestAhead || Vector3.Distance(Spot, there) < after * AbstractController.SprintPace) return there;
            after += step;
        }
    }

    private float RoomFor(AiTestPlayer enemy)
    {
        if (IsMetByAnother(enemy)) return Covers;
        if (Man.IsForcedMarking && enemy.MayBeTackledBy(Man)) return MeetsHim;
        if (AiTeam!.FromOwnLine(enemy.Spot) < ShootsFrom) return BeforeAShot;
        return enemy.IsPlayerControlled ? StandsOff : AheadOfHim;
    }

    /// <summary>A carrier who turns his back has the ball where no foot reaches it, so he goes round him.</summary>
    private Vector3 RoundHim(AiTestPlayer enemy)
    {
        const float arm = 3; // units from the carrier on the way round him
        const float aStep = 60; // degrees of that way to aim ahead
        float shielded = ShieldedBy(enemy);
        if (!IsOutOfReach(enemy, shielded)) return AiTeam!.Ball!.Position;
        Vector3 round = enemy.Spot + Mathx.Direction(Mathx.YawOf(Spot - enemy.Spot) + Math.Clamp(shielded, -aStep, aStep)) * arm;
        if (Vector3.Distance(Spot, enemy.Spot) < 2 * arm) Controller.KeepFacing(round); // while facing him he would stop in front of him
        return round;
    }

    /// <summary>Degrees from this player to the ball, around the carrier.</summary>
    private float ShieldedBy(AiTestPlayer enemy) =>
        Mathx.DeltaAngle(Mathx.YawOf(Spot - enemy.Spot), Mathx.YawOf(AiTeam!.Ball!.Position - enemy.Spot));

    private static bool IsOutOfReach(AiTestPlayer enemy, float shielded) =>
        MathF.Abs(shielded) >= (MathF.Abs(enemy.Spot.X) > PitchMeasures.HalfLength - NoWayRound ? FromHisSide : BesideTheBall);

    /// <summary>If his foot can't reach the ball, he barges.</summary>
    public void TryTackle(AiTestPlayer enemy)
    {
        if (!Man.IsTackling || !enemy.HasBall || ElbowRoom.LeavesItToUser || AiTeam!.AwaitsKickOff || !AiTeam.CanDoAction || !Controller.CanTackle) return;
        if (!enemy.MayBeTackledBy(Man))
        {
            if (!Controller.IsBeaten && ComesStraightAtMe(enemy, upon: 5)) Controller.LoseDuel(); // the carrier is too fast for him and gets past
            return;
        }
        if (enemy.Lingers && IsOutOfReach(enemy, ShieldedBy(enemy))) return;
        if (!Tackle(enemy)) Controller.Barge(enemy);
    }

    /// <returns>False if he would not get there.</returns>
    private bool Tackle(AiTestPlayer enemy)
    {
        float distance = Vector3.Distance(Spot, enemy.SoonAt(Man.SlideAnimTime));
        bool slide = MaySlideAt(enemy) && distance > Man.TackleAnimDistance; // from close by, a slide would carry him past the ball
        bool getsThere = slide ? distance < MathF.Max(Man.SlideAnimDistance, Controller.RealAvgSpeed * Man.SlideAnimTime) : Man.IsWorthATackle(enemy);
        if (!getsThere) return false;
        if (!slide && enemy.IsPlayerControlled && !enemy.Lingers && Random.Value < Strength.Outwitted) // who stands still gets past nobody
        {
            // He lunges where the ball was, and the carrier gets past him.
            Controller.Overreach(AiTeam!.Ball!.Position);
            enemy.Controller.WinDuel();
            return true;
        }
        Man.SetTackleTarget(enemy);
        if (slide) AiTeam!.HasSlid();
        Man.TacklePlayer(slide);
        Man.IsForcedMarking = false;
        return true;
    }

    /// <summary>A slide is the last resort against a player who gets away, but never into his back.</summary>
    private bool MaySlideAt(AiTestPlayer enemy) =>
        Man.IsForcedMarking && !enemy.Lingers && AiTeam!.MaySlide && !AiTeam.Marking.IsGoalSide(Man, enemy) && !IsBehind(enemy)
        && enemy.Type != FieldObjectType.Goalkeeper && Stadium.Instance?.IsInPenaltyArea(enemy.Spot, (int)ParentTeam!.FieldSide) != true;

    private bool IsBehind(AiTestPlayer enemy)
    {
        const float atHisBack = 0.45f; // cosine
        return Vector3.Dot((enemy.Spot - Spot).Flat().Normalized(), enemy.Object.Forward) > atHisBack;
    }
}
