/*
 * Lists the basic drills as one static table, where each entry ties a name to a function that
 * creates the level and to the Needs declared by that same class.
 */
using Corvane.Dravolin.Levels.Career;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>The scripts of the basic drills. Two of them use scripts of career levels on easier courses.</summary>
public static class DrillScripts
{
    /// <summary>
    /// The name need not match the class: "DefendingPratcise" creates a DefenceCareer2. Keep
    /// factory and Needs from one class, since FreeKickPratcise, for example, reads the numbers
    /// "spread", "wall" and "elevation" that its own Needs names. Each factory call makes a new
    /// object, so instance fields start afresh.
    /// </summary>
    public static readonly LevelScript[] All =
    [
        new("MovementPratcise", () => new MovementPratcise(), MovementPratcise.Needs),
        new("DribblingPratcise", () => new DribblingPratcise(), DribblingPratcise.Needs),
        new("ShootingPratcise", () => new ShootingPratcise(), ShootingPratcise.Needs),
        new("TacklePratcise", () => new TacklePratcise(), TacklePratcise.Needs),
        new("PassPratcise", () => new PassPratcise(), PassPratcise.Needs),
        new("AttackingPratcise", () => new AttackingPratcise(), AttackingPratcise.Needs),
        new("DefendingPratcise", () => new DefenceCareer2(), DefenceCareer2.Needs),
        new("CornerPratcise", () => new CornerPratcise(), CornerPratcise.Needs),
        new("FreeKickPratcise", () => new FreeKickPratcise(), FreeKickPratcise.Needs),
        new("PenaltyPratcise", () => new KicksCareer2(), KicksCareer2.Needs),
    ];
}
