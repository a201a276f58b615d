/*
 * Lists the ranked levels in one table that links a name to a way of creating the level and to the
 * places and zones it needs. The needs are read when the table is first built, while a level
 * object comes into being only when its factory is called, and each call gives a new one, so
 * attempts at different levels share no instance state through this table.
 */
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>The scripts of the ranked levels.</summary>
public static class DailyScripts
{
    /// <summary>
    /// The name in each entry is spelled like its class, but as a plain string it does not follow
    /// when the class is renamed. The needs can come from another class: both free kicks use those
    /// of WalledKick, and TargetShootCareer3 uses those of BowlingCareer, so a change there reaches
    /// these entries as well.
    /// </summary>
    public static readonly LevelScript[] All =
    [
        new("ObstacleRunCareer", () => new ObstacleRunCareer(), ObstacleRunCareer.Needs),
        new("ObstacleRunCareer2", () => new ObstacleRunCareer2(), ObstacleRunCareer2.Needs),
        new("ObstacleFieldRun", () => new ObstacleFieldRun(), ObstacleFieldRun.Needs),
        new("PianoTilesCareer", () => new PianoTilesCareer(), PianoTilesCareer.Needs),
        new("ConesRunCareer", () => new ConesRunCareer(), ConesRunCareer.Needs),
        new("BagoCareer", () => new BagoCareer(), BagoCareer.Needs),
        new("CrossRaceCareer", () => new CrossRaceCareer(), CrossRaceCareer.Needs),
        new("EnemyRaceCareer", () => new EnemyRaceCareer(), EnemyRaceCareer.Needs),
        new("CollectCoinsCareer", () => new CollectCoinsCareer(), CollectCoinsCareer.Needs),
        new("FreeKickMovingGK", () => new FreeKickMovingGK(), WalledKick.Needs),
        new("FreeKickRealGK", () => new FreeKickRealGK(), WalledKick.Needs),
        new("MiniGoalsCareer", () => new MiniGoalsCareer(), MiniGoalsCareer.Needs),
        new("PanakShootingCareer", () => new PanakShootingCareer(), PanakShootingCareer.Needs),
        new("ShootingRangeCareer", () => new ShootingRangeCareer(), ShootingRangeCareer.Needs),
        new("ProtectTheMidCareer", () => new ProtectTheMidCareer(), ProtectTheMidCareer.Needs),
        new("OneOnOneCareer", () => new OneOnOneCareer(), OneOnOneCareer.Needs),
        new("TargetShootCareer", () => new TargetShootCareer(), TargetShootCareer.Needs),
        new("TargetShootCareer2", () => new TargetShootCareer2(), TargetShootCareer2.Needs),
        new("TargetShootCareer3", () => new TargetShootCareer3(), BowlingCareer.Needs),
        new("TargetShootCareer4", () => new TargetShootCareer4(), TargetShootCareer4.Needs),
        new("BowlingCareer", () => new BowlingCareer(), BowlingCareer.Needs),
        new("BoxShootCareer", () => new BoxShootCareer(), BoxShootCareer.Needs),
        new("WreckfestCareer", () => new WreckfestCareer(), WreckfestCareer.Needs),
    ];
}
