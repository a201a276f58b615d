using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>The user's player stands with the ball in front of the right goal, turns to aim, and has one shot.</summary>
internal abstract class AimedShot : LevelFrame
{
    private const float LineShare = 0.97f; // the aiming line covers this much of the way to the goal, past walls that stand before it
    private const float CameraBack = 15; // units behind the ball
    private const float CameraAside = 1.5f;

    private AimLine line = null!;
    private bool hasShot;

    protected override void Build() => line = AimLine.On(this, Game);

    /// <summary>The first spot is closer to the middle. Then he shoots from the near side, and after that from the far side.</summary>
    protected Vector3 DrawSpot() => Game.ActualObjectives switch
    {
        2 => new Vector3(65, 0, Random.Range(15f, 25)),
        1 => new Vector3(67.5f, 0, Random.Range(-15f, -5)),
        var k => new Vector3(70 - 2.5f * k, 0, Random.Range(-5f, 5)),
    };

    protected void StandAt(Vector3 spot, Vector3 facing)
    {
        hasShot = false;
        Game.SetMode(PratciseGameMode.Normal); // a finger may have turned the last attempt into a free kick
        Game.CanShoot = true;
        Game.GameControls.SetupControls(Layout.Can);
        Me.SetPosition(spot, useDefaultY: true);
        Me.Controller.LookAt(facing);
        Me.Controller.LockMovement(true);
        line.Length = LineShare * Vector3.Distance(spot, RightGoal);
        FilmFromBehind(Game, spot, RightGoal);
        if (Layout.Lens > 0) Game.Camera.FieldOfView = Layout.Lens;
    }

    /// <summary>Films over his shoulder, so that the user sees the goal as he does.</summary>
    /// <param name="aside">How far to his right the camera stands.</param>
    internal static void FilmFromBehind(PratciseGame game, Vector3 from, Vector3 at, float aside = CameraAside)
    {
        float yaw = Mathx.YawOf(at - from);
        Vector3 place = from - Mathx.Direction(yaw) * CameraBack + Mathx.Direction(yaw + 90) * aside;
        game.CameraFollow.SwitchCameraMode(Core.CameraModeFreeKick);
        game.CameraFollow.SetPositionAndRotation(place, Mathx.YawOf(at - place));
    }

    protected override Vector3 WonAt => Ball.Position;

    protected override void Tick(float dt)
    {
        if (!Ball.HasOwner) hasShot = true;
        if (hasShot && Ball.WhyNoGoal() is { } why) Fail(why);
    }

    protected override void BallLeft(BallExit exit) => WinByGoal(exit);
}
