/*
 * Takes a corner kick from the decision to the first touch after it. Call stores the defenders'
 * side and the end of the goal line, then switches the state. Enter stops play and hands Place and
 * Allow to the wipe: the first sets up ball, teams, camera and controls, the second releases the
 * kick. HasBeenKicked and UpdateInTheAir then cover the flight. The steps share their state
 * through SetPiece and CornerSide, so Call must come before anything that needs Defenders or the
 * corner.
 */
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>Corner kicks, after the defenders have put the ball behind their own goal line.</summary>
internal sealed class Corners(Game game) : MatchPart(game)
{
    private const float NearTheGoal = 45; // units from the corner flag, along the pitch
    private const float WidestAim = 22.5f; // degrees

    private SetPiece SetPiece => Game.SetPiece;

    /// <summary>Which end of the goal line: 0 bottom, 1 top.</summary>
    public int CornerSide { get; private set; }
    /// <summary>Kicked, and nobody has touched the ball yet.</summary>
    public bool IsInTheAir { get; private set; }

    public void Call(Team defenders)
    {
        SetPiece.StandardSide = defenders.FieldSide;
        // Read from where the ball is now, because Place later moves it to the corner spot. Z -3
        // gives 0, and exactly 0 already counts as 1.
        CornerSide = Ball.Position.Z < 0 ? 0 : 1;
        Game.Stats.Corner((int)Game.Opponents(defenders).TeamSide);
        Game.SwitchState(GameState.Corner);
    }

    public void Enter()
    {
        if (Ball.Owner is SoccerPlayer holder)
        {
            if (holder.Type == FieldObjectType.Goalkeeper) holder.StopMovement(); else holder.Controller.ForceStopAnimations();
        }
        Game.PowerBooster.SetMode(PowerBoosterMode.Corner);
        foreach (Team team in BothTeams) team.StopAllPlayers();
        Game.Clock.PausePlaying();
        Controls?.LockJoystick(true);
        Game.SetPlaying(false);
        Game.Stats.ResetPassFlag();
        Game.Wipe.ToRestart("game_corner", Game.Opponents(Defenders), Place, Allow);
    }

    /// <summary>
    /// Worked out anew from StandardSide each time, so it is only meaningful after Call has stored
    /// that side.
    /// </summary>
    private Team Defenders => Game.TeamA.FieldSide == SetPiece.StandardSide ? Game.TeamA : Game.TeamB;

    public void UpdateGameStateCorner()
    {
        ShowReach();
        SetPiece.RunFree();
        if (SetPiece.ComputerKicks()) Game.LastPlay.ValidateOwnerChange();
    }

    private void Place()
    {
        if (Stad is not { } stadium) return;
        foreach (Team team in BothTeams)
        {
            team.Brankar?.StopAll();
            team.Brankar?.Controller.ResetPosition();
        }
        StadiumCorner corner = stadium.Corner((int)SetPiece.StandardSide, CornerSide);
        Vector3 spot = corner.BallPosition.Position;
        Game.SetupBallForSpecialMode(spot);
        Team defending = Defenders;
        defending.ApplyCornerFormation(stadium.DefenseCornerFormation, spot, false, SetPiece.StandardSide, (StadiumCornerSide)CornerSide);
        SetPiece.StandardTaker = Game.Opponents(defending).ApplyCornerFormation(
            stadium.AttackCornerFormation, spot, true, SetPiece.StandardSide, (StadiumCornerSide)CornerSide);
        defending.Brankar?.Controller.LookAt(spot);
        // Without a taker both teams keep their formation, but no runs, camera or controls are set
        // up.
        if (SetPiece.StandardTaker is not { } taker) return;

        // Only the distance along X counts. With the ball at X 50, a field player at X 10 is 40
        // away and joins the runs, while one at X 0 stays out. The defenders are assigned their
        // marking from this same array.
        SoccerPlayer[] attackers = [.. taker.ParentTeam!.Players.OfType<SoccerPlayer>().Where(
            p => p.Type == FieldObjectType.FieldPlayer && p != taker && MathF.Abs(p.Position.X - spot.X) < NearTheGoal)];
        SetPiece.Runs = new SetPieceRuns(attackers, defending.MarkAtCorner(attackers), SetPieceRuns.AtCorner, Random);
        taker.GiveBall(Ball);
        Ball.LieAt(spot);
        // The taker must stand here before Film is called, which picks the top or bottom camera
        // from his Z.
        taker.SetPosition(corner.PlayerPosition.Position, useDefaultY: true);
        taker.SetAngle(corner.PlayerPosition.Yaw);
        Film(taker, spot);
        if (taker.ParentTeam!.IsPlayerControlled) PrepareUser(taker, spot);
        else Game.SwitchControlledPlayer(defending.GetClosestPlayer(spot), ignoreTimer: true, force: true);
        Game.SwitchControls();
    }

    private void Film(SoccerPlayer taker, Vector3 spot)
    {
        bool top = taker.Position.Z > 0;
        // This is the attackers' own side, whereas StandardSide is the defenders'. Don't swap one
        // for the other.
        Cameras.SwitchCamera(taker.ParentTeam!.FieldSide == FieldSide.Right
            ? top ? Core.VirtualCamera_CornerTopRight : Core.VirtualCamera_CornerBottomRight
            : top ? Core.VirtualCamera_CornerTopLeft : Core.VirtualCamera_CornerBottomLeft);
        if (top) Game.Surroundings.LightUpBehind(taker); else Stad?.ToggleBanner(spot, false); // the boards would hide the taker
    }

    private void PrepareUser(SoccerPlayer taker, Vector3 spot)
    {
        Game.SwitchControlledPlayer(taker, ignoreTimer: true, force: true);
        PenaltyArrow arrow = Game.PenaltyArrow;
        arrow.SetConstraintsX(-WidestAim, WidestAim);
        float yaw = SetPiece.StandardSide == FieldSide.Right ? Core.CornerKickRightAngle : Core.CornerKickLeftAngle;
        // The sign flips at the top end, so one angle per side serves both corners. OfferFirst
        // needs this done first, as it measures from the arrow's position.
        arrow.Setup(spot, CornerSide == 1 ? -yaw : yaw, onlyLine: true);
        OfferFirst(arrow, taker);
        if (SetPiece.AimsWithArrow) arrow.Show(true, true);
        Game.PlayerNames.NamesEnabled = false;
    }

    /// <summary>The arrow first points to the team-mate in the best position for a header, so that a soft kick reaches him.</summary>
    private void OfferFirst(PenaltyArrow arrow, SoccerPlayer taker)
    {
        const float flattest = 12, steepest = 38; // degrees
        const float fromLine = 14; // units before the goal, where headers are most dangerous
        float up = PenaltyArrow.UsualElevation, soft = ShootPress.PowerOfCorner(0);
        arrow.Aim(0, up);
        Vector3 spot = arrow.Object.Position;
        // The point lies in the middle of the pitch's width, 14 units closer to the centre than
        // the ball: X 50 gives 36, X -50 gives -36.
        if (taker.ParentTeam!.GetClosestPlayer(new Vector3(spot.X - MathF.CopySign(fromLine, spot.X), 0, 0), taker) is not { } mate) return;
        Vector3 way = (mate.Position - spot).Flat();
        // The loops change the elevation by one degree at a time. If 20 falls short and 21 carries
        // too far, the first stops at 20 and the second goes back up to 21, so a soft kick just
        // reaches him unless a limit comes first.
        Vector2 turn = arrow.TurnFor(way);
        while (up > flattest && Reach(up, soft) > way.Length()) up--;
        while (up < steepest && Reach(up, soft) < way.Length()) up++;
        arrow.Aim(MathF.Atan2(turn.X, turn.Y) * Mathx.Rad2Deg, up);
    }

    private float Reach(float elevation, float power) => PhysicsBallMovement.AngleKickReach(elevation, power, Ball.Movement.DragKoef);

    /// <summary>The aiming line grows with the power and ends where the ball would land.</summary>
    private void ShowReach()
    {
        if (!SetPiece.MayBeTaken || SetPiece.StandardTaker is not { IsPlayerControlled: true, IsLocked: false }) return;
        // A hidden power bar counts as 0, the same soft kick that OfferFirst aims with, so the
        // line initially matches its choice.
        float power = ShootPress.PowerOfCorner(Game.PowerBooster.IsHidden ? 0 : Game.PowerBooster.ShotPower);
        PenaltyArrow arrow = Game.PenaltyArrow;
        arrow.ShowReach(Reach(arrow.Angle.Y, power));
    }

    private void Allow()
    {
        SetPiece.MayBeTaken = true;
        SetPiece.StandardTaker?.Controller.LookAt(Ball.Position);
        SetPiece.WaitForComputer(SetPiece.StandardTaker);
    }

    public void HasBeenKicked() => IsInTheAir = true;

    /// <summary>
    /// The camera follows the ball back into play. Boards that were hidden for the camera come back when somebody touches the ball.
    /// </summary>
    public void UpdateInTheAir()
    {
        // An owner, HriskoHit or a reflection is each enough to end the flight. Light and boards
        // are then both reset, whichever of them Film changed.
        if (!Ball.HasOwner && !Ball.HriskoHit && !Ball.WasReflected) return;
        IsInTheAir = false;
        Game.Surroundings.DimSpot();
        Stad?.ToggleBanner(true);
    }
}
