/*
 * Runs one window that serves both as the end of a practice level and as its pause screen. Build
 * creates the widgets, SetValues decides from the game, the result and the paused flag which of
 * them are visible and what they say, and Show starts the animations from the values stored by
 * then, so SetValues has to come before Show. Update then counts the numbers up, steps the
 * challenge bar and, in a pause, keeps the key hints in line with the input device. The two
 * buttons end in calls on the stored game: a pause is resumed or quit, a finished level reports
 * whether the player leaves.
 */
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>The end of a level: stars, numbers and the way on. It is also the pause screen, which shows what each star requires.</summary>
public sealed class PracticeResultUI : GameWindow
{
    /// <summary>
    /// Enough for the fullest level: AddFigures adds at most one line for goals or objectives, one
    /// for attempts, score or time beside it, and one for the headway. Another kind of line needs a
    /// larger number here, or the index runs past the array.
    /// </summary>
    private const int Lines = 3;
    /// <summary>The right part of the window stays free for the celebrating player.</summary>
    private const float PhotoWidth = 590;
    private const float Breadth = 1140;
    /// <summary>
    /// Width of the boxes in the column. The key hints take 80 less and start at 40, which leaves
    /// 40 on either side: 1080 - 80 = 1000.
    /// </summary>
    internal const float Wide = 1080;
    /// <summary>The verdict is larger when there are no stars above it.</summary>
    private const float VerdictSize = 120, LoneVerdictSize = 170;
    // Seconds.
    private const float BetweenStars = 0.25f;
    private const float FallTime = 0.22f;
    private const float CountTime = 0.8f; // the numbers count up
    /// <summary>
    /// Wait before the withheld experience points are taken into their bar.
    /// </summary>
    private const float PointTime = 0.55f;

    private readonly Text title = new("", Theme.Display(50), Colour.White.Fade(0.9f)) { Top = 36, MaxWidth = Breadth, Comes = From.Above };
    private readonly Text verdict = new("", Theme.Display(VerdictSize)) { Name = "verdict", MaxWidth = Breadth, Comes = From.Small };
    private readonly Text header = new("", Theme.Label(26), Theme.Aqua) { Name = "header", Top = 96, Comes = From.Above };
    /// <summary>
    /// The length is also the highest number of stars to win: SetValues compares the stars won with
    /// it to see whether a retry can bring more.
    /// </summary>
    private readonly Image[] stars = [.. Enumerable.Range(0, 3).Select(_ => new Image(Signs.MissingStar))];
    /// <summary>
    /// A fixed set, reused for each result. The first usedResultTexts of them are filled and
    /// visible, the rest are hidden.
    /// </summary>
    private readonly ResultFigure[] resultTexts = [.. Enumerable.Range(0, Lines).Select(_ => new ResultFigure())];
    private readonly Row figures = new(14) { Width = Wide, Height = ResultFigure.Highest, Comes = From.Below.OneByOne };
    private readonly PratciseResultRequirements resultReq = new() { Name = "ranks", Comes = From.Below };
    private readonly ChallengeBar challengeBar = new() { Comes = From.Below };
    private readonly RoadAhead road = new() { Comes = From.Below.After(0.15f) };
    private readonly XpBar points = new();
    /// <summary>The task again, for players who still try.</summary>
    private readonly Text advice = new("", Theme.Body(34)) { Width = Wide - 80, Wraps = true, Align = Align.Center, Comes = From.Below };
    /// <summary>The keys for it, shown in a pause.</summary>
    private readonly HowTo howTo = new() { Width = Wide - 80, Left = 40, Top = 26, Bottom = 26 };
    private readonly Plate ground = new(Pause) { Fill = 0, Comes = From.Here.Lasting };
    private readonly LeaningPanel panel = new() { Left = 0, Right = PhotoWidth, Top = 0, Bottom = 0, Comes = From.Left.Lasting };
    private readonly Group content = new() { Left = 0, Top = 0, Bottom = 0 };
    private readonly SoundSwitch soundSwitch = new();
    /// <summary>
    /// Assigned in Build, like the two buttons below, so SetValues and Show can't run before it.
    /// </summary>
    private Widget confetti = null!, starRow = null!, wedges = null!, experience = null!, keys = null!;
    private PlateButton leftButton = null!, rightButton = null!;
    /// <summary>The level is won, but the player can still earn more stars, and may try again at once.</summary>
    private bool wantsMore;
    private PratciseGame? game;
    /// <summary>Stars won.</summary>
    private int reached;
    /// <summary>Result lines in use.</summary>
    private int usedResultTexts;
    /// <summary>
    /// How far the numbers have counted up, from 0 to 1. At 1 Update leaves them alone.
    /// </summary>
    private float counted;

    /// <summary>
    /// Set first thing in SetValues, because the helpers called there read it instead of taking the
    /// flag as a parameter.
    /// </summary>
    public bool PauseMode { get; private set; }
    /// <summary>The middle of the free part, as a share of the window's width.</summary>
    public float PhotoAt => 1 - PhotoWidth / 2 / World.Ui.Size.X;
    protected override bool IsInstant => PauseMode;

    private static readonly Face Pause = new(Gradient.Down((0, Theme.Royal.Fade(0.93f)), (1, Theme.Night.Fade(0.97f))));
    private static readonly Colour Won = Colour.Hex("#11A866"), Lost = Colour.Hex("#2C3A96");

    protected override Canvas Build()
    {
        // The figures go in ahead of the experience plate, so the plate ends the row.
        foreach (ResultFigure figure in resultTexts) figures.Children.Add(figure);
        figures.Children.Add(experience = new Plate(ResultFigure.Ground) { Width = 490, Height = ResultFigure.Highest, Children = { points } });
        keys = new Plate(Theme.Panel(Theme.White)) { Name = "keys", Width = Wide, Children = { howTo } };
        content.Children.Add(
            title, header,
            new Column(22)
            {
                Top = 140, Bottom = 190, Justify = Align.Center,
                Children = { (starRow = Stars()), verdict, advice, keys, figures, resultReq, challengeBar, road },
            },
            new Row(34)
            {
                Bottom = 56, Comes = From.Below.After(0.15f),
                Children =
                {
                    (leftButton = new PlateButton("quit", "", Theme.WhiteButton, 54) { Width = 410, Clicked = LeftClicked }),
                    (rightButton = new PlateButton("continue", "", Theme.SunButton, 54, Icons.Right) { Width = 570, Clicked = RightClicked }),
                },
            });
        return new Canvas(WindowLayers.Result)
        {
            Solid = true, TakesKeys = true,
            Children =
            {
                ground, (wedges = new Wallpaper(Backgrounds.Wedges) { Comes = From.Here.Lasting }),
                (confetti = new Confetti { Fill = 0 }), panel, content, soundSwitch, // the confetti falls over the player, not over the numbers
            },
        };
    }

    /// <summary>
    /// The middle star is larger and upright; its neighbours hang 40 lower and tilt by 10 degrees
    /// in opposite directions, which makes an arch. Index 1 is the middle only as long as there are
    /// three stars.
    /// </summary>
    private Widget Stars()
    {
        var row = new Row(26) { Comes = From.Small };
        for (int i = 0; i < stars.Length; i++)
        {
            (stars[i].Width, stars[i].Height) = i == 1 ? (220, 220) : (164, 164);
            (stars[i].Top, stars[i].Rotation) = i == 1 ? (0, 0) : (40, i == 0 ? -10 : 10);
            row.Children.Add(stars[i]);
        }
        return row;
    }

    // ---------------------------------------------------------------- content

    public void SetValues(PratciseGame pratcise, ResultUIData data, bool won, bool paused)
    {
        (game, PauseMode, usedResultTexts, reached) = (pratcise, paused, 0, won ? data.Stars : 0);
        BaseChallengeDefinition? level = pratcise.ChallengeDef;
        // For example, a win with 2 of 3 stars gives true, a win with all 3 or a defeat gives
        // false. SetButtons and LeftClicked rely on it to turn the left button from quitting into
        // retrying.
        wantsMore = won && !paused && level != null && reached < stars.Length;
        SetLook(won);
        SetHeadings(pratcise, data, won);
        if (level == null) AddCounts(data); else AddFigures(level, data, won);
        // Must follow the adding of the lines, which counts usedResultTexts up from 0. Lines
        // filled by an earlier, longer result disappear here.
        for (int i = 0; i < Lines; i++) resultTexts[i].Visible = i < usedResultTexts;
        SetRanks(level, data);
        // Reads what SetRanks has just decided, so it can't move above that call.
        figures.Top = resultReq.Visible ? 0 : 24;
        SetLesson(pratcise, data, won);
        keys.Visible = paused;
        // Set also forgets the last input source, so the next Follow from Update fills in the
        // icons and key caps even if the device is unchanged.
        if (paused && pratcise.Data is LevelFrame course) howTo.Set(course.Usable);
        SetButtons(pratcise, won);
    }

    /// <summary>
    /// A pause covers the whole window with its own ground, while a result uses the leaning panel
    /// and keeps the content off the photo's part.
    /// </summary>
    private void SetLook(bool won)
    {
        (ground.Visible, wedges.Visible, panel.Visible) = (PauseMode, PauseMode, !PauseMode);
        panel.Ground = won ? Won : Lost;
        content.Right = PauseMode ? 0 : PhotoWidth;
        soundSwitch.Visible = PauseMode;
        confetti.Visible = won && !PauseMode;
    }

    private void SetHeadings(PratciseGame pratcise, ResultUIData data, bool won)
    {
        title.Value = pratcise.Title;
        header.Value = $"{Loc.Get(PauseMode ? "pause_title" : HeaderOf(pratcise))}   ·   {DifficultyOf(pratcise)}";
        verdict.Visible = !PauseMode;
        // A failure has two texts, depending on whether the level ended early.
        verdict.Value = Loc.Get(won ? "pratcise_success" : data.EndedEarly ? "pratcise_failed_few" : "pratcise_failed");
        verdict.Style = Theme.Display(pratcise.ChallengeDef == null ? LoneVerdictSize : VerdictSize);
    }

    /// <summary>In the pause the requirements for each star, afterwards the stars that were won.</summary>
    /// <param name="level">Null if no stars can be won.</param>
    private void SetRanks(BaseChallengeDefinition? level, ResultUIData data)
    {
        resultReq.Visible = PauseMode && level != null;
        starRow.Visible = challengeBar.Visible = !PauseMode && level != null;
        if (level == null) return;
        resultReq.SetRanks(level, data.PointsTimes);
        // Left out in a pause, where the bar is hidden and there is no final value to measure
        // against the thresholds.
        if (!PauseMode) challengeBar.Setup(level, data.OldStars, reached, ValueOf(level, data), data.PointsTimes, hasGained: data.PointsAdded > 0);
    }

    /// <summary>In the pause the task, and after a lesson what it was good for.</summary>
    private void SetLesson(PratciseGame pratcise, ResultUIData data, bool won)
    {
        bool isOver = !PauseMode && pratcise.ChallengeDef == null;
        advice.Visible = PauseMode || (isOver && !won);
        advice.Value = (pratcise.Data as LevelFrame)?.Task ?? "";
        experience.Visible = isOver && data.Experience > 0;
        // Holds the points back until Show has them taken in, so that the bar can be seen filling.
        if (experience.Visible) points.Withhold();
        // Only a won lesson leads on, and even then there may be no road to show.
        Road? ahead = isOver && won ? Road.Of(pratcise) : null;
        road.Visible = ahead != null;
        if (ahead != null) road.Set(ahead);
    }

    private void SetButtons(PratciseGame pratcise, bool won)
    {
        // After a level the button is missing only if it is won, no star is left to earn and no
        // lesson follows. The right button then does the quitting.
        leftButton.Visible = PauseMode ? !pratcise.IsFirstLesson : !won || wantsMore || pratcise.NextLesson != null;
        leftButton.Text = Loc.Get(wantsMore ? "pratcise_retry" : "pratcise_quit");
        rightButton.Text = Loc.Get(PauseMode ? "button_resume" : won ? "label_continue" : "pratcise_retry");
        MainCanvas.ComesUnasked = !PauseMode;
        // Back takes the way out without a retry where there is one. After a defeat that is the
        // left button. With stars still to earn the left one retries, so Back goes on with the
        // right one.
        MainCanvas.Back = PauseMode ? pratcise.ResumeClicked : leftButton.Visible && !wantsMore ? LeftClicked : RightClicked;
    }

    /// <summary>
    /// The guard stands first and therefore beats the game type: a daily challenge that doesn't
    /// count for progress gets the plain results title.
    /// </summary>
    private static string HeaderOf(PratciseGame pratcise) => pratcise.GameType switch
    {
        _ when !pratcise.CountsForProgress => "pratcise_results", // scored like a challenge, but not part of one
        GameType.DailyChallenge => "challenge_results",
        GameType.Copa or GameType.LoC or GameType.Euro or GameType.Qatar => "copa_results",
        _ => "pratcise_results",
    };

    /// <summary>
    /// Any other category, and a game without a definition, counts as easy.
    /// </summary>
    private static string DifficultyOf(PratciseGame pratcise) => $"{Loc.Get("pratcise_difficulty")}: " + Loc.Get(pratcise.Def?.CategoryId switch
    {
        2 => "pratcise_difficulty_medium", 3 => "pratcise_difficulty_hard", _ => "pratcise_difficulty_easy",
    });

    private void AddCounts(ResultUIData data)
    {
        AddResultText(Icons.Target, "pratcise_objectives", data.Objectives, data.AllObjectives);
        AddResultText(Icons.Repeat, "pratcise_attempts", data.Attempts, data.AllAttempts);
    }

    /// <summary>
    /// Picks the lines by the level's type and flags. Score and time levels skip the first block
    /// because their own result follows below; a time level with objectives shows those in place of
    /// the attempts.
    /// </summary>
    private void AddFigures(BaseChallengeDefinition level, ResultUIData data, bool won)
    {
        bool attempts = level.HasType(LevelChallengeTypeFlag.Attempts);
        if (level.Type is not (LevelChallengeType.Score or LevelChallengeType.Time))
        {
            // Goals go before objectives if a level has both flags, and have no total to be
            // compared with.
            if (level.HasType(LevelChallengeTypeFlag.Goals)) AddResultText(Icons.Ball, "challenge_result_goals", data.Objectives, "");
            else if (level.HasType(LevelChallengeTypeFlag.Objectives))
                AddResultText(Icons.Target, "pratcise_objectives", data.Objectives, data.AllObjectives);
        }
        // In a race, the objectives reached say more than the number of attempts.
        if (level.Type == LevelChallengeType.Time && level.HasType(LevelChallengeTypeFlag.Objectives))
            AddResultText(Icons.Target, "pratcise_objectives", data.Objectives, data.AllObjectives);
        else if (attempts) AddResultText(Icons.Repeat, "pratcise_attempts", data.Attempts, data.AllAttempts);
        if (level.Type == LevelChallengeType.Score) AddResultText(Icons.Medal, "challenge_type_score", data.Score, "");
        if (level.Type == LevelChallengeType.Time)
        {
            // A pause shows the time as finished text, a win as seconds that count up, and a
            // defeat shows none. ValueOf subtracts data.Time from the first rank's threshold and
            // cuts off the fraction: 60 - 12.4 gives 47.
            if (PauseMode) AddResultText(Icons.Clock, "challenge_result_time", null, Utils.FormatTime((int)ValueOf(level, data), out _, out _));
            else if (won) AddResultText(Icons.Clock, "challenge_result_time", (int)ValueOf(level, data), "s");
        }
        // A null headway doesn't match the pattern and adds no line.
        if (data.Headway is var (sign, word, now, of)) resultTexts[usedResultTexts++].Set(sign, word, null, Share(now, of));
    }

    /// <summary>The result in the same unit as the thresholds.</summary>
    private static float ValueOf(BaseChallengeDefinition level, ResultUIData data) => level.Type switch
    {
        LevelChallengeType.Score => data.Score,
        LevelChallengeType.Time => (int)((level.GetRank(0)?.Threshold ?? 0) - data.Time),
        _ => level.HasType(LevelChallengeTypeFlag.Goals) ? data.Objectives : data.Attempts,
    };

    /// <summary>Shows "3/5" at once instead of counting up: starting at 0 beside the verdict would look like a failure.</summary>
    private void AddResultText(Texture icon, string key, int value, int all) =>
        resultTexts[usedResultTexts++].Set(icon, Loc.Get(key), null, Share(value, all));
    private static string Share(int value, int all) => string.Format(PratciseGame.ObjectivesFormat, value, all);
    /// <summary>
    /// The type of the last argument picks the overload: a whole number makes a finished share, a
    /// string accompanies a value that may count up.
    /// </summary>
    private void AddResultText(Texture icon, string key, int? value, string rest) =>
        resultTexts[usedResultTexts++].Set(icon, Loc.Get(key), value, rest);

    // ---------------------------------------------------------------- showing and leaving

    public override void Show()
    {
        base.Show();
        for (int i = 0; i < stars.Length; i++)
        {
            // Sets both kinds of texture each time, since the same images may still show an
            // earlier result.
            stars[i].Texture = i < reached ? Signs.Star : Signs.MissingStar;
            if (i < reached) Land(stars[i], Cues.Stars[i], 0.2f + BetweenStars * i);
        }
        // A pause starts with the final numbers. The call with 0 draws the first state now instead
        // of leaving old numbers until the next Update.
        counted = PauseMode ? 1 : 0;
        CountUp(0);
        if (experience.Visible) experience.After(PointTime, points.TakeIn);
        if (road.Visible) road.Begin();
        // Everything below belongs to the bar, which is visible only after a level with stars to
        // win.
        if (!challengeBar.Visible) return;
        challengeBar.StartLerp();
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.CareerXpProgress);
    }

    /// <summary>The star falls from above and sparks where it lands.</summary>
    private static void Land(Image star, GameSound sound, float delay)
    {
        star.Animate(Change.Alpha, 0, 1, 0.1f, delay: delay);
        star.Animate(Change.Scale, 2.2f, 1, FallTime, Ease.In, delay);
        // Waits for the end of the fall, so sparks and sound meet the landing. The stars land
        // after 0.42, 0.67 and 0.92 seconds.
        star.After(delay + FallTime, () =>
        {
            Burst.At(star, Theme.Sun);
            AudioManager.Instance?.Play(sound);
        });
    }

    /// <param name="dt">Real time, because the game may be paused.</param>
    private void CountUp(float dt)
    {
        // Capped at 1, which ends the counting in Update. A frame of 0.2 seconds adds a quarter.
        counted = MathF.Min(1, counted + dt / CountTime);
        for (int i = 0; i < usedResultTexts; i++) resultTexts[i].Show(counted);
    }

    /// <summary>Animates the window away, then calls the action.</summary>
    public void Leave(Action then) => MainCanvas.Leave(then);

    protected override void Update()
    {
        if (IsHidden) return;
        // Called every frame, but it returns early while the input device stays the same.
        if (PauseMode) howTo.Follow(World);
        rightButton.NameKey(World.Input);
        challengeBar.Step(Time.UnscaledDeltaTime);
        if (counted < 1) CountUp(Time.UnscaledDeltaTime);
    }

    /// <summary>
    /// After a level it quits, or retries if more stars can be won. In a pause it asks first if
    /// something has been reached. The question is created once and kept; its actions read the game
    /// field when they run, so they reach the game stored last.
    /// </summary>
    private void LeftClicked()
    {
        if (!PauseMode) game?.ResultClicked(quit: !wantsMore);
        else if (game is { HasReachedSomething: true })
            (question ??= new(this, "leave_task_title", () => game.QuitClicked(false), () => game.ResumeClicked())).Ask("leave_task");
        else game?.QuitClicked(false);
    }

    private LeaveQuestion? question;

    public override void Hide()
    {
        // Closed along with the window, so that it can't stay open over a hidden one. It is null
        // until first asked.
        question?.Close();
        base.Hide();
    }

    /// <summary>
    /// Resumes a pause. Otherwise it quits only after a success with no lesson to follow; a defeat
    /// passes false, which fits the retry caption from SetButtons.
    /// </summary>
    private void RightClicked()
    {
        if (PauseMode) game?.ResumeClicked();
        else game?.ResultClicked(quit: game is { Result: LevelResult.Success, NextLesson: null });
    }
}
