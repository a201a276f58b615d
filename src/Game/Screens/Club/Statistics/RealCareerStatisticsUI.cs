/*
 * Holds four statistics pages behind tabs and swaps them in one group. Fill creates the league
 * stepper, the tabs and the page group's surroundings, then opens the standings. ChangeSubscene
 * builds the chosen page anew each time, so it reads the current saves, and Put replaces the old
 * page with it. The stepper belongs to the standings alone: it is hidden on other pages, and
 * changing it rebuilds the table through FillStandings.
 */
using Corvane.Dravolin.Screens.Club.Common;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.Statistics;

/// <summary>
/// The order must follow the tabs: a tab's index plus one is cast to this type, and Return
/// subtracts the one again. None has no tab.
/// </summary>
public enum RealCareerStatisticsSubsceneType { None, Standings, Fixtures, TopPlayers, MyTeam }

/// <summary>The season's statistics: tables of all leagues, the club's matches, the league's best players and the club's own.</summary>
public sealed class RealCareerStatisticsUI() : RealCareerSubsceneUI("label_statistics")
{
    private const float TabsHeight = 72, BelowTabs = 96;

    private readonly Group page = new() { Left = 0, Right = 0, Top = BelowTabs, Bottom = 0 };
    private Stepper leagues = null!;
    private Tabs? tabs;

    /// <summary>Called when the screen opens: shows what the career is about on top of everything.</summary>
    public required Action ShowAboutPopup { get; init; }

    /// <summary>
    /// The stepper counts from 0 and leagues from 1.
    /// </summary>
    private int League => leagues.Chosen + 1;

    protected override void Fill()
    {
        string[] names = [.. Tables.Save!.Leagues.Select(l => string.Format(Loc.Get("label_league_x"), l.LeagueId))];
        leagues = new Stepper("league", names, Tables.Save.MyLeagueId - 1)
        {
            Right = 116, Top = -2, Width = 460, Height = 76, Changed = _ => FillStandings(),
        };
        Stage.Children.Add(tabs = new Tabs(
            (Loc.Get("stats_table"), Icons.Table), (Loc.Get("stats_fixtures"), Icons.Calendar),
            (Loc.Get("stats_top"), Icons.Crown), (Loc.Get("stats_players"), Icons.Team))
        {
            Left = 0, Top = 0, Height = TabsHeight, Changed = index => ChangeSubscene((RealCareerStatisticsSubsceneType)(index + 1)),
        });
        Stage.Children.Add(leagues);
        Stage.Children.Add(new PlateButton("about", Icons.Info) { Right = 0, Top = -2, Width = 86, Height = 76, Clicked = ShowAboutPopup });
        Stage.Children.Add(page);
        // Comes last because ChangeSubscene uses the tabs and the stepper.
        ChangeSubscene(RealCareerStatisticsSubsceneType.Standings);
    }

    /// <summary>
    /// Page 2 chooses tab 1, the fixtures. Before Fill there are no tabs and the call does nothing.
    /// </summary>
    public override void Return(int page) => tabs?.Choose(page - 1);

    private void ChangeSubscene(RealCareerStatisticsSubsceneType type)
    {
        Remember((int)type);
        leagues.Visible = type == RealCareerStatisticsSubsceneType.Standings;
        // Tabs are found by name from "tab0" upwards, and the first name without a widget ends the
        // loop.
        for (int i = 0; tabs!.Find("tab" + i) is { } tab; i++) tab.IsMain = i == tabs.Chosen; // the keys start there
        switch (type)
        {
            case RealCareerStatisticsSubsceneType.Fixtures:
                var fixtures = new RealCareerStatisticsFixtures(Schedule.Save!, MyClub);
                // The list must be in the page before the layout, and laid out before Refocus.
                Put(fixtures);
                World.Ui.Layout(); // scrolling needs the layout
                fixtures.Refocus();
                break;
            case RealCareerStatisticsSubsceneType.TopPlayers: Put(new RealCareerStatisticsTopPlayers(Tables)); break;
            case RealCareerStatisticsSubsceneType.MyTeam: Put(RealCareerStatisticsMyTeam.Of(Tables, MyClub)); break;
            default: FillStandings(); break;
        }
    }

    private void FillStandings() => Put(RealCareerStatisticsStandings.Of(Tables.Save!, League, MyClub));

    private void Put(Widget content)
    {
        // The pages set their other three edges themselves; with the top at 0 they fill the group.
        content.Top = 0;
        page.Children.Clear();
        page.Children.Add(content);
        From.Enter(content);
    }
}
