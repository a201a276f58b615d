using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using static Corvane.Dravolin.Pitch.PitchMeasures;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>What one sees between separate stands: roofs in the haze, and the trees of the street before them.</summary>
internal static class TownView
{
    private const float X = HalfLength + 57, Z = HalfWidth + 57;
    /// <summary>So far it goes on behind the stands, on both sides of a corner.</summary>
    private const float Side = 72;

    private static readonly Surface Flat = new("town", "uniform vec4 _Light;", "shade.rgb *= _Light.rgb;", "result = shade;");

    public static void Build(SceneObject parent, CrowdLook crowd)
    {
        var town = new MeshBuilder();
        var random = new RandomSource(3);
        foreach ((int x, int z) in (ReadOnlySpan<(int, int)>)[(-1, 1), (1, 1), (-1, -1), (1, -1)])
        {
            for (float at = 0, wide; at < 2 * Side; at += wide)
            {
                wide = 5 + 7 * random.Value;
                town.Colour = Colour.Hex("#5E8FDC").Mix(Colour.Hex("#8FB6EE"), random.Value);
                Piece(at, at + wide, 15 + 20 * random.Value * random.Value, 0);
            }
            Trees("#23694A", 12, 0.23f, 2);
            Trees("#2F8452", 8, 0.31f, 4);

            void Trees(string colour, float high, float each, float nearer)
            {
                const float Step = 1.2f;
                town.Colour = Colour.Hex(colour);
                for (float at = 0; at < 2 * Side; at += Step)
                    Piece(at, at + Step, high * (0.55f + 0.3f * MathF.Abs(MathF.Sin(at * each)) + 0.15f * MathF.Abs(MathF.Sin(at * each * 2.7f))), nearer);
            }

            void Piece(float from, float to, float high, float nearer)
            {
                Vector3 a = On(from, nearer), b = On(to, nearer), up = new(0, high, 0);
                town.Quad(a, a + up, b + up, b);
            }

            // Along the one street to the corner, and on along the other.
            Vector3 On(float way, float nearer) =>
                new(x * (X - nearer - MathF.Max(0, Side - way)), -0.1f, z * (Z - nearer - MathF.Max(0, way - Side)));
        }
        parent.AddChild("town").Add(new MeshRenderer(town.Build(), new Material(Flat) { TwoSided = true, IsBackground = true, Values = crowd.Values }));
    }
}
