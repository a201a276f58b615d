using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>
/// A dead ball with its kicker behind it and the camera behind both. One aims with arrow and gauge or by a swipe; when the ball
/// has left, the level goes on as open play or watches the flight from where it is.
/// </summary>
internal sealed class StagedKick
{
    /// <summary>From the ball: straight back, and to the left of the kick.</summary>
    private const float Back = 4.5f, Aside = 1.6f, CameraBack = 17, ArrowSize = 2;

    private readonly PratciseGame game;
    private bool awaitsKick, runsUp;

    public StagedKick(PratciseGame game)
    {
        this.game = game;
        game.World.Create("crossing").Add(new CrossingMark
        {
            Game = game, TellsWhen = true, Targets = () => game.Targets,
            IsAiming = () => awaitsKick && game is { AimsWithArrow: true, Mode: PratciseGameMode.FreeKick },
        });
    }

    /// <summary>The ball was kicked in this attempt.</summary>
    public bool HasLeft { get; private set; }

    /// <summary>It gets into the right goal no more: what to do about it.</summary>
    public string? WhyNoGoal => HasLeft && game.Ball.WhyNoGoal() is { } why
        ? game.Ball.MetObstacle ? Why.IntoTheWall : why == Why.Blocked && !game.Ball.HasOwner ? Why.Weak : why
        : null;

    /// <param name="yaw">Of the kick, as everywhere: 90 to the right goal.</param>
    /// <param name="elevation">At which the arrow begins.</param>
    public void Stage(SoccerPlayer kicker, Vector3 spot, float yaw, float elevation = 25)
    {
        (awaitsKick, runsUp, HasLeft) = (true, false, false);
        Vector3 ahead = Mathx.Direction(yaw), right = Mathx.Direction(yaw + 90);
        game.SetMode(PratciseGameMode.FreeKick);
        game.CanShoot = true;
        game.Screens.PowerBooster.SetMode(PowerBoosterMode.FreeKick);
        game.Screens.PowerBooster.ResetShotPower(); // the ring would still show the last kick
        game.GameControls.SetSwipeClampType(SwipeClampType.DownUp);
        game.GameControls.SetupControls(Can.Shoot | Can.SwipeSlide | Can.Trick | (game.AimsWithArrow ? Can.Turn : Can.None));
        game.SwitchControlledPlayer(kicker, ignoreTimer: true, force: true);

        game.PenaltyArrow.Setup(spot with { Y = PitchMeasures.BallRadius }, yaw - 90);
        game.PenaltyArrow.SetScale(ArrowSize);
        game.SetShootingArrow(0, elevation);
        game.ShootingArrowShow();
        game.CameraFollow.SwitchCameraMode(Core.CameraModeFreeKick);
        game.CameraFollow.SetPositionAndRotation(spot - ahead * CameraBack, yaw);

        game.Ball.Owner?.GiveBall(null);
        game.Ball.LieAt(spot with { Y = Core.BallZeroY });
        kicker.SetPosition(spot - ahead * Back - right * Aside, useDefaultY: true);
        kicker.SetAngle(yaw);
        kicker.Controller.EnableArrow(false);
    }

    /// <summary>From the penalty spot before the right goal, with a run-up.</summary>
    public void StagePenalty(SoccerPlayer kicker, float elevation = 25)
    {
        Stage(kicker, PenaltySpot, 90, elevation);
        runsUp = true;
        game.SetMode(PratciseGameMode.PenaltyAttacking);
        game.StandardSide = FieldSide.Right;
        game.Screens.PowerBooster.SetMode(PowerBoosterMode.Penalty);
        SceneObject stand = Stadium.Instance!.Side(FieldSide.Right).PlayerPenaltyPoint;
        kicker.SetPosition(stand.Position + new Vector3(0, 0, Aside), useDefaultY: true); // the ball must be seen
        kicker.SetAngle(stand.Yaw);
        kicker.GiveBall(game.Ball);
        game.Ball.LieAt(PenaltySpot);
    }

    public static Vector3 PenaltySpot => Stadium.Instance!.BallPenaltyPoint((int)FieldSide.Right);

    /// <summary>Call it from the level's Next: some kicks report twice, those with a run-up at its beginning.</summary>
    /// <returns>The ball has left just now.</returns>
    public bool Kicked()
    {
        if (!awaitsKick) return false;
        game.CanShoot = false;
        if (runsUp)
        {
            runsUp = false;
            return false;
        }
        awaitsKick = false;
        return HasLeft = true;
    }

    /// <summary>A ball that flies far is followed, and one may run after it; one at the goal is best seen from where it was kicked.</summary>
    /// <param name="view">The camera's mode from then on.</param>
    public void OpenPlay(bool follow = true, int view = Core.CameraModeDefault)
    {
        game.SetMode(PratciseGameMode.Normal, isWatched: !follow);
        game.GameControls.SetupControls(follow ? Can.Run : Can.None);
        if (!follow) return;
        game.CameraFollow.SwitchCameraMode(view);
        game.CameraFollow.ForceUpdate();
    }
}
