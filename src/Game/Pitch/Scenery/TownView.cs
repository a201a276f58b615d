using Corvane.Engine.Graphics;
using static Corvane.Dravolin.Pitch.PitchMeasures;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>What can be seen between separate stands: paving, street trees, and houses in the haze.</summary>
internal static class TownView
{
    private const float X = HalfLength + 75, Z = HalfWidth + 75;
    /// <summary>How far the street goes on behind the stands, on both sides of a corner.</summary>
    private const float Side = 80;

    private static readonly Colour Haze = Colour.Hex("#9CC4F2"), House = Colour.Hex("#6F97CF"), Leaves = Colour.Hex("#2C7A4A");

    /// <summary>The more people hold up lights, the darker the town is.</summary>
    private static readonly Surface Flat = new("town", "uniform vec4 _Light, _Lamps, _Haze;",
        "shade.rgb *= _Light.rgb * mix(vec3(1.0), vec3(0.26, 0.28, 0.52), min(_Lamps.x * 11.0, 1.0));", "result = shade;" + Stands.Haze);

    public static void Build(SceneObject parent, CrowdLook crowd)
    {
        var look = new Material(Flat) { TwoSided = true, HasRoughEdges = true, Values = crowd.Values };
        var random = new RandomSource(3);
        const float InnerX = HalfLength + Lawn.Apron, InnerZ = HalfWidth + Lawn.Apron;
        var paving = new MeshBuilder { Colour = Colour.Hex("#7486A6") };
        Pave(-X, InnerZ, X, Z);
        Pave(-X, -Z, X, -InnerZ - Lawn.BelowMainStand);
        Pave(-X, -Z, -InnerX, Z);
        Pave(InnerX, -Z, X, Z);
        Put(paving, null);
        foreach ((int x, int z) in (ReadOnlySpan<(int, int)>)[(-1, 1), (1, 1), (-1, -1), (1, -1)])
        {
            var street = new Street(x, z);
            for (float at = 0, wide; at < 2 * Side; at += wide)
            {
                wide = 9 + 9 * random.Value;
                Raise(street, at, wide, 24 + 18 * random.Value * random.Value, random);
            }
            for (float at = 4 * random.Value; at < 2 * Side; at += 6 + 5 * random.Value) Plant(street, at, 18 + 9 * random.Value, random);
            Put(street.Mesh, z < 0 ? Stands.NearFront : null);
        }

        void Pave(float x1, float z1, float x2, float z2) => paving.Quad(new(x1, 0, z1), new(x1, 0, z2), new(x2, 0, z2), new(x2, 0, z1));
        void Put(MeshBuilder mesh, Vector4? front) => parent.AddChild("town").Add(new MeshRenderer(mesh.Build(), look) { Front = front });
    }

    private readonly record struct Tones(Colour Shade, Colour Own, Colour Light);

    /// <summary>The street around one corner of the stadium. Everything in it is flat and faces the pitch.</summary>
    private sealed class Street(int x, int z)
    {
        public MeshBuilder Mesh { get; } = new();

        /// <param name="way">Distance along one street to the corner, and on along the other.</param>
        public Vector3 On(float way, float high, float nearer) =>
            new(x * (X - nearer - MathF.Max(0, Side - way)), high, z * (Z - nearer - MathF.Max(0, way - Side)));

        /// <summary>Lit from above, and slightly from the left.</summary>
        public void Tuft(float way, float high, float radius, float nearer, in Tones tones, RandomSource random)
        {
            const int Corners = 9;
            int middle = Corner(new(-0.12f, 0.2f), tones);
            for (int i = 0; i < Corners; i++)
            {
                (float sin, float cos) = MathF.SinCos((i + 0.4f * random.Value) * MathF.Tau / Corners);
                Corner(new Vector2(sin, cos) * (0.86f + 0.28f * random.Value), tones);
            }
            for (int i = 0; i < Corners; i++) Mesh.Triangle(middle, middle + 1 + i, middle + 1 + (i + 1) % Corners);

            int Corner(Vector2 at, in Tones tones)
            {
                float lit = Math.Clamp(0.42f + 0.5f * at.Y - 0.22f * at.X, 0, 1);
                Mesh.Colour = lit < 0.5f ? tones.Shade.Mix(tones.Own, 2 * lit) : tones.Own.Mix(tones.Light, 2 * lit - 1);
                return Mesh.Corner(On(way + at.X * radius, high + at.Y * radius, nearer), Vector3.UnitY, default);
            }
        }

        public void Piece(float from, float to, float low, float high, float nearer) =>
            Mesh.Quad(On(from, low, nearer), On(from, high, nearer), On(to, high, nearer), On(to, low, nearer));
    }

    private static void Raise(Street street, float at, float wide, float high, RandomSource random)
    {
        const float Floor = 4.2f; // height of a storey
        const float Window = 1.5f; // width
        const float Shining = 0.16f; // share of windows that reflect the sky
        Colour wall = House.Mix(Haze, 0.25f + 0.6f * random.Value);
        street.Mesh.Colour = wall;
        street.Piece(at, at + wide, 0, high, 0);
        street.Mesh.Colour = wall.Mix(Colour.White, 0.3f);
        street.Piece(at - 0.2f, at + wide + 0.2f, high, high + 0.7f, 0);
        Colour glass = wall.Mix(Colour.Hex("#3A5C9A"), 0.35f);
        int columns = (int)((wide - 1) / (2 * Window));
        float gap = (wide - columns * Window) / (columns + 1);
        for (float low = high - Floor + 0.6f; low > 10; low -= Floor) // trees hide everything lower
            for (int i = 0; i < columns; i++)
            {
                float left = at + gap + i * (Window + gap);
                street.Mesh.Colour = random.Value < Shining ? glass.Mix(Colour.White, 0.55f) : glass; // some windows reflect the sky
                street.Piece(left, left + Window, low, low + 2.2f, 0.4f);
            }
    }

    /// <summary>A trunk, and a crown of ragged tufts.</summary>
    private static void Plant(Street street, float at, float high, RandomSource random)
    {
        float nearer = 14 + 6 * random.Value, half = high * 0.2f;
        street.Mesh.Colour = Colour.Hex("#4E4146");
        street.Piece(at - 0.5f, at + 0.5f, 0, high * 0.5f, nearer);
        Colour leaves = Leaves.Mix(Colour.Hex("#6B9E3C"), 0.6f * random.Value);
        var tones = new Tones(leaves.Mix(Colour.Hex("#0F3442"), 0.55f), leaves, leaves.Mix(Colour.Hex("#DCE878"), 0.42f));
        foreach ((float aside, float up, float size) in (ReadOnlySpan<(float, float, float)>)
            [
                (0, 0.56f, 1), (-0.62f, 0.5f, 0.66f), (0.66f, 0.52f, 0.62f), (-0.38f, 0.7f, 0.6f),
                (0.4f, 0.72f, 0.54f), (0, 0.84f, 0.5f), (0.1f, 0.6f, 0.44f),
            ])
            street.Tuft(at + aside * half, high * up, half * size, nearer += 0.1f, tones, random);
    }
}
