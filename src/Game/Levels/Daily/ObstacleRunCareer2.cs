/*
 * A course run against a dummy that glides along a straight rail and fails the attempt when it
 * reaches the end. Build lays the course, coins and rail once; Place resets them for each attempt.
 * The dummy isn't moved step by step: its place is worked out from the share of the time that has
 * gone, so picture and time limit can't drift apart.
 */
using Corvane.Dravolin.Levels.Daily.Courses;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>Barriers, beams and cones, against a dummy that moves on rails beside the course. When it arrives, time is up.</summary>
internal sealed class ObstacleRunCareer2 : CourseRun, IHasCourse
{
    public static readonly Needs Needs = new(Places: "start", Zones: "finish");

    private const float UsualTime = 45; // seconds
    private const float RailZ = 17.5f;
    /// <summary>Where the dummy starts, so that the user sees it. A player who is fast enough overtakes it.</summary>
    private const float HeadStart = 14;

    private Coin[] coins = [];
    private SceneObject pacer = null!;
    private float used;
    private Vector3 from, to;

    public Course Course { get; private set; } = null!;
    protected override float Pace => 1;
    private float TimeAllowed => IsTimed ? Book.TimeLimit : UsualTime;

    protected override void Build()
    {
        base.Build();
        Course = Course.Lay(this, "", Zone("finish").Position);
        if (Course.Of<ObstacleWall>().FirstOrDefault() is { } first) first.OpensInTheMiddle = true;
        if (ChallengeType == LevelChallengeType.Score) coins = [.. Spots("bonus").Select(p => Coin.Put(this, p.At))];
        (from, to) = (new Vector3(Spot(UserPlaces).At.X + HeadStart, 0, RailZ), Zone("finish").Position with { Z = RailZ });
        pacer = Toys.Put(Object, "dummy-yellow", from, 90, solid: false);
        GroundMarks.Way(Object, from, to);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        used = 0;
        Course.ResetAll();
        LevelPlace[] places = Spots("bonus");
        // Outside score challenges coins is empty and the loop does nothing. Otherwise coin i
        // belongs to place i, since Build made the coins from the same list.
        for (int i = 0; i < coins.Length; i++)
        {
            coins[i].Zone.IntData = Bonus;
            coins[i].InitCoin(places[i].At);
            coins[i].BlockCoin = false;
        }
        ShowPacer();
    }

    /// <summary>
    /// 0 at the start, 1 when time is up. Untimed, 22.5 of the usual 45 seconds gives 0.5, which
    /// puts the dummy halfway along the rail.
    /// </summary>
    private float Gone => (IsTimed ? Book.Timer : used) / TimeAllowed;
    private void ShowPacer() => pacer.Position = Vector3.Lerp(from, to, Gone);

    protected override void Tick(float dt)
    {
        Course.UpdateAll(dt, Me.Position);
        used += dt;
        base.Tick(dt);
        // base.Tick may already have ended the attempt; then the dummy stays put and can't fail it
        // a second time.
        if (BlockAll) return;
        ShowPacer();
        if (Gone >= 1) Fail(Why.Time);
    }

    protected override void Touched(PratciseCheckpoint zone) => Course.Owner(zone)?.PanakHit(zone, Me.Position);
}
