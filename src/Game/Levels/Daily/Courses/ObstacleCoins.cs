using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>Scattered coins, all shown at once.</summary>
internal sealed class ObstacleCoins(DailyChallengePratcise level, Vector3 at) : CoinSection(level, at, Count)
{
    private const int Count = 3;
    private const int Tries = 30; // to find a good place
    private const float Long = 10; // coins lie in an area of this length
    private const float Edge = 10; // and up to this far to either side
    private const float Apart = 5; // from each other

    private readonly Coin[] coins = [.. Enumerable.Range(0, Count).Select(_ => Coin.Put(level, at))];

    public override IEnumerable<Vector3> Waypoints => coins.Select(c => c.Object.Position).OrderBy(p => p.X).Append(Across(Deep + 3, 0));
    protected override bool IsCoin(PratciseCheckpoint zone) => Array.Exists(coins, c => c.Zone == zone);

    public override void ResetAll()
    {
        base.ResetAll();
        for (int i = 0; i < coins.Length; i++)
        {
            Vector3 spot = default;
            for (int k = 0; k < Tries; k++)
            {
                spot = Across(Random.Range(0, Long), Draw(Edge));
                if (coins.Take(i).All(c => Vector3.Distance(c.Object.Position, spot) >= Apart)) break;
            }
            coins[i].Zone.IntData = CourseRun.Bonus;
            coins[i].InitCoin(spot);
            coins[i].BlockCoin = false;
        }
    }
}
