using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Older;

/// <summary>
/// Who meets whom next in the season or the tournament, and off. Their screens lead to the preview that all matches share: there
/// kits and weather are chosen, too.
/// </summary>
public sealed class MatchPreview : MenuWindow
{
    private readonly Column content = new(56) { Comes = From.Below };

    private GameType competition;
    /// <summary>None: it has not begun, or is over.</summary>
    private Fixture? next;

    protected override Canvas Build() => new(WindowLayers.Screen) { Children = { content } };

    /// <summary>Opens with the tournament's next match, or with the season's.</summary>
    public override void Open(Spot spot)
    {
        SetTeams(spot.Id == Core.TypeTournament ? GameType.Tournament : GameType.Season);
        Show();
    }

    private void SetTeams(GameType type)
    {
        (competition, next) = (type, Competitions.Next(type));
        content.Children.Clear();
        content.Children.Add(new Text(Loc.Get(ModeInfo.Of(type).Title), Theme.Display(90), Theme.Aqua));
        if (next != null) content.Children.Add(new Row(160) { Children = { Side(next.Home), Side(next.Away) } });
        content.Children.Add(new PlateButton("play", Loc.Get("pratcise_play"), Theme.SunButton, icon: Icons.Play)
        {
            Width = 420, Clicked = PlayClicked,
        });
    }

    private static Column Side(int id)
    {
        var stats = new TeamStatsUI(34);
        TeamDefinition team = Database.Teams!.GetTeamById(id)!;
        stats.SetStats(team.Stats);
        return new Column(36)
        {
            Width = 620,
            Children =
            {
                new Image(team.Flag) { Width = 300 * (team.Type == TeamType.Nation ? 1.32f : 1), Height = 300 },
                new Text(team.Name, Theme.Display(60)) { MaxWidth = 620 }, stats,
            },
        };
    }

    private void PlayClicked()
    {
        next?.Prepare();
        if (next != null) Menu.PlayClicked();
        else Menu.GameModeClicked(ModeInfo.PlayedAs(competition)); // there a new one begins
    }
}
