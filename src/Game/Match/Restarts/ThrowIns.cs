using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>The ball has crossed a touch line: whoever did not put it out throws it in.</summary>
internal sealed class ThrowIns(Game game) : MatchPart(game)
{
    /// <summary>The thrower stands this far outside the touch line, whoever put the ball out this far inside.</summary>
    private const float ThrowerOutside = 3, CulpritInside = 10;

    /// <summary>Who throws it in, and who had it as it went out.</summary>
    private SoccerPlayer? tenCoVhadzuje, tenCoSposobilAut;
    /// <summary>Where he throws it in.</summary>
    private Vector3 autPosition;

    private SetPiece SetPiece => Game.SetPiece;

    public void Call()
    {
        Game.StopPlay();
        autPosition = Ball.Position;
        Team throwing = Game.Opponents((Ball.Owner ?? Ball.PreviousOwner)?.ParentTeam ?? Game.TeamA);
        tenCoSposobilAut = Ball.Owner as SoccerPlayer;
        tenCoSposobilAut?.GiveBall(null);

        float line = Stad?.Field?.Height ?? PitchMeasures.HalfWidth;
        int side = autPosition.Z < 0 ? -1 : 1;
        autPosition.Z = side * (line + ThrowerOutside);
        tenCoVhadzuje = throwing.GetClosestPlayer(autPosition);
        if (tenCoVhadzuje != null)
        {
            autPosition.Y = tenCoVhadzuje.Controller.DefaultY;
            tenCoVhadzuje.MoveAndChangeState(autPosition, false);
        }
        tenCoSposobilAut?.MoveAndChangeState(autPosition with { Z = side * (line - CulpritInside) }, false);

        Sounds?.PlayRandomSoundOfType(SoundType.WhistleShort);
        Game.PowerBooster.SetMode(PowerBoosterMode.ThrowIn);
        Controls?.LockJoystick(true);
        SetPiece.Restart = Restart.ThrowInAhead;
        Game.Wipe.ToRestart("game_throwin", throwing, UpdateTransitionPeakThrowin, Allow);
        Game.Stats.ThrowIn((int)throwing.TeamSide);
    }

    /// <summary>The picture is about to change: whatever he still does ends here.</summary>
    public void HoldThrower()
    {
        if (SetPiece.Restart != Restart.ThrowInAhead || tenCoVhadzuje is null) return;
        tenCoVhadzuje.StopAll();
        tenCoVhadzuje.Controller.ForceStopAnimations();
    }

    /// <summary>The wipe covers the pitch: behind it all take their places.</summary>
    private void UpdateTransitionPeakThrowin()
    {
        Ball.Stop();
        SetPiece.Restart = Restart.None;
        if (Game.Whistle.IsMatchFinishing) return;
        bool bottom = autPosition.Z < 0;
        Game.SetupBallForSpecialMode(autPosition with { Y = Core.BallZeroY });
        if (tenCoVhadzuje is { } man)
        {
            PlaceMen(man);
            man.SetAngle(bottom ? 0 : 180);
            man.SafeUnlock(); // the wipe may have cut a tackle or a kick short, and he stands acting already
            man.GiveBall(Ball, toHands: true);
            man.Controller.ThrowAnim(default, start: true);
            if (man.ParentTeam!.IsPlayerControlled) PrepareUser(man, bottom);
            else
            {
                // Whoever marks there: far off, he would draw the picture away from the throw.
                Game.SwitchControlledPlayer(Game.Opponents(man.ParentTeam).GetClosestPlayer(autPosition), ignoreTimer: true, force: true);
                if (!bottom) Cameras.SwitchCamera(Core.VirtualCamera_ThrowinTop);
            }
        }
        if (tenCoSposobilAut is { } sinner)
        {
            sinner.StopAll();
            sinner.SetAngle(bottom ? 180 : 0);
        }
        (tenCoVhadzuje, tenCoSposobilAut, SetPiece.Restart) = (null, null, Restart.ThrowIn);
    }

    private void PlaceMen(SoccerPlayer man)
    {
        Team own = man.ParentTeam!, others = Game.Opponents(own);
        own.EnsureNobodyInAut(man);
        others.EnsureNobodyInAut(null);
        SetPiece.Runs = new SetPieceRuns(
            own.ComeForThrowIn(autPosition, man), others.ComeForThrowIn(autPosition, null), SetPieceRuns.OfAThrow, Random);
        man.SetPosition(autPosition, useDefaultY: true);
        foreach (Team team in BothTeams)
            foreach (SoccerPlayer? p in team.Players)
                if (p is { IsDummy: false } && p != man) p.Controller.LookAt(man.Position);
    }

    private void Allow()
    {
        if (!Game.IsThrowIn) return;
        SetPiece.MayBeTaken = true;
        SetPiece.WaitForComputer(Ball.Owner as SoccerPlayer);
    }

    // ---------------------------------------------------------------- the user's

    private void PrepareUser(SoccerPlayer man, bool bottom)
    {
        Game.SwitchControlledPlayer(man, ignoreTimer: true, force: true);
        Controls?.SwitchByState(GameState.Corner, true);
        man.Controller.EnableArrow(false);
        man.Controller.Indicators?.Hide();
        Game.PlayerNames.NamesEnabled = false; // his would hang at the head of whoever waits for the ball
        PenaltyArrow arrow = Game.PenaltyArrow;
        arrow.SetConstraintsX(-SetPieceReceivers.WidestThrow, SetPieceReceivers.WidestThrow);
        arrow.Setup(man.Position, man.Object.Yaw - 90, onlyLine: true);
        arrow.Aim(0, PenaltyArrow.UsualElevation);
        bool aims = SetPiece.AimsWithArrow;
        if (aims) arrow.Show(true, true);
        Game.CameraFollow.SwitchCameraMode(aims ? Core.CameraModeCorner : Core.CameraModeDefault);
        if (bottom) FilmOverShoulder(man); else Cameras.SwitchCamera(Core.VirtualCamera_ThrowinTop);
    }

    /// <summary>Television looks down on him there and shows no team-mates.</summary>
    private void FilmOverShoulder(SoccerPlayer man)
    {
        Cameras.SetvCamFollow(Core.VirtualCamera_ThrowinBottom, man.Object);
        Cameras.vCameras[Core.VirtualCamera_ThrowinBottom].SetAngle(0);
        Cameras.SwitchCamera(Core.VirtualCamera_ThrowinBottom);
        Stad?.ToggleBanner(man.Position, false); // the camera stands behind it
    }

    /// <summary>Until it is thrown.</summary>
    public void UpdateThrowinAI()
    {
        if (!SetPiece.WaitingForAI)
        {
            if (SetPiece.AimsWithArrow && Ball.Owner is { IsPlayerControlled: true } thrower) FollowAim(thrower);
            return;
        }
        if (!SetPiece.ComputerActs(Core.AIThrowinTimeout)) return;
        Game.LastPlay.ValidateOwnerChange();
        SetPiece.Restart = Restart.None;
        if (Ball.Owner is SoccerPlayer man && (man.FreeForThrowIn ?? man.ParentTeam!.GetClosestPlayer(man.Position, man)) is { } receiver)
        {
            receiver.SetIsPasee();
            man.ThrowBall(receiver);
        }
        Game.StartPlaying();
    }

    /// <summary>The line leads from him to whom or where he throws.</summary>
    private void FollowAim(BallOwner thrower)
    {
        const float share = 0.83f; // of the arrow's angle
        PenaltyArrow arrow = Game.PenaltyArrow;
        if (Ball.Position.Z < 0) Game.PlayCamera.Turn(Core.VirtualCamera_ThrowinBottom, share * arrow.Angle.X);
        float power = Game.PowerBooster.IsHidden ? 0 : Game.PowerBooster.ShotPower;
        Vector3 place = Controls?.LikelyReceiver?.Position ?? Releases.WouldThrow(Ball, arrow.Angle, power);
        Vector3 way = (place - thrower.Position).Flat();
        arrow.Object.Position = thrower.Position;
        arrow.ShowReach(way.Length());
    }
}
