using System.Numerics;
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match;

/// <summary>The ball has crossed a touch line: whoever did not put it out throws it in.</summary>
public sealed partial class Game
{
    /// <summary>The thrower stands this far outside the touch line, whoever put the ball out this far inside.</summary>
    private const float ThrowerOutside = 3, CulpritInside = 10;
    /// <summary>The camera looks over his shoulder: nearer he would hide the arrow that aims.</summary>
    private const float ArrowAhead = 5;

    private SoccerPlayer? thrower, culprit;
    private Vector3 outPosition;
    private SetPieceRuns? runs;

    public bool IsThrowIn => restart == Restart.ThrowIn;

    /// <summary>The ball has crossed a touch line.</summary>
    public void Aut()
    {
        if (!IsPlaying) return;
        lastPlay = LastPlay.None;
        StopPlay();
        outPosition = Ball.Position;
        Team throwing = Opponents((Ball.Owner ?? Ball.PreviousOwner)?.ParentTeam ?? TeamA);
        culprit = Ball.Owner as SoccerPlayer;
        culprit?.GiveBall(null);

        float line = Stad?.Field?.Height ?? PitchMeasures.HalfWidth;
        int side = outPosition.Z < 0 ? -1 : 1;
        outPosition.Z = side * (line + ThrowerOutside);
        thrower = throwing.GetClosestPlayer(outPosition);
        if (thrower != null)
        {
            outPosition.Y = thrower.Controller.DefaultY;
            thrower.MoveAndChangeState(outPosition, false);
        }
        culprit?.MoveAndChangeState(outPosition with { Z = side * (line - CulpritInside) }, false);

        Sounds?.PlayRandomSoundOfType(SoundType.WhistleShort);
        PowerBooster.SetMode(PowerBoosterMode.ThrowIn);
        Controls?.LockJoystick(true);
        restart = Restart.ThrowInAhead;
        WipeToRestart("game_throwin", throwing, PlaceThrowIn, AllowThrow);
        Stats.ThrowIn((int)throwing.TeamSide);
    }

    private void PlaceThrowIn()
    {
        Ball.Stop();
        restart = Restart.None;
        if (isMatchFinishing) return;
        bool bottom = outPosition.Z < 0;
        PlaceBall(outPosition with { Y = Core.BallZeroY });
        if (thrower is { } man)
        {
            Team own = man.ParentTeam!;
            own.EnsureNobodyInAut(man);
            Opponents(own).EnsureNobodyInAut(null);
            runs = new SetPieceRuns(
                own.ComeForThrowIn(outPosition, man), Opponents(own).ComeForThrowIn(outPosition, null), SetPieceRuns.OfAThrow, Random);
            man.SetPosition(outPosition, useDefaultY: true);
            foreach (Team team in BothTeams)
                foreach (SoccerPlayer? p in team.Players)
                    if (p is { IsDummy: false } && p != man) p.Controller.LookAt(man.Position);
            man.SetAngle(bottom ? 0 : 180);
            man.SafeUnlock(); // the wipe may have cut a tackle or a kick short, and he stands acting already
            man.GiveBall(Ball, toHands: true);
            man.Controller.ThrowAnim(default, start: true);
            if (own.IsPlayerControlled) PrepareUserThrow(man, bottom);
        }
        if (culprit is { } sinner)
        {
            sinner.StopAll();
            sinner.SetAngle(bottom ? 180 : 0);
        }
        (thrower, culprit, restart) = (null, null, Restart.ThrowIn);
    }

    private void AllowThrow()
    {
        if (!IsThrowIn) return;
        mayBeTaken = true;
        WaitForComputer(Ball.Owner as SoccerPlayer);
    }

    private void PrepareUserThrow(SoccerPlayer man, bool bottom)
    {
        SwitchControlledPlayer(man, ignoreTimer: true, force: true);
        Controls?.SwitchByState(GameState.Corner, true);
        man.Controller.EnableArrow(false);
        man.Controller.Indicators?.Hide();
        PenaltyArrow.Setup(man.Position + new Vector3(0, 0, bottom ? ArrowAhead : -ArrowAhead), man.Object.Yaw - 90);
        SetShootingArrow(0, UsualElevation, false);
        if (!AimsWithArrow)
        {
            CameraFollow.SwitchCameraMode(Core.CameraModeDefault);
            if (bottom) FilmThrower(man, bottom); // television looks down on him there and shows no team-mates
            return;
        }
        PenaltyArrow.Show();
        TurnLight(bottom ? 0 : 180);
        CameraFollow.SwitchCameraMode(Core.CameraModeCorner);
        CameraFollow.SetPositionAndRotation(man.Position + new Vector3(0, -20, bottom ? -20 : 20), Camera.Object.Yaw - (bottom ? 0 : 180));
        FilmThrower(man, bottom);
    }

    private void FilmThrower(SoccerPlayer man, bool bottom)
    {
        int camera = bottom ? Core.VirtualCamera_ThrowinBottom : Core.VirtualCamera_ThrowinTop;
        VirtualCameraDirector.SetvCamFollow(camera, man.Object);
        VirtualCameraDirector.vCameras[camera].SetAngle(bottom ? 0 : 180);
        VirtualCameraDirector.SwitchCamera(camera);
        Stad?.ToggleBanner(man.Position, false); // the camera stands behind it
    }

    private void UpdateComputerThrow()
    {
        computerTimer += Time.DeltaTime;
        if (computerTimer < Core.AIThrowinTimeout) return;
        ValidateOwnerChange();
        (waitingForAI, restart) = (false, Restart.None);
        if (Ball.Owner is SoccerPlayer man && man.ParentTeam!.GetClosestPlayer(man.Position, man) is { } receiver)
        {
            receiver.SetIsPasee();
            man.ThrowBall(receiver);
        }
        StartPlaying();
    }

    /// <summary>The ball has left his hands.</summary>
    public void ThrowStart()
    {
        mayBeTaken = false;
        Stad?.ToggleBanner(true);
        StopStandard(GameState.Match);
    }
}
