using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

/// <summary>All clubs and nations, in the order of the lists in menus.</summary>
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

    /// <summary>Finds a team by its name in the current language.</summary>
    public TeamDefinition? GetTeamByName(string name) =>
        Array.Find(Teams, t => string.Equals(t.Name, name, StringComparison.OrdinalIgnoreCase));

    /// <summary>If flags are given, the team must have at least one of them.</summary>
    public IEnumerable<TeamDefinition> GetTeamsByType(TeamType type, TeamTypeFlag filterFlag) =>
        Teams.Where(t => t.Type == type && (filterFlag == TeamTypeFlag.None || t.HasType(filterFlag)));

    /// <summary>Kits for goalkeepers whose team has none of its own.</summary>
    [JsonIgnore] public TeamJersey[] GoalieJerseys => field ??= [.. GoalieRecipes.Select((kit, i) => new TeamJersey
    {
        Kit = kit, NameColor = Colour.Black, PictureName = $"goalie{i}",
    })];

    /// <summary>A random goalkeeper's kit other than number <paramref name="exceptFor"/>.</summary>
    public TeamJersey GetRandomGoalieJersey(out int index, int exceptFor, PlayerGeneration gen)
    {
        do index = World.Current.Random.Range(0, GoalieRecipes.Length);
        while (index == exceptFor && GoalieRecipes.Length > 1);
        return GoalieJerseys[index];
    }

    /// <summary>
    /// The kit that the goalkeeper wants to wear. If it looks too much like one of the teams', the kit that differs most from both teams and from the
    /// other goalkeeper.
    /// </summary>
    public TeamJersey DistinctGoalieJersey(TeamJersey wished, TeamJersey? other, KitRecipe home, KitRecipe away)
    {
        float enough = GoalieJerseys.Contains(wished) ? 3 : 2.3f; // a bought kit may contrast less, because its owner wants to see it
        return Apart(wished) >= enough ? wished : GoalieJerseys.MaxBy(Apart)!;

        float Apart(TeamJersey kit) => other != null && kit.Kit.Contrast(other.Kit) < 1 ? -1 : MathF.Min(From(kit, home), From(kit, away));
        static float From(TeamJersey kit, KitRecipe team) =>
            kit.Kit.ShirtContrast(team) * (kit.Kit.SharesHue(team) || kit.Kit.TakesSecondColour(team) ? 0.5f : 1);
    }
}
