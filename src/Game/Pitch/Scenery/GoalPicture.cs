using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// The visible frame and net of a goal. The object's forward (+z) points from the goal into the pitch. The net gives way where the ball hits it, and
/// swings back.
/// </summary>
public sealed class GoalPicture : Component
{
    private const float Half = PitchMeasures.GoalHalfWidth, High = PitchMeasures.GoalHeight, Deep = PitchMeasures.GoalDepth;
    private const float Post = PitchMeasures.PostRadius, MeshSize = 0.46f;
    /// <summary>Exaggerates how far the net gives way, so that a goal can be seen from the main stand.</summary>
    private const float Bulge = 1.8f;

    // Half the thickness of a cord, in meshes of the net.
    private const float Thick = 0.042f; // from the stand, where real cords could not be seen
    private const float Fine = 0.017f; // close up, where thick cords would hide people

    /// <summary>
    /// Draws the net: two sets of slanted cords that form diamonds. Where they are finer than a pixel, as on the back of a goal seen from the side,
    /// they become a veil. PERF: without a graphics card, a texture would take longer.
    /// </summary>
    /// <param name="thick">Half the thickness of a cord, in GLSL.</param>
    public static string Cords(string thick) => $"""
        vec2 across = vec2(uv.x + uv.y, uv.x - uv.y), soft = max(fwidth(across), {thick});
        vec2 cords = clamp(({thick} - abs(fract(across) - 0.5)) / soft + 0.5, 0.0, 1.0) * clamp(0.15 / soft, 0.8, 1.0);
        result = vec4(shade.rgb, max(cords.x, cords.y) * shade.a);
        """;

    private static readonly Surface Woven = new("net", "uniform vec4 _BallPosition, _MoveNet, _Thick;", """
        vec3 away = place - _BallPosition.xyz;
        place += _MoveNet.xyz * exp(-dot(away, away) * 0.035) * vertexColour.r;
        shade = colour;
        """, Cords("_Thick.x"));

    private readonly Material net = new(Woven) { Blend = Blend.Alpha, TwoSided = true, Colour = Colour.White.Fade(0.78f) };

    private MeshRenderer[] parts = [];
    private readonly Mesh swinging = Weave(isMoving: true), still = Weave(isMoving: false);
    private MeshRenderer? sheets;

    /// <summary>Tells how far the net is pushed out.</summary>
    public ZadnaSiet? Net { get; init; }

    protected override void Awake()
    {
        var bar = new MeshBuilder { Colour = Colour.White };
        bar.Bar(new(-Half - Post * 2, High + Post, 0), new(Half + Post * 2, High + Post, 0), Post);
        // PERF: separate meshes, because edges are smoothed in the area of each mesh, and the empty goal mouth has none.
        var paint = new Material("plain") { TwoSided = true }; // where the bars meet, one sees into them
        parts = [Put(bar, paint), Put(Side(-Half - Post), paint), Put(Side(Half + Post), paint), sheets = Object.Add(new MeshRenderer(still, net))];

        Object.Add(new InTheShade(paint, net));

        MeshRenderer Put(MeshBuilder mesh, Material material) => Object.Add(new MeshRenderer(mesh.Build(), material));

        static MeshBuilder Side(float x)
        {
            var side = new MeshBuilder { Colour = Colour.White };
            side.Bar(new(x, 0, 0), new(x, High + Post * 2, 0), Post);
            side.Colour = new Colour(0.62f, 0.68f, 0.8f);
            side.Bar(new(x, High, 0), new(x, High, -Deep), 0.07f, 5);
            side.Bar(new(x, High, -Deep), new(x, 0, -Deep), 0.07f, 5);
            side.Bar(new(x, 0.05f, 0), new(x, 0.05f, -Deep), 0.07f, 5);
            return side;
        }
    }

    /// <summary>
    /// While it moves, the mesh is fine enough to bulge. The red of a vertex tells how freely it moves, since the net is tied to the frame.
    /// </summary>
    private static Mesh Weave(bool isMoving)
    {
        var mesh = new MeshBuilder();
        Sheet(new(-Half, High, 0), new(Half * 2, 0, 0), new(0, 0, -Deep), 8, 2, 0.3f);
        Sheet(new(-Half, High, -Deep), new(Half * 2, 0, 0), new(0, -High, 0), 14, 6, 1);
        Sheet(new(-Half, High, 0), new(0, 0, -Deep), new(0, -High, 0), 3, 3, 0.25f);
        Sheet(new(Half, High, 0), new(0, 0, -Deep), new(0, -High, 0), 3, 3, 0.25f);
        return mesh.Build();

        void Sheet(Vector3 corner, Vector3 across, Vector3 down, int columns, int rows, float free)
        {
            if (!isMoving) (columns, rows) = (1, 1); // PERF: without a graphics card, a still net in whole sheets costs a third less
            mesh.Colour = new Colour(free, 0, 0);
            Vector2 repeats = new Vector2(across.Length(), down.Length()) / MeshSize;
            for (int r = 0; r < rows; r++)
                for (int c = 0; c < columns; c++)
                {
                    Vector2 a = Share(c, r), b = Share(c, r + 1), d = Share(c + 1, r + 1), e = Share(c + 1, r);
                    mesh.Quad(At(a), At(b), At(d), At(e), a * repeats, b * repeats, d * repeats, e * repeats);
                }

            Vector2 Share(int column, int row) => new((float)column / columns, (float)row / rows);
            Vector3 At(Vector2 share) => corner + across * share.X + down * share.Y;
        }
    }

    protected override void LateUpdate()
    {
        net.Values["_Thick"] = new Vector4(World.Stage.Light.IsCloseUp ? Fine : Thick);
        // A camera behind the goal should see the pitch, not the net.
        bool fromBehind = World.Stage.Camera?.Object is { } eye && Object.ToLocal(eye.Position).Z < -PitchMeasures.GoalDepth;
        Show(Net.Alive() is { MoveNet: true } behind ? behind.BallPosition : default, !fromBehind);
    }

    /// <summary>Where and how far the net is pushed out in the picture.</summary>
    public Vector3 Pushed { get; private set; }

    public void Show(Vector3 pushed, bool visible = true)
    {
        foreach (MeshRenderer part in parts) part.Visible = visible;
        Pushed = pushed;
        if (sheets != null) sheets.Mesh = pushed.X == 0 ? still : swinging;
        if (Net.Alive() is not { } behind) return;
        net.Values["_BallPosition"] = new Vector4(behind.Object.Position + pushed with { X = 0 }, 0);
        net.Values["_MoveNet"] = new Vector4(pushed.X * Bulge, 0, 0, 0);
    }
}
