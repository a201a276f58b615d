using System.Globalization;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>
/// A bar with three thresholds that fills up to the result. Each threshold lights up when it is passed, and shows its points or, if there are none,
/// its stars.
/// </summary>
internal sealed class ChallengeBar : Widget
{
    private const int Ranks = 3;
    private const float Size = 92, BarHeight = 34, PointsHeight = 46, PointsWidth = 300, StarSize = 34;
    private const float AlphaBeforeEarned = 0.45f;

    private static readonly Face Dark = Theme.Disc(Theme.Ink.Fade(0.75f)) with { EdgeDepth = 8, Edge = Theme.Ink },
        Lit = Theme.Disc(Theme.White) with { EdgeDepth = 8, Edge = Theme.Haze };

    private readonly Bar bar = new(Theme.Plate(Theme.Ink.Fade(0.6f), 9), Theme.Filling(9)) { Inset = 0 };
    private readonly Bar oldBar = new(new Face(Colour.Clear), Theme.Plate(Colour.Hex("#E0A400"), 9)) { Inset = 0 };
    private readonly Mark[] marks = [.. Enumerable.Range(0, Ranks).Select(_ => new Mark())];
    /// <summary>First the label with the points for merely trying, then the points of each rank.</summary>
    private readonly Text[] points =
        [.. Enumerable.Range(0, Ranks + 1).Select(_ => new Text("", Theme.Figures(34)) { Width = PointsWidth, Align = Align.Center })];

    private readonly Row[] stars = [.. Enumerable.Range(1, Ranks).Select(StarsOf)];

    private float timer = 1, lerpSpeed = 2, newValue;
    private int lit;

    public ChallengeBar()
    {
        (Width, Height) = (1000, Size + PointsHeight);
        foreach (Bar b in (ReadOnlySpan<Bar>)[bar, oldBar])
        {
            (b.Left, b.Right, b.Top, b.Height) = (0, 0, (Size - BarHeight) / 2, BarHeight);
            Children.Add(b);
        }
        for (int i = 0; i < Ranks; i++)
        {
            (marks[i].Left, marks[i].Top) = (Width * (i + 1) / Ranks - Size / 2, 0);
            Children.Add(marks[i]);
            (stars[i].Left, stars[i].Top) = (Width * (i + 1) / Ranks - PointsWidth / 2, Size + 12);
            Children.Add(stars[i]);
        }
        for (int i = 0; i <= Ranks; i++)
        {
            (points[i].Left, points[i].Top) = (Width * i / Ranks - points[i].Width / 2, Size + 4);
            Children.Add(points[i]);
        }
        (points[0].Left, points[0].Align) = (0, Align.Start); // in line with the bar
    }

    private static Row StarsOf(int count)
    {
        var row = new Row(2) { Width = PointsWidth, Height = StarSize, Justify = Align.Center };
        for (int i = 0; i < count; i++) row.Children.Add(new Image(Signs.Star) { Width = StarSize, Height = StarSize });
        return row;
    }

    /// <param name="value">In the same unit as the thresholds.</param>
    /// <param name="times">Multiplier for the points. 0 if there are none.</param>
    /// <param name="hasGained">The player got the points for trying, which are paid only once.</param>
    public void Setup(BaseChallengeDefinition level, int oldRank, int newRank, float value, int times, bool hasGained)
    {
        Visible = level.NumRanks >= Ranks;
        if (!Visible) return;
        string unit = level.Type == LevelChallengeType.Time ? " s" : "";
        for (int i = 0; i < Ranks; i++)
        {
            marks[i].Set(string.Create(CultureInfo.InvariantCulture, $"{level.GetRank(i)!.Threshold}{unit}"));
            (stars[i].Visible, stars[i].Alpha) = (times == 0, AlphaBeforeEarned);
        }
        string ranking = Loc.Get("challenge_ranking"); // ranking points, neither coins nor the level's own score
        string forTrying = newRank <= 0 && hasGained ? $" +{BaseChallengeDefinition.GetBaseFailReward()}" : "";
        (points[0].Visible, points[0].Value) = (times > 0, $"{ranking}:{forTrying}");
        for (int i = 1; i <= Ranks; i++)
        {
            int score = times * BaseChallengeDefinition.GetRankScore(level, i - 1);
            (points[i].Visible, points[i].Value, points[i].Alpha) = (times > 0, $"+{score}", AlphaBeforeEarned);
        }
        (oldBar.Value, bar.Value, lit, timer) = (oldRank / (float)Ranks, 0, 0, 1);
        newValue = newRank >= Ranks ? 1 : (newRank + Between(level, newRank, value)) / Ranks;
        lerpSpeed = 2 - 1.25f * newValue;
    }

    /// <summary>The share of the way to the next threshold that is done.</summary>
    private static float Between(BaseChallengeDefinition level, int rank, float value)
    {
        if (rank == 0 && level.Type != LevelChallengeType.Score) return 0; // time and attempts have no beginning to count from
        float from = rank == 0 ? 0 : level.GetRank(rank - 1)!.Threshold, to = level.GetRank(rank)!.Threshold;
        return from == to ? 0 : Math.Clamp((value - from) / (to - from), 0, 1);
    }

    public void StartLerp() => timer = 0;

    /// <param name="dt">Real time, because the game may be paused.</param>
    public void Step(float dt)
    {
        if (timer >= 1) return;
        timer = MathF.Min(1, timer + dt * lerpSpeed);
        bar.Value = timer * newValue;
        while (lit < Ranks && bar.Value >= (lit + 1f) / Ranks - 0.001f)
        {
            marks[lit++].Light();
            points[lit].Alpha = stars[lit - 1].Alpha = 1;
        }
    }

    private sealed class Mark : Plate
    {
        private readonly Text threshold = new("", Theme.Figures(42), Theme.Haze);

        public Mark() : base(Dark)
        {
            (Width, Height) = (Size, Size);
            Children.Add(new Row { MaxWidth = Size - 16, Shrinks = true, Children = { threshold } });
        }

        public void Set(string text) => (threshold.Value, threshold.Colour, Face) = (text, Theme.Haze, Dark);

        public void Light()
        {
            (threshold.Colour, Face) = (Theme.Ink, Lit);
            this.Animate(Change.Scale, 1.5f, 1, 0.3f, Ease.Pop);
            Burst.At(this, Theme.Sun);
        }
    }
}
