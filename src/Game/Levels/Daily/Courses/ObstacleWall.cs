using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>Barriers with one opening, which is somewhere else each time.</summary>
internal sealed class ObstacleWall : Obstacle
{
    private const float HalfOpening = 4;
    private const float Nearest = 2; // the opening is between these two distances from the middle
    private const float Farthest = 4;

    private readonly Gate top, bottom;
    private float opening;

    /// <summary>The first opening is straight ahead, to show what it is.</summary>
    public bool OpensInTheMiddle { get; set; }

    public ObstacleWall(DailyChallengePratcise level, Vector3 at) : base(level, at) =>
        (top, bottom) = (Gate.Put(level, Half, CourseRun.Foul), Gate.Put(level, Half, CourseRun.Foul));

    public override IEnumerable<Vector3> Waypoints => [Across(-3, opening), Across(3, opening)];
    public override bool Owns(PratciseCheckpoint zone) => top.Owns(zone) || bottom.Owns(zone);

    public override void ResetAll()
    {
        opening = OpensInTheMiddle ? 0 : Random.Range(Nearest, Farthest) * (Random.Range(0, 2) == 0 ? 1 : -1);
        top.Stand(At.X, At.Z + opening + HalfOpening, At.Z + Half);
        bottom.Stand(At.X, At.Z - Half, At.Z + opening - HalfOpening);
    }

    public override void PanakHit(PratciseCheckpoint zone, Vector3 from) => (top.Owns(zone) ? top : bottom).GateDown();
}
