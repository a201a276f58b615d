namespace Corvane.Dravolin.Levels.Daily;

/// <summary>A level with a course of sections.</summary>
internal interface IHasCourse
{
    Courses.Course Course { get; }
}
