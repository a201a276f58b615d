using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Celebrations;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club;

/// <summary>The start of a new season: what matches pay in the new league, compared with the old one.</summary>
internal sealed class RealCareerRewardsUI : GameWindow
{
    private const float PanelWidth = 760, HeadHeight = 112, RowHeight = 74, Foot = 24, Middle = 120;

    private static readonly Face
        Old = Theme.Panel(Theme.Ink.Fade(0.72f)), New = Theme.Panel(Gradient.Down((0, Theme.White), (1, Theme.Mist))).Raised(22, 44),
        OldRow = new(Colour.White.Fade(0.11f)), NewRow = new(Theme.Azure.Fade(0.09f)), Nothing = new(Colour.Clear);
    private static readonly Drawing Arrow = new("coins-arrow", 66, 110, [new Stroke("M0 0H30L66 55L30 110H0L36 55Z") { Fill = Colour.White }]);
    private static readonly Colour Rises = Colour.Hex("#1EDB8A"), Falls = Colour.Hex("#FF6B78");

    private static readonly (Texture Sign, string Words, Func<CareerCoins, int> Coins)[] Lines =
    [
        (Icons.Ball, "coins_goal", c => c.GoalsScoredCoins), (Icons.Glove, "result_cleansheet", c => c.CleanSheetCoins),
        (Icons.Stadium, "result_stadium", c => c.HomeStadiumBonusCoins), (Icons.Check, "coins_win", c => c.MatchWinCoins),
        (Icons.Swap, "match_draw", c => c.MatchDrawCoins),
        (Icons.Cross, "coins_loss", c => c.MatchLossCoins), (Icons.Crown, "stat_motm", c => c.MotmCoins),
        (Icons.Target, "coins_objective", c => c.SeasonObjectivesCoins),
    ];

    /// <summary>Called when the player continues.</summary>
    public Action? Closed { get; set; }

    private readonly Row leagues = new(20) { Top = 160, Height = HeadHeight + 8 * RowHeight + Foot };

    private readonly Group company = new() { Fill = 0 };

    /// <summary>Only its own button closes it.</summary>
    protected override Canvas Build() => new(WindowLayers.Popup)
    {
        TakesKeys = true, Solid = true, Back = static () => { },
        Children =
        {
            new Wallpaper(Backgrounds.Azure) { Comes = From.Here },
            new Group
            {
                Width = UiRoot.ReferenceWidth, Height = UiRoot.ReferenceHeight,
                Children =
                {
                    company, new Text(Loc.Get("coins_title"), Theme.Display(72)) { Top = 44, Comes = From.Above },
                    leagues,
                    new PlateButton("continue", Loc.Get("label_continue"), Theme.SunButton, 60, Icons.Play)
                    {
                        Bottom = 40, Width = 540, Height = 112, Comes = From.Below, Clicked = GoOn,
                    },
                },
            },
        },
    };

    /// <summary>If the club stays in its league, or at the very beginning, there is only one list, with two players beside it.</summary>
    public void Show(RealCareerProgress tables, int oldLeague, int newLeague)
    {
        leagues.Children.Clear();
        company.Children.Clear();
        if (oldLeague != newLeague) leagues.Children.Add(Panel(tables, oldLeague, isNew: false), Arrows(newLeague < oldLeague ? Rises : Falls));
        else company.Children.Add(Winners.Beside(CupFinished.Mine(GameModeType.RealCareer), Object));
        leagues.Children.Add(Panel(tables, newLeague, isNew: true));
        Show();
    }

    private void GoOn()
    {
        Hide();
        Closed?.Invoke();
    }

    private static Row Arrows(Colour colour)
    {
        var row = new Row(-22) { Width = Middle, Comes = From.Left.After(0.25f), Justify = Align.Center };
        for (int i = 0; i < 2; i++) row.Children.Add(new Image(Arrow) { Width = 66, Height = 110, Tint = colour.Fade(0.55f + 0.45f * i) });
        return row;
    }

    private static Plate Panel(RealCareerProgress tables, int league, bool isNew)
    {
        Colour ink = isNew ? Theme.Ink : Theme.White;
        var rows = new Column
        {
            Left = 0, Right = 0, Top = 0, Align = Align.Stretch,
            Children =
            {
                new Group
                {
                    Height = HeadHeight,
                    Children = { new Text(string.Format(Loc.Get("label_league_x"), league), Theme.Display(62), ink) { Left = 46 } },
                },
            },
        };
        foreach ((Texture sign, string words, Func<CareerCoins, int> coins) in Lines)
            rows.Children.Add(new Plate(rows.Children.Count % 2 == 0 ? Nothing : isNew ? NewRow : OldRow)
            {
                Height = RowHeight,
                Children =
                {
                    new Row(24)
                    {
                        Fill = 0, Padding = new Vector2(46, 0),
                        Children =
                        {
                            Widgets.Icon(sign, 36, isNew ? Theme.Azure : Theme.Aqua), new Text(Loc.Get(words), Theme.Name(33), ink) { Grow = 1 },
                            new Text($"{coins(tables.CoinsIn(league))}", Theme.Figures(40), ink), Widgets.Icon(Signs.Coin, 40),
                        },
                    },
                },
            });
        return new Plate(isNew ? New : Old)
        {
            Width = PanelWidth, Height = HeadHeight + Lines.Length * RowHeight + Foot,
            Comes = isNew ? From.Right.After(0.1f) : From.Left, Children = { rows },
        };
    }
}
