namespace Corvane.Dravolin.Progress.Results;

/// <summary>A match of the basics that starts at a given minute and score.</summary>
/// <param name="Level">The node of the career map that it belongs to.</param>
public sealed record ScriptedMatch(CareerDefinition Level, PratciseMatchDefinition Script, TeamDefinition Mine, TeamDefinition Rival)
{
    /// <summary>Null if the level isn't a match. If the player has chosen the opponent's club as his own, he meets another one.</summary>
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

    /// <summary>The name of a level on the career map. Big matches are named after the opponent.</summary>
    public static string TitleOf(CareerDefinition level) =>
        level.PratciseType == BasicsPracticeType.Unknown && Of(level) is { } match ? match.Rival.ShortName : level.LocalizedTitle;

    public static ScriptedMatch? Of(PratciseDefinition practice) => Of(Database.Career?.GetCareerByPratcise(practice.Id));

    /// <summary>Sets it up as the next match.</summary>
    public void Prepare()
    {
        (KitType kit, int kitId, KitType rivals) = Clothes();
        GameInfo info = GameInfo.Instance;
        info.ResetGame();
        info.SetPratciseGame(Level.Id);
        info.SetHomeTeamId(Mine.ID, true, kit, kitId);
        info.SetAwayTeamId(Rival.ID, false, rivals, 0);
        info.SetGameParams(Level.StadiumId, 0, 1, SpecialMode.None);
    }

    /// <summary>If the kits are too similar, the player's team changes too for this match, unless he wears a kit that he bought.</summary>
    private (KitType Mine, int Id, KitType Rivals) Clothes()
    {
        ProgressManager.Instance.Get<CareerProgress>().GetCurrentKit(out KitType kit, out int id);
        TeamLooks looks = TeamLooks.For(GameType.Pratcise);
        TeamJersey worn = looks.Kit(Mine, kit, id);
        KitType theirs = Kits.Against(worn, Rival);
        if (kit == KitType.Alternative || Kits.AreClear(worn, Rival.Own(theirs))) return (kit, id, theirs);
        (KitType mine, theirs) = Kits.Distinct(other => looks.Kit(Mine, other, id), Rival.Own);
        return (mine, id, theirs);
    }
}
