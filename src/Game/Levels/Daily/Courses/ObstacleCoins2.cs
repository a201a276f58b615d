/*
 * Gives the coin trail four fixed spots and shuffles their order before each attempt.
 */
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily.Courses;

/// <summary>Coins on fixed spots, in a different order each time.</summary>
internal sealed class ObstacleCoins2(DailyChallengePratcise level, Vector3 at)
    : CoinTrail(level, at, [new(1, 0, -9), new(2, 0, 8), new(9, 0, -6), new(10, 0, 6)])
{
    protected override void Shuffle(int[] order)
    {
        for (int i = order.Length - 1; i > 0; i--)
        {
            // The upper bound is exclusive, so k runs from 0 to i and a spot may also keep its
            // place.
            int k = Random.Range(0, i + 1);
            (order[i], order[k]) = (order[k], order[i]);
        }
    }
}
