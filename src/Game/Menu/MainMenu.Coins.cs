using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Menu;

/// <summary>Checks the balance for everything that costs coins in the menu, and tells the player how to get more.</summary>
public sealed partial class MainMenu
{
    /// <summary>Takes coins from the balance. If there are too few, tells the player and returns false.</summary>
    /// <param name="checkOnly">Only check the balance.</param>
    public bool UseCoins(int sum, bool checkOnly = false)
    {
        if (Currency.Instance.Coins < sum)
        {
            Run(TellNotEnough());
            return false;
        }
        if (checkOnly) return true;
        Currency.Instance.UpdateByValue(-sum);
        TopLeftMenu.UpdateCurrency(-sum);
        return true;
    }

    private IEnumerator<Wait> TellNotEnough()
    {
        string title = string.Format(Loc.Get("not_enough"), Loc.Get("label_coins"));
        // The achievements close to completion are often done already, and too few coins for a kit may be enough for a crest.
        RealCareerCosmeticDefinition? crest = Here.Context == MenuContext.Shop ? NextCrest : null;
        (string words, string? way, Spot there) =
            ProgressManager.Instance.Get<AchievementProgress>().Claimable > 0
                ? (Loc.Get("coins_from"), "menu_achievements", new Spot(MenuContext.Achievements))
            : crest != null ? (string.Format(Loc.Get("coins_for_crest"), crest.Price), "label_career", new Spot(GameModeType.RealCareer))
            : (Loc.Get("coins_from"), null, default);
        string[] answers = way != null ? [Loc.Get(way), Loc.Get("label_back")] : [Loc.Get("label_back")];
        yield return ConfirmWindow.Ask(title, words, answers);
        if (!ConfirmWindow.IsConfirmed) yield break;
        if (there.Context != MenuContext.GameMode) Detour(there);
        else // he stays there to play, so the shop is no longer one step back
        {
            Trail.Instance.Forget();
            GoTo(there);
        }
    }

    /// <summary>The cheapest crest that he can buy for his club. Null if he can't afford any.</summary>
    private static RealCareerCosmeticDefinition? NextCrest
    {
        get
        {
            var club = ProgressManager.Instance.Get<RealCareerProgress>();
            return Database.RealCareerCosmetics?.AllCosmeticsByType(RealCareerCosmeticDefinitionType.Logos)
                .Where(crest => club.IsOnSale(crest) && crest.Price <= Currency.Instance.Coins).MinBy(crest => crest.Price);
        }
    }
}
