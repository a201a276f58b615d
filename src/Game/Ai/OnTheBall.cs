using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>The carrier's choice: clear, cross, shoot, pass or keep running.</summary>
internal sealed class OnTheBall(AiTestPlayer man) : PlayerThought(man)
{
    private const int LeastPassWeight = 25; // with a cell worth less than this, he keeps the ball instead of passing there
    public const float PauseAfterAction = 0.3f; // seconds
    public const float ShortestPass = 12;
    private const float LongestPass = 50;
    private const float HeadStart = 8; // a team-mate must be closer to a ball into space by this much than any opponent
    private const float LastThird = 66; // units from the opponents' goal line
    private const float Attacks = 12; // a pass that gains less than this doesn't count as an attack

    // Values of Possession.Handling at which he may pass. He takes the ball down first, but hardly with an opponent close. Shots don't wait.
    private const float FirstTouch = 15;
    public const float HurriedTouch = 10;
    private const float SettledHandling = 25; // until then he looks for a way ahead instead of playing back

    // How far back he plays the ball under pressure.
    private const float SafeWayBack = 15; // in front of his own goal
    private const float ShortWayBack = 22; // farther up
    private const float ToTheSide = 10; // in the last third
    private const float RoomToControl = 6; // that the receiver needs in front of the own goal, where the alternative is to kick the ball away

    private const float LongestThrowIn = 34;
    private const float RoomForThrowIn = 5; // room that the receiver needs
    private const float ClearanceZone = 42; // this close to the own goal line, a player under pressure clears the ball
    private const float ClearanceLength = 75;
    private const float IntoTouch = 80; // units from the middle: a clearance may go over the touch line
    private const float HeaderLength = 34;
    private const float HeaderPower = 0.4f;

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
        else if (CanPassNow && (Outlook.IsHurried || Possession.Handling > SettledHandling)) PlayOn();
    }

    /// <summary>Gets the ball out of danger in front of his own goal, to a free player if there is one.</summary>
    private bool BringAway() => PutOut() || PlayToFreeMate(-SafeWayBack, RoomToControl) || KeyPasses.LongBall() || ClearBall();

    /// <summary>
    /// With an opponent right next to him near a line, he kicks the ball out: better a throw-in or corner than to lose it in his own half.
    /// </summary>
    private bool PutOut()
    {
        const float besideTouchLine = 15, besideGoalLine = 15; // units from the line
        const float besidePosts = 10; // units: he doesn't play the ball closer past his own goal
        const float beyond = 14; // units that he aims beyond the line
        const float uponHim = 6; // units to the opponent
        if (Outlook.Room(Spot) > uponHim || Outlook.IsInTheirHalf || Possession.HasJustGotThrowIn) return false;
        if (PitchMeasures.HalfWidth - Math.Abs(Spot.Z) < besideTouchLine)
            return Play(new Vector3(Spot.X + beyond * Ahead, 0, MathF.CopySign(PitchMeasures.HalfWidth + beyond, Spot.Z)), high: true);
        return Outlook.ToOwnLine < besideGoalLine && Math.Abs(Spot.Z) > PitchMeasures.GoalHalfWidth + besidePosts
            && Play(new Vector3(Spot.X - (Outlook.ToOwnLine + beyond) * Ahead, 0, Spot.Z), high: true);
    }

    /// <summary>
    /// If no pass leads ahead, he plays across the pitch or to anybody who is free. He only hits a long ball with an opponent right next to him.
    /// </summary>
    private void PlayOn()
    {
        float room = Outlook.IsInNeed ? Outlook.CloseQuarters : Outlook.PressureFrom;
        if (PutOut() || KeyPasses.SwitchPlay() || PlayToFreeMate(LeastGain, room)) return;
        if (Outlook.IsInNeed && Outlook.ToGoalLine > LastThird) KeyPasses.LongBall();
    }

    /// <summary>
    /// How much farther ahead a team-mate must be to get the ball. Negative: he may be behind. Under pressure he asks for less. In the last third he
    /// plays sideways at most, until an opponent is right next to him.
    /// </summary>
    private float LeastGain => Outlook.ToGoalLine > LastThird
        ? Outlook.IsHurried ? -ShortWayBack : AiTeam!.Style.WorthwhileGain
        : Outlook.IsInNeed ? -LongestPass : Outlook.IsHurried ? -ToTheSide : MathF.Max(0, AiTeam!.Style.WorthwhileGain);

    /// <summary>A pass there pays if a team-mate gets there first. A carrier with room runs on instead of passing sideways or back.</summary>
    private bool Pays(Vector3 point)
    {
        if (NearestMate(point) + HeadStart >= Outlook.Room(point) || Outlook.Openness(Spot, point) < Outlook.OpenEnough) return false;
        bool isWinger = Outlook.IsOnWing && Outlook.ToGoalLine < LastThird;
        return (point.X - Spot.X) * Ahead > Attacks
            || (isWinger ? Outlook.IsInNeed : Outlook.Room(Spot) < Outlook.CloseQuarters);
    }

    private float NearestMate(Vector3 point)
    {
        // PERF: called thousands of times a second, so players are not compared by value, and only one square root is taken.
        float least = float.MaxValue;
        foreach (AiTestPlayer mate in AiTeam!.Players)
            if (!Object.ReferenceEquals(mate, Man)) least = Math.Min(least, Vector3.DistanceSquared(point, mate.Spot));
        return MathF.Sqrt(least);
    }

    private bool PlayToFreeMate(float leastGain, float room) =>
        FreeMate(leastGain, LongestPass, room) is { } mate && Play(mate.SoonAt(), mate);

    /// <summary>The best free team-mate, preferably ahead of him.</summary>
    /// <param name="leastRoom">Units around him without an opponent.</param>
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

    /// <summary>The pass would go into his own goal if it is too hard or nobody gets it.</summary>
    private bool LeadsIntoOwnGoal(Vector3 to)
    {
        const float besidePosts = 5;
        float toOwnLine = PitchMeasures.HalfLength + Spot.X * Ahead, back = (Spot.X - to.X) * Ahead;
        return toOwnLine < ClearanceZone && back > 0
            && Math.Abs(Spot.Z + (to.Z - Spot.Z) * toOwnLine / back) < PitchMeasures.GoalHalfWidth + besidePosts;
    }

    /// <summary>The receiver of a throw-in, if anybody is free near the line.</summary>
    public SoccerPlayer? FreeForThrowIn => AiTeam?.Opponents == null ? null : FreeMate(-LongestPass, LongestThrowIn, RoomForThrowIn);

    private bool CanPassNow => Controller.CanPass
        && (Outlook.IsHurried ? Possession.HasSeenHim && Possession.Handling >= HurriedTouch : Possession.Handling >= FirstTouch);

    /// <param name="point">If there is a receiver, roughly where he should get the ball. The pass goes to where he is first.</param>
    /// <param name="high">Lifts the ball over whatever is in between.</param>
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
        float disturbed = Outlook.Disturbance * Strength.Haste;
        point = Vector3.Lerp(point, Spot, Random.Range(0, disturbed)); // not hit properly, it doesn't get all the way
        float stray = Vector3.Distance(point, Spot) * (Strength.PassSpread + disturbed / 2);
        point = new Vector3(point.X + Random.Range(-stray, stray), Controller.DefaultY, point.Z + Random.Range(-stray, stray));
        Man.PassBall(point, lifted: high);
        return true;
    }

    /// <summary>Nobody dribbles in front of his own goal.</summary>
    private bool MustClear() => Outlook.ToOwnLine < ClearanceZone && Outlook.Room(Spot) < Outlook.PressureFrom;

    /// <summary>Kicks the ball far and to the nearer side, often out of play.</summary>
    private bool ClearBall() => Play(new Vector3(
        Spot.X + ClearanceLength * Ahead, 0, MathF.CopySign(Random.Range(30f, IntoTouch), Spot.Z)));

    /// <summary>Heads the ball to a free player ahead, or just out of danger. Not into touch, or the throw-in would come to him again.</summary>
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
