using System.Globalization;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>Shows both line-ups while the teams walk out: two team sheets with the pitch between them.</summary>
public sealed class MatchDay : GameWindow
{
    private const int TapsToEnd = 6;
    // Seconds.
    private const float Opening = 0.4f; // until a tap may continue
    private const float Reading = 9; // until the window closes by itself
    private const float Glance = 1.2f; // the same for players who tapped before it appeared

    private const float ContentWidth = 1808, SheetTop = 136;

    private readonly TeamSheet home = new() { Left = 0, Top = SheetTop, Comes = From.Left };
    private readonly TeamSheet away = new() { Right = 0, Top = SheetTop, Comes = From.Right };
    private readonly LineupPitch pitch = new() { Top = SheetTop, Comes = From.Below };
    private readonly Text yours = new(Loc.Get("game_your_team"), Theme.Name(38, 900), Theme.Sun) { Top = SheetTop - 54, Visible = false, Comes = From.Above };
    private IMatchFlow? game;
    private int tapCount = -1;
    private TapWords hint = null!;
    private bool isShown;
    private float reading = Reading;
    private Sequence? presentation;

    protected override Canvas Build() => new(WindowLayers.MatchDay)
    {
        Children =
        {
            new Plate(new Face(Gradient.Down((0, Theme.Night.Fade(0.95f)), (1, Theme.Night.Fade(0.88f))))) { Fill = 0, Comes = From.Here },
            new Group
            {
                Width = ContentWidth, Height = 980,
                Children =
                {
                    new Text(Loc.Get("game_matchday"), Theme.Display(96)) { Top = 0, Comes = From.Above },
                    home, away, pitch, yours,
                    (hint = new TapWords(30) { Top = 898, Comes = From.Here.After(0.3f) }),
                },
            },
        },
    };

    protected override void Start()
    {
        base.Start();
        game = World.First<IMatchFlow>();
        game?.SetupMatchDay(this);
    }

    // ---------------------------------------------------------------- content

    /// <summary>Colours of the goalkeepers' kits in this match.</summary>
    public (Colour Home, Colour Away) KeeperColours { get; set; } = (Theme.Goalkeeper, Theme.Goalkeeper);

    /// <summary>The user's side, marked above its sheet. Null if the computer plays both.</summary>
    public TeamSide? Yours
    {
        set
        {
            const float edge = 32;
            yours.Visible = value != null;
            (yours.Left, yours.Right) = value == TeamSide.Away ? (Widget.Auto, edge) : (edge, Widget.Auto);
        }
    }

    public void SetTeams(TeamDefinition home, TeamDefinition away, int homeCaptainId, int awayCaptainId)
    {
        Fill(this.home, home, homeCaptainId, TeamSide.Home);
        Fill(this.away, away, awayCaptainId, TeamSide.Away);
        TeamSheet.FitNames(this.home, this.away);
    }

    private void Fill(TeamSheet sheet, TeamDefinition team, int captainId, TeamSide side)
    {
        bool isHome = side == TeamSide.Home;
        sheet.SetTeam(team, TeamNames.Here.Of(team), team.Shirt(side));
        pitch.SetFormation(isHome, AITeamFormation.Of(team.ID));
        int pos = 0;
        foreach (TeamPlayerDefinition player in Database.Players?.GetPlayersByTeamId(team.ID) ?? [])
        {
            if (pos >= LineupPitch.Places) break;
            (int number, string first, string last) = TeamCustomizationProgress.Instance.NameOf(player);
            string jersey = number.ToString(CultureInfo.InvariantCulture);
            sheet.Players[pos].SetPlayer(pos, first, last, jersey, player.PlayerId == captainId);
            pitch.SetPlayer(isHome, pos, jersey, pos == 0 ? isHome ? KeeperColours.Home : KeeperColours.Away : team.Shirt(side));
            pos++;
        }
    }

    // ---------------------------------------------------------------- sequence

    protected override void Update()
    {
        if (isShown) hint.Follow(Input);
    }

    /// <summary>Prepares the window without showing it.</summary>
    public void Init()
    {
        ResetValues();
        PreSetup();
    }

    public void ShowWindow()
    {
        if (isShown) return;
        isShown = true;
        Show();
        presentation = Run(Present());
    }

    private IEnumerator<Wait> Present()
    {
        yield return Wait.Seconds(Opening);
        // Everything is on one page, so the next tap continues.
        while (tapCount < TapsToEnd - 1) IncStage();
        yield return Wait.Seconds(reading);
        PreviewFinishedResetPlayers();
        PreviewFinished();
    }

    /// <summary>Advances the presentation by one step. The first step allows taps.</summary>
    public void IncStage() => tapCount++;

    /// <summary>Returns true if this tap ends the presentation.</summary>
    public bool Tap()
    {
        if (!isShown)
        {
            reading = Glance;
            ShowWindow();
            return false;
        }
        if (tapCount < 0) reading = 0; // slightly too early: it counts as soon as possible
        return tapCount >= 0 && ++tapCount >= TapsToEnd;
    }

    public void PreviewFinished()
    {
        if (isShown) game?.MatchPreviewFinished(tap: false);
    }

    public void PreviewFinishedResetPlayers()
    {
        if (isShown) game?.MatchPreviewResetPlayers();
    }

    public void HideWindow()
    {
        presentation?.Stop();
        isShown = false;
        Hide();
    }

    public void ResetValues() => (isShown, tapCount, reading) = (false, -1, Reading);
}
