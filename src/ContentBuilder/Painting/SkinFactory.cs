using Corvane.Dravolin.ContentBuilder.Figures;

namespace Corvane.Dravolin.ContentBuilder.Painting;

/// <summary>Paints every skin of content/Skins/skins.json into Skins/{name}.png.</summary>
public static class SkinFactory
{
    public static void Build(string content, string folder) =>
        Parallel.ForEach(Recipes.Read<SkinRecipe[]>(Path.Combine(content, "Skins/skins.json")), skin =>
        {
            Check(skin);
            using Canvas canvas = SkinPainter.Paint(skin);
            canvas.Save(Path.Combine(folder, skin.Name + ".png"));
        });

    private static void Check(SkinRecipe skin)
    {
        Known("head", skin.Head, FaceShape.All.Select(f => f.Name));
        if (skin.Cut.Length > 0) Known("haircut", skin.Cut, Sculptor.Haircuts.Keys);
        if (skin.Beard.Length > 0) Known("beard", skin.Beard, Sculptor.Beards.Keys);

        void Known(string what, string name, IEnumerable<string> names)
        {
            if (names.Contains(name)) return;
            string all = string.Join(", ", names);
            throw new InvalidDataException($"Skins/skins.json: {skin.Name}: no {what} is called '{name}'; there are {all}");
        }
    }
}
