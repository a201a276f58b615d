using Corvane.Dravolin.Screens.Celebrations;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Quests;

/// <summary>A step of the reward ladder, and the arrows to the next one. The current step is larger and shows its reward.</summary>
internal sealed class DailyQuestReward : Row
{
    public const float Narrow = 150, Broad = 300, ArrowsWidth = 78;
    private const float Low = 196, Tall = 256, FootHeight = 66;

    private static readonly Face
        Done = Theme.Panel(Theme.Done, 26), Ahead = Theme.Panel(Colour.Hex("#28053C").Fade(0.62f), 26),
        Open = Theme.Panel(Gradient.Down((0, Colour.Hex("#2F8BFF")), (1, Colour.Hex("#1B3FC4"))), 26).Raised(20, 40, 0.4f) with
        {
            RimWidth = 7, Rim = Theme.White,
        },
        Foot = new(Theme.Ink) { Radius = 19 }, StepDone = Theme.Plate(Theme.Sun, 5), StepAhead = Theme.Plate(Colour.Hex("#2B3F8F"), 5);

    private static readonly Drawing Arrow = new("quest-arrow", 28, 56, [new Stroke("M0 0H12L28 28 12 56H0L16 28Z") { Fill = Colour.White }]);

    private readonly DailyQuestsProgress progress;
    private readonly Group card = new();
    private readonly Image[] arrows = [.. Enumerable.Range(0, 3).Select(_ => new Image(Arrow) { Width = 28, Height = 56 })];

    public DailyQuestReward(DailyQuestRewardProgressItem step, DailyQuestsProgress progress) : base(0)
    {
        (Step, this.progress) = (step, progress);
        Children.Add(card);
        Children.Add(new Row(-3) { Width = ArrowsWidth, Justify = Align.Center, Children = { arrows[0], arrows[1], arrows[2] } });
        Show(isActive: progress.ActiveReward == step, step.IsClaimed);
    }

    /// <summary>The end of the ladder, for now.</summary>
    public static Widget ComingSoon() => new Plate(Ahead)
    {
        Width = Broad, Height = Low,
        Children =
        {
            new Text(Loc.Get("quest_more"), Theme.Name(32), Colour.White.Fade(0.7f)) { Left = 26, Right = 26, Wraps = true, Align = Align.Center },
        },
    };

    public DailyQuestRewardProgressItem Step { get; }
    public Widget Card => card;

    /// <param name="isDone">What the player should see: a step just completed is first shown as it was.</param>
    public void Show(bool isActive, bool isDone)
    {
        (card.Width, card.Height) = (isActive ? Broad : Narrow, isActive ? Tall : Low);
        card.Children.Clear();
        card.Children.Add(new Plate(isActive ? Open : isDone ? Done : Ahead) { Fill = 0 });
        if (isActive) AddGoal();
        else if (isDone)
            card.Children.Add(new Plate(Theme.Disc(Theme.White))
            {
                Width = 84, Height = 84, Children = { Widgets.Icon(Icons.Check, 50, Theme.Done) },
            });
        else if (Database.Shop?.GetKitById(Step.KitId) is { } kit)
            card.Children.Add(new Clip
            {
                Left = 8, Right = 8, Top = 8, Bottom = 0,
                // The photo is created early, so that it is ready when the step opens.
                Children =
                {
                    new Image(ManIn(kit)) { Top = 60, Width = 1, Height = 1 },
                    new Image(kit.Kit.Worn) { Top = 8, Width = 230, Height = 260, Tint = new Colour(0.7f, 0.66f, 0.74f) },
                },
            });
        else
            card.Children.Add(new Column(8)
            {
                Children =
                {
                    Widgets.Icon(Signs.Coin, 76, Colour.White.Fade(0.62f)),
                    new Text($"+{CurrencyText.ConvertCoinsToText(progress.CoinsFor(Step))}", Theme.Figures(30), Colour.White.Fade(0.7f)),
                },
            });
        for (int i = 0; i < 3; i++)
            (arrows[i].Tint, arrows[i].Alpha) = isDone ? (Theme.Aqua, 0.45f + 0.2f * i) : (Theme.White, 0.12f + 0.2f * i);
    }

    private static FigurePhoto ManIn(CosmeticDefinition kit) => Winners.Wearing(kit.Kit, "pose-arms-crossed");

    private void AddGoal()
    {
        if (Step.Type == DailyQuestRewardType.Kit && Database.Shop?.GetKitById(Step.KitId) is { } kit)
            card.Children.Add(new Clip
            {
                Left = 7, Right = 7, Top = -84, Bottom = FootHeight,
                Children = { new Image(ManIn(kit)) { Top = 0, Width = 400, Height = 600 } },
            });
        else
            card.Children.Add(new Column(6)
            {
                Top = 24,
                Children =
                {
                    Widgets.Icon(Signs.Coin, 96),
                    new Text($"+{CurrencyText.ConvertCoinsToText(progress.CoinsFor(Step))}", Theme.Figures(40)),
                },
            });
        var steps = new Row(MathF.Min(6, 75f / Step.MaxProgress)) { Left = 22, Grow = 1, Height = 26, Align = Align.Stretch };
        for (int i = 0; i < Step.MaxProgress; i++)
            steps.Children.Add(new Plate(i < Step.CurrentProgress ? StepDone : StepAhead) { Grow = 1 });
        card.Children.Add(new Plate(Foot)
        {
            Left = 7, Right = 7, Bottom = 7, Height = FootHeight - 7,
            Children =
            {
                new Row(12) { Left = 0, Right = 16, Children = { steps, new Text($"{Step.CurrentProgress}/{Step.MaxProgress}", Theme.Figures(30)) } },
            },
        });
    }

    /// <summary>The step was completed: makes it small again.</summary>
    public void ClaimReward()
    {
        Show(isActive: false, isDone: true);
        card.Animate(Change.Scale, 1.6f, 1, 0.35f, Ease.Pop);
        Burst.At(card, Theme.Mint);
    }

    public void OpenUp()
    {
        Show(isActive: true, isDone: false);
        card.Animate(Change.Scale, 0.6f, 1, 0.35f, Ease.Pop);
    }
}
