using Corvane.Dravolin.Screens.Celebrations;
using Corvane.Dravolin.Screens.Club.Common;
using Corvane.Dravolin.Screens.Club.Statistics;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Club;

/// <summary>An objective of the season on a tall card: open, ready to claim, paid or failed.</summary>
internal sealed class RealCareerSeasonObjective : Widget
{
    /// <summary>Cards that can be claimed are taller by this much.</summary>
    private const float Rises = 24;
    private const float PictureHeight = 410, WordsAt = 384, Side = 26, SignSize = 140;

    private static readonly Face
        Open = Ground("#5468D8", "#2A3AA8", "#0A154C"), Waiting = Ground("#4A9BFF", "#1B4DFF", "#0D2FB0") with { RimWidth = 8, Rim = Theme.Sun },
        Paid = Ground("#3BE29B", "#16A866", "#075C38"), Missed = Ground("#6F7BA8", "#454F86", "#1A2150"),
        Tick = Sign("#FFFFFF", "#0A6B42"), Cross = Sign("#EB1D23", "#A80F14");

    private static Face Ground(string top, string middle, string foot) =>
        Theme.Panel(Gradient.Down((0, Colour.Hex(top)), (0.5f, Colour.Hex(middle)), (1, Colour.Hex(foot)))).Raised();
    /// <summary>The same card without its upper part, so that pictures and light fade into it.</summary>
    private static Face Foot(Face card)
    {
        (Colour middle, Colour foot) = (card.Fill.At(0.5f), card.Fill.At(1));
        Gradient sinking = Gradient.Down((0, middle.Fade(0)), (0.36f, middle.Fade(0)), (0.5f, middle), (1, foot));
        return card with { Fill = sinking, Shadow = null, ShadowBlur = 0 };
    }

    private static Face Sign(string colour, string edge) => Theme.Disc(Colour.Hex(colour)) with { EdgeDepth = 10, Edge = Colour.Hex(edge) };

    private readonly Beams beams = new(plateLean: 0);
    private readonly RealCareerSeasonObjectiveDefinition definition;
    private readonly RealCareerProgress tables;
    private readonly int club;
    private Face ground = Open;
    private Plate? sign;

    public RealCareerSeasonObjectiveProgressItem ProgressItem { get; }
    public required Action<RealCareerSeasonObjective> Claim { get; init; }
    /// <summary>Opens a page of the statistics.</summary>
    public required Action<RealCareerStatisticsSubsceneType> Follow { get; init; }

    public RealCareerSeasonObjective(
        RealCareerSeasonObjectiveProgressItem goal, RealCareerSeasonObjectiveDefinition definition, RealCareerProgress tables, int club)
    {
        (ProgressItem, this.definition, this.tables, this.club) = (goal, definition, tables, club);
        UpdateSeasonObjective();
    }

    public void UpdateSeasonObjective()
    {
        RealCareerSeasonObjectiveProgressItem goal = ProgressItem;
        bool isDecided = goal.Claimed || goal.Failed;
        ground = goal.IsClaimable ? Waiting : goal.Claimed ? Paid : goal.Failed ? Missed : Open;
        Top = Bottom = goal.IsClaimable ? 0 : Rises;
        Children.Clear();
        Children.Add(new Clip { Left = 8, Right = 8, Top = 10, Height = PictureHeight, Children = { Picture } });
        Children.Add(new Plate(Foot(ground)) { Fill = 0 });
        Children.Add(Words());
        if (isDecided) Children.Add(sign = Verdict());
        else
        {
            int coins = tables.CoinsIn(tables.Save!.MyLeagueId).SeasonObjectivesCoins;
            Children.Add(new Row(16)
            {
                Bottom = goal.IsClaimable ? 164 : 136, Height = 60,
                Children = { Widgets.Icon(Signs.Coin, 50), new Text($"{coins}", Theme.Figures(46)) },
            });
            Children.Add(goal.IsClaimable ? ClaimButton() : FollowButton());
        }
    }

    private Column Words()
    {
        var words = new Column(16)
        {
            Left = Side, Right = Side, Top = WordsAt, Align = Align.Stretch,
            Children = { new Text(Title, Theme.Body(35, 800)) { Wraps = true, Align = Align.Center } },
        };
        if (ProgressItem.Claimed) return words;
        // Shrinks long names, because with more lines they would cover the coins.
        var lines = new Column(2) { Align = Align.Stretch };
        foreach (string line in Progress.Split('\n')) lines.Children.Add(new Text(line, Theme.Body(29), Theme.Mist) { Align = Align.Center });
        words.Children.Add(lines);
        return words;
    }

    private Plate Verdict() => new(ProgressItem.Claimed ? Tick : Cross)
    {
        Bottom = 58, Width = SignSize, Height = SignSize,
        Children =
        {
            Widgets.Icon(ProgressItem.Claimed ? Icons.Check : Icons.Cross, 74, ProgressItem.Claimed ? Theme.Done : Theme.White),
        },
    };

    private PlateButton ClaimButton() => new($"claim {definition.Type}", Loc.Get("mainmenu_reward_claim"), Theme.SunButton, 54)
    {
        Left = 36, Right = 36, Bottom = 44, Height = 104, Clicked = () => Claim(this),
    };

    private PlateButton FollowButton() => new($"follow {definition.Type}", Loc.Get(Told.Words), Theme.DarkButton, 36, Told.Sign)
    {
        Left = 48, Right = 48, Bottom = 42, Height = 84, Clicked = () => Follow(Told.Page),
    };

    /// <summary>Where to see what is still missing.</summary>
    private (string Words, Texture Sign, RealCareerStatisticsSubsceneType Page) Told => (definition.Type, definition.Id) switch
    {
        (RealCareerSeasonObjectiveType.PlayerStats, Core.SeasonObjectiveBestAssister or Core.SeasonObjectiveBestStriker) =>
            ("stats_top", Icons.Crown, RealCareerStatisticsSubsceneType.TopPlayers),
        (RealCareerSeasonObjectiveType.PlayerStats, _) => ("stats_players", Icons.Team, RealCareerStatisticsSubsceneType.MyTeam),
        (RealCareerSeasonObjectiveType.Match, _) => ("stats_fixtures", Icons.Calendar, RealCareerStatisticsSubsceneType.Fixtures),
        _ => ("stats_table", Icons.Table, RealCareerStatisticsSubsceneType.Standings),
    };

    public void Celebrate()
    {
        if (sign == null) return;
        Stamp.Press(sign);
        Burst.At(sign, Theme.Sun);
    }

    private Image Picture => definition.Type switch
    {
        RealCareerSeasonObjectiveType.Standing => new(CupFinished.TrophyOf(GameType.RealCareer)) { Top = 20, Width = 300, Height = 350 },
        RealCareerSeasonObjectiveType.PlayerStats =>
            new(Winners.Photo(new Side(GameType.RealCareer, Database.Teams!.GetTeamById(club)), 0, "pose-cheer"))
            {
                Top = -6, Width = 440, Height = 660,
            },
        RealCareerSeasonObjectiveType.Match => new(new Texture("Posters/keeper")) { Top = 44, Width = 416, Height = 456 },
        _ => new(new Texture("Posters/ball")) { Top = 50, Width = 290, Height = 290 },
    };

    /// <summary>Keeps the last two words together, because a number alone on a line looks lost.</summary>
    private string Title
    {
        get
        {
            string words = definition.LocalizedDescription.TrimEnd('.');
            int last = words.LastIndexOf(' ');
            return last < 0 ? words : $"{words[..last]}\u00A0{words[(last + 1)..]}";
        }
    }

    /// <summary>For example "Place 3", "P. Postma (11)" with his club, or "6 / 12 Goals".</summary>
    private string Progress
    {
        get
        {
            (TeamPlayerDefinition? player, int value) = tables.GetSeasonObjectiveProgress(definition, tables.GetTeamById(club)!);
            if (definition.Type == RealCareerSeasonObjectiveType.Standing)
            {
                string place = Loc.Get("current_place_prefix");
                return Loc.Get("current_place_suffix", "") is { Length: > 0 } words ? $"{place}\n{value}. {words}" : $"{place} {value}";
            }
            if (definition.Type == RealCareerSeasonObjectiveType.PlayerStats)
                return player == null || value == 0 ? "" // nobody yet
                    : $"{TeamCustomizationProgress.Instance.ShortNameOf(player)} ({value})\n"
                        + Clubs.FullName(Database.Teams!.GetTeamById(player.TeamId)!);
            string unit = (definition.Type, definition.Id) switch
            {
                (RealCareerSeasonObjectiveType.Match, Core.SeasonObjectiveWinXTimesInARow or Core.SeasonObjectiveWinXMatches) => "label_w_long",
                (RealCareerSeasonObjectiveType.Match, Core.SeasonObjectiveDontLoseXGamesInARow) => "label_unbeaten_long",
                (RealCareerSeasonObjectiveType.Match, _) => "label_l_long",
                (_, Core.SeasonObjectiveReachXPoints) => "label_pts_long",
                _ => "label_g_long",
            };
            if (ProgressItem.IsClaimable) value = Math.Min(value, definition.Value); // "eleven of six" would only be confusing
            string none = value == 0 && definition.Value == 0 ? $"\n{Loc.Get("label_l_none")}" : ""; // "0 / 0" alone says little
            return $"{value} / {definition.Value} {Loc.Get(unit)}{none}";
        }
    }

    protected override void Draw(Brush brush)
    {
        brush.Plate(Frame, ground, Colour.White);
        beams.Draw(brush, Frame);
    }
}
