namespace Corvane.Dravolin.Progress;

/// <summary>Preferences in which a finished competition leaves word for the menu.</summary>
public static class HandOff
{
    /// <summary>One of the Core.Type numbers; 0 nothing.</summary>
    public const string FinishedKey = "finished", RewardKey = "reward";

    public const string TournamentMatchLostKey = "tournamentMatchLost", CopaMatchLostKey = "copaMatchLost", EuroMatchLostKey = "euroMatchLost",
        LoCMatchLostKey = "locMatchLost", QatarMatchLostKey = "qatarMatchLost";
}
