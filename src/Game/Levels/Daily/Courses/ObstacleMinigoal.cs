/*
 * Sets up one shot at a small goal: a ball spot at the start, a keeper dummy, the goal mouth and a
 * closed gate across the course behind them. The section only holds the props and their state;
 * CrossRaceCareer places the ball, watches it and decides between goal and miss. It then calls
 * ObstacleState to open the gate, or UpdateObstacle when the dummy stops a dribbling player.
 */
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>A ball lies ready, and a small goal waits behind a dummy. Whether the shot scores or misses, the way on opens.</summary>
internal sealed class ObstacleMinigoal : Obstacle
{
    public const string Mouth = "mini goal";
    private const float GoalAt = 20; // units from the beginning of the section
    private const float GateAt = 24;
    private const float KeeperAt = 16.5f;
    private const float Knock = 50; // how hard the keeper is pushed over

    private readonly Gate gate;
    private readonly Dummy keeper;
    private readonly PratciseCheckpoint mouth;
    private readonly SceneObject light;

    public ObstacleMinigoal(DailyChallengePratcise level, Vector3 at) : base(level, at)
    {
        gate = Gate.Put(level, Half * 2, CourseRun.Foul, isClosed: true);
        keeper = new Dummy(level, "dummy-red", Across(KeeperAt, 0), CourseRun.Foul);
        Toys.Put(level.Object, "mini-goal", Across(GoalAt, 0), 270);
        mouth = level.Object.AddChild(Mouth, Across(GoalAt + 1.1f, 0)).Add(new PratciseCheckpoint
        {
            Parent = level, Name = Mouth, Size = new Vector2(1.4f, 5.6f), Height = 2.8f, Unseen = true,
        });
        light = level.Object.AddChild("light on the ball", at);
        GroundMarks.Halo(light, default, 9, GroundPictures.Sun, lies: true);
        GroundMarks.Line(light, new Vector3(4, 0, 0), new Vector3(KeeperAt - 3, 0, 0), GroundPictures.Aqua, 0.4f);
    }

    public Vector3 BallPosition => At;
    public Vector3 MouthPosition => mouth.Position;
    public Vector3 GatePosition => Across(GateAt, 0);
    public override IEnumerable<Vector3> Waypoints => [Across(KeeperAt - 4, Half * 0.6f), Across(GateAt + 2, Half * 0.6f)];
    public override int MaxScore => 100;
    /// <summary>
    /// Course.Owner relies on this to find the section from a touched zone, so a new zone has to be
    /// added here as well.
    /// </summary>
    public override bool Owns(PratciseCheckpoint zone) => gate.Owns(zone) || zone == keeper.Zone || zone == mouth;

    public override void ResetAll()
    {
        // Spans the full 30 units of the course, so there is no way round while it is closed.
        gate.Stand(At.X + GateAt, At.Z - Half, At.Z + Half);
        keeper.Stand(Across(KeeperAt, Draw(2)), 270);
        // A ball in the mouth scores only while this code is Bonus, so it has to be set again for
        // each attempt.
        mouth.IntData = CourseRun.Bonus;
        light.SetActive(true);
    }

    public override void PanakHit(PratciseCheckpoint zone, Vector3 from) => keeper.Knock(from, Knock);

    /// <summary>
    /// The result is the same for a goal and a miss; fail is not read.
    /// </summary>
    public override void ObstacleState(bool fail)
    {
        gate.GateDown();
        light.SetActive(false);
    }

    public override void UpdateObstacle()
    {
        // The mouth is spent first, because the chance to score is gone once the dummy has the
        // ball.
        mouth.Spend();
        ObstacleState(fail: true);
    }
}
