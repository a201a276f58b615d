using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>The kick-off. It waits for the user, but not forever.</summary>
internal sealed class KickOff(Game game) : MatchPart(game)
{
    // Seconds until play starts without the user's tap.
    private const float Patience = 5;
    private const float PatienceWithTask = 14; // if there is a task to read

    private bool taskIsTold, leadIsTold;
    private SoccerPlayer? receiver;

    /// <summary>The whistle has gone, but the ball hasn't been passed yet: pass and shoot buttons don't work.</summary>
    public bool IsBeingPlayed { get; private set; }

    private Team? hadBall;

    /// <summary>Team A kicks off the first and third period.</summary>
    private Team Kicking => hadBall ?? (Game.Clock.IsSecondOfTwo ? Game.TeamB : Game.TeamA);

    /// <summary>
    /// Who kicks off if the match is left now and goes on later: whoever has the ball. If the user has lost it while his hand was on its way to the
    /// pause, he still has. Null between two periods.
    /// </summary>
    public Team? AfterBreak => !Game.Clock.HasPeriodBegun ? null
        : Game.GoalScene.IsOn ? Game.Opponents(Game.GoalScene.Lucky)
        : Game.Controls is { HasJustHadBall: true } ? Game.UsersTeam : (Ball.Owner ?? Ball.PreviousOwner)?.ParentTeam;

    public void GoOnWith(Team team) => hadBall = team;

    /// <summary>Before a period: the camera flies to the centre spot.</summary>
    public void Enter()
    {
        Cameras.SwitchCamera(Core.VirtualCameraKickOff);
        Cameras.ToggleBrain(false);
        Game.CameraFollow.Enabled = true;
        foreach (Team team in BothTeams)
        {
            team.StopVybeh(); // whoever taps early doesn't wait for the last ones, who would run off from their new places
            team.StartPlaying();
        }
        Game.TrophyHolder?.Clear();
        Stad?.FieldEntryBanner?.SetActive(true);
        Game.WalkOut.UnloadMatchday();
        TakePositions(Kicking, giveBall: true);
        Game.KickOffLook?.Begin(Kicking);
        Game.Scoreboards.ShowOverPitch(); // not only after the flight: whoever taps early must also see which way he attacks
        Game.CameraFollow.SetFlight(Core.CameraModeMatchKickoff, Cameras.ToKickOff);
        Game.CameraFollow.SwitchCameraMode(Core.CameraModeMatchKickoff);
        Screens.TapToPlay.Show(); // during the flight too: a tap then counts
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
    /// The taker faces the team-mate who gets the ball, with the ball between them. With his back to the camera he would hide it, and he would first
    /// have to reach for it.
    /// </summary>
    private void PlaceTaker(SoccerPlayer taker)
    {
        const float ballAhead = 1.3f;
        if (Stad?.KickoffPosition is not { Position: var spot }) return;
        receiver = ChooseReceiver(taker, spot);
        Vector3 way = ((receiver?.Position ?? spot + Vector3.UnitZ) - spot).Flat().Normalized();
        taker.SetPosition(spot - way * ballAhead, useDefaultY: true);
        taker.SetAngle(Mathx.YawOf(way));
    }

    /// <summary>
    /// The user passes to the nearest team-mate. The computer passes to somebody else each time, or the user would soon know by heart where to win the
    /// ball.
    /// </summary>
    private SoccerPlayer? ChooseReceiver(SoccerPlayer taker, Vector3 spot)
    {
        const float farthest = 45; // units
        Team team = taker.ParentTeam!;
        SoccerPlayer?[] near = team.IsPlayerControlled ? [] : [.. team.Players.Where(p => p is { Type: FieldObjectType.FieldPlayer }
            && p != taker && Vector3.Distance(p.Position, spot) < farthest)];
        return near.Length > 0 ? Random.Pick(near) : team.GetClosestPlayer(spot, taker);
    }

    /// <summary>After a goal, both teams take their positions, and the team that conceded has the ball.</summary>
    public void ResetTeams(Team scorers)
    {
        foreach (Team team in BothTeams) team.ResetAllPlayers();
        Team kicking = Game.Opponents(scorers);
        if (kicking.GetKickoffPlayer() is not { } taker) return;
        taker.GiveBall(Ball);
        Game.CameraFollow.ForceUpdate();
        TakePositions(kicking, giveBall: false);
        // Forced, because he may be the player whom the celebration has taken from the user.
        Team mine = kicking.IsPlayerControlled ? kicking : scorers;
        if (mine.IsPlayerControlled) Game.SwitchControlledPlayer(mine.GetKickoffPlayer(), true, force: true);
        Game.KickOffLook?.Begin(kicking);
    }

    /// <summary>The camera has arrived, and the user may start.</summary>
    public void Offer()
    {
        Game.PowerBooster.SetMode(PowerBoosterMode.Open);
        Game.ToggleGameUi(true);
        Game.SwitchControls();
        Await();
        if (Game.ControlledPlayer is null && Ball.Owner?.ParentTeam is { IsPlayerControlled: false } others)
            Game.SwitchControlledPlayer(Game.Opponents(others).GetKickoffPlayer(), ignoreTimer: true, force: true);
        Game.CameraFollow.SwitchCameraMode(Core.CameraModeDefault);
        Cameras.ToggleOldCamFollow(false);
        Cameras.ToggleBrain(true); // it must see the end of the flight
    }

    /// <summary>Shows the task before the first kick-off. Once the user leads as asked, explains why the match goes on.</summary>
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
        Game.PlayerNames.NamesEnabled = false; // the score is shown there
        Game.EnemyPlayerSelector.Show(false); // until the kick-off everybody sees who has the ball
        foreach (Team team in BothTeams) team.LoosenUp();
        if (!Game.NextTap.HasComeEarly) TellTask();
        Game.NextTap.Await(StartKickoff, without: seenFor => seenFor > (Screens.Lesson.IsHidden ? Patience : PatienceWithTask));
    }

    private void StartKickoff()
    {
        hadBall = null;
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
        if (Ball.Owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } taker && receiver is { } mate)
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
        // Forced, because he may be the player whom the whistle has taken from the user.
        if (Game.UsersTeam is { IsPlayerControlled: true } mine) Game.SwitchControlledPlayer(mine.GetKickoffPlayer(), true, force: true);
        Game.Scoreboards.PaintOverPitch();
        Screens.FieldOverlay.ChangeEnds();
        Game.SwitchState(GameState.Kickoff);
        yield return Wait.Seconds(Theme.Standard); // the result window leaves first
        Screens.Verdict.Announce("game_ends", Theme.Azure);
    }
}
