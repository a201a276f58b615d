/*
 * Shows three ranked lists side by side, built once in the constructor, so new statistics need a
 * new instance. The constructor gets each ranking from the progress tables and hands it to List
 * with a function that turns the value into text. List makes a titled panel and calls Line for
 * each entry. Line takes the rank, background, text colour and sizes from the entry's index alone,
 * so the order of the array is what the player sees.
 */
using Corvane.Dravolin.Screens.Club.Common;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.Statistics;

/// <summary>The league's five best players by goals, assists and rating: gold, silver, bronze, and two more.</summary>
internal sealed class RealCareerStatisticsTopPlayers : Row
{
    private const int MaxPlayers = 5;

    private static readonly Face
        Ground = Theme.Panel(Theme.Ink.Fade(0.72f)), Gold = Medal("#FFCE27"), Silver = Medal("#FFFFFF"), Bronze = Medal("#FF8127"),
        Light = Theme.Panel(Colour.White.Fade(0.1f), 18), Dim = Theme.Panel(Colour.White.Fade(0.055f), 18);

    private static Face Medal(string colour) => Theme.Panel(Colour.Hex(colour), 18);

    public RealCareerStatisticsTopPlayers(RealCareerProgress tables) : base(28)
    {
        (Left, Right, Bottom, Align) = (0, 0, 0, Align.Stretch);
        Comes = From.Below.OneByOne;
        // The values arrive as floats even for goals and assists, so the format "0" prints them
        // without decimals. Ratings go through RatingText instead.
        Children.Add(List(Icons.Ball, "profile_goals", tables.TopPlayers(p => p.Goals, MaxPlayers), value => $"{value:0}"));
        Children.Add(List(Icons.Pass, "profile_assists", tables.TopPlayers(p => p.Assists, MaxPlayers), value => $"{value:0}"));
        Children.Add(List(Icons.Star, "table_rating", tables.TopPlayers(p => p.AverageRating, MaxPlayers), RealCareerStatisticsMyTeam.RatingText));
    }

    private static Plate List(Texture sign, string title, (TeamPlayerDefinition Player, float Value)[] best, Func<float, string> text)
    {
        var column = new Column(8)
        {
            Left = 16, Right = 16, Top = 0, Bottom = 16, Align = Align.Stretch,
            Children =
            {
                new Row(24)
                {
                    Height = 96, Padding = new Vector2(18, 0),
                    Children = { Widgets.Icon(sign, 42, Theme.Aqua), new Text(Loc.Get(title), Theme.Display(52)) { MaxWidth = 440 } },
                },
            },
        };
        // The number of lines follows the array, not MaxPlayers. Lines share the height under the
        // title, so a shorter ranking gives taller lines.
        for (int i = 0; i < best.Length; i++) column.Children.Add(Line(i, best[i].Player, text(best[i].Value)));
        // Equal Grow values give the three panels the same share of the row's width.
        return new Plate(Ground) { Grow = 1, Children = { column } };
    }

    private static Plate Line(int index, TeamPlayerDefinition player, string value)
    {
        bool hasMedal = index < 3, isFirst = index == 0;
        // The medal backgrounds are opaque and bright and need dark text; the last two are faint
        // white over the dark panel and need white text.
        Colour ink = hasMedal ? Theme.Ink : Theme.White;
        TeamDefinition club = Database.Teams!.GetTeamById(player.TeamId)!;
        float crest = isFirst ? 84 : 70;
        // Index 3 is slightly lighter than index 4, and anything beyond that would look like index
        // 4.
        return new Plate(index switch { 0 => Gold, 1 => Silver, 2 => Bronze, 3 => Light, _ => Dim })
        {
            // With five lines the weights add up to 5.2, so the first gets 1.2 / 5.2, about 23% of
            // the shared height, and the others about 19% each.
            Grow = isFirst ? 1.2f : 1,
            Children =
            {
                new Row(20)
                {
                    Fill = 0, Padding = new Vector2(24, 0),
                    Children =
                    {
                        new Text($"{index + 1}", Theme.Figures(32), ink) { Width = 26, Align = Align.Center },
                        new Image(Clubs.Crest(club)) { Width = crest, Height = crest },
                        new Column(6)
                        {
                            Grow = 1, Align = Align.Stretch,
                            Children =
                            {
                                new Text(TeamCustomizationProgress.Instance.ShortNameOf(player), Theme.Name(isFirst ? 36 : 32, 800), ink),
                                new Text(Clubs.Name(club), Theme.Name(25, 600), ink.Fade(0.75f)),
                            },
                        },
                        new Text(value, Theme.Figures(isFirst ? 64 : 46), ink),
                    },
                },
            },
        };
    }
}
