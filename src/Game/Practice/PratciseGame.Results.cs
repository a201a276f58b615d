using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Practice.Windows;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>How a level ended. None while it is being played.</summary>
public enum LevelResult { None, Success, Failure }

/// <summary>What levels report, and what follows from it.</summary>
public sealed partial class PratciseGame
{
    public const string ObjectivesFormat = "{0}/{1}";
    private const string AttemptsFormat = "{0}/{1}", PratciseSuccessFormat = "{0}   {1}/{2}";
    /// <summary>After this many failures, the player sees the instructions again.</summary>
    private const int SlipsUntilHint = 2;
    /// <summary>Id of the first lesson of the career.</summary>
    private const int FirstLesson = 1;

    private Referee referee = new DrillReferee(0, 0);
    private PhotoCall photoCall = null!;
    private bool resultClicked;
    private int shownSeconds = -1;
    /// <summary>The next attempt starts with the instructions, like the first one.</summary>
    private bool RepeatsInstructions { get; set; }
    /// <summary>False for a level that was started on its own: it belongs to no competition.</summary>
    internal bool CountsForProgress { get; private set; }
    private LevelOutcome booked;
    private int experience;

    /// <summary>Counted from 1.</summary>
    public int ActualAttempts => referee.Attempt;
    /// <summary>Successes so far. Levels get harder with each.</summary>
    public int ActualObjectives => referee.Reached;
    public int NumAttempts => referee.NumAttempts;
    public int NumObjectives => referee.NumObjectives;
    /// <summary>The time on the clock.</summary>
    public float ActualTime { get; private set; }
    public int ActualScore { get; private set; }

    /// <summary>What the player did wrong in this attempt; shown instead of the usual message.</summary>
    public string WhyFailed { get; set; } = "";

    public LevelResult Result { get; private set; }
    /// <summary>Leaving now would lose the successes of an unfinished series. The points of a course only count at its end.</summary>
    public bool HasReachedSomething =>
        Result == LevelResult.None && (referee.Reached > 0 || (ActualScore > 0 && referee.NumObjectives == 0));
    public int Stars { get; private set; }
    /// <summary>The last time, score or number of objectives that the level reported.</summary>
    public float Reward { get; private set; }

    private void ChooseReferee() =>
        referee = ChallengeDef is { } level ? ChallengeReferee.Of(level) : new DrillReferee(Def!.NumObjectives, Def.NumAttempts);

    private void ResetAttempts()
    {
        referee.Reset();
        (ActualTime, ActualScore, Result, Stars) = (0, 0, LevelResult.None, 0);
        UpdateTimer(0);
        UpdateScore(0);
        ShowCounts();
    }

    // ---------------------------------------------------------------- reports from the level

    /// <param name="result">The value that a ranked level reached.</param>
    /// <param name="checkpoint">One objective of an attempt that may go on.</param>
    public void PratciseSuccess(float result = 0, bool checkpoint = false, bool forceWin = false) => Report(true, result, checkpoint, forceWin);

    /// <param name="forceFail">The attempt earns nothing.</param>
    public void PratciseFailed(float result = 0, bool checkpoint = false, bool forceFail = false) => Report(false, result, checkpoint, forceFail);

    private void Report(bool success, float result, bool checkpoint, bool forced)
    {
        Ruling ruling = referee.Judge(success, Reward = result, checkpoint, forced);
        ShowCounts();
        if (ruling.Worthless) UpdateChallengeStars(fail: true);
        if (ruling.Verdict == Verdict.GoesOn) return;
        Phase = ruling.Verdict == Verdict.NextAttempt ? LevelPhase.AttemptOver : LevelPhase.LevelOver;
        if (Phase == LevelPhase.LevelOver) Finish(ruling);
        else if (success && Data is LevelFrame { FlowsOn: true } level)
        {
            FlowOn(level);
            return;
        }
        else if (IsLesson && !success && referee.Slips == SlipsUntilHint) RepeatsInstructions = true;

        if (ruling.Joy)
        {
            if (Phase == LevelPhase.AttemptOver) Sound(SoundType.PratciseCheckpoint);
            string word = Loc.Get(success ? "pratcise_success" : "label_completed"); // he may miss the last ball and still win a star
            bool counts = ChallengeDef == null || (ChallengeDef.Type == LevelChallengeType.Attempts && referee.NumObjectives >= 1);
            Screens.SuccessBlock.Show(counts ? string.Format(PratciseSuccessFormat, word, referee.Reached, referee.NumObjectives) : word);
        }
        else
        {
            Sound(SoundType.PratciseCheckpointFail);
            if (!checkpoint) Screens.FailBlock.Show(WhyFailed.Length > 0 ? WhyFailed : success ? TooFew((int)result) : Loc.Get("pratcise_failed"));
        }
        Data?.StartEmocie(ruling.Joy);
        Answers.ShowEnd();
        if (Phase == LevelPhase.AttemptOver) Screens.TapToContinue.Show(); // at the end of the level, the result appears by itself
    }

    /// <summary>Goes on to the next attempt without a message or a tap.</summary>
    private void FlowOn(LevelFrame level)
    {
        Sound(SoundType.PratciseCheckpoint);
        referee.Attempt++;
        Phase = LevelPhase.Attempt;
        ShowCounts();
        level.FlowOn();
    }

    /// <summary>For a player who reached the end with too few points: shows how many were needed.</summary>
    private string TooFew(int points) => ChallengeDef is { Type: LevelChallengeType.Score } level && level.GetRank(0) is { } easiest
        ? $"{points}/{easiest.Threshold}" : Loc.Get("pratcise_failed");

    /// <summary>A lesson of the career, or a drill from the practice screen.</summary>
    private bool IsLesson => GameType == GameType.Pratcise || (!CountsForProgress && Def!.Drill != BasicsPracticeType.Unknown);

    /// <summary>New players see their first lesson to its end, won or lost, before they can leave.</summary>
    public bool IsFirstLesson => CountsForProgress && CareerDef is CareerDefinition { Id: FirstLesson } && !LevelResults.IsLevelCompleted;

    /// <summary>Volume of the sounds at the end of a level, relative to a match: levels end every minute.</summary>
    private const float EndVolume = 0.6f;

    private void Finish(Ruling ruling)
    {
        bool won = ruling.Verdict == Verdict.Won;
        int before = Leveling.Instance.CurrentXp;
        (Result, Stars) = (won ? LevelResult.Success : LevelResult.Failure, ruling.Stars);
        if (ruling.Worthless) ActualScore = 0; // or the player would read a sufficient score
        if (CountsForProgress) booked = LevelResults.Record(won, ruling.Points);
        if (won)
        {
            if (GameInfo.Instance.DrillId > 0) RecordDrill(Def!.Id); else DrillBook.Won(Def!.Id);
            Sounds?.PlayRandomSoundOfType(SoundType.GoalCheer, strength: EndVolume);
        }
        experience = Leveling.Instance.CurrentXp - before;
        Sounds?.PlayRandomSoundOfType(SoundType.WhistleShortLong, strength: EndVolume);
        Run(ShowResult(won));
    }

    /// <summary>Records a drill from the practice screen. If it was the next one to win, the menu moves on to the drill after it.</summary>
    private static void RecordDrill(int id)
    {
        bool wasNext = DrillBook.Next?.Id == id;
        LevelResults.RecordDrill(id);
        if (wasNext && DrillBook.Next is { } next) GameInfo.Instance.DrillId = next.Id;
    }

    /// <summary>First the whistle and the cheers, then the jingle.</summary>
    private IEnumerator<Wait> ShowResult(bool won)
    {
        yield return Wait.Seconds(0.5f);
        if (won) Sound(SoundType.PratciseSuccess);
        yield return Wait.Seconds(0.5f);
        if (Phase == LevelPhase.LevelOver) PratciseFinished();
    }

    // ---------------------------------------------------------------- the result window

    private int PointsTimes => GameType != GameType.DailyChallenge || !CountsForProgress ? 0
        : ProgressManager.Instance.Get<DailyChallengeProgress>().Save?.DoubleRewards == true ? 2 : 1;

    /// <summary>What all three stars require, shown before play. Empty if the level isn't ranked.</summary>
    public string AskedForAllStars => ChallengeDef is not { } level || level.GetRank(2) is not { } all ? ""
        : level.ClockAt(2) is { Length: > 0 } clock ? string.Format(Loc.Get("challenge_clock"), clock, all.Threshold) : level.WordsOf(all);

    private ResultUIData ResultData => new()
    {
        PointsTimes = PointsTimes, Headway = Headway.After(this),
        Score = ActualScore, Time = ActualTime, Objectives = referee.Reached, Attempts = referee.Attempt,
        AllObjectives = referee.NumObjectives, AllAttempts = referee.NumAttempts, Stars = Stars, Experience = experience,
        OldStars = ChallengeDef == null ? 0 : booked.From, PointsAdded = booked.Points,
    };

    private void PratciseFinished()
    {
        Phase = LevelPhase.Result;
        Screens.HideBlocks();
        Screens.ToggleGameUi(false);
        resultClicked = false;
        bool won = Result == LevelResult.Success;
        SoccerPlayer[] team = [.. Data?.TeamA.Players.OfType<SoccerPlayer>() ?? []];
        if ((ControlledPlayer ?? team.FirstOrDefault()) is { } man)
        {
            TurnOffControlledPlayer();
            PlayerSelector.SetAnchor(null);
            photoCall.Take(man, team, won, Screens.ResultUi.PhotoAt);
        }
        Screens.ResultUi.SetValues(this, ResultData, won, paused: false);
        Screens.ResultUi.Show();
    }

    /// <summary>Handles the first click in the result window and ignores the rest.</summary>
    public void ResultClicked(bool quit)
    {
        if (resultClicked) return;
        resultClicked = true;
        Screens.ResultUi.Leave(() =>
        {
            if (quit) QuitClicked(true);
            else if (NextLesson is { } next) Run(ContinueTo(next));
            else RestartClicked();
        });
    }

    /// <summary>After a win, the career continues with this lesson, without returning to the map.</summary>
    public CareerDefinition? NextLesson => Result == LevelResult.Success && CountsForProgress && CareerDef is CareerDefinition won
        ? ProgressManager.Instance.Get<CareerProgress>().LessonAfter(won) : null;

    private IEnumerator<Wait> ContinueTo(CareerDefinition next)
    {
        yield return Wait.For(Celebrates(World));
        GameInfo.Instance.ResetGame();
        GameInfo.Instance.SetPratciseGame(next.Id);
        LoadScene(finished: true, Core.ScenePratcise);
    }

    /// <summary>Starts a new series of attempts.</summary>
    public void RestartClicked()
    {
        Screens.ResultUi.Hide();
        Screens.ToggleGameUi(true);
        photoCall.End();
        SwitchControlledPlayer(ControlledPlayer, ignoreTimer: true, force: true);
        ResetAttempts();
        Restart(first: true);
    }

    // ---------------------------------------------------------------- counters

    public void UpdateObjectives(int o)
    {
        referee.Reached = o;
        ShowCounts();
    }

    /// <param name="seconds">What the clock shows. In timed levels, the time left.</param>
    public void UpdateTimer(float seconds)
    {
        ActualTime = MathF.Max(0, seconds);
        int whole = (int)ActualTime;
        if (whole == shownSeconds) return;
        shownSeconds = whole;
        Screens.HorneUI.SetTimerText(Utils.FormatTime(whole, out _, out _));
        Screens.HorneUI.SetTimerBg(whole < 10 && whole % 2 == 1); // flashes during the last ten seconds
        UpdateChallengeStars();
    }

    public void UpdateScore(int score)
    {
        ActualScore = score;
        Screens.HorneUI.SetScoreText($"{score}");
        UpdateChallengeStars();
    }

    private void ShowCounts()
    {
        HorneUIPratcise top = Screens.HorneUI;
        top.SetObjectivesText(string.Format(ObjectivesFormat, referee.Reached, referee.NumObjectives));
        top.SetGoalsText($"{referee.Reached}");
        top.SetAttemptsText(referee.NumAttempts > 0 ? string.Format(AttemptsFormat, referee.Attempt, referee.NumAttempts) : $"{referee.Attempt}");
        UpdateChallengeStars();
    }

    /// <summary>Shows the stars that can still be won.</summary>
    /// <param name="fail">None can be won any more.</param>
    private void UpdateChallengeStars(bool fail = false)
    {
        if (referee is ChallengeReferee challenge)
            Screens.HorneUI.ChallengeStars.UpdateIcons(fail ? 0 : challenge.StarsNow(ActualTime, ActualScore));
    }

    /// <summary>Shows points, with their sign, that rise and fade.</summary>
    /// <param name="size">Use a smaller size if many appear at once.</param>
    public PratciseScoreText? CreateScoreText(Vector3 at, int score, Colour colour, float size = 144) =>
        CreateScoreText(at, score < 0 ? $"{score}" : $"+{score}", colour, size);

    public PratciseScoreText? CreateScoreText(Vector3 at, string text, Colour colour, float size = 144, float lasts = 1) =>
        Data?.Object.AddChild("score", at + new Vector3(0, size / 48, 0))
            .Add(new PratciseScoreText { Text = text, Colour = colour, Size = size, Lasts = lasts });
}
