using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>One team's sheet: crest, name, ratings and eleven players.</summary>
internal sealed class TeamSheet : Plate
{
    private const float SheetHeight = 836, StripeHeight = 12, EdgeHeight = 14, NameRoom = 362;
    /// <summary>A light edge below the team's colour, so that a black shirt shows on the dark sheet.</summary>
    private static Colour Edge => Theme.White.Fade(0.6f);
    private static TextStyle NameType => Theme.Display(46);

    private readonly Image logo = new() { Width = 112, Height = 112 };
    private readonly Text teamName = new("", NameType) { Width = NameRoom };
    private readonly TeamStatsUI stats = new();

    public MatchDayPlayer[] Players { get; } = [.. Enumerable.Range(0, LineupPitch.Places).Select(_ => new MatchDayPlayer())];

    public TeamSheet() : base(Ground(Theme.Azure))
    {
        (Width, Height) = (560, SheetHeight);
        var list = new Column { Left = 0, Right = 0, Top = 170, Align = Align.Stretch };
        foreach (MatchDayPlayer player in Players) list.Children.Add(player);
        Children.Add(new Row(22)
        {
            Left = 32, Top = 38, Height = 112,
            Children =
            {
                logo,
                new Column(12)
                {
                    Align = Align.Start,
                    Children = { teamName, stats },
                },
            },
        });
        Children.Add(list);
    }

    private static Face Ground(Colour team) => Theme.Panel(Gradient.Down(
        (0, team), (StripeHeight / SheetHeight, team), (StripeHeight / SheetHeight, Edge), (EdgeHeight / SheetHeight, Edge),
        (EdgeHeight / SheetHeight, Theme.Ink.Fade(0.8f)), (1, Theme.Ink.Fade(0.8f))));

    public static void FitNames(TeamSheet a, TeamSheet b) => Widgets.FitAlike(NameType, NameRoom, a.teamName, b.teamName);

    public void SetTeam(TeamDefinition team, string name, Colour shirt)
    {
        (logo.Texture, teamName.Value, Face) = (TeamLooks.Here.Crest(team), name, Ground(shirt.OnNight()));
        stats.SetStats(team.Stats);
    }
}

/// <summary>One row of a line-up.</summary>
internal sealed class MatchDayPlayer : Plate
{
    private const string NoSurname = "Surname";
    private const float NameRoom = 440;

    private static readonly Face Plain = new(Colour.Clear), Shade = new(Colour.White.Fade(0.055f));
    private const string FirstNameTag = "<color=#9FB2EE>", Captain = " <color=#FFD60A>(C)</color>";

    private readonly Text num = new("", new TextStyle(29, 900) { Tabular = true }) { Width = 44, Align = Align.End };
    private readonly Text playerName = new("", new TextStyle(29, 600));

    public MatchDayPlayer() : base(Plain)
    {
        Height = 59;
        Children.Add(new Row(18) { Left = 32, Right = 24, Children = { num, playerName } });
    }

    public void SetPlayer(int pos, string firstName, string lastName, string jerseyNumber, bool isCaptain)
    {
        Face = pos % 2 == 1 ? Shade : Plain;
        num.Value = jerseyNumber;
        num.Colour = pos == 0 ? Theme.Goalkeeper : Theme.White;
        string last = TextLayout.Capitals(lastName.Length > 0 ? lastName : NoSurname) + (isCaptain ? Captain : "");
        playerName.Value = firstName.Length == 0 ? last : $"{FirstNameTag}{firstName}</color> {last}";
        // Long names are shrunk to fit.
        playerName.Width = Widget.Auto;
        playerName.Width = MathF.Min(playerName.PreferredWidth, NameRoom);
    }
}

/// <summary>The pitch between the sheets, with a shirt for each player. The home team is at the top.</summary>
internal sealed class LineupPitch : Widget
{
    public const int Places = 11;

    private const float PitchWidth = 560, PitchHeight = 740, ShirtSize = 66;
    // Shares of the picture's height.
    private const float Deepest = 0.08f; // the goalkeeper
    private const float NextLine = 0.117f; // distance between two lines

    private static readonly Drawing Grass = new("lineup-pitch", PitchWidth, PitchHeight,
    [
        new Stroke("M28 0H532A28 28 0 0 1 560 28V712A28 28 0 0 1 532 740H28A28 28 0 0 1 0 712V28A28 28 0 0 1 28 0Z") { Fill = Colour.Hex("#2F9E4E") },
        new Stroke("M0 74H560V148H0ZM0 222H560V296H0ZM0 370H560V444H0ZM0 518H560V592H0ZM0 666H560V712A28 28 0 0 1 532 740H28A28 28 0 0 1 0 712Z")
        {
            Fill = Colour.Hex("#27904A"),
        },
        new Stroke("M18 18H542V722H18ZM18 370H542M160 18V108H400V18M160 722V632H400V722M204 370A76 76 0 1 0 356 370A76 76 0 1 0 204 370Z")
        {
            LineWidth = 4, Line = Colour.White.Fade(0.75f),
        },
    ]);

    private readonly Shirt[] shirts = new Shirt[2 * Places];

    public LineupPitch()
    {
        (Width, Height) = (PitchWidth, PitchHeight);
        for (int i = 0; i < shirts.Length; i++) Children.Add(shirts[i] = new Shirt { Left = 0, Top = 0 });
    }

    /// <summary>Places a team in its own half.</summary>
    public void SetFormation(bool isHome, AITeamFormation formation)
    {
        TeamFormationPosition[] places = [.. formation.Positions];
        for (int i = 0; i < places.Length; i++)
        {
            TeamFormationPosition[] line = Array.FindAll(places, p => p.Type == places[i].Type);
            int onHisRight = line.Count(p => p.DefaultPosition.Z > places[i].DefaultPosition.Z);
            var at = new Vector2((onHisRight + 1f) / (line.Length + 1), Deepest + NextLine * (places[i].Type - TeamPositionType.Goalkeeper));
            if (!isHome) at = Vector2.One - at;
            Shirt shirt = shirts[isHome ? i : Places + i];
            (shirt.Left, shirt.Top) = (at.X * PitchWidth - ShirtSize / 2, at.Y * PitchHeight - ShirtSize / 2);
        }
    }

    public void SetPlayer(bool isHome, int pos, string number, Colour shirt) => shirts[isHome ? pos : Places + pos].Set(number, shirt);

    protected override void Draw(Brush brush) => brush.Picture(Grass, Frame, Colour.White);

    private sealed class Shirt : Plate
    {
        private readonly Text number = new("", new TextStyle(30, 900) { LineHeight = 1 });

        public Shirt() : base(new Face(Theme.Ink))
        {
            Width = Height = ShirtSize;
            Children.Add(number);
        }

        public void Set(string value, Colour shirt)
        {
            (number.Value, number.Colour) = (value, shirt.InkOn());
            Face = Theme.Disc(shirt).Raised(4, 8) with { RimWidth = 3, Rim = number.Colour };
        }
    }
}
