using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Dravolin.UI.Maps;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens;

/// <summary>Content of a map's panel: a picture, a title, some text, and one yellow button.</summary>
internal static class LevelCard
{
    private const float Margin = 44, PictureHeight = 330, StageWidth = 510, ButtonHeight = 120;

    private static readonly Face RowFace = Theme.Panel(Colour.Hex("#EDF2FF"), 18);

    /// <param name="button">Its text. Null if there is nothing to do.</param>
    public static Widget Make(Widget picture, string title, IEnumerable<Widget> lines, string? button, Action? clicked, bool isEnabled = true,
        Texture? icon = null)
    {
        var text = new Column(14)
        {
            Left = Margin, Right = Margin, Align = Align.Stretch,
            Children = { new Text(title, Theme.Display(60), Theme.Ink) { Wraps = true } },
        };
        foreach (Widget line in lines) text.Children.Add(line);
        var card = new Card(new Clip { Left = 0, Right = 0, Top = 0, Children = { picture } }, text) { Fill = 0 };
        if (button == null) return card;
        card.Children.Add(new PlateButton("play", button, Theme.SunButton, 62, icon ?? Icons.Play)
        {
            Left = 52, Right = 52, Bottom = 56, Height = ButtonHeight, Enabled = isEnabled, Clicked = clicked,
        });
        return card;
    }

    /// <summary>The picture takes the height that the text leaves.</summary>
    private sealed class Card : Widget
    {
        private const float Gap = 26, Lowest = 120, Foot = 56 + ButtonHeight + 28;
        private readonly Widget picture, text;

        public Card(Widget picture, Widget text)
        {
            (this.picture, this.text, text.Top) = (picture, text, 0);
            Children.Add(text, picture);
        }

        protected override void ArrangeContent()
        {
            base.ArrangeContent(); // calculates the height of the text
            picture.Height = Math.Clamp(Frame.Height - Foot - text.Frame.Height - Gap, Lowest, PictureHeight);
            text.Top = picture.Height + Gap;
            base.ArrangeContent();
        }
    }

    public static Widget Sentence(string text, float size = 30) => new Text(text, Theme.Body(size, 500), Theme.BodyOnWhite) { Wraps = true };

    /// <summary>An icon with a short text.</summary>
    public static Widget Fact(Texture icon, string text) => new Row(16)
    {
        Left = 0, Children = { Widgets.Icon(icon, 38, Theme.Azure), new Text(text, Theme.Body(28, 700), Theme.Ink) { Grow = 1 } },
    };

    /// <summary>Explains what unlocks the level.</summary>
    public static Widget OpensAfter(string level) => new Plate(RowFace)
    {
        Children =
        {
            new Image(Icons.Lock) { Width = 42, Height = 42, Left = 22, Tint = Theme.Azure },
            // As high as its text: some languages need three lines.
            new Text(string.Format(Loc.Get("level_unlock"), level), Theme.Body(28, 700), Theme.Ink)
            {
                Left = 82, Right = 22, Top = 15, Bottom = 15, Wraps = true,
            },
        },
    };

    /// <summary>For example "Attempts: 10".</summary>
    public static Widget Count(Texture icon, string what, int number) => Fact(icon, $"{Loc.Get(what)}: {number}");

    /// <summary>How many successes a lesson asks for, and within how many tries.</summary>
    public static IEnumerable<Widget> Limits(PratciseDefinition lesson) =>
        [Count(Icons.Target, "pratcise_objectives", lesson.NumObjectives), Count(Icons.Repeat, "pratcise_allowed", lesson.NumAttempts)];

    /// <summary>The state in which the player joins a match.</summary>
    public static IEnumerable<Widget> Opening(PratciseMatchDefinition match)
    {
        if (match.StartTime < 120) yield return Fact(Icons.Ball, $"{match.HomeScore} : {match.AwayScore}");
        if (match.StartTime < 90) yield return Fact(Icons.Clock, $"{match.StartTime}'");
    }

    // ---------------------------------------------------------------- stars

    /// <summary>What one, two and three stars require, and their rewards.</summary>
    /// <param name="times">Multiplier for the rewards.</param>
    public static IEnumerable<Widget> Ranks(BaseChallengeDefinition level, bool withRewards, int times = 1)
    {
        (string kind, Texture icon) = KindOf(level);
        if (kind.Length == 0) yield break;
        var type = Fact(icon, $"{Loc.Get("challenge_type_label")}: {Loc.Get(kind)}");
        // The heading of the rewards, above their column.
        if (withRewards) type.Children.Add(new Text(Loc.Get("challenge_ranking"), Theme.Label(24), Theme.BodyOnWhite));
        yield return type;
        for (int i = 0; i < level.NumRanks; i++)
        {
            if (level.GetRank(i) is not { } rank) continue;
            var row = new Row(14)
            {
                Padding = new Vector2(withRewards ? 14 : 20, 0), Fill = 0,
                Children =
                {
                    new StarRow(withRewards ? 30 : 34) { Count = i + 1, IsFlat = true },
                    new Text(level.WordsOf(rank), Theme.Body(withRewards ? 24 : 27, 700), Theme.BodyOnWhite) { Grow = 1, Wraps = withRewards },
                },
            };
            if (withRewards)
                row.Children.Add(new Text($"+{times * BaseChallengeDefinition.GetRankScore(level, i)}", Theme.Figures(32), Theme.Ink));
            yield return new Plate(RowFace) { Height = withRewards ? 78 : 56, Children = { row } };
        }
    }

    private static (string Kind, Texture Icon) KindOf(BaseChallengeDefinition level) =>
        level.HasType(LevelChallengeTypeFlag.Goals) ? ("challenge_type_attempts", Icons.Repeat) : level.Type switch
        {
            LevelChallengeType.Time => ("challenge_type_time", Icons.Clock),
            LevelChallengeType.Attempts => ("challenge_type_attempts", Icons.Repeat),
            LevelChallengeType.Score => ("challenge_type_score", Icons.Target),
            _ => ("", Icons.Target),
        };

    // ---------------------------------------------------------------- pictures

    /// <summary>Rounded like the top of the panel.</summary>
    private static Widget Sky(Colour light, Colour dark) => new Plate(new Face(Gradient.Down((0, light), (1, dark))) { Radius = 36 })
    {
        Left = 0, Top = 0, Right = -50, Bottom = -50,
    };

    private static readonly Colour InShadow = new(0.34f, 0.34f, 0.48f);

    /// <summary>A cup in front of rays of light. Dark while it can't be won.</summary>
    public static Widget Trophy(TrophyDefinition? trophy, bool isOpen) => new Group
    {
        Fill = 0,
        Children =
        {
            Sky(Colour.Hex("#FFE97A"), Colour.Hex("#FFB01F")),
            new Rays(0.3f) { Fill = 0 },
            new Image(trophy == null ? null : new Texture(trophy.Mesh))
            {
                Top = 14, Width = 250, Height = 310, Tint = isOpen ? Colour.White : InShadow,
            },
        },
    };

    public static Texture? StageOf(string picture) => picture.Length == 0 ? null : new Texture("Posters/Levels/" + picture);

    /// <param name="picture">A picture from Posters/Levels, shown in front of a sky.</param>
    public static Widget Stage(string picture) => new Group
    {
        Fill = 0,
        Children =
        {
            Sky(Colour.Hex("#2FA8FF"), Colour.Hex("#BFE9FF")),
            // If there is little height, sky and grass are cut off, but no heads.
            new Image(StageOf(picture)) { Width = StageWidth, Height = PictureHeight, Top = 26, Bottom = -26 },
        },
    };

    /// <summary>A footballer on a coloured background.</summary>
    public static Widget Player(Texture photo, Colour light, Colour dark) => new Group
    {
        Fill = 0,
        Children = { Sky(light, dark), new Image(photo) { Top = 10, Width = 560, Height = 896 } },
    };

    /// <summary>A flag and a name, or a question mark if the team isn't known yet.</summary>
    public static Widget Team(TeamDefinition? team) => new Plate(RowFace)
    {
        Height = 76,
        Children =
        {
            new Row(22)
            {
                Fill = 0, Padding = new Vector2(24, 0),
                Children =
                {
                    new Image(team?.Flag) { Width = 56, Height = 56 },
                    new Text(team?.ShortName ?? "?", Theme.Name(31, 900), Theme.Ink) { Grow = 1 },
                },
            },
        },
    };

    /// <summary>Two teams face to face with a slanted line between them. Null for a team that isn't known yet.</summary>
    public static Widget Duel(TeamDefinition? home, TeamDefinition? away)
    {
        KitRecipe? host = home?.HomeJersey.Kit, guest = away?.HomeJersey.Kit;
        Colour ground = host?.Ground() ?? Theme.Locked;
        return new Group
        {
            Fill = 0,
            Children =
            {
                Sky(ground, ground),
                new Plate(Theme.Plate(guest?.GroundBeside(host ?? guest) ?? Theme.Deep, 0)) { Left = 222, Right = -80, Top = 0, Bottom = 0 },
                new Plate(Theme.Plate(Colour.White, 0)) { Left = 216, Width = 12, Top = 0, Bottom = 0 },
                Badge(home, true), Badge(away, false),
            },
        };
    }

    private static Widget Badge(TeamDefinition? team, bool left)
    {
        Widget badge = team != null ? new Image(team.Flag) { Width = 150, Height = 150 } : new Text("?", Theme.Display(150), Colour.White.Fade(0.5f));
        (badge.Left, badge.Right) = left ? (30f, Widget.Auto) : (Widget.Auto, 34f);
        return badge;
    }
}
