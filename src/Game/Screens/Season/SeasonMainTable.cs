/*
 * Builds the season screen in one of two views: the usual table with a column beside it, or a wide
 * table alone. Setup clears the stage and rebuilds it from the saved table and schedule, and
 * isDetailView picks the view. While there is a next game, the column holds its ticket above the
 * list of fixtures; otherwise Over shows the final place and a button for a new season. Build
 * creates the stage, so it must run before Setup.
 */
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Celebrations;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Season;

/// <summary>The season: a table of ten clubs, the next match, and the matches already played.</summary>
public sealed class SeasonMainTable() : LeagueScreen(Backgrounds.Azure)
{
    /// <summary>
    /// SideWidth is shared by the ticket, the fixtures and the final picture, so that they line up.
    /// FixtureHeight is both the height of a row and the step used for scrolling.
    /// </summary>
    private const float SideWidth = 638, FixtureHeight = 86;

    private static readonly Face
        Ticket = Theme.Panel(Gradient.Down((0, Theme.White), (1, Theme.Mist))).Raised(26, 50, 0.45f), Dark = Theme.Panel(Theme.Ink.Fade(0.7f)),
        NextRow = new(Colour.White.Fade(0.16f)), OddRow = new(Colour.White.Fade(0.055f)), EvenRow = new(Colour.Clear);

    private readonly SeasonProgress table = ProgressManager.Instance.Get<SeasonProgress>();
    private readonly SeasonSchedule schedule = ProgressManager.Instance.Get<SeasonSchedule>();
    private Group stage = null!;
    /// <summary>
    /// Decides what the next Setup builds; changing it alone doesn't alter the screen.
    /// </summary>
    private bool isDetailView;

    protected override Canvas Build() => new(WindowLayers.Screen)
    {
        Children =
        {
            new Wallpaper(Backdrop),
            (stage = new ContentRoom()),
        },
    };

    /// <summary>
    /// Needs both a table with clubs and a schedule with games. Setup and its helpers read the two
    /// saves without null checks, so this has to be true before they run.
    /// </summary>
    protected override bool HasBegun => table.Size > 0 && schedule.Save is { NumGames: > 0 };
    protected override TeamStats? MyStats => table.GetStatsForTeam(MyTeam);
    protected override void Begin(int team) => NewCompetition.BeginSeason(team);
    /// <summary>
    /// Null while the player's club has no row in the table.
    /// </summary>
    private protected override Standing? Standing => table.GetTeamById(MyTeam) is not { } row ? null
        : new((row.NumWins, row.NumDraws, row.NumLoses), Competitions.Next(GameType.Season), CupFinished.EndingOf(GameModeType.Season));

    public override void Open(Spot spot)
    {
        // Reset before the base class opens the screen, so that each visit starts with the usual
        // view.
        isDetailView = false;
        base.Open(spot);
    }

    // ---------------------------------------------------------------- display

    protected override void Setup()
    {
        stage.Children.Clear();
        string title = Database.Teams?.GetTeamById(MyTeam)?.GetTypeName() ?? "";
        // The wide table leaves no room for the side column. Returning here also leaves OldOrder
        // alone, so the change of places is still shown when the usual view is built.
        if (isDetailView)
        {
            stage.Children.Add(new LeagueTable(title, table.Save!.Teams, MyTeam, TableWidth.Wide, RowHeight, promoted: 1)
            {
                Left = 0, Right = 0, Top = 0,
            });
            return;
        }
        var standings = new LeagueTable(title, table.Save!.Teams, MyTeam, TableWidth.Usual, RowHeight, promoted: 1)
        {
            Left = 0, Width = 1130, Top = 0, Comes = From.Left,
        };
        stage.Children.Add(standings);
        // Puts the rows in their earlier order and lets them settle into the new one. OldOrder is
        // cleared afterwards, so that a later rebuild, such as closing the statistics, doesn't
        // replay the move.
        if (table.OldOrder is { } before) standings.StandAs(before);
        standings.Settle(0.6f);
        table.OldOrder = null;
        if (schedule.NextGame is { } next)
        {
            stage.Children.Add(NextMatch(next, Competitions.Next(GameType.Season)?.Begun));
            AddFixtures(next);
        }
        else stage.Children.Add(Over());
    }

    /// <summary>
    /// Created once and kept. The button reads isDetailView when it's clicked, so the same one
    /// opens and closes the statistics.
    /// </summary>
    protected internal override Widget? BarExtras => field ??= new Row(20)
    {
        Children =
        {
            new PlateButton("help", Icons.Info, "option_rules") { Clicked = () => Menu.Run(ExplainRules()) },
            new PlateButton("expand", Icons.Table, "label_statistics") { Clicked = () => ShowDetails(!isDetailView) },
            base.BarExtras!,
        },
    };

    private float RowHeight => LeagueTable.RowHeightFor(table.Size, World.Ui.Size.Y);

    private void ShowDetails(bool show)
    {
        isDetailView = show;
        Setup();
    }

    /// <summary>The rules in one sentence, and the meaning of the columns that are shown.</summary>
    protected override string Rules
    {
        get
        {
            // The keys fill the placeholders of the translated sentence in this order, so both
            // must be changed together. The goals columns are explained only in the wide view,
            // which shows them.
            string usual = Explain("season_help", "table_played", "table_won", "table_drawn", "table_lost", "table_difference");
            return isDetailView ? $"{usual} · {Explain("season_help_goals", "table_for", "table_against")}" : usual;

            static string Explain(string text, params string[] columns) =>
                string.Format(Loc.Get(text), [.. columns.Select(key => $"<b>{Loc.Get(key)}</b>")]);
        }
    }

    private static string TitleOf(SeasonScheduleGame game) => string.Format(Loc.Get("match_num"), game.Round);

    /// <summary>
    /// An unfinished match shows its result so far in full ink; otherwise a pale "v" stands between
    /// the clubs.
    /// </summary>
    private Widget NextMatch(SeasonScheduleGame game, UnfinishedMatch? begun) => new Plate(Ticket)
    {
        Right = 0, Width = SideWidth, Top = 0, Height = 462, Comes = From.Right,
        Children =
        {
            new Text($"{TitleOf(game)} / {schedule.Save!.NumGames}", Theme.Label(26), Theme.Azure) { Top = 28 },
            Side(game.HomeTeamId, true), Side(game.AwayTeamId, false),
            new Text(begun?.Result ?? "v", Theme.Display(64), begun == null ? Theme.Ink.Fade(0.35f) : Theme.Ink) { Top = 150, MaxWidth = 132 },
            new PlateButton("play", CallTo(begun, "pratcise_play"), Theme.SunButton, 62, Icons.Play)
            {
                Left = 64, Right = 64, Bottom = 44, Clicked = PlayClicked,
            },
        },
    };

    private static Widget Side(int id, bool left)
    {
        // An unknown club still gets its place, with no flag and an empty name.
        TeamDefinition? team = Database.Teams?.GetTeamById(id);
        var side = new Column(14)
        {
            Top = 76, Width = 260,
            Children =
            {
                new Image(team?.Flag) { Width = 150, Height = 150 },
                new Text(team?.ShortName ?? "", Theme.Display(36), Theme.Ink) { Width = 250, Align = Align.Center },
            },
        };
        (side.Left, side.Right) = left ? (24f, Widget.Auto) : (Widget.Auto, 24f);
        return side;
    }

    private void AddFixtures(SeasonScheduleGame next)
    {
        var rows = new Column { Align = Align.Stretch, Left = 0, Right = 0 };
        foreach (SeasonScheduleGame game in schedule.Save!.AllGames) rows.Children.Add(Fixture(game, game == next));
        var list = new ScrollView { Left = 8, Right = 8, Top = 12, Bottom = 12, Children = { rows } };
        stage.Children.Add(new Plate(Dark)
        {
            Right = 0, Width = SideWidth, Top = 492, Bottom = 0, Comes = From.Right.After(0.05f), Children = { list },
        });
        World.Ui.Layout(); // scrolling needs the layout
        // Needs one row for each round, in order from 1. If round 5 is next, the offset is 3 * 86
        // = 258, which is where the row of round 4 starts.
        list.Position = new Vector2(0, (next.Round - 2) * FixtureHeight); // keeps the previous match visible
    }

    private Widget Fixture(SeasonScheduleGame game, bool isNext)
    {
        float alpha = isNext ? 1 : 0.75f;
        string score = game.WasPlayed ? $"{game.HomeScore} - {game.AwayScore}" : "v";
        // The highlight for the next match wins over the stripes, which alternate by round number.
        return new Plate(isNext ? NextRow : game.Round % 2 == 1 ? OddRow : EvenRow)
        {
            Name = $"match {game.Round}", Height = FixtureHeight,
            Children =
            {
                new Row(12)
                {
                    Fill = 0, Padding = new Vector2(22, 0),
                    Children =
                    {
                        Name(game.HomeTeamId, Align.End), Crest(game.HomeTeamId),
                        new Text(score, Theme.Figures(31), Colour.White.Fade(alpha)) { Width = 96, Align = Align.Center },
                        Crest(game.AwayTeamId), Name(game.AwayTeamId, Align.Start),
                    },
                },
            },
        };

        // The local functions share alpha with the score, so that the whole row is dimmed
        // together.
        Widget Name(int id, Align align)
        {
            Colour colour = id == MyTeam ? LeagueTable.OwnText : Colour.White;
            return new Text(Database.Teams?.GetTeamById(id)?.ShortName ?? "", Theme.Name(26), colour.Fade(alpha)) { Grow = 1, Align = align };
        }

        Widget Crest(int id) => new Image(Database.Teams?.GetTeamById(id)?.Flag) { Width = 50, Height = 50, Alpha = alpha };
    }

    /// <summary>The player beside the final table.</summary>
    private SceneObject? company;

    private Widget Over()
    {
        // Only first place counts as won. Any other place is shown as a large number, for example
        // 4.
        int place = table.GetPosition(MyTeam);
        bool isWon = place == 1;
        var mine = new Side(GameType.Season, Database.Teams!.GetTeamById(MyTeam));
        // Setup can build this view again, for instance after the statistics were closed, so the
        // previous scene object is removed before a new one is made. Otherwise they would pile up.
        company?.Destroy();
        company = Object.AddChild("company");
        Widget picture = isWon ? Winners.Of(mine, CupFinished.TrophyOf(GameType.Season)) : Winners.Loser(mine, company);
        (picture.Top, picture.Pivot, picture.Scale) = (isWon ? 110 : 85, new Vector2(0.5f, 0), new Vector2(isWon ? 0.68f : 0.85f));
        return new Group
        {
            Right = 0, Width = SideWidth, Top = 0, Bottom = 0, Comes = From.Right,
            Children =
            {
                new Plate(Winners.Stage)
                {
                    Left = 0, Right = 0, Top = 0, Bottom = 395, Children = { new Clip { Fill = 0, Children = { new Rays(0.1f) { Fill = 0 } } } },
                },
                new Clip { Left = 0, Right = 0, Bottom = 395, Height = 525, Children = { picture } },
                new Text(Loc.Get(isWon ? "season_complete" : "season_finish_prefix"), Theme.Body(36, 800)) { Bottom = 330 },
                new Text(isWon ? Loc.Get("season_won") : $"{place}", Theme.Display(isWon ? 110 : 190))
                {
                    Bottom = 150, Height = 180, MaxWidth = SideWidth - 50,
                },
                new PlateButton("new", Loc.Get("label_startnew"), Theme.SunButton, 54, Icons.Repeat)
                {
                    Bottom = 10, Width = 500, Clicked = StartNewClicked,
                },
            },
        };
    }

    // ---------------------------------------------------------------- actions

    protected override void PlayClicked()
    {
        if (Competitions.Next(GameType.Season) is { } next) Menu.ShowMatchPreview(next);
    }

    public override void BackClicked()
    {
        // In the statistics, Back only returns to the usual view. From there the press is handed
        // to the menu.
        if (isDetailView) ShowDetails(false);
        else Menu.SeasonClicked();
    }
}
