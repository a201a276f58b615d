using Corvane.Dravolin.Screens.Popups;
using Corvane.Dravolin.UI;

namespace Corvane.Dravolin.Screens.Daily;

/// <summary>The day runs off; its end is scored, celebrated, and the next ring begins.</summary>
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
        if (!isUp || !CanLeave) return;
        if (doubleRewards) World.Preferences.SetInt(HandOff.DailyStreakKey, 1);
        EndCycle(doubleRewards);
    }

    /// <summary>Three hundred coins for a new round at once: paid and begun in one breath.</summary>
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

    /// <summary>The new ring is there when the celebration fades.</summary>
    private IEnumerator<Wait> LayBehind()
    {
        yield return Wait.RealSeconds(Theme.Standard);
        SetupNodes(0);
    }
}
