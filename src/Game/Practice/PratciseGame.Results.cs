using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Practice.Windows;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>How a level ended: success, failure, or none while it is played.</summary>
public enum LevelResult { None, Success, Failure }

/// <summary>What levels report, and what becomes of it.</summary>
public sealed partial class PratciseGame
{
    public const string ObjectivesFormat = "{0}/{1}";
    private const string AttemptsFormat = "{0}/{1}", PratciseSuccessFormat = "{0}   {1}/{2}";
    /// <summary>Whoever has failed so often reads the instructions again before the next attempt.</summary>
    private const int SlipsUntilHint = 2;
    /// <summary>On the career's map.</summary>
    private const int FirstLesson = 1;

    private Referee referee = new DrillReferee(0, 0);
    private PhotoCall photoCall = null!;
    private bool resultClicked;
    private int shownSeconds = -1;
    /// <summary>The next attempt begins with them, as the first one did.</summary>
    private bool RepeatsInstructions { get; set; }
    /// <summary>A level that was started by itself belongs to no competition.</summary>
    internal bool CountsForProgress { get; private set; }
    private LevelOutcome booked;
    private int experience;

    /// <summary>From 1.</summary>
    public int ActualAttempts => referee.Attempt;
    /// <summary>Successes so far; levels grow harder by it.</summary>
    public int ActualObjectives => referee.Reached;
    public int NumAttempts => referee.NumAttempts;
    public int NumObjectives => referee.NumObjectives;
    /// <summary>What the clock shows.</summary>
    public float ActualTime { get; private set; }
    public int ActualScore { get; private set; }

    /// <summary>What the player did wrong in this attempt, in the place of the usual word.</summary>
    public string WhyFailed { get; set; } = "";

    public LevelResult Result { get; private set; }
    /// <summary>In a series of attempts that is still running: who leaves begins it anew. The points of a course count only at its end.</summary>
    public bool HasReachedSomething =>
        Result == LevelResult.None && (referee.Reached > 0 || (ActualScore > 0 && referee.NumObjectives == 0));
    public int Stars { get; private set; }
    /// <summary>Time, points or pieces that the level reported last.</summary>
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

    // ---------------------------------------------------------------- reports of the level

    /// <param name="result">What a ranked level reached.</param>
    /// <param name="checkpoint">One piece of an attempt that may go on.</param>
    public void PratciseSuccess(float result = 0, bool checkpoint = false, bool forceWin = false) => Report(true, result, checkpoint, forceWin);

    /// <param name="forceFail">What was reached earns nothing.</param>
    public void PratciseFailed(float result = 0, bool checkpoint = false, bool forceFail = false) => Report(false, result, checkpoint, forceFail);

    private void Report(bool success, float result, bool checkpoint, bool forced)
    {
        Ruling ruling = referee.Judge(success, Reward = result, checkpoint, forced);
        ShowCounts();
        if (ruling.Worthless) UpdateChallengeStars(fail: true);
        if (ruling.Verdict == Verdict.GoesOn) return;
        phase = ruling.Verdict == Verdict.NextAttempt ? Phase.AttemptOver : Phase.LevelOver;
        if (phase == Phase.LevelOver) Finish(ruling);
        else if (success && Data is LevelFrame { FlowsOn: true } level)
        {
            FlowOn(level);
            return;
        }
        else if (IsLesson && !success && referee.Slips == SlipsUntilHint) RepeatsInstructions = true;

        if (ruling.Joy)
        {
            if (phase == Phase.AttemptOver) Sound(SoundType.PratciseCheckpoint);
            string word = Loc.Get("pratcise_success");
            bool counts = ChallengeDef == null || (ChallengeDef.Type == LevelChallengeType.Attempts && referee.NumObjectives >= 1);
            Screens.SuccessBlock.Show(counts ? string.Format(PratciseSuccessFormat, word, referee.Reached, referee.NumObjectives) : word);
        }
        else
        {
            Sound(SoundType.PratciseCheckpointFail);
            if (!checkpoint) Screens.FailBlock.Show(WhyFailed.Length > 0 ? WhyFailed : success ? TooFew((int)result) : Loc.Get("pratcise_failed"));
        }
        Data?.StartEmocie(ruling.Joy);
        (handsRested, heldFor, looksUntil) = (false, 0, Time.UnscaledNow + Seen);
        if (phase == Phase.AttemptOver) Screens.TapToContinue.Show(); // the result comes by itself
    }

    /// <summary>No word and no tap between two attempts.</summary>
    private void FlowOn(LevelFrame level)
    {
        Sound(SoundType.PratciseCheckpoint);
        referee.Attempt++;
        phase = Phase.Attempt;
        ShowCounts();
        level.FlowOn();
    }

    /// <summary>He has come to the end, and not with enough: so many of how many.</summary>
    private string TooFew(int points) => ChallengeDef is { Type: LevelChallengeType.Score } level && level.GetRank(0) is { } easiest
        ? $"{points}/{easiest.Threshold}" : Loc.Get("pratcise_failed");

    /// <summary>On the career's map, or a drill from the practice screen.</summary>
    private bool IsLesson => GameType == GameType.Pratcise || (!CountsForProgress && Def!.Drill != BasicsPracticeType.Unknown);

    /// <summary>Whoever begins with the game sees his first lesson to its end, won or lost, before he can leave it.</summary>
    public bool IsFirstLesson => CountsForProgress && CareerDef is CareerDefinition { Id: FirstLesson } && !LevelResults.IsLevelCompleted;

    /// <summary>How loud a level ends, beside a match: it does so every minute.</summary>
    private const float OfFew = 0.6f;

    private void Finish(Ruling ruling)
    {
        bool won = ruling.Verdict == Verdict.Won;
        int before = Leveling.Instance.CurrentXp;
        (Result, Stars) = (won ? LevelResult.Success : LevelResult.Failure, ruling.Stars);
        if (ruling.Worthless) ActualScore = 0; // else he would read that he had enough
        if (CountsForProgress) booked = LevelResults.Record(won, ruling.Points);
        if (won)
        {
            if (GameInfo.Instance.DrillId > 0) RecordDrill(Def!.Id); else DrillBook.Won(Def!.Id);
            Sounds?.PlayRandomSoundOfType(SoundType.GoalCheer, strength: OfFew);
        }
        experience = Leveling.Instance.CurrentXp - before;
        Sounds?.PlayRandomSoundOfType(SoundType.WhistleShortLong, strength: OfFew);
        Run(ShowResult(won));
    }

    /// <summary>He has come from the practice screen. After the drill that was to be won next the menu goes on with the one behind it.</summary>
    private static void RecordDrill(int id)
    {
        bool wasNext = DrillBook.Next?.Id == id;
        LevelResults.RecordDrill(id);
        if (wasNext && DrillBook.Next is { } next) GameInfo.Instance.DrillId = next.Id;
    }

    /// <summary>First the whistle and the people, then the tune.</summary>
    private IEnumerator<Wait> ShowResult(bool won)
    {
        yield return Wait.Seconds(0.5f);
        if (won) Sound(SoundType.PratciseSuccess);
        yield return Wait.Seconds(0.5f);
        if (phase == Phase.LevelOver) PratciseFinished();
    }

    // ---------------------------------------------------------------- the result window

    private int PointsTimes => GameType != GameType.DailyChallenge || !CountsForProgress ? 0
        : ProgressManager.Instance.Get<DailyChallengeProgress>().Save?.DoubleRewards == true ? 2 : 1;

    /// <summary>He hears it before he plays.</summary>
    public string AskedForAllStars => ChallengeDef is { } level && level.GetRank(2) is { } all ? level.WordsOf(all) : "";

    private ResultUIData ResultData => new()
    {
        PointsTimes = PointsTimes, Headway = Headway.After(this),
        Score = ActualScore, Time = ActualTime, Objectives = referee.Reached, Attempts = referee.Attempt,
        AllObjectives = referee.NumObjectives, AllAttempts = referee.NumAttempts, Stars = Stars, Experience = experience,
        OldStars = ChallengeDef == null ? 0 : booked.From, PointsAdded = booked.Points,
    };

    private void PratciseFinished()
    {
        phase = Phase.Result;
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

    /// <summary>An answer of the result window, the first one only.</summary>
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

    /// <summary>After a victory the career goes on without a way over its map.</summary>
    public CareerDefinition? NextLesson => Result == LevelResult.Success && CountsForProgress && CareerDef is CareerDefinition won
        ? ProgressManager.Instance.Get<CareerProgress>().LessonAfter(won) : null;

    private IEnumerator<Wait> ContinueTo(CareerDefinition next)
    {
        yield return Wait.For(Celebrates(World));
        GameInfo.Instance.ResetGame();
        GameInfo.Instance.SetPratciseGame(next.Id);
        LoadScene(finished: true, Core.ScenePratcise);
    }

    /// <summary>A new series of attempts.</summary>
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

    /// <param name="seconds">What the clock shows: in timed levels, what is left.</param>
    public void UpdateTimer(float seconds)
    {
        ActualTime = MathF.Max(0, seconds);
        int whole = (int)ActualTime;
        if (whole == shownSeconds) return;
        shownSeconds = whole;
        Screens.HorneUI.SetTimerText(Utils.FormatTime(whole, out _, out _));
        Screens.HorneUI.SetTimerBg(whole < 10 && whole % 2 == 1); // every other one of the last seconds lights up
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

    /// <summary>Those that can still be had.</summary>
    /// <param name="fail">None can any more.</param>
    private void UpdateChallengeStars(bool fail = false)
    {
        if (referee is ChallengeReferee challenge)
            Screens.HorneUI.ChallengeStars.UpdateIcons(fail ? 0 : challenge.StarsNow(ActualTime, ActualScore));
    }

    /// <summary>Figures that rise and fade, with their sign.</summary>
    /// <param name="size">Where many fall at once, small ones are enough.</param>
    public PratciseScoreText? CreateScoreText(Vector3 at, int score, Colour colour, float size = 144) =>
        CreateScoreText(at, score < 0 ? $"{score}" : $"+{score}", colour, size);

    public PratciseScoreText? CreateScoreText(Vector3 at, string text, Colour colour, float size = 144, float lasts = 1) =>
        Data?.Object.AddChild("score", at + new Vector3(0, size / 48, 0))
            .Add(new PratciseScoreText { Text = text, Colour = colour, Size = size, Lasts = lasts });
}
