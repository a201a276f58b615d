namespace Corvane.Dravolin.Progress;

/// <summary>Names of teams in a competition. The user's own names are only used in the club career.</summary>
public readonly record struct TeamNames
{
    private readonly bool areOwn;

    private TeamNames(bool areOwn) => this.areOwn = areOwn;

    public static TeamNames For(GameType competition) => new(competition == GameType.RealCareer);

    /// <summary>For the match that is set up.</summary>
    public static TeamNames Here => For(GameInfo.Instance.GameType);

    public string Of(TeamDefinition team) => Own(team)?.TeamName is { Length: > 0 } name ? name : team.Name;

    public string Short(TeamDefinition team) => Own(team)?.TeamName is { Length: > 0 } name ? name : team.ShortName;

    /// <summary>The abbreviation for scoreboards and tables.</summary>
    public string Letters(TeamDefinition team) => Own(team)?.TeamAbbreviation is { Length: > 0 } letters ? letters : team.ShortestName;

    private TeamCustomizationTeam? Own(TeamDefinition team) =>
        TeamCustomizationProgress.Instance.GetTeamById(team.ID, out TeamCustomizationTeam? own, areOwn) ? own : null;
}
