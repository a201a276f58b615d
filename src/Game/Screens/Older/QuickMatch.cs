using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Older;

/// <summary>
/// The first quick match: two teams side by side, and off. The menu opens <see cref="Menu.QuickMatch.QuickMatchNew"/>, which also
/// has kits, weather and rules.
/// </summary>
public sealed class QuickMatch : MenuWindow
{
    private readonly TeamSelectMenu homeSelect, awaySelect;
    private readonly Tabs teamTypeToggle = new(Loc.Get("quickmatch_nations"), Loc.Get("quickmatch_clubs"));

    public QuickMatch()
    {
        homeSelect = new TeamSelectMenu("home") { Touched = () => SwitchSide(TeamSide.Home) };
        awaySelect = new TeamSelectMenu("away") { Touched = () => SwitchSide(TeamSide.Away), UsualPlace = 1 };
    }

    private TeamType Type => teamTypeToggle.Chosen == 0 ? TeamType.Nation : TeamType.Club;

    protected override Canvas Build()
    {
        teamTypeToggle.Changed = _ => SetupTeams();
        return new Canvas(WindowLayers.Screen)
        {
            Children =
            {
                new Column(44)
                {
                    Top = Theme.BelowBar, Comes = From.Below,
                    Children =
                    {
                        teamTypeToggle,
                        new Row(60) { Children = { homeSelect, awaySelect } },
                        new Row(40)
                        {
                            Children =
                            {
                                new PlateButton("random", Loc.Get("button_random"), Theme.WhiteButton) { Clicked = Randomize },
                                new PlateButton("play", Loc.Get("pratcise_play"), Theme.SunButton, icon: Icons.Play)
                                {
                                    Width = 420, Clicked = PlayClicked,
                                },
                            },
                        },
                    },
                },
            },
        };
    }

    protected override void Start()
    {
        base.Start();
        GameInfo last = GameInfo.Instance;
        if (last.GameType == GameType.QuickMatch) teamTypeToggle.Choose(last.GetTeamType);
        SetupTeams();
        if (last.GameType == GameType.QuickMatch)
        {
            homeSelect.SelectTeamById(last.HomeTeamId);
            awaySelect.SelectTeamById(last.AwayTeamId);
        }
        SwitchSide(TeamSide.Home);
    }

    private void SetupTeams()
    {
        homeSelect.Setup(Type);
        awaySelect.Setup(Type);
    }

    /// <summary>Nations or clubs; both sides may get the same one.</summary>
    private void Randomize()
    {
        teamTypeToggle.Choose(Random.Range(0, 2));
        TeamDefinition[] teams = Type == TeamType.Club ? Database.Teams!.Clubs : Database.Teams!.Nations;
        homeSelect.SelectTeamById(Random.Pick(teams).ID);
        awaySelect.SelectTeamById(Random.Pick(teams).ID);
    }

    private void SwitchSide(TeamSide s) => (homeSelect.IsActive, awaySelect.IsActive) = (s == TeamSide.Home, s == TeamSide.Away);

    private void PlayClicked()
    {
        if (homeSelect.Team is not { } home || awaySelect.Team is not { } away) return;
        GameInfo info = GameInfo.Instance;
        info.ResetGame();
        info.SetTeams(home.ID, away.ID, home.ID);
        info.SetQuickMatchGame(Type == TeamType.Club);
        Menu.PlayClicked();
    }
}
