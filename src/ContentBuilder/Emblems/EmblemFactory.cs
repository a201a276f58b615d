using System.Text.Json;
using Corvane.Dravolin.ContentBuilder.Painting;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Emblems;

/// <summary>Paints the crests of all clubs, the crests that clubs can buy, the flags of all nations, and the icons (white, to be tinted).</summary>
public static class EmblemFactory
{
    public static void Build(string content, string result)
    {
        CrestKit kit = Recipes.Read<CrestKit>(Path.Combine(content, "Emblems/crests.json"));
        Crests(Recipes.Read<JsonElement>(Path.Combine(content, "Databases/teams_v3.json")).GetProperty("teams"), "");
        Crests(Recipes.Read<JsonElement>(Path.Combine(content, "Databases/realCareerCosmetics.json")).GetProperty("logos"), "logo");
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
            using (SKPath path = Svg.Parse(icon.Value)) // some are slightly larger than their box
                if (MathF.Max(path.TightBounds.Right, path.TightBounds.Bottom) is > 48 and var end)
                    canvas.Skia.Scale(48 / end);
            canvas.Path(icon.Value, SKColors.White, evenOdd: icon.Key is not ("snow" or "map"));
            Save(canvas, $"{result}/Icons/{icon.Key}.png");
        });

        void Crests(JsonElement all, string kind) => Parallel.ForEach(all.EnumerateArray().Where(t => t.TryGetProperty("crest", out _)), owner =>
        {
            var painter = new CrestPainter(kit);
            CrestRecipe recipe = owner.GetProperty("crest").Deserialize<CrestRecipe>(Recipes.Json)!;
            string name = $"{result}/Crests/{kind}{owner.GetProperty("id").GetInt32()}";
            Save(painter.Paint(recipe, 128), name + ".png");
            Save(painter.Paint(recipe, 64), name + "-64.png");
            Save(painter.Paint(recipe, 320), name + "-320.png");
        });
    }

    /// <summary>For people who design a crest: shows all available parts, ten per row, in the order of crests.json.</summary>
    public static void ShowParts(string content, string result)
    {
        const int Size = 128, InARow = 10;
        CrestKit kit = Recipes.Read<CrestKit>(Path.Combine(content, "Emblems/crests.json"));
        var plain = new CrestRecipe(0, 0, kit.Charges.Keys.First(), new SKColor(0x1B, 0x4D, 0xFF), new SKColor(0xFF, 0xD6, 0x0A),
            SKColors.White, new SKColor(0x0A, 0x15, 0x4C));
        Sheet("shapes", kit.Shapes.Select((_, number) => plain with { Shape = number }));
        Sheet("patterns", kit.Patterns.Select((_, number) => plain with { Pattern = number }));
        Sheet("charges", kit.Charges.Keys.Select(name => plain with { Charge = name }));

        void Sheet(string name, IEnumerable<CrestRecipe> crests)
        {
            CrestRecipe[] all = [.. crests];
            using var sheet = new SKBitmap(InARow * Size, (all.Length + InARow - 1) / InARow * Size);
            using var canvas = new SKCanvas(sheet);
            canvas.Clear(new SKColor(0x28, 0x60, 0xDD));
            for (int i = 0; i < all.Length; i++)
            {
                using Canvas crest = new CrestPainter(kit).Paint(all[i], Size);
                crest.DrawOn(canvas, i % InARow * Size, i / InARow * Size);
            }
            Canvas.Save(Path.Combine(result, $"../gallery/crest-{name}.png"), sheet);
        }
    }

    private static void Save(Canvas canvas, string path)
    {
        canvas.Save(path);
        canvas.Dispose();
    }
}
