using System.Text.Json;
using Corvane.Dravolin.ContentBuilder.Painting;

namespace Corvane.Dravolin.ContentBuilder.Balls;

/// <summary>Paints the balls that a club can buy: Balls/{id}.png, a map of the whole ball, and a picture of it, "-preview".</summary>
public static class BallFactory
{
    public static void Build(string content, string folder)
    {
        JsonElement club = Recipes.Read<JsonElement>(Path.Combine(content, "Databases/realCareerCosmetics.json"));
        foreach (JsonElement item in club.GetProperty("balls").EnumerateArray())
        {
            BallRecipe ball = item.GetProperty("ball").Deserialize<BallRecipe>(Recipes.Json)!;
            string path = Path.Combine(folder, $"{item.GetProperty("id").GetInt32()}");
            Canvas.Save(path + ".png", BallPainter.Paint(ball, 1024));
            Canvas.Save(path + "-preview.png", BallPhoto.Take(320, ball));
        }
        Canvas.Save(Path.Combine(folder, "1-preview.png"), BallPhoto.Take(320));
    }
}
