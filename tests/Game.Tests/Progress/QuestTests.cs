/*
 * Checks the daily quests, from counting progress to paying coins and climbing the reward ladder.
 * Some tests talk to the quest store directly, while others drive the menu through a Visitor that
 * presses buttons, plays matches and starts the game again. Both ways work on the world that is
 * current, so a test creates that world or Visitor before it touches the store, the clock or the
 * coins. The usual path is to finish the quests with DoAll, claim them, and compare the coins with
 * a sum kept by the test. Days pass only when a test moves the clock.
 */
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Screens.Teams;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class QuestTests
{
    /// <summary>
    /// Looked up at each use and not kept, so that a test which starts the game again reads the
    /// progress of the current world.
    /// </summary>
    private static DailyQuestsProgress Store => Get<DailyQuestsProgress>();
    private static HeadlessPlatform Clock => (HeadlessPlatform)World.Current.Platform;

    /// <summary>Does everything possible, often enough.</summary>
    private static void DoAll()
    {
        // Passing a quest's own variables back makes the update match its conditions. With 200
        // updates of 1, a quest that needs up to 200 gets done; distance is fed in portions of
        // 99.7, which also covers fractions.
        foreach (DailyQuestProgressItem quest in Store.AvailableQuests)
            for (int i = 0; i < 200; i++)
                IRewards.Current.UpdateDailyQuest(quest.Id, quest.VariableOne, quest.VariableTwo, quest.Id == Core.QuestDistance ? 99.7f : 1);
    }

    /// <summary>
    /// Expects three finished, unclaimed quests. A missing button fails the test, unlike in the
    /// claims of Every_quest_pays_once_whatever_happens, which skip it.
    /// </summary>
    private static void ClaimAll(Visitor player)
    {
        player.Menu.GoTo(new Spot(MenuContext.DailyQuests));
        player.Calm();
        for (int i = 0; i < 3; i++) Assert.True(player.Press($"claim{i}"));
    }

    /// <summary>A busy player always has three quests, none twice within two days, and gets every coin of the ladder once.</summary>
    [Fact]
    public void Sixty_days_bring_new_quests_and_lead_up_the_ladder()
    {
        Worlds.New();
        ProfileMaker.Prepare(World.Current, "basics-done");
        int[] yesterday = [];
        int coins = Currency.Instance.Coins, climbed = 0;
        for (int day = 0; day < 60; day++)
        {
            // The ids are copied, because CreateQuests replaces the list at the end of the day and
            // they are then needed as yesterday's.
            int[] today = [.. Store.AvailableQuests.Select(q => q.Id)];
            Assert.Equal(3, today.Distinct().Count());
            Assert.Empty(today.Intersect(yesterday));
            Assert.InRange(Store.TimeLeft, TimeSpan.FromSeconds(1), TimeSpan.FromDays(1));
            DoAll();
            foreach (DailyQuestProgressItem quest in Store.AvailableQuests)
            {
                // Must be read before the claim, which may finish this step and make the next one
                // active.
                DailyQuestRewardProgressItem? step = Store.ActiveReward;
                Assert.True(quest.IsClaimable, $"quest {quest.Id} cannot be done");
                QuestClaim claim = Store.Claim(quest)!.Value;
                // Adds up what the claims report. The comparison with the purse at the end of the
                // day then shows that reported and paid coins agree.
                coins += claim.Coins + claim.StepCoins;
                // A claim has a step only when it completes one. The first step takes three
                // quests, so the first two claims of day one stop here.
                if (claim.Step == null) continue;
                Assert.Equal(step, claim.Step);
                climbed++;
                if (step!.KitId > 0) Assert.True(CosmeticsProgress.Instance.IsPurchased(step.KitId));
            }
            // A second claim of a paid quest must return null and leave the coins as they are,
            // which the next check confirms.
            Assert.Null(Store.Claim(Store.AvailableQuests.First()));
            Assert.Equal(coins, Currency.Instance.Coins);
            // The clock has to reach the end of the day before new quests are created. TimeLeft is
            // the exact distance, so no day is skipped.
            Clock.UtcNow += Store.TimeLeft;
            Store.CreateQuests();
            yesterday = today;
        }
        Assert.Equal(61, climbed); // the others take the rest of the year
    }

    /// <summary>Setting back the clock makes no day longer, and gives nothing twice.</summary>
    [Fact]
    public void A_clock_set_back_gives_no_second_day()
    {
        Worlds.New();
        DateTime now = Clock.UtcNow;
        DoAll();
        Assert.NotNull(Store.Claim(Store.AvailableQuests.First()));
        Clock.UtcNow = now.AddDays(-3);
        // With the clock three days back, plain subtraction would give more than three days left.
        // The time must stay within one day, and the claimed quest must stay claimed.
        Assert.InRange(Store.TimeLeft, TimeSpan.Zero, TimeSpan.FromDays(1));
        Assert.True(Store.AvailableQuests.First().IsClaimed);
    }

    /// <summary>For quests that name a cup, a weather or a stadium.</summary>
    [Theory]
    [InlineData(Core.QuestQuickMatchGame, 3, 2, 3, 2, true), InlineData(Core.QuestQuickMatchGame, 3, 2, 3, 1, false)]
    [InlineData(Core.QuestSingleMatchGoals, 3, 1, 4, 1, true), InlineData(Core.QuestSingleMatchGoals, 3, 1, 2, 1, false)]
    [InlineData(Core.QuestSingleMatchGoals, 3, 1, 4, 0, false), InlineData(Core.QuestMaxNode, 2, 0, 2, -1, true)]
    [InlineData(Core.QuestEditPlayers, 7, 0, 8, 0, false), InlineData(Core.QuestPasses, 0, 0, -1, -1, true)]
    public void Quests_only_count_in_the_right_place(int id, int one, int two, int first, int second, bool counts)
    {
        Worlds.New();
        // One counted update is enough to finish a quest with a maximum of 1, so IsClaimable tells
        // whether the update counted. In the cases above, goals treat the first value as a minimum
        // (4 passes for 3, but 2 doesn't), while the second has to match. Zero in the quest
        // accepts -1 from the update.
        Store.Save!.Progress[0] = new DailyQuestProgressItem { Id = id, MaxProgress = 1, VariableOne = one, VariableTwo = two };
        IRewards.Current.UpdateDailyQuest(id, first, second);
        Assert.Equal(counts, Store.Save.Progress[0].IsClaimable);
    }

    /// <summary>
    /// The quest is put first in the list and has no progress, so Enter on the quest screen leads
    /// to where it can be done. For editing players, the place's id is the team, here 12; for the
    /// two cup quests it is the mode that tells the cups apart.
    /// </summary>
    [Theory]
    [InlineData(Core.QuestEditPlayers, 12, 0, GameModeType.Unknown, 12)]
    [InlineData(Core.QuestMaxNode, 3, 0, GameModeType.Qatar, 1)]
    [InlineData(Core.QuestSingleMatchGoals, 3, 1, GameModeType.Euro, 1)]
    public void An_open_quest_leads_to_the_team_or_cup_that_it_names(int id, int one, int two, GameModeType mode, int at)
    {
        var player = new Visitor();
        Store.Save!.Progress[0] = new DailyQuestProgressItem { Id = id, MaxProgress = 2, VariableOne = one, VariableTwo = two };
        player.Menu.GoTo(new Spot(MenuContext.DailyQuests));
        player.Calm();
        player.World.Strike(Key.Enter);
        player.Calm();
        Assert.Equal((mode, at), (player.Menu.Here.Mode, player.Menu.Here.Id));
    }

    /// <summary>The general team editor doesn't list this club.</summary>
    [Fact]
    public void A_quest_for_the_players_own_club_leads_to_its_own_editor_and_counts_there()
    {
        var player = new Visitor(profile: "club-running");
        var quest = new DailyQuestProgressItem
        {
            Id = Core.QuestEditPlayers, MaxProgress = 2, VariableOne = MainMenu.SelectedTeamID(GameModeType.RealCareer),
        };
        // The test keeps the same object that it puts into the store, and later reads the progress
        // from it.
        Store.Save!.Progress[0] = quest;
        player.Menu.GoTo(new Spot(MenuContext.DailyQuests));
        player.Calm();
        player.World.Strike(Key.Enter);
        player.Calm();
        // Calls the field's handler as if he had finished typing 77. That is one edit of the two
        // needed, so the quest stays open.
        Assert.IsType<InputFieldCustom>(player.World.Ui.Find("number 2")).Finished!("77");
        Assert.Equal(1, quest.CurrentProgress);
        player.Press("back");
        player.Press("back");
        Assert.Equal(MenuContext.DailyQuests, player.Menu.Here.Context);
    }

    /// <summary>Otherwise a player who is asked to "win a quick match in Rio, weather sunny" may win in London and get nothing.</summary>
    [Fact]
    public void A_quest_for_a_place_and_a_weather_opens_that_match()
    {
        var player = new Visitor();
        // The first variable is the weather and the second the stadium, as the last check shows:
        // stadium 1, weather 2. The numbers differ so that a mix-up would be noticed.
        Store.Save!.Progress[0] = new DailyQuestProgressItem { Id = Core.QuestQuickMatchGame, MaxProgress = 1, VariableOne = 2, VariableTwo = 1 };
        player.Menu.GoTo(new Spot(MenuContext.DailyQuests));
        player.Calm();
        player.World.Strike(Key.Enter);
        player.Calm();
        Assert.True(player.Press("play"));
        Assert.Equal((GameType.QuickMatch, 1, 2), (GameInfo.Instance.GameType, GameInfo.Instance.StadiumID, GameInfo.Instance.WeatherID));
    }

    /// <summary>
    /// Detour keeps the quest screen behind the quick match. After the match he is still in that
    /// mode, and the first back must reach the quests, the second the main menu.
    /// </summary>
    [Fact]
    public void After_the_match_of_a_quest_back_leads_to_the_quests()
    {
        var player = new Visitor();
        player.Menu.GoTo(new Spot(MenuContext.DailyQuests));
        player.Menu.Detour(new Spot(GameModeType.QuickMatch));
        player.Calm();
        Assert.True(player.Press("play"));
        Assert.Equal((1, GameModeType.QuickMatch), (player.Games, player.Menu.Here.Mode));
        foreach (MenuContext next in (MenuContext[])[MenuContext.DailyQuests, MenuContext.None])
        {
            player.Press("back");
            Assert.Equal(next, player.Menu.Here.Context);
        }
    }

    [Fact]
    public void After_a_match_back_leads_from_the_club_to_its_button()
    {
        var player = new Visitor(profile: "club-running");
        player.Menu.ResetWindows();
        player.Calm();
        player.Menu.GameModeClicked(GameModeType.RealCareer);
        player.Calm();
        // Two presses are needed to get from the club to the match, and GoOn then leaves what
        // follows it.
        Assert.True(player.Press("play") && player.Press("play"));
        player.GoOn();
        Assert.Equal((1, GameModeType.RealCareer), (player.Games, player.Menu.Here.Mode));
        Assert.True(player.Press("back"));
        Assert.Equal(MenuContext.None, player.Menu.Here.Context);
    }

    [Fact]
    public void A_finished_quest_is_paid_on_its_screen_and_stays_paid()
    {
        var player = new Visitor();
        DoAll();
        int before = Currency.Instance.Coins;
        ClaimAll(player);
        // The sum is also stored in the variable, so that the check after the new start compares
        // with the same amount.
        Assert.Equal(before += Core.DailyQuestPrices.Sum() + 100, Currency.Instance.Coins); // and the ladder's first step
        Assert.Single(CosmeticsProgress.Instance.GetUnlockedKits()); // the first day's last quest brings a kit
        player.Start();
        Assert.Equal((before, true, 2), (Currency.Instance.Coins, Store.AllQuestsClaimed, Store.ActiveReward!.Id));
    }

    /// <summary>He has had them since his first day.</summary>
    [Fact]
    public void After_winning_the_cup_of_the_basics_the_quests_stay()
    {
        var player = new Visitor(profile: "basics-cup");
        DoAll();
        Assert.NotNull(Store.Claim(Store.AvailableQuests.First()));
        (int[] today, int step) = ([.. Store.AvailableQuests.Select(q => q.Id)], Store.ActiveReward!.Id);
        while (!Get<CareerProgress>().LastTrophyIsClaimed) Assert.True(Simulator.PlayCareerNode());
        player.Start();
        // One of three finished quests was claimed, so two still wait. The single claim doesn't
        // complete the first step, which therefore has to remain the active one.
        Assert.Equal((step, 2), (Store.ActiveReward!.Id, Store.Waiting));
        Assert.Equal(today, Store.AvailableQuests.Select(q => q.Id));
    }

    /// <summary>On the next day he finds new quests, but first he gets the coins that he hasn't claimed.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void At_midnight_new_quests_come_and_unclaimed_coins_stay(bool isDone)
    {
        var player = new Visitor();
        if (isDone) DoAll();
        int[] yesterday = [.. Store.AvailableQuests.Select(q => q.Id)];
        int before = Currency.Instance.Coins;
        // The day ends before he opens the quest screen. Finished quests must still be there to
        // claim, while unfinished ones may go without pay.
        Clock.UtcNow += Store.TimeLeft + TimeSpan.FromHours(1);
        if (isDone) ClaimAll(player);
        else player.Menu.GoTo(new Spot(MenuContext.DailyQuests));
        player.Calm();
        player.GoOn(); // the ladder may have given something
        // Gives the screen time to replace the claimed quests with the new ones.
        player.World.Run(3);
        Assert.Equal(before + (isDone ? Core.DailyQuestPrices.Sum() + 100 : 0), Currency.Instance.Coins);
        Assert.Empty(yesterday.Intersect(Store.AvailableQuests.Select(q => q.Id)));
        Assert.DoesNotContain(Store.AvailableQuests, q => q.Completed);
    }

    /// <summary>Between two claims or during a gift, the clock is set back or the game is killed.</summary>
    [Fact]
    public void Every_quest_pays_once_whatever_happens()
    {
        var player = new Visitor();
        DateTime first = Clock.UtcNow;
        int before = Currency.Instance.Coins;
        for (int day = 1; day <= 12; day++)
        {
            // Counted from the first day, so a clock set back on one day doesn't shift the next.
            // The remainder of day by 4 chooses the trouble: 1 sets the clock back before the
            // claims, 2 after them, 0 starts the game again after a claim, and 3 does nothing.
            Clock.UtcNow = first.AddDays(day);
            Look();
            DoAll();
            Look();
            if (day % 4 == 1) Clock.UtcNow -= TimeSpan.FromDays(2);
            Claim();
            Assert.Equal(Earned(3 * day), Currency.Instance.Coins - before);
            if (day % 4 == 2) Clock.UtcNow -= TimeSpan.FromDays(2);
            // Opens the screen afresh and tries to claim again. The expected total is unchanged,
            // so any second payment fails the test.
            Look();
            Claim();
            Assert.Equal(Earned(3 * day), Currency.Instance.Coins - before);

            void Claim()
            {
                for (int i = 0; i < 3; i++)
                {
                    // A button may be missing, because the second round of claims finds the quests
                    // already paid. The exact total afterwards shows whether a payment was left
                    // out.
                    if (!player.World.Ui.Press($"claim{i}")) continue;
                    player.World.Run(0.2f); // he still sees it
                    if (day % 4 == 0)
                    {
                        player.Start(); // with a clock that has lost the date
                        Look();
                    }
                    player.Calm();
                    player.GoOn();
                }
            }
        }

        void Look()
        {
            player.Menu.GoTo(new Spot(MenuContext.None));
            player.Calm();
            player.Menu.GoTo(new Spot(MenuContext.DailyQuests));
            player.Calm();
        }

        // Computes the pay independently of the claims. For 3 quests, that is one full set of
        // prices, then the first step uses up all 3 and adds its coins; the next makes the rest
        // negative and ends the loop. The sets must be counted first, since the loop uses up the
        // number.
        static int Earned(int quests)
        {
            int coins = quests / 3 * Core.DailyQuestPrices.Sum();
            foreach (DailyQuestRewardProgressItem step in Store.AllRewards)
                if ((quests -= step.MaxProgress) >= 0) coins += Store.CoinsFor(step);
                else break;
            return coins;
        }
    }

    [Fact]
    public void Quests_still_pay_after_the_last_step_of_the_ladder()
    {
        var player = new Visitor();
        // Marks the whole ladder as climbed, so the three claims may bring only the prices of the
        // quests, without the 100 coins of a first step.
        foreach (DailyQuestRewardProgressItem step in Store.AllRewards) (step.Completed, step.IsClaimed) = (true, true);
        DoAll();
        int before = Currency.Instance.Coins;
        ClaimAll(player);
        Assert.Equal(before + Core.DailyQuestPrices.Sum(), Currency.Instance.Coins);
    }
}
