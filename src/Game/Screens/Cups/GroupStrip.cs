/*
 * Draws a compact standing of the one group that holds the player's team, as a row inside a
 * button. Refresh does the whole job: it empties the strip, decides from the progress whether it
 * may be seen, and rebuilds the row from the current tables. Nothing here listens for changes, so
 * Refresh has to be called again after the results or the stage of the cup change.
 */
using System.Globalization;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Cups;

/// <summary>At the foot of the map while the group is played: its teams in order, with their points. A press shows all tables.</summary>
internal sealed class GroupStrip : PlateButton
{
    private static readonly Face First = Theme.Plate(Theme.Sun, 10), Other = Theme.Plate(Colour.White.Fade(0.14f), 10);
    private static readonly ButtonLook Ground = new(Theme.Plate(Theme.Ink.Fade(0.7f), 18), Colour.White);

    private readonly CupProgress progress;

    public GroupStrip(CupProgress progress) : base("table", Ground) =>
        (this.progress, Left, Bottom, Height) = (progress, Theme.MarginX, 36, 96);

    public void Refresh()
    {
        Children.Clear();
        Visible = progress is { IsQualified: true, GroupStageIsDone: false, Save.FirstMatch.Seen: true } && !progress.Rules.StartsWithKnockout;
        // Without a table that holds the player's team, no row is built. Groups of more than four
        // teams mark four places and shrink to 0.8; smaller ones mark two at full size.
        if (!Visible || progress.GroupTables().FirstOrDefault(t => t.Any(Mine)) is not { } table) return;
        (int through, float size) = table.Length > 4 ? (4, 0.8f) : (2, 1f);
        var row = new Row(32 * size) { Fill = 0, Justify = Align.Center };
        for (int i = 0; i < table.Length; i++) row.Children.Add(Team(i + 1, table[i], i < through, size));
        // Four teams give 4 * 168 + 44 = 716, six give 6 * 168 * 0.8 + 44 = 850.4.
        Width = table.Length * 168 * size + 44;
        Children.Add(row);
    }

    private bool Mine(SeasonProgressTeam team) => team.ClubId == progress.MyTeam;

    private Row Team(int place, SeasonProgressTeam team, bool isThrough, float size) => new(8 * size)
    {
        Children =
        {
            new Plate(isThrough ? First : Other)
            {
                Width = 42 * size, Height = 46 * size, Children = { new Text(Number(place), Theme.Figures(28 * size), isThrough ? Theme.Ink : Colour.White) },
            },
            new Image(Database.Teams?.GetTeamById(team.ClubId)?.Flag) { Width = 52 * size, Height = 52 * size },
            new Text(Number(team.NumPoints), Theme.Figures(34 * size), Mine(team) ? Theme.Sun : Colour.White),
        },
    };

    private static string Number(int value) => value.ToString(CultureInfo.InvariantCulture);
}
