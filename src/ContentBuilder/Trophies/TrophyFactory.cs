using System.Numerics;
using Corvane.Dravolin.ContentBuilder.Painting;
using Corvane.Engine.Graphics;
using Corvane.Engine.Graphics.Studio;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Trophies;

public enum TrophyKind { Cup, Urn, Star, Plate, Globe, Shield }

/// <summary>A trophy, as content/Trophies/trophies.json describes it: about one metre tall, on a dark foot.</summary>
/// <param name="Wide">How wide the bowl is, 1 is usual.</param>
public sealed record TrophyRecipe(string Name, TrophyKind Kind, SKColor Metal, float Wide = 1, float Tall = 1,
    bool Handles = true, SKColor? Jewel = null);

/// <summary>Makes each trophy as a mesh for the pitch and as a picture for the screens.</summary>
public static class TrophyFactory
{
    private const float Foot = 0.20f;
    private static readonly Colour Ink = Colour.Hex("1A2660");

    public static void Build(string content, string folder) =>
        Parallel.ForEach(Recipes.Read<TrophyRecipe[]>(Path.Combine(content, "Trophies/trophies.json")), trophy =>
        {
            Directory.CreateDirectory(folder);
            using (FileStream file = File.Create(Path.Combine(folder, trophy.Name + ".mesh")))
                MeshFile.Write(file, Join([.. Make(trophy, cuts: 2).Select(p => p.Mesh)]));
            Canvas.Save(Path.Combine(folder, trophy.Name + ".png"), Photograph(Make(trophy, cuts: 8), 480, 600));
        });

    private static Pixels Photograph(List<(Mesh Mesh, bool Metal)> parts, int width, int height)
    {
        var photographer = new Photographer(width, height, new Vector3(0, 1.6f, 9), new Vector3(0, 0.98f, 0), 13.4f, samples: 2);
        foreach (var (mesh, metal) in parts)
            photographer.Add(mesh, Matrix4x4.Identity, new Finish(mesh.Colours[0], Gloss: 0.5f, Metal: metal));
        return photographer.Take();
    }

    private static Mesh Join(Mesh[] parts) => new()
    {
        Positions = [.. parts.SelectMany(p => p.Positions)],
        Normals = [.. parts.SelectMany(p => p.Normals)],
        Colours = [.. parts.SelectMany(p => p.Colours)],
        Indices = [.. parts.SelectMany((p, i) =>
        {
            int first = parts.Take(i).Sum(q => q.Positions.Length);
            return p.Indices.Select(index => first + index);
        })],
    };

    private static List<(Mesh Mesh, bool Metal)> Make(TrophyRecipe t, int cuts)
    {
        var turner = new Turner { Cuts = cuts };
        turner.Lathe([(0, 0), (0.36f, 0), (0.36f, 0), (0.38f, 0.03f), (0.38f, 0.17f), (0.36f, Foot), (0.36f, Foot),
            (0, Foot)]);
        var parts = new List<(Mesh, bool)> { (turner.Take(Ink), false) };
        switch (t.Kind)
        {
            case TrophyKind.Cup: Cup(turner, t); break;
            case TrophyKind.Urn: Urn(turner, t); break;
            case TrophyKind.Star: Star(turner, t); break;
            case TrophyKind.Plate: Plate(turner, t); break;
            case TrophyKind.Globe: Globe(turner, t); break;
            case TrophyKind.Shield: Shield(turner, t); break;
        }
        parts.Add((turner.Take(Of(t.Metal)), true));
        if (t.Jewel is { } jewel)
        {
            Jewel(turner, t);
            parts.Add((turner.Take(Of(jewel)), false));
        }
        return parts;

        static Colour Of(SKColor c) => new(c.Red / 255f, c.Green / 255f, c.Blue / 255f);
    }

    private static void Stem(Turner turner, float top, float thick = 1) => turner.Lathe(
    [
        (0, Foot), (0.30f, Foot), (0.30f, Foot), (0.31f, Foot + 0.02f), (0.30f, Foot + 0.05f), (0.22f, Foot + 0.07f),
        (0.11f * thick, Foot + 0.13f), (0.08f * thick, Foot + 0.22f),
        (0.12f * thick, Foot + 0.27f), (0.13f * thick, Foot + 0.30f), (0.12f * thick, Foot + 0.33f),
        (0.07f * thick, Foot + 0.38f), (0.08f * thick, top),
    ]);

    private static void Cup(Turner turner, TrophyRecipe t)
    {
        float bottom = 0.62f, height = 1.05f * t.Tall, w = t.Wide;
        Stem(turner, bottom + 0.02f);
        (float, float)[] bowl = [(0.05f, 0), (0.20f * w, 0.05f), (0.33f * w, 0.22f), (0.40f * w, 0.45f),
            (0.44f * w, 0.66f), (0.44f * w, 0.66f), (0.47f * w, 0.68f), (0.47f * w, 0.71f), (0.445f * w, 0.73f),
            (0.445f * w, 0.73f), (0.48f * w, 0.95f), (0.53f * w, 1), (0.52f * w, 1.015f), (0.46f * w, 0.95f),
            (0.40f * w, 0.6f), (0, 0.5f)];
        turner.Lathe([.. bowl.Select(p => (p.Item1, bottom + p.Item2 * height))]);
        if (t.Handles) Handles(turner, 0.42f * w, bottom + 0.84f * height, 0.30f * w, bottom + 0.26f * height, 0.30f);
    }

    private static void Urn(Turner turner, TrophyRecipe t)
    {
        float bottom = 0.52f, height = 1.25f * t.Tall, w = t.Wide;
        Stem(turner, bottom + 0.02f, 0.8f);
        (float, float)[] body = [(0.05f, 0), (0.16f * w, 0.06f), (0.34f * w, 0.30f), (0.40f * w, 0.48f),
            (0.37f * w, 0.62f), (0.24f * w, 0.76f), (0.20f * w, 0.86f), (0.23f * w, 0.95f), (0.29f * w, 1),
            (0.28f * w, 1.015f), (0.17f * w, 0.92f), (0, 0.9f)];
        turner.Lathe([.. body.Select(p => (p.Item1, bottom + p.Item2 * height))]);
        if (t.Handles) Handles(turner, 0.20f * w, bottom + 0.93f * height, 0.37f * w, bottom + 0.42f * height, 0.36f);
    }

    private static void Handles(Turner turner, float topX, float topY, float lowX, float lowY, float reach)
    {
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            turner.Tube(t =>
            {
                float turn = t * MathF.PI;
                float x = float.Lerp(topX, lowX, t) + MathF.Sin(turn) * reach,
                    y = (topY + lowY) / 2 + MathF.Cos(turn) * (topY - lowY) / 2 * (1 + 0.18f * MathF.Sin(turn));
                return new Vector3(x * side, y, 0);
            }, t => 0.034f + 0.010f * MathF.Sin(t * MathF.PI));
    }

    private static Vector2[] StarOutline(float radius) =>
        [.. Enumerable.Range(0, 10).Select(i => MathF.SinCos(i * MathF.PI / 5)).Select((p, i) =>
            new Vector2(p.Sin, p.Cos) * (i % 2 == 0 ? radius : radius * 0.45f))];

    private static void Star(Turner turner, TrophyRecipe t)
    {
        turner.Lathe([(0, Foot), (0.31f, Foot), (0.31f, Foot), (0.31f, Foot + 0.05f), (0.31f, Foot + 0.05f),
            (0.21f, Foot + 0.05f), (0.21f, Foot + 0.05f), (0.14f, 1.0f), (0.14f, 1.0f), (0, 1.0f)], sides: 4);
        turner.Plate(StarOutline(0.52f * t.Wide), new Vector3(0, 1.36f * t.Tall, 0), 0.15f);
    }

    private static void Plate(Turner turner, TrophyRecipe t)
    {
        Stem(turner, 0.66f, 1.2f);
        // A dish on its edge: turned lying, then stood up.
        var dish = new Turner { Cuts = turner.Cuts };
        dish.Lathe([(0, -0.05f), (0.54f, -0.05f), (0.56f, -0.02f), (0.57f, 0.03f), (0.54f, 0.06f), (0.47f, 0.045f),
            (0.45f, 0.02f), (0.30f, 0.01f), (0.28f, 0.04f), (0.24f, 0.05f), (0, 0.05f)]);
        turner.Add(dish, p => new Vector3(p.X, p.Z, p.Y) * t.Wide + new Vector3(0, 1.18f, 0));
    }

    private static void Globe(Turner turner, TrophyRecipe t)
    {
        turner.Lathe([(0, Foot), (0.30f, Foot), (0.30f, Foot), (0.30f, Foot + 0.06f), (0.24f, Foot + 0.09f),
            (0, Foot + 0.10f)]);
        for (int i = 0; i < 3; i++)
        {
            float start = i * MathF.Tau / 3;
            turner.Tube(s => new Vector3(MathF.Sin(start + s * 3.6f), 0, MathF.Cos(start + s * 3.6f))
                * (0.17f - 0.30f * s * (1 - s) + 0.16f * s * s) + new Vector3(0, Foot + 0.06f + s * 0.92f * t.Tall, 0),
                s => 0.055f - 0.018f * s);
        }
        turner.Ball(new Vector3(0, 1.42f * t.Tall, 0), 0.34f * t.Wide);
        turner.Lathe([(0.36f * t.Wide, -0.03f), (0.45f * t.Wide, 0), (0.36f * t.Wide, 0.03f)],
            at: new Vector3(0, 1.42f * t.Tall, 0));
    }

    private static void Shield(Turner turner, TrophyRecipe t)
    {
        Stem(turner, 0.64f, 1.1f);
        Vector2[] outline = [new(0, 0.56f), new(0.22f, 0.50f), new(0.44f, 0.54f), new(0.46f, 0.10f), new(0.38f, -0.18f),
            new(0.20f, -0.42f), new(0, -0.56f), new(-0.20f, -0.42f), new(-0.38f, -0.18f), new(-0.46f, 0.10f),
            new(-0.44f, 0.54f), new(-0.22f, 0.50f)];
        turner.Plate([.. outline.Select(p => p * t.Wide)], new Vector3(0, 1.16f, 0), 0.16f);
    }

    /// <summary>A coloured ball in the dish, a star on the shield, a knob on the lid.</summary>
    private static void Jewel(Turner turner, TrophyRecipe t)
    {
        if (t.Kind == TrophyKind.Shield) turner.Plate(StarOutline(0.25f * t.Wide), new Vector3(0, 1.22f, 0.10f), 0.14f);
        else if (t.Kind == TrophyKind.Plate) turner.Ball(new Vector3(0, 1.18f, 0.04f), 0.17f);
        else if (t.Kind == TrophyKind.Globe) turner.Lathe([(0.352f * t.Wide, -0.045f), (0.352f * t.Wide, 0.045f)],
            at: new Vector3(0, 1.42f * t.Tall + 0.16f, 0));
        else turner.Ball(new Vector3(0, 0.62f, 0), 0.15f);
    }
}
