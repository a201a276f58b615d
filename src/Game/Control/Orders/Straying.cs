using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>How far from where he aims the user's shots go. Only in a match: levels reward those who aim well.</summary>
internal sealed class Straying(PlayerInputManager hands) : HandsPart(hands)
{
    /// <summary>Always, and growing with the cube of the distance.</summary>
    private const float SureSpread = 0.4f, SpreadGrowth = 7500;
    /// <summary>
    /// However hard it is, whoever shoots at the goal hits it or sees the ball pass near it: at most so far, growing with the square.
    /// From farther away than before the goal it grows so much more for each unit: shooting from anywhere must not pay.
    /// </summary>
    private const float WidestSpread = 4, WidestGrowth = 450, FarGrowth = 2;
    /// <summary>
    /// Nobody strikes a ball as surely that he has not taken first, least of all one in the air: else every corner would be a goal.
    /// </summary>
    private const float FirstTimeSpread = 1, InTheAirSpread = 5, InTheAir = 1.5f;
    /// <summary>Units by which such a ball goes past the post or over the bar at most, also from right before the goal.</summary>
    private const float HeadedWide = 5;
    /// <summary>The part of all that which is left when it was drawn into the goal: one has seen where to.</summary>
    private const float DrawnAstray = 0.4f;
    /// <summary>Out of the own half it is no shot but a clearance, and goes as surely where it was sent as a shot from here.</summary>
    private const float SureAsFrom = 40;
    /// <summary>Beyond this power the ball goes where it likes.</summary>
    private const float ControlledPower = 0.8f;
    /// <summary>
    /// Who is hurried misses what he aimed at well: by so much for each unit of the way with an opponent at his feet, who begins to hurry him from
    /// so far away, and at the end of a sprint. Whoever has room, or slows down for a step, hits it.
    /// </summary>
    private const float PressedSpread = 0.5f, HurriedFrom = 8, SprintSpread = 0.12f, MostHurried = 4.5f;

    /// <summary>Units to the middle of the goal: from so near everybody hits it who is not just tackled and does not strike too hard.</summary>
    private const float PointBlank = 22;

    /// <summary>Where the ball goes of somebody who has time. Far shots miss more often, and those of a poor attack; full power scatters them.</summary>
    /// <param name="fault">The greater, the poorer he is at it.</param>
    public Vector3 Of(Vector3 aim, float power, float fault)
    {
        if (Game is not { IsMatch: true }) return aim;
        const float overTheBar = 6, upAndDown = 0.4f;
        aim = WellInside(aim, fault);
        float high = aim.Y + Random.Range(0, overTheBar) * TooHard(power), spread = Around(aim, power, fault);
        return aim with
        {
            Y = MathF.Max(Aiming.LowestShot, high + Random.Range(-upAndDown, upAndDown) * spread),
            Z = OnHisSide(aim.Z + Random.Range(-spread, spread), aim.Z),
        };
    }

    /// <summary>Who has chosen a corner may well miss it; but he does not see the ball go back into the arms of a keeper in the middle.</summary>
    private static float OnHisSide(float goes, float meant)
    {
        const float chosen = 5.8f, least = 3; // units off the middle: there he has to dive for it
        return MathF.Abs(meant) < chosen ? goes : MathF.CopySign(MathF.Max(goes * MathF.Sign(meant), least), meant);
    }

    private static float TooHard(float power) => Mathx.InverseLerp(ControlledPower, 1, power);

    /// <summary>Units to each side of the aim within which it goes: the mark there is as large.</summary>
    public float Around(Vector3 aim, float power, float fault) => SpreadOf(aim, fault) * (1 + TooHard(power));

    /// <param name="isLed">By arrows or a stick, while the key is held.</param>
    public void ShowAim(Vector3 aim, float power, float fault, bool isLed = false)
    {
        aim = WellInside(aim, fault);
        Ball!.ShowAim(aim, Around(aim, power, fault), isLed && MathF.Abs(aim.Z) < PitchMeasures.GoalHalfWidth);
    }

    /// <summary>
    /// Whoever is hurried aims well and misses all the same: it goes where he wanted, only too far. So he sees it pass the post that he has
    /// chosen, and not fly to the other one.
    /// </summary>
    /// <param name="goes">Where the ball would go if he had time.</param>
    /// <param name="meant">Where he aimed.</param>
    /// <param name="isDrawn">Into the goal, by a hand that has seen where it ended.</param>
    public Vector3 Hurried(Vector3 goes, Vector3 meant, SoccerPlayer shooter, bool isDrawn = false)
    {
        float distance = (goes - Ball!.Position).Flat().Length(), near = HurriedFrom;
        if (Game is not { IsMatch: true } || distance > PitchMeasures.HalfLength) return goes; // a clearance goes anywhere
        foreach (SoccerPlayer? o in OtherTeam(shooter.ParentTeam)?.Players ?? [])
            if (o is { Type: FieldObjectType.FieldPlayer }) near = MathF.Min(near, Vector3.Distance(o.Position, shooter.Position));
        float most = MathF.Min(MostHurried,
            distance * (PressedSpread * (1 - near / HurriedFrom) + (shooter.Controller.IsSprinting ? SprintSpread : 0)));
        Vector3 hurried = goes + new Vector3(0, Random.Range(0, most / 2), MathF.CopySign(Random.Range(0, most), meant.Z));
        if (Kicks.IsFirstTouch && Ball.Position.Y > InTheAir)
        {
            float wide = isDrawn ? HeadedWide * DrawnAstray : HeadedWide;
            return NoWider(hurried + new Vector3(0, Random.Range(0, wide), MathF.CopySign(Random.Range(0, wide), meant.Z)), goes, Misses);
        }
        bool isNear = (goes with { Z = 0 } - Ball.Position).Flat().Length() < PointBlank;
        bool hitsIt = Situation.IsBeingTackled ? isNear && isDrawn : isNear || isDrawn;
        return NoWider(hurried, goes, hitsIt ? 0 : Misses);
    }

    /// <summary>So little of what would fly past the frame is left, that one still sees what he aimed at.</summary>
    private const float Misses = 0.4f;

    /// <summary>From afar, too.</summary>
    public static Vector3 PassesNear(Vector3 goes, Vector3 meant) => NoWider(goes, meant, Misses);

    /// <summary>
    /// Haste alone makes nobody miss from right before the goal, nor with a stroke that ends in it: it only brings the ball nearer to the post, and
    /// what a keeper does about it decides.
    /// </summary>
    /// <param name="misses">The part that stays of how far it would go past the frame.</param>
    private static Vector3 NoWider(Vector3 hurried, Vector3 goes, float misses)
    {
        const float inside = PitchMeasures.BallRadius + 0.4f;
        float widest = MathF.Max(PitchMeasures.GoalHalfWidth - inside, MathF.Abs(goes.Z));
        float highest = MathF.Max(PitchMeasures.GoalHeight - inside, goes.Y);
        Vector3 there = hurried with { Y = MathF.Min(hurried.Y, highest), Z = Math.Clamp(hurried.Z, -widest, widest) };
        return Vector3.Lerp(there, hurried, misses);
    }

    /// <summary>Keys only say which corner: hardly anybody means it so exactly that he misses from nearby, unless he strikes too hard.</summary>
    public Vector3 WellInside(Vector3 aim, float fault)
    {
        if (Game is not { IsMatch: true } || MathF.Abs(aim.Z) > PitchMeasures.GoalHalfWidth) return aim;
        const float farther = 40, sure = 0.75f; // units, and of how far it may stray
        const float safe = 6; // so far aside one may always aim
        float off = Mathx.Lerp(1, sure, Mathx.InverseLerp(PointBlank, farther, (aim - Ball!.Position).Flat().Length()));
        float inside = PitchMeasures.BallRadius + SpreadOf(aim, fault) * off;
        float widest = MathF.Max(safe, PitchMeasures.GoalHalfWidth - inside);
        float highest = MathF.Max(Aiming.HighestShot, PitchMeasures.GoalHeight - inside);
        return aim with { Y = MathF.Min(aim.Y, highest), Z = Math.Clamp(aim.Z, -widest, widest) };
    }

    private float SpreadOf(Vector3 aim, float fault)
    {
        float distance = (aim - Ball!.Position).Flat().Length();
        if (distance > PitchMeasures.HalfLength) distance = SureAsFrom;
        float spread = (SureSpread + distance * distance * distance / SpreadGrowth) * fault;
        float first = !Kicks.IsFirstTouch ? 0 : Ball!.Position.Y > InTheAir ? InTheAirSpread : FirstTimeSpread;
        float widest = WidestSpread + distance * distance / WidestGrowth + MathF.Max(0, distance - Aiming.BeforeTheGoal) * FarGrowth;
        return first * MathF.Min(1, fault) + MathF.Min(spread, widest);
    }
}
