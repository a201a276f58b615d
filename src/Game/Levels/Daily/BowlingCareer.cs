/*
 * Puts one target on each "pattern" place, then shifts them all together at each reset, and takes
 * the reference distance from the targets' homes.
 */
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>A triangle of skittles or cones that stands somewhere else in every run.</summary>
internal class BowlingCareer : KnockDown
{
    public static readonly Needs Needs = new(Places: "start pattern", Numbers: "far aside points");

    protected override KickView View => new() { Height = 12, Ahead = 5 };
    protected override float Patience => 5;
    protected virtual string Kind => "pin";

    protected override int NextPoints() => (int)Number("points");

    protected override void Build()
    {
        Targets = [.. Spots("pattern").Select(p => Target.Put(this, Kind, p.At, p.Yaw))];
        base.Build();
    }

    protected override void ResetTargets()
    {
        LevelPlace[] pattern = Spots("pattern");
        float yaw = Spot(UserPlaces).Yaw;
        // One shift is drawn for all targets, so the triangle keeps its shape. With far 10 and
        // aside 3, it moves 0 to 10 units along the start's heading and up to 3 to either side.
        Vector3 shift = Mathx.Direction(yaw) * Random.Range(0, Number("far"))
            + Mathx.Direction(yaw + 90) * Random.Range(-Number("aside"), Number("aside"));
        for (int i = 0; i < Targets.Length; i++) Targets[i].SetDefaultPos(pattern[i].At + shift, pattern[i].Yaw);
    }

    public override bool HasLocalRefDistance(Vector3 ballPos, out float refDistance)
    {
        // The distance stays squared: if the farthest home is 20 units away, this gives 400.
        refDistance = Targets.Max(t => (ballPos - t.Home.Flat()).LengthSquared());
        return true;
    }
}
