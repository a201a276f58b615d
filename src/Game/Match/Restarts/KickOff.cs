using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>A period or a match goes on from the centre spot, as soon as the user wants it, or when he has looked long enough.</summary>
internal sealed class KickOff(Game game) : MatchPart(game)
{
    /// <summary>Seconds until the referee waits for him no longer; a task wants to be read first.</summary>
    private const float Patience = 5, ReadsTask = 14;

    private bool taskIsTold, leadIsTold;

    /// <summary>The whistle has gone and the ball is not passed yet: pass and shoot buttons wait.</summary>
    public bool IsBeingPlayed { get; private set; }

    /// <summary>Team A kicks off the first and third period.</summary>
    private Team Kicking => Game.Clock.IsSecondOfTwo ? Game.TeamB : Game.TeamA;

    /// <summary>Before a period: the camera flies to the centre spot.</summary>
    public void Enter()
    {
        Cameras.SwitchCamera(Core.VirtualCameraKickOff);
        Cameras.ToggleBrain(false);
        Game.CameraFollow.Enabled = true;
        foreach (Team team in BothTeams) team.StartPlaying();
        Game.TrophyHolder?.Clear();
        Stad?.FieldEntryBanner?.SetActive(true);
        Game.WalkOut.UnloadMatchday();
        TakePositions(Kicking, giveBall: true);
        Game.KickOffLook?.Begin(Kicking);
        Game.CameraFollow.SetFlight(Core.CameraModeMatchKickoff, Cameras.ToKickOff);
        Game.CameraFollow.SwitchCameraMode(Core.CameraModeMatchKickoff);
    }

    public void TakePositions() => TakePositions(Kicking, giveBall: false);

    private void TakePositions(Team kicking, bool giveBall)
    {
        if (Stad is not { } stadium) return;
        stadium.ApplyKickOffPositions(kicking, true);
        stadium.ApplyKickOffPositions(Game.Opponents(kicking), false);
        if (kicking.GetKickoffPlayer() is not { } taker) return;
        PlaceTaker(taker);
        if (giveBall && !taker.HasBall)
        {
            taker.GiveBall(Ball);
            Game.CameraFollow.ForceUpdate();
        }
    }

    /// <summary>
    /// He looks at the man who gets the ball, and it lies between them: with his back to the picture he would hide it, and his foot would
    /// have to fetch it first.
    /// </summary>
    private void PlaceTaker(SoccerPlayer taker)
    {
        const float ballAhead = 1.3f;
        if (Stad?.KickoffPosition is not { Position: var spot }) return;
        Vector3 way = ((taker.ParentTeam!.GetClosestPlayer(spot, taker)?.Position ?? spot + Vector3.UnitZ) - spot).Flat().Normalized();
        taker.SetPosition(spot - way * ballAhead, useDefaultY: true);
        taker.SetAngle(Mathx.YawOf(way));
    }

    /// <summary>After a goal both teams stand as at the beginning, and the one that conceded has the ball.</summary>
    public void ResetTeams(Team scorers)
    {
        foreach (Team team in BothTeams) team.ResetAllPlayers();
        Team kicking = Game.Opponents(scorers);
        if (kicking.GetKickoffPlayer() is not { } taker) return;
        taker.GiveBall(Ball);
        Game.CameraFollow.ForceUpdate();
        TakePositions(kicking, giveBall: false);
        // Forced: he may be the one who was released for the celebration.
        Team mine = kicking.IsPlayerControlled ? kicking : scorers;
        if (mine.IsPlayerControlled) Game.SwitchControlledPlayer(mine.GetKickoffPlayer(), true, force: true);
        Game.KickOffLook?.Begin(kicking);
    }

    /// <summary>The flight has ended, and the user is offered the ball.</summary>
    public void Offer()
    {
        Game.PowerBooster.SetMode(PowerBoosterMode.Open);
        if (!Game.NextTap.HasComeEarly) Screens.TapToPlay.Show();
        Game.Scoreboards.ShowOverPitch();
        Game.ToggleGameUi(true);
        Game.SwitchControls();
        Await();
        if (Game.ControlledPlayer is null && Ball.Owner?.ParentTeam is { IsPlayerControlled: false } others)
            Game.SwitchControlledPlayer(Game.Opponents(others).GetKickoffPlayer(), ignoreTimer: true, force: true);
        Game.CameraFollow.SwitchCameraMode(Core.CameraModeDefault);
        Cameras.ToggleOldCamFollow(false);
        Cameras.ToggleBrain(true); // it sees what the flight ended with
    }

    /// <summary>Before the first kick-off; and when he has scored the goal that it asks for, why the match goes on.</summary>
    private void TellTask()
    {
        if (Game.Report.Competition.Task is not var (title, words)) return;
        bool leads = Game.Winners is { IsPlayerControlled: true };
        if (!taskIsTold) Screens.Lesson.Say(title, words);
        else if (leads && !leadIsTold) Screens.Lesson.Say(title, Loc.Get("match_ahead_desc"));
        (taskIsTold, leadIsTold) = (true, leadIsTold || leads);
    }

    public void Await()
    {
        Game.PlayerNames.NamesEnabled = false; // the score is read there
        Game.EnemyPlayerSelector.Show(false); // until he has played it everybody sees who has the ball
        foreach (Team team in BothTeams) team.LoosenUp();
        if (!Game.NextTap.HasComeEarly) TellTask();
        Game.NextTap.Await(StartKickoff, without: seenFor => seenFor > (Screens.Lesson.IsHidden ? Patience : ReadsTask));
    }

    private void StartKickoff()
    {
        Game.KickOffLook?.End();
        Screens.ShowScoreOverPitch(false);
        Screens.Lesson.Hide();
        IsBeingPlayed = true;
        foreach (Team team in BothTeams) team.StopVybeh();
        Run(Play());
    }

    private IEnumerator<Wait> Play()
    {
        Game.PlayerSelector.Show(true);
        Cameras.SetTargetInMatchCamGroup(0, Game.CamBallTarget);
        for (int i = 1; i < Game.TeamA.PlayerCount; i++) Cameras.SetTargetInMatchCamGroup(i, Game.TeamA.Players[i]?.Object);
        Cameras.SetLastMatchCamGroupTarget(Game.TeamB.Players[0]?.Object);

        Sounds?.PlayRandomSoundOfType(SoundType.WhistleShort);
        Screens.TapToPlay.Hide();
        Game.BeginPeriod();
        yield return Wait.Seconds(0.3f);

        Game.PlayerNames.NamesEnabled = true; // the score is gone
        foreach (Team team in BothTeams)
        {
            team.TeamAI?.StartPlaying();
            team.BlockGoalPlayerAnimations(false);
        }
        Game.PlayCamera.FilmMiddle();
        if (Ball.Owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } taker
            && taker.ParentTeam!.GetClosestPlayer(Ball.Position, taker) is { } mate)
        {
            taker.SetShotPower(1);
            taker.PassBall(mate, false, default);
        }
        IsBeingPlayed = false;
    }

    /// <summary>After the break the other team kicks off, towards the other goal.</summary>
    public IEnumerator<Wait> ChangeEnds()
    {
        foreach (Team team in BothTeams) team.SwitchSide();
        Screens.Result.Hide();
        if (Kicking.GetKickoffPlayer() is { } taker) PlaceTaker(taker);
        // Forced: he may be the one whom the whistle released.
        if (Game.UsersTeam is { IsPlayerControlled: true } mine) Game.SwitchControlledPlayer(mine.GetKickoffPlayer(), true, force: true);
        Game.Scoreboards.PaintOverPitch();
        Game.SwitchState(GameState.Kickoff);
        yield return Wait.Seconds(Theme.Standard); // the board leaves first
        Screens.Verdict.Say("game_ends", Theme.Azure);
    }
}
