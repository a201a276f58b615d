using System.Globalization;
using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// The score as large as it goes, and six statistics. The same window is the pause screen, the break between periods and
/// the result; what follows when it closes was said when it was filled.
/// </summary>
public sealed partial class GameResultWindow : GameWindow
{
    private const string OriginalScoreFormat = "({0} - {1})";

    private readonly Text header = Widgets.Display("", 72, Theme.Aqua);
    private readonly TeamColumn homeTeam = new(), awayTeam = new();
    private readonly ScorePlate scoreValue = new();
    private readonly Text penaltyScoreValue = new("", Theme.Figures(40), Theme.Mist) { Top = 226, Visible = false };
    private readonly StatisticRow[] statistics = Rows(withBars: true), careerStatistics = Rows(withBars: false);
    private Widget content = null!, pauseButtons = null!, continueButton = null!, normalResults = null!;
    private PlateButton resume = null!;
    private IMatchFlow? game;
    private bool isOverTime, isFullTime, isShootout, continueClicked;

    public bool IsPause { get; private set; }

    private static StatisticRow[] Rows(bool withBars) =>
        [.. new[] { "stat_shots", "stat_ontarget", "stat_passes", "stat_corners", "stat_throwins", "stat_possession" }.Select(key => new StatisticRow(key, withBars))];

    protected override Canvas Build()
    {
        var list = new Column { Top = 420, Height = 432 };
        foreach (StatisticRow row in statistics) list.Children.Add(row);
        normalResults = list;
        pauseButtons = new Row(34)
        {
            Bottom = 0,
            Children =
            {
                Sized(PlateButton.Of("quit", Loc.Get("button_leave", "Leave"), Theme.WhiteButton, 54), 400, () => QuitClicked(false)),
                (resume = Sized(PlateButton.Of("resume", Loc.Get("button_resume", "Resume"), Theme.SunButton, 54, Icons.Play), 460, ResumeClicked)),
            },
        };
        continueButton = Sized(PlateButton.Of("continue", Loc.Get("button_continue", "Continue"), Theme.SunButton, 54, Icons.Right), 560, ContinueClicked);
        continueButton.Bottom = 0;
        return new Canvas(MatchLayers.Result)
        {
            Solid = true, TakesKeys = true,
            Children =
            {
                new Plate(new Face(Gradient.Down((0, Theme.Royal.Fade(0.88f)), (1, Theme.Night.Fade(0.95f))))) { Fill = 0 },
                new Image(Backgrounds.Wedges) { Fill = 0, Covers = true },
                (content = new Group
                {
                    Width = 1808, Height = 986,
                    Children =
                    {
                        At(header, 0),
                        new Row(30) { Top = 88, Height = 300, Align = Align.Start, Children = { homeTeam, new Group { Width = 440, Children = { scoreValue, penaltyScoreValue } }, awayTeam } },
                        normalResults, BuildCareer(), pauseButtons, continueButton,
                    },
                }),
            },
        };
    }

    private static Widget At(Widget widget, float top)
    {
        widget.Top = top;
        return widget;
    }

    private static PlateButton Sized(PlateButton button, float width, Action clicked)
    {
        (button.Width, button.Clicked) = (width, clicked);
        return button;
    }

    protected override void Start()
    {
        base.Start();
        game = World.First<IMatchFlow>();
    }

    // ---------------------------------------------------------------- content

    public void SetTeams(TeamDefinition home, TeamDefinition away, Texture homeFlag, Texture awayFlag)
    {
        homeTeam.Set(homeFlag, GetTeamName(home));
        awayTeam.Set(awayFlag, GetTeamName(away));
    }

    internal static string GetTeamName(TeamDefinition team) =>
        TeamCustomizationProgress.Instance.NameOf(team, GameInfo.Instance.GameType == GameType.RealCareer);

    public void SetScore(int home, int away, int originalHome, int originalAway, bool wasPenaltyShootout, bool wasPratcise, bool wasOverTime)
    {
        bool shootout = wasPenaltyShootout && !wasOverTime;
        scoreValue.Set(home, away, shootout);
        penaltyScoreValue.Visible = wasOverTime || (wasPenaltyShootout && !wasPratcise);
        penaltyScoreValue.Value = string.Format(CultureInfo.InvariantCulture, OriginalScoreFormat, originalHome, originalAway);
    }

    public void SetValues(bool pause, bool isCareerFulltime = false, int myTeamId = 0, int theirTeamId = 0, int motmId = 0,
        int myScore = 0, int theirScore = 0, bool homeStadium = false)
    {
        IsPause = pause;
        pauseButtons.Visible = pause;
        continueButton.Visible = !pause;
        if (pause) header.Value = Loc.Get("pause_title");
        MainCanvas.FirstFocus = pause ? resume : continueButton;
        bool showsPay = isCareerFulltime && !pause;
        normalResults.Visible = !showsPay;
        careerResults.Visible = showsPay;
        Fill(showsPay ? careerStatistics : statistics);
        if (showsPay) PayCareer(myTeamId, theirTeamId, motmId, myScore, theirScore, homeStadium);
    }

    private static void Fill(StatisticRow[] rows)
    {
        if (GameStats.Instance is not { } stats) return;
        GameTeamStats home = stats.Stats(0), away = stats.Stats(1);
        rows[0].Set(home.GetShotsTotal, away.GetShotsTotal);
        rows[1].Set(home.GetShotsOnTargetTotal, away.GetShotsOnTargetTotal);
        rows[2].Set(home.GetPassesCompleted, away.GetPassesCompleted);
        rows[3].Set(home.GetCornersTotal, away.GetCornersTotal);
        rows[4].Set(home.GetThrowInsTotal, away.GetThrowInsTotal);
        rows[5].SetShares(home.GetPossessionTotal, away.GetPossessionTotal);
    }

    // ---------------------------------------------------------------- what closing it does

    public void SetHalfTime()
    {
        header.Value = Loc.Get("game_halftime");
        isOverTime = isFullTime = false;
    }

    public void SetOverTime(bool penaltyShootout, bool second)
    {
        header.Value = Loc.Get(second ? "game_overtime2" : "game_overtime1");
        (isShootout, isOverTime, isFullTime) = (penaltyShootout, !second, second);
    }

    public void SetFullTime(bool penaltyShootout, bool overTime)
    {
        header.Value = Loc.Get("game_fulltime");
        isShootout = penaltyShootout;
        if (!penaltyShootout) (isOverTime, isFullTime) = (overTime, true);
    }

    public void ResetValues() => continueClicked = false;

    public void ContinueClicked()
    {
        if (continueClicked) return;
        continueClicked = true;
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.ButtonClick);
        content.Animate(Change.Y, 0, 60, Theme.Standard, Ease.In);
        MainCanvas.Animate(Change.Alpha, 1, 0, Theme.Standard, Ease.In, then: HideEvent);
    }

    public void ResumeClicked() => game?.ResumeClicked();
    public void QuitClicked(bool finished) => game?.QuitClicked(finished);

    /// <summary>The window has closed.</summary>
    private void HideEvent()
    {
        if (isShootout) game?.PenaltyShootout();
        else if (!isFullTime || isOverTime) game?.NextHalf();
        else QuitClicked(true);
    }

    public override void Show()
    {
        base.Show();
        MainCanvas.Animate(Change.Alpha, IsPause ? 1 : 0, 1, IsPause ? 0 : Theme.Standard);
        content.Animate(Change.Y, IsPause ? 0 : 60, 0, IsPause ? 0 : Theme.Screen);
        if (IsPause) return;
        foreach (StatisticRow row in statistics) row.RunOut();
        if (careerResults.Visible) CountCoins();
    }
}
