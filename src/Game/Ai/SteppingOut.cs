using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// Who leaves his own man for an opponent whom nobody stops: he hunts him down, drops back with him or bars his way to the goal, and
/// somebody else covers behind.
/// </summary>
internal sealed class SteppingOut(AiTestTeam team, MarkingOrder order) : TeamThought(team)
{
    /// <summary>Whoever already covers is let go only for somebody clearly nearer.</summary>
    private const float CoverRange = 50, StaysCover = 0.7f;
    /// <summary>Seconds that he needs for it: who stands beside a sprinter now is behind him then.</summary>
    private const float ComesOut = 0.7f;
    /// <summary>A carrier farther out than the first pulls nobody out of the middle: there his cross comes down.</summary>
    private const float OutWide = 30, Middle = 18;
    /// <summary>From his own goal.</summary>
    private const float StepsOutFrom = 115, MeetsHimFrom = 150;

    /// <summary>Stands behind the man who meets the carrier, on the way to the goal.</summary>
    public AiTestPlayer? Cover { get; private set; }
    public Vector3 WhereToCover { get; private set; }

    public void Forget() => Cover = null;

    /// <summary>Long before the middle line one of us meets him: nobody runs through midfield as if it were empty.</summary>
    public bool IsMet(AiTestPlayer enemy) => Team.FromOwnLine(enemy.Spot) < MeetsHimFrom;

    /// <summary>About from the middle line on somebody covers him who does.</summary>
    public bool ComesAtUs(AiTestPlayer enemy) => Team.FromOwnLine(enemy.Spot) < StepsOutFrom;

    /// <summary>
    /// Whoever is nearest takes the ball off a man who just stands there, forwards too; but no defender leaves his line to hunt.
    /// </summary>
    /// <param name="before">They have marked him until now.</param>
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

    /// <summary>With somebody who waits alone behind us for a pass the nearest who is free goes, however far from his own place.</summary>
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
    /// Nobody marks the carrier, he has got past his man or runs on alone: the next one between him and the goal leaves his own and his
    /// place, and comes out to bar the way.
    /// </summary>
    public void BarTheWay(AiTestPlayer carrier)
    {
        if (Next(carrier.SoonAt(ComesOut), carrier, p => p.MarkedPlayer == carrier, MayComeOut) is not { } next) return;
        Marking.Mark(next, carrier, Marking.InTackleRange(next, carrier));
        next.StepsOut = true;
    }

    private bool MayComeOut(AiTestPlayer p, AiTestPlayer carrier) => !p.IsPlayerControlled && (p.MarkingReset || p.MarkedPlayer != carrier)
        && (MathF.Abs(carrier.Spot.Z) <= OutWide || MathF.Abs(p.Spot.Z) >= Middle) && Team.Marking.IsGoalSide(p, carrier.SoonAt(ComesOut));

    public void ChooseCover(AiTestPlayer carrier)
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
        foreach (AiTestPlayer p in order.Markers)
            if (may(p, carrier) && order.Distance(p, place, carrier) * (does(p) ? StaysCover : 1) is var distance && distance < least)
                (next, least) = (p, distance);
        if (next is { MarkingReset: false }) next.MarkedPlayer?.MarkedByPlayers.Remove(next);
        return next;
    }
}
