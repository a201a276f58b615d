using Corvane.Dravolin.Levels.Career;
using Corvane.Dravolin.Levels.Daily;
using Corvane.Dravolin.Levels.Drills;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels;

/// <summary>The scripts of all levels, by the name that level files use. Each family has its own table.</summary>
public static class LevelScripts
{
    public static readonly IReadOnlyDictionary<string, LevelScript> All =
        ((LevelScript[])[.. DrillScripts.All, .. CareerScripts.All, .. DailyScripts.All]).ToDictionary(s => s.Name);

    public static LevelScript? Find(string name) => All.GetValueOrDefault(name);
}
