using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// Who marks whom. While the opponents have the ball, each of them, starting with the most dangerous, gets the player who can stand between him and
/// the goal at the lowest cost. A carrier who is left alone for too long is pressed.
/// </summary>
internal sealed class Marking : TeamThought
{
    private const float MarkingUpdateTimeout = 1 / 6f; // seconds between two updates; when the ball changes its owner they are updated at once
    private const float Rounding = 0.001f; // so that no update comes a frame late
    // An opponent is marked while the ball is near him. From the wing this still reaches the players in front of the goal.
    private const float MarkingStartDistanceToBall = 55;
    private const float MarkingEndDistanceToBall = 60;
    private const float TeamForceMarkingTimeout = 2; // seconds for which a carrier may go unhindered
    private const float SecondMan = 0.3f; // a carrier whose solo (0 to 1) is longer meets a second player; earlier, a pass would beat both
    private const float BeforeGoal = 42; // units from the own goal line that count as in front of the goal

    private const int BaseMaxThreat = 60; // threat of an opponent at our goal line
    private const int BallThreat = 40; // added for the carrier

    private readonly MarkingOrder order;
    private readonly SteppingOut steppingOut;
    private readonly List<AiTestPlayer> previousMarkers = new(11);
    private bool teamForceMarking;
    private float lastMarkingUpdate; // seconds since the last update of the marks
    private float teamForceMarkingTimer; // seconds for which a carrier has gone unhindered

    public Marking(AiTestTeam team) : base(team)
    {
        order = new(team);
        steppingOut = new(team, order);
    }

    public AiTestPlayer? Cover => steppingOut.Cover;
    public Vector3 WhereToCover => steppingOut.WhereToCover;

    public void PopulatePlayersList() => order.PopulatePlayersList();
    public void LookAnewAtOnce() => lastMarkingUpdate = MarkingUpdateTimeout;

    public void Update()
    {
        if (PitchWorth.Grid.Count == 0) return;
        foreach (AiTestPlayer enemy in Opponents!.Men)
            if (enemy.Type != FieldObjectType.Goalkeeper && PitchWorth.Grid.WorldPosToIndex(enemy.Spot) is >= 0 and var at)
                enemy.Threat = HasBall ? 0 : ThreatAt(at % PitchWorth.Grid.NumRegionsX) + (enemy.HasBall ? BallThreat : 0);
        BallOwner? owner = Ball!.Owner;
        if (owner == null) SetMarkingPlayers(null);
        else if (HasBall) ResetMarkingPlayers(true);
        else SetMarkingPlayers(owner as AiTestPlayer);
    }

    private int ThreatAt(int column)
    {
        int fromOwnLine = PitchWorth.Grid.NumRegionsX - 1 - PitchWorth.Ahead(column);
        return (int)MathF.Round(BaseMaxThreat * (1 - Mathx.Clamp01((float)fromOwnLine / PitchWorth.Grid.NumRegionsX)));
    }

    public void ResetMarkingPlayers(bool hasBall)
    {
        (teamForceMarking, teamForceMarkingTimer) = (false, 0);
        steppingOut.Forget();
        AiTestPlayer? runner = BallRunner.PlayerMarkingBall;
        if (hasBall) BallRunner.Drop();
        foreach (AiTestPlayer p in order.Markers) p.ResetMarking(hasBall);
        // The opponents have escaped the user with a pass. His team-mate who ran for that ball goes on to the new carrier.
        if (!hasBall && ParentTeam.IsPlayerControlled) runner?.IsForcedMarking = true;
    }

    private void SetMarkingPlayers(AiTestPlayer? carrier)
    {
        if (carrier == null)
        {
            BallRunner.Choose(Ball!, order.Markers);
            return;
        }
        BallRunner.Drop();
        if ((lastMarkingUpdate += Time.DeltaTime) < MarkingUpdateTimeout - Rounding) return;
        lastMarkingUpdate = 0;
        foreach (AiTestPlayer p in order.Markers) p.MarkingReset = true;
        order.SortByThreat();
        foreach (AiTestPlayer enemy in order.Enemies) MarkOpponent(enemy);
        steppingOut.ChooseCover(carrier);
        foreach (AiTestPlayer p in order.Markers)
        {
            if (p.MarkingReset) p.ChangeMarkedPlayer(null, false);
            p.MarkingReset = false;
        }
    }

    // ---------------------------------------------------------------- opponents

    /// <summary>
    /// A set piece may come in front of the own goal. Everybody there is marked before anybody has the ball, by whoever stands beside him. The user's
    /// player has a man too, and follows him when the user takes over somebody else.
    /// </summary>
    public void TakeUpMen()
    {
        if (ParentTeam.HasBall || Opponents == null) return;
        foreach (AiTestPlayer p in order.Markers) p.MarkingReset = true;
        foreach (AiTestPlayer enemy in Opponents.Men)
        {
            enemy.MarkedByPlayers.Clear();
            if (enemy.Type == FieldObjectType.Goalkeeper || !IsBeforeOurGoal(enemy)) continue;
            AiTestPlayer? marker = order.Markers.Where(p => p.MarkingReset).MinBy(p => Vector3.DistanceSquared(p.Spot, enemy.Spot));
            if (marker != null) Mark(marker, enemy, false);
        }
        foreach (AiTestPlayer p in order.Markers) p.MarkingReset = false;
    }

    private void MarkOpponent(AiTestPlayer enemy)
    {
        previousMarkers.Clear();
        previousMarkers.AddRange(enemy.MarkedByPlayers);
        enemy.MarkedByPlayers.Clear();
        if (enemy.Type == FieldObjectType.Goalkeeper && !(enemy.HasBall && !enemy.BallInHands)) return;

        if ((enemy.Lingers || (enemy.HasBall && Team.Hunts)) && steppingOut.StepIn(enemy, previousMarkers))
        {
            BarHisWay(enemy);
            return;
        }
        order.SortByCost(enemy);
        if (!enemy.HasBall && steppingOut.DropBackWith(enemy)) return;
        foreach (AiTestPlayer p in order.Markers)
        {
            if (p.IsPlayerControlled || !p.MarkingReset) continue;
            bool? tackling = p.MarkedPlayer == null ? TakesUp(p, enemy)
                : p.MarkedPlayer == enemy ? Keeps(p, enemy)
                : SwitchesTo(p, enemy, p.MarkedPlayer);
            if (tackling is not { } t) continue;
            Mark(p, enemy, t);
            if (enemy.HasBall) BarHisWay(enemy);
            return;
        }
        if (!enemy.HasBall) return;
        if (steppingOut.IsMet(enemy)) steppingOut.BarTheWay(enemy);
        else if (!teamForceMarking) PressUnmarkedCarrier(enemy);
    }

    /// <summary>A player who only runs after the carrier doesn't stop him, so another one meets him.</summary>
    private void BarHisWay(AiTestPlayer carrier)
    {
        if (!IsGoalSide(carrier.MarkedByPlayers[^1], carrier) || carrier.Solo > SecondMan) steppingOut.BarTheWay(carrier);
    }

    internal static void Mark(AiTestPlayer p, AiTestPlayer enemy, bool tackling)
    {
        p.ChangeMarkedPlayer(enemy, tackling);
        p.MarkingReset = false;
        enemy.MarkedByPlayers.Add(p);
    }

    // The three methods below return null if he doesn't mark this opponent, and otherwise whether he should tackle.

    private bool? TakesUp(AiTestPlayer p, AiTestPlayer enemy)
    {
        if (previousMarkers.Count > 0 && !IsClearlyBetterThanOne(p, enemy)) return null;
        if (IsBeforeOurGoal(enemy) && !enemy.HasBall && Within(p.Spot, enemy.Spot, AiTestPlayer.StopEngageRange)) return false;
        if (!enemy.HasBall && !Within(enemy.Spot, Ball!.Position, MarkingStartDistanceToBall)) return null;
        if (Within(p.Spot, p.TargetPosition, AiTestPlayer.EngageRange))
            return Within(p.Spot, enemy.Spot, AiTestPlayer.EngageRange) ? enemy.HasBall && InTackleRange(p, enemy) : null;
        // Out of position he only takes an opponent right next to him.
        return p.PositionType != TeamPositionType.Attacker && InTackleRange(p, enemy) ? false : null;
    }

    private bool IsClearlyBetterThanOne(AiTestPlayer p, AiTestPlayer enemy)
    {
        float mine = MarkingOrder.Cost(p, enemy);
        foreach (AiTestPlayer q in previousMarkers)
        {
            if (q == p) continue;
            float his = MarkingOrder.Cost(q, enemy);
            if (his <= 0 ? mine > 0 : mine < his * 0.9f) return true;
        }
        return false;
    }

    private bool? Keeps(AiTestPlayer p, AiTestPlayer enemy)
    {
        if (p.IsForcedMarking || teamForceMarking) return p.IsTackling || InTackleRange(p, enemy);
        if (enemy.HasBall && Within(p.Spot, enemy.Spot, p.IsTackling ? AiTestPlayer.TackleEndRange : AiTestPlayer.TackleRange)) return true;
        if (IsBeforeOurGoal(enemy)) return false;
        if (!enemy.HasBall && !Within(enemy.Spot, Ball!.Position, MarkingEndDistanceToBall)) return null;
        bool near = Within(p.Spot, p.TargetPosition, AiTestPlayer.StopEngageRange) && Within(p.Spot, enemy.Spot, AiTestPlayer.StopEngageRange);
        return near ? false : null;
    }

    private static bool? SwitchesTo(AiTestPlayer p, AiTestPlayer enemy, AiTestPlayer current)
    {
        float now = MarkingOrder.Cost(p, current), then = MarkingOrder.Cost(p, enemy);
        float gain = current.HasBall ? 1.2f : enemy.HasBall ? 1.0f : 1.1f;
        bool worthIt = then > 0 ? now > then * gain : now > 0;
        return worthIt ? InTackleRange(p, enemy) : null;
    }

    /// <summary>A cross or pass to him could be a goal, so he is marked however far the marker is from his own place.</summary>
    public bool IsBeforeOurGoal(AiTestPlayer enemy) =>
        Team.FromOwnLine(enemy.Spot) < BeforeGoal && Math.Abs(enemy.Spot.Z) < PitchMeasures.PenaltyAreaHalfWidth;

    public bool IsGoalSide(AiTestPlayer p, AiTestPlayer enemy) => IsGoalSide(p, enemy.Spot);
    public bool IsGoalSide(AiTestPlayer p, Vector3 of) => Vector3.Dot(p.Spot - of, Team.BrankaPosition - of) > 0;

    private void PressUnmarkedCarrier(AiTestPlayer enemy)
    {
        teamForceMarkingTimer += MarkingUpdateTimeout; // this is called only that often
        if (teamForceMarkingTimer <= TeamForceMarkingTimeout) return;
        (teamForceMarking, teamForceMarkingTimer) = (true, 0);
        foreach (AiTestPlayer p in order.Markers)
        {
            if (p.IsPlayerControlled) continue;
            if (!p.MarkingReset) p.MarkedPlayer?.MarkedByPlayers.Remove(p);
            Mark(p, enemy, false);
            return;
        }
    }

    internal static bool InTackleRange(AiTestPlayer p, AiTestPlayer enemy) => Within(p.Spot, enemy.Spot, AiTestPlayer.TackleRange);
    private static bool Within(Vector3 a, Vector3 b, float range) => Vector3.DistanceSquared(a, b) < range * range;
}
