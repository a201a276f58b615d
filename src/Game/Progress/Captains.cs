namespace Corvane.Dravolin.Progress;

/// <summary>Finds a team's captain: the user's choice, or else the default one.</summary>
public static class Captains
{
    public static int GetTeamCaptainId(this PlayerDatabase players, int teamId) =>
        Chosen(teamId) is var chosen and not 0 ? chosen : players.GetDefaultTeamCaptain(teamId)?.PlayerId ?? 0;

    /// <summary>
    /// The player who represents the team in menus: its captain. If that is the goalkeeper, or there is none, the eleventh player (and returns
    /// false).
    /// </summary>
    public static bool GetTeamCaptain(this PlayerDatabase players, int teamId, out TeamPlayerDefinition? playerDef)
    {
        int firstId = players.GetPlayerByTeamId(teamId, 1)?.PlayerId ?? 0;
        int chosen = Chosen(teamId);
        playerDef = chosen != 0 ? players.GetTeamPlayerById(chosen, teamId) : players.GetDefaultTeamCaptain(teamId);
        if (playerDef != null && playerDef.PlayerId != firstId) return true;
        playerDef = players.GetPlayerByTeamId(teamId, 11);
        return false;
    }

    private static int Chosen(int teamId) => TeamCustomizationProgress.Instance.CaptainOf(teamId);
}
