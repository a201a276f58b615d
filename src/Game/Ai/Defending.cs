using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// How a player defends against the opponent whom he marks: where he meets him, when he goes for him, and how he takes the ball off him.
/// Who marks whom is the team's <see cref="Marking"/>.
/// </summary>
internal sealed class Defending(AiTestPlayer man) : PlayerThought(man)
{
    /// <summary>Of a man who waits before the own goal.</summary>
    private const float AtHisSide = 2.8f;
    /// <summary>He runs to where the carrier will be, at most so many seconds from now.</summary>
    private const float FarthestAhead = 1;
    /// <summary>Between him and the goal, from so near on: he keeps so far ahead of him.</summary>
    private const float BarsFrom = 30, AheadOfHim = 6;
    /// <summary>Once he has waited long enough he drops off no farther, and meets him.</summary>
    private const float MeetsHim = 1.5f;
    /// <summary>The same before the user, until he has had his time: there is a way past him, or a moment to shoot.</summary>
    private const float StandsOff = 10;
    /// <summary>So near the goal line any more room is a shot: there he stands right before him.</summary>
    private const float ShootsFrom = 50, BeforeAShot = 4;
    /// <summary>Degrees round the carrier: beyond them his body is in the way of any foot.</summary>
    private const float BesideTheBall = 60;
    /// <summary>So near the goal line nobody gets round him: there a foot from his side must do, with so many degrees to the ball.</summary>
    private const float NoWayRound = 4, FromHisSide = 120;

    /// <summary>From the own goal line: nearer to it nobody waits before he goes for the carrier.</summary>
    private const float NoTimeFrom = 80;

    /// <summary>For so long he has let the carrier be.</summary>
    public float ForcedMarkingTimer { get; set; }

    public bool Presses(AiTestPlayer enemy, float dt)
    {
        if (!enemy.HasBall || AiTeam!.AwaitsKickOff) return false;
        if (Man.IsForcedMarking) return true;
        if (RunsAtMe(enemy)) return Man.IsForcedMarking = true;
        ForcedMarkingTimer += dt;
        if (ForcedMarkingTimer < PatienceWith(enemy)) return false;
        (Man.IsForcedMarking, ForcedMarkingTimer) = (true, 0);
        return true;
    }

    /// <summary>He comes straight at him with the ball before his feet: nobody runs back before that, he puts his foot in.</summary>
    private bool RunsAtMe(AiTestPlayer enemy) => enemy.MayBeTackledBy(Man) && ComesStraightAtMe(enemy, upon: 9);

    private bool ComesStraightAtMe(AiTestPlayer enemy, float upon)
    {
        const float straight = 0.85f;
        Vector3 way = (Spot - enemy.Spot).Flat();
        return way.Length() < upon && Vector3.Dot(way.Normalized(), enemy.Object.Forward) > straight;
    }

    /// <summary>
    /// Defenders go for a soloist at once: they have seen him come. So they do for whoever comes near their box, but the user has his
    /// time there too.
    /// </summary>
    private float PatienceWith(AiTestPlayer enemy) => !enemy.IsPlayerControlled && AiTeam!.FromOwnLine(enemy.Spot) < NoTimeFrom
        ? 0 : Strength.ForcedMarkingTimeout * (1 - enemy.Solo);

    public Vector3 WhereToMeet(AiTestPlayer enemy) =>
        !enemy.HasBall ? BetweenBallAnd(enemy) : Man.IsAtTheBall ? WhereHeWillBe(enemy) : GoalSideOf(enemy);

    /// <summary>The deeper in the own half, the farther he stands off towards the ball, to cut out the pass.</summary>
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
        bool waits = !enemy.MayBeTackledBy(Man); // from an arm's length he would only be in his way
        return waits || BarsHisWay(enemy) ? GoalSideSoon(enemy) : Man.BesideHim(enemy, time);
    }

    /// <summary>He has stepped to the wrong side: there is the way past him.</summary>
    private Vector3 OutOfHisWay(AiTestPlayer enemy)
    {
        const float steps = 6;
        Vector3 right = enemy.Object.Right;
        return Spot + right * MathF.CopySign(steps, Vector3.Dot(Spot - enemy.Spot, right));
    }

    /// <summary>
    /// Who is between him and the goal does not dash past him: he drops off ahead of him, where the next touch is his.
    /// </summary>
    private bool BarsHisWay(AiTestPlayer enemy) => AiTeam!.Marking.IsGoalSide(Man, enemy) && Vector3.Distance(Spot, enemy.Spot) < BarsFrom;

    private Vector3 GoalSideSoon(AiTestPlayer enemy)
    {
        const float soon = 0.3f, atOnce = 0.1f;
        Vector3 there = enemy.SoonAt(Man.IsForcedMarking ? atOnce : soon);
        return there + (AiTeam!.BrankaPosition - there).Flat().Normalized() * RoomFor(enemy);
    }

    private float RoomFor(AiTestPlayer enemy)
    {
        if (Man.IsForcedMarking && enemy.MayBeTackledBy(Man)) return MeetsHim;
        if (AiTeam!.FromOwnLine(enemy.Spot) < ShootsFrom) return BeforeAShot;
        return enemy.IsPlayerControlled ? StandsOff : AheadOfHim;
    }

    /// <summary>Who stands with his back to him has the ball where no foot reaches it: he goes round him.</summary>
    private Vector3 RoundHim(AiTestPlayer enemy)
    {
        const float arm = 3, aStep = 60;
        float shielded = ShieldedBy(enemy);
        if (!IsOutOfReach(enemy, shielded)) return AiTeam!.Ball!.Position;
        Vector3 round = enemy.Spot + Mathx.Direction(Mathx.YawOf(Spot - enemy.Spot) + Math.Clamp(shielded, -aStep, aStep)) * arm;
        if (Vector3.Distance(Spot, enemy.Spot) < 2 * arm) Controller.KeepFacing(round); // whoever faces him stops before him
        return round;
    }

    /// <summary>Degrees from here to the ball, round the man who has it.</summary>
    private float ShieldedBy(AiTestPlayer enemy) =>
        Mathx.DeltaAngle(Mathx.YawOf(Spot - enemy.Spot), Mathx.YawOf(AiTeam!.Ball!.Position - enemy.Spot));

    private static bool IsOutOfReach(AiTestPlayer enemy, float shielded) =>
        MathF.Abs(shielded) >= (MathF.Abs(enemy.Spot.X) > PitchMeasures.HalfLength - NoWayRound ? FromHisSide : BesideTheBall);

    /// <summary>What his foot cannot reach he tries with his shoulder.</summary>
    public void TryTackle(AiTestPlayer enemy)
    {
        if (!Man.IsTackling || !enemy.HasBall || ElbowRoom.LeavesItToUser || AiTeam!.AwaitsKickOff || !AiTeam.CanDoAction || !Controller.CanTackle) return;
        if (!enemy.MayBeTackledBy(Man))
        {
            if (!Controller.IsBeaten && ComesStraightAtMe(enemy, upon: 5)) Controller.LoseDuel(); // he comes too soon for him, and gets past
            return;
        }
        if (enemy.Lingers && IsOutOfReach(enemy, ShieldedBy(enemy))) return;
        if (!Tackle(enemy)) Controller.Barge(enemy);
    }

    /// <returns>False: he would not get there.</returns>
    private bool Tackle(AiTestPlayer enemy)
    {
        float distance = Vector3.Distance(Spot, enemy.SoonAt(Man.SlideAnimTime));
        bool slide = MaySlideAt(enemy) && distance > Man.TackleAnimDistance; // from nearby a slide would carry him past the ball
        bool getsThere = slide ? distance < MathF.Max(Man.SlideAnimDistance, Controller.RealAvgSpeed * Man.SlideAnimTime) : Man.IsWorthATackle(enemy);
        if (!getsThere) return false;
        Man.SetTackleTarget(enemy);
        if (slide) AiTeam!.HasSlid();
        Man.TacklePlayer(slide);
        Man.IsForcedMarking = false;
        return true;
    }

    /// <summary>The last resort, for a man who gets away; but nobody slides into a back.</summary>
    private bool MaySlideAt(AiTestPlayer enemy) =>
        Man.IsForcedMarking && AiTeam!.MaySlide && !AiTeam.Marking.IsGoalSide(Man, enemy) && !IsBehind(enemy)
        && enemy.Type != FieldObjectType.Goalkeeper && Stadium.Instance?.IsInPenaltyArea(enemy.Spot, (int)ParentTeam!.FieldSide) != true;

    private bool IsBehind(AiTestPlayer enemy)
    {
        const float atHisBack = 0.45f; // cosine
        return Vector3.Dot((enemy.Spot - Spot).Flat().Normalized(), enemy.Object.Forward) > atHisBack;
    }
}
