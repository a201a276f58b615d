using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Shoot past a row of dummies. With every goal it grows by one and changes sides.</summary>
internal sealed class ShootingCareer4 : AimedShot
{
    public static readonly Needs Needs = new(Places: "start");

    private const float RowX = 85;
    private const float RowZ = 6; // to one side or the other
    private const float Power = 0.7f;
    /// <summary>Size of the dummies. A shot by button would fly over normal ones.</summary>
    private const float Giant = 1.5f;
    private const int FirstDummies = 2;

    private DummyRow row = null!;

    protected override void Build()
    {
        base.Build();
        row = new DummyRow(this, new Vector3(RowX, 0, 0), Giant);
        row.Place.Yaw = 90;
        Ball.Movement.SetShotHeightLerpValues(4, 6.5f);
        Ball.Movement._shotAnglePowerMod = 0.8f;
    }

    private float Side => Game.ActualObjectives % 2 == 0 ? 1 : -1;

    protected override void Place(bool first)
    {
        StandAt(Me.Position, RightGoal);
        row.SetPanaci(FirstDummies + Game.ActualObjectives);
        row.Place.Position = new Vector3(RowX, 0, RowZ * Side);
        Game.GameControls.SetShootMaxPower(Game.IsSwipe ? 1 : Power);
    }

    protected override void Begin()
    {
        if (IsTaught) ShowHand(HandState.Swipe, Me.Position, RightGoal with { Z = -RowZ * Side });
    }

    public override void Next() => HideHand();

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Ball.Object) Fail(zone, Why.InTheWay);
    }
}
