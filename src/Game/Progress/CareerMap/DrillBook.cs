namespace Corvane.Dravolin.Progress.CareerMap;

public enum DrillState { Locked, Open, Done }

/// <summary>
/// The player's progress with the drills of the practice screen: all practices that have a <see cref="PratciseDefinition.Drill"/> kind, in the order
/// of the list. Open are the first drill not won yet, and those already open on the career map. A drill won in one place counts in the other. Some
/// drills are followed by a reward in coins.
/// </summary>
public static class DrillBook
{
    /// <summary>The drill that is a penalty shoot-out.</summary>
    public const int ShootOut = 102;
    private const int Claimed = 2;

    public static IEnumerable<PratciseDefinition> Drills =>
        (Database.Pratcises?.GetPratcises() ?? []).Where(p => p.Drill != BasicsPracticeType.Unknown);

    public static IEnumerable<IGrouping<int, PratciseDefinition>> Categories => Drills.GroupBy(p => p.CategoryId);

    /// <summary>Number of drills won, counted from the first. 0 also if the stored number was tampered with.</summary>
    private static int Finished => GameData.GetInt(Core.MaxFinishedPracticeIDKey, out int count) ? count : 0;

    /// <summary>Drills not won yet.</summary>
    private static IEnumerable<PratciseDefinition> Left =>
        Drills.Skip(Finished).Where(d => !ProgressManager.Instance.Get<CareerProgress>().HasWon(d));

    /// <summary>The next drill to win. Null if all are won.</summary>
    public static PratciseDefinition? Next => Left.FirstOrDefault();

    public static DrillState StateOf(PratciseDefinition drill) =>
        !Left.Contains(drill) ? DrillState.Done
        : drill == Next || ProgressManager.Instance.Get<CareerProgress>().IsOpen(drill) ? DrillState.Open : DrillState.Locked;

    /// <summary>Won in practice, so the career map needn't teach it.</summary>
    internal static bool Knows(int practice) => Drills.Take(Finished).Any(d => d.Id == practice);

    /// <summary>Whether the player can practise penalties. Elsewhere they only come after a drawn match.</summary>
    public static bool MayShootOut => Drills.Any(drill => drill.Id == ShootOut && StateOf(drill) != DrillState.Locked);

    public static void Won(int id)
    {
        if (Next is not { } next || next.Id != id) return;
        GameData.SetInt(Core.MaxFinishedPracticeIDKey, Array.IndexOf([.. Drills], next) + 1);
        GameData.ApplyChanges();
    }

    /// <summary>How many drills of its row are won, and the coins at the end of the row. 0 coins if they are already paid.</summary>
    public static (int Won, int All, int Coins) RowOf(int drill)
    {
        PratciseDefinition[][] rows = [.. Categories.Select(row => row.ToArray())];
        int at = Array.FindIndex(rows, row => row.Any(d => d.Id == drill));
        if (at < 0) return default;
        int coins = Rewards.ElementAtOrDefault(at) is { } reward && StateOf(reward) != DrillState.Done ? reward.Coins : 0;
        return (rows[at].Count(d => StateOf(d) == DrillState.Done), rows[at].Length, coins);
    }

    // ---------------------------------------------------------------- rewards

    /// <summary>In the order of the list.</summary>
    public static IReadOnlyList<PratciseRewardDefinition> Rewards => Database.Pratcises?.GetPratciseRewards() ?? [];

    private static string KeyOf(PratciseRewardDefinition reward) => Core.PracticeRewardIDKey + Array.IndexOf([.. Rewards], reward);

    /// <summary>Open means that the coins can be claimed, done that they are paid.</summary>
    public static DrillState StateOf(PratciseRewardDefinition reward) =>
        World.Current.Preferences.GetInt(KeyOf(reward)) == Claimed ? DrillState.Done
        : Next is { } next && Drills.Take(reward.Position).Contains(next) ? DrillState.Locked : DrillState.Open;

    /// <summary>Rewards that can be claimed.</summary>
    public static IEnumerable<PratciseRewardDefinition> Waiting => Rewards.Where(r => StateOf(r) == DrillState.Open);

    /// <summary>Pays a reward. Claim and coins are saved together.</summary>
    /// <returns>The coins paid. 0 if there is nothing to claim, or if the coins can't be saved now.</returns>
    public static int Claim(PratciseRewardDefinition reward)
    {
        if (StateOf(reward) != DrillState.Open || !Currency.Instance.Save()) return 0;
        World.Current.Preferences.SetInt(KeyOf(reward), Claimed);
        Currency.Instance.UpdateByValue(reward.Coins);
        return reward.Coins;
    }
}
