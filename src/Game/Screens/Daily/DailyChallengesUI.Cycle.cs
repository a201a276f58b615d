using Corvane.Dravolin.Screens.Popups;
using Corvane.Dravolin.UI;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Screens.Daily;

/// <summary>The day runs off; its end is scored, celebrated, and the next ring begins.</summary>
public sealed partial class DailyChallengesUI
{
    private bool isEnding;
    private double nextLook;

    private void WatchClock()
    {
        if (isEnding || Time.UnscaledNow < nextLook || Save == null) return;
        nextLook = Time.UnscaledNow + 0.25;
        bool isUp = progress.IsTimeUp(out bool doubleRewards);
        clock.Show(progress.TimeLeft);
        if (!isUp || !CanLeave) return;
        IRewards.Current.Achievement(Core.AchievementDailyChallengeProfileId);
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
        Deselect();
        Count(end);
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
        Lay(0);
    }

    private static void Count(CycleEnd end)
    {
        IRewards rewards = IRewards.Current;
        if (end.DoubleRewards) rewards.Achievement(Core.AchievementDailyChallengeDoubleBonusId);
        if (AchievementOf(end.Unlocked) is var special and > 0) rewards.Achievement(special);
        int division = !end.DivisionUp ? 0 : end.To switch
        {
            1 => Core.AchievementDailyChallengeSilverId,
            2 => Core.AchievementDailyChallengeGoldId,
            3 => Core.AchievementDailyChallengePlatinumId,
            4 => Core.AchievementDailyChallengeDiamondId,
            _ => 0,
        };
        if (division > 0) rewards.Achievement(division);
    }

    private static int AchievementOf(SpecialMode mode) => mode switch
    {
        SpecialMode.MaxPower => Core.AchievementDailyChallengeThunderKicksId,
        SpecialMode.RandomPower => Core.AchievementDailyChallengeCrazyPowerId,
        SpecialMode.BouncyBall => Core.AchievementDailyChallengeBouncyBallId,
        SpecialMode.NoGoalies => Core.AchievementDailyChallengeZeroDefenceId,
        SpecialMode.FastPlayers => Core.AchievementDailyChallengeUltraRushId,
        _ => 0,
    };
}
