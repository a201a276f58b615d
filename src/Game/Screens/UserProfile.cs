/*
 * Builds the panel beside a squad in one go: the captain's picture at the top, a column with name,
 * strengths and results below it, and one button at the lower edge. The constructor does all the
 * work through small helpers that each return a finished widget. It sets competition first,
 * because Picture, Match and Crest use it to choose the looks of the teams. Nothing is refreshed
 * afterwards, so a new standing needs a new panel.
 */
using Corvane.Dravolin.Screens.Celebrations;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens;

/// <summary>The state of the player's team in a competition.</summary>
/// <param name="Record">Matches won, drawn and lost.</param>
/// <param name="Next">The next match. Null if the team is out or the competition is over.</param>
/// <param name="Ending">In that case, how it ended: a short text and the result.</param>
internal sealed record Standing((int Won, int Drawn, int Lost) Record, Fixture? Next, (string Above, string Result)? Ending);

/// <summary>Information beside a team's squad: captain, strength, results, and a button to the next match.</summary>
internal sealed class UserProfile : Plate
{
    public const float Breadth = 452;
    /// <summary>
    /// The margin on both sides leaves 452 - 68 = 384 for the texts.
    /// </summary>
    private const float PictureHeight = 260, Margin = 34;
    private const float AbovePicture = 60; // how far the player's head is above the picture

    private static readonly Face
        Ground = Theme.Panel(Gradient.Down((0, Theme.White), (1, Theme.Mist))).Raised(26, 50, 0.45f),
        Trough = Theme.Plate(Colour.Hex("#C9D6FF"), 7), Full = Theme.Plate(Theme.Azure, 7), Box = Theme.Panel(Colour.Hex("#D5E0FF"), 14);

    private readonly GameType competition;

    /// <summary>
    /// Both actions are only handed to the button: play if there is a next match, startNew if there
    /// is none.
    /// </summary>
    public UserProfile(TeamDefinition team, GameType competition, Standing? standing, Action play, Action startNew) : base(Ground)
    {
        (this.competition, Width, Comes) = (competition, Breadth, From.Left);
        Children.Add(Picture(team));
        var text = new Column(16)
        {
            Left = Margin, Right = Margin, Top = PictureHeight + 26, Align = Align.Stretch,
            Children =
            {
                new Text(TeamNames.For(competition).Of(team), Theme.Display(50), Theme.Ink) { MaxWidth = Breadth - 2 * Margin },
                Strength("stat_attack", team.Stats.Attack), Strength("stat_midfield", team.Stats.Midfield),
                Strength("stat_defence", team.Stats.Defense),
            },
        };
        Children.Add(text);
        // Without a standing the panel ends after the strengths, with no record, no match and no
        // button.
        if (standing == null) return;
        (int won, int drawn, int lost) = standing.Record;
        text.Children.Add(new Row(12)
        {
            Top = 10, Height = 104, Align = Align.Stretch,
            Children = { Count(won, "label_w_long"), Count(drawn, "label_drawn"), Count(lost, "label_l_long") },
        });
        // A next match takes precedence, so an Ending given along with it isn't shown.
        if (standing.Next is { } next) text.Children.Add(Match(next));
        else if (standing.Ending is var (above, result)) text.Children.Add(Ending(above, result));
        // This depends on Next alone, so the button for a new start appears even if Ending is null
        // too.
        PlateButton button = standing.Next != null
            ? new PlateButton("play", Loc.Get("pratcise_play"), Theme.SunButton, 60, Icons.Play) { Clicked = play }
            : new PlateButton("new", Loc.Get("label_startnew"), Theme.SunButton, 50, Icons.Repeat) { Clicked = startNew };
        (button.Left, button.Right, button.Bottom) = (Margin, Margin, 34);
        Children.Add(button);
    }

    /// <summary>The captain in front of his team's colours, with the crest.</summary>
    private Clip Picture(TeamDefinition team)
    {
        // The kit is the one this competition's looks give the team, and its ground colour becomes
        // the backdrop, from lighter at the top to darker below.
        KitRecipe kit = TeamLooks.For(competition).Worn(team).Kit;
        Colour ground = kit.Ground();
        Face colours = new(Gradient.Down((0, ground.Lighter()), (1, ground.Darker(0.15f))));
        // The clip starts 60 above the panel to make room for the head, so its children add
        // AbovePicture to get back to the panel's edge. It is 320 high, but the coloured plate
        // reaches down to 60 + 288 = 348. The last 28 are cut off, and with them the plate's
        // rounded lower corners, so that it ends in a straight line.
        return new Clip
        {
            Left = 0, Right = 0, Top = -AbovePicture, Height = PictureHeight + AbovePicture,
            Children =
            {
                new Plate(colours with { Radius = 28 }) { Left = 0, Right = 0, Top = AbovePicture, Height = PictureHeight + 28 },
                new Image(TeamLooks.For(competition).Crest(team))
                {
                    Left = 30, Top = AbovePicture + 55, Width = 150, Height = team.Type == TeamType.Nation ? 114 : 150,
                },
                new Image(Winners.Photo(new Side(competition, team), 1, "pose-arms-crossed"))
                {
                    // Larger than the clip on purpose of the crop: 128 + 400 = 528 passes the
                    // width of 452, and of the height of 600 only the upper 320 remain.
                    Left = 128, Top = 0, Width = 400, Height = 600,
                },
            },
        };
    }

    /// <summary>
    /// Values are on a scale of 100, so 73 fills 0.73 of the bar. The fixed widths of word and
    /// number keep the bars of all three rows aligned.
    /// </summary>
    private static Row Strength(string word, int value) => new(14)
    {
        Height = 34,
        Children =
        {
            new Text(Loc.Get(word), Theme.Body(25, 700), Theme.BodyOnWhite) { Width = 96 },
            new Bar(Trough, Full) { Value = value / 100f, Inset = 0, Grow = 1, Height = 20 },
            new Text($"{value}", Theme.Figures(30), Theme.Ink) { Width = 44, Align = Align.End },
        },
    };

    /// <summary>
    /// Three of these share the 384 of the column: less two gaps of 12, each gets 120, so a word
    /// limited to 112 stays inside its box.
    /// </summary>
    private static Plate Count(int number, string word) => new(Box)
    {
        Grow = 1,
        Children =
        {
            new Column(4)
            {
                Children =
                {
                    new Text($"{number}", Theme.Figures(44), Theme.Ink),
                    new Text(Loc.Get(word), Theme.Body(22, 700), Theme.BodyOnWhite) { MaxWidth = 112 },
                },
            },
        },
    };

    /// <summary>
    /// The title grows and takes the spare width, which pushes both crests to the right end.
    /// </summary>
    private Row Match(Fixture next) => new(12)
    {
        Top = 12, Height = 64,
        Children =
        {
            new Text(next.Title, Theme.Body(27, 800), Theme.BodyOnWhite) { Grow = 1 }, Crest(next.Home),
            new Text("v", Theme.Body(26, 700), Theme.BodyOnWhite.Fade(0.6f)), Crest(next.Away),
        },
    };

    /// <summary>
    /// An unknown team gives an image without a picture, but the fixed size keeps its place in the
    /// row.
    /// </summary>
    private Image Crest(int id) =>
        new(Database.Teams?.GetTeamById(id) is { } team ? TeamLooks.For(competition).Crest(team) : null) { Width = 58, Height = 58 };

    /// <summary>
    /// The result gets the full text width as its limit, because it is set in large letters and its
    /// length isn't known here.
    /// </summary>
    private static Column Ending(string above, string result) => new(0)
    {
        Top = 4, Height = 84, Align = Align.Start,
        Children =
        {
            new Text(above, Theme.Body(24, 700), Theme.BodyOnWhite),
            new Text(result, Theme.Display(44), Theme.Azure) { MaxWidth = Breadth - 2 * Margin },
        },
    };
}
