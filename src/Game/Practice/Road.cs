using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>What a lesson is one step of: a road of the career's map, up to its trophy.</summary>
/// <param name="Steps">The prize at the end not among them.</param>
/// <param name="Next">What the player does after this, in a word or two; empty: there is nothing more to do.</param>
internal sealed record Road(Road.Step[] Steps, Texture Prize, string Next)
{
    /// <param name="Here">It has just been played.</param>
    /// <param name="IsNext">The way on leads there.</param>
    internal readonly record struct Step(Texture Sign, bool IsWon, bool Here, bool IsNext);

    public int Won => Steps.Count(step => step.IsWon);

    /// <summary>Null for a level that leads nowhere.</summary>
    public static Road? Of(PratciseGame level)
    {
        if (level is not { CountsForProgress: true, CareerDef: CareerDefinition lesson }) return null;
        CareerProgress career = ProgressManager.Instance.Get<CareerProgress>();
        CareerDefinition[] road = CareerProgress.RoadWith(lesson);
        if (road[^1].Type != CareerNodeType.Reward) return null;
        CareerDefinition? next = career.LessonAfter(lesson) ?? career.Next;
        return new Road(
            [.. road[..^1].Select(l => new Step(SignOf(l), career.GetProgressById(l.Id, out var node) && node!.Completed, l == lesson, l == next))],
            new Texture(Database.Trophies!.GetTrophyByCareerId(road[^1].Id, GameType.Pratcise)!.Mesh), next?.LocalizedTitle ?? "");
    }

    private static Texture SignOf(CareerDefinition level) => Icons.Sign(level.Icon ?? "ball");
}
