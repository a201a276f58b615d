using System.Text.Json;

namespace Corvane.Dravolin.ContentBuilder.Painting;

/// <summary>
/// Paints the kits of all teams (Kits/{team}-home.png, Kits/{team}-away.png, Kits/goalie{n}.png) and the kits that are sold or won
/// (Kits/shop{id}.png, Kits/keeper{id}.png). Each also gets a small "-preview".
/// </summary>
public static class KitFactory
{
    public static void Build(string content, string folder)
    {
        var kits = new Dictionary<string, KitRecipe>();
        JsonElement database = Recipes.Read<JsonElement>(Path.Combine(content, "Databases/teams_v3.json"));
        foreach (JsonElement team in database.GetProperty("teams").EnumerateArray())
        {
            int id = team.GetProperty("id").GetInt32();
            kits[$"{id}-home"] = Recipe(team.GetProperty("homeJersey").GetProperty("kit"));
            kits[$"{id}-away"] = Recipe(team.GetProperty("awayJersey").GetProperty("kit"));
        }
        int index = 0;
        foreach (JsonElement keeper in database.GetProperty("goalieJerseys").EnumerateArray()) kits[$"goalie{index++}"] = Recipe(keeper);
        foreach ((string name, KitRecipe kit) in Sold(content)) kits.Add(name, kit);
        Parallel.ForEach(kits, kit =>
        {
            using Canvas worn = KitPainter.Paint(kit.Value, longSleeves: kit.Key.StartsWith("goalie") || kit.Key.StartsWith(Keeper)),
                flat = ShirtIcon.Paint(kit.Value);
            worn.Save(Path.Combine(folder, kit.Key + ".png"));
            flat.Save(Path.Combine(folder, kit.Key + "-preview.png"));
        });
    }

    private static KitRecipe Recipe(JsonElement json) => json.Deserialize<KitRecipe>(Recipes.Json)!;

    /// <summary>Prefix of the file names of goalkeepers' kits that are sold.</summary>
    public const string Keeper = "keeper";

    /// <summary>All kits that are sold or won.</summary>
    public static Dictionary<string, KitRecipe> Sold(string content)
    {
        JsonElement shop = Recipes.Read<JsonElement>(Path.Combine(content, "Databases/shopDatabase.json"));
        JsonElement club = Recipes.Read<JsonElement>(Path.Combine(content, "Databases/realCareerCosmetics.json"));
        return In("shop", shop.GetProperty("cosmetics")).Concat(In("shop", shop.GetProperty("exclusives")))
            .Concat(In(Keeper, club.GetProperty("goalieKits"))).ToDictionary();

        static IEnumerable<KeyValuePair<string, KitRecipe>> In(string kind, JsonElement list) =>
            list.EnumerateArray().Select(kit =>
                KeyValuePair.Create($"{kind}{kit.GetProperty("id").GetInt32()}", Recipe(kit.GetProperty("kit").GetProperty("kit"))));
    }
}
