/*
 * Adds four foul cones to the inherited coin trail. CoinSection counts the coins and calls
 * ObstacleState after the last one, which opens the barriers and hides the cones; ResetAll stands
 * them up again for the next attempt.
 */
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>A trail of coins leads round the cones. When the last coin is taken, the cones disappear, too.</summary>
internal sealed class ObstacleAroundCones(DailyChallengePratcise level, Vector3 at)
    : CoinTrail(level, at, [new(0, 0, 6), new(5, 0, 0), new(10, 0, -6)])
{
    private const float Knock = 14;

    private readonly Dummy[] cones = [.. Enumerable.Range(0, 4).Select(_ => new Dummy(level, "cone", at, CourseRun.Foul, reach: 1.9f))];

    public override bool Owns(PratciseCheckpoint zone) => base.Owns(zone) || Array.Exists(cones, c => c.Zone == zone);

    public override void ResetAll()
    {
        base.ResetAll();
        // The integer i / 2 picks the pair: cones 0 and 1 stand at x 2.5, z 4.5 and 1.5, cones 2
        // and 3 at x 7.5, z -1.5 and -4.5. The line through the three coins passes midway through
        // both pairs, at z 3 and -3.
        for (int i = 0; i < cones.Length; i++) cones[i].Stand(Across(2.5f + i / 2 * 5, i % 2 == 0 ? 4.5f - i / 2 * 6 : 1.5f - i / 2 * 6), 0);
    }

    public override void PanakHit(PratciseCheckpoint zone, Vector3 from) => Array.Find(cones, c => c.Zone == zone)?.Knock(from, Knock);

    public override void ObstacleState(bool fail)
    {
        base.ObstacleState(fail);
        foreach (Dummy cone in cones) cone.Hide();
    }
}
