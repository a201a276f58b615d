using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Match;

/// <summary>
/// Penalties decide: the sides take turns, home first, each at its own end. Best of five, then kick by kick.
/// </summary>
public sealed partial class Game
{
    private const int Kicks = 5;
    /// <summary>From the spot the usual elevation strikes the bar; this one goes in, whatever the power.</summary>
    private const float PenaltyElevation = 14;
    /// <summary>Just inside the post: whoever holds the key down to the end has aimed at the corner, not beside it.</summary>
    private const float WidestPenalty = 24;
    /// <summary>Just under the bar: whoever pushes towards the goal as he shoots does not send it over.</summary>
    private const float HighestPenalty = 20;
    /// <summary>So long everybody sees what became of a kick, also when the goalkeeper only had to stand there.</summary>
    private const float TimeToRead = 1.4f;

    private bool outcomeIsSaid, waitForGoalkeeper;
    private int currentPenaltyAttempt;

    public bool IsPenaltyShootout { get; private set; }

    public void PenaltyShootout()
    {
        (IsPenaltyShootout, currentPenaltyAttempt) = (true, 1);
        Screens.Result.Hide();
        SwitchState(TeamA.IsPlayerControlled ? GameState.PenaltyAttacking : GameState.PenaltyDefending);
    }

    private void EnterShootout()
    {
        PowerBooster.SetMode(PowerBoosterMode.Penalty);
        foreach (Team team in BothTeams) team.ResetPenaltyShooters();
        Score.BeforeDecider = (Score.HomeScore, Score.AwayScore);
        Screens.Clock.Show(false);
        standardTaker = TeamA.GetPenaltyShooter();
        standardSide = FieldSide.Left;
        Controls?.LockJoystick(true);
        isGoal = false;
        // After the last whistle the cameras of the match stood still; a shoot-out is filmed by them again.
        VirtualCameraDirector.ToggleOldCamFollow(false);
        VirtualCameraDirector.ToggleBrain(true);
        Wipe(PlacePenalty, AllowPenalty);
    }

    private void UpdateShootout()
    {
        if (afterTap != null)
        {
            if (Screens.GoalScorer.IsShowing) tappedEarly |= TapOnPitch(); else GoOnAfterTap();
        }
        else if (waitForGoalkeeper)
        {
            goalkeeperTime += Time.DeltaTime;
            if (goalkeeperTime < TimeToRead || Ball.Owner is not SoccerPlayer { Controller.IsReady: true }) return;
            waitForGoalkeeper = false;
            ShootoutNext();
        }
        else if (ComputerKicks())
        {
            if (IsPratciseShootoutTutorialDefend) Run(ShowHandForSave());
        }
        else if (!mayBeTaken && !Screens.Transition.IsAnimating && ComesBack) KickHasFailed();
    }

    // ---------------------------------------------------------------- a kick

    private void PlacePenalty()
    {
        foreach (Team team in BothTeams)
        {
            team.Brankar?.StopAll();
            team.StopAllPlayers(force: true, includeGoalkeeper: false);
        }
        CameraFollow.BlurEffect(true);
        CameraFollow.SwitchCameraMode(standardSide == FieldSide.Right ? Core.CameraModePenaltyAway : Core.CameraModePenaltyHome);
        CameraFollow.ForceUpdate();
        if (!Screens.Score.IsPenaltyMode)
        {
            Screens.Score.SetPenaltyMode(true);
            Screens.ToggleGameUi(true);
            Score.ClearPenaltyAttempts();
        }
        foreach (Team team in BothTeams)
        {
            team.PenaltyPosition((int)standardSide, true);
            WaitBehindCamera(team);
        }
        ShowStadiumScreens(true);
        if (standardTaker is { } taker) SetupPenalty(taker, standardSide);
        if (crowd.Alive() is { } people) SeatSupporters(people); // each behind the goal that their team shoots at
        goalkeeperHasBall = false;
    }

    /// <summary>Whoever stood between the area and the camera would put his head into the picture.</summary>
    private void WaitBehindCamera(Team team)
    {
        const float camera = 34;
        float end = standardSide == FieldSide.Left ? -1 : 1;
        foreach (SoccerPlayer? p in team.Players)
        {
            if (p is { Type: FieldObjectType.FieldPlayer } && p.Position.X * end is > camera and var x)
                p.Position = p.Position with { X = end * (2 * camera - x) };
        }
    }

    private void AllowPenalty()
    {
        outcomeIsSaid = false;
        ExplainPenalty(() =>
        {
            mayBeTaken = true;
            if (State == GameState.PenaltyDefending) WaitForComputer(standardTaker); else ShowHandForKick();
        });
    }

    private void SetupPenalty(SoccerPlayer taker, FieldSide spot)
    {
        if (Stad is not { } stadium) return;
        int s = (int)spot;
        Team own = taker.ParentTeam!, others = Opponents(own);
        // Whichever half his team defended before: the other keeper now stands in the goal that is shot at.
        if (others.FieldSide != spot)
        {
            foreach (Team team in BothTeams)
            {
                team.FieldSide = team.FieldSide.Other();
                team.SetupBrankarByFieldSide();
            }
        }
        TurnLight(spot == FieldSide.Right ? -25 : 155);
        VirtualCameraDirector.SwitchCamera(spot == FieldSide.Right ? Core.VirtualCamera_PenaltyRight : Core.VirtualCamera_PenaltyLeft);
        PlaceBall(stadium.BallPenaltyPoint(s));
        taker.SetPosition(stadium.PlayerPenaltyPoint(s), useDefaultY: true);
        taker.SetAngle(stadium.Side(s).PlayerPenaltyPoint.Yaw);
        taker.GiveBall(Ball);
        Ball.LieAt(stadium.BallPenaltyPoint(s));
        if (Controls is { } controls)
        {
            controls.InputEnabled = true;
            SwitchControls();
            bool arrow = AimsWithArrow;
            if (own.IsPlayerControlled) controls.SetupControls(Can.Shoot | Can.AlwaysSwipeSlide | (arrow ? Can.Move : Can.None));
            else controls.SetupControls(Can.Jump | Can.Move | Can.AlwaysSwipeSlide);
            if (own.IsPlayerControlled && !arrow) controls.SetSwipeClampType(SwipeClampType.DownUp); else controls.ResetSwipeClampType();
        }
        if (own.IsPlayerControlled)
        {
            SwitchControlledPlayer(taker, ignoreTimer: true, force: true);
            PenaltyArrow.Setup(stadium.BallPenaltyPoint(s), spot == FieldSide.Left ? 180 : 0);
            PenaltyArrow.SetConstraintsX(-WidestPenalty, WidestPenalty);
            PenaltyArrow.SetConstraintsY(5, HighestPenalty);
            SetShootingArrow(0, PenaltyElevation, false);
            if (AimsWithArrow) PenaltyArrow.Show();
        }
        else SwitchControlledPlayer(others.Brankar, ignoreTimer: true, force: true);
        ControlledPlayer?.Controller.EnableArrow(false);
    }

    /// <summary>The ball has left the spot.</summary>
    public void PenaltyShotStart(bool attacking)
    {
        mayBeTaken = false;
        PenaltyArrow.Hide();
        if (!attacking) return;
        Screens.Hand.DisableHand();
        HideControls();
    }

    // ---------------------------------------------------------------- what becomes of it

    private bool HomeKicks => standardTaker?.ParentTeam == HomeTeam;

    private void MarkAttempt(bool success) => (HomeKicks ? Score.HomePenalties : Score.AwayPenalties).AddAttempt(success);

    private void PenaltyScored()
    {
        goalScorer = standardTaker;
        (goalScorerId, assisterId, wasOwnGoal) = (standardTaker?.ID ?? 0, 0, false);
        isGoal = true;
        Sounds?.PlayRandomSoundOfType(SoundType.PratciseCheckpoint);
        CheerFor(home: HomeKicks);
        HideControls();
        if (standardTaker is not { ParentTeam: { } team } scorer) return;
        Run(ShowPenaltyScorer(scorer, team));
        MarkAttempt(true);
        if (team.IsPlayerControlled) (IsPratciseShootout ? Deed.LessonGoal : Deed.PenaltyGoal).Tell();
    }

    /// <summary>First the ball in the net, then the man who put it there.</summary>
    private IEnumerator<Wait> ShowPenaltyScorer(SoccerPlayer scorer, Team team)
    {
        yield return Wait.Seconds(0.6f);
        ShowStadiumScreens(false);
        VirtualCameraDirector.GoalInShootout(team.FieldSide, scorer.Object);
        scorer.Controller.LookAt(scorer.Position + VirtualCameraDirector.vCameras[VirtualCameraDirector.vCamerasUsed[^1]].FollowOffset.Flat());
        scorer.Controller.Celebrate(true, run: false, 0);
        ShowGoalInfo();
        afterTap = LeavePenalty;
    }

    private void LeavePenalty()
    {
        Screens.GoalScorer.Hide();
        ShootoutNext();
    }

    private void PenaltySaved()
    {
        if (isGoal || waitForGoalkeeper || Screens.Transition.IsAnimating) return;
        if (State == GameState.PenaltyDefending) (IsPratciseShootout ? Deed.LessonSave : Deed.PenaltySave).Tell();
        standardTaker?.Controller.Cry(true, true, 0);
        SayOutcome("game_kick_saved");
        MarkAttempt(false);
        waitForGoalkeeper = true;
    }

    /// <summary>A kick that was neither scored nor caught counts once the ball rests, or once everybody has read what became of it.</summary>
    public void BallStopped()
    {
        if (!IsPenaltyShootout || isGoal || mayBeTaken || waitingForAI || waitForGoalkeeper || isMatchFinishing
            || Screens.Transition.IsAnimating || Ball.HasOwner) return;
        if (!outcomeIsSaid)
        {
            KickHasFailed();
            return;
        }
        MarkAttempt(false);
        ShootoutNext();
    }

    private void KickHasFailed()
    {
        if (outcomeIsSaid || isGoal) return;
        SayOutcome(Ball.WasReflected ? "game_kick_saved" : "game_kick_missed");
        standardTaker?.Controller.Cry(true, true, 0);
        Run(GoOnSoon());
    }

    private IEnumerator<Wait> GoOnSoon()
    {
        yield return Wait.Seconds(TimeToRead);
        BallStopped();
    }

    /// <summary>Off the keeper or the woodwork, back into the field.</summary>
    private bool ComesBack => Ball is { HasOwner: false, IsMoving: true } && MathF.Abs(Ball.Position.X) < PitchMeasures.HalfLength
        && Ball.Movement.Body.Velocity.X * Ball.Position.X < 0;

    /// <summary>Once for each kick. Good news for the user are green.</summary>
    private void SayOutcome(string key)
    {
        if (outcomeIsSaid || isGoal) return;
        outcomeIsSaid = true;
        Screens.Verdict.Say(key, standardTaker?.ParentTeam is { IsPlayerControlled: true } ? Theme.Failure : Theme.Success);
    }

    // ---------------------------------------------------------------- who is next

    private void ShootoutNext()
    {
        if (isMatchFinishing || Screens.Transition.IsAnimating) return;
        if (ShootoutIsDecided()) EndShootout(); else NextPenalty();
    }

    private bool ShootoutIsDecided()
    {
        int lead = Score.HomePenalties.Scored - Score.AwayPenalties.Scored, n = currentPenaltyAttempt;
        if (!Score.BothHadPenaltyAttempt)
        {
            int left = Kicks + 1 - n; // that the away side still has of its five
            return n <= Kicks && (lead > left || -lead >= left);
        }
        // A full round: the side behind has as many kicks left as rounds are to come.
        if (n >= Kicks ? lead != 0 : Math.Abs(lead) > Kicks - n) return true;
        if (n % Kicks == 0) Score.ClearPenaltyAttempts();
        currentPenaltyAttempt++;
        return false;
    }

    private void NextPenalty()
    {
        if (!isGoal) Sounds?.PlayRandomSoundOfType(SoundType.PratciseCheckpointFail);
        isGoal = false;
        if (standardTaker is { } last)
        {
            last.Controller.Celebrate(false);
            last.Controller.Cry(false);
            last.ParentTeam!.Brankar?.Controller.ResetPosition();
            standardTaker = Opponents(last.ParentTeam).GetPenaltyShooter();
        }
        State = standardTaker?.ParentTeam is { IsPlayerControlled: true } ? GameState.PenaltyAttacking : GameState.PenaltyDefending;
        standardSide = standardSide.Other();
        Wipe(PlacePenalty, AllowPenalty);
    }

    private void EndShootout()
    {
        isGoal = false;
        int lead = Score.HomePenalties.Scored - Score.AwayPenalties.Scored;
        if (!IsPratciseShootout) (lead > 0 == TeamA.IsPlayerControlled ? Deed.ShootoutWon : Deed.ShootoutLost).Tell();
        (isMatchFinishing, matchFinishingTimer) = (true, 0);
        Sounds?.PlayRandomSoundOfType(SoundType.WhistleShortLong);
    }
}
