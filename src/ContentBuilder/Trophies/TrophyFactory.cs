/*
 * Turns a list of recipes into one mesh file and one picture per trophy. Build calls Make twice
 * for each recipe, joins the coarse parts into a single mesh and hands the fine ones to
 * Photograph. Make sends one Turner through the base, the body for the recipe's kind, the ornament
 * and the jewel. Taking a mesh empties the Turner, so the order of these calls decides which
 * shapes share a colour. Several heights and radii appear again in HeightOf and Jewel, and have to
 * change together with the bodies.
 */
using System.Numerics;
using Corvane.Dravolin.ContentBuilder.Painting;
using Corvane.Engine.Graphics;
using Corvane.Engine.Graphics.Studio;
using SkiaSharp;

namespace Corvane.Dravolin.ContentBuilder.Trophies;

/// <summary>
/// A new kind needs a case in Make. Without one the trophy has no body, and with no ornament
/// either, the metal part is empty and Photograph fails at Colours[0]. HeightOf and Jewel would use
/// their default cases.
/// </summary>
public enum TrophyKind { Cup, Urn, Star, Plate, Globe, Shield, Wings, Football, Tower, Spiral }

/// <summary>The decoration on top.</summary>
public enum TrophyTop { None, Ball, Star, Crown }

/// <summary>A trophy from content/Trophies/trophies.json: about one metre tall, on a dark base.</summary>
/// <param name="Wide">Width of the bowl; 1 is normal.</param>
/// <param name="Ears">Size of the handles; 1 is normal, 0 means none.</param>
public sealed record TrophyRecipe(string Name, TrophyKind Kind, SKColor Metal, float Wide = 1, float Tall = 1,
    float Ears = 1, SKColor? Jewel = null, TrophyTop Top = TrophyTop.None);

/// <summary>Models each trophy, as a mesh for the pitch and as a picture for the menus.</summary>
public static class TrophyFactory
{
    /// <summary>
    /// Height of the base's upper face. Stems and pillars start here, so they stand on the base
    /// without a gap.
    /// </summary>
    private const float Foot = 0.20f;
    private static readonly Colour Ink = Colour.Hex("1A2660");

    /// <summary>
    /// Trophies are built in parallel, each with its own Turner. Both file names come from the
    /// recipe's name, so two recipes with the same name would write to the same files.
    /// </summary>
    public static void Build(string content, string folder) =>
        Parallel.ForEach(Recipes.Read<TrophyRecipe[]>(Path.Combine(content, "Trophies/trophies.json")), trophy =>
        {
            Directory.CreateDirectory(folder);
            using (FileStream file = File.Create(Path.Combine(folder, trophy.Name + ".mesh")))
                MeshFile.Write(file, Join([.. Make(trophy, cuts: 2).Select(p => p.Mesh)]));
            // The picture keeps the parts separate, because metal and other parts need different
            // finishes. Its smoother model costs nothing in the mesh file.
            Canvas.Save(Path.Combine(folder, trophy.Name + ".png"), Photograph(Make(trophy, cuts: 8), 480, 600));
        });

    private static Pixels Photograph(List<(Mesh Mesh, bool Metal)> parts, int width, int height)
    {
        var photographer = new Photographer(width, height, new Vector3(0, 1.6f, 9), new Vector3(0, 0.98f, 0), 13.4f, samples: 2);
        // The first vertex's colour stands for the whole part. This holds because Take gives all
        // vertices of a mesh one colour.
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
            // Indices count from the start of their own part, so they move up by the number of
            // vertices before it. After a part with 300 vertices, index 0 becomes 300.
            int first = parts.Take(i).Sum(q => q.Positions.Length);
            return p.Indices.Select(index => first + index);
        })],
    };

    private static List<(Mesh Mesh, bool Metal)> Make(TrophyRecipe t, int cuts)
    {
        var turner = new Turner { Cuts = cuts };
        turner.Lathe([(0, 0), (0.36f, 0), (0.36f, 0), (0.38f, 0.03f), (0.38f, 0.17f), (0.36f, Foot), (0.36f, Foot),
            (0, Foot)]);
        // The base is taken before the body is added, or it would get the metal's colour.
        var parts = new List<(Mesh, bool)> { (turner.Take(Ink), false) };
        switch (t.Kind)
        {
            case TrophyKind.Cup: Cup(turner, t); break;
            case TrophyKind.Urn: Urn(turner, t); break;
            case TrophyKind.Star: Star(turner, t); break;
            case TrophyKind.Plate: Plate(turner, t); break;
            case TrophyKind.Globe: Globe(turner, t); break;
            case TrophyKind.Shield: Shield(turner, t); break;
            case TrophyKind.Wings: Wings(turner, t); break;
            case TrophyKind.Football: Football(turner, t); break;
            case TrophyKind.Tower: Tower(turner, t); break;
            case TrophyKind.Spiral: Spiral(turner, t); break;
        }
        Top(turner, t);
        // Body and ornament leave the Turner together as one metal part. The jewel has to wait
        // until after this.
        parts.Add((turner.Take(Of(t.Metal)), true));
        if (t.Jewel is { } jewel)
        {
            Jewel(turner, t);
            parts.Add((turner.Take(Of(jewel)), false));
        }
        return parts;

        static Colour Of(SKColor c) => new(c.Red / 255f, c.Green / 255f, c.Blue / 255f);
    }

    /// <summary>
    /// The profile ends with a radius above zero, so the upper end is open and the body has to
    /// cover it. Cup, for example, starts its bowl at 0.62 and asks for a stem up to 0.64.
    /// </summary>
    private static void Stem(Turner turner, float top, float thick = 1) => turner.Lathe(
    [
        (0, Foot), (0.30f, Foot), (0.30f, Foot), (0.31f, Foot + 0.02f), (0.30f, Foot + 0.05f), (0.22f, Foot + 0.07f),
        (0.11f * thick, Foot + 0.13f), (0.08f * thick, Foot + 0.22f),
        (0.12f * thick, Foot + 0.27f), (0.13f * thick, Foot + 0.30f), (0.12f * thick, Foot + 0.33f),
        (0.07f * thick, Foot + 0.38f), (0.08f * thick, top),
    ]);

    private static void Cup(Turner turner, TrophyRecipe t)
    {
        // The profile's heights are fractions of the bowl's height, so Tall stretches the bowl and
        // leaves the stem alone. After the lip at 1.015 the points run down again and form the
        // inside, which ends on the axis at 0.5.
        float bottom = 0.62f, height = 1.05f * t.Tall, w = t.Wide;
        Stem(turner, bottom + 0.02f);
        (float, float)[] bowl = [(0.05f, 0), (0.20f * w, 0.05f), (0.33f * w, 0.22f), (0.40f * w, 0.45f),
            (0.44f * w, 0.66f), (0.44f * w, 0.66f), (0.47f * w, 0.68f), (0.47f * w, 0.71f), (0.445f * w, 0.73f),
            (0.445f * w, 0.73f), (0.48f * w, 0.95f), (0.53f * w, 1), (0.52f * w, 1.015f), (0.46f * w, 0.95f),
            (0.40f * w, 0.6f), (0, 0.5f)];
        turner.Lathe([.. bowl.Select(p => (p.Item1, bottom + p.Item2 * height))]);
        // Both ends lie a little within the outer wall, so the open ends of the tubes don't show
        // from outside. At 0.26 of the height the wall is about 0.34 wide and the handle ends at
        // 0.30.
        if (t.Ears > 0) Handles(turner, 0.42f * w, bottom + 0.84f * height, 0.30f * w, bottom + 0.26f * height, 0.30f * t.Ears);
    }

    private static void Urn(Turner turner, TrophyRecipe t)
    {
        float bottom = 0.52f, height = 1.25f * t.Tall, w = t.Wide;
        Stem(turner, bottom + 0.02f, 0.8f);
        (float, float)[] body = [(0.05f, 0), (0.16f * w, 0.06f), (0.34f * w, 0.30f), (0.40f * w, 0.48f),
            (0.37f * w, 0.62f), (0.24f * w, 0.76f), (0.20f * w, 0.86f), (0.23f * w, 0.95f), (0.29f * w, 1),
            (0.28f * w, 1.015f), (0.17f * w, 0.92f), (0, 0.9f)];
        turner.Lathe([.. body.Select(p => (p.Item1, bottom + p.Item2 * height))]);
        if (t.Ears > 0) Handles(turner, 0.20f * w, bottom + 0.93f * height, 0.37f * w, bottom + 0.42f * height, 0.36f * t.Ears);
    }

    /// <summary>
    /// Each handle is half a turn from the upper point to the lower one, pushed outwards by a sine.
    /// The sine is zero at both ends, so neither reach nor the 0.18 bulge moves them. With the
    /// cup's normal sizes, x goes from 0.42 through 0.66 to 0.30.
    /// </summary>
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

    /// <summary>
    /// Ten points, 36 degrees apart, start with a tip straight up. Even ones are tips and odd ones
    /// valleys, so the lowest point in the middle is a valley.
    /// </summary>
    private static Vector2[] StarOutline(float radius) =>
        [.. Enumerable.Range(0, 10).Select(i => MathF.SinCos(i * MathF.PI / 5)).Select((p, i) =>
            new Vector2(p.Sin, p.Cos) * (i % 2 == 0 ? radius : radius * 0.45f))];

    private static void Star(Turner turner, TrophyRecipe t)
    {
        // Four sides make a square pillar with flat faces. At normal size the star's lower valley
        // is at 1.36 - 0.52 * 0.45 = 1.126, just below the pillar's end at 1.14, so the two meet.
        turner.Lathe([(0, Foot), (0.31f, Foot), (0.31f, Foot), (0.31f, Foot + 0.05f), (0.31f, Foot + 0.05f),
            (0.21f, Foot + 0.05f), (0.21f, Foot + 0.05f), (0.13f, 1.14f), (0.13f, 1.14f), (0, 1.14f)], sides: 4);
        turner.Plate(StarOutline(0.52f * t.Wide), new Vector3(0, 1.36f * t.Tall, 0), 0.15f);
    }

    private static void Plate(Turner turner, TrophyRecipe t)
    {
        Stem(turner, 0.66f, 1.2f);
        // A dish on its edge: modelled lying down, then turned upright.
        var dish = new Turner { Cuts = turner.Cuts };
        dish.Lathe([(0, -0.05f), (0.54f, -0.05f), (0.56f, -0.02f), (0.57f, 0.03f), (0.54f, 0.06f), (0.47f, 0.045f),
            (0.45f, 0.02f), (0.30f, 0.01f), (0.28f, 0.04f), (0.24f, 0.05f), (0, 0.05f)]);
        // Swapping Y and Z makes the dish's upper side face along +Z. The swap also mirrors the
        // shape, which Turner corrects when it orders each triangle's corners by the normals.
        turner.Add(dish, p => new Vector3(p.X, p.Z, p.Y) * t.Wide + new Vector3(0, 1.18f, 0));
    }

    private static void Globe(Turner turner, TrophyRecipe t)
    {
        turner.Lathe([(0, Foot), (0.30f, Foot), (0.30f, Foot), (0.30f, Foot + 0.06f), (0.24f, Foot + 0.09f),
            (0, Foot + 0.10f)]);
        for (int i = 0; i < 3; i++)
        {
            // Three strands start a third of a turn apart. Their distance from the axis goes from
            // 0.17 through 0.135 halfway to 0.33 at the top, which gives them a waist.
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
        turner.Plate([.. outline.Select(p => p * t.Wide)], new Vector3(0, MiddleOfShield(t), 0), 0.16f);
    }

    /// <summary>For running: a ball with wings.</summary>
    private static void Wings(Turner turner, TrophyRecipe t)
    {
        Stem(turner, 0.98f);
        turner.Ball(new Vector3(0, 1.18f, 0), 0.25f);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            for (int i = 0; i < 4; i++) // feathers, the longest on top
            {
                // The lowest feather reaches 0.38 and the top one 0.63 at normal width. All start
                // at 0.16 from the axis, inside the ball of radius 0.25, and taper almost to a
                // point because a tube has no end caps.
                float rise = 0.10f + i * 0.10f, reach = 0.62f * (0.62f + 0.13f * i) * t.Wide;
                turner.Tube(s => new Vector3(side * (0.16f + s * reach), 1.05f + i * 0.07f + rise * s * s * 1.5f, 0),
                    s => 0.07f * (1 - s * s * 0.92f));
            }
    }

    /// <summary>
    /// Twelve directions, the corners of an icosahedron: four sign pairs in three axis orders. They
    /// are spread evenly, so the patches are too.
    /// </summary>
    private static readonly Vector3[] Corners =
        [.. from a in (float[])[-1, 1] from b in (float[])[-1.618f, 1.618f]
            from p in (Vector3[])[new(0, a, b), new(a, b, 0), new(b, 0, a)] select Vector3.Normalize(p)];

    /// <summary>Its patches have the jewel's colour.</summary>
    private static void Football(Turner turner, TrophyRecipe t)
    {
        Stem(turner, 0.80f, 1.3f);
        turner.Ball(new Vector3(0, 1.20f, 0), 0.44f * t.Wide, rings: 24);
    }

    /// <summary>For defending: a tower that nobody can enter.</summary>
    private static void Tower(Turner turner, TrophyRecipe t)
    {
        turner.Lathe([(0, Foot), (0.34f, Foot), (0.34f, Foot), (0.34f, Foot + 0.07f), (0.34f, Foot + 0.07f), (0.28f, Foot + 0.12f),
            (0.22f, 0.75f), (0.22f, 1.18f), (0.34f, 1.32f), (0.34f, 1.32f), (0.34f, 1.48f), (0.34f, 1.48f), (0.26f, 1.48f), (0.26f, 1.48f),
            (0.26f, 1.36f), (0.26f, 1.36f), (0, 1.36f)]);
        for (int i = 0; i < 8; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 8);
            // These blocks start at 1.46, a little inside the wall that ends at 1.48, so no gap
            // shows. Their distance of 0.30 is the middle of the wall between 0.26 and 0.34.
            turner.Lathe([(0, 1.46f), (0.07f, 1.46f), (0.07f, 1.46f), (0.07f, 1.64f), (0.07f, 1.64f), (0, 1.64f)],
                sides: 4, at: new Vector3(sin * 0.30f, 0, cos * 0.30f));
        }
    }

    /// <summary>For dribbling: a spiral.</summary>
    private static void Spiral(Turner turner, TrophyRecipe t)
    {
        Stem(turner, 0.62f, 1.4f);
        for (int i = 0; i < 3; i++)
        {
            float start = i * MathF.Tau / 3;
            turner.Tube(Winding, s => 0.075f - 0.045f * s, steps: 60);

            Vector3 Winding(float s)
            {
                // The sine makes a cage, narrow below, 0.36 wide in the middle and narrow above.
                // The limit of 0.97 stops the strands about 0.03 from the axis, so they meet at
                // the tip without reaching it.
                float turn = start + s * 7, away = 0.36f * t.Wide * MathF.Sin(MathF.PI * MathF.Min(0.97f, 0.12f + s * 0.86f));
                return new Vector3(MathF.Sin(turn) * away, 0.58f + s * 1.22f, MathF.Cos(turn) * away);
            }
        }
    }

    /// <summary>Its lower tip stands on the stem.</summary>
    private static float MiddleOfShield(TrophyRecipe t) => 0.61f + 0.56f * t.Wide;

    /// <summary>
    /// Where the ornament or lid goes. The numbers for cup, urn and shield repeat those of their
    /// bodies. The cup's 0.98 is less than its height of 1.05, so the lid sits down in the opening.
    /// </summary>
    private static float HeightOf(TrophyRecipe t) => t.Kind switch
    {
        TrophyKind.Cup => 0.62f + 0.98f * t.Tall,
        TrophyKind.Urn => 0.52f + 1.25f * t.Tall,
        TrophyKind.Shield => MiddleOfShield(t) + 0.52f * t.Wide,
        _ => 1.6f,
    };

    private static void Top(Turner turner, TrophyRecipe t)
    {
        float y = HeightOf(t);
        // The pattern covers both kinds, so without an ornament neither gets a lid and the bowl
        // stays open.
        if (t.Top != TrophyTop.None && t.Kind is TrophyKind.Cup or TrophyKind.Urn) // on a lid
        {
            float rim = (t.Kind == TrophyKind.Cup ? 0.50f : 0.29f) * t.Wide;
            turner.Lathe([(rim, y - 0.03f), (rim * 0.94f, y + 0.01f), (rim * 0.6f, y + 0.07f),
                (0.08f, y + 0.10f), (0.05f, y + 0.14f), (0, y + 0.14f)]);
            // The lid's knob ends 0.14 above the old y. Raising y by less than that sinks the
            // ornament into the knob: the ball's lowest point is at 0.06.
            y += 0.06f;
        }
        switch (t.Top)
        {
            case TrophyTop.Ball: turner.Ball(new Vector3(0, y + 0.10f, 0), 0.10f); break;
            case TrophyTop.Star: turner.Plate(StarOutline(0.17f), new Vector3(0, y + 0.14f, 0), 0.07f); break;
            case TrophyTop.Crown:
                for (int i = 0; i < 7; i++)
                {
                    (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 7);
                    turner.Tube(s => new Vector3(sin * (0.11f + 0.10f * s), y + 0.02f + 0.22f * s, cos * (0.11f + 0.10f * s)),
                        s => 0.036f - 0.02f * s);
                    turner.Ball(new Vector3(sin * 0.215f, y + 0.25f, cos * 0.215f), 0.034f, rings: 8, sides: 12);
                }
                break;
        }
    }

    /// <summary>A coloured ball in the dish, a star on the shield, patches on the ball, enamel around the bowl.</summary>
    private static void Jewel(Turner turner, TrophyRecipe t)
    {
        // Jewels on bodies that grow with Wide use w. The bands for Wings and Tower have fixed
        // radii, as the bodies under them do.
        float w = t.Wide;
        switch (t.Kind)
        {
            case TrophyKind.Shield: turner.Plate(StarOutline(0.25f * w), new Vector3(0, MiddleOfShield(t) + 0.06f, 0.10f), 0.14f); break;
            case TrophyKind.Plate: turner.Ball(new Vector3(0, 1.18f, 0), 0.20f); break;
            case TrophyKind.Globe: turner.Lathe([(0.352f * w, -0.045f), (0.352f * w, 0.045f)], at: new Vector3(0, 1.42f * t.Tall + 0.16f, 0)); break;
            case TrophyKind.Football:
                // The centre and the ball's 0.44 come from Football. Each patch is a smaller ball
                // that reaches 0.33 + 0.15 = 0.48, so a shallow cap stands out by 0.04 at normal
                // width.
                foreach (Vector3 corner in Corners) turner.Ball(new Vector3(0, 1.20f, 0) + corner * 0.33f * w, 0.15f * w, rings: 10, sides: 20);
                break;
            case TrophyKind.Wings: turner.Lathe([(0.252f, -0.06f), (0.262f, 0), (0.252f, 0.06f)], at: new Vector3(0, 1.18f, 0)); break;
            case TrophyKind.Tower: turner.Lathe([(0.232f, 0.86f), (0.232f, 1.08f)]); break;
            case TrophyKind.Spiral: turner.Ball(new Vector3(0, 1.20f, 0), 0.17f); break;
            case TrophyKind.Cup:
                Band(0.62f, 1.05f * t.Tall, [(0.35f, 0.28f), (0.40f, 0.45f), (0.42f, 0.56f)]);
                break;
            case TrophyKind.Urn:
                Band(0.52f, 1.25f * t.Tall, [(0.365f, 0.36f), (0.40f, 0.48f), (0.385f, 0.57f)]);
                break;
            default: turner.Ball(new Vector3(0, 0.62f, 0), 0.15f); break;
        }

        // Bottom, height and belly must follow the body's own profile. The 0.014 is added after
        // scaling, so the band stands out equally at any width: radius 0.40 becomes 0.414 at
        // normal width and 0.814 at double.
        void Band(float bottom, float height, (float Radius, float At)[] belly) =>
            turner.Lathe([.. belly.Select(p => (p.Radius * w + 0.014f, bottom + p.At * height))]);
    }
}
