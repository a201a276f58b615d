/*
 * Fills a Sheet with the place, name, goals, assists and rating of a club's players, up to
 * PlayerRole.Squad.Count of them. Of reads players, statistics and place labels into arrays that
 * share one index, then adds the rows from the last index to the first. Count and Rating make the
 * cells, and the top players' lists use RatingText too, so ratings look alike on both pages.
 */
using System.Globalization;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.Statistics;

/// <summary>This season's statistics of the club's players, from the forwards back to the goalkeeper.</summary>
internal static class RealCareerStatisticsMyTeam
{
    private const float BarWidth = 200;

    private static readonly Face Trough = Theme.Plate(Colour.White.Fade(0.14f), 7),
        Full = Theme.Plate(Theme.Aqua, 7), Part = Theme.Plate(Colour.Hex("#5CB3AB"), 7);

    public static Widget Of(RealCareerProgress tables, int club)
    {
        var sheet = new Sheet(116, Loc.Get("table_player"),
            (Loc.Get("profile_goals"), 200), (Loc.Get("profile_assists"), 220), (Loc.Get("table_rating"), 400));
        TeamPlayerDefinition[] men = [.. Database.Players!.GetPlayersByTeamId(club).Take(PlayerRole.Squad.Count)];
        // A player without statistics gets a new PlayerStats for his id, so this array keeps the
        // length and order of men.
        PlayerStats[] all = [.. men.Select(m => tables.GetStatsForTeam(club)?.GetStatsForPlayer(m.PlayerId) ?? new(m.PlayerId))];
        string[] places = SquadMember.PlacesOf(club);
        // Players who tie for this value all get the full-colour bar. Max throws on an empty
        // array, so the club needs at least one player.
        float best = all.Max(s => s.AverageRating);
        for (int i = men.Length - 1; i >= 0; i--)
        {
            PlayerStats his = all[i];
            (_, string first, string last) = TeamCustomizationProgress.Instance.NameOf(men[i]);
            var place = new Text(places[i], Theme.Figures(26), i == 0 ? Theme.Goalkeeper : Theme.Aqua)
            {
                Left = 0, Width = 72, Align = Align.Center,
            };
            // Counting from the end makes the top row the tinted one whatever the squad size: for
            // the last index, men.Length - i is 1.
            sheet.Add(Colour.White.Fade((men.Length - i) % 2 == 1 ? 0.125f : 0),
                new Group { Children = { place } },
                new Text($"{first} {last}".Trim(), Theme.Name(33)),
                Count(his.Goals), Count(his.Assists), Rating(his, his.AverageRating == best));
        }
        return sheet;
    }

    private static Text Count(int value) => new($"{value}", Theme.Figures(32), Colour.White.Fade(value == 0 ? 0.4f : 1));

    /// <summary>
    /// The bar takes a share from 0 to 1, so a rating of 7.5 fills 0.75 of it. Without a match it
    /// stays empty and the text is a dash.
    /// </summary>
    private static Row Rating(PlayerStats his, bool isBest) => new(24)
    {
        Children =
        {
            new Bar(Trough, isBest ? Full : Part) { Width = BarWidth, Height = 22, Value = his.MatchesPlayed == 0 ? 0 : his.AverageRating / 10 },
            new Text(his.MatchesPlayed == 0 ? "-" : RatingText(his.AverageRating), Theme.Figures(34)) { Width = 70 },
        },
    };

    /// <summary>One decimal place, but "10" without one.</summary>
    internal static string RatingText(float rating)
    {
        // Rounding comes before the choice of format, so 9.96 becomes 10 and is shown as "10", not
        // "10.0".
        double tenths = Math.Round((double)rating * 10) / 10;
        return tenths.ToString(tenths < 10 ? "F1" : "0", CultureInfo.InvariantCulture);
    }
}
