using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Scenery;

namespace Corvane.Dravolin.Match;

/// <summary>When a period may end, the last whistle, what follows it, and what the result earns.</summary>
public sealed partial class Game
{
    private const float MatchFinishingTimeout = 2;
    /// <summary>So long a ball that was under way at the end must have been held before the whistle.</summary>
    private const float HeldBeforeWhistle = 0.5f;

    private bool canWaitForOwnerChange, waitForBallOwnerChange, ballOwnerChanged;
    private float ballChangeTimer;
    private bool isMatchFinishing, waitingForTapFinal;
    private float matchFinishingTimer;
    private IRewards rewards = new NoRewards();

    /// <summary>The match is over and its result has been handed on.</summary>
    public bool IsOver { get; private set; }
    public bool SkipAfterMatchAd { get; set; }

    // ---------------------------------------------------------------- may it end now?

    private void ValidateOwnerChange() => canWaitForOwnerChange = Clock.ShouldFinish;

    private void ResetOwnerChangeWatch() =>
        (canWaitForOwnerChange, waitForBallOwnerChange, ballOwnerChanged, ballChangeTimer) = (false, false, false, 0);

    /// <summary>Time is up and the present play allows the whistle.</summary>
    public bool GameShouldFinish => Clock.ShouldFinish && GameCanFinish;

    /// <summary>Nobody is whistled off during an attack, nor before a restart has found its man.</summary>
    private bool GameCanFinish
    {
        get
        {
            if (!isPlaying || LockedByKickoff) return false;
            if (Ball.Owner is SoccerPlayer holder)
            {
                if (ballOwnerChanged) return ballChangeTimer > HeldBeforeWhistle;
                if (holder.IsLocked) return false;
                if (holder.Type == FieldObjectType.Goalkeeper) return true;
                if (Stad is not { } stadium || holder.ParentTeam is not { } team) return !canWaitForOwnerChange;
                if (!stadium.IsInAttackingPosition(holder.Position, (int)team.FieldSide)) return true;
                return holder.Controller.IsInactive && !canWaitForOwnerChange;
            }
            if (Ball.IsMoving) return false;
            bool attacked = Stad?.IsInAttackingPosition(Ball.Position) ?? false;
            return (!attacked || Ball.IsInactive) && !canWaitForOwnerChange;
        }
    }

    private bool UpdateWhistleTest()
    {
        if (ballOwnerChanged && Ball.HasOwner) ballChangeTimer += Time.DeltaTime;
        if (!Ball.HasOwner && Ball.IsMoving && canWaitForOwnerChange && !waitForBallOwnerChange)
            (waitForBallOwnerChange, canWaitForOwnerChange, ballOwnerChanged, ballChangeTimer) = (true, false, false, 0);
        return GameCanFinish;
    }

    // ---------------------------------------------------------------- the whistle and after it

    private void BlowFinalWhistle()
    {
        Clock.PausePlaying();
        GameIsRunning = false;
        afterTap = null;
        SetPlaying(false);
        CameraFollow.Freeze();
        Sounds?.PlayRandomSoundOfType(SoundType.WhistleShortLong);
        crowd?.Applaud();
        foreach (Team team in BothTeams)
        {
            team.StopAllPlayers(force: false, includeGoalkeeper: true);
            team.DoSatne();
        }
        Ball.HideTargetMarker();
        TurnOffControlledPlayer();
        (isMatchFinishing, matchFinishingTimer) = (true, 0);
    }

    private void UpdateMatchFinishing()
    {
        matchFinishingTimer += Time.DeltaTime;
        if (matchFinishingTimer < MatchFinishingTimeout) return;
        isMatchFinishing = false;
        ResetOwnerChangeWatch();
        foreach (Team team in BothTeams) team.Brankar?.StopAll();
        ToggleGameUi(false);

        bool endOfRegularTime = Clock.IsFullTime, endOfExtraTime = Clock.IsSecondOverTimeEnd;
        bool needsWinner = !IsPenaltyShootout && (endOfRegularTime || endOfExtraTime) && NeedsWinner;
        bool extraTimeDue = needsWinner && endOfRegularTime, shootoutDue = needsWinner && endOfExtraTime;
        AnnouncePeriod(shootoutDue, extraTimeDue);
        ShowFinalScore();

        IsOver = IsPenaltyShootout || (!needsWinner && (endOfRegularTime || endOfExtraTime));
        if (IsOver) RecordResult();
        else if (extraTimeDue) Clock.SetFullTime();
        else if (Clock.IsFirstOverTimeEnd) Clock.SetFirstOverTimeEnd();
        else if (!shootoutDue) Clock.SetHalfTime();

        Screens.Result.SetValues(pause: false);
        if (!waitingForTapFinal) Screens.Result.Show();
        IsPenaltyShootout = false;
        CameraFollow.SwitchCameraMode(waitingForTapFinal ? Core.CameraModeTrophyCelebration : Core.CameraModeFulltime);
    }

    /// <summary>Friendly matches and finals are played to a decision, league matches are not.</summary>
    private bool NeedsWinner => Score.HomeScore == Score.AwayScore && GameInfo.Instance is var info && info.GameType switch
    {
        GameType.QuickMatch or GameType.Pratcise => true,
        GameType.Tournament => info is { Stage: Core.TournamentStagePlayOff, Round: 3 },
        GameType.LoC => info.Stage == 6,
        _ => false,
    };

    private void AnnouncePeriod(bool shootoutDue, bool extraTimeDue)
    {
        if (Clock.IsHalfTime) Screens.Result.SetHalfTime();
        else if (Clock.IsFirstOverTimeEnd) Screens.Result.SetOverTime(false, false);
        else if (Clock.IsSecondOverTimeEnd && !IsPenaltyShootout) Screens.Result.SetOverTime(shootoutDue, true);
        else Screens.Result.SetFullTime(shootoutDue, extraTimeDue);
        Screens.Result.ResetValues();
    }

    /// <summary>A shoot-out counts as one goal for its winner.</summary>
    private (int Home, int Away) FinalScore => !IsPenaltyShootout ? (Score.HomeScore, Score.AwayScore)
        : (originalMatchResult.Home + (Score.HomeScore > Score.AwayScore ? 1 : 0), originalMatchResult.Away + (Score.AwayScore > Score.HomeScore ? 1 : 0));

    private void ShowFinalScore()
    {
        (int home, int away) = FinalScore;
        bool overTime = !IsPenaltyShootout && (Clock.IsFirstOverTimeEnd || Clock.IsSecondOverTimeEnd);
        Screens.Result.SetScore(home, away, originalMatchResult.Home, originalMatchResult.Away, IsPenaltyShootout, false, overTime);
    }

    // ---------------------------------------------------------------- what it earns

    private void RecordResult()
    {
        GameInfo info = GameInfo.Instance;
        (int home, int away) = FinalScore;
        (int my, int their) = info.HomeTeamIsPc ? (home, away) : (away, home);
        bool won = my > their;
        foreach (Team team in BothTeams) team.StopAllPlayers(force: false, includeGoalkeeper: true);
        PenaltyArrow.Hide();
        if (info.GameType == GameType.QuickMatch && won) RewardQuickMatch(info);

        if (home != away)
        {
            (home > away ? HomeTeam : AwayTeam).Celebrate(true);
            (home > away ? AwayTeam : HomeTeam).Cry(true);
            CheerFor(home > away);
        }
        if (!won) return;
        if (their == 0) rewards.Quest(Core.QuestCleanSheetMatches);
        Sounds?.PlayRandomSoundOfType(SoundType.GoalCheer);
    }

    private void RewardQuickMatch(GameInfo info)
    {
        if (info.StadiumID == 2) rewards.Achievement(Core.AchievementQuickMatchWinLondonId);
        if (info.StadiumID == 1) rewards.Achievement(Core.AchievementQuickMatchWinRioId);
        WeatherType sky = weather?.StadionWeather ?? WeatherType.None;
        if (sky == WeatherType.Snow) rewards.Achievement(Core.AchievementQuickMatchWinSnowyWeatherId);
        if (sky == WeatherType.Rain) rewards.Achievement(Core.AchievementQuickMatchWinRainyWeatherId);
        if (sky == WeatherType.Sunny) rewards.Achievement(Core.AchievementQuickMatchWinSunnyWeatherId);
        rewards.Quest(Core.QuestQuickMatchGame, (int)sky, info.StadiumID);
        rewards.Achievement(info.SpecialMode switch
        {
            SpecialMode.MaxPower => Core.AchievementQuickMatchWinThunderKicksId,
            SpecialMode.RandomPower => Core.AchievementQuickMatchWinCrazyPowerId,
            SpecialMode.BouncyBall => Core.AchievementQuickMatchWinBouncyBallId,
            SpecialMode.NoGoalies => Core.AchievementQuickMatchWinZeroDefenseId,
            SpecialMode.FastPlayers => Core.AchievementQuickMatchWinUltraRushId,
            _ => Core.AchievementQuickMatchWinClassicId,
        });
    }

    /// <summary>The tap after a trophy was lifted.</summary>
    private void EndCeremony()
    {
        waitingForTapFinal = false;
        Screens.TapToContinue.Hide();
        Screens.Result.Show();
    }

    protected override void BeforeLoadingMenu(bool finished)
    {
        Screens.TapToPlay.Hide();
        Screens.Result.Hide();
        foreach (Team team in BothTeams) team.ForceStopAllPlayers();
    }

    // ---------------------------------------------------------------- what play itself earns

    private void CountGoal()
    {
        GameType type = GameInfo.Instance.GameType;
        if (type == GameType.QuickMatch) rewards.Quest(Core.QuestQuickMatchGoals);
        rewards.Achievement(Core.AchievementGeneralGoalsId);
        if (type == GameType.Tournament) rewards.Achievement(Core.AchievementTournamentGoalsId);
        if (type == GameType.LoC) rewards.Achievement(Core.AchievementChampionsGoalsId);
        if (type == GameType.Copa) rewards.Achievement(Core.AchievementCopaGoalsId);
    }

    /// <summary>The user's men report what they did; passes come from the statistics.</summary>
    public void StatUpdated(int side, GameStatType type, bool complete)
    {
        if (!complete) return;
        switch (type)
        {
            case GameStatType.Pass:
                if (State != GameState.Match || !(side == 0 ? HomeTeam : AwayTeam).IsPlayerControlled) break;
                rewards.Achievement(Core.AchievementGeneralPassesId);
                rewards.Quest(Core.QuestPasses);
                break;
            case GameStatType.Tackle:
                rewards.Achievement(Core.AchievementGeneralTacklesId);
                rewards.Quest(Core.QuestTackles);
                break;
            case GameStatType.SlideTackle:
                rewards.Achievement(Core.AchievementGeneralSlidesId);
                rewards.Quest(Core.QuestSlides);
                break;
            case GameStatType.Trick:
                rewards.Achievement(Core.AchievementGeneralTrickPlayersId);
                rewards.Quest(Core.QuestTricks);
                break;
            case GameStatType.Aut: rewards.Achievement(Core.AchievementGeneralThrowInsId); break;
            case GameStatType.Corner: rewards.Achievement(Core.AchievementGeneralCornerKicksId); break;
        }
    }

    public void TrickShown(TeamSide side) => StatUpdated((int)side, GameStatType.Trick, true);

    public void RanWithBall(float distance)
    {
        float metres = distance * Core.MetersToPixels;
        if (metres <= 0.0001f || GameInfo.Instance.GameType == GameType.Pratcise) return;
        rewards.Achievement(Core.AchievementGeneralDistanceId, metres);
        rewards.Quest(Core.QuestDistance, value: metres);
    }
}
