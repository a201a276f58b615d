namespace Corvane.Dravolin.Progress.CareerMap;

public enum DrillState { Locked, Open, Done }

/// <summary>
/// How far the player has come with the drills: the first that is not won is open, and all that are open on the career's map. A drill is won
/// once for both. Drills are the practices that name their <see cref="PratciseDefinition.Drill"/> kind, in the order of the list. Coins wait
/// after some of them.
/// </summary>
public static class DrillBook
{
    /// <summary>The one of nothing but penalties.</summary>
    public const int ShootOut = 102;
    private const int Claimed = 2;

    public static IEnumerable<PratciseDefinition> Drills =>
        (Database.Pratcises?.GetPratcises() ?? []).Where(p => p.Drill != BasicsPracticeType.Unknown);

    public static IEnumerable<IGrouping<int, PratciseDefinition>> Categories => Drills.GroupBy(p => p.CategoryId);

    /// <summary>How many drills, from the first on, are won for good. 0 also when the stored number was tampered with.</summary>
    private static int Finished => GameData.GetInt(Core.MaxFinishedPracticeIDKey, out int count) ? count : 0;

    /// <summary>Those still to be won.</summary>
    private static IEnumerable<PratciseDefinition> Left =>
        Drills.Skip(Finished).Where(d => !ProgressManager.Instance.Get<CareerProgress>().HasWon(d));

    /// <summary>The one to be won next; none: all are.</summary>
    public static PratciseDefinition? Next => Left.FirstOrDefault();

    public static DrillState StateOf(PratciseDefinition drill) =>
        !Left.Contains(drill) ? DrillState.Done
        : drill == Next || ProgressManager.Instance.Get<CareerProgress>().IsOpen(drill) ? DrillState.Open : DrillState.Locked;

    /// <summary>The career's map need not teach it any more.</summary>
    internal static bool Knows(int practice) => Drills.Take(Finished).Any(d => d.Id == practice);

    /// <summary>Without a match that ends level there are penalties nowhere else.</summary>
    public static bool MayShootOut => Drills.Any(drill => drill.Id == ShootOut && StateOf(drill) != DrillState.Locked);

    public static void Won(int id)
    {
        if (Next is not { } next || next.Id != id) return;
        GameData.SetInt(Core.MaxFinishedPracticeIDKey, Array.IndexOf([.. Drills], next) + 1);
        GameData.ApplyChanges();
    }

    /// <summary>How many are won of its row, and the coins at the row's end; 0 once they are paid.</summary>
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

    /// <summary>Open: its coins wait; done: they are paid.</summary>
    public static DrillState StateOf(PratciseRewardDefinition reward) =>
        World.Current.Preferences.GetInt(KeyOf(reward)) == Claimed ? DrillState.Done
        : Next is { } next && Drills.Take(reward.Position).Contains(next) ? DrillState.Locked : DrillState.Open;

    /// <summary>Those whose coins wait.</summary>
    public static IEnumerable<PratciseRewardDefinition> Waiting => Rewards.Where(r => StateOf(r) == DrillState.Open);

    /// <summary>Claim and coins are saved in one stroke.</summary>
    /// <returns>The coins; 0: nothing waits, or the purse cannot be opened now.</returns>
    public static int Claim(PratciseRewardDefinition reward)
    {
        if (StateOf(reward) != DrillState.Open || !Currency.Instance.Save()) return 0;
        World.Current.Preferences.SetInt(KeyOf(reward), Claimed);
        Currency.Instance.UpdateByValue(reward.Coins);
        return reward.Coins;
    }
}
