using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Rules;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Match.Restarts;

/// <summary>The penalty shoot-out. The teams take turns, home team first, each at its own end. Best of five, then pair by pair.</summary>
internal sealed class Shootout(Game game) : MatchPart(game)
{
    private const float LeftByNet = 0.08f; // share of its speed that a missed ball keeps in the nets behind the goals

    // Seconds.
    private const float TimeToRead = 1.4f; // the outcome of every kick is shown for at least this long
    private const float TimeForRule = 3;
    private const float TimeForKeys = 2.5f; // the computer's first kick waits, so that the user can read which keys dive
    private const float DecidingGoalTime = 4; // the deciding goal
    private const float JoyTime = 6; // the scorer, if the user doesn't tap

    /// <summary>The outcome of this kick has been shown.</summary>
    private bool outcomeIsSaid;
    /// <summary>The goalkeeper has caught the ball and is shown for a moment.</summary>
    private bool waitForGoalkeeper;
    private bool keysAreRead;
    private float heldFor;

    public bool IsOn { get; private set; }
    /// <summary>Counted from 1. Both teams kick in each round.</summary>
    public int CurrentPenaltyAttempt { get; private set; }

    /// <summary>All kicks so far, home team first: scored or not.</summary>
    public IReadOnlyList<bool> Kicks => kicks;
    private readonly List<bool> kicks = [];

    private readonly ShootoutStage stage = new(game);
    private readonly ShootoutFeelings feelings = new(game);

    private SetPiece SetPiece => Game.SetPiece;
    private SoccerPlayer? Taker => SetPiece.StandardTaker;
    private MatchScore Score => Game.Score;
    private GoalScene Goal => Game.GoalScene;
    private ShootoutLesson Lesson => Game.ShootoutLesson;

    public void Begin()
    {
        (IsOn, CurrentPenaltyAttempt) = (true, Math.Max(CurrentPenaltyAttempt, 1));
        if (IsDecided) // the user left before the result was shown
        {
            Game.Whistle.End();
            return;
        }
        Screens.Result.Hide();
        Game.SwitchState(Kicking.IsPlayerControlled ? GameState.PenaltyAttacking : GameState.PenaltyDefending);
    }

    private bool IsDecided => Score.IsShootoutDecided(CurrentPenaltyAttempt);
    private Team Kicking => kicks.Count % 2 == 0 ? Game.TeamA : Game.TeamB;

    public void Enter()
    {
        Game.PowerBooster.SetMode(PowerBoosterMode.Penalty);
        foreach (Team team in BothTeams) team.ResetPenaltyShooters();
        Score.OriginalMatchResult = (Score.HomeScore, Score.AwayScore);
        Screens.Clock.Show(false);
        for (int i = 0; i < kicks.Count; i++) (i % 2 == 0 ? Game.TeamA : Game.TeamB).GetPenaltyShooter(); // they have already taken a kick
        SetPiece.StandardTaker = Kicking.GetPenaltyShooter();
        SetPiece.StandardSide = kicks.Count % 2 == 0 ? FieldSide.Left : FieldSide.Right;
        Controls?.LockJoystick(true);
        Goal.End();
        // The final whistle has stopped the match cameras, but the shoot-out needs them.
        Cameras.ToggleOldCamFollow(false);
        Cameras.ToggleBrain(true);
        Game.Wipe.WithScore(stage.Set, Allow);
    }

    public void UpdateGameStatePenalty()
    {
        if (Controls is { HasChosenDive: true }) SetPiece.WaitNoLonger();
        if (Game.NextTap.IsAwaited)
        {
            if (Screens.GoalScorer.IsShowing) Game.NextTap.KeepForLater(); else Game.NextTap.UpdateWaitForTap();
        }
        else if (waitForGoalkeeper)
        {
            heldFor += Time.DeltaTime;
            if (heldFor < TimeToRead || Ball.Owner is not SoccerPlayer { Controller.IsReady: true }) return;
            waitForGoalkeeper = false;
            ShootoutNext();
        }
        else if (SetPiece.ComputerKicks()) Lesson.ShowHandForSave();
        else if (!SetPiece.MayBeTaken && !Game.Wipe.IsOn && ComesBack) HasFailed();
        if (!Goal.IsOn) KeepInPicture();
    }

    /// <summary>Slows the ball down behind the goal, so that everybody sees where it went.</summary>
    private void KeepInPicture()
    {
        const float net = PitchMeasures.HalfLength + PitchMeasures.BoardDistance - 1.5f;
        if (Ball is not { HasOwner: false, IsMoving: true } || MathF.Abs(Ball.Position.X) < net) return;
        Vector3 way = Ball.Movement.Body.Velocity;
        if (way.X * Ball.Position.X > 0)
            Ball.Movement.Body.Velocity = new Vector3(-way.X * LeftByNet, MathF.Min(way.Y, -Ball.Position.Y), way.Z * LeftByNet);
    }

    /// <summary>Ends the shoot-out when its result is known.</summary>
    public void End()
    {
        IsOn = false;
        Game.CameraFollow.BlurEffect(false);
    }

    // ---------------------------------------------------------------- taking a kick

    private void Allow()
    {
        outcomeIsSaid = false;
        if (kicks.Count == 2 * PenaltyAttempts.Regular) Screens.Verdict.Say("game_pair_decides", Theme.Azure, isSmall: true, seconds: TimeForRule);
        Lesson.Explain(() =>
        {
            SetPiece.MayBeTaken = true;
            if (Game.State == GameState.PenaltyDefending) AwaitComputersKick(); else Lesson.ShowHandForKick();
        });
    }

    private void AwaitComputersKick()
    {
        SetPiece.WaitForComputer(Taker, longer: keysAreRead || Lesson.IsOn || Controls is not { Task: SetPieceTask.Save } ? 0 : TimeForKeys);
        keysAreRead = true;
    }

    /// <summary>The ball has been kicked.</summary>
    public void HasBeenKicked(bool byUser)
    {
        SetPiece.MayBeTaken = false;
        Game.PenaltyArrow.Hide();
        if (!byUser) return;
        Screens.Hand.DisableHand();
        Game.HideControls();
    }

    // ---------------------------------------------------------------- outcome

    /// <summary>The ball has been kicked, and the outcome isn't decided yet.</summary>
    private bool IsKickUnderWay => IsOn && !SetPiece.MayBeTaken && !SetPiece.WaitingForAI && !waitForGoalkeeper
        && !Goal.IsOn && !Game.Wipe.IsOn && !Game.Whistle.IsMatchFinishing;

    private void Mark(bool success)
    {
        (kicks.Count % 2 == 0 ? Score.HomePenalties : Score.AwayPenalties).AddAttempt(success);
        kicks.Add(success);
    }

    public void Scored()
    {
        Goal.Remember(Taker, Taker?.ID ?? 0, ownGoal: false);
        Sounds?.PlayRandomSoundOfType(SoundType.PratciseCheckpoint);
        Game.Surroundings.CheerFor(Taker?.ParentTeam == Game.HomeTeam ? Game.HomeTeam : Game.AwayTeam);
        Game.HideControls();
        if (Taker is not { ParentTeam: { } team } scorer) return;
        Game.Opponents(team).Brankar?.Controller.Cry(true);
        Mark(true);
        Run(ShowScorer(scorer, team));
        if (team.IsPlayerControlled) (Lesson.IsOn ? Deed.LessonGoal : Deed.PenaltyGoal).Tell();
    }

    /// <summary>Shows the ball in the net first, and then the scorer.</summary>
    private IEnumerator<Wait> ShowScorer(SoccerPlayer scorer, Team team)
    {
        yield return Wait.Seconds(0.6f);
        feelings.ShowJoy(scorer, team);
        Goal.ShowGoalInfo();
        if (IsDecided) SayWinner(team);
        Game.NextTap.Await(LeaveScorer, without: static seenFor => seenFor > JoyTime);
    }

    private void SayWinner(Team winners)
    {
        if (!Game.UsersTeam.IsPlayerControlled) return;
        bool won = winners.IsPlayerControlled;
        Screens.Verdict.Say(won ? "match_win" : "match_loss", won ? Theme.Success : Theme.Failure, seconds: DecidingGoalTime);
    }

    private void LeaveScorer()
    {
        Screens.GoalScorer.Hide();
        ShootoutNext();
    }

    /// <summary>A goalkeeper has caught the ball.</summary>
    public void Saved()
    {
        heldFor = 0;
        if (Goal.IsOn || waitForGoalkeeper || Game.Wipe.IsOn) return;
        if (Game.State == GameState.PenaltyDefending) (Lesson.IsOn ? Deed.LessonSave : Deed.PenaltySave).Tell();
        feelings.ShowSorrow();
        Say("game_kick_saved");
        Game.HideControls();
        Mark(false);
        if (IsDecided) Finish(); else waitForGoalkeeper = true;
    }

    /// <summary>
    /// A kick that was neither scored nor caught counts as missed when the ball stops, or when the outcome has been shown long enough.
    /// </summary>
    public void BallStopped()
    {
        if (!IsKickUnderWay || Ball.HasOwner) return;
        if (!outcomeIsSaid)
        {
            HasFailed();
            return;
        }
        Mark(false);
        ShootoutNext();
    }

    public void HasFailed()
    {
        if (outcomeIsSaid || Goal.IsOn) return;
        Say(Ball.WasReflected ? "game_kick_saved" : "game_kick_missed");
        Game.HideControls();
        feelings.ShowSorrow();
        Run(GoOnSoon());
    }

    private IEnumerator<Wait> GoOnSoon()
    {
        yield return Wait.Seconds(TimeToRead);
        BallStopped();
    }

    /// <summary>The ball bounces back into the field from the goalkeeper or the frame.</summary>
    private bool ComesBack => Ball is { HasOwner: false, IsMoving: true } && MathF.Abs(Ball.Position.X) < PitchMeasures.HalfLength
        && Ball.Movement.Body.Velocity.X * Ball.Position.X < 0;

    /// <summary>Shows the outcome once for each kick, in green if it is good for the user.</summary>
    private void Say(string key)
    {
        if (outcomeIsSaid || Goal.IsOn) return;
        outcomeIsSaid = true;
        Screens.Verdict.Say(key, Taker?.ParentTeam is { IsPlayerControlled: true } ? Theme.Failure : Theme.Success);
    }

    // ---------------------------------------------------------------- leaving and continuing

    /// <summary>Records the kicks. If the user leaves while the ball is in the air, that kick counts against him.</summary>
    public IReadOnlyList<bool> Leave()
    {
        if (IsKickUnderWay) Mark(!outcomeIsSaid && Game.State == GameState.PenaltyDefending);
        return kicks;
    }

    /// <summary>Continues after these kicks.</summary>
    public void GoOnAfter(IEnumerable<bool> taken)
    {
        CurrentPenaltyAttempt = 1;
        foreach (bool success in taken)
        {
            Mark(success);
            if (!IsDecided) CountRound();
        }
    }

    // ---------------------------------------------------------------- the next kick

    private void ShootoutNext()
    {
        if (Game.Whistle.IsMatchFinishing || Game.Wipe.IsOn) return;
        if (IsDecided)
        {
            Finish();
            return;
        }
        CountRound();
        NextKick();
    }

    private void CountRound()
    {
        if (!Score.BothHadPenaltyAttempt) return;
        if (CurrentPenaltyAttempt % PenaltyAttempts.Regular == 0) Score.ClearPenaltyAttempts();
        CurrentPenaltyAttempt++;
    }

    private void NextKick()
    {
        if (!Goal.IsOn) Sounds?.PlayRandomSoundOfType(SoundType.PratciseCheckpointFail);
        Goal.End();
        if (Taker is { } last)
        {
            ShootoutFeelings.Calm(last);
            last.ParentTeam!.Brankar?.Controller.ResetPosition();
            SetPiece.StandardTaker = Game.Opponents(last.ParentTeam).GetPenaltyShooter();
        }
        Game.GoOnIn(Taker?.ParentTeam is { IsPlayerControlled: true } ? GameState.PenaltyAttacking : GameState.PenaltyDefending);
        SetPiece.StandardSide = SetPiece.StandardSide.Other();
        Game.Wipe.WithScore(stage.Set, Allow);
    }

    private void Finish()
    {
        Goal.End();
        int lead = Score.HomePenalties.Scored - Score.AwayPenalties.Scored;
        if (!Lesson.IsOn) (lead > 0 == Game.TeamA.IsPlayerControlled ? Deed.ShootoutWon : Deed.ShootoutLost).Tell();
        Game.Whistle.BeginEnd();
        Sounds?.PlayRandomSoundOfType(SoundType.WhistleShortLong);
        if (!kicks[^1] && Taker?.ParentTeam is { } beaten && Game.Opponents(beaten).Brankar is { } keeper) Run(Triumph(keeper));
    }

    /// <summary>If the last kick wasn't scored, the goalkeeper starts the celebration as soon as he is on his feet.</summary>
    private IEnumerator<Wait> Triumph(SoccerPlayer keeper)
    {
        while (!keeper.Controller.IsReady) yield return Wait.Frame;
        if (!Game.Whistle.IsMatchFinishing) yield break;
        SayWinner(keeper.ParentTeam!);
        if (!keeper.IsDummy) keeper.Controller.Celebrate(true);
    }
}
