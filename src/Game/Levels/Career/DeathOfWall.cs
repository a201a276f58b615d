using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>A wall follows the runner as fast as he runs with the ball. Guards on the way cost him time that he doesn't have.</summary>
internal sealed class DeathOfWall : RunToFinish
{
    public static readonly Needs Needs = new(Places: "start rivals ends", Zones: "finish wall dangers");

    private const float Speed = 10;

    private RedWall wall = null!;
    private Guard[] guards = [];

    protected override void Build()
    {
        wall = new RedWall(Zone("wall"), Speed);
        guards = Guard.Each(Rivals, Zones("dangers"));
    }

    protected override void Place(bool first)
    {
        LevelPlace[] from = Spots(RivalPlaces), to = Spots("ends");
        for (int i = 0; i < guards.Length; i++)
        {
            bool changesEnds = Game.ActualObjectives > 0 && Random.Value < 0.5f; // the way that was free last time may be blocked now
            guards[i].Patrol((changesEnds ? to : from)[i].At, from[i].At, to[i].At);
        }
    }

    protected override string Caught(PratciseCheckpoint red) => red == Zone("wall") ? Why.Wall : base.Caught(red);

    protected override void Tick(float dt)
    {
        foreach (Guard guard in guards) guard.Walk();
        wall.Advance(dt);
    }
}
