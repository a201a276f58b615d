using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Data;

/// <summary>Teams in pots, the strongest in the first. A group takes one out of each, and no two of one country if that can be.</summary>
public sealed class TeamDrawBasket
{
    [JsonInclude, JsonPropertyName("groups"), JsonRequired] internal TeamDrawBasketGroup[] Pots { get; init; } = [];
    /// <summary>How it was drawn once; 0: an empty place.</summary>
    [JsonInclude, JsonPropertyName("defaultDraw")] internal int[] Drawn { get; init; } = [];

    public IEnumerable<int> DefaultDraw() => Drawn.Where(id => id > 0);

    /// <returns>Pot by pot; in each, one team for every group.</returns>
    public int[] DrawTeams(int numGroups, int numTeams)
    {
        int[][] pots = [.. Pots.Take(numTeams).Select(pot => (int[])pot.Teams.Clone())];
        foreach (int[] pot in pots) Utils.Reshuffle(pot);
        int[] draw = new int[pots.Length * numGroups];
        for (int group = 0; group < numGroups; group++)
        {
            var countries = new HashSet<int>();
            for (int pot = 0; pot < pots.Length; pot++)
            {
                int[] left = [.. pots[pot].Except(draw)];
                int team = left.FirstOrDefault(id => !countries.Contains(CountryOf(id)), left.FirstOrDefault());
                countries.Add(CountryOf(team));
                draw[pot * numGroups + group] = team;
            }
        }
        return draw;
    }

    private static int CountryOf(int teamId) => Database.Teams?.GetTeamById(teamId)?.Nationality ?? 0;
}

public sealed class TeamDrawBasketGroup
{
    [JsonRequired] public int[] Teams { get; init; } = [];
}
