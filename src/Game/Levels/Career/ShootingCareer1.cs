using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Score within three seconds, each time from another spot. Boxes in the net show how hard the shot was.</summary>
internal sealed class ShootingCareer1 : AimedShot
{
    public static readonly Needs Needs = new(Places: "start");

    private const float Patience = 3; // seconds after the kick
    private const float SwipePower = 0.8f;
    private const float Burst = 90; // push that makes the boxes burst apart after a goal
    private const float BurstReach = 10; // units from the ball

    private Target[] boxes = [];
    private float free;

    protected override void Build()
    {
        base.Build();
        boxes = [.. Spots("boxes").Select(b => Target.Put(this, "box", b.At, b.Yaw))];
    }

    protected override void Place(bool first)
    {
        free = 0;
        foreach (Target box in boxes) box.SetDefaultPos(box.Home, 0);
        StandAt(DrawSpot(), RightGoal);
        Game.GameControls.SetShootMaxPower(Game.IsSwipe ? SwipePower : Game.ActualObjectives switch { 2 => 0.7f, 1 => 0.8f, _ => 0.9f });
    }

    protected override void Begin()
    {
        if (IsTaught) ShowHand(HandState.Swipe, Me.Position, RightGoal);
    }

    public override void Next() => HideHand();

    /// <summary>The ball alone would hardly move the boxes, so a goal makes them burst apart.</summary>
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
        if (!Ball.HasOwner && (free += dt) > Patience) Fail(Why.Blocked);
    }
}
