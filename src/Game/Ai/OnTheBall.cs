using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>The carrier's choice: clear, cross, shoot, pass or keep running.</summary>
internal sealed class OnTheBall(AiTestPlayer man) : PlayerThought(man)
{
    /// <summary>Worth of a cell from which on a pass is better than to keep the ball.</summary>
    private const int LeastPassWeight = 25;
    public const float PauseAfterAction = 0.3f, ShortestPass = 12;
    private const float LongestPass = 50, HeadStart = 8, RunUp = 0.8f, LastThird = 66;
    /// <summary>A pass that brings less is none that attacks.</summary>
    private const float Attacks = 12;
    /// <summary>
    /// He takes the ball before he passes it on, but hardly with an opponent at his heels, unless he sees that too late; shots need no
    /// second touch.
    /// </summary>
    private const float FirstTouch = 15;
    public const float HurriedTouch = 10;
    /// <summary>So long he looks for a way ahead before he plays back.</summary>
    private const float SettledHandling = 25;
    /// <summary>How far back he plays the ball when he is pressed: before his own goal, farther up, and in the last third.</summary>
    private const float SafeWayBack = 15, ShortWayBack = 22, ToTheSide = 10;
    /// <summary>
    /// Units from the nearest opponent: there nobody gets the ball who would be robbed of it before he has turned. Whoever is pressed
    /// before his own goal asks for less: the ball that he kicks away is lost nearly every time.
    /// </summary>
    private const float TimeToTurn = 22, TimeToReceive = 20, TimeToControl = 6;
    /// <summary>Seconds by which whoever gets a goalkeeper's throw must be at the ball first.</summary>
    private const float LeadToTurn = 0.6f, LeadToControl = 0.35f;
    /// <summary>Of goalkeepers.</summary>
    private const float LongestThrow = 60, NearestKick = 55, FarthestKick = 120;
    private const float LongestThrowIn = 34, RoomForThrowIn = 5;
    private const float ClearanceZone = 42, ClearanceLength = 75, IntoTouch = 80;
    private const float HeaderLength = 34, HeaderPower = 0.4f;

    public void ShootOrPass()
    {
        if (!HasBall || Shots.IntoOpenGoal()) return;
        if (!AiTeam!.CanDoAction || Man.RegionByPosition(Spot) is not { IsValid: true } here) return;
        if (Shots.TakesHisChance() || (CanPassNow && (MustClear() ? BringAway() : KeyPasses.OpensTheDefence()))) return;
        if (AiTeam.GetBestRegion(here, Man) is not { } best) return;
        RegionFlags flags = Man.TeamRegions!.FlagsFor(best.Index);
        if ((flags & RegionFlags.GOAL_FLAG) != 0 && Controller.CanShoot) Shots.ShootAtGoal(Man.TeamRegions);
        else if ((flags & RegionFlags.TEAMONOFFENSEPOSITION) != 0 && best.Weight >= LeastPassWeight && CanPassNow
            && Man.TeamRegions.RegionToWorldPos(best) is var point && Pays(point)) Play(point);
        else if (CanPassNow && (Outlook.IsHurried || Man.BallHandling > SettledHandling)) PlayOn();
    }

    /// <summary>Out of the danger before his own goal: to a free man if there is one.</summary>
    private bool BringAway() => PutOut() || PlayToFreeMate(-SafeWayBack, TimeToControl) || KeyPasses.LongBall() || ClearBall();

    /// <summary>With somebody upon him beside a line: better a throw-in or a corner than to lose it in his own half.</summary>
    private bool PutOut()
    {
        const float besideTouchLine = 15, besideGoalLine = 15, besidePosts = 10, beyond = 14, uponHim = 6;
        if (Outlook.Room(Spot) > uponHim || Outlook.IsInTheirHalf || Man.HasJustGotThrowIn) return false;
        if (PitchMeasures.HalfWidth - Math.Abs(Spot.Z) < besideTouchLine)
            return Play(new Vector3(Spot.X + beyond * Ahead, 0, MathF.CopySign(PitchMeasures.HalfWidth + beyond, Spot.Z)), high: true);
        return Outlook.ToOwnLine < besideGoalLine && Math.Abs(Spot.Z) > PitchMeasures.GoalHalfWidth + besidePosts
            && Play(new Vector3(Spot.X - (Outlook.ToOwnLine + beyond) * Ahead, 0, Spot.Z), high: true);
    }

    /// <summary>
    /// No pass leads ahead: he plays it across the pitch or to whoever is free. Only with somebody upon him he hits it far.
    /// </summary>
    private void PlayOn()
    {
        float room = Outlook.IsInNeed ? Outlook.CloseQuarters : Outlook.PressureFrom;
        if (PutOut() || KeyPasses.SwitchPlay() || PlayToFreeMate(LeastGain, room)) return;
        if (Outlook.IsInNeed && Outlook.ToGoalLine > LastThird) KeyPasses.LongBall();
    }

    /// <summary>
    /// How much farther ahead a team-mate must be to get the ball; below 0 he may be behind. Whoever is pressed asks for less: in the last
    /// third he still plays to the side at most, until somebody is upon him.
    /// </summary>
    private float LeastGain => Outlook.ToGoalLine > LastThird
        ? Outlook.IsHurried ? -ShortWayBack : AiTeam!.Style.WorthwhileGain
        : Outlook.IsInNeed ? -LongestPass : Outlook.IsHurried ? -ToTheSide : MathF.Max(0, AiTeam!.Style.WorthwhileGain);

    /// <summary>A team-mate must get there first; and who has room runs on, rather than give the ball sideways or back.</summary>
    private bool Pays(Vector3 point)
    {
        if (NearestMate(point) + HeadStart >= Outlook.Room(point) || Outlook.Openness(Spot, point) < Outlook.OpenEnough) return false;
        bool isWinger = Outlook.IsOnWing && Outlook.ToGoalLine < LastThird;
        return (point.X - Spot.X) * Ahead > Attacks
            || (isWinger ? Outlook.IsInNeed : Outlook.Room(Spot) < Outlook.CloseQuarters);
    }

    private float NearestMate(Vector3 point)
    {
        // PERF: asked thousands of times a second; players compare by value, and a root for each would be one too many.
        float least = float.MaxValue;
        foreach (AiTestPlayer mate in AiTeam!.Players)
            if (!Object.ReferenceEquals(mate, Man)) least = Math.Min(least, Vector3.DistanceSquared(point, mate.Spot));
        return MathF.Sqrt(least);
    }

    private bool PlayToFreeMate(float leastGain, float room) =>
        FreeMate(leastGain, LongestPass, room) is { } mate && Play(mate.SoonAt(), mate);

    /// <summary>Who stands free, best ahead of him.</summary>
    /// <param name="leastRoom">Around him.</param>
    private AiTestPlayer? FreeMate(float leastGain, float farthest, float leastRoom)
    {
        AiTestPlayer? best = null;
        float most = 0;
        foreach (AiTestPlayer mate in AiTeam!.Players)
        {
            if (mate == Man || mate.Type == FieldObjectType.Goalkeeper) continue;
            float distance = Vector3.Distance(Spot, mate.Spot);
            if (distance < ShortestPass || distance > farthest) continue;
            float room = Outlook.Room(mate.Spot), gain = (mate.Spot.X - Spot.X) * Ahead;
            if (gain < leastGain || LeadsIntoOwnGoal(mate.Spot)) continue;
            float open = Outlook.Openness(Spot, mate.Spot);
            float worth = Math.Min(room, LongestPass / 2) + Outlook.OpenWay * open + gain * AiTeam.Style.Onwards;
            if (room > leastRoom && open >= Outlook.OpenEnough && worth > most) (best, most) = (mate, worth);
        }
        return best;
    }

    /// <summary>From right before it, if the pass is too hard or finds nobody.</summary>
    private bool LeadsIntoOwnGoal(Vector3 to)
    {
        const float besidePosts = 5;
        float toOwnLine = PitchMeasures.HalfLength + Spot.X * Ahead, back = (Spot.X - to.X) * Ahead;
        return toOwnLine < ClearanceZone && back > 0
            && Math.Abs(Spot.Z + (to.Z - Spot.Z) * toOwnLine / back) < PitchMeasures.GoalHalfWidth + besidePosts;
    }

    /// <summary>
    /// A goalkeeper with the ball in his hands throws it to a free man. While he still has time he waits for one who can turn with it; at last
    /// somebody with a little less room will do, but nobody whom an opponent reaches: rather he kicks it far.
    /// </summary>
    public bool ThrowToFreeMate(bool hasTime)
    {
        if (AiTeam is not { Opponents: { } opponents, Ball: { } ball }
            || FreeMate(0, LongestThrow, hasTime ? TimeToTurn : TimeToReceive) is not { } mate) return false;
        SurestWay way = new(Man, ball, opponents.ParentTeam);
        // Before the own goal nobody gets it with a man upon him.
        if (!way.Find(mate, mate.SoonAt()) || way.Lead < (hasTime ? LeadToTurn : LeadToControl) || HitsSomebody(way.Place, mate)) return false;
        if (ParentTeam is { IsPlayerControlled: true }) Man.PassBall(mate, true, way.Place, way.IsLifted);
        else Play(way.Place, mate);
        return true;
    }

    /// <summary>
    /// Somebody has the throw at his head: his own men all along its way, the others right before him. And past one of them nobody throws it across
    /// his own goal.
    /// </summary>
    private bool HitsSomebody(Vector3 to, AiTestPlayer receiver)
    {
        const float shoulders = 3, aFewSteps = 9, rightBefore = 14;
        Vector3 way = (to - Spot).Flat();
        float length = way.Length();
        bool isAcrossTheGoal = way.Z * Spot.Z < 0 && MathF.Abs(way.Z) > MathF.Abs(way.X);
        return Outlook.IsInTheWay(AiTeam!.Players, to, shoulders, length, receiver)
            || Outlook.IsInTheWay(AiTeam.Opponents!.Players, to, isAcrossTheGoal ? aFewSteps : shoulders, MathF.Min(length, rightBefore));
    }

    /// <summary>Whom he throws the ball in to, if anybody stands free near the line.</summary>
    public SoccerPlayer? FreeForThrowIn => AiTeam?.Opponents == null ? null : FreeMate(-LongestPass, LongestThrowIn, RoomForThrowIn);

    /// <summary>
    /// To the defender who has most room, if nobody stands in the ball's way. He comes towards it and gets it to his feet: in the
    /// air it would be anybody's.
    /// </summary>
    public Vector3? ShortGoalKick()
    {
        if (AiTeam?.Opponents == null) return null;
        AiTestPlayer? stopper = null;
        float most = Outlook.PressureFrom;
        foreach (AiTestPlayer mate in AiTeam.Players)
        {
            if (mate.PositionType != TeamPositionType.Defender || Vector3.Distance(Spot, mate.Spot) > LongestThrow) continue;
            float room = Outlook.Room(mate.Spot);
            if (room > most && Outlook.Openness(Spot, mate.Spot) >= Outlook.OpenEnough) (stopper, most) = (mate, room);
        }
        stopper?.SetIsPasee();
        return stopper == null ? null : Man.ToHisFeet(stopper.SoonAt(RunUp));
    }

    /// <summary>Is nobody free nearby, then he kicks it to whoever stands best far out, and that one waits for it.</summary>
    public Vector3? LongGoalKick()
    {
        if (AiTeam?.Opponents == null) return null;
        AiTestPlayer? best = null;
        float most = float.MinValue;
        foreach (AiTestPlayer mate in AiTeam.Players)
        {
            if (mate.PositionType == TeamPositionType.Defender || Vector3.Distance(Spot, mate.Spot) is < NearestKick or > FarthestKick) continue;
            float room = Outlook.Room(mate.Spot);
            if (room > most) (best, most) = (mate, room);
        }
        best?.SetIsPasee();
        return best?.Spot;
    }

    private bool CanPassNow => Controller.CanPass
        && (Outlook.IsHurried ? Man.HasSeenHim && Man.BallHandling >= HurriedTouch : Man.BallHandling >= FirstTouch);

    /// <param name="point">For somebody: about there; the pass takes the way on which he has it first.</param>
    /// <param name="high">Whatever stands between.</param>
    public bool Play(Vector3 point, AiTestPlayer? receiver = null, bool high = false)
    {
        receiver?.SetIsPasee();
        if (Outlook.IsHurried && AiTeam!.Opponents is { ParentTeam.IsPlayerControlled: true }) AiTeam.Escapes++;
        AiTeam!.ActionCooldown(PauseAfterAction);
        if (receiver != null && !high && AiTeam is { Ball: { } ball, Opponents: { } opponents })
        {
            SurestWay way = new(Man, ball, opponents.ParentTeam);
            way.Find(receiver, point);
            (point, high) = (way.Place, way.IsLifted);
        }
        float stray = Vector3.Distance(point, Spot) * Strength.PassSpread;
        point = new Vector3(point.X + Random.Range(-stray, stray), Controller.DefaultY, point.Z + Random.Range(-stray, stray));
        Man.PassBall(point, lifted: high);
        return true;
    }

    /// <summary>In front of his own goal nobody dribbles.</summary>
    private bool MustClear() => Outlook.ToOwnLine < ClearanceZone && Outlook.Room(Spot) < Outlook.PressureFrom;

    /// <summary>Far and to the nearer side, often out of play.</summary>
    private bool ClearBall() => Play(new Vector3(
        Spot.X + ClearanceLength * Ahead, 0, MathF.CopySign(Random.Range(30f, IntoTouch), Spot.Z)));

    /// <summary>To a free man in front of him, or just out of the danger; but not into touch, or the next throw comes to him again.</summary>
    public void HeadAway()
    {
        const float fromTouchLine = 14;
        Vector3 to = FreeMate(0, HeaderLength, Outlook.PressureFrom) is { } mate ? mate.SoonAt()
            : Spot + new Vector3(HeaderLength * Ahead, 0, MathF.CopySign(Random.Range(0, HeaderLength / 2), Spot.Z));
        to.Z = Math.Clamp(to.Z, fromTouchLine - PitchMeasures.HalfWidth, PitchMeasures.HalfWidth - fromTouchLine);
        Man.SetShotPower(HeaderPower);
        Man.ShootBall(to with { Y = Controller.DefaultY });
    }
}
