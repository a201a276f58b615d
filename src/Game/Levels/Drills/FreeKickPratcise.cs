using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>A free kick from somewhere near the same spot, with or without a wall of dummies.</summary>
internal sealed class FreeKickPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start", Numbers: "spread wall elevation");

    private const float WallAway = 17;
    /// <summary>Degrees of the arrow. Any of these can score, and the ring stays green for longer than it takes to let go.</summary>
    private const float LeastLift = 17, MostLift = 22;

    /// <summary>Heights that go over the wall and under the bar.</summary>
    private static readonly (float Low, float High) SwipeHeights = (6, 10);
    private const float SwipePower = 0.75f;
    private const float SwipeReach = 0.8f; // how far swipes fly, compared with other free kicks
    private const float WallAside = 4;

    /// <summary>
    /// Degrees beside the goal, to one side or the other, at which the arrow starts. A user who just holds and lets go hasn't aimed.
    /// </summary>
    private const float LeastAside = 19, MostAside = 27;

    private StagedKick kick = null!;
    private DummyRow? wall;

    protected override void Build()
    {
        kick = new StagedKick(Game);
        Game.PenaltyArrow.SetConstraintsY(LeastLift, MostLift);
        if (Number("wall") < 1) return;
        wall = new DummyRow(this, default);
        wall.SetPanaci((int)Number("wall"));
    }

    protected override void Place(bool first)
    {
        float spread = Number("spread");
        Vector3 spot = Spot(UserPlaces).At + new Vector3(Random.Range(-spread, spread), 0, Random.Range(-spread, spread));
        Vector3 way = RightGoal - spot;
        kick.Stage(Me, spot, Mathx.YawOf(way), Number("elevation"));
        Game.SetShootingArrow(Random.Range(LeastAside, MostAside) * (Random.Value < 0.5f ? -1 : 1), Number("elevation"));
        if (Game.IsSwipe)
        {
            Ball.Movement.SetShotHeightLerpValues(SwipeHeights.Low, SwipeHeights.High);
            Ball.Movement._shotAnglePowerMod = SwipeReach;
        }
        Game.GameControls.SetShootMaxPower(Game.IsSwipe ? SwipePower : 1);
        if (wall == null) return;
        wall.Place.Position = spot + way.Normalized() * WallAway;
        // With touch, the user shoots round the wall.
        if (Game.IsSwipe) wall.Place.Position += new Vector3(0, 0, WallAside * (Game.ActualAttempts % 2 == 0 ? 1 : -1));
        wall.Place.Yaw = Mathx.YawOf(way);
    }

    public override void Next()
    {
        if (kick.Kicked()) kick.OpenPlay(follow: false);
    }

    protected override void Tick(float dt)
    {
        if (kick.WhyNoGoal is { } why) Fail(why);
    }

    protected override void BallLeft(BallExit exit) => WinByGoal(exit);
}
