using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Menu;

/// <summary>Whatever costs coins in the menu asks here first: who has too few is told how to come by more.</summary>
public sealed partial class MainMenu
{
    /// <summary>False, and the player is told, when there are too few; then nothing is taken.</summary>
    /// <param name="checkOnly">Nothing is taken yet.</param>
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
        // The nearest ones are often won already; and what is too little for a kit may be enough for a crest.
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
        else // there he stays and plays: the shop is not behind him any more
        {
            Trail.Instance.Forget();
            GoTo(there);
        }
    }

    /// <summary>The cheapest that he can buy for his club; none: his coins are too few for that, too.</summary>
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
