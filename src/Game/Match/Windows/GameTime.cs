using Corvane.Dravolin.Match.Rules;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// The clock beside the score. In stoppage time it stops and shows the added minutes, with a line below that runs out. Then a message says that the
/// last attack may finish.
/// </summary>
public sealed class GameTime : GameWindow
{
    // Widths of the plate.
    private const float Narrow = 122; // up to 99 minutes
    private const float Wide = 144; // from 100 minutes on
    private const float StoppageRoom = 54; // added in stoppage time
    private const float LineMargin = 14;
    /// <summary>Right end of the plate at its widest in normal time, in canvas units.</summary>
    public const float End = GameScore.End + Narrow + StoppageRoom;

    private static readonly string[] NumCache = [.. Enumerable.Range(0, 121).Select(n => n.ToString("00"))];

    private static readonly TextStyle Digits = new(33, 800) { Tabular = true, Tracking = -0.03f, LineHeight = 1 };

    private readonly Text minutes = new("00", Digits, Theme.Ink), seconds = new("00", Digits, Theme.Ink);
    private readonly Text extraTime = new("", new TextStyle(27, 900) { LineHeight = 1 }, Theme.Ink) { Left = 10, Visible = false };
    private readonly Plate left = new(new Face(Theme.Ink)) { Left = LineMargin, Bottom = 5, Height = 6, Visible = false };
    private readonly Plate lastAttack = new(GameScore.HudPlate(Theme.StoppageTime))
    {
        Left = GameScore.End, Top = GameScore.Top + GameScore.Height + 8, Height = 40, Visible = false,
        Children = { new Text(Loc.Get("game_last_attack"), new TextStyle(22, 900) { LineHeight = 1 }, Theme.Ink) { Left = 18, Right = 22 } },
    };
    private Plate bg = null!;

    private (int Minutes, int Seconds, string Added) shown;
    private bool extraTimeSet;
    private float extraTimeTimer = 2;

    /// <summary>The clock shown. A match sets its own here.</summary>
    public MatchClock Clock { get; set; } = new();
    /// <summary>Time is up, and an attack is being played to its end.</summary>
    public Func<bool> IsLastAttack { get; set; } = static () => false;

    protected override Canvas Build() => new(WindowLayers.Hud)
    {
        Children =
        {
            (bg = new Plate(GameScore.HudPlate(Theme.White))
            {
                Left = GameScore.End, Top = GameScore.Top, Width = Narrow, Height = GameScore.Height, Comes = From.Above,
                Children = { new Row { Children = { minutes, new Text(":", Digits, Theme.Ink), seconds, extraTime } }, left },
            }),
            lastAttack,
        },
    };

    // ---------------------------------------------------------------- display

    public float Opacity { set => MainCanvas.Alpha = value; }

    public void Show(bool s)
    {
        if (!s)
        {
            Hide();
            return;
        }
        bool wasHidden = IsHidden;
        Show();
        if (!extraTimeSet) HideExtraTime();
        else if (wasHidden) extraTimeTimer = 0;
    }

    protected override void Update()
    {
        if (Clock.Shown != shown) Refresh();
        if (Clock.IsRunning) AnimateExtraTime();
        left.Visible = extraTime.Visible && !Clock.ShouldFinish;
        if (left.Visible) left.Width = (bg.Width - 2 * LineMargin) * Clock.AddedTimeLeft;
        lastAttack.Visible = extraTime.Visible && Clock is { ShouldFinish: true, IsRunning: true } && IsLastAttack();
    }

    private void Refresh()
    {
        shown = Clock.Shown;
        minutes.Value = NumCache[shown.Minutes];
        seconds.Value = NumCache[shown.Seconds];
        if (shown.Added.Length == 0) HideExtraTime();
        else if (!extraTimeSet) (extraTimeSet, extraTimeTimer, extraTime.Value) = (true, 0, shown.Added);
    }

    private float PlateWidth => shown.Minutes >= 100 ? Wide : Narrow;

    private void HideExtraTime()
    {
        extraTimeSet = extraTime.Visible = false;
        extraTimeTimer = 2;
        bg.Tint = Colour.White;
        bg.Width = PlateWidth;
    }

    /// <summary>The plate grows and turns yellow, and then the added minutes appear.</summary>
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
