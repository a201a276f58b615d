using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// Who leaves his own opponent for one whom nobody stops: to chase him, to drop back with him or to block his way to the goal, while somebody else
/// covers.
/// </summary>
internal sealed class SteppingOut(AiTestTeam team, MarkingOrder order) : TeamThought(team)
{
    private const float CoverRange = 50;
    private const float StaysCover = 0.7f; // factor on the squared distance of a player who already does it, so that players don't alternate
    private const float ComesOut = 0.7f; // seconds that it takes: a player who is beside a sprinter now will be behind him by then
    // A cross comes down in the middle, so a carrier out on the wing pulls nobody out of there.
    private const float OutWide = 30; // units from the middle where the wing begins
    private const float Middle = 18; // half the width that stays covered
    private const float MeetsHimFrom = 150; // units from the own goal line: a carrier who is closer is met by somebody
    private const float StepsOutFrom = 115; // and from here on another player covers behind that one

    /// <summary>Stands behind the player who meets the carrier, on the way to the goal.</summary>
    public AiTestPlayer? Cover { get; private set; }
    public Vector3 WhereToCover { get; private set; }

    public void Forget() => Cover = null;

    /// <summary>A carrier is met long before the halfway line. Nobody runs through an empty midfield.</summary>
    public bool IsMet(AiTestPlayer enemy) => Team.FromOwnLine(enemy.Spot) < MeetsHimFrom;

    /// <summary>From about the halfway line on, somebody also covers the player who meets him.</summary>
    public bool ComesAtUs(AiTestPlayer enemy) => Team.FromOwnLine(enemy.Spot) < StepsOutFrom;

    /// <summary>
    /// The closest player, forwards included, takes the ball off a carrier who just stands there. But no defender leaves his line to chase.
    /// </summary>
    /// <param name="before">The players who have marked him until now.</param>
    public bool StepIn(AiTestPlayer enemy, List<AiTestPlayer> before)
    {
        AiTestPlayer? nearest = null;
        float least = float.MaxValue;
        foreach (AiTestPlayer p in order.Markers)
        {
            float distance = Vector3.DistanceSquared(p.Spot, enemy.Spot) * (before.Contains(p) ? StaysCover : 1);
            if (distance < least && p is { IsPlayerControlled: false, Controller.IsOnTheGround: false }
                && (enemy.Lingers || p.PositionType != TeamPositionType.Defender)) (nearest, least) = (p, distance);
        }
        if (nearest == null) return false;
        Marking.Mark(nearest, enemy, Marking.InTackleRange(nearest, enemy));
        return nearest.StepsOut = nearest.IsForcedMarking = true;
    }

    /// <summary>
    /// If an opponent waits alone behind the defence for a pass, the closest free player goes with him, however far that is from his own place.
    /// </summary>
    public bool DropBackWith(AiTestPlayer enemy)
    {
        if (!IsBehindUs(enemy)) return false;
        foreach (AiTestPlayer p in order.Markers)
        {
            if (p.IsPlayerControlled) continue;
            if (!p.MarkingReset || p.PositionType == TeamPositionType.Attacker) return false;
            Marking.Mark(p, enemy, false);
            return p.StepsOut = true;
        }
        return false;
    }

    private bool IsBehindUs(AiTestPlayer enemy)
    {
        if (!ComesAtUs(enemy)) return false;
        float soon = Team.FromOwnLine(enemy.SoonAt(ComesOut));
        foreach (AiTestPlayer p in order.Markers)
            if (Team.FromOwnLine(p.Spot) < soon) return false;
        return true;
    }

    /// <summary>
    /// The carrier is unmarked, has got past his marker or runs on alone. The next player between him and the goal leaves his own opponent and place
    /// to block the way.
    /// </summary>
    public void BarTheWay(AiTestPlayer carrier)
    {
        if (Next(carrier.SoonAt(ComesOut), carrier, p => p.MarkedPlayer == carrier, MayComeOut) is not { } next) return;
        Marking.Mark(next, carrier, Marking.InTackleRange(next, carrier));
        next.StepsOut = true;
    }

    private bool MayComeOut(AiTestPlayer p, AiTestPlayer carrier) => !p.IsPlayerControlled && (p.MarkingReset || p.MarkedPlayer != carrier)
        && (MathF.Abs(carrier.Spot.Z) <= OutWide || MathF.Abs(p.Spot.Z) >= Middle) && CutsOff(p, carrier);

    /// <summary>He is ahead of the carrier, or beside him and soon in his way.</summary>
    private bool CutsOff(AiTestPlayer p, AiTestPlayer carrier) => Team.Marking.IsGoalSide(p, carrier.SoonAt(ComesOut))
        || (Team.Marking.IsGoalSide(p, carrier) && Vector3.Distance(p.Spot, carrier.SoonAt(ComesOut)) < ComesOut * AbstractController.SprintPace);

    public void ChooseCover(AiTestPlayer carrier)
    {
        const float behind = 16; // units from the carrier, on his way to the goal
        const float atMost = 0.45f; // share of that way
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

    /// <summary>The player who gets there first. He leaves the opponent he marks to somebody else.</summary>
    /// <param name="does">Whether a player already does it. Only somebody clearly closer replaces him.</param>
    private AiTestPlayer? Next(Vector3 place, AiTestPlayer carrier, Predicate<AiTestPlayer> does, Func<AiTestPlayer, AiTestPlayer, bool> may)
    {
        AiTestPlayer? next = null;
        float least = CoverRange * CoverRange;
        foreach (AiTestPlayer p in order.Markers)
            if (may(p, carrier) && order.Distance(p, place, carrier) * (does(p) ? StaysCover : 1) is var distance && distance < least)
                (next, least) = (p, distance);
        if (next is { MarkingReset: false }) next.MarkedPlayer?.MarkedByPlayers.Remove(next);
        return next;
    }
}
