using System.Numerics;
using Corvane.Dravolin.ContentBuilder.Figures;
using Corvane.Dravolin.ContentBuilder.Painting;
using Corvane.Engine.Animation;
using Corvane.Engine.Content;
using Corvane.Engine.Graphics;
using Corvane.Engine.Graphics.Studio;
using SkiaSharp;
using KitRecipe = Corvane.Dravolin.ContentBuilder.Painting.KitRecipe;
using MeshBuilder = Corvane.Engine.Graphics.MeshBuilder;

namespace Corvane.Dravolin.ContentBuilder.Stadium;

/// <summary>
/// Draws the people in the stands: eight side by side, each in four moods below one another. The picture contains shares instead of colours: red for
/// skin, green for the shirt, blue for hair. So each person in a full stadium gets his own colours, and two clubs share one picture.
/// </summary>
public static class CrowdPainter
{
    private const int Width = 128, Height = 256;
    /// <summary>The visible part of a body, from the hips to the raised hands.</summary>
    private const float Low = 1.36f, High = 4.32f;

    /// <summary>Shares for cloth, skin and hair. Lighting makes them up to a fifth brighter.</summary>
    private static readonly SKColor Shirt = new(0, 232, 0), Skin = new(232, 0, 0), Hair = new(0, 0, 200);
    private static readonly SKColor White = new(205, 205, 205), Dark = new(36, 30, 60), Denim = new(56, 56, 120);

    /// <summary>Poses for waiting, clapping, cheering and singing.</summary>
    private sealed record Fan(string Head, string Cut, string Beard, KitRecipe Wears, SKColor Hair, float Turn,
        string Waits, string Claps, string Cheers, string Sings)
    {
        public bool HasScarf => Sings == "pose-scarf";
        public string Body => Turn > 0 ? "goalkeeper" : "outfield";
    }

    private static KitRecipe Top(KitPattern pattern, SKColor first, SKColor second) => new(pattern, first, second, Denim, first);

    private static readonly Fan[] People =
    [
        new("oval", "crop", "", Top(KitPattern.Plain, Shirt, White), Hair, 0, "pose-stand", "pose-clap", "pose-reach", "pose-scarf"),
        new("slim", "locks", "", Top(KitPattern.Stripes, Shirt, White), Hair, 9, "pose-wait", "pose-clap", "pose-roar", "pose-scarf"),
        new("square", "buzz", "", Top(KitPattern.Plain, Dark, Shirt), Shirt, -8, "pose-arms-crossed", "pose-sing", "pose-roar", "pose-sing"),
        new("round", "curls", "beard", Top(KitPattern.Hoop, Shirt, White), Hair, 6, "pose-stand", "pose-clap", "pose-reach", "pose-scarf"),
        new("long", "", "", Top(KitPattern.Plain, Shirt, Shirt), Hair, -6, "pose-wait", "pose-clap", "pose-cheer", "pose-sing"),
        new("slim", "afro", "", Top(KitPattern.Plain, White, Shirt), Hair, -12, "pose-stand", "pose-clap", "pose-reach", "pose-scarf"),
        new("round", "buzz", "", Top(KitPattern.Half, Shirt, White), Shirt, 10, "pose-arms-crossed", "pose-sing", "pose-cheer", "pose-scarf"),
        new("oval", "curtains", "", Top(KitPattern.Sash, Shirt, Dark), Hair, 4, "pose-wait", "pose-clap", "pose-roar", "pose-sing"),
    ];

    /// <param name="result">Must already contain the modelled bodies.</param>
    public static void Build(string content, string result)
    {
        Dictionary<string, Clip> clips = ClipText.ReadFolder(new ContentFolder(content));
        const int Moods = 4;
        var crowd = new Pixels(People.Length * Width, Moods * Height);
        Parallel.For(0, People.Length, i =>
        {
            Fan fan = People[i];
            var recipe = new SkinRecipe("", Skin, fan.Hair, SKColors.Black, fan.Head, 0, 0.8f, fan.Cut, fan.Beard);
            using Canvas cloth = KitPainter.Paint(fan.Wears, longSleeves: fan.Body == "goalkeeper"), skin = SkinPainter.Paint(recipe);
            cloth.Fill(KitAtlas.Glove, Skin);
            var wardrobe = new Wardrobe(cloth.Pixels, skin.Pixels, Colour.Black);
            string[] moods = [fan.Waits, fan.Claps, fan.Cheers, fan.Sings];
            for (int mood = 0; mood < Moods; mood++)
                Put(crowd, Photograph(new ContentFolder(result), fan, clips[moods[mood]], mood == Moods - 1, wardrobe), i * Width, mood * Height);
        });
        Canvas.Save(Path.Combine(result, "Stadium/crowd.png"), crowd);
    }

    private static Pixels Photograph(ContentFolder figures, Fan fan, Clip mood, bool isSinging, Wardrobe wardrobe)
    {
        const float Away = 40;
        var middle = new Vector3(0, (Low + High) / 2, 0);
        float lens = 2 * MathF.Atan((High - Low) / 2 / Away) * 180 / MathF.PI;
        // No light on the edges, because it would count as a share of every colour.
        var photographer = new Photographer(Width, Height, middle + new Vector3(0, 0, Away), middle, lens) { Rim = Vector3.Zero };
        var model = new PhotoModel(figures);
        // Wider than footballers, to fill their seats.
        Matrix4x4 place = Matrix4x4.CreateRotationY(fan.Turn * MathF.PI / 180) * Matrix4x4.CreateScale(1.16f, 1, 1);
        model.Add(photographer, $"{fan.Body}+{fan.Head}+{fan.Cut}+{fan.Beard}".Replace("++", "+").TrimEnd('+'), mood, 0, wardrobe,
            place);
        if (fan.HasScarf && isSinging)
            photographer.Add(Scarf(Hand(Bone.HandL), Hand(Bone.HandR)), Matrix4x4.Identity, new Finish(Colour.White, Gloss: 0, Painted: true));
        return photographer.Take();

        Vector3 Hand(Bone bone) => Vector3.Transform(model.Joint(bone), place);
    }

    /// <summary>A scarf in the club's colour and white, held up with both hands.</summary>
    private static Mesh Scarf(Vector3 left, Vector3 right)
    {
        const int Stripes = 7;
        const float Wide = 0.34f;
        var scarf = new MeshBuilder();
        if (left.X < right.X) (left, right) = (right, left);
        for (int i = 0; i < Stripes; i++)
        {
            SKColor share = i % 2 == 0 ? Shirt : White;
            scarf.Colour = new Colour(share.Red / 255f, share.Green / 255f, share.Blue / 255f);
            (Vector3 a, Vector3 b) = (At(i), At(i + 1));
            var up = new Vector3(0, Wide, 0);
            scarf.Quad(a, a + up, b + up, b);
        }
        return scarf.Build();

        // It sags slightly.
        Vector3 At(int i)
        {
            float along = (float)i / Stripes;
            return Vector3.Lerp(left, right, along * 1.16f - 0.08f) + new Vector3(0, -Wide / 2 - 0.5f * along * (1 - along), 0.2f);
        }
    }

    /// <summary>Keeps the shares multiplied by opacity, so that they fade at the edges of a body.</summary>
    private static void Put(Pixels crowd, Pixels one, int left, int top)
    {
        const int Margin = 3; // from afar, adjacent people in the texture would mix
        for (int y = Margin; y < Height; y++)
            for (int x = Margin; x < Width - Margin; x++)
            {
                int from = (y * Width + x) * 4, to = ((top + y) * crowd.Width + left + x) * 4;
                byte cover = one.Rgba[from + 3];
                for (int c = 0; c < 3; c++) crowd.Rgba[to + c] = (byte)(one.Rgba[from + c] * cover / 255);
                crowd.Rgba[to + 3] = cover;
            }
    }
}
