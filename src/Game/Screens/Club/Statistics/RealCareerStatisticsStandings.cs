/*
 * Turns one league's Teams array into a Sheet and takes the order of the array as the order of the
 * table. Of works out the zone, the colours and the figures of each club, and Place makes the cell
 * before the name. Nothing is sorted or kept here, so changed results or another league need a new
 * call.
 */
using Corvane.Dravolin.Screens.Club.Common;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.Statistics;

/// <summary>The table of any league, with promotion, relegation and the last results.</summary>
internal static class RealCareerStatisticsStandings
{
    private const float Cell = 92;

    private static readonly Colour Promotion = new(0, 206 / 255f, 39 / 255f), Relegation = new(1, 0, 76 / 255f);

    public static Widget Of(RealCareerProgressSave all, int league, int myClub)
    {
        // The order must match the numbers array and the goal difference after it, because Sheet
        // pairs cells and columns by index.
        string[] counts = ["table_played", "table_won", "table_drawn", "table_lost", "table_for", "table_against", "table_difference"];
        var sheet = new Sheet(174, Loc.Get("table_club"),
            [.. counts.Select(key => (Loc.Get(key), Cell)), (Loc.Get("table_points"), 120), (Loc.Get("table_form"), 330)]);
        // League numbers start at 1, so league 1 is at index 0.
        RealCareerProgressTeam[] clubs = all.Leagues[league - 1].Teams;
        for (int place = 1; place <= clubs.Length; place++)
        {
            RealCareerProgressTeam row = clubs[place - 1];
            // A club missing from the database is left out, but its place still counts, so the
            // clubs below it keep their numbers.
            if (Database.Teams!.GetTeamById(row.ClubId) is not { } club) continue;
            bool isMine = row.ClubId == myClub, isOdd = place % 2 == 1;
            // The first league has no promotion and the last no relegation. If Movers were 2 in a
            // league of 10, places 1 and 2 would go up and places 9 and 10 down.
            bool isUp = league > 1 && place <= RealCareerProgressSave.Movers;
            bool isDown = league < all.Leagues.Length && place > clubs.Length - RealCareerProgressSave.Movers;
            Colour ink = isMine ? Sheet.Own : Sheet.Others;
            // Odd places get the stronger tint in every zone, so the stripes also show on green
            // and red.
            Colour ground = isUp ? Promotion.Fade(isOdd ? 0.3f : 0.2f) : isDown ? Relegation.Fade(isOdd ? 0.25f : 0.125f)
                : Colour.White.Fade(isOdd ? 0.125f : 0);
            int[] numbers = [row.NumMatches, row.NumWins, row.NumDraws, row.NumLoses, row.GoalsForward, row.GoalsAgainst];
            Plate line = sheet.Add(ground, Place(place, isUp, isDown, club, ink), new Text(Clubs.Name(club), Theme.Name(34, isMine ? 900 : 700), ink),
            [
                .. numbers.Select(n => new Text($"{n}", Theme.Figures(31), ink)),
                new Text(row.GoalDiff > 0 ? $"+{row.GoalDiff}" : $"{row.GoalDiff}", Theme.Figures(31), ink),
                new Text($"{row.NumPoints}", Theme.Figures(40), isMine ? Sheet.Own : Theme.White),
                RealCareerForm.Of(row),
            ]);
            if (isMine) line.Children.Add(Widgets.OwnMark());
        }
        return sheet;
    }

    /// <summary>
    /// The number ends at 52, the arrow covers 64 to 88 and the crest 108 to 162, which fits the
    /// lead of 174 that Of gives the sheet.
    /// </summary>
    private static Group Place(int place, bool isUp, bool isDown, TeamDefinition club, Colour ink)
    {
        var group = new Group
        {
            Children =
            {
                new Text($"{place}", Theme.Figures(34), ink) { Left = 0, Width = 52, Align = Align.End },
                new Image(Clubs.Crest(club)) { Left = 108, Width = 54, Height = 54 },
            },
        };
        if (isUp || isDown)
            group.Children.Add(new Image(isUp ? Icons.Up : Icons.Down)
            {
                Left = 64, Width = 24, Height = 24, Tint = isUp ? Theme.Mint : Theme.Coral,
            });
        return group;
    }
}
