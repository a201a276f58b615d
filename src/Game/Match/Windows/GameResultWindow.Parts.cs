/*
 * Builds the widgets that the result window arranges: two team columns, a score plate, a line for
 * an award and rows of statistics. Each one creates its texts, images and bars once, and its
 * setters then only change values, colours and visibility, so a widget can be refilled for every
 * break, pause or final result. The window fills them before it is shown, and its Show then starts
 * the bars of the statistics unless the match is paused. The widgets hold no match data beyond
 * what they display.
 */
using System.Globalization;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>The parts of the result window.</summary>
public sealed partial class GameResultWindow
{
    private sealed class TeamColumn : Widget
    {
        private readonly Image logo = new() { Width = 146, Height = 146 }; // leaves room for the scorers above the statistics
        private readonly Text teamName = new("", Type) { Left = Beside, Right = Beside };
        /// <summary>
        /// 506 units wide, 50 more than the column itself, so long lists of scorers wrap later than
        /// the team name's room would allow.
        /// </summary>
        private readonly Text scorers = new("", Few, Theme.Mist) { Width = Room + 50, Align = Align.Center, Wraps = true };

        private const float Room = 456, Beside = 26;
        private static readonly Face Own = Theme.Plate(Theme.Sun, 14), Other = new(Colour.Clear);
        private readonly Plate name;

        private static TextStyle Type => Theme.Display(52);
        /// <summary>For two lines of scorers. <see cref="Many"/> is for three.</summary>
        private static TextStyle Few => Theme.Body(28);
        private static TextStyle Many => Theme.Body(23);
        /// <summary>
        /// Counts every character of the scorers' text: 68 still gets the larger style, 69 gets the
        /// smaller one.
        /// </summary>
        private const int FewLetters = 68;

        public TeamColumn()
        {
            Width = Room;
            name = new Plate(Other) { Height = 64, Children = { teamName } };
            Children.Add(new Column(8) { Top = 0, Children = { logo, name, scorers } });
        }

        /// <summary>
        /// Measures the names as they are now, so call it after Set on both columns, as SetTeams
        /// does. Each name has 456 - 2 * 26 = 404 units.
        /// </summary>
        public static void FitNames(TeamColumn a, TeamColumn b) => Widgets.FitAlike(Type, Room - 2 * Beside, a.teamName, b.teamName);

        /// <param name="isMine">Shown on yellow, like the user's row in every table.</param>
        public void Set(Texture flag, string called, bool isMine)
        {
            (logo.Texture, teamName.Value) = (flag, called);
            (name.Face, teamName.Colour) = isMine ? (Own, Theme.Ink) : (Other, Theme.White);
        }

        public string Scorers { set => (scorers.Value, scorers.Style) = (value, value.Length > FewLetters ? Many : Few); }
    }

    /// <summary>An achievement in progress with its reward, or a finished quest.</summary>
    private sealed class AwardLine : Plate
    {
        private const float Room = 440;

        /// <summary>As on the achievements screen. A disc with a number looked like a button.</summary>
        private static readonly Face Going = Theme.Panel(Theme.Berry, 16), Won = Theme.Panel(Theme.Done, 16);

        private readonly Image sign = Widgets.Icon(Icons.Medal, 46);
        private readonly Plate ground = new(Going) { Width = 80, Height = 80 };
        private readonly Text words = new("", Theme.Body(25, 700)) { Width = Room, Wraps = true };
        private readonly Text steps = new("", Theme.Figures(28)), coins = new("", Theme.Figures(28), Theme.Sun);
        private readonly Bar bar = new(Theme.Plate(Theme.Ink.Fade(0.6f), 7), Theme.Filling(7)) { Width = 190, Height = 24 };
        /// <summary>Says where to claim the coins.</summary>
        private readonly Text waits = new("", Theme.Body(25, 700), Theme.Sun) { MaxWidth = 290 }; // up to the button in the middle

        /// <summary>
        /// The second row holds both the bar with its steps and the text that says where the coins
        /// wait. Say shows one or the other, and the coins stay in either case.
        /// </summary>
        public AwardLine() : base(ComesNext.Ground)
        {
            ground.Children.Add(sign);
            Children.Add(new Row(20)
            {
                Left = 22, Right = 22,
                Children =
                {
                    ground,
                    new Column(8)
                    {
                        Align = Align.Start,
                        Children = { words, new Row(16) { Children = { bar, steps, waits, Widgets.Icon(Signs.Coin, 32), coins } } },
                    },
                },
            });
        }

        /// <summary>
        /// Shows the current stage. If coins can be claimed, the line shows all of CoinsWon and a
        /// check mark; otherwise it shows what this stage will pay and how far it has got.
        /// </summary>
        public void Set(AchievementDefinition achievement, AchievementProgress progress)
        {
            int stage = progress.StageOf(achievement);
            bool isWon = progress.IsClaimable(achievement);
            // Capped at the goal, so the bar can't pass 1: with a goal of 50, 60 steps count as
            // 50. Below, the same capped number goes into the text beside the bar.
            double done = Math.Min(progress.StepsOf(achievement), achievement.Stages[stage].Goal);
            Say(achievement.WordsOf(stage), progress.Won, isWon ? AchievementPopup.WhereCoinsWait : null, isWon ? progress.CoinsWon : achievement.Stages[stage].Coins);
            sign.Texture = isWon ? Icons.Check : Icons.Sign(achievement.Icon);
            bar.Value = (float)(done / achievement.Stages[stage].Goal);
            steps.Value = achievement.CountOf(stage, done);
        }

        /// <summary>
        /// Needs at least one quest, because the first gives the title; SetAward checks this. The
        /// coins are the sum for all of them. Bar and steps keep their old values here, since Say
        /// hides them.
        /// </summary>
        public void Set(DailyQuestProgressItem[] finished)
        {
            // If there is no quest database or no definition with this id, the title stays empty
            // and the coins are still shown.
            string title = Database.DailyQuests?.GetQuestDefinition(finished[0].Id, activeOnly: false)?.Title ?? "";
            Say(string.Format(CultureInfo.CurrentCulture, Loc.Get("quest_finished"), title), finished.Length, "quest_waits",
                finished.Sum(DailyQuestsProgress.CoinsFor));
            sign.Texture = Icons.Check;
        }

        /// <param name="won">How many are finished; only one is shown.</param>
        /// <param name="place">Key of the text that says where to claim the coins. Null if they aren't earned yet.</param>
        private void Say(string what, int won, string? place, int pays)
        {
            // The key alone decides between the two looks: face, bar or text, and size of the
            // coins. With three finished, the text names one and "award_more" gets 3 - 1 = 2.
            bool isWon = place != null;
            (ground.Face, words.Value) = (isWon ? Won : Going, won > 1 ? string.Format(CultureInfo.CurrentCulture, Loc.Get("award_more"), what, won - 1) : what);
            (bar.Visible, steps.Visible, waits.Visible) = (!isWon, !isWon, isWon);
            coins.Style = Theme.Figures(isWon ? 40 : 28);
            if (isWon) waits.Value = Loc.Get(place!);
            coins.Value = $"+{pays}";
        }
    }

    private sealed class ScorePlate : Plate
    {
        /// <summary>
        /// The window also uses these to place what surrounds the plate: the words below start at
        /// 206 + 16 = 222.
        /// </summary>
        public const float Widest = 440, Highest = 206;

        private static readonly Face Ground = Theme.Plate(Theme.White, 28).Raised(26, 50);

        private readonly Text home = new("0", Digits(196), Theme.Ink), away = new("0", Digits(196), Theme.Ink);
        private readonly Text penalties = new("p", Digits(64), Theme.Ink.Fade(0.55f)) { Top = 100 };

        public ScorePlate() : base(Ground)
        {
            (Top, Width, Height) = (0, Widest, Highest);
            // Reads the plate's own Width, so the size must be set before this. The row gets 440 -
            // 70 = 370 units and shrinks if the digits need more.
            Children.Add(new Row(20)
            {
                MaxWidth = Width - 70, Shrinks = true,
                Children = { home, new Text("-", Digits(196), Theme.Ink.Fade(0.3f)), away, penalties },
            });
        }

        private static TextStyle Digits(float size) => Theme.Display(size) with { Condense = 0.9f, Tracking = 0 };

        /// <summary>
        /// The last argument only shows or hides the "p". SetScore passes false when a shoot-out
        /// ended a match, because the goals from play are shown then.
        /// </summary>
        public void Set(int homeGoals, int awayGoals, bool shootout)
        {
            home.Value = homeGoals.ToString(CultureInfo.InvariantCulture);
            away.Value = awayGoals.ToString(CultureInfo.InvariantCulture);
            penalties.Visible = shootout;
        }
    }

    /// <summary>
    /// Number, bar in the shirt's colour, name, bar, number. Each bar shows one team's share of both values. The better value is highlighted in its
    /// number only, because a darker bar would look like another shirt.
    /// </summary>
    private sealed class StatisticRow : Widget
    {
        private const float MaxVisualWidth = 326, MaxVisualHeight = 28, LeastWidth = 15;

        private static readonly TextStyle Figures = new(42, 900) { Tabular = true, LineHeight = 1 };
        private static readonly Face Trough = Theme.Plate(Theme.Ink.Fade(0.4f), 6);

        private readonly Text home = new("0", Figures) { Width = 130, Align = Align.End }, away = new("0", Figures) { Width = 130 };
        /// <summary>
        /// The pivot is the edge next to the label: right for home, left for away. Scaling in
        /// RunOut therefore leaves that edge in place.
        /// </summary>
        private readonly Plate homeFill = Filling(1), awayFill = Filling(0);

        /// <summary>
        /// Without bars, 560 is exactly the two numbers and the label: 130 + 300 + 130. With bars,
        /// each track sits against the label's side of its 365 units, which leaves 39 free beside
        /// the number.
        /// </summary>
        public StatisticRow(string key, bool withBars)
        {
            (Width, Height) = (withBars ? 1400 : 560, 64);
            Children.Add(new Row
            {
                Children =
                {
                    home,
                    new Group { Width = 365, Height = MaxVisualHeight, Visible = withBars, Children = { Track(homeFill) } },
                    new Text(Loc.Get(key), Theme.Label(26), Theme.White) { Width = 300, Align = Align.Center },
                    new Group { Width = 365, Height = MaxVisualHeight, Visible = withBars, Children = { Track(awayFill) } },
                    away,
                },
            });
            (homeFill.Right, awayFill.Left) = (0, 0);
            (homeFill.Parent!.Right, awayFill.Parent!.Left) = (0, 0);
        }

        /// <summary>
        /// Puts the filling into its track, which gives it the Parent that the constructor then
        /// aligns.
        /// </summary>
        private static Plate Track(Plate filling) => new(Trough) { Width = MaxVisualWidth, Height = MaxVisualHeight, Children = { filling } };

        private static Plate Filling(float pivot) =>
            new(Bar(Theme.Azure)) { Width = LeastWidth, Height = MaxVisualHeight, Pivot = new Vector2(pivot, 0.5f) };

        public void SetShirts(Colour homeShirt, Colour awayShirt) => (homeFill.Face, awayFill.Face) = (Bar(homeShirt), Bar(awayShirt));

        private static Face Bar(Colour shirt) => Theme.Plate(shirt.OnNight(), 6) with { RimWidth = 2.5f, Rim = Theme.White.Fade(0.75f) };

        public void Set(int homeValue, int awayValue) => Set(homeValue, awayValue, homeValue + awayValue, "");

        /// <summary>In per cent. If nobody has had the ball yet, both are 0.</summary>
        public void SetShares(float homeValue, float awayValue)
        {
            float sum = homeValue + awayValue;
            // Avoids dividing by zero: 0 and 0 become 0 * 100 / 100, so both sides show 0%.
            if (sum <= 0) sum = 100;
            // Round takes halves to the even number, so 1 and 7 give 12.5 and 87.5, shown as 12%
            // and 88%, which still add up to 100.
            Set((int)MathF.Round(homeValue * 100 / sum), (int)MathF.Round(awayValue * 100 / sum), 100, "%");
        }

        private void Set(int homeValue, int awayValue, int sum, string unit)
        {
            Side(home, homeFill, homeValue, awayValue, sum, unit);
            Side(away, awayFill, awayValue, homeValue, sum, unit);
        }

        /// <summary>
        /// Fills one side; the caller swaps the values for the other. Equal values leave both
        /// numbers white, and a value of 0 hides the bar but not its track.
        /// </summary>
        private static void Side(Text number, Plate fill, int value, int other, int sum, string unit)
        {
            number.Value = value.ToString(CultureInfo.InvariantCulture) + unit;
            number.Colour = value > other ? Theme.Sun : Colour.White;
            fill.Visible = value > 0;
            // The cast prevents integer division. 6 against 2 gives 6 / 8 * 326 = 244.5 and 81.5.
            // 1 of 30 would be about 11, so it is raised to 15 to stay visible. Max(1, sum) covers
            // a row where both are 0.
            fill.Width = MathF.Max(LeastWidth, (float)value / Math.Max(1, sum) * MaxVisualWidth);
        }

        private const float Begins = 0.15f;
        /// <summary>
        /// Counted from the call, including the wait: the bars start at 0.15 and move for 0.6.
        /// </summary>
        private const float RunTime = 0.75f; // seconds

        /// <summary>The bars grow from the middle.</summary>
        public void RunOut()
        {
            // Animates only the scale, so the widths from Set stay as they are and the bar ends at
            // its true length.
            homeFill.Animate(Change.ScaleX, 0.02f, 1, RunTime - Begins, Ease.Out, Begins);
            awayFill.Animate(Change.ScaleX, 0.02f, 1, RunTime - Begins, Ease.Out, Begins);
        }
    }
}
