using Corvane.Dravolin.Menu;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.DevTools.Bots.Evening;

/// <summary>What a player does in the hub between two games: he fetches the coins that wait for him, and spends them when they are enough.</summary>
internal static class Errands
{
    private static T Get<T>() where T : IGameModeProgressNoKit, new() => ProgressManager.Instance.Get<T>();

    /// <summary>The next thing to press; null: nothing waits here.</summary>
    public static Widget? Next(MainMenu menu)
    {
        UiRoot ui = menu.World.Ui;
        AchievementProgress awards = Get<AchievementProgress>();
        DailyQuestsProgress quests = Get<DailyQuestsProgress>();
        CosmeticDefinition? kit = Database.Shop?.AllCosmetics.FirstOrDefault(k => !CosmeticsProgress.Instance.IsPurchased(k.ID));
        bool canBuy = kit != null && Currency.Instance.Coins >= kit.Price;
        return menu.Here.Context switch
        {
            MenuContext.None => awards.Claimable > 0 ? ui.Find("achievements")
                : quests.Waiting > 0 && ui.Find("quests") is { } door ? door
                : canBuy ? ui.Find("shop") : null,
            MenuContext.Achievements => Claims(Database.Achievements!.AllAchievements.Where(awards.CanClaim).Select(a => a.Id)) ?? ui.Find("home"),
            MenuContext.DailyQuests => Claims(Enumerable.Range(0, 4)) ?? ui.Find("home"),
            MenuContext.Shop => ui.Find("buy") ?? (canBuy ? ui.Find($"kit{kit!.ID}") : null) ?? ui.Find("home"),
            _ => null,
        };

        Widget? Claims(IEnumerable<int> numbers) => numbers.Select(number => ui.Find("claim" + number)).FirstOrDefault(claim => claim is { IsShown: true });
    }
}
