using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>
/// A dead ball with its kicker behind it and the camera behind both. The user aims with arrow and gauge, or with a swipe. After the kick the level
/// goes on as open play, or watches the flight from here.
/// </summary>
internal sealed class StagedKick
{
    private const float Slant = 50; // degrees between run-up and kick, so that the kicker doesn't hide the ball
    private const float CameraBack = 17; // units behind the ball
    private const float ArrowSize = 2;

    private readonly PratciseGame game;
    private bool awaitsKick, runsUp;

    public StagedKick(PratciseGame game)
    {
        this.game = game;
        game.World.Create("crossing").Add(new CrossingMark
        {
            Game = game, TellsWhen = true, Targets = () => game.Targets, Hits = place => game.Data?.Hits(place) == true,
            IsAiming = () => awaitsKick && game is { AimsWithArrow: true, Mode: PratciseGameMode.FreeKick },
        });
    }

    /// <summary>The ball was kicked in this attempt.</summary>
    public bool HasLeft { get; private set; }

    /// <summary>Why the ball won't get into the right goal any more, or null.</summary>
    public string? WhyNoGoal => HasLeft && game.Ball.WhyNoGoal() is { } why
        ? game.Ball.MetObstacle ? Why.IntoTheWall : why == Why.Blocked && !game.Ball.HasOwner ? Why.Weak : why
        : null;

    /// <param name="yaw">Direction of the kick; 90 is towards the right goal.</param>
    /// <param name="elevation">The elevation at which the arrow starts.</param>
    public void Stage(SoccerPlayer kicker, Vector3 spot, float yaw, float elevation = 25)
    {
        (awaitsKick, runsUp, HasLeft) = (true, false, false);
        game.SetMode(PratciseGameMode.FreeKick);
        game.CanShoot = true;
        game.Screens.PowerBooster.SetMode(PowerBoosterMode.FreeKick);
        game.Screens.PowerBooster.ResetShotPower(); // otherwise the ring would still show the last kick
        game.GameControls.SetSwipeClampType(SwipeClampType.DownUp);
        game.GameControls.SetupControls(Can.Shoot | Can.SwipeSlide | Can.Trick | (game.AimsWithArrow ? Can.Turn : Can.None));
        game.SwitchControlledPlayer(kicker, ignoreTimer: true, force: true);

        game.PenaltyArrow.Setup(spot with { Y = PitchMeasures.BallRadius }, yaw - 90);
        game.PenaltyArrow.SetScale(ArrowSize);
        game.SetShootingArrow(0, elevation);
        game.ShootingArrowShow();
        game.CameraFollow.SwitchCameraMode(Core.CameraModeFreeKick);
        game.CameraFollow.SetPositionAndRotation(spot - Mathx.Direction(yaw) * CameraBack, yaw);

        game.Ball.Owner?.GiveBall(null);
        game.Ball.LieAt(spot with { Y = Core.BallZeroY });
        kicker.SetPosition(spot - Mathx.Direction(yaw + Slant) * PitchMeasures.RunUp, useDefaultY: true);
        kicker.SetAngle(yaw + Slant);
        kicker.Controller.EnableArrow(false);
    }

    /// <summary>Like <see cref="Stage"/>, but from the penalty spot in front of the right goal, with a run-up.</summary>
    public void StagePenalty(SoccerPlayer kicker, float elevation = 25)
    {
        Stage(kicker, PenaltySpot, 90, elevation);
        runsUp = true;
        game.SetMode(PratciseGameMode.PenaltyAttacking);
        game.StandardSide = FieldSide.Right;
        game.Screens.PowerBooster.SetMode(PowerBoosterMode.Penalty);
        SceneObject stand = Stadium.Instance!.Side(FieldSide.Right).PlayerPenaltyPoint;
        kicker.SetPosition(stand.Position, useDefaultY: true);
        kicker.SetAngle(stand.Yaw);
        kicker.GiveBall(game.Ball);
        game.Ball.LieAt(PenaltySpot);
    }

    public static Vector3 PenaltySpot => Stadium.Instance!.BallPenaltyPoint((int)FieldSide.Right);

    /// <summary>Call this from the level's Next. Kicks with a run-up report twice, first when the run-up begins.</summary>
    /// <returns>Whether the ball has left just now.</returns>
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
        game.HideShootingArrow();
        return HasLeft = true;
    }

    /// <summary>The camera follows a long ball, and the player may run after it. A shot at goal is best seen from where it was kicked.</summary>
    /// <param name="view">The camera mode from then on.</param>
    public void OpenPlay(bool follow = true, int view = Core.CameraModeDefault)
    {
        game.SetMode(PratciseGameMode.Normal, isWatched: !follow);
        game.GameControls.SetupControls(follow ? Can.Run : Can.None);
        if (!follow) return;
        game.CameraFollow.SwitchCameraMode(view);
        game.CameraFollow.ForceUpdate();
    }
}
