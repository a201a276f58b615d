/*
 * Puts one turning foul beam in the middle of the way; ResetAll draws its starting angle and
 * UpdateAll keeps it turning.
 */
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>A beam that turns in the middle of the way.</summary>
internal sealed class ObstacleRotator(DailyChallengePratcise level, Vector3 at) : Obstacle(level, at)
{
    private const float Beside = 10.5f;

    private readonly Turner beam = Turner.Beam(level, at, CourseRun.Foul);

    /// <summary>
    /// The opponent passes the beam at z 10.5, to one side of its centre, whatever its angle.
    /// </summary>
    public override IEnumerable<Vector3> Waypoints => [Across(-8, Beside), Across(8, Beside)];
    public override bool Owns(PratciseCheckpoint zone) => zone == beam.Zone;

    public override void ResetAll()
    {
        // Starts anywhere from -90 to 90 degrees, so the timing differs between attempts.
        beam.Yaw = Draw(90);
        beam.Zone.IntData = CourseRun.Foul;
    }

    public override void UpdateAll(float dt, Vector3 runner) => beam.Turn(dt);
}
