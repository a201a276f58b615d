using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Streams of runners cross the player's way like traffic. Some runs are mirrored.</summary>
internal sealed class Invaders : RunToFinish
{
    public static readonly Needs Needs = new(Places: "start rivals:4 from to", Zones: "finish dangers:4");

    private const float Spread = 5; // units by which runners stray from the middle of their road
    private const float ShortestPause = 2; // seconds between two runners
    private const float LongestPause = 3;
    /// <summary>Roughly how far one of them runs in a second.</summary>
    private const float Pace = 11;

    private Runners runners = null!;
    private Vector3[] from = [], to = [];
    private float[] untilNext = [];

    protected override void Build()
    {
        runners = new Runners(Guard.Each(Rivals, Zones("dangers")));
        float side = Random.Range(0, 2) == 1 ? -1 : 1;
        (from, to) = (Ends("from"), Ends("to"));
        untilNext = [.. from.Select(_ => Random.Range(0f, 1))];

        Vector3[] Ends(string name) => [.. Spots(name).Select(place => place.At * new Vector3(1, 1, side))];
    }

    /// <summary>
    /// The roads are busy from the start. Empty ones would be no challenge, and the first picture would not show what the level is about.
    /// </summary>
    protected override void Place(bool first)
    {
        runners.Clear();
        for (int i = 0; i < from.Length; i++)
        {
            Vector3 way = to[i] - from[i];
            for (float gone = Random.Range(0f, LongestPause) * Pace; gone < way.Length(); gone += Random.Range(ShortestPause, LongestPause) * Pace)
                runners.Send(Stray(from[i] + way.Normalized() * gone), Stray(to[i]));
        }
    }

    protected override void Tick(float dt)
    {
        for (int i = 0; i < from.Length; i++)
        {
            untilNext[i] -= dt;
            if (untilNext[i] > 0) continue;
            untilNext[i] = Random.Range(ShortestPause, LongestPause);
            runners.Send(Stray(from[i]), Stray(to[i]));
        }
        runners.Run();
    }

    private Vector3 Stray(Vector3 point) => point + new Vector3(Random.Range(-Spread, Spread), 0, 0);
}
