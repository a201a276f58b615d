using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>The scripts of the career levels.</summary>
public static class CareerScripts
{
    public static readonly LevelScript[] All =
    [
        new("MovementCareer1", () => new MovementCareer1(), MovementCareer1.Needs),
        new("MovementCareer2", () => new MovementCareer2(), MovementCareer2.Needs),
        new("MovementCareer3", () => new MovementCareer3(), MovementCareer3.Needs),
        new("FloorIsLava", () => new FloorIsLava(), FloorIsLava.Needs),
        new("Invaders", () => new Invaders(), Invaders.Needs),
        new("DeathOfWall", () => new DeathOfWall(), DeathOfWall.Needs),
        new("SprintCareer", () => new SprintCareer(), SprintCareer.Needs),

        new("DefenceCareer1", () => new DefenceCareer1(), DefenceCareer1.Needs),
        new("DefenceCareer2", () => new DefenceCareer2(), DefenceCareer2.Needs),
        new("DefenceCareer3", () => new DefenceCareer3(), DefenceCareer3.Needs),
        // The same two attackers. The level files say what the defender may do.
        new("DefenceCareer4", () => new DefenceCareer2(), DefenceCareer2.Needs),
        new("DefenceCareer5", () => new DefenceCareer2(), DefenceCareer2.Needs),

        new("TrickCareer1", () => new TrickCareer1(), TrickCareer1.Needs),
        new("TrickCareer2", () => new TrickCareer2(), TrickCareer2.Needs),
        new("TrickCareer3", () => new TrickCareer3(), TrickCareer3.Needs),
        new("TrickCareer4", () => new TrickCareer4(), TrickCareer4.Needs),

        new("PassCareer1", () => new PassCareer1(), PassCareer1.Needs),
        new("PassCareer2", () => new PassCareer2(), PassCareer2.Needs),
        new("PassCareer3", () => new PassCareer3(), PassCareer3.Needs),
        new("PassCareer4", () => new PassCareer4(), PassCareer4.Needs),
        new("SaveTheBall", () => new SaveTheBall(), SaveTheBall.Needs),
        new("PassAndShoot", () => new PassAndShoot(), PassAndShoot.Needs),

        new("KicksCareer1", () => new KicksCareer1(), KicksCareer1.Needs),
        new("KicksCareer2", () => new KicksCareer2(), KicksCareer2.Needs),
        new("KicksCareer3", () => new KicksCareer3(), KicksCareer3.Needs),

        new("ShootingCareer1", () => new ShootingCareer1(), ShootingCareer1.Needs),
        new("ShootingCareer2", () => new ShootingCareer2(), ShootingCareer2.Needs),
        new("ShootingCareer3", () => new ShootingCareer3(), ShootingCareer3.Needs),
        new("ShootingCareer4", () => new ShootingCareer4(), ShootingCareer4.Needs),
    ];
}
