/*
 * Lays three rows of four foul cones, each row filling one half of the course and leaving the
 * other half free. ResetAll draws the side of the first row, and both the cones and the opponent's
 * waypoints follow from it through SideOf, so they agree only after a reset.
 */
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>Rows of cones whose gaps are on alternate sides.</summary>
internal sealed class ObstacleCones : Obstacle
{
    private const int Rows = 3;
    private const int InRow = 4;
    private const float Apart = 7; // units from row to row
    private const float Between = 3.6f; // from cone to cone
    private const float Knock = 14; // how hard a cone is pushed over

    private readonly Dummy[] cones;
    private float side = 1;

    public ObstacleCones(DailyChallengePratcise level, Vector3 at) : base(level, at)
    {
        cones = [.. Enumerable.Range(0, Rows * InRow).Select(_ => new Dummy(level, "cone", at, CourseRun.Foul, reach: 1.9f))];
        GroundMarks.Lane(level.Object, Across(0, -Half), Across(0, Half));
    }

    /// <summary>
    /// The minus sign leads to the free half: with side 1 the way goes through z -7.5, 7.5 and
    /// -7.5.
    /// </summary>
    public override IEnumerable<Vector3> Waypoints => Enumerable.Range(0, Rows).Select(row => Across(row * Apart, -SideOf(row) * Half / 2));
    public override bool Owns(PratciseCheckpoint zone) => Array.Exists(cones, c => c.Zone == zone);

    private float SideOf(int row) => row % 2 == 0 ? side : -side;

    public override void ResetAll()
    {
        side = Random.Range(0, 2) == 0 ? 1 : -1;
        for (int i = 0; i < cones.Length; i++)
        {
            int row = i / InRow;
            // Counts inwards from one unit inside the edge: with side 1, row 0 stands at z 14,
            // 10.4, 6.8 and 3.2, and row 1 at the same distances on the negative side.
            cones[i].Stand(Across(row * Apart, SideOf(row) * (Half - 1 - i % InRow * Between)), 0);
        }
    }

    public override void PanakHit(PratciseCheckpoint zone, Vector3 from) => Array.Find(cones, c => c.Zone == zone)?.Knock(from, Knock);
}
