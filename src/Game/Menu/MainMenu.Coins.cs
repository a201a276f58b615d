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
        // The nearest ones are often won already.
        bool someWait = ProgressManager.Instance.Get<AchievementProgress>().Claimable > 0;
        string[] answers = someWait ? [Loc.Get("menu_achievements"), Loc.Get("label_back")] : [Loc.Get("label_back")];
        yield return ConfirmWindow.Ask(title, Loc.Get("coins_from"), answers);
        if (ConfirmWindow.IsConfirmed) Detour(new Spot(MenuContext.Achievements));
    }
}
