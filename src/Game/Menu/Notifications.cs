using Corvane.Dravolin.Translations;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Menu;

/// <summary>
/// Reminds a player who works in another window: his daily challenges run out, or new ones are there. Planned anew whenever he
/// leaves, forgotten when he comes back.
/// </summary>
public sealed class Notifications : Component
{
    private static readonly OnePerWorld<Notifications> One =
        new(static () => World.Current.Create<Notifications>("notifications", World.Current.Scenes.Lasting));

    private readonly List<(DateTime Due, string Title, string Message)> planned = [];

    public static Notifications Instance => One.Value;

    protected override void OnFocus(bool focused)
    {
        planned.Clear();
        if (!focused) PlanCycle(ProgressManager.Instance.Get<DailyChallengeProgress>());
    }

    private void PlanCycle(DailyChallengeProgress daily)
    {
        if (!daily.HasName || daily.TimeLeft is not { Ticks: > 0 } left) return;
        DateTime now = World.Platform.UtcNow;
        if (!daily.CycleIsComplete) Plan(now + left / 2, "notification_challenges_back");
        Plan(now + left, daily.PromotedTo != null ? "notification_challenges_promotion" : "notification_challenges_ready");
    }

    private void Plan(DateTime due, string messageKey) => planned.Add((due, Loc.Get("gamemode_challenges"), Loc.Get(messageKey)));

    protected override void Update()
    {
        if (planned.Count == 0 || planned[0].Due > World.Platform.UtcNow) return;
        World.Platform.Notify(planned[0].Title, planned[0].Message);
        planned.RemoveAt(0);
    }
}
