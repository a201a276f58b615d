using Corvane.Dravolin.ContentBuilder.Painting;
using Corvane.Dravolin.Pitch.Looks;
using Corvane.Engine.Animation;
using Corvane.Engine.Content;
using Corvane.Engine.Graphics;
using Corvane.Engine.Graphics.Studio;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Figures;

/// <summary>Draws a player in every kit that is sold or won, for the shop's cards: Kits/{kit}-worn.png.</summary>
public static class FittingRoom
{
    private const int Width = 460, Height = 520;

    public static void Build(string content, string result)
    {
        var folder = new ContentFolder(result);
        Clip pose = ClipText.ReadFolder(new ContentFolder(content))["pose-stand"];
        SkinRecipe[] people = Recipes.Read<SkinRecipe[]>(Path.Combine(content, "Skins/skins.json"));
        Parallel.ForEach(KitFactory.Sold(content).Keys.Index(), new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, kit =>
        {
            (int number, string name) = kit;
            SkinRecipe person = people[Person.ModelOf(name, people.Length)];
            string parts = person.Parts(name.StartsWith(KitFactory.Keeper) ? "goalkeeper" : "outfield");
            var photo = new FigurePhoto(parts, new Texture(name), new Texture(person.Name),
                Colour.White, null, Width, Height, PhotoFrame.Shirt, Turn: number % 2 * 16 - 8);
            var wardrobe = new Wardrobe(Read($"Kits/{name}.png"), Read($"Skins/{person.Name}.png"), Colour.White);
            Canvas.Save(Path.Combine(result, "Kits", name + "-worn.png"), new PhotoModel(folder).Take(photo, pose, wardrobe, samples: 2));
        });

        Pixels Read(string file)
        {
            using SKBitmap picture = SKBitmap.Decode(Path.Combine(result, file)).Copy(SKColorType.Rgba8888);
            return new Pixels(picture.Width, picture.Height, picture.GetPixelSpan().ToArray());
        }
    }
}
