using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Celebrations;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Screens.Quests;

/// <summary>The three quests of the day, above the reward ladder that they count towards.</summary>
public sealed class DailyQuestsUI : MenuWindow
{
    private const float CardHeight = 484, LadderTop = 716, LadderHeight = 300;
    /// <summary>Room for players whose heads reach above the ladder. It ends below the cards, so that the arrow keys don't mix them up.</summary>
    private const float HeadRoom = 66;

    /// <summary>Seconds before yesterday's last quest is replaced after its coins were claimed.</summary>
    private const double SeesItPaid = 1.6;
    /// <summary>Seconds after a claim in which another press opens nothing, because it was probably meant for coins.</summary>
    private const double StaysShut = 1;

    private static readonly Face Band = new(Colour.Hex("#28053C").Fade(0.38f));

    private readonly DailyQuestsProgress progress = ProgressManager.Instance.Get<DailyQuestsProgress>();
    private readonly Row quests = new(28) { Left = 0, Right = 0, Top = 0, Align = Align.Stretch, Comes = From.Below.OneByOne };
    private readonly Row steps = new(0) { Padding = new(Theme.MarginX, 0), Left = 0, Top = HeadRoom };
    private readonly Text timerText = new("", Theme.Figures(30));
    private ScrollView ladder = null!;
    private double untilTick, claimedAt = double.MinValue;

    protected internal override bool HasOwnGround => true;
    /// <summary>Between the quests and the ladder.</summary>
    protected internal override float? RoomForWord => (Theme.BelowBar + CardHeight + LadderTop) / 2 * Stretch;
    /// <summary>In a taller window everything is higher.</summary>
    private float Stretch => Theme.Growth(World.Ui.Size.Y);
    protected internal override Texture Backdrop => Backgrounds.Berry;

    protected internal override Widget? BarExtras => field ??= new Plate(Theme.DarkButton.Face)
    {
        Height = 72, Children = { new Row(16) { Left = 30, Right = 30, Children = { Widgets.Icon(Icons.Clock, 36, Theme.Sun), timerText } } },
    };

    protected override Canvas Build()
    {
        ladder = new ScrollView
        {
            Horizontal = true, Vertical = false, Left = 0, Right = 0, Comes = From.Below, Children = { new Group { Children = { steps } } },
        };
        return new(WindowLayers.Screen) { Children = { new Wallpaper(Backdrop), new Room(this) } };
    }

    /// <summary>Arranges the quests and the ladder. In a taller window everything is higher.</summary>
    private sealed class Room : Widget
    {
        private readonly DailyQuestsUI screen;
        private readonly ContentRoom cards = new() { Bottom = Auto };
        private readonly Plate band = new(Band) { Left = 0, Right = 0, Comes = From.Below };

        public Room(DailyQuestsUI screen)
        {
            (Fill, this.screen) = (0, screen);
            cards.Children.Add(screen.quests);
            Children.Add(cards, band, screen.ladder);
        }

        protected override void ArrangeContent()
        {
            cards.Height = screen.quests.Height = CardHeight * screen.Stretch;
            (band.Top, band.Height) = (LadderTop * screen.Stretch, LadderHeight * screen.Stretch);
            (screen.ladder.Top, screen.ladder.Height, screen.steps.Height) = (band.Top - HeadRoom, band.Height + HeadRoom, band.Height);
            base.ArrangeContent();
        }
    }

    // ---------------------------------------------------------------- display

    public override void Open(Spot spot)
    {
        progress.ReplaceInactive();
        UpdateTimerText();
        SetupQuests();
        Show();
        ladder.ScrollToCenter(Active?.Card ?? steps.Children[^1]);
    }

    private IEnumerable<DailyQuestReward> Steps => steps.Children.OfType<DailyQuestReward>();
    /// <summary>The current step. Null if all are completed.</summary>
    private DailyQuestReward? Active => Steps.FirstOrDefault(s => s.Step == progress.ActiveReward);

    private void SetupQuests()
    {
        quests.Children.Clear();
        foreach (DailyQuestProgressItem quest in progress.AvailableQuests)
        {
            var card = new DailyQuest { Grow = 1, Claim = ClaimDailyQuest, GoThere = GoThere };
            card.UpdateQuest(quest);
            quests.Children.Add(card);
        }
        steps.Children.Clear();
        foreach (DailyQuestRewardProgressItem step in progress.AllRewards) steps.Children.Add(new DailyQuestReward(step, progress));
        steps.Children.Add(DailyQuestReward.ComingSoon());
    }

    protected override void Update()
    {
        if (IsHidden || (untilTick -= Time.UnscaledDeltaTime) > 0) return;
        if (UpdateTimerText()) SetupQuests();
    }

    /// <summary>Updates the clock. New quests appear at midnight, or when the player arrives after it.</summary>
    /// <returns>True if there are new quests.</returns>
    private bool UpdateTimerText()
    {
        untilTick = 1;
        bool isOver = !Menu.BlockButtons && progress.IsOver;
        if (isOver) progress.CreateQuests();
        timerText.Value = progress.TimeLeft <= TimeSpan.Zero ? Loc.Get("quest_fetch_first")
            : string.Format(Loc.Get("quest_new_in"), Utils.FormatTime(progress.TimeLeft));
        return isOver;
    }

    // ---------------------------------------------------------------- claiming

    private void ClaimDailyQuest(DailyQuest card)
    {
        if (Menu.BlockButtons || progress.Claim(card.Quest) is not { } claim) return;
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.AchievementClaim);
        Menu.TopLeftMenu.UpdateCurrency(claim.Coins);
        card.UpdateQuest(card.Quest);
        card.ShowPaid();
        World.Ui.Focus = quests.Children.OfType<DailyQuest>().OrderBy(other => other.Quest switch
        {
            { IsClaimable: true } => 0, { IsClaimed: false } => 1, _ => other == card ? 2 : 3,
        }).First().Stop;
        (untilTick, claimedAt) = (SeesItPaid, Time.UnscaledNow);
        if (claim.Step != null) Run(RewardCompleted(claim));
        else Active?.Show(isActive: true, isDone: false);
    }

    private void GoThere(DailyQuest card)
    {
        if (Time.UnscaledNow - claimedAt < StaysShut) card.Refuse();
        else Menu.Detour(QuestWords.PlaceOf(card.Quest));
    }

    /// <summary>Shows what the step gives. The player already owns it.</summary>
    private IEnumerator<Wait> RewardCompleted(QuestClaim claim)
    {
        DailyQuestReward[] all = [.. Steps];
        int index = Array.FindIndex(all, s => s.Step == claim.Step);
        Menu.Block(this);
        all[index].Show(isActive: true, isDone: false); // shows its last quest as counted
        yield return Wait.RealSeconds(0.6f);
        all[index].ClaimReward();
        AudioManager.Instance?.PlayRandomSoundOfType(SoundType.AchievementClaim);
        Menu.TopLeftMenu.UpdateCurrency(claim.StepCoins);
        yield return Wait.RealSeconds(0.5f);
        if (Database.Shop?.GetKitById(claim.Step!.KitId) is { } kit) yield return Wait.For(Celebration.Hold(World, Won(kit)));
        if (index + 1 < all.Length)
        {
            all[index + 1].OpenUp();
            World.Ui.Layout();
            ladder.GlideTo(all[index + 1]);
        }
        Menu.Unblock(this);
    }

    private static Feast Won(CosmeticDefinition kit) =>
        new(Backgrounds.Berry, _ => new Image(Winners.Wearing(kit.Kit, "pose-arms-crossed")) { Width = 560, Height = 840 }, kit.Name)
        {
            Above = Loc.Get("alternative_kit"), Below = Loc.Get("quest_kit_info"),
        };

    /// <summary>Releases the menu if the screen is closed during the animation.</summary>
    public override void Hide()
    {
        base.Hide();
        MainMenu.Instance?.Unblock(this);
    }
}
