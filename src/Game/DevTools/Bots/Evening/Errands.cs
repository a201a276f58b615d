using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Menu.QuickMatch;
using Corvane.Dravolin.Screens.Club.Common;
using Corvane.Dravolin.Screens.Quests;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Bots.Evening;

/// <summary>What a player does in the hub between games: he collects coins and buys things. The day's quests also tell him where to play.</summary>
internal static class Errands
{
    private static T Get<T>() where T : IGameModeProgressNoKit, new() => ProgressManager.Instance.Get<T>();

    /// <summary>The next thing to press. Null if there is nothing to do.</summary>
    public static Widget? Next(MainMenu menu)
    {
        UiRoot ui = menu.World.Ui;
        AchievementProgress awards = Get<AchievementProgress>();
        DailyQuestsProgress quests = Get<DailyQuestsProgress>();
        CosmeticDefinition? kit = CosmeticsProgress.Instance.NextKit;
        bool canBuy = kit != null && Currency.Instance.Coins >= kit.Price;
        return menu.Here.Context switch
        {
            MenuContext.None => awards.Claimable > 0 ? ui.Find("achievements")
                : (quests.Waiting > 0 || quests.IsOver || ToRename != null) && ui.Find("quests") is { } door ? door
                : DrillBook.Waiting.Any() ? ui.Find("practice")
                : canBuy ? ui.Find("shop")
                : NextForTheClub != null ? ui.Find("club") : null,
            MenuContext.Achievements => Claims(Database.Achievements!.AllAchievements.Where(awards.IsClaimable).Select(a => a.Id)) ?? ui.Find("home"),
            MenuContext.DailyQuests => Claims(Enumerable.Range(0, 4)) ?? Find(ui, ToRename) ?? ui.Find("home"),
            MenuContext.Customization when ToRename is { } task =>
                ui.Find($"surname {task.CurrentProgress + 1}") is { IsShown: true } name ? name : ui.Find("edit"),
            MenuContext.Customization => ui.Find("home"),
            MenuContext.Pratcise => ui.Find(DrillBook.Waiting.Any() ? "play" : "home"),
            MenuContext.Shop => ui.Find("buy") ?? ui.Find("not now") ?? (canBuy ? Card(ui, $"kit{kit!.ID}") : null) ?? ui.Find("home"),
            MenuContext.GameMode when IsInWardrobe(menu) => ui.Find("buy") ?? ui.Find("take") ?? ThingForTheClub() ?? ui.Find("home"),
            MenuContext.GameMode when menu.Here.Mode == GameModeType.RealCareer && NextForTheClub != null => ui.Find("squad"),
            _ => null,
        };

        Widget? ThingForTheClub() => NextForTheClub is { } thing
            ? ScrolledTo(ui, ui.Find($"{thing.Type}{thing.ID}")) ?? ui.Find($"{thing.Type}") ?? ui.Find("back") : null;

        // Items outside the visible part of the list are back in view when he opens it again.
        Widget? Claims(IEnumerable<int> numbers) =>
            numbers.Select(number => ui.Find("claim" + number)).FirstOrDefault(claim => claim is { IsShown: true } && IsInSight(claim));
    }

    /// <summary>The quest to rename something in a team.</summary>
    private static DailyQuestProgressItem? ToRename =>
        Get<DailyQuestsProgress>().AvailableQuests.FirstOrDefault(q => q is { Id: Core.QuestEditPlayers, Completed: false });

    private static Widget? Find(UiRoot ui, DailyQuestProgressItem? quest) =>
        quest == null ? null : new MenuFinger(ui.World).Find<DailyQuest>(card => card.Quest == quest);

    /// <summary>The card in a long row, or the arrow that scrolls to it.</summary>
    private static Widget? Card(UiRoot ui, string name) => ui.Find(name) is not { } card ? null
        : card.Seen.Center.X > ui.Size.X ? ui.Find("carousel-on")
        : card.Seen.Center.X < 0 ? ui.Find("carousel-back") : card;

    /// <summary>The shop consists of several windows on top of each other.</summary>
    public static bool IsInShop(MainMenu menu) => menu.Here.Context == MenuContext.Shop || IsInWardrobe(menu);

    private static bool IsInWardrobe(MainMenu menu) =>
        menu.Here is { Mode: GameModeType.RealCareer, Id: (int)RealCareerSubscenes.TeamManagement };

    /// <summary>A crest, ball or goalkeeper's kit, if it is cheap compared to the next kit.</summary>
    public static RealCareerCosmeticDefinition? NextForTheClub
    {
        get
        {
            RealCareerProgress club = Get<RealCareerProgress>();
            int most = Math.Min(Currency.Instance.Coins, CosmeticsProgress.Instance.NextKit?.Price / 2 ?? int.MaxValue);
            return club.Save == null ? null
                : ClubThings.Where(thing => club.IsOnSale(thing) && thing.Price <= most).MinBy(thing => thing.Price);
        }
    }

    private static IEnumerable<RealCareerCosmeticDefinition> ClubThings =>
        new[] { RealCareerCosmeticDefinitionType.Logos, RealCareerCosmeticDefinitionType.Balls, RealCareerCosmeticDefinitionType.GoalieKits }
            .SelectMany(type => Database.RealCareerCosmetics!.AllCosmeticsByType(type)).Where(thing => !thing.UseDefault);

    public static int BoughtForTheClub => ClubThings.Count(Get<RealCareerProgress>().IsOwned);

    private static bool IsInSight(Widget widget) => ListAround(widget) is not { } list || list.Seen.Contains(widget.Seen.Center);

    private static ScrollView? ListAround(Widget widget)
    {
        Widget? around = widget.Parent;
        while (around is not (null or ScrollView)) around = around.Parent;
        return around as ScrollView;
    }

    private static Widget? ScrolledTo(UiRoot ui, Widget? card)
    {
        if (card == null || IsInSight(card)) return card;
        ListAround(card)!.ScrollToCenter(card);
        ui.Layout();
        return card;
    }

    /// <summary>Number of tries before he gives up a quest.</summary>
    private const int Tries = 8;
    private const string ShootOut = "node40";

    /// <summary>Where to play for each unfinished quest. Quests that any match fulfils aren't included.</summary>
    public static IEnumerable<(DailyQuestProgressItem Quest, EveningPlayer.Wish Way)> Quests()
    {
        if (!Get<CareerProgress>().LastTrophyIsClaimed) yield break; // he hasn't seen quests yet
        foreach (DailyQuestProgressItem quest in Get<DailyQuestsProgress>().AvailableQuests)
        {
            EveningPlayer.Wish way = quest.Id switch
            {
                Core.QuestMaxNode => new(CupOf(quest.VariableOne), Tries, $"node{BestLevel(CupRules.All[quest.VariableOne])}"),
                Core.QuestSingleMatchGoals => new(CupOf(quest.VariableTwo), Tries),
                Core.QuestQuickMatchGoals or Core.QuestQuickMatchGame or Core.QuestSlides or Core.QuestTricks => new(GameModeType.QuickMatch, Tries),
                Core.QuestDailyChallengesCycle => new(GameModeType.DailyChallenges, DailyChallengeProgress.MaxRound),
                Core.QuestPenaltyGoals or Core.QuestPenaltyDefend => new(GameModeType.Career_Basics, Tries, ShootOut),
                _ => default,
            };
            if (!quest.Completed && way.Games > 0) yield return (quest, way);
        }
    }

    /// <summary>The arrow that selects the stadium or weather that a quest asks for. Null if both are right.</summary>
    public static Widget? Setting(UiRoot ui)
    {
        if (Get<DailyQuestsProgress>().AvailableQuests
            .FirstOrDefault(q => q is { Id: Core.QuestQuickMatchGame, Completed: false }) is not { } quest) return null;
        (string first, string second) = ModeInfo.Of(GameModeType.QuickMatch).Cities;
        return Arrow(MatchOption.Location, quest.VariableTwo == 1 ? first : second)
            ?? Arrow(MatchOption.Weather, Loc.Get($"weather_{quest.VariableOne}"));

        Widget? Arrow(MatchOption option, string wanted) =>
            ui.Find($"option {option} on") is { IsShown: true } arrow && !Says(ui.Find($"option {option}")!, wanted) ? arrow : null;
    }

    private static bool Says(Widget widget, string word) =>
        widget is Text text && text.Value == word || widget.Children.Any(child => Says(child, word));

    /// <summary>The level where he has won the most stars.</summary>
    private static int BestLevel(CupRules cup) =>
        cup.Ladder[1..^1].MaxBy(id => cup.Progress.GetProgressById(id, out CupProgressNode? level) ? level!.NumStars : 0);

    private static GameModeType CupOf(int pool) => ModeInfo.Of(CupRules.All[pool].Type).Mode;
}
