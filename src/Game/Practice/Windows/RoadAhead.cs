using System.Globalization;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Practice.Windows;

/// <summary>Shows the next lesson and how far the trophy is. The lesson just won gets its tick while the player watches.</summary>
internal sealed class RoadAhead : Plate
{
    private const float Side = 44, DiscSize = 76, PrizeWidth = 96, WayTop = 158;
    private const float TickDelay = 0.75f; // seconds

    private static readonly Face
        Open = Theme.Disc(Theme.Ink.Fade(0.45f)), Won = Theme.Disc(Theme.White) with { EdgeDepth = 5, Edge = Theme.Haze },
        Next = Theme.Disc(Theme.Azure) with { RimWidth = 6, Rim = Theme.Sun },
        Trough = new(Theme.Ink.Fade(0.4f)) { Radius = 6 }, Passed = new(Theme.Sun) { Radius = 6 };

    /// <summary>In one line with "Next", and as large: alone it would be taken for the name of the lesson that is over.</summary>
    private readonly Text next = new("", Theme.Display(54)), count = new("", Theme.Figures(44), Theme.Sun);
    private readonly Row caption;
    private readonly Bar way = new(Trough, Passed)
    {
        Left = Side + DiscSize / 2, Right = Side + PrizeWidth / 2, Top = WayTop - 6, Height = 12, Inset = 0,
    };
    private readonly Group steps = new() { Left = Side, Right = Side, Top = WayTop - DiscSize / 2, Height = DiscSize };
    private readonly Image prize = new() { Width = PrizeWidth, Height = 122, Right = Side - 8, Top = WayTop - 72 };
    private Widget? justWon;

    public RoadAhead() : base(ResultFigure.Ground)
    {
        (Name, Width, Height) = ("road", PracticeResultUI.Wide, 222);
        caption = new Row(18)
        {
            Left = Side, Top = 30, MaxWidth = 720, Shrinks = true, Pivot = new Vector2(0, 0.5f),
            Children = { new Text(Loc.Get("label_next") + ":", Theme.Display(54), Theme.Aqua), next },
        };
        Children.Add(caption);
        count.Right = Side + PrizeWidth + 16;
        count.Top = 36;
        Children.Add(count, way, steps, prize);
    }

    public void Set(Road road)
    {
        (caption.Visible, next.Value, prize.Texture) = (road.Next.Length > 0, road.Next, road.Prize);
        count.Value = string.Create(CultureInfo.InvariantCulture, $"{road.Won}/{road.Steps.Length}");
        way.Value = Math.Max(0, road.Won - 0.5f) / road.Steps.Length;
        steps.Children.Clear();
        justWon = null;
        float each = (Width - 2 * Side - PrizeWidth) / road.Steps.Length;
        for (int i = 0; i < road.Steps.Length; i++)
        {
            Road.Step step = road.Steps[i];
            var disc = new Plate(step.IsWon ? Won : step.IsNext ? Next : Open)
            {
                Left = i * each, Width = DiscSize, Height = DiscSize,
                Children =
                {
                    step.IsWon ? Widgets.Icon(Icons.Check, 42, Theme.Success)
                        : Widgets.Icon(step.Sign, 42, Theme.White.Fade(step.IsNext ? 1 : 0.5f)),
                },
            };
            steps.Children.Add(disc);
            if (step is { Here: true, IsWon: true }) justWon = disc;
            if (step.IsNext) disc.Swing(Change.Scale, 1, 1.12f, 1.2f);
        }
    }

    public void Begin()
    {
        if (justWon is not { } step) return;
        step.Animate(Change.Scale, 0, 1, 0.4f, Ease.Pop, TickDelay);
        step.After(TickDelay + 0.2f, () => Burst.At(step, Theme.Sun));
    }
}
