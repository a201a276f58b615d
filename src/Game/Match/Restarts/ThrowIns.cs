using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>Throw-ins, taken by the team that didn't put the ball out.</summary>
internal sealed class ThrowIns(Game game) : MatchPart(game)
{
    // Distance from the touch line.
    private const float ThrowerOutside = 3;
    private const float CulpritInside = 10; // the player who put the ball out

    /// <summary>Degrees. From straight behind the thrower, he would hide the aiming line.</summary>
    private const float OverShoulder = 9;

    /// <summary>The thrower.</summary>
    private SoccerPlayer? tenCoVhadzuje;
    /// <summary>The player who had the ball when it went out.</summary>
    private SoccerPlayer? tenCoSposobilAut;
    /// <summary>Where the throw-in is taken.</summary>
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

    /// <summary>Stops the thrower's current movement, because the picture is about to change.</summary>
    public void HoldThrower()
    {
        if (SetPiece.Restart != Restart.ThrowInAhead || tenCoVhadzuje is null) return;
        tenCoVhadzuje.StopAll();
        tenCoVhadzuje.Controller.ForceStopAnimations();
    }

    /// <summary>While the wipe covers the pitch, puts all players in position.</summary>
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
            man.SafeUnlock(); // the wipe may have interrupted a tackle or a kick
            man.GiveBall(Ball, toHands: true);
            man.Controller.ThrowAnim(default, start: true);
            if (man.ParentTeam!.IsPlayerControlled) PrepareUser(man, bottom);
            else
            {
                // Give the user the opponent closest to the throw: one far away would pull the camera away from it.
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
            own.ComeForThrowIn(autPosition, man), others.ComeForThrowIn(autPosition, null), SetPieceRuns.AtThrowIn, Random);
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

    // ---------------------------------------------------------------- taken by the user

    private void PrepareUser(SoccerPlayer man, bool bottom)
    {
        Game.SwitchControlledPlayer(man, ignoreTimer: true, force: true);
        Controls?.SwitchByState(GameState.Corner, true);
        man.Controller.EnableArrow(false);
        man.Controller.Indicators?.Hide();
        Game.PlayerNames.NamesEnabled = false; // the thrower's name would cover the player who waits for the ball
        PenaltyArrow arrow = Game.PenaltyArrow;
        arrow.SetConstraintsX(-SetPieceReceivers.WidestThrow, SetPieceReceivers.WidestThrow);
        arrow.Setup(man.Position, man.Object.Yaw - 90, onlyLine: true);
        arrow.Aim(0, PenaltyArrow.UsualElevation);
        bool aims = SetPiece.AimsWithArrow;
        if (aims) arrow.Show(true, true);
        Game.CameraFollow.SwitchCameraMode(aims ? Core.CameraModeCorner : Core.CameraModeDefault);
        if (bottom) FilmOverShoulder(man); else Cameras.SwitchCamera(Core.VirtualCamera_ThrowinTop);
    }

    /// <summary>Films over the thrower's shoulder. The television camera would look down on him there and show no team-mates.</summary>
    private void FilmOverShoulder(SoccerPlayer man)
    {
        Cameras.SetvCamFollow(Core.VirtualCamera_ThrowinBottom, man.Object);
        Cameras.vCameras[Core.VirtualCamera_ThrowinBottom].SetAngle(OverShoulder);
        Cameras.SwitchCamera(Core.VirtualCamera_ThrowinBottom);
        Stad?.ToggleBanner(man.Position, false); // the camera stands behind these boards
    }

    /// <summary>Called every frame until the ball is thrown.</summary>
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
        if (Ball.Owner is SoccerPlayer man && (man.FreeForThrowIn ?? LeastMarked(man)) is { } receiver)
        {
            receiver.SetIsPasee();
            man.ThrowBall(receiver);
        }
        Game.StartPlaying();
    }

    /// <summary>Nobody is free: the team-mate in reach who has most room, or simply the nearest.</summary>
    private SoccerPlayer? LeastMarked(SoccerPlayer thrower)
    {
        const float reach = 34; // units
        Team own = thrower.ParentTeam!, others = Game.Opponents(own);
        (SoccerPlayer? best, float most) = (null, 0);
        foreach (SoccerPlayer? mate in own.Players)
        {
            if (mate is not { Type: FieldObjectType.FieldPlayer } || mate == thrower) continue;
            if (Vector3.Distance(mate.Position, thrower.Position) > reach) continue;
            float room = others.GetClosestPlayer(mate.Position) is { } marker ? Vector3.Distance(marker.Position, mate.Position) : reach;
            if (room > most) (best, most) = (mate, room);
        }
        return best ?? own.GetClosestPlayer(thrower.Position, thrower);
    }

    /// <summary>Draws the aiming line from the thrower to the receiver or the landing point.</summary>
    private void FollowAim(BallOwner thrower)
    {
        const float share = 0.83f; // of the arrow's angle
        PenaltyArrow arrow = Game.PenaltyArrow;
        if (Ball.Position.Z < 0) Game.PlayCamera.Turn(Core.VirtualCamera_ThrowinBottom, OverShoulder + share * arrow.Angle.X);
        float power = Game.PowerBooster.IsHidden ? 0 : Game.PowerBooster.ShotPower;
        Vector3 place = Controls?.LikelyReceiver?.Position ?? Releases.WouldThrow(Ball, arrow.Angle, power);
        Vector3 way = (place - thrower.Position).Flat();
        arrow.Object.Position = thrower.Position;
        arrow.ShowReach(way.Length());
    }
}
