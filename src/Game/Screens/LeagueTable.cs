using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens;

/// <summary>Which columns to show: only points and matches, the usual ones, or also goals for and against.</summary>
public enum TableWidth { Narrow, Usual, Wide }

/// <summary>The table of a league or group, with the player's team highlighted and the top places marked.</summary>
public sealed class LeagueTable : Plate
{
    private const float HeadHeight = 70, Foot = 14, LeastSize = 25;

    private static readonly Face
        Ground = Theme.Panel(Theme.Ink.Fade(0.7f)), Light = new(Colour.White.Fade(0.11f)), Dim = new(Colour.White.Fade(0.055f)),
        Own = new(Colour.Black.Fade(0.75f)), First = Theme.Panel(Theme.Sun, 12), Nothing = new(Colour.Clear);

    /// <summary>Colour of the player's team, also used in the fixtures.</summary>
    internal static readonly Colour OwnText = Colour.Hex("#00E6EB");

    private static readonly (string Key, Func<SeasonProgressTeam, string> Value)[]
        Matches =
        [
            ("table_played", t => $"{t.NumMatches}"), ("table_won", t => $"{t.NumWins}"),
            ("table_drawn", t => $"{t.NumDraws}"), ("table_lost", t => $"{t.NumLoses}"),
        ],
        Goals = [("table_for", t => $"{t.GoalsForward}"), ("table_against", t => $"{t.GoalsAgainst}")],
        Difference = [("table_difference", t => t.GoalDiff > 0 ? $"+{t.GoalDiff}" : $"{t.GoalDiff}")];

    private readonly TableWidth width;
    private readonly float rowHeight, side, cell, points;
    private readonly List<(int Club, Widget Row)> lines = [];
    private Widget? myPoints;
    private readonly bool isGroup;
    private bool hasNews;

    /// <param name="promoted">Number of marked places at the top.</param>
    /// <param name="isGroup">One of several tables, so short names are used.</param>
    public LeagueTable(string title, IEnumerable<SeasonProgressTeam> teams, int myTeam, TableWidth width, float rowHeight, int promoted,
        bool isGroup = false) : base(Ground)
    {
        this.isGroup = isGroup;
        (this.width, this.rowHeight) = (width, rowHeight);
        (side, cell, points) = width == TableWidth.Narrow ? (14, 44, 54) : (30, 74, 104);
        var column = new Column { Left = 0, Right = 0, Top = 0, Bottom = Foot, Align = Align.Stretch, Children = { Head(title) } };
        int place = 0;
        foreach (SeasonProgressTeam team in teams)
        {
            if (Database.Teams?.GetTeamById(team.ClubId) is not { } club) continue;
            Widget line = Line(team, club, team.ClubId == myTeam);
            lines.Add((team.ClubId, line));
            place++;
            column.Children.Add(new Plate(place % 2 == 1 ? Light : Dim)
            {
                Height = rowHeight, Children = { line, Place(place, isFirst: place <= promoted) },
            });
        }
        Children.Add(column);
    }

    /// <summary>Rows are higher in a taller window.</summary>
    internal static float RowHeightFor(int rows, float window) =>
        Math.Clamp((window - Theme.BelowBar - Theme.MarginBottom - HeadHeight - Foot) / Math.Max(1, rows), 60, 96);

    /// <summary>Shows the order before the last match, until <see cref="Settle"/>.</summary>
    public void StandAs(int[] before)
    {
        hasNews = true;
        for (int i = 0; i < lines.Count; i++)
            if (Array.IndexOf(before, lines[i].Club) is var old and >= 0) lines[i].Row.Offset = new Vector2(0, (old - i) * rowHeight);
    }

    /// <summary>Moves all teams to their new places while the player watches, and highlights his new points.</summary>
    public void Settle(float delay)
    {
        if (hasNews) myPoints?.Animate(Change.Scale, 2, 1, 0.45f, Ease.Pop, delay);
        foreach ((_, Widget row) in lines)
            if (row.Offset.Y != 0) row.Animate(Change.Y, row.Offset.Y, 0, 0.7f, Ease.Sine, delay);
    }

    private IEnumerable<(string Key, Func<SeasonProgressTeam, string> Value)> Shown => width switch
    {
        TableWidth.Narrow => Matches[..1],
        TableWidth.Wide => [.. Matches, .. Goals, .. Difference],
        _ => [.. Matches, .. Difference],
    };

    private Widget Head(string title)
    {
        var row = new Row { Height = HeadHeight, Padding = new Vector2(side, 0), Children = { new Text(title, Theme.Display(34)) { Grow = 1 } } };
        foreach ((string key, _) in Shown)
            row.Children.Add(new Text(Loc.Get(key), Theme.Label(22), Theme.Haze) { Width = cell, Align = Align.Center });
        row.Children.Add(new Text(Loc.Get("table_points"), Theme.Label(22), Theme.Haze) { Width = points, Align = Align.Center });
        return row;
    }

    /// <summary>The number of a place, which stays while the teams move.</summary>
    private Plate Place(int place, bool isFirst) => new(isFirst ? First : Nothing)
    {
        Left = side, Width = rowHeight * 0.72f, Height = rowHeight * 0.65f,
        Children =
        {
            new Text($"{place}", Theme.Figures(MathF.Max(rowHeight * 0.38f, LeastSize * 0.9f)), isFirst ? Theme.Ink : Colour.White.Fade(0.75f)),
        },
    };

    private Widget Line(SeasonProgressTeam team, TeamDefinition club, bool isMine)
    {
        float size = Math.Clamp(rowHeight * 0.4f, LeastSize, isGroup ? 32 : 39); // half a screen has no room for larger names
        Colour colour = isMine ? OwnText : Colour.White;
        var row = new Row
        {
            Fill = 0, Padding = new Vector2(side, 0),
            Children =
            {
                new Group { Width = rowHeight * 0.72f },
                new Image(club.Flag) { Left = side * 0.55f, Right = side * 0.55f, Width = rowHeight * 0.74f, Height = rowHeight * 0.74f },
                new Text(isGroup ? club.ShortName : club.Name, Theme.Name(size, isMine ? 900 : 700), colour) { Grow = 1 },
            },
        };
        foreach ((_, Func<SeasonProgressTeam, string> value) in Shown)
            row.Children.Add(new Text(value(team), Theme.Figures(size * 0.95f), colour.Fade(0.85f)) { Width = cell, Align = Align.Center });
        var total = new Text($"{team.NumPoints}", Theme.Figures(size * 1.2f), colour) { Width = points, Align = Align.Center };
        row.Children.Add(total);
        if (isMine) myPoints = total;
        var line = new Plate(isMine ? Own : Nothing) { Fill = 0, Children = { row } };
        if (isMine) line.Children.Add(Widgets.OwnMark());
        return line;
    }
}
