using System.Globalization;
using Corvane.Dravolin.Pitch.Looks;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>The result of a match in the club career: statistics, man of the match, and the coins earned.</summary>
public sealed partial class GameResultWindow
{
    private const float PayWidth = 692, StatisticsWidth = 560;
    private const string GoalsFormat = "{0} ({1}x{2})";

    private static readonly Face
        DarkPanel = Theme.Panel(Theme.Ink.Fade(0.62f)), Light = new(Colour.White.Fade(0.08f)), Dim = new(Colour.Clear),
        PayGround = Theme.Panel(Gradient.Down((0, Theme.White), (1, Theme.Mist))).Raised();

    private readonly CoinLine
        matchResult = new(Icons.Whistle), goalsScored = new(Icons.Ball), cleanSheet = new(Icons.Glove, "result_cleansheet"),
        motm = new(Icons.Crown, "stat_motm"), stadium = new(Icons.Stadium);
    private readonly Text total = new("", Theme.Figures(72), Theme.Sun);
    private readonly BestPlayer best = new() { Grow = 1 };
    private Widget careerResults = null!;

    private CoinLine[] CoinLines => [matchResult, goalsScored, cleanSheet, motm, stadium];

    private Widget BuildCareer()
    {
        var figures = new Column { Left = 0, Right = 0, Top = 14, Bottom = 14, Align = Align.Stretch };
        foreach (StatisticRow row in careerStatistics)
            figures.Children.Add(new Plate(figures.Children.Count % 2 == 0 ? Light : Dim) { Grow = 1, Children = { row } });
        return careerResults = new Row(28)
        {
            Left = 0, Right = 0, Top = 404, Bottom = 0, Align = Align.Stretch, Visible = false, Comes = From.Below.OneByOne,
            Children = { new Plate(DarkPanel) { Width = StatisticsWidth, Children = { figures } }, best, Pay() },
        };
    }

    /// <summary>The coins earned, with room for the button below.</summary>
    private Group Pay()
    {
        const float sumHeight = 112, buttonHeight = 132;
        var coins = new Column { Left = 0, Right = 0, Top = 10, Bottom = sumHeight + 6, Align = Align.Stretch };
        foreach (CoinLine line in CoinLines) coins.Children.Add(line);
        return new Group
        {
            Width = PayWidth,
            Children =
            {
                new Plate(PayGround)
                {
                    Left = 0, Right = 0, Top = 0, Bottom = buttonHeight,
                    Children =
                    {
                        coins,
                        new Plate(Theme.Panel(Theme.Night)) { Left = 0, Right = 0, Bottom = 0, Height = sumHeight },
                        new Plate(new Face(Theme.Night)) { Left = 0, Right = 0, Bottom = sumHeight / 2, Height = sumHeight / 2 },
                        new Text(Loc.Get("label_total"), Theme.Display(56)) { Left = 40, Bottom = 28 },
                        new Row(22) { Right = 40, Bottom = 16, Height = 80, Children = { Widgets.Icon(Signs.Coin, 58), total } },
                    },
                },
            },
        };
    }

    private void ShowPay(Payslip pay)
    {
        matchResult.Set(pay.Result, Loc.Get(pay.ResultKey));
        int goals = pay.Goals / pay.PerGoal;
        goalsScored.Set(pay.Goals, string.Format(CultureInfo.InvariantCulture, GoalsFormat, Loc.Get("goals_scored"), goals, pay.PerGoal));
        cleanSheet.Set(pay.CleanSheet);
        motm.Set(pay.ManOfTheMatch);
        stadium.Set(pay.HomeStadium, Loc.Get(pay.HomeStadium > 0 ? "result_stadium" : "result_stadium_away"));
        total.Value = $"{pay.Total}";
        TeamPlayerDefinition? player = Database.Players?.GetTeamPlayerById(pay.BestPlayerId, pay.MyTeamId, pay.TheirTeamId);
        best.Show(player, pay.BestRating, player == null ? null : game?.GetPlayerByID(player.PlayerId));
    }

    /// <summary>Shows the coins one after another, and then the sum.</summary>
    private void CountCoins()
    {
        const float firstDelay = 0.3f, nextDelay = 0.22f, sumTime = 0.35f; // seconds
        CoinLine[] lines = CoinLines;
        for (int i = 0; i < lines.Length; i++)
        {
            lines[i].Animate(Change.Alpha, 0, 1, Theme.Small, delay: firstDelay + nextDelay * i);
            lines[i].Animate(Change.X, 50, 0, Theme.Standard, delay: firstDelay + nextDelay * i);
        }
        total.Animate(Change.Scale, 0, 1, sumTime, Ease.Pop, delay: firstDelay + nextDelay * lines.Length);
    }

    private sealed class CoinLine : Widget
    {
        private readonly Text label, amount = new("0", Theme.Figures(38), Theme.Ink);
        private readonly Image sign;

        public CoinLine(Texture icon, string key = "")
        {
            Grow = 1;
            sign = Widgets.Icon(icon, 36, Theme.Azure);
            label = new Text(key.Length > 0 ? Loc.Get(key) : "", Theme.Name(32), Theme.Ink) { Grow = 1 };
            Children.Add(new Row(24) { Left = 38, Right = 44, Children = { sign, label, amount } });
        }

        /// <summary>Lines without coins are faded.</summary>
        public void Set(int coins, string? text = null)
        {
            if (text != null) label.Value = text;
            amount.Value = coins.ToString(CultureInfo.InvariantCulture);
            label.Colour = amount.Colour = Theme.Ink.Fade(coins > 0 ? 1 : 0.4f);
            sign.Tint = Theme.Azure.Fade(coins > 0 ? 1 : 0.4f);
        }
    }

    /// <summary>The man of the match in front of his club's colour. White shirts would disappear on white.</summary>
    private sealed class BestPlayer : Widget
    {
        private const float NameHeight = 132, NameWidth = 440;

        private readonly Image portrait = new() { Bottom = NameHeight, Width = 450, Height = 450 };
        private readonly Text name = new("", Theme.Display(46)) { MaxWidth = NameWidth };
        private readonly Text honour = new(Loc.Get("stat_motm"), Theme.Name(26), Theme.Sun) { MaxWidth = NameWidth };
        private readonly Beams beams = new(plateLean: 0);
        private Face ground = DarkPanel;

        public BestPlayer()
        {
            Children.Add(portrait);
            Children.Add(new Plate(Theme.Panel(Theme.Ink)) { Left = 0, Right = 0, Bottom = 0, Height = NameHeight });
            Children.Add(new Plate(new Face(Theme.Ink)) { Left = 0, Right = 0, Bottom = NameHeight / 2, Height = NameHeight / 2 });
            Children.Add(new Column(8)
            {
                Left = 34, Bottom = 0, Height = NameHeight, Align = Align.Start, Justify = Align.Center,
                Children = { honour, name },
            });
        }

        /// <param name="rating">Only shown if it is good: a low one would look like a failure.</param>
        public void Show(TeamPlayerDefinition? player, float rating, SoccerPlayer? onPitch)
        {
            const float good = 6;
            honour.Value = rating >= good ? string.Create(CultureInfo.CurrentCulture, $"{Loc.Get("stat_motm")}   {rating:0.0}") : Loc.Get("stat_motm");
            (portrait.Texture, name.Value, ground) = (null, "", DarkPanel);
            if (player == null) return;
            (_, string first, string last) = TeamCustomizationProgress.Instance.NameOf(player);
            name.Value = $"{first} {last}".Trim();
            if (onPitch == null || !PlayerNameRender.GetMugShot(onPitch.Get<FigureRenderer>(), out Texture? picture)) return;
            portrait.Texture = picture;
            Colour club = onPitch.ParentTeam?.TeamDefinition?.Worn(onPitch.ParentTeam.TeamSide).Ground() ?? Theme.Azure;
            ground = Theme.Panel(Gradient.Down((0, club.Mix(Colour.White, 0.2f)), (1, club.Mix(Theme.Ink, 0.25f))));
        }

        protected override void Draw(Brush brush)
        {
            brush.Plate(Frame, ground, Colour.White);
            beams.Draw(brush, Frame);
        }
    }
}
