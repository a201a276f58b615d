using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>The rules of the ranked levels.</summary>
public static class DailyScripts
{
    public static readonly LevelScript[] All = [];
}
