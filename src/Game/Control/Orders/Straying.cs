using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>How far the user's shots miss the place at which he aims. Only in matches: levels reward exact aiming.</summary>
internal sealed class Straying(PlayerInputManager hands) : HandsPart(hands)
{
    // All lengths in units.

    // Spread of a shot with time to aim, by the distance. It grows with the cube, up to a limit that grows with the square: even a hard shot at the
    // goal hits it or passes near it. Outside the penalty area the limit grows faster, and far away faster still, because shooting from anywhere must
    // not pay.
    private const float LeastSpread = 0.4f, SpreadGrowth = 7500;
    private const float SpreadLimit = 4, SpreadLimitGrowth = 450;
    private const float LongRange = 28, LongLimitPerUnit = 0.6f, FarLimitPerUnit = 2;

    // Added to the spread if the player hasn't controlled the ball first. Without this, every corner would be a goal.
    private const float FirstTimeSpread = 1, InTheAirSpread = 5;
    private const float InTheAir = 1.5f; // height of the ball
    private const float HeadedWide = 5; // the most by which such a shot passes beside or over the goal, also from right in front of it
    private const float DrawnHeadedFactor = 0.4f; // less of that for a swipe into the goal, because the user has seen where he aimed

    // A player in a hurry aims well but hits too far. With room, or after slowing down for a step, he doesn't.
    private const float PressedSpread = 0.5f; // per unit of distance, with an opponent at his feet
    private const float PressedWithin = 8; // from here on an opponent counts
    private const float SprintSpread = 0.12f; // per unit of distance
    private const float MostHurried = 4.5f;

    private const float ClearanceAccurateAs = 40; // a clearance out of the own half is as accurate as a shot from this distance
    private const float ControlledPower = 0.8f; // more power scatters the shot
    private const float PointBlank = 22; // from here a shot hits the goal, unless it is too hard or an opponent tackles

    /// <summary>Where a shot goes if the player isn't hurried. Long shots, a weak attack and full power miss more.</summary>
    /// <param name="fault">Factor for the spread: higher for a weaker shooter.</param>
    public Vector3 Of(Vector3 aim, float power, float fault)
    {
        if (Game is not { IsMatch: true }) return aim;
        const float mostOverBar = 6; // units, at full power
        const float heightShare = 0.4f; // of the spread
        aim = WellInside(aim, fault);
        float high = aim.Y + Random.Range(0, mostOverBar) * TooHard(power), spread = Around(aim, power, fault);
        return aim with
        {
            Y = MathF.Max(Aiming.LowestShot, high + Random.Range(-heightShare, heightShare) * spread),
            Z = OnHisSide(aim.Z + Random.Range(-spread, spread), aim.Z),
        };
    }

    /// <summary>A shot at a corner may miss it, but never goes back to a goalkeeper in the middle.</summary>
    private static float OnHisSide(float goes, float meant)
    {
        const float atCorner = 5.8f, nearestToMiddle = 3; // units from the middle; the goalkeeper has to dive for the latter
        return MathF.Abs(meant) < atCorner ? goes : MathF.CopySign(MathF.Max(goes * MathF.Sign(meant), nearestToMiddle), meant);
    }

    private static float TooHard(float power) => Mathx.InverseLerp(ControlledPower, 1, power);

    /// <summary>Units to each side of the aim within which the shot goes. The mark in the goal has this size.</summary>
    public float Around(Vector3 aim, float power, float fault) => SpreadOf(aim, fault) * (1 + TooHard(power));

    /// <param name="isLed">Arrows or a stick move the aim while the key is held.</param>
    public void ShowAim(Vector3 aim, float power, float fault, bool isLed = false)
    {
        aim = WellInside(aim, fault);
        Ball!.ShowAim(aim, Around(aim, power, fault), isLed && MathF.Abs(aim.Z) < PitchMeasures.GoalHalfWidth);
    }

    /// <summary>
    /// Adds the error of a player in a hurry. The ball goes too far to the side at which he aimed, so the user sees it pass the post that he has
    /// chosen, and not the other one.
    /// </summary>
    /// <param name="goes">Where the ball would go without the hurry.</param>
    /// <param name="meant">Where the user aimed.</param>
    /// <param name="isDrawn">A swipe that ended in the goal.</param>
    public Vector3 Hurried(Vector3 goes, Vector3 meant, SoccerPlayer shooter, bool isDrawn = false)
    {
        float distance = (goes - Ball!.Position).Flat().Length(), near = PressedWithin;
        if (Game is not { IsMatch: true } || distance > PitchMeasures.HalfLength) return goes; // a clearance needn't be exact
        foreach (SoccerPlayer? o in OtherTeam(shooter.ParentTeam)?.Players ?? [])
            if (o is { Type: FieldObjectType.FieldPlayer }) near = MathF.Min(near, Vector3.Distance(o.Position, shooter.Position));
        float most = MathF.Min(MostHurried,
            distance * (PressedSpread * (1 - near / PressedWithin) + (shooter.Controller.IsSprinting ? SprintSpread : 0)));
        Vector3 hurried = goes + new Vector3(0, Random.Range(0, most / 2), MathF.CopySign(Random.Range(0, most), meant.Z));
        if (Kicks.IsFirstTouch && Ball.Position.Y > InTheAir)
        {
            float wide = isDrawn ? HeadedWide * DrawnHeadedFactor : HeadedWide;
            return NoWider(hurried + new Vector3(0, Random.Range(0, wide), MathF.CopySign(Random.Range(0, wide), meant.Z)), goes, MissShare);
        }
        bool isNear = (goes with { Z = 0 } - Ball.Position).Flat().Length() < PointBlank;
        bool hitsIt = Situation.IsBeingTackled ? isNear && isDrawn : isNear || isDrawn;
        return NoWider(hurried, goes, hitsIt ? 0 : MissShare);
    }

    /// <summary>Share of the distance beyond the frame that a miss keeps, so that the user still recognises where he aimed.</summary>
    private const float MissShare = 0.4f;

    /// <summary>Keeps long shots that miss near the goal.</summary>
    public static Vector3 PassesNear(Vector3 goes, Vector3 meant) => NoWider(goes, meant, MissShare);

    /// <summary>
    /// Limits how far a shot misses. From right in front of the goal, or by a swipe that ends in it, a hurried shot still hits the goal: it only goes
    /// nearer to the post, and the goalkeeper decides the rest.
    /// </summary>
    /// <param name="misses">Share of the distance beyond the frame that remains.</param>
    private static Vector3 NoWider(Vector3 hurried, Vector3 goes, float misses)
    {
        const float inside = PitchMeasures.BallRadius + 0.4f; // units
        float widest = MathF.Max(PitchMeasures.GoalHalfWidth - inside, MathF.Abs(goes.Z));
        float highest = MathF.Max(PitchMeasures.GoalHeight - inside, goes.Y);
        Vector3 there = hurried with { Y = MathF.Min(hurried.Y, highest), Z = Math.Clamp(hurried.Z, -widest, widest) };
        return Vector3.Lerp(there, hurried, misses);
    }

    /// <summary>Moves the aim inside the goal. Keys only choose a corner, so from nearby they shouldn't miss it by aiming at the very post.</summary>
    public Vector3 WellInside(Vector3 aim, float fault)
    {
        if (Game is not { IsMatch: true } || MathF.Abs(aim.Z) > PitchMeasures.GoalHalfWidth) return aim;
        const float farther = 40; // units
        const float fartherShare = 0.75f; // of the spread that has to fit inside the goal from there; from nearby all of it
        const float alwaysAllowed = 6; // units from the middle
        float share = Mathx.Lerp(1, fartherShare, Mathx.InverseLerp(PointBlank, farther, (aim - Ball!.Position).Flat().Length()));
        float inside = PitchMeasures.BallRadius + SpreadOf(aim, fault) * share;
        float widest = MathF.Max(alwaysAllowed, PitchMeasures.GoalHalfWidth - inside);
        float highest = MathF.Max(Aiming.HighestShot, PitchMeasures.GoalHeight - inside);
        return aim with { Y = MathF.Min(aim.Y, highest), Z = Math.Clamp(aim.Z, -widest, widest) };
    }

    private float SpreadOf(Vector3 aim, float fault)
    {
        float distance = (aim - Ball!.Position).Flat().Length();
        if (distance > PitchMeasures.HalfLength) distance = ClearanceAccurateAs;
        float spread = (LeastSpread + distance * distance * distance / SpreadGrowth) * fault;
        float first = !Kicks.IsFirstTouch ? 0 : Ball!.Position.Y > InTheAir ? InTheAirSpread : FirstTimeSpread;
        float widest = SpreadLimit + distance * distance / SpreadLimitGrowth
            + MathF.Max(0, distance - LongRange) * LongLimitPerUnit + MathF.Max(0, distance - Aiming.BeforeTheGoal) * FarLimitPerUnit;
        return first * MathF.Min(1, fault) + MathF.Min(spread, widest);
    }
}
