namespace Corvane.Dravolin.Progress.Daily;

/// <summary>What the end of a cycle brought, for the screens that show it. The next cycle has already started.</summary>
/// <param name="Trophy">The trophy claimed just now.</param>
/// <param name="Unlocked">The special mode that can be played for good from now on.</param>
public sealed record CycleEnd(TrophyDefinition? Trophy, SpecialMode Unlocked, int From, int To, bool DoubleRewards)
{
    public bool DivisionUp => To > From;
}

/// <summary>Moves from one cycle to the next, and from one division to the next.</summary>
public sealed partial class DailyChallengeProgress
{
    private const int NumPlayers = 11;
    /// <summary>Number of cycles, for each division, that the rivals have played before the player joins them.</summary>
    private const int AiHeadStartCycles = 1;
    private const int AnyDivision = -1, SecondsOfADay = 86_400;
    private static readonly int[][] Levels = [[12, 10, 8, 5, 7], [2, 3, 13, 9, 15], [4, 11, 1, 6, 14]];

    /// <summary>Sets the player's name and creates the first cycle and ranking.</summary>
    public void Begin(string playerName)
    {
        if (save == null) Create();
        save!.SetName(playerName);
        CreateLadder();
        CreateCycle(false, 0);
        SaveProgress(true);
        IRewards.Current.AchievementUpdate(Core.AchievementDailyChallengeProfileId);
    }

    /// <summary>
    /// Creates five levels and a special match. The rivals play the first level at once, so they are always one ahead of the player.
    /// </summary>
    private void CreateCycle(bool doubleRewards, int division)
    {
        save!.CreateCycle(MaxRound, doubleRewards);
        foreach (int id in Levels[save.CycleNum % Levels.Length]) save.Cycle!.AddItem(id, out _);
        save.Even = Copy(save.Ladder!);
        PlayRound(1);
        save.Ladder!.Sort();
        if (Database.DailyChallenges is not { SpecialSize: > 0 } data) return;
        DailyChallengeSpecialDefinition[] choice = [.. data.SpecialModesByDivision(division)];
        save.Cycle!.SetSpecialMode(World.Current.Random.Pick(choice.Length > 0 ? choice : [.. data.AllSpecialModes]).Id);
    }

    /// <summary>Creates the ranking. In higher divisions the rivals already have points, and the best of them have moved up.</summary>
    private void CreateLadder()
    {
        save!.CreateOrClearLadder(NumPlayers);
        DailyChallengeProgressLadder ladder = save.Ladder!;
        int headStart = ladder.CurrentDivision * AiHeadStartCycles;
        if (headStart <= 0) ladder.AddPlayer(save.PlayerName, true);
        ladder.AddPlayers(NumPlayers, false);
        for (int i = 1; i <= headStart; i++)
        {
            PlayCycle();
            ladder.Sort();
            ladder.PromoteFirst();
            ladder.ResetRounds();
            if (i < headStart) ladder.AddPlayers(1, false);
        }
        if (headStart > 0) ladder.AddPlayer(save.PlayerName, true);
        ladder.Sort();
    }

    /// <summary>Time left in the cycle. Zero before the player has entered a name.</summary>
    public TimeSpan TimeLeft
    {
        get
        {
            if (save == null) return TimeSpan.Zero;
            if (!save.ValidTimeSpan(out TimeSpan left)) SaveTimeout();
            return left;
        }
    }

    /// <summary>True if the cycle is over. Players who return within a day get double rewards.</summary>
    public bool IsTimeUp(out bool doubleRewards)
    {
        doubleRewards = false;
        if (save?.Ladder == null) return false;
        TimeSpan left = TimeLeft;
        doubleRewards = (long)-left.TotalSeconds <= SecondsOfADay;
        return left <= TimeSpan.Zero;
    }

    /// <summary>
    /// Gives rewards, promotes the player and starts the next cycle in one step, so that none of it can happen twice. Null if there is no ranking.
    /// </summary>
    public CycleEnd? EndCycle(bool doubleRewardsNext)
    {
        if (save?.Ladder is not { } ladder) return null;
        int division = ladder.CurrentDivision;
        bool wonAll = ladder.GetPcPlayer()?.RoundNum == MaxRound, leads = ladder.GetItem(0) is { IsPc: true };
        (TrophyDefinition? trophy, SpecialMode unlocked) = wonAll && leads ? ClaimDivision(division) : default;

        int specials = division;
        if (division < DailyChallengeProgressLadder.MaxDivision)
        {
            if (wonAll && leads)
            {
                specials = ladder.NextDivision();
                CreateLadder();
            }
            else ReplaceLeader(ladder, wonAll);
        }
        else
        {
            SpecialMode own = Database.DailyChallenges?.SpecialModeByDivision(division)?.ModeType ?? SpecialMode.None;
            if (Career.IsSpecialModeOpen(own)) specials = AnyDivision;
            ladder.ResetRounds();
        }
        CreateCycle(doubleRewardsNext, specials);
        SaveProgress(true);
        if (doubleRewardsNext) IRewards.Current.AchievementUpdate(Core.AchievementDailyChallengeDoubleBonusId);
        else IRewards.Current.AchievementStageReset(Core.AchievementGeneralDailyChallengeConsecutiveId); // the player has missed a whole day
        if (ladder.CurrentDivision > division) IRewards.Current.AchievementUpdate(DivisionAchievement(ladder.CurrentDivision));
        return new CycleEnd(trophy, unlocked, division, ladder.CurrentDivision, doubleRewardsNext);
    }

    internal static int DivisionAchievement(int division) => division switch
    {
        1 => Core.AchievementDailyChallengeSilverId,
        2 => Core.AchievementDailyChallengeGoldId,
        3 => Core.AchievementDailyChallengePlatinumId,
        4 => Core.AchievementDailyChallengeDiamondId,
        _ => 0,
    };

    /// <summary>The division to which the player moves at the end of this cycle, if nothing changes. Null if he doesn't move up.</summary>
    public int? PromotedTo =>
        save?.Ladder is { CurrentDivision: < DailyChallengeProgressLadder.MaxDivision } ladder
        && ladder.GetItem(0) is { IsPc: true, RoundNum: MaxRound } ? ladder.CurrentDivision + 1 : null;

    private static void ReplaceLeader(DailyChallengeProgressLadder ladder, bool playerHasPlayedAll)
    {
        if (playerHasPlayedAll) ladder.PromoteFirst();
        ladder.ResetRounds();
        ladder.AddPlayers(1, false);
        ladder.Sort();
    }

    private static CareerProgress Career => ProgressManager.Instance.Get<CareerProgress>();

    /// <summary>Claims the division's trophy, which is possible only once, and unlocks the cycle's special mode for good.</summary>
    public (TrophyDefinition? Trophy, SpecialMode Unlocked) ClaimDivision(int division)
    {
        if (Database.Trophies?.GetTrophyByChallengeDivision(division) is not { } trophy) return default;
        if (!Career.ClaimTrophy(trophy)) return default;
        DailyChallengeSpecialDefinition? special =
            save?.Cycle?.SpecialMode is { } item ? Database.DailyChallenges?.GetSpecialModeById(item.LevelId) : null;
        if (special is not { ModeType: not SpecialMode.None }) return (trophy, SpecialMode.None);
        Career.OpenNode(special.UniqueID);
        Career.SaveProgress();
        IRewards.Current.AchievementUpdate(special.AchievementId);
        return (trophy, special.ModeType);
    }
}
