using Corvane.Dravolin.Levels.Daily.Courses;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>Run through the openings in the barriers and past patrolling defenders, with an opponent right behind.</summary>
internal sealed class ObstacleRunCareer : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start rivals walls", Zones: "danger finish");

    private const float HalfWidth = 24.5f; // of the course
    private const float HalfOpening = 6;
    private const float Nearest = 4; // openings are between these two distances from the middle
    private const float Farthest = 8;
    private const float Behind = 30; // the chaser starts this far behind the player
    private const float LongestWall = HalfWidth + Farthest - HalfOpening;
    // The guards.
    private const float Beat = 20; // they walk this far to either side of the middle
    private const float Step = 2.5f;
    private const int MostSteps = 5; // they start up to this many steps from the middle
    private const int Differs = 2; // and more than this many steps from where the one before started
    private const float Sill = 3; // depth of an opening's field

    private Guard[] guards = [];
    private (Gate Top, Gate Bottom)[] walls = [];
    /// <summary>In the order in which the player passes them.</summary>
    private PratciseCheckpoint[] openings = [];
    private GroundArrow arrow = null!;
    /// <summary>For the sign that points to the chaser: he comes from behind, outside the picture.</summary>
    private readonly Canvas canvas = new(-5);
    private readonly EdgeSign sign = new();

    private SoccerPlayer Chaser => Rivals[0];

    protected override string Instructions => Game.LongDescription is { Length: > 0 } text ? text : base.Instructions;

    protected override void Build()
    {
        guards = Guard.Each(Rivals[1..], Zones("danger"));
        walls = [.. Spots("walls").Select(_ => (Gate.Put(this, LongestWall, CourseRun.Foul), Gate.Put(this, LongestWall, CourseRun.Foul)))];
        openings = [.. walls.Select(_ => MakeZone(new() { Name = "opening", Size = new Vector2(Sill, 2 * HalfOpening - 1) }))];
        foreach (PratciseCheckpoint beat in Zones("danger"))
            GroundMarks.Track(Object, beat.Position with { Z = -Beat }, beat.Position with { Z = Beat });
        arrow = Object.AddChild("arrow").Add(new GroundArrow { Count = 2 });
        canvas.Children.Add(sign);
        World.Ui.Add(canvas, this);
    }

    protected override void Place(bool first)
    {
        LevelPlace[] places = Spots("walls");
        bool up = Game.ActualObjectives % 2 == 0;
        for (int i = 0; i < walls.Length; i++, up = !up)
        {
            float opening = Random.Range(Nearest, Farthest) * (up ? 1 : -1);
            walls[i].Top.Stand(places[i].At.X, opening + HalfOpening, HalfWidth);
            walls[i].Bottom.Stand(places[i].At.X, -HalfWidth, opening - HalfOpening);
            openings[i].Position = new Vector3(places[i].At.X, 0, opening);
            openings[i].Look = i == 0 ? ZoneState.Next : ZoneState.Later;
            openings[i].Unmark();
        }
        arrow.Lead(Me.Position, openings[0].Position);
        arrow.Show();
        int before = int.MaxValue;
        foreach ((Guard guard, PratciseCheckpoint zone) in guards.Zip(Zones("danger")))
        {
            int steps;
            do steps = Random.Range(-MostSteps, MostSteps + 1); while (before != int.MaxValue && Math.Abs(steps - before) <= Differs);
            before = steps;
            Vector3 at = zone.Position + new Vector3(0, 0, steps * Step), low = at with { Z = -Beat }, high = at with { Z = Beat };
            guard.Patrol(at, low, high);
        }
        Chaser.SetPosition(Me.Position - new Vector3(Behind, 0, 0), useDefaultY: true);
        Chaser.SetAngle(90);
    }

    protected override void Begin() => arrow.FadeOut();

    protected override void FollowPicture() =>
        sign.PointTo(World, Chaser, ZoneMark.Number(Chaser.PlayerNumber), ZoneMark.Danger, hasThumbs: Game.GameControls.IsOnScreen, hasHints: true);

    protected override void OnDestroyed() => World.Ui.Remove(canvas);

    protected override void Tick(float dt)
    {
        if (!Me.HasBall) // the chaser may have it now
        {
            Fail(Why.Lost);
            return;
        }
        Chaser.SetFocusTarget(Me, indicators: false);
        foreach (Guard guard in guards) guard.Walk();
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Me.Object) return;
        if (zone.Name == "finish") Success();
        else if (Array.IndexOf(openings, zone) is >= 0 and var i) Pass(i);
        else if (zone.Name == Gate.Name) RunInto(zone);
        else Fail(zone, zone.Name == "out" ? Why.Left : Why.Red);
    }

    private void RunInto(PratciseCheckpoint zone)
    {
        foreach ((Gate top, Gate bottom) in walls)
            if (top.Owns(zone)) top.GateDown();
            else if (bottom.Owns(zone)) bottom.GateDown();
        Fail(zone, Why.Barrier);
    }

    private void Pass(int opening)
    {
        openings[opening].GreenColors(audio: true);
        openings[opening].Mark();
        if (opening + 1 < openings.Length) openings[opening + 1].WhiteColors();
    }
}
