using System.Globalization;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Replay;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// Shows the score and six statistics. This window is also the pause screen and the break between periods. What happens when it closes is decided
/// when it is filled.
/// </summary>
public sealed partial class GameResultWindow : GameWindow
{
    private const string OriginalScoreFormat = "({0} - {1})", ScoreFormatPenalty = "{0}-{1}p";
    private const float ButtonWidth = 520;

    /// <summary>Thick covers a paused match with all its texts. Thin lets celebrating players show beside the statistics.</summary>
    private static readonly Face
        Thick = new(Gradient.Down((0, Theme.Royal), (1, Theme.Night))),
        Thin = new(Gradient.Down((0, Theme.Royal.Fade(0.84f)), (0.38f, Theme.Royal.Fade(0.76f)), (0.48f, Theme.Royal.Fade(0.24f)),
            (0.76f, Theme.Night.Fade(0.3f)), (1, Theme.Night.Fade(0.9f)))),
        Board = Theme.Panel(Theme.Night.Fade(0.78f), 30);

    /// <summary>Appears and disappears at once together with the score. If it faded, its text would mix with the boards behind it.</summary>
    private static readonly From Ground = From.Here.AtOnce.Lasting;

    private readonly Plate veil = new(Thick) { Fill = 0, Comes = Ground };
    private readonly Plate board = new(Board) { Width = 1312, Top = 412, Height = 416, Comes = From.Here };
    private readonly Confetti confetti = new() { Fill = 0, Visible = false, Comes = From.Here };
    private readonly Text header = new("", Theme.Display(72), Theme.Aqua) { Top = 0, Comes = Ground };
    private readonly TeamColumn homeTeam = new() { Comes = From.Left }, awayTeam = new() { Comes = From.Right };
    private readonly ScorePlate scoreValue = new() { Comes = Ground };
    /// <summary>Below the score: how the match was decided.</summary>
    public ScoreWords Words { get; } = new(ScorePlate.Widest + 20) { Top = ScorePlate.Highest + 16, Comes = From.Here };
    /// <summary>Labels the statistics as those of the match, because the score above is that of the shoot-out.</summary>
    private readonly Text matchBefore = new(Loc.Get("match_before_penalties"), Theme.Name(28), Theme.Mist)
    {
        Left = 254, Top = 372, Visible = false,
    };
    private readonly StatisticRow[] statistics = Rows(withBars: true), careerStatistics = Rows(withBars: false);
    private readonly SoundSwitch soundSwitch = new();
    private readonly KeyReminder keys = new() { Left = 1440, Bottom = -26 };
    private Widget pauseButtons = null!, normalResults = null!;
    private WatchButton replay = null!;
    private PlateButton continueButton = null!;
    private readonly ComesNext comesNext = new() { Left = 1212, Bottom = 0, Height = 132, Visible = false, Comes = From.Below.After(0.35f) };
    /// <summary>On the left, before the button that continues.</summary>
    private readonly AwardLine award = new() { Left = 0, Bottom = 0, Height = 132, Visible = false, Comes = From.Left.After(0.05f) };
    private IMatchFlow? game;
    /// <summary>What the button at the bottom does.</summary>
    private Action next = static () => { };
    private bool continueClicked;

    /// <summary>False for a penalty drill, which has no match with statistics.</summary>
    private bool hasFigures = true;

    public bool IsPause { get; private set; }
    protected override bool IsInstant => IsPause;

    private static readonly string[] Told = ["stat_shots", "stat_ontarget", "stat_passes", "stat_corners", "stat_throwins", "stat_possession"];
    private static StatisticRow[] Rows(bool withBars) => [.. Told.Select(key => new StatisticRow(key, withBars))];

    protected override Canvas Build()
    {
        normalResults = new Column { Top = 428, Height = 384, Comes = From.Below.OneByOne };
        foreach (StatisticRow row in statistics) normalResults.Children.Add(row);
        return new Canvas(WindowLayers.Result)
        {
            Solid = true, TakesKeys = true,
            Children =
            {
                veil, new Wallpaper(Backgrounds.Wedges) { Comes = Ground }, confetti, soundSwitch,
                new Group
                {
                    Width = 1808, Height = 986,
                    Children =
                    {
                        header,
                        new Row(60)
                        {
                            Top = 94, Height = 300, Align = Align.Start,
                            Children = { homeTeam, new Group { Width = ScorePlate.Widest, Children = { scoreValue, Words } }, awayTeam },
                        },
                        board, matchBefore, normalResults, BuildCareer(), keys,
                        (pauseButtons = PauseButtons()),
                        (replay = new WatchButton("see again", Theme.WhiteButton)
                        {
                            Left = 0, Bottom = 0, Clicked = () => World.First<ReplayManager>()?.ToggleReplay(),
                        }),
                        comesNext,
                        award,
                        (continueButton = new PlateButton("continue", Loc.Get("button_continue"), Theme.SunButton, 54, Icons.Right)
                        {
                            Bottom = 8, Width = ButtonWidth, Clicked = ContinueClicked, Comes = From.Below.After(0.3f),
                        }),
                    },
                },
            },
        };
    }

    private Row PauseButtons() => new(34)
    {
        Bottom = 0,
        Children =
        {
            new PlateButton("quit", Loc.Get("button_leave"), Theme.WhiteButton, 54)
            {
                Width = 400, Clicked = LeaveClicked,
            },
            new PlateButton("resume", Loc.Get("button_resume"), Theme.SunButton, 54, Icons.Play)
            {
                Width = 460, Clicked = ResumeClicked,
            },
        },
    };

    protected override void Start()
    {
        base.Start();
        game = World.First<IMatchFlow>();
    }

    protected override void Update()
    {
        if (IsHidden) return;
        continueButton.NameKey(World.Input);
        if (!replay.Visible || World.First<ReplayManager>() is not { } film) return;
        replay.Follow(World.Input);
        if (film.IsWished) film.ToggleReplay();
    }

    // ---------------------------------------------------------------- content

    public void SetTeams(TeamDefinition home, TeamDefinition away, Texture homeFlag, Texture awayFlag)
    {
        homeTeam.Set(homeFlag, GetTeamName(home), GameInfo.Instance.HomeTeamIsPc);
        awayTeam.Set(awayFlag, GetTeamName(away), GameInfo.Instance.AwayTeamIsPc);
        TeamColumn.FitNames(homeTeam, awayTeam);
        foreach (StatisticRow row in statistics) row.SetShirts(home.Shirt(TeamSide.Home), away.Shirt(TeamSide.Away));
    }

    /// <summary>Scorers of each team, with minutes.</summary>
    public void SetScorers(string home, string away) => (homeTeam.Scorers, awayTeam.Scorers) = (home, away);

    /// <summary>Shows the next match in this competition.</summary>
    /// <param name="tellsCoins">Explain that this match pays no coins, and which ones do.</param>
    public void SetNext(Fixture? match, bool tellsCoins) => comesNext.Set(match, tellsCoins);

    /// <summary>The winners celebrate in front of the camera. In the club career, pay and statistics leave no room for them.</summary>
    /// <param name="isMine">They are the user's team. Null if he only watched.</param>
    /// <param name="isTie">They won a tie over two legs.</param>
    public void ShowWinners(bool areThere, bool? isMine = null, bool isTie = false)
    {
        board.Visible = areThere && normalResults.Visible;
        veil.Face = areThere && !careerResults.Visible ? Thin : Thick;
        confetti.Visible = areThere && isMine == true;
        if (!areThere || isMine is not { } won) return;
        (string good, string bad) = isTie ? ("match_through", "match_out") : ("match_win", "coins_loss");
        header.Value = Loc.Get(won ? good : bad); // also after extra time
    }

    /// <summary>Shows coins to claim, or progress towards some. Today's quest comes first, because it ends at midnight.</summary>
    public void SetAward(AchievementProgress? progress, DailyQuestsProgress? quests)
    {
        DailyQuestProgressItem[] finished = [.. quests?.News.Where(static quest => quest.IsClaimable) ?? []];
        award.Visible = progress?.BestMoved != null || finished.Length > 0;
        if (finished.Length > 0) award.Set(finished);
        else if (progress?.BestMoved is { } achievement) award.Set(achievement, progress);
    }

    internal static string GetTeamName(TeamDefinition team) =>
        TeamNames.Here.Of(team);

    /// <summary>The large score has the goals from play. After a shoot-out, the small one below includes an extra goal for its winner.</summary>
    /// <param name="wasPratcise">The match was only a shoot-out, so the statistics below are labelled as those of the match before it.</param>
    public void SetScore(int home, int away, int originalHome, int originalAway, bool wasPenaltyShootout, bool wasPratcise, bool wasOverTime)
    {
        bool endsMatch = wasPenaltyShootout && !wasPratcise && !wasOverTime;
        if (endsMatch) scoreValue.Set(originalHome, originalAway, shootout: false);
        else scoreValue.Set(home, away, wasPenaltyShootout && !wasOverTime);
        // The score with the extra goal is what tables show later. Quick matches and lessons are in no table.
        bool isInTables = GameInfo.Instance.GameType is not (GameType.QuickMatch or GameType.Pratcise);
        if (endsMatch && isInTables)
            Words.SetOther("match_counts", string.Format(CultureInfo.InvariantCulture, ScoreFormatPenalty, home, away));
        else if (wasOverTime)
            Words.SetOther("match_before_overtime", string.Format(CultureInfo.InvariantCulture, OriginalScoreFormat, originalHome, originalAway));
        else Words.SetOther(null);
        hasFigures = !wasPratcise || GameInfo.Instance.DrillId == 0;
        matchBefore.Visible = wasPratcise && hasFigures;
    }

    /// <param name="pay">What a match of the club career has earned. It is already paid.</param>
    public void SetValues(bool pause, Payslip? pay = null)
    {
        IsPause = pause;
        soundSwitch.Visible = pauseButtons.Visible = pause;
        replay.Visible = pause && World.First<ReplayManager>() is { HasPlay: true };
        keys.Tell(pause ? PlayerInputManager.Instance : null);
        MainCanvas.Back = pause ? ResumeClicked : ContinueClicked;
        MainCanvas.ComesUnasked = !pause && next == Leave; // in a break, an early press means "continue" and misses nothing
        continueButton.Visible = !pause;
        if (pause)
        {
            header.Value = Loc.Get("pause_title");
            Words.SetDecider(null);
        }
        bool showsPay = pay != null && !pause;
        normalResults.Visible = !showsPay && hasFigures;
        careerResults.Visible = showsPay;
        (continueButton.Right, continueButton.Width) = showsPay ? (4, PayWidth - 8) : (Widget.Auto, ButtonWidth);
        ShowWinners(areThere: false);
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

    // ---------------------------------------------------------------- closing the window

    public void SetHalfTime() => Announce("game_halftime", "game_secondhalf", NextHalf);

    public void SetOverTime(bool penaltyShootout, bool second)
    {
        if (!second) Announce("game_overtime1", "game_secondhalf", NextHalf);
        else if (penaltyShootout) Announce("game_overtime2", "game_penalties", Penalties);
        else Announce("game_overtime2", "button_continue", Leave);
    }

    public void SetFullTime(bool penaltyShootout, bool overTime)
    {
        if (penaltyShootout) Announce("game_fulltime", "game_penalties", Penalties);
        else if (overTime) Announce("game_fulltime", "game_overtime1", NextHalf);
        else Announce("game_fulltime", "button_continue", Leave);
    }

    private void NextHalf() => game?.NextHalf();
    private void Penalties() => game?.PenaltyShootout();
    private void Leave() => QuitClicked(true);

    /// <param name="button">Says what comes next, so that nobody is surprised by extra time.</param>
    private void Announce(string title, string button, Action then) =>
        (header.Value, continueButton.Text, next) = (Loc.Get(title), Loc.Get(button), then);

    public void ResetValues() => continueClicked = false;

    public void ContinueClicked()
    {
        if (continueClicked) return;
        continueClicked = true;
        MainCanvas.Leave(next);
    }

    private LeaveQuestion? question;

    /// <summary>Leaves the match from the pause. If something would be lost, asks first.</summary>
    private void LeaveClicked()
    {
        if (game?.LeavingMeans is not { } means) QuitClicked(false);
        else (question ??= new(this, "leave_title", () => QuitClicked(false), ResumeClicked)).Ask(means);
    }

    public void ResumeClicked() => game?.ResumeClicked();
    public void QuitClicked(bool finished) => game?.QuitClicked(finished);

    public override void Show()
    {
        base.Show();
        if (IsPause) return;
        foreach (StatisticRow row in statistics) row.RunOut();
        if (careerResults.Visible) CountCoins();
    }

    public override void Hide()
    {
        question?.Close();
        base.Hide();
    }
}
