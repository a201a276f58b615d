using System.Numerics;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>
/// Into the goal within three seconds, each time from farther aside and with less power. Two walls leave a gap before it; after
/// the first goal it slides to and fro, ever faster. What is piled up in the net shows how hard the shot was.
/// </summary>
internal sealed class ShootingCareer1 : AimedShot
{
    public static readonly Needs Needs = new(Places: "start doors", Numbers: "gap speed");

    private const float Patience = 3, SwipePower = 0.8f, Burst = 90, BurstReach = 10, Wall = 10, DoorsTurn = 5;

    private Target[] boxes = [];
    private SceneObject doors = null!;
    private float free, way = 1;

    protected override void Build()
    {
        base.Build();
        boxes = [.. Spots("boxes").Select(b => Target.Put(this, "box", b.At, b.Yaw))];
        doors = Object.AddChild("doors", Spot("doors").At);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1]) Toys.Put(doors, "wall", new Vector3(0, 0, side * (Wall + Number("gap")) / 2), 180);
    }

    protected override void Place(bool first)
    {
        free = 0;
        foreach (Target box in boxes) box.Stand(box.Home, 0);
        // From the second goal on nobody scores without looking: the gap comes from one side.
        doors.Position = Spot("doors").At + new Vector3(0, 0, Game.ActualObjectives == 0 ? 0 : -way * DoorsTurn);
        StandAt(DrawSpot(), RightGoal);
        Game.GameControls.SetShootMaxPower(Game.IsSwipe ? SwipePower : Game.ActualObjectives switch { 2 => 0.7f, 1 => 0.8f, _ => 0.9f });
    }

    protected override void Begin()
    {
        if (IsTaught) ShowHand(HandState.Swipe, Me.Position, RightGoal);
    }

    public override void Next() => HideHand();

    /// <summary>The ball alone would hardly move them: a goal shall burst.</summary>
    protected override void Ended(bool won)
    {
        if (!won) return;
        foreach (Target box in boxes)
        {
            Vector3 way = box.Object.Position - Ball.Position;
            float near = Mathx.Clamp01(1 - way.Length() / BurstReach);
            box.Body.Push((way.Normalized() + Vector3.UnitY) * (Burst * near), box.Object.Position + Vector3.UnitY);
        }
    }

    protected override void Tick(float dt)
    {
        base.Tick(dt);
        SlideDoors(dt);
        if (!Ball.HasOwner && (free += dt) > Patience) Fail(Why.Blocked);
    }

    private void SlideDoors(float dt)
    {
        doors.Position += new Vector3(0, 0, way * Number("speed") * Game.ActualObjectives * dt);
        if (MathF.Abs(doors.Position.Z) > DoorsTurn) way = -MathF.Sign(doors.Position.Z);
    }
}
