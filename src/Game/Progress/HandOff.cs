namespace Corvane.Dravolin.Progress;

/// <summary>Preferences in which a finished competition leaves word for the menu.</summary>
public static class HandOff
{
    /// <summary>One of the Core.Type numbers; 0 nothing.</summary>
    public const string FinishedKey = "finished", RewardKey = "reward";

    /// <summary>A competition is won: its trophy is handed over when the menu opens. One that still waits there is not forgotten for it.</summary>
    /// <param name="type">One of the Core.Type numbers.</param>
    public static void Reward(int type)
    {
        if (World.Current.Preferences.GetInt(RewardKey) is not (Core.TypeSeason or Core.TypeTournament or Core.TypeRealCareer))
            World.Current.Preferences.SetInt(RewardKey, type);
    }

    /// <summary>1: the player was back in time for his next daily challenges; his days in a row count.</summary>
    public const string DailyStreakKey = "dailyChallengeConsecutivePlaysResetCheck";

    /// <summary>1: a match has been lost since the competition began.</summary>
    public const string TournamentMatchLostKey = "tournamentMatchLost", CopaMatchLostKey = "copaMatchLost", EuroMatchLostKey = "euroMatchLost",
        LoCMatchLostKey = "locMatchLost", QatarMatchLostKey = "qatarMatchLost";
}
