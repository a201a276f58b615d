using Corvane.Dravolin.Menu.Teams;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens;

/// <summary>The player's team in a competition: the line-up on a pitch, and statistics. Click a heading to sort, and again to reverse.</summary>
/// <param name="competition">The competition it plays in.</param>
internal sealed class UserProfileDetail(Texture ground, GameType competition) : GameWindow
{
    private enum Key { Squad, Goals, Assists, Points }

    /// <summary>Goes to the next match.</summary>
    public Action Play { get; init; } = static () => { };
    /// <summary>Starts over with another team.</summary>
    public Action StartNew { get; init; } = static () => { };
    /// <summary>Called when the window has closed.</summary>
    public Action Left { get; init; } = static () => { };

    private sealed record Man(SquadMember Member, PlayerStats? Stats, int Order)
    {
        public int Goals => Stats?.Goals ?? 0;
        public int Assists => Stats?.Assists ?? 0;
        public int Points => Goals + Assists;

        /// <summary>The main value to sort by, and a second one for ties.</summary>
        public (int, int) By(Key key) => key switch
        {
            Key.Goals => (Goals, Assists), Key.Assists => (Assists, 0), _ => (Points, Goals),
        };
    }

    private const float Cell = 100, HeadingWidth = 122, PitchWidth = 420, Gap = 24;

    private static readonly (Key Key, string Word)[] Headings =
        [(Key.Goals, "profile_goals"), (Key.Assists, "profile_assists"), (Key.Points, "profile_points")];

    /// <summary>
    /// Positions of the players in a line, depending on their number, from left to right. In shares of the pitch, with positive y towards the
    /// opponent.
    /// </summary>
    private static readonly Vector2[][] Lines =
    [
        [], [new(0.5f, 0)], [new(0.33f, 0), new(0.67f, 0)], [new(0.15f, 0.07f), new(0.5f, 0), new(0.85f, 0.07f)],
        [new(0.12f, 0.16f), new(0.33f, 0), new(0.67f, 0), new(0.88f, 0.16f)],
    ];

    /// <summary>A player's place according to his team's formation.</summary>
    private static Vector2 PlaceOf(AITeamFormation formation, int man)
    {
        TeamFormationPosition his = formation.Position(man)!;
        TeamFormationPosition[] line = [.. formation.Positions.Where(p => p.Type == his.Type).OrderBy(p => p.DefaultPosition.Z)];
        Vector2 place = Lines[line.Length][Array.IndexOf(line, his)];
        return his.Type switch
        {
            TeamPositionType.Goalkeeper => new(place.X, 0.93f), TeamPositionType.Defender => new(place.X, 0.76f - place.Y),
            TeamPositionType.Midfielder => new(place.X, 0.45f - place.Y), _ => new(place.X, 0.12f + place.Y),
        };
    }

    private static readonly Face
        Dark = Theme.Panel(Theme.Ink.Fade(0.7f)), Light = new(Colour.White.Fade(0.11f)), Dim = new(Colour.White.Fade(0.04f)),
        Grass = Theme.Panel(Gradient.Down((0, Colour.Hex("#2FA855")), (1, Colour.Hex("#1C7A3C")))),
        Chalk = new(Colour.Clear) { RimWidth = 5, Rim = Colour.White.Fade(0.5f) };

    private readonly Group card = new() { Left = 0, Width = UserProfile.Breadth, Top = 0, Bottom = 0 };
    private readonly Group pitch = new() { Left = UserProfile.Breadth + Gap, Width = PitchWidth, Top = 0, Bottom = 0 };
    private readonly Column rows = new() { Left = 0, Right = 0, Top = 84, Bottom = 20, Align = Align.Stretch };
    private readonly Dictionary<Key, Heading> headings = [];
    private Man[] men = [];
    private TeamDefinition? team;
    private Key sorted;
    private bool isUp;

    protected override Canvas Build()
    {
        var head = new Row(6)
        {
            Left = 20, Right = 20, Top = 10, Height = 64,
            Children =
            {
                // This heading restores the order of the line-up.
                (headings[Key.Squad] = new Heading(Key.Squad, "profile_player", 170) { Clicked = () => Sort(Key.Squad) }),
                new Group { Grow = 1 },
                new Text(Loc.Get("table_played"), Theme.Label(24), Theme.Haze) { Width = Cell, Align = Align.Center },
            },
        };
        foreach ((Key key, string word) in Headings)
            head.Children.Add(headings[key] = new Heading(key, word, HeadingWidth) { Clicked = () => Sort(key) });
        return new Canvas(WindowLayers.Screen)
        {
            TakesKeys = true, Solid = true, Back = Hide,
            Children =
            {
                new Wallpaper(ground) { Comes = From.Here },
                new ContentRoom
                {
                    Children =
                    {
                        card, pitch,
                        new Plate(Dark)
                        {
                            Left = UserProfile.Breadth + PitchWidth + 2 * Gap, Right = 0, Top = 0, Bottom = 0, Comes = From.Right,
                            Children = { head, rows },
                        },
                    },
                },
            },
        };
    }

    public void Show(int teamId, TeamStats? stats, Standing? standing)
    {
        if (Database.Teams?.GetTeamById(teamId) is not { } found) return;
        team = found;
        men = [.. SquadMember.Of(teamId).Take(PlayerRole.Squad.Count).Select((m, i) => new Man(m, stats?.GetStatsForPlayer(m.Player.PlayerId), i))];
        sorted = Key.Squad;
        card.Children.Clear();
        card.Children.Add(new UserProfile(found, competition, standing, Play, StartNew) { Top = 0, Bottom = 0 });
        FillPitch();
        Fill();
        base.Show();
    }

    /// <summary>Best first, or reversed after a second click. The line-up has only one order.</summary>
    private void Sort(Key key)
    {
        isUp = sorted == key && !isUp;
        sorted = key;
        men = [.. (key == Key.Squad ? men.OrderBy(m => m.Order) : isUp ? men.OrderBy(m => m.By(key)) : men.OrderByDescending(m => m.By(key)))
            .ThenBy(m => m.Order)];
        Fill();
    }

    public override void Hide()
    {
        if (IsHidden) return;
        base.Hide();
        Left();
    }

    private void FillPitch()
    {
        pitch.Children.Clear();
        pitch.Children.Add(new Plate(Grass) { Fill = 0 });
        pitch.Children.Add(new Plate(Chalk) { Fill = 22 });
        pitch.Children.Add(new Plate(Chalk with { Radius = 1000 }) { Width = 190, Height = 190 });
        pitch.Children.Add(new Plate(Chalk) { Bottom = 22, Width = 280, Height = 130 });
        pitch.Children.Add(new Plate(Chalk) { Top = 22, Width = 280, Height = 130 });
        AITeamFormation formation = AITeamFormation.Of(team!.ID);
        foreach (Man man in men) pitch.Children.Add(OnPitch(man, PlaceOf(formation, man.Order)));
    }

    /// <summary>Places a player's shirt at a share of the pitch, whatever its size.</summary>
    private Widget OnPitch(Man man, Vector2 place)
    {
        TeamLooks looks = TeamLooks.For(competition);
        TeamJersey worn = man.Order > 0 ? looks.Kit(team!, KitType.Home) : looks.KeeperKit(team!) ?? Database.Teams!.GoalieJerseys[0];
        Colour colour = worn.Kit.First;
        Image shirt = Widgets.Icon(Icons.Shirt, 96, colour);
        shirt.Children.Add(new Text($"{man.Member.Number}", Theme.Figures(32), colour.InkOn()) { Top = 34 });
        if (man.Member.IsCaptain)
            shirt.Children.Add(new Plate(Theme.Disc(Theme.Sun))
            {
                Right = 6, Bottom = 4, Width = 32, Height = 32, Children = { new Text("C", new TextStyle(20, 900), Theme.Ink) },
            });
        var name = new Text(TeamCustomizationProgress.Instance.NameOf(man.Member.Player).Last, Theme.Body(24, 700)) { MaxWidth = 112 };
        return new Spot(place) { Fill = 0, Children = { new Column(0) { Children = { shirt, name } } } };
    }

    /// <summary>The heading of a column. The one that sorts is white.</summary>
    private sealed class Heading : Button
    {
        private static readonly Face Active = Theme.Plate(Theme.White, 10);

        private readonly Text word;

        public Heading(Key key, string text, float width)
        {
            (Name, Width, Height) = ("by " + key, width, 54);
            Children.Add(word = new Text(Loc.Get(text), Theme.Name(25)) { MaxWidth = width - 18 });
        }

        public bool IsActive { get; set { field = value; word.Colour = value ? Theme.Ink : Theme.Mist; } }

        protected override void Draw(Brush brush)
        {
            if (IsActive || IsHovered) brush.Plate(Frame, Active, Colour.White.Fade(IsActive ? 1 : 0.14f));
        }
    }

    /// <summary>Centres its child on a point, given as a share of its own frame.</summary>
    private sealed class Spot(Vector2 at) : Widget
    {
        protected override void ArrangeContent()
        {
            base.ArrangeContent();
            Children[0].Offset = (at - new Vector2(0.5f)) * (Frame.Size - new Vector2(60, 90));
        }
    }

    private void Fill()
    {
        foreach ((Key key, Heading heading) in headings) heading.IsActive = key == sorted;
        rows.Children.Clear();
        for (int i = 0; i < men.Length; i++) rows.Children.Add(Line(men[i], i));
    }

    private Widget Line(Man man, int index)
    {
        var row = new Row(12)
        {
            Fill = 0, Padding = new Vector2(22, 0),
            Children =
            {
                new Text($"{man.Member.Number}", Theme.Figures(28), Theme.Aqua) { Width = 44, Align = Align.Center },
                new Image(Database.Nationalities?.GetNationalityById(man.Member.Player.Nationality)?.Flag) { Width = 46, Height = 34 },
                new Text(man.Member.Name + (man.Member.IsCaptain ? " (C)" : ""), Theme.Name(27, 750)) { Grow = 1 },
                new Text(man.Member.Place, Theme.Label(22), Theme.Haze) { Width = 56 },
                new Text($"{man.Stats?.MatchesPlayed ?? 0}", Theme.Figures(28), Colour.White.Fade(0.7f)) { Width = Cell, Align = Align.Center },
            },
        };
        foreach (int value in (ReadOnlySpan<int>)[man.Goals, man.Assists, man.Points])
            row.Children.Add(new Text($"{value}", Theme.Figures(30)) { Width = HeadingWidth - 6, Align = Align.Center });
        return new Plate(index % 2 == 0 ? Light : Dim) { Grow = 1, Children = { row } };
    }
}
