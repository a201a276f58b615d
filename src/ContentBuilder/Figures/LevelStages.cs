using System.Numerics;
using Corvane.Dravolin.ContentBuilder.Balls;
using Corvane.Dravolin.ContentBuilder.Painting;
using Corvane.Engine.Animation;
using Corvane.Engine.Content;
using Corvane.Engine.Graphics;
using Corvane.Engine.Graphics.Studio;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Figures;

/// <summary>A player in a level's picture: the user, a team-mate, a rival or a keeper.</summary>
/// <param name="Moment">Position in the clip, from 0 to 1.</param>
public sealed record LevelMan(string Who, string Clip, float X, float Z = 0, float Turn = 0, float Moment = 0, float Y = 0);

/// <summary>Several objects of one kind, each with its x, y and z.</summary>
public sealed record LevelToys(string Toy, float[][] At, float Turn = 0, float Scale = 1);

/// <summary>A little scene that shows what a level is about, from content/Posters/levels.json.</summary>
/// <param name="Ball">x, y and z. Null: no ball.</param>
public sealed record LevelPicture(string Name, LevelMan[] Men, LevelToys[]? Toys = null, float[]? Ball = null);

/// <summary>Draws the menu's pictures of levels.</summary>
public static class LevelStages
{
    private const int Width = 612, Height = 396;
    private const float BallRadius = 0.42f;

    private static readonly Dictionary<string, (string Skin, string Body, KitRecipe Kit, string Boots)> People = new()
    {
        ["user"] = ("warm1", "outfield", Plain("#1B4DFF", "#FFFFFF", KitPattern.Sash), "#FFD60A"),
        ["mate"] = ("brown8", "outfield", Plain("#1B4DFF", "#FFFFFF", KitPattern.Sash), "#FFFFFF"),
        ["rival"] = ("fair3", "outfield", Plain("#F4263A", "#FFFFFF", KitPattern.Plain), "#FFFFFF"),
        ["keeper"] = ("amber1", "goalkeeper", Plain("#1EDB8A", "#141A33", KitPattern.Plain), "#FFFFFF"),
    };

    private static KitRecipe Plain(string first, string second, KitPattern pattern)
    {
        SKColor colour = SKColor.Parse(first);
        return new(pattern, colour, SKColor.Parse(second), pattern == KitPattern.Sash ? SKColors.White : colour, colour);
    }

    public static void Build(string content, string result, Dictionary<string, Clip> clips, Dictionary<string, SkinRecipe> skins)
    {
        Dictionary<string, (string Parts, Wardrobe Wardrobe)> people = People.ToDictionary(p => p.Key, p =>
        {
            (string skin, string body, KitRecipe kit, string boots) = p.Value;
            using Canvas cloth = KitPainter.Paint(kit, longSleeves: body == "goalkeeper"), face = SkinPainter.Paint(skins[skin], 512);
            return (skins[skin].Parts(body), new Wardrobe(cloth.Pixels, face.Pixels, Colour.Hex(boots)));
        });
        Finish leather = BallPhoto.Finish();
        Parallel.ForEach(Recipes.Read<LevelPicture[]>(Path.Combine(content, "Posters/levels.json")), picture =>
        {
            var folder = new ContentFolder(result);
            var model = new PhotoModel(folder);
            var photographer = new Photographer(Width, Height, new Vector3(0, 4.6f, 19), new Vector3(0, 1.7f, 0), 16.5f);
            photographer.Add(Lawn(), Matrix4x4.Identity, new Finish(Colour.White, Gloss: 0, Painted: true));
            foreach (LevelMan man in picture.Men)
            {
                (string parts, Wardrobe wardrobe) = people[man.Who];
                Matrix4x4 place = Matrix4x4.CreateRotationY(man.Turn * MathF.PI / 180) * Matrix4x4.CreateTranslation(man.X, man.Y, man.Z);
                model.Add(photographer, parts, clips[man.Clip], man.Moment, wardrobe, place);
            }
            foreach (LevelToys toys in picture.Toys ?? [])
            {
                Mesh mesh = MeshFile.Load(folder, "Props/" + toys.Toy);
                Matrix4x4 turn = Matrix4x4.CreateScale(toys.Scale) * Matrix4x4.CreateRotationY(toys.Turn * MathF.PI / 180);
                foreach (float[] at in toys.At)
                    photographer.Add(mesh, turn * Matrix4x4.CreateTranslation(at[0], at[1], at[2]), new Finish(Colour.White, Painted: true));
            }
            if (picture.Ball is [var x, var y, var z])
                photographer.Add(BallPhoto.Ball(), Matrix4x4.CreateScale(BallRadius) * Matrix4x4.CreateTranslation(x, y + BallRadius, z),
                    leather);
            Canvas.Save(Path.Combine(result, "Posters/Levels", picture.Name + ".png"), photographer.Take());
        });
    }

    /// <summary>Grass with mown stripes. Its far edge is the horizon.</summary>
    private static Mesh Lawn()
    {
        const int Stripes = 12;
        const float Breadth = 2.6f, Near = 12, Far = -9;
        var (positions, colours, indices) = (new List<Vector3>(), new List<Colour>(), new List<int>());
        for (int i = 0; i < Stripes; i++)
        {
            float left = (i - Stripes / 2) * Breadth, lean = 1.4f;
            int first = positions.Count;
            positions.AddRange([new(left - lean, 0, Near), new(left + Breadth - lean, 0, Near),
                new(left + Breadth + lean, 0, Far), new(left + lean, 0, Far)]);
            colours.AddRange(Enumerable.Repeat(Colour.Hex(i % 2 == 0 ? "#35B257" : "#2BA34D"), 4));
            indices.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
        }
        return new Mesh
        {
            Positions = [.. positions], Normals = [.. positions.Select(_ => Vector3.UnitY)], Colours = [.. colours], Indices = [.. indices],
        };
    }
}
