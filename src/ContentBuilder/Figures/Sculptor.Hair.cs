using System.Numerics;
using Corvane.Dravolin.ContentBuilder.Sculpting;
using Corvane.Engine.Animation;
using static Corvane.Dravolin.ContentBuilder.Figures.SkullShape;

namespace Corvane.Dravolin.ContentBuilder.Figures;

public sealed partial class Sculptor
{
    private static readonly Field TightCap = Cranium.Grow(0.0045f), ShortCap = Cranium.Grow(0.0085f);

    /// <summary>Haircuts by name. Bald players have none.</summary>
    public static readonly Dictionary<string, Field> Haircuts = new()
    {
        ["buzz"] = TightCap,
        ["crop"] = Sdf.Join(0.02f, ShortCap, Sdf.Ellipsoid(new(0, 0.082f, 0.010f), new(0.068f, 0.052f, 0.080f))),
        ["quiff"] = Grooves(0.0022f, p => p.X * 210,
            Sdf.Join(0.018f, TightCap, Sdf.Ellipsoid(new(0, 0.098f, 0.002f), new(0.058f, 0.036f, 0.076f)),
                Sdf.Ellipsoid(new(0, 0.112f, 0.056f), new(0.046f, 0.028f, 0.036f)))),
        ["curtains"] = Sdf.Join(0.006f, ShortCap,
            Sdf.Ellipsoid(new(0.036f, 0.080f, 0.022f), new(0.048f, 0.046f, 0.074f)),
            Sdf.Ellipsoid(new(0.060f, 0.044f, 0.044f), new(0.026f, 0.036f, 0.036f))),
        ["curls"] = Curls(),
        ["afro"] = Sdf.Ellipsoid(new(0, 0.056f, -0.014f), new(0.116f, 0.106f, 0.114f)),
        ["crest"] = Sdf.Join(0.010f, TightCap, Cranium.Grow(0.030f).Within(p => p.X - 0.022f, 0.014f)),
        ["bun"] = Sdf.Join(0.008f, Grooves(0.0016f, p => MathF.Atan2(p.X, p.Y + 0.04f) * 16, ShortCap),
            Sdf.Ellipsoid(new(0, 0.100f, -0.098f), new(0.036f, 0.034f, 0.034f))),
        ["ponytail"] = Sdf.Join(0.014f, ShortCap, Sdf.Ball(new(0, 0.052f, -0.112f), 0.020f)),
        ["locks"] = Sdf.Join(0.006f, Cranium.Grow(0.012f), Sdf.Ellipsoid(new(0, 0.088f, 0), new(0.066f, 0.050f, 0.078f))),
        ["spikes"] = Spikes(),
    };

    /// <summary>Hair that hangs freely and doesn't end at the hairline.</summary>
    private static readonly Dictionary<string, Field> Loose = new()
    {
        ["ponytail"] = Sdf.Join(0.008f, Sdf.Cone(new(0, 0.046f, -0.124f), new(0, -0.030f, -0.136f), 0.020f, 0.025f),
            Sdf.Cone(new(0, -0.030f, -0.136f), new(0, -0.092f, -0.118f), 0.025f, 0.008f)),
        ["locks"] = Locks(),
    };

    private static Field Grooves(float depth, Func<Vector3, float> phase, Field f) => p =>
        f(p) + depth * MathF.Sin(phase(p));

    private static Field Curls()
    {
        var balls = new List<Field> { Cranium.Grow(0.013f) };
        foreach (Vector3 d in Spread(74))
            balls.Add(Sdf.Ball(new Vector3(0, 0.034f, -0.012f) + d * new Vector3(0.083f, 0.092f, 0.094f), 0.0175f));
        return Sdf.Join(0.007f, [.. balls]);
    }

    private static Field Spikes()
    {
        var tufts = new List<Field> { ShortCap };
        foreach (Vector3 d in Spread(60))
            if (d.Y > 0.35f)
            {
                Vector3 root = new Vector3(0, 0.034f, -0.012f) + d * new Vector3(0.076f, 0.084f, 0.088f);
                Vector3 tip = root + Vector3.Normalize(d + new Vector3(0, 0.5f, 0.35f)) * 0.034f;
                tufts.Add(Sdf.Cone(root, tip, 0.0165f, 0.0035f));
            }
        return Sdf.Join(0.008f, [.. tufts]);
    }

    /// <summary>Strands that hang from the sides of the crown to the neck.</summary>
    private static Field Locks()
    {
        var ropes = new List<Field>();
        for (int i = 0; i < 7; i++)
        {
            float turn = 1.42f + i * 0.275f; // from above the ear to the nape
            var side = new Vector3(MathF.Sin(turn) * 0.088f, 0.030f, MathF.Cos(turn) * 0.097f - 0.008f);
            Vector3 tip = new(side.X * 1.04f, -0.064f - 0.014f * (i % 2), side.Z * 1.03f - 0.004f);
            ropes.Add(Sdf.Cone(side with { Y = 0.062f } * new Vector3(0.94f, 1, 0.94f), side, 0.0150f, 0.0145f));
            ropes.Add(Sdf.Cone(side, tip, 0.0145f, 0.0110f));
        }
        return Sdf.Join(0.004f, [.. ropes]);
    }

    /// <summary>Directions spread evenly over the left half of a sphere.</summary>
    private static IEnumerable<Vector3> Spread(int count)
    {
        for (int i = 0; i < count * 2; i++)
        {
            float y = 1 - 2 * (i + 0.5f) / (count * 2), r = MathF.Sqrt(1 - y * y), turn = i * 2.399963f;
            if (MathF.Cos(turn) * r >= -0.02f)
                yield return new Vector3(MathF.Max(0, MathF.Cos(turn) * r), y, MathF.Sin(turn) * r);
        }
    }

    /// <summary>Height of the hairline, from the nape over the ear to the temple and forehead.</summary>
    private static readonly (float Z, float Y)[] Hairline =
        [(-0.110f, -0.062f), (-0.070f, -0.050f), (-0.035f, -0.010f), (-0.010f, 0.022f), (0.010f, 0.006f),
            (0.022f, 0.006f), (0.034f, 0.046f), (0.052f, 0.068f), (0.070f, 0.074f), (0.086f, 0.068f), (0.120f, 0.062f)];

    private static float HairlineAt(float z)
    {
        int i = 1;
        while (i < Hairline.Length - 1 && z > Hairline[i].Z) i++;
        return float.Lerp(Hairline[i - 1].Y, Hairline[i].Y, Sdf.Step(Hairline[i - 1].Z, Hairline[i].Z, z));
    }

    public Piece Hair(string cut)
    {
        Field shape = Haircuts[cut];
        Field bare = p => 0.6f * (p.Y - HairlineAt(p.Z));
        Field hair = p =>
        {
            float inside = bare(p);
            // thinner towards the hairline
            return Sdf.SmoothMax(shape(p) + 0.0030f * Sdf.Step(0.014f, 0, inside), -inside, 0.005f);
        };
        if (Loose.TryGetValue(cut, out Field? loose)) hair = Sdf.Join(0.004f, hair, loose);
        bool rich = cut is "curls" or "spikes" or "locks";
        Matrix4x4 frame = HeadFrame;
        return new("hair", Stuff.Hair, OnHead(hair),
            Vector3.Transform(new(0, -0.12f, -0.165f), frame) with { X = 0 },
            Vector3.Transform(new(0.125f, 0.175f, 0.115f), frame), 0.0042f, rich ? 560 : cut == "buzz" ? 220 : 320)
        {
            Layer = 2,
            Bone = Bone.Head,
            LeastLight = 0.7f,
            Softness = rich ? 0.004f : 0.006f,
            Map = MapHair,
        };
    }

    private Vector2 MapHair(int area, Vector3 p, float side)
    {
        Vector3 q = InHead(p);
        return SkinAtlas.Hair.At(0.5f + side * q.X * 4, (0.15f - q.Y) * 3.5f);
    }

    // ---------------------------------------------------------------- beards

    private static readonly Field Fur = Sdf.Join(0.03f, Cranium, AnyJaw).Grow(0.0050f).Within(p => -0.004f - p.Z, 0.006f);
    /// <summary>Wide enough for a laugh. When it is closed, the lips are visible in it.</summary>
    private static readonly Field Mouth = Sdf.Ellipsoid(new(0, -0.0565f, 0.090f), new(0.0275f, 0.0165f, 0.060f));

    public static readonly Dictionary<string, Field> Beards = new()
    {
        // Its upper edge rises from the moustache to the ears.
        ["beard"] = Fur.Within(p => 0.7f * (p.Y + 0.0375f - 0.95f * MathF.Max(0, 0.058f - p.Z)), 0.008f).Cut(Mouth, 0.004f),
        ["goatee"] = Fur.Within(Sdf.Ellipsoid(new(0, -0.068f, 0.075f), new(0.0370f, 0.0330f, 0.060f)),
            0.008f).Cut(Mouth, 0.004f),
    };

    public Piece Beard(string cut)
    {
        Matrix4x4 frame = HeadFrame;
        return new("beard", Stuff.Hair, OnHead(Beards[cut]),
            Vector3.Transform(new(0, -0.125f, -0.02f), frame) with { X = 0 },
            Vector3.Transform(new(0.09f, 0.03f, 0.115f), frame), 0.0036f, 200)
        {
            Layer = 2,
            Bone = Bone.Head,
            LeastLight = 0.7f,
            Map = MapHair,
        };
    }
}
