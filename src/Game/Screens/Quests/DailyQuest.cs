using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Quests;

/// <summary>One of the daily quests: white if it has coins to claim, green once they are paid.</summary>
internal sealed class DailyQuest : Widget
{
    private static readonly Colour Plum = Colour.Hex("#28053C");
    private static readonly Face
        Waiting = Theme.Panel(Gradient.Down((0, Theme.White), (1, Theme.Blush)), 30).Raised(24, 44), Underway = Theme.Panel(Plum.Fade(0.66f), 30),
        Paid = Theme.Panel(Gradient.Down((0, Theme.Success), (1, Colour.Hex("#0B7A4B"))), 30).Raised(24, 44),
        Sign = Theme.Panel(Theme.White.Fade(0.13f), 32), WaitingSign = Theme.Panel(Theme.Berry, 32),
        PaidSign = Theme.Panel(Theme.Ink.Fade(0.22f), 32),
        Count = Theme.Plate(Theme.Ink.Fade(0.42f), 16), Trough = Theme.Plate(Theme.Ink.Fade(0.55f), 9),
        Full = Theme.Plate(Theme.Success, 9), Part = Theme.Filling(9);

    private Widget? stamp;
    /// <summary>What the keys select on it: the claim button, or else the whole card.</summary>
    public Widget? Stop { get; private set; }

    public required Action<DailyQuest> Claim { get; init; }
    /// <summary>Goes to where the player can make progress on it.</summary>
    public required Action<DailyQuest> GoThere { get; init; }
    public DailyQuestProgressItem Quest { get; private set; } = null!;

    public void UpdateQuest(DailyQuestProgressItem quest)
    {
        Quest = quest;
        Children.Clear();
        stamp = null;
        if (Database.DailyQuests?.GetQuestDefinition(quest.Id, activeOnly: false) is not { } definition) return;
        bool waits = quest.IsClaimable, isPaid = quest.IsClaimed;
        Colour ink = waits ? Theme.Ink : Theme.White;
        var card = new Card(isPaid ? Paid : waits ? Waiting : Underway)
        {
            IsStop = !waits, Fill = 0,
            IsMain = !waits && quest.Difficulty == 0 && ProgressManager.Instance.Get<DailyQuestsProgress>().Waiting == 0, // coins to claim come first
            Clicked = waits || isPaid ? null : () => GoThere(this),
            Children =
            {
                new Row(26)
                {
                    Left = 34, Right = 24, Top = 32, Height = 124,
                    Children =
                    {
                        new Plate(isPaid ? PaidSign : waits ? WaitingSign : Sign)
                        {
                            Width = 124, Height = 124, Children = { Widgets.Icon(Icons.Sign(definition.Icon), 76) },
                        },
                        new Text(definition.Title, Theme.Display(52), ink) { Grow = 1, Align = Align.Start, Wraps = true },
                    },
                },
                new Text(QuestWords.GetDescription(quest, definition), Theme.Body(33), waits ? Theme.BodyOnWhite : Theme.White)
                {
                    Left = 36, Right = 30, Top = 178, Height = 112, Wraps = true, Align = Align.Start,
                },
            },
        };
        Stop = card;
        if (isPaid)
            card.Children.Add(stamp = new Plate(Theme.Disc(Theme.White) with { EdgeDepth = 10, Edge = Colour.Hex("#0A6E43") })
            {
                Bottom = 46, Width = 140, Height = 140, Children = { Widgets.Icon(Icons.Check, 84, Theme.Done) },
            });
        else AddWay(card, quest, waits, ink);
        Children.Add(card);
    }

    private void AddWay(Card card, DailyQuestProgressItem quest, bool waits, Colour ink)
    {
        float done = quest.Id == Core.QuestDistance ? (float)quest.CurrentProgressF : quest.CurrentProgress;
        card.Children.Add(new Bar(waits ? Full : Trough, waits ? Full : Part)
        {
            Left = 38, Right = 42, Top = 306, Height = 32, Value = Math.Clamp(done / quest.MaxProgress, 0, 1),
        });
        card.Children.Add(new Row(14)
        {
            Left = 38, Bottom = 38, Height = 92,
            Children = { Widgets.Icon(Signs.Coin, 58), new Text($"{DailyQuestsProgress.CoinsFor(quest)}", Theme.Figures(46), ink) },
        });
        card.Children.Add(waits
            ? Stop = new PlateButton($"claim{quest.Difficulty}", Loc.Get("mainmenu_reward_claim"), Theme.SunButton, 50)
            {
                Right = 36, Bottom = 42, Width = 300, Height = 92, Clicked = () => Claim(this),
            }
            : new Plate(Count)
            {
                Right = 36, Bottom = 46, Width = 300, Height = 78,
                Children = { Widgets.Door(new Text(QuestWords.Count(quest), Theme.Figures(32)) { MaxWidth = 220 }) },
            });
    }

    /// <summary>Shows that its coins have just been paid.</summary>
    public void ShowPaid()
    {
        if (stamp != null) Stamp.Strike(stamp);
    }
}
