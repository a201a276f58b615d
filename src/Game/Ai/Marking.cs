using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// Who marks whom. While the opponents have the ball, each of them, the most dangerous first, gets the player who can stand
/// between him and the goal at the least cost; one who carries the ball unhindered for long is pressed.
/// </summary>
internal sealed class Marking(AiTestTeam team) : TeamThought(team)
{
    /// <summary>Seconds between two looks at the marks, however fast the screen; a change of owner looks at once.</summary>
    private const float MarkingUpdateTimeout = 1 / 6f, Rounding = 0.001f;
    /// <summary>
    /// Whoever is farther from the ball is not marked anew, or no longer. A ball
    /// on the wing is near enough for those before the goal.
    /// </summary>
    private const float MarkingStartDistanceToBall = 55, MarkingEndDistanceToBall = 60;
    private const float TeamForceMarkingTimeout = 2;
    /// <summary>Whoever already covers is let go only for somebody clearly nearer.</summary>
    private const float CoverRange = 50, StaysCover = 0.7f;
    /// <summary>Seconds that he needs for it: who stands beside a sprinter now is behind him then.</summary>
    private const float ComesOut = 0.7f;
    /// <summary>Whoever has come so far alone, from 0 to 1, meets two: a pass would leave both behind.</summary>
    private const float SecondMan = 0.3f;
    /// <summary>A carrier farther out than the first pulls nobody out of the middle: there his cross comes down.</summary>
    private const float OutWide = 30, Middle = 18;
    /// <summary>From his own goal.</summary>
    private const float BeforeGoal = 42, StepsOutFrom = 115;

    private const int BaseMaxThreat = 60, BallThreat = 40;

    /// <summary>Who of us may mark somebody, and whom.</summary>
    private AiTestPlayer[] markers = [], enemies = [];
    /// <summary>One for each man of the list that is being sorted: the lowest comes first.</summary>
    private float[] ranks = [];
    private readonly List<AiTestPlayer> previousMarkers = new(11);
    private bool teamForceMarking;
    /// <summary>Seconds since the last look at the marks, and for which a carrier has gone unhindered.</summary>
    private float lastMarkingUpdate, teamForceMarkingTimer;

    /// <summary>Whoever plays now, at each start of play.</summary>
    public void PopulatePlayersList()
    {
        markers = [.. Men.Where(p => p.Type != FieldObjectType.Goalkeeper)];
        enemies = Opponents == null ? [] : [.. Opponents.Men];
        ranks = new float[Math.Max(markers.Length, enemies.Length)];
    }

    public void LookAnewAtOnce() => lastMarkingUpdate = MarkingUpdateTimeout;

    public void Update()
    {
        if (PitchWorth.Grid.Count == 0) return;
        foreach (AiTestPlayer enemy in Opponents!.Men)
            if (enemy.Type != FieldObjectType.Goalkeeper && PitchWorth.Grid.WorldPosToRegion(enemy.Spot) is { IsValid: true } at)
                enemy.Threat = HasBall ? 0 : ThreatAt(at) + (enemy.HasBall ? BallThreat : 0);
        BallOwner? owner = Ball!.Owner;
        if (owner == null) SetMarkingPlayers(null);
        else if (HasBall) ResetMarkingPlayers(true);
        else SetMarkingPlayers(owner as AiTestPlayer);
    }

    private int ThreatAt(Region at)
    {
        int fromOwnLine = PitchWorth.Grid.NumRegionsX - 1 - PitchWorth.Ahead(at.X);
        return (int)MathF.Round(BaseMaxThreat * (1 - Mathx.Clamp01((float)fromOwnLine / PitchWorth.Grid.NumRegionsX)));
    }

    public void ResetMarkingPlayers(bool hasBall)
    {
        (teamForceMarking, teamForceMarkingTimer, Cover) = (false, 0, null);
        if (hasBall) BallRunner.Drop();
        foreach (AiTestPlayer p in markers) p.ResetMarking(hasBall);
    }

    private void SetMarkingPlayers(AiTestPlayer? carrier)
    {
        if (carrier == null)
        {
            BallRunner.Choose(Ball!, markers);
            return;
        }
        BallRunner.Drop();
        if ((lastMarkingUpdate += Time.DeltaTime) < MarkingUpdateTimeout - Rounding) return;
        lastMarkingUpdate = 0;
        foreach (AiTestPlayer p in markers) p.MarkingReset = true;
        SortByThreat();
        foreach (AiTestPlayer enemy in enemies) MarkOpponent(enemy);
        ChooseCover(carrier);
        foreach (AiTestPlayer p in markers)
        {
            if (p.MarkingReset) p.ChangeMarkedPlayer(null, false);
            p.MarkingReset = false;
        }
    }

    // ---------------------------------------------------------------- opponents

    private void MarkOpponent(AiTestPlayer enemy)
    {
        previousMarkers.Clear();
        previousMarkers.AddRange(enemy.MarkedByPlayers);
        enemy.MarkedByPlayers.Clear();
        if (enemy.Type == FieldObjectType.Goalkeeper && !(enemy.HasBall && !enemy.BallInHands)) return;

        if ((enemy.Lingers || (enemy.HasBall && Team.Hunts)) && StepIn(enemy)) return;
        SortByCost(enemy);
        if (!enemy.HasBall && IsBehindUs(enemy) && DropTo(enemy)) return;
        foreach (AiTestPlayer p in markers)
        {
            if (p.IsPlayerControlled || !p.MarkingReset) continue;
            bool? tackling = p.MarkedPlayer == null ? TakesUp(p, enemy)
                : p.MarkedPlayer == enemy ? Keeps(p, enemy)
                : SwitchesTo(p, enemy, p.MarkedPlayer);
            if (tackling is not { } t) continue;
            Mark(p, enemy, t);
            if (enemy.HasBall && (!IsGoalSide(p, enemy) || enemy.Solo > SecondMan)) SendOut(enemy);
            return;
        }
        if (!enemy.HasBall) return;
        if (ComesAtUs(enemy)) SendOut(enemy);
        else if (!teamForceMarking) PressUnmarkedCarrier(enemy);
    }

    /// <summary>Nobody waits there alone for a pass.</summary>
    private bool IsBehindUs(AiTestPlayer enemy)
    {
        if (!ComesAtUs(enemy)) return false;
        float soon = Team.FromOwnLine(enemy.SoonAt(ComesOut));
        foreach (AiTestPlayer p in markers)
            if (Team.FromOwnLine(p.Spot) < soon) return false;
        return true;
    }

    /// <summary>The nearest who is free goes with him, however far from his own place.</summary>
    private bool DropTo(AiTestPlayer enemy)
    {
        foreach (AiTestPlayer p in markers)
        {
            if (p.IsPlayerControlled) continue;
            if (!p.MarkingReset || p.PositionType == TeamPositionType.Attacker) return false;
            Mark(p, enemy, false);
            return p.StepsOut = true;
        }
        return false;
    }

    /// <summary>
    /// Whoever is nearest takes the ball off a man who just stands there, forwards too; but no defender leaves his line to hunt.
    /// </summary>
    private bool StepIn(AiTestPlayer enemy)
    {
        AiTestPlayer? nearest = null;
        float least = float.MaxValue;
        foreach (AiTestPlayer p in markers)
        {
            float distance = Vector3.DistanceSquared(p.Spot, enemy.Spot) * (previousMarkers.Contains(p) ? StaysCover : 1);
            if (distance < least && p is { IsPlayerControlled: false, Controller.IsOnTheGround: false }
                && (enemy.Lingers || p.PositionType != TeamPositionType.Defender)) (nearest, least) = (p, distance);
        }
        if (nearest == null) return false;
        Mark(nearest, enemy, InTackleRange(nearest, enemy));
        return nearest.StepsOut = nearest.IsForcedMarking = true;
    }

    private static void Mark(AiTestPlayer p, AiTestPlayer enemy, bool tackling)
    {
        p.ChangeMarkedPlayer(enemy, tackling);
        p.MarkingReset = false;
        enemy.MarkedByPlayers.Add(p);
    }

    // The three questions below answer null for "not him", else whether he is to tackle.

    private bool? TakesUp(AiTestPlayer p, AiTestPlayer enemy)
    {
        if (previousMarkers.Count > 0 && !IsClearlyBetterThanOne(p, enemy)) return null;
        if (IsBeforeOurGoal(enemy) && !enemy.HasBall && Within(p.Spot, enemy.Spot, AiTestPlayer.StopEngageRange)) return false;
        if (!enemy.HasBall && !Within(enemy.Spot, Ball!.Position, MarkingStartDistanceToBall)) return null;
        if (Within(p.Spot, p.TargetPosition, AiTestPlayer.EngageRange))
            return Within(p.Spot, enemy.Spot, AiTestPlayer.EngageRange) ? enemy.HasBall && InTackleRange(p, enemy) : null;
        // Out of position: only for somebody who is at his feet.
        return p.PositionType != TeamPositionType.Attacker && InTackleRange(p, enemy) ? false : null;
    }

    private bool IsClearlyBetterThanOne(AiTestPlayer p, AiTestPlayer enemy)
    {
        float mine = MarkingCost(p, enemy);
        foreach (AiTestPlayer q in previousMarkers)
        {
            if (q == p) continue;
            float his = MarkingCost(q, enemy);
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
        float now = MarkingCost(p, current), then = MarkingCost(p, enemy);
        float gain = current.HasBall ? 1.2f : enemy.HasBall ? 1.0f : 1.1f;
        bool worthIt = then > 0 ? now > then * gain : now > 0;
        return worthIt ? InTackleRange(p, enemy) : null;
    }

    /// <summary>There a cross or a pass is a goal: nobody leaves him alone, wherever his own place is.</summary>
    public bool IsBeforeOurGoal(AiTestPlayer enemy) =>
        Team.FromOwnLine(enemy.Spot) < BeforeGoal && Math.Abs(enemy.Spot.Z) < PitchMeasures.PenaltyAreaHalfWidth;

    public bool IsGoalSide(AiTestPlayer p, AiTestPlayer enemy) => IsGoalSide(p, enemy.Spot);
    public bool IsGoalSide(AiTestPlayer p, Vector3 of) => Vector3.Dot(p.Spot - of, Team.BrankaPosition - of) > 0;

    /// <summary>About from the middle line on somebody always meets him.</summary>
    private bool ComesAtUs(AiTestPlayer enemy) => Team.FromOwnLine(enemy.Spot) < StepsOutFrom;

    /// <summary>
    /// Nobody marks the carrier, he has got past his man or runs on alone: the next one between him and the goal leaves his own and his
    /// place, and comes out to bar the way.
    /// </summary>
    private void SendOut(AiTestPlayer carrier)
    {
        if (Next(carrier.SoonAt(ComesOut), carrier, p => p.MarkedPlayer == carrier, MayComeOut) is not { } next) return;
        Mark(next, carrier, InTackleRange(next, carrier));
        next.StepsOut = true;
    }

    private bool MayComeOut(AiTestPlayer p, AiTestPlayer carrier) => !p.IsPlayerControlled && (p.MarkingReset || p.MarkedPlayer != carrier)
        && (MathF.Abs(carrier.Spot.Z) <= OutWide || MathF.Abs(p.Spot.Z) >= Middle) && IsGoalSide(p, carrier.SoonAt(ComesOut));

    /// <summary>Stands behind the man who meets the carrier, on the way to the goal.</summary>
    public AiTestPlayer? Cover { get; private set; }
    public Vector3 WhereToCover { get; private set; }

    private void ChooseCover(AiTestPlayer carrier)
    {
        const float behind = 16, atMost = 0.45f;
        AiTestPlayer? old = Cover;
        Cover = null;
        if (carrier.Type == FieldObjectType.Goalkeeper || !ComesAtUs(carrier)) return;
        Vector3 soon = carrier.SoonAt(ComesOut), way = (Team.BrankaPosition - soon).Flat();
        WhereToCover = soon + way.Normalized() * MathF.Min(behind, way.Length() * atMost);
        Cover = Next(WhereToCover, carrier, p => p == old, MayCover);
        Cover?.ChangeMarkedPlayer(null, false);
        Cover?.MarkingReset = false;
    }

    private bool MayCover(AiTestPlayer p, AiTestPlayer carrier) => p.PositionType != TeamPositionType.Attacker
        && p is { IsPlayerControlled: false, Controller.IsOnTheGround: false }
        && (p.MarkingReset || (p.MarkedPlayer is { HasBall: false } his && Team.FromOwnLine(his.Spot) > Team.FromOwnLine(carrier.Spot)));

    /// <summary>Who gets there first; he leaves the man whom he marks to somebody else.</summary>
    /// <param name="does">Whoever does it already is let go only for somebody clearly nearer.</param>
    private AiTestPlayer? Next(Vector3 place, AiTestPlayer carrier, Predicate<AiTestPlayer> does, Func<AiTestPlayer, AiTestPlayer, bool> may)
    {
        AiTestPlayer? next = null;
        float least = CoverRange * CoverRange;
        foreach (AiTestPlayer p in markers)
            if (may(p, carrier) && Distance(p, place, carrier) * (does(p) ? StaysCover : 1) is var distance && distance < least)
                (next, least) = (p, distance);
        if (next is { MarkingReset: false }) next.MarkedPlayer?.MarkedByPlayers.Remove(next);
        return next;
    }

    /// <summary>Squared. It seems farther to whoever would leave somebody alone for it: a forward whom he marks, or his line.</summary>
    /// <param name="enemy">Whom he would go for.</param>
    private float Distance(AiTestPlayer p, Vector3 place, AiTestPlayer enemy)
    {
        const float aStepOut = 14, counts = 3;
        bool leavesHim = p.MarkedPlayer is { HasBall: false } his && his != enemy && Team.FromOwnLine(his.Spot) < Team.FromOwnLine(Ball!.Position);
        bool leavesLine = p.PositionType == TeamPositionType.Defender && Team.FromOwnLine(place) > Team.BackLine + aStepOut;
        return Vector3.DistanceSquared(p.Spot, place) * (leavesHim || leavesLine ? counts : 1);
    }

    private void PressUnmarkedCarrier(AiTestPlayer enemy)
    {
        teamForceMarkingTimer += MarkingUpdateTimeout; // asked only that often
        if (teamForceMarkingTimer <= TeamForceMarkingTimeout) return;
        (teamForceMarking, teamForceMarkingTimer) = (true, 0);
        foreach (AiTestPlayer p in markers)
        {
            if (p.IsPlayerControlled) continue;
            if (!p.MarkingReset) p.MarkedPlayer?.MarkedByPlayers.Remove(p);
            Mark(p, enemy, false);
            return;
        }
    }

    // ---------------------------------------------------------------- ranking

    /// <summary>Lower is better: the squared distance, up to 2.5 times as much for somebody on the wrong side of the opponent.</summary>
    private static float MarkingCost(AiTestPlayer player, AiTestPlayer enemy) =>
        MarkingMultiplier(player, enemy) * Vector3.DistanceSquared(player.Spot, enemy.Spot);

    private static float MarkingMultiplier(AiTestPlayer player, AiTestPlayer enemy)
    {
        Vector3 fromGoal = (enemy.Spot - player.AiParentTeam!.BrankaPosition).Normalized(), toPlayer = (player.Spot - enemy.Spot).Normalized();
        return 1 + 1.5f * Mathx.Clamp01((Vector3.Dot(fromGoal, toPlayer) + 1) / 2);
    }

    /// <summary>The carrier first, goalkeepers last, between them the threat, then the nearness to the goal.</summary>
    private void SortByThreat()
    {
        float goal = Opponents!.BrankaPosition.X;
        for (int i = 0; i < enemies.Length; i++)
        {
            AiTestPlayer e = enemies[i];
            ranks[i] = e.HasBall ? -1e6f : e.Type == FieldObjectType.Goalkeeper ? 1e6f : -1000 * e.Threat + Math.Abs(goal - e.Spot.X);
        }
        Sort(enemies);
    }

    /// <summary>Players already placed last, attackers before them, else the cost.</summary>
    private void SortByCost(AiTestPlayer enemy)
    {
        for (int i = 0; i < markers.Length; i++)
        {
            AiTestPlayer p = markers[i];
            ranks[i] = !p.MarkingReset ? 1e9f : p.PositionType == TeamPositionType.Attacker ? 1e8f
                : MarkingMultiplier(p, enemy) * Distance(p, enemy.Spot, enemy);
        }
        Sort(markers);
    }

    /// <summary>By <see cref="ranks"/>, equals in their old order: the same on every machine, and nothing is allocated.</summary>
    private void Sort(AiTestPlayer[] list)
    {
        for (int i = 1; i < list.Length; i++)
        {
            (AiTestPlayer p, float rank) = (list[i], ranks[i]);
            int k = i;
            for (; k > 0 && ranks[k - 1] > rank; k--) (list[k], ranks[k]) = (list[k - 1], ranks[k - 1]);
            (list[k], ranks[k]) = (p, rank);
        }
    }

    private static bool InTackleRange(AiTestPlayer p, AiTestPlayer enemy) => Within(p.Spot, enemy.Spot, AiTestPlayer.TackleRange);
    private static bool Within(Vector3 a, Vector3 b, float range) => Vector3.DistanceSquared(a, b) < range * range;
}
