using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// The match clock. Ninety minutes pass in a few real ones; each period runs into its stoppage time, during which the clock
/// shows the full period and says how much is added.
/// </summary>
public sealed class GameTime : GameWindow
{
    private const int BaseTimeLength = 2;
    /// <summary>Plate width: up to 99 minutes, from 100 on, and what stoppage time adds.</summary>
    private const float Narrow = 150, Wide = 176, StoppageRoom = 66;

    /// <summary>Minutes: where a period begins, how far the clock shows it, when it is over.</summary>
    private readonly record struct Period(int Start, int Nominal, int Stop, string Added);

    private static readonly Period[] Periods =
    [
        new(0, 45, 47, "+1'"), new(45, 90, 94, "+3'"), new(90, 105, 106, "+1'"), new(105, 120, 121, "+1'"), new(105, 120, 121, ""),
    ];

    private static readonly string[] NumCache = [.. Enumerable.Range(0, 121).Select(n => n.ToString("00"))];

    private static readonly TextStyle Digits = new(40, 800) { Tabular = true, Tracking = -0.03f, LineHeight = 1 };

    private readonly Text minutes = new("00", Digits, Theme.Ink), seconds = new("00", Digits, Theme.Ink);
    private readonly Text extraTime = new("", new TextStyle(32, 900) { LineHeight = 1 }, Theme.Ink) { Left = 12, Visible = false };
    private Plate bg = null!;

    private float secondsPerSecond = 22.5f, gameTime;
    private int period, gameSeconds;
    private bool isPlaying, extraTimeSet;
    private float extraTimeTimer = 2;
    private double pauseStart;
    private float pauseDuration;

    protected override Canvas Build() => new(WindowLayers.Hud)
    {
        Children =
        {
            (bg = new Plate(GameScore.HudPlate(Theme.White))
            {
                Left = GameScore.End, Top = GameScore.Top, Width = Narrow, Height = GameScore.Height, Comes = From.Above,
                Children = { new Row { Children = { minutes, new Text(":", Digits, Theme.Ink), seconds, extraTime } } },
            }),
        },
    };

    // ---------------------------------------------------------------- which period

    public int GameMinutes { get; private set; }

    public bool IsFirstHalf => period == 0;
    public bool IsSecondHalf => period == 1;
    public bool IsFirstOverTime => period == 2;
    public bool IsSecondOverTime => period >= 3;

    /// <summary>The present period is over, stoppage time included.</summary>
    public bool ShouldFinish => GameMinutes >= Periods[period].Stop;
    public bool IsHalfTime => period == 0 && ShouldFinish;
    public bool IsFullTime => period == 1 && ShouldFinish;
    public bool IsFirstOverTimeEnd => period == 2 && ShouldFinish;
    public bool IsSecondOverTimeEnd => period == 3 && ShouldFinish;

    /// <summary>The next period begins.</summary>
    public void SetHalfTime() => Begin(1);
    public void SetFullTime() => Begin(2);
    public void SetFirstOverTimeEnd() => Begin(3);

    private void Begin(int next)
    {
        (period, GameMinutes, gameSeconds, gameTime) = (next, Periods[next].Start, 0, 0);
        HideExtraTime();
        Refresh();
    }

    // ---------------------------------------------------------------- running

    /// <param name="gameTimeMult">0: ninety minutes last two; each further step adds two.</param>
    public void Setup(int gameTimeMult) => secondsPerSecond = 90f / ((gameTimeMult + 1) * BaseTimeLength);

    public void StartPlaying()
    {
        isPlaying = true;
        if (pauseStart > 0) pauseDuration = (float)(Time.UnscaledNow - pauseStart);
    }

    public void PausePlaying() => (isPlaying, pauseStart) = (false, Time.UnscaledNow);

    /// <summary>A match that begins in the middle.</summary>
    public void SetGameTime(int minutes, int seconds)
    {
        period = minutes >= 120 ? 4 : minutes >= 105 ? 3 : minutes >= 90 ? 2 : minutes >= 45 ? 1 : 0;
        (GameMinutes, gameSeconds) = (minutes, seconds);
        Refresh();
    }

    protected override void Update()
    {
        if (!isPlaying) return;
        if (period < 4 && !ShouldFinish) Advance();
        AnimateExtraTime();
    }

    private void Advance()
    {
        float dt = Time.UnscaledDeltaTime;
        if (pauseDuration > 0)
        {
            if (pauseDuration < dt) dt -= pauseDuration;
            (pauseStart, pauseDuration) = (0, 0);
        }
        gameTime += dt * secondsPerSecond;
        int whole = (int)gameTime;
        gameTime -= whole;
        gameSeconds += whole;
        GameMinutes = Math.Min(GameMinutes + gameSeconds / 60, Periods[period].Stop);
        gameSeconds %= 60;
        Refresh();
    }

    // ---------------------------------------------------------------- what is seen

    public void Show(bool s)
    {
        if (!s)
        {
            Hide();
            return;
        }
        Show();
        if (extraTimeSet) extraTimeTimer = 0;
        else HideExtraTime();
    }

    private void Refresh()
    {
        Period now = Periods[period];
        int shown = Math.Clamp(GameMinutes, now.Start, now.Nominal);
        minutes.Value = NumCache[shown];
        seconds.Value = NumCache[shown < now.Nominal ? gameSeconds : 0];
        if (extraTimeSet || GameMinutes < now.Nominal || now.Added.Length == 0)
        {
            if (!extraTimeSet) bg.Width = PlateWidth;
            return;
        }
        (extraTimeSet, extraTimeTimer) = (true, 0);
        extraTime.Value = now.Added;
    }

    private float PlateWidth => GameMinutes >= 100 ? Wide : Narrow;

    private void HideExtraTime()
    {
        extraTimeSet = extraTime.Visible = false;
        extraTimeTimer = 2;
        bg.Tint = Colour.White;
        bg.Width = PlateWidth;
    }

    /// <summary>First the plate grows and turns yellow, then the added minutes appear.</summary>
    private void AnimateExtraTime()
    {
        if (extraTimeTimer >= 2) return;
        extraTimeTimer = MathF.Min(2, extraTimeTimer + Time.DeltaTime / Theme.Standard);
        float grown = Mathx.Clamp01(extraTimeTimer);
        bg.Tint = Colour.White.Mix(Theme.StoppageTime, grown);
        bg.Width = PlateWidth + StoppageRoom * grown;
        extraTime.Visible = extraTimeTimer > 1;
        extraTime.Alpha = Mathx.Clamp01(extraTimeTimer - 1);
    }
}
