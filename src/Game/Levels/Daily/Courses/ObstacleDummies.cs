using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>Dummies slide to and fro across the course until somebody runs them down.</summary>
internal sealed class ObstacleDummies : Obstacle
{
    private const int Count = 3;
    private const float Apart = 8; // units from dummy to dummy
    private const float Edge = 13; // they slide this far to either side
    private const float StartWithin = 8; // and start this close to the middle
    private const float FirstSpeed = 12;
    private const float Faster = 3; // each is this much faster than the one before
    private const float Knock = 60; // how hard a dummy is pushed over
    private const float SeesFar = 8; // the way is blocked by a dummy this close
    private const float SeesWide = 80; // and within this angle of the way (degrees)

    private readonly Dummy[] panaks;

    public ObstacleDummies(DailyChallengePratcise level, Vector3 at) : base(level, at)
    {
        panaks = [.. Enumerable.Range(0, Count).Select(i => new Dummy(level, "dummy-red", Across(i * Apart, 0), CourseRun.Foul))];
        for (int i = 0; i < Count; i++) GroundMarks.Track(level.Object, Across(i * Apart, -Edge), Across(i * Apart, Edge));
    }

    public override IEnumerable<Vector3> Waypoints => [Across(-4, 0), Across((Count - 1) * Apart + 4, 0)];
    public override bool Owns(PratciseCheckpoint zone) => Array.Exists(panaks, p => p.Zone == zone);

    public override void ResetAll()
    {
        bool up = Random.Range(0, 2) == 1;
        for (int i = 0; i < Count; i++, up = !up)
        {
            panaks[i].Stand(Across(i * Apart, Draw(StartWithin)), 90);
            Slider slider = panaks[i].Slider;
            (slider.From, slider.To, slider.Speed, slider.Up) = (At.Z - Edge, At.Z + Edge, FirstSpeed + Faster * i, up);
        }
    }

    public override void UpdateAll(float dt, Vector3 runner)
    {
        foreach (Dummy panak in panaks) panak.Drive(dt);
    }

    public override void PanakHit(PratciseCheckpoint zone, Vector3 from) => Array.Find(panaks, p => p.Zone == zone)?.Knock(from, Knock);

    /// <summary>Whether one of them is right in front of a runner.</summary>
    public bool Blocks(Vector3 runner, Vector3 ahead)
    {
        foreach (Dummy panak in panaks)
        {
            Vector3 way = (panak.Zone.Position - runner).Flat();
            if (panak.Stands && way.Length() < SeesFar && Mathx.Angle(way, ahead) < SeesWide) return true;
        }
        return false;
    }
}
