using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>Free kicks against a plastic goalkeeper who slides to and fro.</summary>
internal sealed class FreeKickMovingGK : WalledKick
{
    private const float Edge = 9.5f; // the keeper slides this far to either side
    private const float StartWithin = 6; // and starts this close to the middle
    private const float Speed = 10;
    private const float BeforeLine = 1.6f; // units from the goal line

    private Slider keeper = null!;

    protected override void Build()
    {
        base.Build();
        SceneObject man = Toys.Put(Object, "dummy-red", new Vector3(PitchMeasures.HalfLength - BeforeLine, 0, 0), 270);
        man.Get<RigidBody>()!.IsKinematic = true;
        keeper = new Slider(man) { From = -Edge, To = Edge, Speed = Speed };
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        keeper.Thing.LocalPosition = keeper.Thing.LocalPosition with { Z = Random.Range(-StartWithin, StartWithin) };
        keeper.Up = Random.Range(0, 2) != 0;
    }

    protected override void Tick(float dt)
    {
        keeper.Move(dt);
        base.Tick(dt);
    }

    protected override void Fly()
    {
        if (Kick.WhyNoGoal is { } why) Fail(Ball.Obstacle == keeper.Thing ? Why.Saved : why);
    }
}
