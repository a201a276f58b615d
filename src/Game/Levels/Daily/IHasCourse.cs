namespace Corvane.Dravolin.Levels.Daily;

/// <summary>A level whose way leads through sections.</summary>
internal interface IHasCourse
{
    Courses.Course Course { get; }
}
