using Corvane.Dravolin.Levels.Daily.Courses;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>Dummies slide across the way, each faster than the last.</summary>
internal sealed class ObstacleFieldRun : CourseRun
{
    public static readonly Needs Needs = new(Places: "start panaks", Zones: "finish");

    private const float HalfWidth = 20; // dummies slide this far to either side
    private const float StartWithin = 10; // and start this close to the middle
    private const float FirstSpeed = 15;
    private const float Faster = 1.2f; // each is this many times as fast as the one before
    private const float Knock = 60; // how hard a dummy is pushed over

    private Dummy[] panaks = [];

    protected override void Build()
    {
        base.Build();
        panaks = [.. Spots("panaks").Select(place => new Dummy(this, "dummy-red", place.At, Foul))];
        foreach (Dummy panak in panaks)
            GroundMarks.Track(Object, panak.Target.Home with { Z = -HalfWidth }, panak.Target.Home with { Z = HalfWidth });
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        float speed = FirstSpeed;
        bool up = Game.ActualObjectives % 2 == 0;
        foreach (Dummy panak in panaks)
        {
            panak.Stand(panak.Target.Home with { Z = Random.Range(-StartWithin, StartWithin) }, 90);
            (panak.Slider.From, panak.Slider.To, panak.Slider.Speed, panak.Slider.Up) = (-HalfWidth, HalfWidth, speed, up);
            (speed, up) = (speed * Faster, !up);
        }
    }

    protected override void Tick(float dt)
    {
        foreach (Dummy panak in panaks) panak.Drive(dt);
        base.Tick(dt);
    }

    protected override void Touched(PratciseCheckpoint zone) => Array.Find(panaks, p => p.Zone == zone)?.Knock(Me.Position, Knock);
}
