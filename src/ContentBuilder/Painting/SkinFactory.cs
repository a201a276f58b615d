namespace Corvane.Dravolin.ContentBuilder.Painting;

/// <summary>Paints every skin of content/Skins/skins.json into Skins/{name}.png.</summary>
public static class SkinFactory
{
    public static void Build(string content, string folder) =>
        Parallel.ForEach(Recipes.Read<SkinRecipe[]>(Path.Combine(content, "Skins/skins.json")), skin =>
        {
            using Canvas canvas = SkinPainter.Paint(skin);
            canvas.Save(Path.Combine(folder, skin.Name + ".png"));
        });
}
