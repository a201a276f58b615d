using System.Numerics;
using Corvane.Dravolin.ContentBuilder.Painting;
using Corvane.Engine.Animation;
using Corvane.Engine.Content;
using Corvane.Engine.Graphics;
using Corvane.Engine.Graphics.Studio;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Figures;

/// <summary>Pictures for people who work on the game's looks: a turntable, all heads, all kits, the levels of detail.</summary>
public static class Gallery
{
    private static SKColor C(string hex) => SKColor.Parse(hex);

    private static readonly KitRecipe[] Kits =
    [
        new(KitPattern.Stripes, C("FF3B53"), C("FFFFFF"), C("FFFFFF"), C("FF3B53")),
        new(KitPattern.Plain, C("1B4DFF"), C("FFD60A"), C("0A154C"), C("1B4DFF")),
        new(KitPattern.Sash, C("FFFFFF"), C("1B4DFF"), C("1B4DFF"), C("FFFFFF")),
        new(KitPattern.Hoop, C("FFD60A"), C("0A154C"), C("0A154C"), C("FFD60A")),
        new(KitPattern.Hoops, C("12B76A"), C("FFFFFF"), C("FFFFFF"), C("12B76A")),
        new(KitPattern.Half, C("7A3CFF"), C("FFC400"), C("14102A"), C("7A3CFF")),
        new(KitPattern.Chevron, C("FF7A1F"), C("FFFFFF"), C("14102A"), C("FF7A1F")),
        new(KitPattern.Sleeves, C("C42450"), C("8FD0FF"), C("FFFFFF"), C("C42450")),
    ];

    /// <summary>All kits that are sold or won, as they are worn, from the front and the back.</summary>
    public static void Hang(string content, string result)
    {
        const int Columns = 10;
        string[] kits = [.. KitFactory.Sold(content).Keys];
        SkinRecipe[] people = Recipes.Read<SkinRecipe[]>(Path.Combine(content, "Skins/skins.json"));
        Clip pose = ClipText.ReadFolder(new ContentFolder(content))["pose-stand"];
        foreach ((string name, float turn) in (ReadOnlySpan<(string, float)>)[("front", 0), ("back", MathF.PI)])
        {
            var sheet = new SKBitmap(Columns * 190, (kits.Length + Columns - 1) / Columns * 260);
            using var canvas = new SKCanvas(sheet);
            canvas.Clear(C("2860DD"));
            var photos = new Pixels[kits.Length];
            Parallel.For(0, kits.Length, i =>
            {
                using SKBitmap cloth = SKBitmap.Decode(Path.Combine(result, "Kits", kits[i] + ".png")).Copy(SKColorType.Rgba8888);
                var photographer = new Photographer(190, 260, new Vector3(0, 2.0f, 11.5f), new Vector3(0, 1.95f, 0), 13.5f, samples: 2);
                SkinRecipe person = people[i * 7 % people.Length];
                new PhotoModel(new ContentFolder(result)).Add(photographer, person.Parts(kits[i][0] == 'k' ? "goalkeeper" : "outfield"), pose, 0,
                    new Wardrobe(new Pixels(cloth.Width, cloth.Height, cloth.GetPixelSpan().ToArray()),
                        SkinPainter.Paint(person, 512).Pixels, Colour.White),
                    Matrix4x4.CreateRotationY(turn));
                photos[i] = photographer.Take();
            });
            for (int i = 0; i < kits.Length; i++)
            {
                string file = Path.Combine(Path.GetTempPath(), $"kit{Environment.ProcessId}.png");
                Canvas.Save(file, photos[i]);
                using SKBitmap photo = SKBitmap.Decode(file);
                File.Delete(file);
                canvas.DrawBitmap(photo, new SKPoint(i % Columns * 190, i / Columns * 260), SKSamplingOptions.Default);
            }
            Canvas.Save(Path.Combine(result, $"../gallery/wardrobe-{name}.png"), sheet);
        }
    }

    /// <summary>Camera positions for five men side by side, and for twenty heads.</summary>
    private static readonly (Vector3 Eye, Vector3 Target, float Lens)
        Row = (new(0, 2.2f, 11.5f), new(0, 1.72f, 0), 20), Heads = (new(0, 3.2f, 12f), new(0, 3.2f, 0), 14.5f), Faces = (new(0, 3.1f, 12f), new(0, 3.1f, 0), 6),
        Hands = (new(0, 1.7f, 12f), new(0, 1.7f, 0), 7.5f);

    public static void Take(string content, string result)
    {
        SkinRecipe[] people = Recipes.Read<SkinRecipe[]>(Path.Combine(content, "Skins/skins.json"));
        var model = new PhotoModel(new ContentFolder(result));
        Clip pose = ClipText.ReadFolder(new ContentFolder(content))["pose-stand"];
        Pixels[] kits = [.. Kits.Select(k => KitPainter.Paint(k).Pixels)];
        Colour[] boots = [Colour.Hex("FFD60A"), Colour.Hex("2FE0D0"), Colour.Hex("FF4D5E"), Colour.Hex("FFFFFF")];

        void Shot(string name, (Vector3 Eye, Vector3 Target, float Lens) view, int count, Action<Photographer, int> add)
        {
            var photographer = new Photographer(1600, 900, view.Eye, view.Target, view.Lens);
            for (int i = 0; i < count; i++) add(photographer, i);
            Canvas.Save(Path.Combine(result, $"../gallery/{name}.png"), OnBlue(photographer.Take()));
        }

        void Add(Photographer p, int person, string parts, int kit, Matrix4x4 at, int level = 0) => model.Add(p, people[person].Parts(parts), pose, 0,
            new Wardrobe(kits[kit], SkinPainter.Paint(people[person], 1024).Pixels, boots[(person + kit) % 4]), at, level);

        Shot("turntable", Row, 5, (p, i) => Add(p, 2, "outfield", 0, At(3.1f - i * 1.55f, i * MathF.PI / 4)));
        Shot("squad", Row, 5, (p, i) =>
            Add(p, i * 9, i == 2 ? "goalkeeper" : "outfield+armband", i + 1, At(3.1f - i * 1.55f, -0.4f + i * 0.2f)));
        for (int sheet = 0; sheet < 2; sheet++)
            Shot($"heads{sheet + 1}", Heads, 20, (p, i) => Add(p, sheet * 20 + i, "", 0,
                At(2.2f - i % 5 * 1.1f, 0.35f * (i % 3 - 1)) * Matrix4x4.CreateTranslation(0, 1.02f - i / 5 * 0.74f, 0)));
        Shot("faces", Faces, 8, (p, i) => Add(p, i * 5, "", 0,
            At(0.81f - i % 4 * 0.54f, 0.5f * (i % 3 - 1)) * Matrix4x4.CreateTranslation(0, 0.22f - i / 4 * 0.62f, 0)));
        Shot("hands", Hands, 4, (p, i) => Add(p, i * 9, "outfield", 0, At(1.5f - i, i * MathF.PI / 2 + 0.3f)));
        Shot("levels", Row, 4, (p, i) => Add(p, 10, "outfield", 2, At(2.4f - i * 1.6f, 0.4f), i));
        foreach (FigureMesh level in FigureMesh.Load(new ContentFolder(result), people[10].Parts("outfield")))
            Console.WriteLine($"{level.Triangles} triangles, {level.Vertices.Length} corners");
    }

    private static Matrix4x4 At(float x, float turn) => Matrix4x4.CreateRotationY(turn) * Matrix4x4.CreateTranslation(x, 0, 0);

    /// <summary>Puts the picture on the game's blue background.</summary>
    private static Pixels OnBlue(Pixels picture)
    {
        (float r, float g, float b) = (40, 96, 221);
        for (int i = 0; i < picture.Rgba.Length; i += 4)
        {
            float a = picture.Rgba[i + 3] / 255f;
            picture.Rgba[i] = (byte)(picture.Rgba[i] * a + r * (1 - a));
            picture.Rgba[i + 1] = (byte)(picture.Rgba[i + 1] * a + g * (1 - a));
            picture.Rgba[i + 2] = (byte)(picture.Rgba[i + 2] * a + b * (1 - a));
            picture.Rgba[i + 3] = 255;
        }
        return picture;
    }
}
