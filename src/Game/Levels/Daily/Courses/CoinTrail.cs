using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>One coin at a time. A player close to it sees the ghost of the next one.</summary>
internal abstract class CoinTrail : CoinSection
{
    private const float Sees = 7; // this close to the present coin, the next one begins to show
    private const float SeesWell = 2; // this close it shows fully

    private readonly Vector3[] spots;
    private readonly int[] order;
    private readonly Coin coin, ghost;
    /// <summary>Points to the next coin if the runner has passed it.</summary>
    private readonly GroundArrow back;

    protected CoinTrail(DailyChallengePratcise level, Vector3 at, Vector3[] spots) : base(level, at, spots.Length)
    {
        this.spots = spots;
        order = [.. Enumerable.Range(0, spots.Length)];
        (coin, ghost) = (Coin.Put(level, at), Coin.Put(level, at, ghost: true));
        ghost.BlockCoin = false;
        back = level.Object.AddChild("way to the coin").Add(new GroundArrow { Count = 2 });
    }

    /// <summary>Puts the spots into the order of this attempt.</summary>
    protected virtual void Shuffle(int[] order) { }

    public override IEnumerable<Vector3> Waypoints => order.Select(i => Across(spots[i].X, spots[i].Z)).Append(Across(Deep + 3, 0));
    protected override bool IsCoin(PratciseCheckpoint zone) => zone == coin.Zone;

    public override void ResetAll()
    {
        base.ResetAll();
        Shuffle(order);
        SetCoin();
    }

    protected override void SetCoin()
    {
        coin.Zone.IntData = CourseRun.Bonus;
        coin.InitCoin(Across(spots[order[Taken]].X, spots[order[Taken]].Z));
        coin.BlockCoin = false;
        bool more = Taken + 1 < Total;
        if (more) ghost.InitCoin(Across(spots[order[Taken + 1]].X, spots[order[Taken + 1]].Z));
        ghost.Object.SetActive(more);
    }

    public override void UpdateAll(float dt, Vector3 runner)
    {
        base.UpdateAll(dt, runner);
        bool isHere = runner.X > At.X && Taken < Total;
        back.Object.SetActive(isHere);
        if (isHere) back.LeadOutside(runner, coin.Object.Position);
        ghost.Fade(1 - Mathx.InverseLerp(SeesWell, Sees, Vector3.Distance(runner.Flat(), coin.Object.Position)));
    }

    public override void ObstacleState(bool fail)
    {
        ghost.Object.SetActive(false);
        base.ObstacleState(fail);
    }
}
