using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Rules;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Match;

/// <summary>The whistle that ends a period, and what follows: the second half, extra time, penalties or the result.</summary>
internal sealed class Whistle(Game game) : MatchPart(game)
{
    private const float MatchFinishingTimeout = 2;
    /// <summary>Seconds before the result appears, so that score and hints are gone by then.</summary>
    private const float ClearsPicture = 0.3f;

    private float matchFinishingTimer;

    /// <summary>The players leave the pitch, and the result is about to appear.</summary>
    public bool IsMatchFinishing { get; private set; }
    /// <summary>The match is over, and its result has been recorded.</summary>
    public bool IsOver { get; private set; }

    private MatchClock Clock => Game.Clock;
    /// <summary>No extra time or shoot-out follows.</summary>
    private bool EndsMatch => (Clock.IsFullTime || Clock.IsSecondOverTimeEnd) && !Game.Report.NeedsWinner;

    /// <summary>The referee ends the period.</summary>
    public void UpdateCanGameFinish()
    {
        Blow();
        Game.CameraFollow.Freeze();
        Game.Surroundings.Applaud();
        Stad?.FieldEntryBanner?.SetActive(false); // the players leave through it
        foreach (Team team in BothTeams)
        {
            team.StopAllPlayers(force: false, includeGoalkeeper: true);
            team.DoSatne();
        }
        if (EndsMatch && Game.Winners is { } winners) Game.Ceremony.HearWhistle(winners);
        Ball.HideTargetMarker();
        Game.TurnOffControlledPlayer();
        Game.PlayerNames.NamesEnabled = false; // nobody is controlled any more
        Game.PlayerSelector.SetAnchor(null);
        Game.EnemyPlayerSelector.SetAnchor(null);
        BeginEnd();
    }

    /// <summary>Blows the whistle, even while players celebrate a goal with the last kick. In that case no text is shown.</summary>
    public void Blow()
    {
        Game.EndPeriod();
        Sounds?.PlayRandomSoundOfType(SoundType.WhistleShortLong);
        if (Game.GoalScene.IsOn) return;
        Screens.Verdict.Say(Clock.IsHalfTime || Clock.IsFirstOverTimeEnd ? "game_halftime" : "game_fulltime",
            Theme.Azure, seconds: MatchFinishingTimeout);
    }

    /// <summary>Also called without a whistle, after the last penalty.</summary>
    public void BeginEnd() => (IsMatchFinishing, matchFinishingTimer) = (true, 0);

    /// <summary>Called every frame from the whistle until the result appears.</summary>
    public void UpdateMatchFinishing()
    {
        const float notices = 0.6f; // seconds; earlier presses were meant for the ball
        matchFinishingTimer += Time.DeltaTime;
        if (matchFinishingTimer > notices && Game.TapOnPitch())
        {
            matchFinishingTimer = MathF.Max(matchFinishingTimer, MatchFinishingTimeout - ClearsPicture);
            Screens.Verdict.Hide();
        }
        if (!Game.IsPenaltyShootout) Ball.Movement.Drop(); // nobody plays the ball any more: it must not roll into a goal that doesn't count
        if (matchFinishingTimer > MatchFinishingTimeout - ClearsPicture) Screens.ToggleGameUi(false);
        if (matchFinishingTimer >= MatchFinishingTimeout) End();
    }

    /// <summary>Ends the period. The result appears, after the last one possibly preceded by the winners' celebration.</summary>
    public void End()
    {
        IsMatchFinishing = false;
        Game.LastPlay.End();
        foreach (Team team in BothTeams) team.Brankar?.StopAll();
        Ball.Owner?.GiveBall(null); // a goalkeeper may still hold it
        Game.ToggleGameUi(false);

        Decide();
        Game.CameraFollow.SwitchCameraMode(Core.CameraModeFulltime);
        if (!IsOver || !Game.Ceremony.Begin(Game.Report.WonTrophy)) Screens.Result.Show();
    }

    /// <summary>Decides whether the match is over or what comes next, and tells the clock and the result window.</summary>
    private void Decide()
    {
        bool isShootout = Game.IsPenaltyShootout, endOfRegularTime = Clock.IsFullTime, endOfExtraTime = Clock.IsSecondOverTimeEnd;
        bool needsWinner = !isShootout && (endOfRegularTime || endOfExtraTime) && Game.Report.NeedsWinner;
        bool extraTimeDue = needsWinner && endOfRegularTime, shootoutDue = needsWinner && endOfExtraTime;
        Announce(shootoutDue, extraTimeDue);
        ShowScore();

        IsOver = isShootout || (!needsWinner && (endOfRegularTime || endOfExtraTime));
        if (IsOver) Game.Report.HandIn();
        else if (extraTimeDue)
        {
            Clock.SetFullTime();
            Game.Score.OriginalMatchResult = (Game.Score.HomeScore, Game.Score.AwayScore);
        }
        else if (Clock.IsFirstOverTimeEnd) Clock.SetFirstOverTimeEnd();
        else if (!shootoutDue)
        {
            Clock.SetHalfTime();
            Game.Report.Keep();
        }
        Game.Report.Show(IsOver);
        Game.Shootout.End();
    }

    private void Announce(bool shootoutDue, bool extraTimeDue)
    {
        if (Clock.IsHalfTime) Screens.Result.SetHalfTime();
        else if (Clock.IsFirstOverTimeEnd) Screens.Result.SetOverTime(false, false);
        else if (Clock.IsSecondOverTimeEnd && !Game.IsPenaltyShootout) Screens.Result.SetOverTime(shootoutDue, true);
        else Screens.Result.SetFullTime(shootoutDue, extraTimeDue);
        Screens.Result.ResetValues();
    }

    private void ShowScore()
    {
        Game.Scoreboards.NameScorers();
        MatchScore score = Game.Score;
        bool isShootout = Game.IsPenaltyShootout, isLesson = Game.IsPratciseShootout;
        (int home, int away) = isLesson ? score.Kicks : score.Final; // a lesson has no goals
        if (isShootout && score.Total is { } both) // a team that lost this match by a goal and won the shoot-out: show the total, or it would look like a draw
            (home, away) = (home - score.HomeScore + both.Home, away - score.AwayScore + both.Away);
        bool overTime = !isShootout && (Clock.IsFirstOverTimeEnd || Clock.IsSecondOverTimeEnd);
        Screens.Result.SetScore(home, away, score.OriginalMatchResult.Home, score.OriginalMatchResult.Away, isShootout, isLesson, overTime);
        if (isShootout && !isLesson) Screens.Result.Words.SetShootout(score.Kicks, score.Total);
        else if (!isShootout && score.Total != null) Screens.Result.Words.SetDecider("match_both", score.Total);
        else Screens.Result.Words.SetDecider(EndsMatch && Clock.IsSecondOverTimeEnd ? "game_after_overtime" : null); // before penalties the title says so
    }
}
