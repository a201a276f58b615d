using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>Models bodies as thick lines between their joints, to find overlaps between bodies and with the ball.</summary>
internal static class Flesh
{
    private readonly record struct Limb(string Name, Bone From, Bone To, float Thick);

    private static readonly Limb[] Limbs =
    [
        new("trunk", Bone.Pelvis, Bone.Neck, 0.14f), new("head", Bone.Neck, Bone.Head, 0.12f),
        new("shoulders", Bone.UpperArmL, Bone.UpperArmR, 0.07f),
        new("arm", Bone.UpperArmL, Bone.ForearmL, 0.045f), new("arm", Bone.UpperArmR, Bone.ForearmR, 0.045f),
        new("forearm", Bone.ForearmL, Bone.HandL, 0.04f), new("forearm", Bone.ForearmR, Bone.HandR, 0.04f),
        new("thigh", Bone.ThighL, Bone.ShinL, 0.075f), new("thigh", Bone.ThighR, Bone.ShinR, 0.075f),
        new("shin", Bone.ShinL, Bone.FootL, 0.05f), new("shin", Bone.ShinR, Bone.FootR, 0.05f),
    ];

    private const int Head = 1, Arms = 3, Legs = 7;

    /// <summary>Metres above the joint that it turns on.</summary>
    private const float HeadMiddle = 0.11f;

    /// <summary>The two limbs of two players that overlap most, and by how many centimetres.</summary>
    public static (float Depth, string What) Between(Animator one, Animator other)
    {
        (float depth, string what) = (0, "");
        (Vector3, Vector3)[] a = Lines(one), b = Lines(other);
        for (int i = 0; i < a.Length; i++)
            for (int k = 0; k < b.Length; k++)
            {
                float here = Limbs[i].Thick + Limbs[k].Thick - Distance(a[i], b[k]) / one.Body.Unit;
                if (here * 100 > depth) (depth, what) = (here * 100, $"{Limbs[i].Name} in {Limbs[k].Name}");
            }
        return (depth, what);
    }

    /// <summary>How many metres deep a player stands or hangs in a goalpost.</summary>
    public static float InPost(Animator man)
    {
        Vector3 at = man.Object.Position;
        const float aside = PitchMeasures.GoalHalfWidth + PitchMeasures.PostRadius;
        var foot = new Vector3(MathF.CopySign(PitchMeasures.HalfLength, at.X), 0, MathF.CopySign(aside, at.Z));
        (Vector3, Vector3) post = (foot, foot with { Y = PitchMeasures.GoalHeight });
        (Vector3, Vector3)[] lines = Lines(man);
        return Enumerable.Range(0, lines.Length).Max(i => Limbs[i].Thick + (PitchMeasures.PostRadius - Distance(post, lines[i])) / man.Body.Unit);
    }

    /// <summary>Metres between the spines of two players.</summary>
    public static float BetweenTrunks(Animator one, Animator other) => Distance(Trunk(one), Trunk(other)) / one.Body.Unit;

    /// <summary>
    /// How near a ball that flies from one point to another comes to a goalkeeper's hands and forearms, to his trunk and to anything else of him, in
    /// metres between the ball's centre and the bones.
    /// </summary>
    public static (float Hands, float Trunk, float Others) ToBall(Animator man, Vector3 from, Vector3 to)
    {
        (Vector3, Vector3)[] lines = Lines(man);
        var gaps = (Hands: float.MaxValue, Trunk: Distance(Trunk(man), (from, to)), Others: float.MaxValue);
        for (int i = 1; i < lines.Length; i++)
        {
            float gap = Distance(lines[i], (from, to));
            if (Limbs[i].Name == "forearm") gaps.Hands = MathF.Min(gaps.Hands, gap);
            else gaps.Others = MathF.Min(gaps.Others, gap);
        }
        foreach ((Bone hand, Bone fingers) in Plays.AsSpan(Plays.Length - 2))
        {
            (Vector3, Vector3) line = (man.Object.ToWorld(man.Body.Joint(hand)), man.Object.ToWorld(man.Body.Joint(fingers)));
            gaps.Hands = MathF.Min(gaps.Hands, Distance(line, (from, to)));
        }
        float unit = man.Body.Unit;
        return (gaps.Hands / unit, gaps.Trunk / unit, gaps.Others / unit);
    }

    private static (Vector3, Vector3) Trunk(Animator man) =>
        (man.Object.ToWorld(man.Body.Joint(Bone.Pelvis)), man.Object.ToWorld(man.Body.Joint(Bone.Neck)));

    private static readonly (Bone From, Bone To, string Name)[] ArmBones =
    [
        (Bone.UpperArmL, Bone.ForearmL, "arm"), (Bone.UpperArmR, Bone.ForearmR, "arm"), (Bone.ForearmL, Bone.HandL, "forearm"),
        (Bone.ForearmR, Bone.HandR, "forearm"), (Bone.HandL, Bone.FingersL, "hand"), (Bone.HandR, Bone.FingersR, "hand"),
    ];

    /// <summary>
    /// How deep a player's arm or hand is inside somebody else's head or neck, or the middle of it inside his trunk, in centimetres. A hand may lie on a
    /// trunk.
    /// </summary>
    public static (float Depth, string What) ArmIn(Animator man, Animator other)
    {
        const float arm = 0.03f, skull = 0.125f + arm, throat = 0.062f + arm, wide = 0.19f, deep = 0.118f, shoulders = 0.8f, fingertips = 1.8f; // metres, and shares of a length
        const int steps = 8;
        float unit = other.Body.Unit;
        Vector3 hips = Joint(Bone.Pelvis), neck = Joint(Bone.Neck), nape = Joint(Bone.Head);
        Vector3 up = Vector3.Normalize(neck - hips), left = Joint(Bone.UpperArmL) - Joint(Bone.UpperArmR);
        left = Vector3.Normalize(left - up * Vector3.Dot(left, up));
        Vector3 ahead = Vector3.Cross(up, left), head = nape + Vector3.Normalize(nape - neck) * HeadMiddle * unit;
        float tall = Vector3.Distance(hips, neck);
        (float depth, string what) = (0, "");
        foreach ((Bone from, Bone to, string limb) in ArmBones)
            for (int i = 0; i <= steps; i++)
            {
                float along = (float)i / steps * (limb == "hand" ? fingertips : 1);
                Vector3 p = Vector3.Lerp(man.Object.ToWorld(man.Body.Joint(from)), man.Object.ToWorld(man.Body.Joint(to)), along), off = p - hips;
                Note(skull - Vector3.Distance(p, head) / unit, limb, "head");
                Note(throat - Distance((p, p), (neck, nape)) / unit, limb, "neck");
                float height = Vector3.Dot(off, up) / tall;
                var across = new Vector2(Vector3.Dot(off, left) / wide, Vector3.Dot(off, ahead) / deep);
                if (height is > 0 and < shoulders) Note((1 - across.Length() / unit) * deep, limb, "trunk");
            }
        return (depth, what);

        Vector3 Joint(Bone bone) => other.Object.ToWorld(other.Body.Joint(bone));

        void Note(float here, string limb, string part)
        {
            if (here * 100 > depth) (depth, what) = (here * 100, $"{limb} in {part}");
        }
    }

    /// <summary>Whether an arm or a hand of his lies between the camera and a point.</summary>
    public static bool HidesWithArm(Animator man, Vector3 eye, Vector3 point)
    {
        const float thick = 0.045f; // metres
        foreach ((Bone from, Bone to, _) in ArmBones)
            if (Distance((eye, point), (man.Object.ToWorld(man.Body.Joint(from)), man.Object.ToWorld(man.Body.Joint(to)))) < thick * man.Body.Unit) return true;
        return false;
    }

    /// <summary>How far a player's own arms are inside his head, in centimetres.</summary>
    public static float ArmsInHead(Animator man)
    {
        (Vector3, Vector3)[] lines = Lines(man);
        float depth = 0;
        for (int i = Arms; i < Legs; i++)
            depth = MathF.Max(depth, Limbs[Head].Thick + Limbs[i].Thick
                - Distance((lines[Head].Item2, lines[Head].Item2), lines[i]) / man.Body.Unit);
        return depth * 100;
    }

    /// <summary>The limb that overlaps most with the ball, and by how many centimetres.</summary>
    public static (float Depth, string What) InBall(Animator man, Vector3 ball, float radius)
    {
        (float depth, string what) = (0, "");
        (Vector3, Vector3)[] lines = Lines(man);
        for (int i = 0; i < Limbs.Length; i++)
            if ((Limbs[i].Thick + (radius - Distance((ball, ball), lines[i])) / man.Body.Unit) * 100 is var here && here > depth)
                (depth, what) = (here, Limbs[i].Name);
        return (depth, what);
    }

    /// <summary>The same for a ball that flies from one point to another.</summary>
    public static (float Depth, string What) InBall(Animator man, Vector3 from, Vector3 to, float radius)
    {
        const float fine = 0.2f; // units
        int steps = 1 + (int)(Vector3.Distance(from, to) / fine);
        return Enumerable.Range(1, steps).Select(i => InBall(man, Vector3.Lerp(from, to, (float)i / steps), radius)).MaxBy(d => d.Depth);
    }

    /// <summary>The limb between the camera and a point, if any.</summary>
    /// <param name="nearer">Offset between where the player stands and where he is drawn.</param>
    /// <param name="wide">A limb also counts if it is this close to the line of sight.</param>
    public static string? Between(Animator man, Vector3 nearer, Vector3 eye, Vector3 point, float wide = 0)
    {
        (Vector3, Vector3)[] lines = Lines(man);
        for (int i = 0; i < lines.Length; i++)
            if (Distance((eye, point), (lines[i].Item1 + nearer, lines[i].Item2 + nearer)) < Limbs[i].Thick * man.Body.Unit + wide)
                return Limbs[i].Name;
        return null;
    }

    private static readonly Bone[] Outline =
    [
        Bone.Head, Bone.Neck, Bone.Pelvis, Bone.UpperArmL, Bone.UpperArmR, Bone.ForearmL, Bone.ForearmR,
        Bone.ShinL, Bone.ShinR, Bone.FootL, Bone.FootR,
    ];

    /// <summary>Share of a player that is hidden by another one in front of him.</summary>
    public static float Hidden(Animator man, Animator before, Vector3 eye)
    {
        const float clothes = 1.6f; // added thickness of a limb
        (Vector3, Vector3)[] lines = Lines(before);
        int hidden = 0;
        foreach (Bone bone in Outline)
        {
            (Vector3, Vector3) sight = (eye, man.Object.ToWorld(man.Body.Joint(bone)));
            for (int i = 0; i < lines.Length; i++)
                if (Distance(sight, lines[i]) < Limbs[i].Thick * clothes * before.Body.Unit)
                {
                    hidden++;
                    break;
                }
        }
        return (float)hidden / Outline.Length;
    }

    /// <summary>Units by which a body covers the ball in the picture, or the ball a body. Negative if there is room between them.</summary>
    public static (float Deep, string Limb) Covers(Animator man, Vector3 eye, Vector3 ball, float radius)
    {
        const float behind = 12; // units
        Vector3 line = ball - eye, end = eye + line * (1 + behind / line.Length());
        (float deep, string limb) = (float.MinValue, "");
        (Vector3, Vector3)[] lines = Lines(man);
        for (int i = 0; i < lines.Length; i++) Look(lines[i], Limbs[i].Thick, Limbs[i].Name);
        foreach ((Bone from, Bone to) in Plays.AsSpan(Plays.Length - 2))
            Look((man.Object.ToWorld(man.Body.Joint(from)), man.Object.ToWorld(man.Body.Joint(to))), 0.05f, "hand");
        return (deep, limb);

        void Look((Vector3, Vector3) bones, float thick, string name)
        {
            float here = thick * man.Body.Unit + radius - Distance((eye, end), bones);
            if (here > deep) (deep, limb) = (here, name);
        }
    }

    private static readonly (Bone From, Bone To)[] Plays =
    [
        (Bone.FootL, Bone.ToeL), (Bone.FootR, Bone.ToeR), (Bone.ShinL, Bone.FootL), (Bone.ShinR, Bone.FootR), (Bone.ThighL, Bone.ShinL),
        (Bone.ThighR, Bone.ShinR), (Bone.Pelvis, Bone.Neck), (Bone.Neck, Bone.Head), (Bone.HandL, Bone.FingersL), (Bone.HandR, Bone.FingersR),
    ];

    /// <summary>Vector to the ball's centre from the nearest bone that may play it, in metres.</summary>
    public static Vector3 ToBall(Animator man, Vector3 ball, bool withHands)
    {
        var nearest = new Vector3(1e6f); // farther than any pitch
        foreach ((Bone from, Bone to) in Plays.AsSpan(0, Plays.Length - (withHands ? 0 : 2)))
        {
            Vector3 start = man.Object.ToWorld(man.Body.Joint(from)), along = man.Object.ToWorld(man.Body.Joint(to)) - start;
            Vector3 way = ball - start - along * Mathx.Clamp01(Vector3.Dot(ball - start, along) / along.LengthSquared());
            if (way.LengthSquared() < nearest.LengthSquared()) nearest = way;
        }
        return nearest / man.Body.Unit;
    }

    private static (Vector3, Vector3)[] Lines(Animator man)
    {
        var lines = new (Vector3, Vector3)[Limbs.Length];
        for (int i = 0; i < lines.Length; i++)
            lines[i] = (man.Object.ToWorld(man.Body.Joint(Limbs[i].From)), man.Object.ToWorld(man.Body.Joint(Limbs[i].To)));
        lines[Head].Item2 += Vector3.Normalize(lines[Head].Item2 - lines[0].Item1) * HeadMiddle * man.Body.Unit;
        return lines;
    }

    /// <summary>Distance between two line segments.</summary>
    private static float Distance((Vector3 From, Vector3 To) a, (Vector3 From, Vector3 To) b)
    {
        Vector3 d = a.To - a.From, e = b.To - b.From, r = a.From - b.From;
        float dd = d.LengthSquared(), ee = e.LengthSquared(), de = Vector3.Dot(d, e), dr = Vector3.Dot(d, r), er = Vector3.Dot(e, r);
        float area = dd * ee - de * de, s = area > 1e-6f ? Math.Clamp((de * er - dr * ee) / area, 0, 1) : 0;
        float t = ee > 1e-6f ? Math.Clamp((de * s + er) / ee, 0, 1) : 0;
        s = dd > 1e-6f ? Math.Clamp((de * t - dr) / dd, 0, 1) : 0;
        return (r + d * s - e * t).Length();
    }
}
