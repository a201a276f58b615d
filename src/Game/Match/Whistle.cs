using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Rules;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Match;

/// <summary>The whistle that ends a period, and what comes next: the other half, extra time, penalties or the result.</summary>
internal sealed class Whistle(Game game) : MatchPart(game)
{
    private const float MatchFinishingTimeout = 2;
    /// <summary>Seconds before the result: score and hints have gone when it comes.</summary>
    private const float ClearsPicture = 0.3f;

    private float matchFinishingTimer;

    /// <summary>Everybody goes in; the result is about to come.</summary>
    public bool IsMatchFinishing { get; private set; }
    /// <summary>The match is over and its result has been handed on.</summary>
    public bool IsOver { get; private set; }

    private MatchClock Clock => Game.Clock;
    /// <summary>No extra time follows, and no penalties.</summary>
    private bool EndsMatch => (Clock.IsFullTime || Clock.IsSecondOverTimeEnd) && !Game.Report.NeedsWinner;

    /// <summary>The referee whistles: this period is over.</summary>
    public void UpdateCanGameFinish()
    {
        Blow();
        Game.CameraFollow.Freeze();
        Game.Surroundings.Applaud();
        Stad?.FieldEntryBanner?.SetActive(false); // they go in
        foreach (Team team in BothTeams)
        {
            team.StopAllPlayers(force: false, includeGoalkeeper: true);
            team.DoSatne();
        }
        if (EndsMatch && Game.Winners is { } winners) Game.Ceremony.HearWhistle(winners);
        Ball.HideTargetMarker();
        Game.TurnOffControlledPlayer();
        Game.PlayerNames.NamesEnabled = false; // nobody is steered any more
        Game.PlayerSelector.SetAnchor(null);
        Game.EnemyPlayerSelector.SetAnchor(null);
        BeginEnd();
    }

    /// <summary>All hear that no more is played, also while they celebrate a goal with the last kick: over that joy no word says so.</summary>
    public void Blow()
    {
        Game.EndPeriod();
        Sounds?.PlayRandomSoundOfType(SoundType.WhistleShortLong);
        if (Game.GoalScene.IsOn) return;
        Screens.Verdict.Say(Clock.IsHalfTime || Clock.IsFirstOverTimeEnd ? "game_halftime" : "game_fulltime",
            Theme.Azure, seconds: MatchFinishingTimeout);
    }

    /// <summary>Also without a sound: the last penalty has decided.</summary>
    public void BeginEnd() => (IsMatchFinishing, matchFinishingTimer) = (true, 0);

    /// <summary>In every frame from that whistle until the result comes.</summary>
    public void UpdateMatchFinishing()
    {
        matchFinishingTimer += Time.DeltaTime;
        if (!Game.IsPenaltyShootout) Ball.Movement.Drop(); // whoever had it lets it lie: it must not roll into a goal that no longer counts
        if (matchFinishingTimer > MatchFinishingTimeout - ClearsPicture) Screens.ToggleGameUi(false);
        if (matchFinishingTimer >= MatchFinishingTimeout) End();
    }

    /// <summary>The period is over for everybody: the result comes, before the last one perhaps with those who have won.</summary>
    public void End()
    {
        IsMatchFinishing = false;
        Game.LastPlay.End();
        foreach (Team team in BothTeams) team.Brankar?.StopAll();
        Ball.Owner?.GiveBall(null); // a goalkeeper has kept it until now
        Game.ToggleGameUi(false);

        Decide();
        Game.CameraFollow.SwitchCameraMode(Core.CameraModeFulltime);
        if (!IsOver || !Game.Ceremony.Begin(Game.Report.WonTrophy)) Screens.Result.Show();
    }

    /// <summary>Is it over, or what comes next? The clock and the result window learn it.</summary>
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
        if (isShootout && score.Total is { } both) // who has lost this match by a goal and won the kicks has not drawn it
            (home, away) = (home - score.HomeScore + both.Home, away - score.AwayScore + both.Away);
        bool overTime = !isShootout && (Clock.IsFirstOverTimeEnd || Clock.IsSecondOverTimeEnd);
        Screens.Result.SetScore(home, away, score.OriginalMatchResult.Home, score.OriginalMatchResult.Away, isShootout, isLesson, overTime);
        if (isShootout && !isLesson) Screens.Result.SetShootout(score.Kicks, score.Total);
        else if (!isShootout && score.Total != null) Screens.Result.SetDecider("match_both", score.Total);
        else Screens.Result.SetDecider(EndsMatch && Clock.IsSecondOverTimeEnd ? "game_after_overtime" : null); // before penalties the title says so
    }
}
