using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using static Corvane.Dravolin.Pitch.PitchMeasures;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>What one sees between separate stands: paving, the trees of the street, and houses in the haze.</summary>
internal static class TownView
{
    private const float X = HalfLength + 75, Z = HalfWidth + 75;
    /// <summary>So far it goes on behind the stands, on both sides of a corner.</summary>
    private const float Side = 80;

    private static readonly Colour Haze = Colour.Hex("#9CC4F2"), House = Colour.Hex("#6F97CF"), Leaves = Colour.Hex("#2C7A4A");

    private static readonly Surface Flat = new("town", "uniform vec4 _Light;", "shade.rgb *= _Light.rgb;", "result = shade;");

    public static void Build(SceneObject parent, CrowdLook crowd)
    {
        var look = new Material(Flat) { TwoSided = true, IsBackground = true, Values = crowd.Values };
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
                Raise(street, at, wide, 24 + 26 * random.Value * random.Value, random);
            }
            for (float at = 4 * random.Value; at < 2 * Side; at += 6 + 5 * random.Value) Plant(street, at, 18 + 9 * random.Value, random);
            Put(street.Mesh, z < 0 ? Stands.NearFront : null);
        }

        void Pave(float x1, float z1, float x2, float z2) => paving.Quad(new(x1, 0, z1), new(x1, 0, z2), new(x2, 0, z2), new(x2, 0, z1));
        void Put(MeshBuilder mesh, Vector4? front) => parent.AddChild("town").Add(new MeshRenderer(mesh.Build(), look) { Front = front });
    }

    /// <summary>Round one corner of the ground. All of it is flat and turned to the pitch.</summary>
    private sealed class Street(int x, int z)
    {
        public MeshBuilder Mesh { get; } = new();

        /// <param name="way">Along the one street to the corner, and on along the other.</param>
        public Vector3 On(float way, float high, float nearer) =>
            new(x * (X - nearer - MathF.Max(0, Side - way)), high, z * (Z - nearer - MathF.Max(0, way - Side)));

        public void Piece(float from, float to, float low, float high, float nearer) =>
            Mesh.Quad(On(from, low, nearer), On(from, high, nearer), On(to, high, nearer), On(to, low, nearer));
    }

    private static void Raise(Street street, float at, float wide, float high, RandomSource random)
    {
        const float Floor = 4.2f, Window = 1.5f;
        Colour wall = House.Mix(Haze, 0.25f + 0.6f * random.Value);
        street.Mesh.Colour = wall;
        street.Piece(at, at + wide, 0, high, 0);
        street.Mesh.Colour = wall.Mix(Colour.White, 0.3f);
        street.Piece(at - 0.2f, at + wide + 0.2f, high, high + 0.7f, 0);
        street.Mesh.Colour = wall.Mix(Colour.Hex("#3A5C9A"), 0.35f);
        int columns = (int)((wide - 1) / (2 * Window));
        float gap = (wide - columns * Window) / (columns + 1);
        for (float low = high - Floor + 0.6f; low > 10; low -= Floor) // what is lower lies behind trees
            for (int i = 0; i < columns; i++)
            {
                float left = at + gap + i * (Window + gap);
                street.Piece(left, left + Window, low, low + 2.2f, 0.4f);
            }
    }

    /// <summary>A trunk, and a crown of round tufts, lighter towards the sun.</summary>
    private static void Plant(Street street, float at, float high, RandomSource random)
    {
        float nearer = 14 + 6 * random.Value, half = high * 0.2f;
        street.Mesh.Colour = Colour.Hex("#5A4A4A");
        street.Piece(at - 0.5f, at + 0.5f, 0, high * 0.5f, nearer);
        Colour leaves = Leaves.Mix(Colour.Hex("#5FA544"), 0.5f * random.Value);
        Tuft(0, 0.58f, 1, 0.22f);
        Tuft(-0.55f, 0.5f, 0.72f, 0.1f);
        Tuft(0.6f, 0.52f, 0.7f, 0.16f);
        Tuft(-0.15f, 0.78f, 0.72f, -0.06f);
        Tuft(-0.3f, 0.84f, 0.4f, -0.2f);

        void Tuft(float aside, float up, float size, float dark)
        {
            const int Corners = 9;
            street.Mesh.Colour = dark > 0 ? leaves.Mix(Colour.Hex("#123A44"), dark * 2) : leaves.Mix(Colour.Hex("#C8E070"), -dark);
            float radius = half * size;
            nearer += 0.1f;
            for (int i = 1; i + 1 < Corners; i += 2) street.Mesh.Quad(Rim(0), Rim(i), Rim(i + 1), Rim(Math.Min(i + 2, Corners)));

            Vector3 Rim(int i)
            {
                (float sin, float cos) = MathF.SinCos(i * MathF.Tau / Corners);
                return street.On(at + aside * half + sin * radius, high * up + cos * radius, nearer);
            }
        }
    }
}
