using System.Globalization;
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

    private readonly Text header = new("", Theme.Display(72), Theme.Aqua) { Top = 0, Comes = From.Above };
    private readonly TeamColumn homeTeam = new() { Comes = From.Left }, awayTeam = new() { Comes = From.Right };
    private readonly ScorePlate scoreValue = new() { Comes = From.Small };
    private readonly Text penaltyScoreValue = new("", Theme.Figures(40), Theme.Mist) { Top = 226, Visible = false, Comes = From.Here };
    private readonly StatisticRow[] statistics = Rows(withBars: true), careerStatistics = Rows(withBars: false);
    private readonly Image silent = new(Icons.Cross) { Right = 8, Bottom = 8, Width = 36, Height = 36, Tint = Theme.Coral };
    private Widget soundSwitch = null!, pauseButtons = null!, normalResults = null!;
    private PlateButton continueButton = null!;
    private IMatchFlow? game;
    private bool isOverTime, isFullTime, isShootout, continueClicked;

    public bool IsPause { get; private set; }
    protected override bool IsInstant => IsPause;

    private static readonly string[] Told = ["stat_shots", "stat_ontarget", "stat_passes", "stat_corners", "stat_throwins", "stat_possession"];
    private static StatisticRow[] Rows(bool withBars) => [.. Told.Select(key => new StatisticRow(key, withBars))];

    protected override Canvas Build()
    {
        normalResults = new Column { Top = 420, Height = 432, Comes = From.Below.OneByOne };
        foreach (StatisticRow row in statistics) normalResults.Children.Add(row);
        return new Canvas(WindowLayers.Result)
        {
            Solid = true, TakesKeys = true,
            Children =
            {
                new Plate(new Face(Gradient.Down((0, Theme.Royal.Fade(0.88f)), (1, Theme.Night.Fade(0.95f)))))
                {
                    Fill = 0, Comes = From.Here.Lasting,
                },
                new Image(Backgrounds.Wedges) { Fill = 0, Covers = true, Comes = From.Here.Lasting },
                (soundSwitch = new PlateButton("sounds", Icons.Sound)
                {
                    Right = Theme.MarginX, Top = Theme.MarginTop, Clicked = ToggleSounds, Children = { silent },
                }),
                new Group
                {
                    Width = 1808, Height = 986,
                    Children =
                    {
                        header,
                        new Row(30)
                        {
                            Top = 88, Height = 300, Align = Align.Start,
                            Children = { homeTeam, new Group { Width = 440, Children = { scoreValue, penaltyScoreValue } }, awayTeam },
                        },
                        normalResults, BuildCareer(),
                        (pauseButtons = new Row(34)
                        {
                            Bottom = 0,
                            Children =
                            {
                                new PlateButton("quit", Loc.Get("button_leave"), Theme.WhiteButton, 54)
                                {
                                    Width = 400, Clicked = () => QuitClicked(false),
                                },
                                new PlateButton("resume", Loc.Get("button_resume"), Theme.SunButton, 54, Icons.Play)
                                {
                                    Width = 460, Clicked = ResumeClicked,
                                },
                            },
                        }),
                        (continueButton = new PlateButton("continue", Loc.Get("button_continue"), Theme.SunButton, 54, Icons.Right)
                        {
                            Bottom = 0, Width = 560, Clicked = ContinueClicked, Comes = From.Below.After(0.2f),
                        }),
                    },
                },
            },
        };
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
        TeamColumn.FitNames(homeTeam, awayTeam);
        foreach (StatisticRow row in statistics) row.SetShirts(home.Shirt(), away.Shirt());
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

    /// <param name="pay">What the match has earned, already booked; for the club career.</param>
    public void SetValues(bool pause, Payslip? pay = null)
    {
        IsPause = pause;
        soundSwitch.Visible = pauseButtons.Visible = pause;
        MainCanvas.Back = pause ? ResumeClicked : null;
        silent.Visible = !PlayerSettings.Sounds;
        continueButton.Visible = !pause;
        if (pause) header.Value = Loc.Get("pause_title");
        bool showsPay = pay != null && !pause;
        normalResults.Visible = !showsPay;
        careerResults.Visible = showsPay;
        Fill(showsPay ? careerStatistics : statistics);
        if (showsPay) ShowPay(pay!);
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
        AnnounceNext("button_continue");
    }

    public void SetOverTime(bool penaltyShootout, bool second)
    {
        header.Value = Loc.Get(second ? "game_overtime2" : "game_overtime1");
        (isShootout, isOverTime, isFullTime) = (penaltyShootout, !second, second);
        AnnounceNext(penaltyShootout ? "game_penalties" : second ? "button_continue" : "game_overtime2");
    }

    public void SetFullTime(bool penaltyShootout, bool overTime)
    {
        header.Value = Loc.Get("game_fulltime");
        isShootout = penaltyShootout;
        if (!penaltyShootout) (isOverTime, isFullTime) = (overTime, true);
        AnnounceNext(penaltyShootout ? "game_penalties" : overTime ? "game_overtime1" : "button_continue");
    }

    /// <summary>Nobody who has read "full time" is surprised by another half.</summary>
    private void AnnounceNext(string key) => continueButton.Text = Loc.Get(key);

    public void ResetValues() => continueClicked = false;

    public void ContinueClicked()
    {
        if (continueClicked) return;
        continueClicked = true;
        MainCanvas.Leave(HideEvent);
    }

    private void ToggleSounds()
    {
        PlayerSettings.SetSounds(!PlayerSettings.Sounds);
        World.Ui.ButtonPressed?.Invoke(); // switched on, the click is heard after all
        silent.Visible = !PlayerSettings.Sounds;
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
        if (IsPause) return;
        foreach (StatisticRow row in statistics) row.RunOut();
        if (careerResults.Visible) CountCoins();
    }
}
