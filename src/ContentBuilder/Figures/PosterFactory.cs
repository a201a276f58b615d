using System.Numerics;
using Corvane.Dravolin.ContentBuilder.Balls;
using Corvane.Dravolin.ContentBuilder.Painting;
using Corvane.Engine.Animation;
using Corvane.Engine.Content;
using Corvane.Engine.Graphics;
using Corvane.Engine.Graphics.Studio;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Figures;

/// <summary>A picture of a footballer for the menus, from content/Posters/posters.json.</summary>
/// <param name="Moment">Position in the clip, from 0 to 1.</param>
/// <param name="InTrousers">Not a footballer: his shorts go on down to his socks.</param>
public sealed record Poster(string Name, string Skin, string Clip, KitRecipe Kit, SKColor Boots, int Width, int Height,
    float Turn = 0, string Body = "outfield", PhotoFrame Frame = PhotoFrame.Whole, float Moment = 0, bool HasCamera = false, bool InTrousers = false);

public static class PosterFactory
{
    public static void Build(string content, string result)
    {
        Canvas.Save(Path.Combine(result, "Posters/ball.png"), BallPhoto.Take(420));
        Dictionary<string, Clip> clips = ClipText.ReadFolder(new ContentFolder(content));
        Dictionary<string, SkinRecipe> skins = Recipes.Read<SkinRecipe[]>(Path.Combine(content,
            "Skins/skins.json")).ToDictionary(s => s.Name);
        LevelStages.Build(content, result, clips, skins);
        Parallel.ForEach(Recipes.Read<Poster[]>(Path.Combine(content, "Posters/posters.json")), p =>
        {
            using Canvas kit = KitPainter.Paint(p.Kit, longSleeves: p.Body == "goalkeeper"),
                skin = SkinPainter.Paint(skins[p.Skin], 1024);
            if (p.InTrousers) skin.Fill(SkinAtlas.Skin, p.Kit.Shorts); // the knees
            var boots = new Colour(p.Boots.Red / 255f, p.Boots.Green / 255f, p.Boots.Blue / 255f);
            var photo = new FigurePhoto(skins[p.Skin].Parts(p.Body), new Texture(""), new Texture(""), boots, null,
                p.Width, p.Height, p.Frame, p.Clip, p.Moment, p.Turn);
            Pixels taken = new PhotoModel(new ContentFolder(result)).Take(photo, clips[p.Clip],
                new Wardrobe(kit.Pixels, skin.Pixels, boots), held: p.HasCamera ? Camera : null);
            Canvas.Save(Path.Combine(result, "Posters", p.Name + ".png"), taken);
        });
    }

    /// <summary>A camera with a long white lens, as photographers use next to the pitch.</summary>
    private static Mesh Camera(Vector3 left, Vector3 right)
    {
        Vector3 middle = (left + right) / 2 + new Vector3(0, 0.12f, 0.04f), half = new(0.24f, 0.17f, 0.1f);
        var camera = new Engine.Graphics.MeshBuilder { Colour = Colour.Hex("#14161E") };
        camera.Box(middle - half, middle + half);
        camera.Box(middle + new Vector3(-0.1f, 0.17f, -0.08f), middle + new Vector3(0.1f, 0.27f, 0.08f));
        camera.Colour = Colour.Hex("#E4E6EA");
        camera.Box(middle + new Vector3(-0.13f, -0.13f, 0.1f), middle + new Vector3(0.13f, 0.13f, 0.3f));
        camera.Colour = Colour.Hex("#14161E");
        camera.Box(middle + new Vector3(-0.16f, -0.16f, 0.3f), middle + new Vector3(0.16f, 0.16f, 0.4f));
        return camera.Build();
    }
}
