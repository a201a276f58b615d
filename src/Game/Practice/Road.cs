using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>The part of the career map that a lesson belongs to, up to its trophy.</summary>
/// <param name="Steps">All lessons, without the trophy at the end.</param>
/// <param name="Next">Title of the next lesson. Empty if there is none.</param>
internal sealed record Road(Road.Step[] Steps, Texture Prize, string Next)
{
    /// <param name="Here">The lesson that has just been played.</param>
    /// <param name="IsNext">The lesson to play next.</param>
    internal readonly record struct Step(Texture Sign, bool IsWon, bool Here, bool IsNext);

    public int Won => Steps.Count(step => step.IsWon);

    /// <summary>Null for a level that doesn't lead to a trophy.</summary>
    public static Road? Of(PratciseGame level)
    {
        if (level is not { CountsForProgress: true, CareerDef: CareerDefinition lesson }) return null;
        CareerProgress career = ProgressManager.Instance.Get<CareerProgress>();
        CareerDefinition[] road = CareerProgress.RoadWith(lesson);
        if (road[^1].Type != CareerNodeType.Reward) return null;
        CareerDefinition? next = career.LessonAfter(lesson) ?? career.Next;
        return new Road(
            [.. road[..^1].Select(l => new Step(SignOf(l), career.GetProgressById(l.Id, out var node) && node!.Completed, l == lesson, l == next))],
            new Texture(Database.Trophies!.GetTrophyByCareerId(road[^1].Id, GameType.Pratcise)!.Mesh), next == null ? "" : ScriptedMatch.TitleOf(next));
    }

    private static Texture SignOf(CareerDefinition level) => Icons.Sign(level.Icon ?? "ball");
}
