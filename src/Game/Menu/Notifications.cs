using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Menu;

/// <summary>
/// Desktop reminders while the game is in the background: daily challenges about to end, new ones, full energy, or a cup in progress. They are
/// planned whenever the player leaves, and cancelled when he returns.
/// </summary>
public sealed class Notifications : Component
{
    private static readonly OnePerWorld<Notifications> One =
        new(static () => World.Current.Create<Notifications>("notifications", World.Current.Scenes.Lasting));

    private const int Day = 86_400; // seconds

    // Keys of titles and texts.
    private const string
        BasicsTitle = "gamemode_basics", DailyChallengeTitle = "gamemode_challenges", DailyQuestsTitle = "menu_dailyquests",
        EnergyMsgKey = "notification_energy_title", EnergyDescMsgKey = "notification_energy_desc",
        InactivityBasicsMsgKey = "notification_basics_back", InactivityDailyChallengeMsgKey = "notification_inactivity_challenges",
        InactivityLoCMsgKey = "notification_inactivity_loc", InactivityEuroMsgKey = "notification_inactivity_euro",
        InactivityCopaMsgKey = "notification_inactivity_copa",
        NewCycleMsgKey = "notification_challenges_ready", UnfinishedCycleMsgKey = "notification_challenges_back",
        PromotionMsgKey = "notification_challenges_promotion",
        DailyQuestsNewKey = "notification_quests_new", DailyQuestsCompleteKey = "notification_quests_complete";

    /// <param name="IsDaily">Repeats every day.</param>
    private sealed record Reminder(DateTime Due, string Title, string Message, bool IsDaily);

    /// <summary>The next one first.</summary>
    private readonly List<Reminder> planned = [];

    public static Notifications Instance => One.Value;

    protected override void OnFocus(bool focused)
    {
        planned.Clear();
        if (focused) return;
        var daily = ProgressManager.Instance.Get<DailyChallengeProgress>();
        SetCycleNotification(daily);
        SetInactivityNotification(daily);
        if (ProgressManager.Instance.Get<CareerProgress>().LastTrophyIsClaimed)
            SetDailyQuestsNotification(ProgressManager.Instance.Get<DailyQuestsProgress>());
        SortPlans();
    }

    private void SortPlans() => planned.Sort((a, b) => a.Due.CompareTo(b.Due));

    /// <summary>Invites the player back to his current competition when his energy is full or after a day or two, and then every day.</summary>
    private void SetInactivityNotification(DailyChallengeProgress daily)
    {
        const int twoDays = 2 * Day, halfAnHour = 1_800;
        double seconds = twoDays;
        if (!Energy.Instance.IsCapped)
        {
            seconds = Math.Max(halfAnHour, Energy.Instance.TimeUntilFull());
            Schedule(seconds, EnergyMsgKey, EnergyDescMsgKey);
        }
        if (Array.Find(Waiting, w => CupRules.Of(w.Cup)?.Progress is { TotalStars: > 0, TrophyIsClaimed: false }) is { Message: { } message } cup)
            Schedule(seconds, ModeInfo.Of(cup.Cup).Title, message, isDaily: true);
        else if (!ProgressManager.Instance.Get<CareerProgress>().LastTrophyIsClaimed)
            Schedule(Day, BasicsTitle, InactivityBasicsMsgKey, isDaily: true);
        else if (daily.Save != null) Schedule(seconds, DailyChallengeTitle, InactivityDailyChallengeMsgKey, isDaily: true);
    }

    /// <summary>
    /// Reminds of unfinished quests halfway through the day, but never early or late, and of new ones some hours after they appear.
    /// </summary>
    private void SetDailyQuestsNotification(DailyQuestsProgress quests)
    {
        const int hoursAfter = 10, firstHour = 11, lastHour = 21;
        if (quests.Save == null || quests.TimeLeft is not { Ticks: > 0 } left) return;
        Schedule((left + TimeSpan.FromHours(hoursAfter)).TotalSeconds, DailyQuestsTitle, DailyQuestsNewKey);
        int hour = (World.Platform.UtcNow + left / 2).ToLocalTime().Hour;
        if (!quests.AllQuestsClaimed && hour is >= firstHour and <= lastHour)
            Schedule(left.TotalSeconds / 2, DailyQuestsTitle, DailyQuestsCompleteKey);
    }

    private static readonly (GameType Cup, string Message)[] Waiting =
    [
        (GameType.LoC, InactivityLoCMsgKey), (GameType.Euro, InactivityEuroMsgKey),
        (GameType.Copa, InactivityCopaMsgKey),
    ];

    private void SetCycleNotification(DailyChallengeProgress daily)
    {
        if (!daily.HasName || daily.TimeLeft is not { Ticks: > 0 } left) return;
        if (!daily.CycleIsComplete) Schedule(left.TotalSeconds / 2, DailyChallengeTitle, UnfinishedCycleMsgKey);
        string ready = daily.PromotedTo != null ? PromotionMsgKey : NewCycleMsgKey;
        Schedule(left.TotalSeconds, DailyChallengeTitle, ready);
    }

    private void Schedule(double seconds, string title, string message, bool isDaily = false) =>
        planned.Add(new(World.Platform.UtcNow.AddSeconds(seconds), Loc.Get(title), Loc.Get(message), isDaily));

    protected override void Update()
    {
        if (planned.Count == 0 || planned[0].Due > World.Platform.UtcNow) return;
        Reminder due = planned[0];
        World.Platform.Notify(due.Title, due.Message);
        planned.RemoveAt(0);
        if (!due.IsDaily) return;
        planned.Add(due with { Due = due.Due.AddSeconds(Day) });
        SortPlans();
    }
}
