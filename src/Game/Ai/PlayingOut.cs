using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>
/// How a goalkeeper brings the ball back into play. He chooses among all team-mates who would get there first, so that opponents can't know where to
/// wait for it.
/// </summary>
internal sealed class PlayingOut(AiTestPlayer man) : PlayerThought(man)
{
    // Units.
    private const float LongestThrow = 75, LongestKick = 120;
    private const float RoomForThrow = 20; // around the receiver of a throw
    private const float BesideTheLine = 12; // nearer to his goal line, a ball that the receiver misses is a corner

    // Seconds by which the receiver must be at the ball before any opponent.
    private const float LeadToTurn = 0.9f; // while the keeper has time to choose
    private const float LeadToControl = 0.5f; // once he has to hurry
    private const float LeadAfterKick = 0.2f; // the alternative is a ball that anybody could win
    private const float Plenty = 1.2f; // a bigger lead is no better

    private const float Caution = 1; // a team-mate with a second more is chosen e to this power times as often
    private const float SameAgain = 0.2f; // chance of the last receiver, compared with others

    private const float UntilThrow = 0.33f, UntilGoalKick = 0.9f; // seconds until the ball leaves his hand or foot

    private const float LooksEvery = 0.2f; // seconds between two looks around while he has time

    private double lookedAt = double.NegativeInfinity;
    private AiTestPlayer? last;
    private SurestWay? best;

    /// <summary>Throws the ball to a free player. While he has time, he waits for one who can turn with it.</summary>
    public bool Throw(bool hasTime)
    {
        if (hasTime && Man.World.Time.Now - lookedAt < LooksEvery) return false;
        lookedAt = Man.World.Time.Now;
        if (Choose(LongestThrow, hasTime ? LeadToTurn : LeadToControl, RoomForThrow, UntilThrow) is not { } mate) return false;
        AiTeam!.ActionCooldown(OnTheBall.PauseAfterAction);
        if (ParentTeam is { IsPlayerControlled: true }) Man.PassBall(mate, true, best!.Place, best.IsLifted);
        else Man.PassBall(best!.Place, best.IsLifted);
        return true;
    }

    /// <summary>Where he kicks the ball, and whether over somebody's head. If nobody is free, to whoever may get it soonest.</summary>
    public (Vector3 Place, bool IsLifted)? Kick(bool fromGround)
    {
        float soon = fromGround ? UntilGoalKick : UntilThrow;
        AiTestPlayer? mate = Choose(LongestKick, LeadAfterKick, 0, soon) ?? Choose(LongestKick, float.MinValue, 0, soon);
        return mate == null ? null : (best!.Place, best.IsLifted);
    }

    private AiTestPlayer? Choose(float farthest, float leastLead, float leastRoom, float untilKick)
    {
        if (AiTeam is not { Opponents: { } opponents, Ball: { } ball }) return null;
        AiTestPlayer? chosen = null;
        float chances = 0;
        foreach (AiTestPlayer mate in AiTeam.Players)
        {
            if (mate.Type == FieldObjectType.Goalkeeper || Vector3.Distance(Spot, mate.Spot) > farthest
                || Outlook.Room(mate.Spot) < leastRoom) continue;
            SurestWay way = new(Man, ball, opponents.ParentTeam) { Swing = untilKick };
            way.Find(mate, mate.SoonAt());
            if (way.Lead < leastLead || Vector3.Distance(Spot, way.Place) < OnTheBall.ShortestPass
                || PitchMeasures.HalfLength - MathF.Abs(way.Place.X) < BesideTheLine
                || (!way.IsLifted && HitsSomebody(way.Place, mate))) continue;
            float chance = MathF.Exp(Caution * MathF.Min(way.Lead, Plenty)) * (mate == last ? SameAgain : 1);
            chances += chance;
            if (Random.Range(0, chances) < chance) (chosen, best) = (mate, way);
        }
        if (chosen == null) return null;
        chosen.SetIsPasee();
        return last = chosen;
    }

    /// <summary>
    /// The throw would hit somebody: a team-mate anywhere on its way, or an opponent close to the thrower. Across the own goal, it must pass
    /// opponents with more room.
    /// </summary>
    private bool HitsSomebody(Vector3 to, AiTestPlayer receiver)
    {
        const float shoulders = 3; // units beside the way of the ball where a player would be hit
        const float aFewSteps = 9; // the same for opponents when the throw goes across the own goal
        const float rightBefore = 14; // opponents farther from the thrower don't matter
        Vector3 way = (to - Spot).Flat();
        float length = way.Length();
        bool isAcrossTheGoal = way.Z * Spot.Z < 0 && MathF.Abs(way.Z) > MathF.Abs(way.X);
        return Outlook.IsInTheWay(AiTeam!.Players, to, shoulders, length, receiver)
            || Outlook.IsInTheWay(AiTeam.Opponents!.Players, to, isAcrossTheGoal ? aFewSteps : shoulders, MathF.Min(length, rightBefore));
    }
}
