using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>A free kick over or round a wall of dummies, each time from farther away.</summary>
internal sealed class KicksCareer1 : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start", Numbers: "wall");

    private const float Power = 0.75f;
    private const float WallAside = 4; // units that the wall stands to one side

    private StagedKick kick = null!;
    private DummyRow wall = null!;
    private float wallSide = 1;

    protected override void Build()
    {
        kick = new StagedKick(Game);
        wall = new DummyRow(this, default);
        wall.Place.Yaw = 90;
        Game.GameControls.SetShootMaxPower(Power);
        Ball.Movement.SetShotHeightLerpValues(6, 10);
    }

    protected override void Place(bool first)
    {
        int k = Math.Min(Game.ActualObjectives, 2);
        float back = 5 * (k + 1);
        Vector3 spot = Spot(UserPlaces).At + new Vector3(-back, 0, Random.Range(-back, back));
        Ball.Movement._shotAnglePowerMod = 0.8f + 0.0125f * k;
        kick.Stage(Me, spot, 90);
        Vector3 middle = (spot + RightGoal) / 2;
        if (Game.IsSwipe)
        {
            middle.Z += WallAside * wallSide;
            wallSide = -wallSide;
        }
        wall.SetPanaci((int)Number("wall") - (Game.IsSwipe ? 1 : 0));
        wall.Place.Position = middle;
    }

    protected override void Begin()
    {
        if (IsTaught) ShowHand(HandState.Swipe, Ball.Position, new Vector3(100, 1, 6 * wallSide));
    }

    public override void Next()
    {
        HideHand();
        if (kick.Kicked()) kick.OpenPlay(follow: false);
    }

    protected override Vector3 WonAt => Ball.Position;

    protected override void Tick(float dt)
    {
        if (kick.WhyNoGoal is { } why) Fail(why);
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Ball.Object) Game.Sound(SoundType.PratciseCheckpointFail);
    }

    protected override void BallLeft(BallExit exit) => WinByGoal(exit);
}
