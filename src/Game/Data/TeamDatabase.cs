using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

/// <summary>All clubs and nations, in the order in which lists show them.</summary>
public sealed class TeamDatabase
{
    [JsonInclude, JsonPropertyName("goalieJerseys"), JsonRequired] internal KitRecipe[] GoalieRecipes { get; init; } = [];
    [JsonInclude, JsonPropertyName("teams"), JsonRequired] internal TeamDefinition[] Teams { get; init; } = [];

    private Dictionary<int, TeamDefinition>? byId;

    [JsonIgnore] public int Size => Teams.Length;
    [JsonIgnore] public int NumClubs => Clubs.Length;
    [JsonIgnore] public int NumNations => Nations.Length;
    [JsonIgnore] public TeamDefinition[] Nations => field ??= [.. GetTeamsByType(TeamType.Nation, TeamTypeFlag.None)];
    [JsonIgnore] public TeamDefinition[] Clubs => field ??= [.. GetTeamsByType(TeamType.Club, TeamTypeFlag.None)];
    [JsonIgnore] public IEnumerable<TeamDefinition> AllTeams => Teams;

    public TeamDefinition? GetTeamById(int id)
    {
        if (byId == null)
        {
            byId = [];
            foreach (TeamDefinition team in Teams) byId.TryAdd(team.ID, team);
        }
        return byId.GetValueOrDefault(id);
    }

    /// <summary>By the name in the present language.</summary>
    public TeamDefinition? GetTeamByName(string name) =>
        Array.Find(Teams, t => string.Equals(t.Name, name, StringComparison.OrdinalIgnoreCase));

    /// <summary>With flags, a team needs one of them.</summary>
    public IEnumerable<TeamDefinition> GetTeamsByType(TeamType type, TeamTypeFlag filterFlag) =>
        Teams.Where(t => t.Type == type && (filterFlag == TeamTypeFlag.None || t.HasType(filterFlag)));

    /// <summary>What keepers wear who have no kit of their own.</summary>
    [JsonIgnore] public TeamJersey[] GoalieJerseys => field ??= [.. GoalieRecipes.Select((kit, i) => new TeamJersey
    {
        Kit = kit, NameColor = Colour.Black, PictureName = $"goalie{i}",
    })];

    /// <summary>A keeper's kit that differs from the one numbered <paramref name="exceptFor"/>.</summary>
    public TeamJersey GetRandomGoalieJersey(out int index, int exceptFor, PlayerGeneration gen)
    {
        do index = World.Current.Random.Range(0, GoalieRecipes.Length);
        while (index == exceptFor && GoalieRecipes.Length > 1);
        return GoalieJerseys[index];
    }

    /// <summary>
    /// The kit that a keeper would like to wear, or where it looks like one of the teams the one that differs most from both: he
    /// must stand out, also from the other keeper.
    /// </summary>
    public TeamJersey DistinctGoalieJersey(TeamJersey wished, TeamJersey? other, KitRecipe home, KitRecipe away)
    {
        float enough = GoalieJerseys.Contains(wished) ? 3 : 2.3f; // who has bought one wants to see it
        return Apart(wished) >= enough ? wished : GoalieJerseys.MaxBy(Apart)!;

        float Apart(TeamJersey kit) => other != null && kit.Kit.Contrast(other.Kit) < 1 ? -1 : MathF.Min(From(kit, home), From(kit, away));
        static float From(TeamJersey kit, KitRecipe team) => kit.Kit.ShirtContrast(team) * (kit.Kit.SharesHue(team) || kit.Kit.TakesSecondColour(team) ? 0.5f : 1);
    }
}
