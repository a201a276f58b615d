using System.Text.Json;
using Corvane.Dravolin.ContentBuilder.Painting;

namespace Corvane.Dravolin.ContentBuilder.Balls;

/// <summary>Paints the balls that a club can buy: the texture Balls/{id}.png and a picture with "-preview".</summary>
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
        SaveIcon(Path.Combine(folder, "game.ico"), 16, 32, 48, 256);
    }

    /// <summary>The match ball is the game's desktop icon, with several sizes in one file.</summary>
    private static void SaveIcon(string path, params int[] sizes)
    {
        byte[][] pictures = [.. sizes.Select(size =>
        {
            Canvas.Save(path, BallPhoto.Take(size));
            return File.ReadAllBytes(path);
        })];
        using var file = new BinaryWriter(File.Create(path));
        file.Write([0, 0, 1, 0, (byte)sizes.Length, 0]);
        int at = 6 + 16 * sizes.Length;
        for (int i = 0; i < sizes.Length; at += pictures[i++].Length)
        {
            file.Write([(byte)sizes[i], (byte)sizes[i], 0, 0, 1, 0, 32, 0]); // 256 is written as 0
            file.Write(pictures[i].Length);
            file.Write(at);
        }
        foreach (byte[] picture in pictures) file.Write(picture);
    }
}
