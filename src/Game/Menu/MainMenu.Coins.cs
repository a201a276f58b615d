using System.Globalization;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Menu;

/// <summary>All that costs or pays coins in the menu goes through here, so that the counter above tells it.</summary>
public sealed partial class MainMenu
{
    /// <summary>False, and the player is told, when there are too few; then nothing is taken.</summary>
    /// <param name="checkOnly">Takes nothing either way.</param>
    public bool UseCoins(int sum, bool checkOnly = false)
    {
        if (Currency.Instance.Coins < sum)
        {
            Run(TellNotEnough());
            return false;
        }
        if (!checkOnly) GiveCoins(-sum);
        return true;
    }

    public void GiveCoins(int reward, bool animate = true)
    {
        if (reward == 0) return;
        Currency.Instance.UpdateByValue(reward);
        if (animate) TopLeftMenu.UpdateCurrency(reward);
    }

    private IEnumerator<Wait> TellNotEnough()
    {
        yield return ConfirmWindow.Ask(Loc.Get("label_notice"), string.Format(CultureInfo.InvariantCulture, Loc.Get("not_enough"), Loc.Get("label_coins")), Loc.Get("label_back"));
    }
}
