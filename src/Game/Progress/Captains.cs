namespace Corvane.Dravolin.Progress;

/// <summary>Who leads a team: whom the user has chosen, or else the registry's captain.</summary>
public static class Captains
{
    public static int GetTeamCaptainId(this PlayerDatabase players, int teamId) =>
        Chosen(teamId) is var chosen and not 0 ? chosen : players.GetDefaultTeamCaptain(teamId)?.PlayerId ?? 0;

    /// <summary>The face of the team in menus: its captain, or the eleventh man (and false) when the keeper leads or nobody.</summary>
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
