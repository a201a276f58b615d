/*
 * Builds the match list of one club in the constructor and leaves it as it is afterwards. The
 * constructor turns each game of the schedule into a line through Line and keeps the first
 * unplayed one in next, which gets a taller and brighter line. Refocus uses that widget to set the
 * scroll position, so the panel must already be in the widget tree and laid out. Whether a game
 * was played decides its text colour, the sign or score in the middle and the badge at the right
 * end.
 */
using Corvane.Dravolin.Screens.Club.Common;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club.Statistics;

/// <summary>All matches of the club's season, with the next one in the middle.</summary>
internal sealed class RealCareerStatisticsFixtures : Plate
{
    private const float RowHeight = 82, NextHeight = 108, Side = 34, Inset = 14;

    private static readonly Face
        Ground = Theme.Panel(Theme.Ink.Fade(0.72f)), Light = new(Colour.White.Fade(0.125f)),
        Dim = new(Colour.Clear), Next = new(Colour.White.Fade(0.22f));
    /// <summary>Indexed by <see cref="Ending"/>.</summary>
    private static readonly Colour[] Scores = [new(1, 0.9215686f, 0.0156863f), new(0.2f, 1, 0.45f), new(1, 0.42f, 0.45f)];

    private readonly ScrollView list;
    /// <summary>
    /// Null if the schedule has no unplayed game; Refocus then goes to the end of the list.
    /// </summary>
    private readonly Widget? next;

    public RealCareerStatisticsFixtures(RealCareerScheduleSave schedule, int myClub) : base(Ground)
    {
        (Left, Right, Bottom) = (0, 0, 0);
        var rows = new Column { Left = 0, Right = 0, Align = Align.Stretch };
        foreach (RealCareerScheduleGame game in schedule.AllMyGames)
        {
            // Only the first unplayed game in schedule order qualifies, because next is set just
            // below. With two played and two open games, the third is next and the fourth is an
            // ordinary open line.
            bool isNext = next == null && !game.WasPlayed;
            Widget row = Line(game, myClub, isNext);
            if (isNext) next = row;
            rows.Children.Add(row);
        }
        Children.Add(list = new ScrollView { Left = 0, Right = 0, Top = Inset, Bottom = Inset, Children = { rows } });
    }

    /// <summary>Scrolls to the next match, or to the end after the last one. Call this after the layout.</summary>
    public void Refocus()
    {
        if (next != null) list.ScrollToCenter(next);
        else list.Position = list.Range;
    }

    private static Plate Line(RealCareerScheduleGame game, int myClub, bool isNext)
    {
        Colour ink = isNext ? Sheet.Own : Colour.White.Fade(game.WasPlayed ? 0.6f : 0.92f);
        // Used only for played games: as the index into Scores and for the badge.
        Ending result = game.ResultFor(myClub);
        Text score = game.WasPlayed ? new($"{game.HomeScore}:{game.AwayScore}", Theme.Figures(36), Scores[(int)result])
            : new(isNext ? "v" : "-", Theme.Figures(36), ink);
        (score.Width, score.Align) = (170, Align.Center);
        // As wide as the week label at the other end and added even when empty, which keeps the
        // score in the middle.
        var last = new Group { Width = 230 };
        if (game.WasPlayed) last.Children.Add(new RealCareerForm(result) { Right = 0 });
        // Stripes follow the round number, not the position in the list: odd rounds are light,
        // even ones clear.
        var line = new Plate(isNext ? Next : game.Round % 2 == 1 ? Light : Dim)
        {
            Name = $"match {game.Round}", Height = isNext ? NextHeight : RowHeight,
            Children =
            {
                new Row(20)
                {
                    Fill = 0, Padding = new Vector2(Side, 0),
                    Children =
                    {
                        new Text($"{Loc.Get("label_week")} {game.Round}", Theme.Name(28), ink) { Width = 230 },
                        Name(game.HomeTeamId, Align.End), Crest(game.HomeTeamId), score, Crest(game.AwayTeamId), Name(game.AwayTeamId, Align.Start),
                        last,
                    },
                },
            },
        };
        if (isNext) line.Children.Add(Widgets.OwnMark());
        return line;

        // An unknown team gives an empty text that still grows, so the rest of the line stays in
        // place.
        Text Name(int id, Align align) => new(Database.Teams!.GetTeamById(id) is { } club ? TextLayout.Capitals(Clubs.Name(club)) : "",
            Theme.Name(isNext ? 42 : 33), ink) { Grow = 1, Align = align };

        Image Crest(int id)
        {
            float size = isNext ? 76 : 56;
            return new(Database.Teams!.GetTeamById(id) is { } club ? Clubs.Crest(club) : null)
            {
                Width = size, Height = size, Alpha = game.WasPlayed ? 0.6f : 1,
            };
        }
    }
}
