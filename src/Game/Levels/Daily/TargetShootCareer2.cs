using System.Numerics;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>One disc drifts about in the goal. One ball, and everything beside it is a miss.</summary>
internal sealed class TargetShootCareer2 : KickRun
{
    public static readonly Needs Needs = new(Places: "start", Zones: "target", Numbers: "speed");

    private static readonly Vector2 Lowest = new(-8.3f, 2), Highest = new(8.3f, 5);

    private PratciseCheckpoint target = null!;
    private Sparkles sparkles = null!;
    private Vector3 drift;

    protected override void Build()
    {
        target = Zone("target");
        Toys.Put(target.Object, "target", new Vector3(0, target.Height / 2, 0), 270, solid: false);
        sparkles = new Sparkles(Object);
        base.Build();
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        Vector3 from = Draw(), to = Draw();
        Middle = from;
        drift = (to - from).Normalized();

        Vector3 Draw() => new(target.Position.X, Random.Range(3f, 4), Random.Range(-7.4f, 7.4f));
    }

    private Vector3 Middle
    {
        get => target.Position + new Vector3(0, target.Height / 2, 0);
        set => target.Position = value - new Vector3(0, target.Height / 2, 0);
    }

    protected override void Tick(float dt)
    {
        Vector3 at = Middle += drift * (Number("speed") * dt);
        if (at.Y <= Lowest.Y) drift.Y = MathF.Abs(drift.Y);
        else if (at.Y >= Highest.Y) drift.Y = -MathF.Abs(drift.Y);
        if (at.Z <= Lowest.X) drift.Z = MathF.Abs(drift.Z);
        else if (at.Z >= Highest.X) drift.Z = -MathF.Abs(drift.Z);
        base.Tick(dt);
    }

    protected override void Fly()
    {
        if (!Ball.IsMoving) Fail();
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Ball.Object || !Kick.HasLeft) return;
        if (zone != target)
        {
            Fail(zone);
            return;
        }
        sparkles.Burst(Middle, 3, 90);
        Success();
    }
}
