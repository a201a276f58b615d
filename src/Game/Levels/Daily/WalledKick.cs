using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>A free kick from somewhere near the spot, past a wall that slides. Only a goal counts.</summary>
internal abstract class WalledKick : KickRun
{
    public static readonly Needs Needs = new(Places: "start wall", Numbers: "men");

    private const float SpotWithin = 10; // the ball lies up to this far from its usual spot
    private const float WallFarther = 10; // the wall stands up to this much farther away
    private const float WallAside = 2.5f; // and up to this far to the side
    private const float Slides = 5; // units to either side
    private const float Speed = 3;

    private DummyRow wall = null!;
    private SceneObject track = null!;
    private Slider slider = null!;

    protected override string Instructions => Definition.DescriptionLong;

    protected override void Build()
    {
        base.Build();
        wall = new DummyRow(this, default);
        wall.Place.Yaw = 90;
        wall.SetPanaci((int)Number("men"));
        slider = new Slider(wall.Place) { Speed = Speed };
        float reach = Slides + wall.HalfWidth;
        track = GroundMarks.Track(Object, new Vector3(0, 0, -reach), new Vector3(0, 0, reach));
    }

    public override IEnumerable<Vector3> KickTargets => [RightGoal];
    public override bool Hits(Vector3 place) => place.X > RightGoal.X - 1 && PitchMeasures.IsInGoalMouth(place); // not stopped by the wall

    protected override LevelPlace DrawSpot(LevelPlace ball) =>
        ball with { At = ball.At + new Vector3(Random.Range(-SpotWithin, SpotWithin), 0, Random.Range(-SpotWithin, SpotWithin)) };

    protected override void Place(bool first)
    {
        base.Place(first);
        Vector3 at = wall.Place.LocalPosition = Spot("wall").At + new Vector3(Random.Range(0, WallFarther), 0, Random.Range(-WallAside, WallAside));
        track.LocalPosition = at with { Y = track.LocalPosition.Y };
        (slider.From, slider.To, slider.Up) = (at.Z - Slides, at.Z + Slides, Random.Range(0, 2) != 0);
    }

    public override void Next()
    {
        if (Kick.Kicked()) Kick.OpenPlay(follow: false);
    }

    protected override void Tick(float dt)
    {
        slider.Move(dt);
        base.Tick(dt);
    }

    protected override void Fly()
    {
        if (Kick.WhyNoGoal is { } why) Fail(why);
    }

    protected override void BallLeft(BallExit exit) => WinByGoal(exit);

    /// <summary>The result of this level is the number of balls used.</summary>
    protected override void Ended(bool won) => Book.Objectives++;
}
