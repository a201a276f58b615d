using System.Numerics;
using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens;

/// <summary>The player's team in a competition: its men on the pitch, and what each has done. A heading sorts, again turns it round.</summary>
internal sealed class UserProfileDetail(Texture ground) : GameWindow
{
    private enum Key { Squad, Goals, Assists, Points }

    private sealed record Man(SquadMember Member, PlayerStats? Stats, int Order)
    {
        public int Goals => Stats?.Goals ?? 0;
        public int Assists => Stats?.Assists ?? 0;
        public int Points => Goals + Assists;

        /// <summary>What decides first, and then what decides between equals.</summary>
        public (int, int) By(Key key) => key switch
        {
            Key.Goals => (Goals, Assists), Key.Assists => (Assists, 0), _ => (Points, Goals),
        };
    }

    private const float Cell = 118;

    private static readonly (Key Key, string Word)[] Headings =
        [(Key.Goals, "profile_goals"), (Key.Assists, "profile_assists"), (Key.Points, "profile_points")];

    /// <summary>Where the eleven stand, in the squad's order; shares of the pitch.</summary>
    private static readonly Vector2[] Places =
    [
        new(0.5f, 0.91f), new(0.13f, 0.7f), new(0.37f, 0.74f), new(0.63f, 0.74f), new(0.87f, 0.7f),
        new(0.13f, 0.42f), new(0.37f, 0.48f), new(0.63f, 0.48f), new(0.87f, 0.42f), new(0.34f, 0.18f), new(0.66f, 0.18f),
    ];

    private static readonly Face
        Dark = Theme.Panel(Theme.Ink.Fade(0.7f)), Light = new(Colour.White.Fade(0.11f)), Dim = new(Colour.White.Fade(0.04f)),
        Grass = Theme.Panel(Gradient.Down((0, Colour.Hex("#2FA855")), (1, Colour.Hex("#1C7A3C")))),
        Chalk = new(Colour.Clear) { RimWidth = 5, Rim = Colour.White.Fade(0.5f) };

    private readonly Group pitch = new() { Left = 0, Width = 560, Top = 0, Bottom = 0 };
    private readonly Column rows = new() { Left = 0, Right = 0, Top = 84, Align = Align.Stretch };
    private readonly Dictionary<Key, Tab> tabs = [];
    private Man[] men = [];
    private TeamDefinition? team;
    private Key sorted;
    private bool isUp;

    protected override Canvas Build()
    {
        var played = new Text(Loc.Get("table_played"), Theme.Label(24), Theme.Haze) { Width = Cell, Align = Align.Center };
        var head = new Row(8) { Left = 24, Right = 24, Top = 10, Height = 64, Children = { new Group { Grow = 1 }, played } };
        foreach ((Key key, string word) in Headings)
            head.Children.Add(tabs[key] = new Tab("by " + key, Loc.Get(word)) { Width = 170, Height = 58, Clicked = () => Sort(key) });
        return new Canvas(WindowLayers.Screen)
        {
            TakesKeys = true, Solid = true, Back = Hide,
            Children =
            {
                new Image(ground) { Fill = 0, Covers = true, Comes = From.Here },
                new Group
                {
                    Left = Theme.MarginX, Right = Theme.MarginX, Top = Theme.BelowBar, Bottom = Theme.MarginBottom, MaxWidth = Theme.WidestContent,
                    Children =
                    {
                        pitch,
                        new Plate(Dark) { Left = 590, Right = 0, Top = 0, Bottom = 0, Comes = From.Right, Children = { head, rows } },
                    },
                },
            },
        };
    }

    public void Show(int teamId, TeamStats? stats)
    {
        team = Database.Teams?.GetTeamById(teamId);
        men = [.. SquadMember.Of(teamId).Take(Places.Length).Select((m, i) => new Man(m, stats?.GetStatsForPlayer(m.Player.PlayerId), i))];
        sorted = Key.Squad;
        FillPitch();
        Fill();
        base.Show();
    }

    /// <summary>The best first; a second press turns it round.</summary>
    private void Sort(Key key)
    {
        isUp = sorted == key && !isUp;
        sorted = key;
        men = [.. (isUp ? men.OrderBy(m => m.By(key)) : men.OrderByDescending(m => m.By(key))).ThenBy(m => m.Order)];
        Fill();
    }

    private void FillPitch()
    {
        pitch.Children.Clear();
        pitch.Children.Add(new Plate(Grass) { Fill = 0 });
        pitch.Children.Add(new Plate(Chalk) { Fill = 22 });
        pitch.Children.Add(new Plate(Chalk with { Radius = 1000 }) { Width = 190, Height = 190 });
        pitch.Children.Add(new Plate(Chalk) { Bottom = 22, Width = 280, Height = 130 });
        pitch.Children.Add(new Plate(Chalk) { Top = 22, Width = 280, Height = 130 });
        foreach (Man man in men) pitch.Children.Add(OnPitch(man));
    }

    /// <summary>A disc in the colour of his shirt stands on a share of the pitch, whatever its size.</summary>
    private Widget OnPitch(Man man)
    {
        Colour shirt = man.Order == 0 ? Theme.Goalkeeper : team?.HomeJersey.Kit.First ?? Theme.Azure;
        Vector2 at = Places[man.Order];
        var disc = new Plate(Theme.Disc(shirt).Raised(8, 14) with { RimWidth = 5, Rim = Colour.White })
        {
            Width = 78, Height = 78,
            Children = { new Text($"{man.Member.Number}", Theme.Figures(32), shirt.InkOn()) },
        };
        var name = new Text(TeamCustomizationProgress.Instance.NameOf(man.Member.Player).Last, Theme.Body(22, 700)) { MaxWidth = 150 };
        return new Standing(at) { Fill = 0, Children = { new Column(2) { Children = { disc, name } } } };
    }

    /// <summary>Holds its child around a share of its own frame.</summary>
    private sealed class Standing(Vector2 at) : Widget
    {
        protected override void ArrangeContent()
        {
            base.ArrangeContent();
            Children[0].Offset = (at - new Vector2(0.5f)) * (Frame.Size - new Vector2(60, 90));
        }
    }

    private void Fill()
    {
        foreach ((Key key, Tab tab) in tabs) tab.IsActive = key == sorted;
        rows.Children.Clear();
        for (int i = 0; i < men.Length; i++) rows.Children.Add(Line(men[i], i));
    }

    private Widget Line(Man man, int index)
    {
        var row = new Row(16)
        {
            Fill = 0, Padding = new Vector2(28, 0),
            Children =
            {
                new Text($"{man.Member.Number}", Theme.Figures(28), Theme.Aqua) { Width = 56, Align = Align.Center },
                new Image(Database.Nationalities?.GetNationalityById(man.Member.Player.Nationality)?.Flag) { Width = 52, Height = 40 },
                new Text(man.Member.Name + (man.Member.IsCaptain ? " (C)" : ""), Theme.Name(29, 750)) { Grow = 1 },
                new Text(man.Member.Place, Theme.Label(22), Theme.Haze) { Width = 56 },
                new Text($"{man.Stats?.MatchesPlayed ?? 0}", Theme.Figures(28), Colour.White.Fade(0.7f)) { Width = Cell, Align = Align.Center },
            },
        };
        foreach (int value in (ReadOnlySpan<int>)[man.Goals, man.Assists, man.Points])
            row.Children.Add(new Text($"{value}", Theme.Figures(30)) { Width = 162, Align = Align.Center });
        return new Plate(index % 2 == 0 ? Light : Dim) { Height = LeagueTable.RowHeightFor(Places.Length, World.Ui.Size.Y), Children = { row } };
    }
}
