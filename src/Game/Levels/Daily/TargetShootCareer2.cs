/*
 * Gives the user one ball for a disc that moves about in the goal. Place draws two new points for
 * the drifter and Tick moves it on. The attempt ends in Entered if the ball touches a zone, in
 * BallLeft if it goes out, or in Fly if it is spent before that.
 */
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>One disc drifts about in the goal. There is one ball, and anything but the disc is a miss.</summary>
internal sealed class TargetShootCareer2 : KickRun
{
    public static readonly Needs Needs = new(Places: "start", Zones: "target", Numbers: "speed");

    private static readonly Vector2 Lowest = new(2, -8.3f), Highest = new(5, 8.3f);

    private PratciseCheckpoint target = null!;
    private Sparkles sparkles = null!;
    private Drifter drifter = null!;

    protected override void Build()
    {
        target = Zone("target");
        Toys.Put(target.Object, "target", new Vector3(0, target.Height / 2, 0), 270, solid: false);
        drifter = new Drifter(target, Lowest, Highest);
        sparkles = new Sparkles(Object);
        base.Build();
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        // Both points keep the disc's X, so only height and side change and it stays in its plane.
        drifter.TargetSetup(Draw(), Draw());

        Vector3 Draw() => new(target.Position.X, Random.Range(3f, 4), Random.Range(-7.4f, 7.4f));
    }

    protected override void Tick(float dt)
    {
        // Speed times frame time is the way for this frame: 4 units a second make 0.08 in 0.02
        // seconds.
        drifter.TargetMovement(Number("speed") * dt);
        base.Tick(dt);
    }

    protected override void Fly()
    {
        if (Ball.IsSpent()) Fail(Why.Target);
    }

    /// <summary>
    /// Even a goal fails here, only with a different reason.
    /// </summary>
    protected override void BallLeft(BallExit exit) => Fail(exit == BallExit.Goal ? Why.Target : Why.Wide);

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Ball.Object || !Kick.HasLeft) return;
        if (zone != target)
        {
            Fail(zone, Why.Target);
            return;
        }
        sparkles.Burst(drifter.Middle, 3, 90);
        Success();
    }
}
