using System.Text.Json;
using Corvane.Dravolin.ContentBuilder.Painting;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Emblems;

/// <summary>Paints crests of all clubs, flags of all nations, and the icons, white for tinting.</summary>
public static class EmblemFactory
{
    public static void Build(string content, string result)
    {
        CrestKit kit = Recipes.Read<CrestKit>(Path.Combine(content, "Emblems/crests.json"));
        string teams = Path.Combine(content, "Databases/teams_v3.json");
        if (File.Exists(teams)) Crests(Recipes.Read<JsonElement>(teams), new CrestPainter(kit), result);
        Parallel.ForEach(Recipes.Read<Dictionary<string, string>>(Path.Combine(content, "Emblems/flags.json")), flag =>
        {
            var painter = new FlagPainter(kit);
            Save(painter.Paint(flag.Value, 148, round: false), $"{result}/Flags/{flag.Key}.png");
            Save(painter.Paint(flag.Value, 74, round: false), $"{result}/Flags/{flag.Key}-96.png");
            Save(painter.Paint(flag.Value, 128, round: true), $"{result}/Flags/{flag.Key}-round.png");
        });
        Parallel.ForEach(Recipes.Read<Dictionary<string, string>>(Path.Combine(content, "Emblems/icons.json")), icon =>
        {
            var canvas = new Canvas(96, 96, 48);
            using (SKPath path = Svg.Parse(icon.Value)) // some reach a little over their box
                if (MathF.Max(path.TightBounds.Right, path.TightBounds.Bottom) is > 48 and var end)
                    canvas.Skia.Scale(48 / end);
            canvas.Path(icon.Value, SKColors.White, evenOdd: icon.Key is not ("snow" or "map"));
            Save(canvas, $"{result}/Icons/{icon.Key}.png");
        });
    }

    private static void Crests(JsonElement database, CrestPainter painter, string result) =>
        Parallel.ForEach(database.GetProperty("teams").EnumerateArray().Where(t => t.TryGetProperty("crest", out _)), team =>
        {
            CrestRecipe recipe = team.GetProperty("crest").Deserialize<CrestRecipe>(Recipes.Json)!;
            string name = $"{result}/Crests/{team.GetProperty("id").GetInt32()}";
            Save(painter.Paint(recipe, 128), name + ".png");
            Save(painter.Paint(recipe, 64), name + "-64.png");
            Save(painter.Paint(recipe, 320), name + "-320.png");
        });

    private static void Save(Canvas canvas, string path)
    {
        canvas.Save(path);
        canvas.Dispose();
    }
}
