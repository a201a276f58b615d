using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>The sections of a course in the order of the level file, and a runner's way through them.</summary>
internal sealed class Course(IEnumerable<Obstacle> sections, Vector3 finish)
{
    private const float Reached = 3;

    private static readonly Dictionary<string, Func<DailyChallengePratcise, Vector3, Obstacle>> Kinds = new()
    {
        ["barriers"] = (level, at) => new ObstacleWall(level, at),
        ["cones"] = (level, at) => new ObstacleCones(level, at),
        ["dummies"] = (level, at) => new ObstacleDummies(level, at),
        ["rotor"] = (level, at) => new ObstacleRotator(level, at),
        ["coins"] = (level, at) => new ObstacleCoins(level, at),
        ["coins-in-turn"] = (level, at) => new ObstacleCoins2(level, at),
        ["coin-trail"] = (level, at) => new ObstacleAroundCones(level, at),
        ["mini-goal"] = (level, at) => new ObstacleMinigoal(level, at),
    };

    private readonly Obstacle[] sections = [.. sections];
    private readonly List<Vector3> way = [];
    private int next;

    /// <param name="prefix">Start of the names of its places: "rival-" for the opponent's course.</param>
    public static Course Lay(DailyChallengePratcise level, string prefix, Vector3 finish) =>
        new(level.Layout.Places.Where(p => p.Name.StartsWith(prefix, StringComparison.Ordinal) && Kinds.ContainsKey(p.Name[prefix.Length..]))
            .OrderBy(p => p.At.X).Select(p => Kinds[p.Name[prefix.Length..]](level, p.At)), finish);

    public bool IsEmpty => sections.Length == 0;
    public int MaxScore => sections.Sum(s => s.MaxScore);
    public IEnumerable<T> Of<T>() => sections.OfType<T>();
    public Obstacle? Owner(PratciseCheckpoint zone) => Array.Find(sections, s => s.Owns(zone));

    public void ResetAll()
    {
        foreach (Obstacle section in sections) section.ResetAll();
        way.Clear();
        foreach (Obstacle section in sections) way.AddRange(section.Waypoints);
        way.Add(finish);
        next = 0;
    }

    public void UpdateAll(float dt, Vector3 runner)
    {
        foreach (Obstacle section in sections) section.UpdateAll(dt, runner);
    }

    /// <summary>Where a runner has to go next from this place.</summary>
    /// <param name="leavesBehind">Skip points that he has already run past.</param>
    public Vector3 GetNextEnemyWaypoint(Vector3 runner, bool leavesBehind = false)
    {
        while (next < way.Count - 1 && (Vector3.Distance(way[next].Flat(), runner.Flat()) < Reached || (leavesBehind && way[next].X < runner.X)))
            next++;
        return way[next];
    }
}
