using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Guards walk to and fro across the way, each in his own lane. They start somewhere else in every attempt.</summary>
internal sealed class MovementCareer3 : RunToFinish
{
    public static readonly Needs Needs = new(Places: "start rivals:2", Zones: "finish dangers:2");

    private const int Starts = 5; // guards start up to this many steps to either side of the middle
    private const int Apart = 2; // and more than this many steps from where the one before started
    private const float StartStep = 2.5f; // units
    private const float Turn = 20.5f; // distance from the middle where they turn round
    private const float FirstPace = 0.6f; // share of their speed at first; they get faster with each success
    private const float Faster = 0.15f;

    private Guard[] guards = [];

    protected override string Caught(PratciseCheckpoint red) => Why.Guard;

    protected override void Build() => guards = Guard.Each(Rivals, Zones("dangers"));

    protected override void Place(bool first)
    {
        int before = -10, turnsSoon = Random.Range(0, 2); // every second guard
        for (int i = 0; i < guards.Length; i++)
        {
            int start;
            do start = Random.Range(-Starts, Starts + 1); while (Math.Abs(start - before) <= Apart);
            before = start;
            var end = new Vector3(Spots(RivalPlaces)[i].At.X, 0, i % 2 == 0 ? Turn : -Turn);
            guards[i].Pace = MathF.Min(1, FirstPace + Faster * Game.ActualObjectives);
            guards[i].Patrol(end with { Z = start * StartStep }, end with { Z = -end.Z }, end, turnsSoon: i % 2 == turnsSoon);
        }
    }

    protected override void Tick(float dt)
    {
        foreach (Guard guard in guards) guard.Walk();
    }
}
