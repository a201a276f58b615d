using Corvane.Dravolin.Screens.Celebrations;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Screens.Daily;

/// <summary>Watches the clock. At the end of the cycle, shows the result and starts the next one.</summary>
public sealed partial class DailyChallengesUI
{
    private bool isEnding;
    private double nextLook;

    private void UpdateTimerText()
    {
        if (isEnding || Time.UnscaledNow < nextLook || Save == null) return;
        nextLook = Time.UnscaledNow + 0.25;
        bool isUp = progress.IsTimeUp(out bool doubleRewards);
        clock.Show(progress.TimeLeft);
        if (isUp && CanLeave) EndCycle(doubleRewards);
    }

    /// <summary>Ends the cycle at once for three hundred coins.</summary>
    private void FinishCycle()
    {
        if (isEnding || !CanLeave || !progress.CycleIsComplete) return;
        if (Menu.UseCoins(Core.DCCycleCost)) EndCycle(true);
    }

    private void EndCycle(bool doubleRewards)
    {
        if (progress.EndCycle(doubleRewards) is not { } end) return;
        isEnding = true;
        CloseLevelInfo();
        Perform(Celebrate(end), () => isEnding = false);
    }

    private IEnumerator<Wait> Celebrate(CycleEnd end)
    {
        if (end.Trophy != null) yield return Wait.For(RewardScreen.Present(World, end.Trophy));
        Run(LayBehind());
        yield return Wait.For(DivisionUp.Present(World, end));
    }

    /// <summary>Creates the new cycle behind the celebration.</summary>
    private IEnumerator<Wait> LayBehind()
    {
        yield return Wait.RealSeconds(Theme.Standard);
        SetupNodes(0);
    }
}
