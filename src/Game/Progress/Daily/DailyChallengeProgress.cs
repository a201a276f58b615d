using System.Globalization;

namespace Corvane.Dravolin.Progress.Daily;

/// <summary>A new cycle of levels each day, a ranking of rivals, and five divisions to climb.</summary>
public sealed partial class DailyChallengeProgress : GameModeProgress<DailyChallengeCycleItem>
{
    public const int MaxRound = 5;

    private DailyChallengeProgressSave? save;

    protected override GameType GameType => GameType.DailyChallenge;
    protected override string SaveFileName => Core.DailyChallengeSaveFileName;
    protected override string ProgressIndexKey => Core.DailyChallengeProgressIndexKey;

    public DailyChallengeProgressSave? Save => save;
    protected override object? Record => save;
    /// <summary>The player has entered a name, so there is a cycle and a ranking.</summary>
    public bool HasName => save is { PlayerName.Length: > 0 };

    public override void Create() => save = new DailyChallengeProgressSave();

    public override bool GetProgressById(int levelId, out DailyChallengeCycleItem? item) => (item = save?.Cycle?.GetItem(levelId)) != null;

    /// <summary>
    /// The ranking as the player sees it, with everybody having played as many levels as he has won. In reality the rivals are one level ahead, which
    /// would show him in last place before he has started, and again after his best result.
    /// </summary>
    public IReadOnlyList<DailyChallengeProgressLadderItem> Standing => save is { Even.Length: > 0 } ? save.Even : [.. save?.Ladder?.Items ?? []];
    private static DailyChallengeProgressLadderItem[] Copy(DailyChallengeProgressLadder ladder) => [.. ladder.Items.Select(i => i.Copy())];

    public int Place => 1 + Standing.TakeWhile(i => !i.IsPc).Count();

    public bool CycleIsComplete => save?.Cycle is { NumItems: > 0 } cycle && cycle.Items.All(i => i is { Open: true, Completed: true });

    /// <summary>Every level was won with its highest rank.</summary>
    public bool IsFullPointCycle => save?.Cycle is { NumItems: > 0 } cycle && cycle.Items.All(i =>
        Database.DailyChallenges?.GetLevelDataById(i.LevelId) is { } level
        && BaseChallengeDefinition.GetRankByScore(level, save.DoubleRewards ? i.MaxScore / 2 : i.MaxScore) > 2);

    // ---------------------------------------------------------------- playing

    /// <summary>Opens the next level after a win. The rivals stay one level ahead.</summary>
    public bool ContinueDailyProgress(int lastLevelId)
    {
        if (save?.Cycle is not { } cycle) return false;
        DailyChallengeCycleItem[] items = [.. cycle.Items];
        int next = Array.FindIndex(items, i => !i.Open);
        bool opens = next == 0 || next > 0 && items[next - 1].Completed;
        if (opens) items[next].Open = true;
        int last = cycle.GetIndexByItem(lastLevelId);
        if (save.Ladder != null && lastLevelId > 0 && last >= 0 && last < MaxRound - 1)
        {
            PlayRound(last + 2);
            save.Ladder.Sort();
        }
        return opens;
    }

    /// <summary>Opens the special match if all five levels are won and the player leads the ranking.</summary>
    public bool UpdateSpecialNode()
    {
        if (save is not { Cycle.SpecialMode: { Open: false } special, Ladder: { } ladder }) return false;
        return special.Open = CycleIsComplete && ladder.GetItem(0) is { IsPc: true };
    }

    /// <summary>The special match, if it is open. The opponent is different each time.</summary>
    public Fixture? DrawSpecialMatch(int team)
    {
        if (save?.Cycle?.SpecialMode is not { Open: true } item || team < 1 || Database.DailyChallenges is not { } levels) return null;
        if (levels.GetSpecialModeById(item.LevelId) is not { } mode || mode.ModeType == SpecialMode.None) return null;
        int rival = World.Current.Random.Pick(levels.SpecialRivals.Where(id => id != team).ToArray());
        return new Fixture(team, rival, team, mode.LocalizedTitle,
            info => info.SetChallengeGame(mode.Id, mode.ModeType)) { StadiumId = mode.StadiumId };
    }

    /// <summary>Books the points of a level. If it was already won, only a better result counts. Only wins get double points.</summary>
    public bool Book(int levelId, bool win, int points)
    {
        if (save == null || !GetProgressById(levelId, out DailyChallengeCycleItem? item) || !item!.Open) return false;
        if (win && save.DoubleRewards) points *= 2;
        int before = item.MaxScore;
        bool firstTime = !item.Completed;
        if (!firstTime && points <= before) return false;
        if (win) item.Completed = true;
        item.SetScore(points);
        if (save.Ladder is { } ladder)
        {
            if (firstTime) ladder.GetPcPlayer()?.AddPoints(points - before, win);
            else ladder.GetPcPlayer()?.ResetPoints(before, points);
            ladder.Sort();
        }
        if (firstTime && win)
        {
            if (save.Ladder != null) save.Even = Copy(save.Ladder);
            ContinueDailyProgress(levelId);
        }
        else if (save.Even.Length > 0)
        {
            save.Even[Place - 1] = save.Ladder!.GetPcPlayer()!.Copy();
            Array.Sort(save.Even, new DailyChallengeProgressLadderItemComparer());
        }
        UpdateSpecialNode();
        SaveProgress();
        return firstTime && win;
    }

    /// <summary>Lets all rivals play the level of this round (counted from 1), unless they already have.</summary>
    public void PlayRound(int round)
    {
        if (save is not { Cycle: { } cycle, Ladder: { } ladder } || cycle.GetItemByIndex(round - 1) is not { } item
            || Database.DailyChallenges?.GetLevelDataById(item.LevelId) is not { } level) return;
        foreach (DailyChallengeProgressLadderItem rival in ladder.Items)
            if (!rival.IsPc && rival.RoundNum < round) rival.PlayRandom(level, true, true);
    }

    public void PlayCycle()
    {
        for (int round = 1; round <= MaxRound; round++) PlayRound(round);
    }

    // ---------------------------------------------------------------- saving and loading

    public bool SaveProgress(bool saveTimeout)
    {
        if (!SaveProgress()) return false;
        if (saveTimeout && HasName) SaveTimeout();
        return true;
    }

    public void SaveTimeout()
    {
        if (save != null) SaveTimeout(save.CycleTimeout.ToFileTimeUtc());
    }

    public static void SaveTimeout(long fileTime) =>
        GameData.SetString(Core.DailyChallengeCycleTimeoutKey, fileTime.ToString(CultureInfo.InvariantCulture));

    public override bool LoadProgress(bool force) => LoadProgress(ref save, force);

    protected override void OnSaveFileLoadSuccess()
    {
        if (!HasName) return;
        if (GameData.GetString(Core.DailyChallengeCycleTimeoutKey, out string time) && save!.UpdateCycleTimeout(time)) return;
        save!.ResetTimeout(); // the stored time was lost or tampered with
        SaveTimeout();
    }
}
