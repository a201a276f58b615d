using System.Numerics;
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Match;

/// <summary>The ball has crossed a goal line: a corner, or a goal kick.</summary>
public sealed partial class Game
{
    private const float NearTheGoal = 45;

    private bool cornerIsInTheAir;
    private int cornerSide;

    public int CornerSide => cornerSide;

    /// <param name="b">Which goal line.</param>
    /// <param name="previousOwner">Who touched the ball last.</param>
    public void BehindGoal(BehindGoal b, BallOwner? previousOwner)
    {
        lastPlay = LastPlay.None;
        Sounds?.PlayRandomSoundOfType(SoundType.WhistleShort);
        if (IsPenaltyShootout)
        {
            KickHasFailed();
            return;
        }
        SoccerPlayer? keeper = b.Branka.Brankar;
        if (previousOwner?.ParentTeam is not { } last || (keeper?.ParentTeam is { } defenders && defenders != last))
        {
            bool isMissed = previousOwner?.ParentTeam is { IsPlayerControlled: true } && Ball.IsJustWide;
            GoalkeeperKickin(keeper);
            if (isMissed) Screens.Verdict.Say("game_kick_missed", Theme.Ink);
            return;
        }
        standardSide = last.FieldSide;
        cornerSide = Ball.Position.Z < 0 ? 0 : 1;
        Stats.Corner((int)Opponents(last).TeamSide);
        SwitchState(GameState.Corner);
    }

    private void EnterCorner()
    {
        if (Ball.Owner is SoccerPlayer holder)
        {
            if (holder.Type == FieldObjectType.Goalkeeper) holder.StopMovement(); else holder.Controller.ForceStopAnimations();
        }
        PowerBooster.SetMode(PowerBoosterMode.Corner);
        foreach (Team team in BothTeams) team.StopAllPlayers();
        Clock.PausePlaying();
        Controls?.LockJoystick(true);
        SetPlaying(false);
        Stats.ResetPassFlag();
        WipeToRestart("game_corner", TeamA.FieldSide == standardSide ? TeamB : TeamA, PlaceCorner, AllowCorner);
    }

    private void UpdateCorner()
    {
        ShowReach();
        if (mayBeTaken) runs?.Tick(Ball.Position, Time.DeltaTime);
        if (ComputerKicks()) ValidateOwnerChange();
    }

    private void PlaceCorner()
    {
        if (Stad is not { } stadium) return;
        foreach (Team team in BothTeams)
        {
            team.Brankar?.StopAll();
            team.Brankar?.Controller.ResetPosition();
        }
        StadiumCorner corner = stadium.Corner((int)standardSide, cornerSide);
        Vector3 spot = corner.BallPosition.Position;
        PlaceBall(spot);
        Team defending = TeamA.FieldSide == standardSide ? TeamA : TeamB;
        defending.ApplyCornerFormation(stadium.DefenseCornerFormation, spot, false, standardSide, (StadiumCornerSide)cornerSide);
        standardTaker = Opponents(defending).ApplyCornerFormation(
            stadium.AttackCornerFormation, spot, true, standardSide, (StadiumCornerSide)cornerSide);
        defending.Brankar?.Controller.LookAt(spot);
        if (standardTaker is not { } taker) return;

        IEnumerable<SoccerPlayer> inTheBox = BothTeams.SelectMany(team => team.Players).OfType<SoccerPlayer>()
            .Where(p => p.Type == FieldObjectType.FieldPlayer && p != taker && MathF.Abs(p.Position.X - spot.X) < NearTheGoal);
        runs = new SetPieceRuns(inTheBox, [], SetPieceRuns.OfACorner, Random);
        taker.GiveBall(Ball);
        Ball.LieAt(spot);
        taker.SetPosition(corner.PlayerPosition.Position, useDefaultY: true);
        taker.SetAngle(corner.PlayerPosition.Yaw);
        bool top = taker.Position.Z > 0;
        VirtualCameraDirector.SwitchCamera(taker.ParentTeam!.FieldSide == FieldSide.Right
            ? top ? Core.VirtualCamera_CornerTopRight : Core.VirtualCamera_CornerBottomRight
            : top ? Core.VirtualCamera_CornerTopLeft : Core.VirtualCamera_CornerBottomLeft);
        if (!top) stadium.ToggleBanner(spot, false); // it would hide the taker
        if (taker.ParentTeam.IsPlayerControlled)
        {
            SwitchControlledPlayer(taker, ignoreTimer: true, force: true);
            PenaltyArrow.SetConstraintsX(-22.5f, 22.5f);
            float yaw = standardSide == FieldSide.Right ? Core.CornerKickRightAngle : Core.CornerKickLeftAngle;
            PenaltyArrow.Setup(spot, cornerSide == 1 ? -yaw : yaw);
            SetShootingArrow(0, UsualElevation, false);
            if (AimsWithArrow) PenaltyArrow.Show(true, true);
            PlayerNames.NamesEnabled = false;
        }
        else SwitchControlledPlayer(defending.GetClosestPlayer(spot), ignoreTimer: true, force: true);
        SwitchControls();
    }

    /// <summary>The aiming line grows with the charge: it ends where the ball will come down.</summary>
    private void ShowReach()
    {
        if (!mayBeTaken || standardTaker is not { IsPlayerControlled: true, IsLocked: false }) return;
        float power = PowerBooster.IsHidden ? 0 : PowerBooster.ShotPower;
        PenaltyArrow.AimLineLength = PhysicsBallMovement.AngleKickReach(shootingArrowY, power, Ball.Movement.DragKoef);
        PenaltyArrow.SetValues(shootingArrowX, shootingArrowY);
    }

    private void AllowCorner()
    {
        mayBeTaken = true;
        standardTaker?.Controller.LookAt(Ball.Position);
        WaitForComputer(standardTaker);
    }

    /// <summary>The corner has been kicked.</summary>
    public void CornerKickStart()
    {
        mayBeTaken = false;
        StopStandard(GameState.Match);
    }

    /// <summary>The camera glides to play with the ball. Boards that it looked through come back when somebody meets it.</summary>
    private void UpdateCornerInTheAir()
    {
        if (!Ball.HasOwner && !Ball.HriskoHit && !Ball.WasReflected) return;
        cornerIsInTheAir = false;
        Stad?.ToggleBanner(true);
    }
}
