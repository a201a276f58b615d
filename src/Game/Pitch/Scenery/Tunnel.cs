using Corvane.Engine.Graphics;
using static Corvane.Dravolin.Pitch.PitchMeasures;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>Where the teams come out, on the far side: a lit corridor with a painted back wall, and both crests beside its mouth.</summary>
internal static class Tunnel
{
    public const float Half = 7, High = 6.6f;
    /// <summary>Distance from the middle of the pitch to its mouth.</summary>
    public const float Mouth = HalfWidth + 8.2f;

    /// <summary>Distance from the middle of the pitch to its painted back wall.</summary>
    public const float Back = Mouth + 2.6f;

    private const float Opening = 5.1f, Lintel = 4.7f, End = Mouth + 3.4f, Front = Mouth - 0.9f;
    private const float Board = 0.25f; // share of the texture that shows the board above the mouth
    private const float Inside = 0.004f; // margin between the two parts of the texture

    public static void Build(SceneObject parent, StadiumLook look, CrowdLook crowd, ScoreScreen screens)
    {
        var walls = new MeshBuilder { Colour = look.Walls.Mix(Colour.White, 0.12f) };
        var roof = new MeshBuilder { Colour = look.Walls.Mix(Colour.White, 0.06f) };
        roof.Box(new(-Half, Lintel, Front + 0.05f), new(Half, High - 0.05f, End));
        var lamps = new MeshBuilder { Colour = look.Trim.Mix(Colour.White, 0.35f) };
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            float inner = side * Opening, outer = side * (Half - 0.2f);
            walls.Box(new(MathF.Min(inner, outer), 0, Mouth), new(MathF.Max(inner, outer), Lintel, End));
            // A strip of light around the mouth.
            lamps.Box(new(inner - 0.09f, 0, Mouth - 0.06f), new(inner + 0.09f, Lintel, Mouth + 0.1f));
        }
        Add(walls, new Material("plain") { TwoSided = true, HasRoughEdges = true });
        Add(roof, new Material("plain") { HasRoughEdges = true });
        Add(lamps, new Material("unlit") { HasRoughEdges = true });

        var painted = new MeshBuilder { Colour = look.Walls };
        painted.Quad(new(-Opening, 0, Back), new(-Opening, Lintel, Back), new(Opening, Lintel, Back), new(Opening, 0, Back),
            new(0, 1), new(0, Board + Inside), new(1, Board + Inside), new(1, 1));
        painted.Quad(new(-Half, Lintel, Front), new(-Half, High, Front), new(Half, High, Front), new(Half, Lintel, Front),
            new(0, Board - Inside), new(0, 0), new(1, 0), new(1, Board - Inside));
        Add(painted, Stands.Painted(crowd, "tunnel"));
        // Below the texts at the top of the screen, and above the boards.
        screens.PutCrests(parent, new(0, (PitchMeasures.BoardHeight + Lintel) / 2, Mouth - 0.1f), (Opening + Half - 0.2f) / 2, 1.5f);

        void Add(MeshBuilder part, Material material) => parent.AddChild("tunnel").Add(new MeshRenderer(part.Build(), material));
    }
}
