/*
 * Collects triangles for simple solids until Take hands them out as a mesh of one colour. Ball
 * makes a profile for Lathe, and Lathe and Tube build their surfaces from Quad. Quad, Plate and
 * Add all end in Triangle, the one place that writes to the three lists. There each triangle gets
 * its own three vertices, so neighbours can differ in their normals and edges can be sharp. An
 * instance holds unfinished shapes between calls, so parallel work needs one for each thread.
 */
using System.Numerics;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.ContentBuilder.Trophies;

/// <summary>Builds shapes for metal objects: turned bodies, bent tubes, balls and plates.</summary>
public sealed class Turner
{
    /// <summary>
    /// Both lists have the same length, and the same place in each belongs to the same vertex.
    /// </summary>
    private readonly List<Vector3> positions = [], normals = [];
    private readonly List<int> indices = [];

    /// <summary>Subdivisions between two points of a profile. More make it rounder.</summary>
    public int Cuts { get; init; } = 1;

    /// <summary>Returns the finished mesh, and starts a new one.</summary>
    public Mesh Take(Colour colour)
    {
        var mesh = new Mesh
        {
            Positions = [.. positions], Normals = [.. normals], Colours = [.. positions.Select(_ => colour)], Indices = [.. indices],
        };
        // The mesh has its own copies by now, so clearing the lists doesn't touch it.
        positions.Clear();
        normals.Clear();
        indices.Clear();
        return mesh;
    }

    /// <summary>Adds the shapes of another instance, transformed.</summary>
    public void Add(Turner other, Func<Vector3, Vector3> place)
    {
        // A normal is a direction, so the shift that place adds is taken off again. This works for
        // turns, mirrors, shifts and even scaling; uneven scaling would tilt the normals wrongly.
        Vector3 zero = place(Vector3.Zero);
        for (int i = 0; i < other.indices.Count; i += 3)
        {
            Vector3 P(int k) => place(other.positions[other.indices[i + k]]);
            Vector3 N(int k) => Vector3.Normalize(place(other.normals[other.indices[i + k]]) - zero);
            Triangle(P(0), P(1), P(2), N(0), N(1), N(2));
        }
    }

    /// <summary>A body turned on a lathe, from bottom to top. Repeat a point for a sharp edge.</summary>
    /// <param name="sides">Use few for a pillar with flat sides.</param>
    public void Lathe((float Radius, float Y)[] profile, int sides = 48, Vector3 at = default)
    {
        bool flat = sides < 12;
        // Pillars with few sides keep straight edges, so their profile isn't rounded.
        if (Cuts > 1 && !flat) profile = Rounded(profile);
        for (int i = 0; i + 1 < profile.Length; i++)
        {
            var (a, b) = (profile[i], profile[i + 1]);
            // A repeated point has no surface of its own. It also stops the averaging of normals
            // below, so the edge stays sharp.
            if (a == b) continue;
            Vector2 slope = Slope(i, i + 1), before = i > 0 && profile[i - 1] != a ? Slope(i - 1, i) : slope,
                after = i + 2 < profile.Length && profile[i + 2] != b ? Slope(i + 1, i + 2) : slope;
            Ring(a, Vector2.Normalize(slope + before), b, Vector2.Normalize(slope + after));
        }

        // The outward normal of a profile step. Straight up gives (1, 0), away from the axis;
        // straight out gives (0, -1), downwards. The direction of the profile therefore decides
        // which side is outside.
        Vector2 Slope(int i, int j) => Vector2.Normalize(new Vector2(profile[j].Y - profile[i].Y,
            profile[i].Radius - profile[j].Radius));

        void Ring((float Radius, float Y) low, Vector2 lowNormal, (float Radius, float Y) high, Vector2 highNormal)
        {
            for (int s = 0; s < sides; s++)
            {
                // The half step turns a four-sided pillar so that its corners are at 45 degrees
                // and its faces look along the axes.
                float t0 = (s + 0.5f) * MathF.Tau / sides, t1 = (s + 1.5f) * MathF.Tau / sides, middle = (t0 + t1) / 2;
                Quad(Point(low, t0), Point(high, t0), Point(high, t1), Point(low, t1),
                    Normal(lowNormal, flat ? middle : t0), Normal(highNormal, flat ? middle : t0),
                    Normal(highNormal, flat ? middle : t1), Normal(lowNormal, flat ? middle : t1));
            }
        }

        Vector3 Point((float Radius, float Y) p, float turn) =>
            at + new Vector3(MathF.Sin(turn) * p.Radius, p.Y, MathF.Cos(turn) * p.Radius);
        static Vector3 Normal(Vector2 n, float turn) => new(MathF.Sin(turn) * n.X, n.Y, MathF.Cos(turn) * n.X);
    }

    /// <summary>A curve through all points that keeps sharp edges.</summary>
    private (float Radius, float Y)[] Rounded((float Radius, float Y)[] profile)
    {
        var points = new List<(float, float)> { profile[0] };
        for (int i = 0; i + 1 < profile.Length; i++)
        {
            Vector2 b = At(i), c = At(i + 1);
            if (b != c)
            {
                // At an end or a sharp edge the missing neighbour is mirrored from the other
                // point. The curve then starts in the direction c - b, and a step between two
                // sharp edges stays straight. It also keeps the distances below above zero.
                Vector2 a = i > 0 && At(i - 1) != b ? At(i - 1) : 2 * b - c, d = i + 2 < profile.Length && At(i + 2) != c ? At(i + 2) : 2 * c - b;
                // The curve's parameter grows with the square root of the distance. This avoids loops where points are close together.
                float before = MathF.Sqrt(Vector2.Distance(a, b)), way = MathF.Sqrt(Vector2.Distance(b, c));
                float after = MathF.Sqrt(Vector2.Distance(c, d));
                Vector2 leaves = way * ((b - a) / before - (c - a) / (before + way)) + c - b;
                Vector2 arrives = way * ((d - c) / after - (d - b) / (way + after)) + c - b;
                // Adds Cuts - 1 points between the given ones, which all stay. Repeated points
                // pass through unchanged, so Lathe still finds the sharp edges.
                for (int k = 1; k < Cuts; k++) Add(b, leaves, c, arrives, k / (float)Cuts);
            }
            points.Add(profile[i + 1]);
        }
        return [.. points];

        Vector2 At(int i) => new(profile[i].Radius, profile[i].Y);
        void Add(Vector2 from, Vector2 leaves, Vector2 to, Vector2 arrives, float t)
        {
            float t2 = t * t, t3 = t2 * t;
            Vector2 p = (2 * t3 - 3 * t2 + 1) * from + (t3 - 2 * t2 + t) * leaves + (3 * t2 - 2 * t3) * to + (t3 - t2) * arrives;
            // The curve can swing past the axis, and a negative radius would turn the surface
            // inside out.
            points.Add((MathF.Max(0, p.X), p.Y));
        }
    }

    public void Ball(Vector3 at, float radius, int rings = 18, int sides = 48)
    {
        var profile = new (float, float)[rings + 1];
        for (int i = 0; i <= rings; i++)
        {
            (float sin, float cos) = MathF.SinCos(((float)i / rings - 0.5f) * MathF.PI);
            // At the poles, rounding can make the cosine slightly negative, so it is held at zero.
            profile[i] = (MathF.Max(cos, 0) * radius, sin * radius);
        }
        Lathe(profile, sides, at);
    }

    /// <summary>A bent rod along a path. Its radius may vary.</summary>
    public void Tube(Func<float, Vector3> path, Func<float, float> radius, int steps = 32)
    {
        const int Sides = 14;
        for (int i = 0; i < steps; i++)
            for (int s = 0; s < Sides; s++)
            {
                (Vector3 a, Vector3 na) = Point(i, s);
                (Vector3 b, Vector3 nb) = Point(i + 1, s);
                (Vector3 c, Vector3 nc) = Point(i + 1, s + 1);
                (Vector3 d, Vector3 nd) = Point(i, s + 1);
                Quad(a, b, c, d, na, nb, nc, nd);
            }

        (Vector3, Vector3) Point(int i, int s)
        {
            float t = i / (float)steps, turn = s * MathF.Tau / Sides;
            // The direction comes from two nearby points on the path, held within 0 to 1 so that
            // path is never asked beyond its ends. They must differ, or the direction is NaN.
            Vector3 along = Vector3.Normalize(path(MathF.Min(t + 0.01f, 1)) - path(MathF.Max(t - 0.01f, 0)));
            // A path almost along Z would give a cross product near zero, so Y takes over there.
            Vector3 side = Vector3.Normalize(Vector3.Cross(along, MathF.Abs(along.Z) < 0.9f ? Vector3.UnitZ : Vector3.UnitY));
            Vector3 up = Vector3.Cross(side, along);
            Vector3 n = side * MathF.Cos(turn) + up * MathF.Sin(turn);
            return (path(t) + n * radius(t), n);
        }
    }

    /// <summary>A plate with this outline, seen from the front around its centre. It is thickest in the middle.</summary>
    public void Plate(Vector2[] outline, Vector3 at, float thickness)
    {
        // Two shallow pyramids share the outline as their rim. Thickness is the height of each, so
        // the whole plate is twice as deep. Every edge must be visible from the centre, or the
        // triangles would overlap.
        for (int face = -1; face <= 1; face += 2)
        {
            var peak = new Vector3(0, 0, thickness * face);
            for (int i = 0; i < outline.Length; i++)
            {
                Vector3 a = new(outline[i], 0), b = new(outline[(i + 1) % outline.Length], 0);
                Vector3 n = Vector3.Normalize(Vector3.Cross(a - peak, b - peak));
                if (n.Z * face < 0) n = -n;
                Triangle(at + peak, at + a, at + b, n, n, n);
            }
        }
    }

    private void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 na, Vector3 nb, Vector3 nc, Vector3 nd)
    {
        Triangle(a, b, c, na, nb, nc);
        Triangle(a, c, d, na, nc, nd);
    }

    private void Triangle(Vector3 a, Vector3 b, Vector3 c, Vector3 na, Vector3 nb, Vector3 nc)
    {
        // Clockwise as seen from outside, because the world is left-handed.
        if (Vector3.Dot(Vector3.Cross(b - a, c - a), na + nb + nc) < 0) (b, c, nb, nc) = (c, b, nc, nb);
        foreach (var (p, n) in (ReadOnlySpan<(Vector3, Vector3)>)[(a, na), (b, nb), (c, nc)])
        {
            // The index is the count before the vertex is added, so this line must come first.
            indices.Add(positions.Count);
            positions.Add(p);
            normals.Add(n);
        }
    }
}
