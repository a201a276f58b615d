using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// Builds the stands: one cross-section (how far out, how high) drawn along the sides of the pitch, and round its corners
/// in a bowl.
/// </summary>
/// <param name="seen">Takes in the people, so that they can be hidden.</param>
internal sealed class Stands(StadiumLook look, Material crowd, List<MeshRenderer> seen)
{
    /// <summary>Where the first row sits, beyond the lines.</summary>
    private const float Distance = 11, CornerRadius = 14;
    /// <summary>World units that one repetition of the crowd's picture covers, along and up the stand.</summary>
    private const float CrowdWidth = 32, CrowdHeight = 18.5f;

    private enum Part { Wall, Trim, Crowd, Roof }

    private readonly record struct Strip(Part Part, Vector2 From, Vector2 To);

    /// <summary>A place on the way round the pitch, and the way out of it.</summary>
    private readonly record struct Station(Vector3 Place, Vector3 Out, float Along);

    private static readonly float HalfX = PitchMeasures.HalfLength + Distance, HalfZ = PitchMeasures.HalfWidth + Distance;

    private readonly Material solid = new("plain") { TwoSided = true };

    private List<Strip> Section()
    {
        var strips = new List<Strip>
        {
            new(Part.Wall, new(0, 0), new(0, 2.4f)), new(Part.Trim, new(0, 2.4f), new(0.4f, 2.9f)),
            new(Part.Crowd, new(0.4f, 2.5f), new(27, 17.5f)),
        };
        var at = new Vector2(27, 17.5f);
        if (look.Tiers > 1)
        {
            strips.Add(new(Part.Wall, at, new(27, 20)));
            strips.Add(new(Part.Trim, new(25.5f, 20), new(25.5f, 22.2f)));
            strips.Add(new(Part.Crowd, new(25.5f, 21.7f), new(50, 40)));
            at = new(50, 40);
        }
        strips.Add(new(Part.Wall, at, at + new Vector2(0, 7)));
        if (look.Roof)
        {
            Vector2 edge = new(at.X - (look.Tiers > 1 ? 19 : 15), at.Y + 8.5f);
            strips.Add(new(Part.Roof, at + new Vector2(0, 7), edge));
            strips.Add(new(Part.Trim, edge, edge + new Vector2(0, 1.6f)));
        }
        return strips;
    }

    public void Build(SceneObject parent)
    {
        List<Strip> section = Section();
        if (look.Bowl)
        {
            // Cut into eight pieces, so that what lies outside the picture is left out.
            List<Station> round = Round();
            int step = (round.Count - 1) / 8;
            for (int i = 0; i < 8; i++) Draw(parent, section, round.GetRange(i * step, (i == 7 ? round.Count - 1 - i * step : step) + 1));
            return;
        }
        float x = HalfX - 14, z = HalfZ - 8;
        Draw(parent, section, Side(new(-x, 0, HalfZ), new(x, 0, HalfZ), Vector3.UnitZ));
        Draw(parent, section, Side(new(x, 0, -HalfZ), new(-x, 0, -HalfZ), -Vector3.UnitZ));
        Draw(parent, section, Side(new(HalfX, 0, z), new(HalfX, 0, -z), Vector3.UnitX));
        Draw(parent, section, Side(new(-HalfX, 0, -z), new(-HalfX, 0, z), -Vector3.UnitX));
    }

    private static List<Station> Side(Vector3 from, Vector3 to, Vector3 out_)
    {
        float length = Vector3.Distance(from, to);
        return [new(from, out_, 0), new((from + to) / 2, out_, length / 2), new(to, out_, length)];
    }

    /// <summary>Clockwise seen from above, beginning on the far side.</summary>
    private static List<Station> Round()
    {
        const int Arc = 8;
        var round = new List<Station>();
        float along = 0;
        (int X, int Z)[] corners = [(1, 1), (1, -1), (-1, -1), (-1, 1)];
        Add(new(0, 0, HalfZ), Vector3.UnitZ);
        for (int c = 0; c < 4; c++)
        {
            (int sx, int sz) = corners[c];
            var middle = new Vector3(sx * (HalfX - CornerRadius), 0, sz * (HalfZ - CornerRadius));
            for (int i = 0; i <= Arc; i++)
            {
                (float sin, float cos) = MathF.SinCos((c + (float)i / Arc) * MathF.PI / 2);
                var way = new Vector3(sin, 0, cos);
                Add(middle + way * CornerRadius, way);
            }
            Vector3 next = c switch { 0 => Vector3.UnitX, 1 => -Vector3.UnitZ, 2 => -Vector3.UnitX, _ => Vector3.UnitZ };
            Add(next * (MathF.Abs(next.X) > 0 ? HalfX : HalfZ), next);
        }
        return round;

        void Add(Vector3 place, Vector3 way)
        {
            // Measured in the middle of the stand, where corners are wider than at the pitch.
            if (round.Count > 0) along += Vector3.Distance(place + way * 14, round[^1].Place + round[^1].Out * 14);
            round.Add(new Station(place, way, along));
        }
    }

    private void Draw(SceneObject parent, List<Strip> section, List<Station> way)
    {
        MeshBuilder people = new(), walls = new();
        for (int i = 0; i + 1 < way.Count; i++)
            foreach (Strip s in section)
            {
                Vector3 a = At(way[i], s.From), b = At(way[i], s.To), c = At(way[i + 1], s.To), d = At(way[i + 1], s.From);
                if (s.Part == Part.Crowd)
                {
                    Seats(people, way[i], way[i + 1], s);
                    continue;
                }
                walls.Colour = s.Part switch { Part.Trim => look.Trim, Part.Roof => look.RoofColour, _ => look.Walls };
                walls.Quad(a, b, c, d);
            }
        if (!look.Bowl)
            foreach ((Station end, bool first) in (ReadOnlySpan<(Station, bool)>)[(way[0], true), (way[^1], false)]) Close(walls, section, end);
        parent.AddChild("stand").Add(new MeshRenderer(walls.Build(), solid));
        seen.Add(parent.AddChild("crowd").Add(new MeshRenderer(people.Build(), crowd)));
    }

    /// <summary>In several steps upwards: round a corner each is wider than the one below, and the picture must not lean.</summary>
    private static void Seats(MeshBuilder people, Station left, Station right, Strip s)
    {
        const int Steps = 4;
        float height = Vector2.Distance(s.From, s.To) / CrowdHeight, from = left.Along / CrowdWidth, to = right.Along / CrowdWidth;
        for (int k = 0; k < Steps; k++)
        {
            float low = (float)k / Steps, high = (k + 1f) / Steps;
            Vector2 p = Vector2.Lerp(s.From, s.To, low), q = Vector2.Lerp(s.From, s.To, high);
            people.Quad(At(left, p), At(left, q), At(right, q), At(right, p),
                new(from, height * (1 - low)), new(from, height * (1 - high)), new(to, height * (1 - high)), new(to, height * (1 - low)));
        }
    }

    /// <summary>The flank of a separate stand.</summary>
    private void Close(MeshBuilder walls, List<Strip> section, Station end)
    {
        walls.Colour = look.Walls.Mix(Colour.Black, 0.25f);
        foreach (Strip s in section)
            if (s.Part == Part.Crowd)
                walls.Quad(At(end, s.From with { Y = 0 }), At(end, s.From), At(end, s.To), At(end, s.To with { Y = 0 }));
    }

    private static Vector3 At(Station s, Vector2 p) => s.Place + s.Out * p.X + new Vector3(0, p.Y, 0);
}
