namespace Corvane.Dravolin.Progress;

/// <summary>Preferences in which a finished competition leaves a message for the menu.</summary>
public static class HandOff
{
    /// <summary>One of the Core.Type numbers. 0 means nothing.</summary>
    public const string FinishedKey = "finished", RewardKey = "reward";

    /// <summary>A competition is won: the menu will hand over its trophy. Doesn't replace a trophy that is still waiting there.</summary>
    /// <param name="type">One of the Core.Type numbers.</param>
    public static void Reward(int type)
    {
        if (World.Current.Preferences.GetInt(RewardKey) is not (Core.TypeSeason or Core.TypeTournament or Core.TypeRealCareer))
            World.Current.Preferences.SetInt(RewardKey, type);
    }

    /// <summary>1 if a match has been lost since the competition began.</summary>
    public const string TournamentMatchLostKey = "tournamentMatchLost", CopaMatchLostKey = "copaMatchLost", EuroMatchLostKey = "euroMatchLost",
        LoCMatchLostKey = "locMatchLost", QatarMatchLostKey = "qatarMatchLost";
}
