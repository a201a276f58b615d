namespace Corvane.Dravolin.Progress.Results;

/// <summary>A match of the basics that is joined at a written minute and score.</summary>
/// <param name="Level">The node of the career's map that it belongs to.</param>
public sealed record ScriptedMatch(CareerDefinition Level, PratciseMatchDefinition Script, TeamDefinition Mine, TeamDefinition Rival)
{
    /// <summary>None: it is a level. A match names another opponent for whoever has chosen the first one as his own club.</summary>
    public static ScriptedMatch? Of(CareerDefinition? level)
    {
        if (level == null || Database.Pratcises is not { } practices || Database.Teams is not { } teams) return null;
        int id = practices.GetPratciseById(level.PratciseId)?.MatchId ?? 0;
        if (id < 1 || practices.GetPratciseMatchById(id) is not { AwayTeam: >= 1 } script || script.AwayTeamAlt == script.AwayTeam) return null;
        int my = Competitions.MyTeam(GameType.Pratcise);
        if ((teams.GetTeamById(my) ?? teams.GetTeamById(Core.RealCareerDefaultTeamID)) is not { } mine) return null;
        return teams.GetTeamById(script.AwayTeam == mine.ID ? script.AwayTeamAlt : script.AwayTeam) is { } rival
            ? new(level, script, mine, rival) : null;
    }

    public static ScriptedMatch? Of(PratciseDefinition practice) => Of(Database.Career?.GetCareerByPratcise(practice.Id));

    /// <summary>The next match is this one.</summary>
    public void Prepare()
    {
        ProgressManager.Instance.Get<CareerProgress>().GetCurrentKit(out KitType kit, out int kitId);
        GameInfo info = GameInfo.Instance;
        info.ResetGame();
        info.SetPratciseGame(Level.Id);
        info.SetHomeTeamId(Mine.ID, true, kit, kitId);
        info.SetAwayTeamId(Rival.ID, false, Kits.Against(TeamLooks.For(GameType.Pratcise).Kit(Mine, kit, kitId), Rival), 0);
        info.SetGameParams(Level.StadiumId, 0, 1, SpecialMode.None);
    }
}
