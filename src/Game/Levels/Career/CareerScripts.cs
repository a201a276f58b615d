using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>The rules of the career's levels.</summary>
public static class CareerScripts
{
    public static readonly LevelScript[] All =
    [
        new("MovementCareer1", () => new MovementCareer1(), MovementCareer1.Needs),
    ];
}
