using System.Numerics;
using Corvane.Engine.Animation;
using Corvane.Engine.Graphics;
using Raylib_cs;
using SkiaSharp;
using Material = Corvane.Engine.Graphics.Material;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>Where a processor paints, the ground is made in its own memory and laid into the window before all else.</summary>
internal sealed partial class SceneRenderer
{
    private readonly GroundPainter? groundPainter = !Display.HasGraphicsCard && GroundPainter.IsPossible ? new GroundPainter() : null;
    /// <summary>The floor that it paints in this frame.</summary>
    private FloorRenderer? ground;
    /// <summary>The same, if the shadows of bodies are painted with it.</summary>
    private FloorRenderer? BareGround => ground is { IsCovered: false } ? ground : null;
    /// <summary>How it looked when the painter learnt it.</summary>
    private (FloorRenderer Floor, Surface? Surface, Colour Colour) learnt;
    private readonly Dictionary<string, Vector4> learntValues = [];
    private Texture? learntGrain, learntPlate;
    private Vector2 groundCorner;
    /// <summary>PERF: so many stay in the processor's own memory until they are handed over.</summary>
    private const int RowsAtOnce = 32;
    private uint[] groundPixels = [];
    private RenderTexture2D groundPicture;

    /// <summary>Before anything else is gathered or painted.</summary>
    private void ChooseGround()
    {
        ground = null;
        if (groundPainter == null || MathF.Abs(right.Y) > 1e-4f) return;
        IReadOnlyList<Renderer> all = world.Stage.Renderers;
        for (int i = 0; i < all.Count && ground == null; i++) ground = all[i] as FloorRenderer;
        if (ground != null && !IsLearnt(ground)) Learn(groundPainter, ground);
    }

    private bool IsLearnt(FloorRenderer floor)
    {
        Material look = floor.Material;
        if (learnt != (floor, look.Surface, look.Colour)) return false;
        foreach ((string name, Vector4 value) in look.Values)
            if (!learntValues.TryGetValue(name, out Vector4 known) || known != value) return false;
        return true;
    }

    private byte[] GrainOf(Texture texture)
    {
        // Larger than it is: from nearby its points would be seen.
        using SKBitmap small = TextureStore.Paint(world.Content, texture);
        using SKBitmap grain = small.Resize(TextureStore.Plain(GroundPainter.GrainSize, GroundPainter.GrainSize),
            new SKSamplingOptions(SKCubicResampler.Mitchell));
        ReadOnlySpan<byte> colours = grain.GetPixelSpan();
        var red = new byte[colours.Length / 4];
        for (int i = 0; i < red.Length; i++) red[i] = colours[i * 4];
        return red;
    }

    /// <summary>Looks at the floor from above, painted as a graphics card would: all light and colours come from its own surface.</summary>
    private void Learn(GroundPainter painter, FloorRenderer floor)
    {
        Material look = floor.Material;
        learnt = (floor, look.Surface, look.Colour);
        learntValues.Clear();
        foreach ((string name, Vector4 value) in look.Values) learntValues[name] = value;
        if (learntGrain != look.Texture) painter.Learn(GrainOf(learntGrain = look.Texture!));

        Spread(painter, floor);
        RenderTexture2D map = FlatPicture.Load(GroundPainter.MapSize, GroundPainter.MapSize);
        float toMap = 2 / (GroundPainter.Farthest * floor.Patch);
        Vector2 move = -groundCorner * floor.Patch * toMap - Vector2.One;
        var seenBy = Matrix4x4.Transpose(new Matrix4x4(toMap, 0, 0, 0, 0, 0, 0, 0, 0, toMap, 0, 0, move.X, move.Y, 0, 1));
        painter.Learn(LookAt(Textures.Black, steep: 1), LookAt(Textures.White, steep: 1));
        Vector3[] gleams = painter.Gleams;
        Array.Clear(gleams);
        bool isSeenDifferently = look.Surface?.Vertex.Contains("eye") == true; // flat or steeply
        for (int i = gleams.Length - 1; i >= 0 && isSeenDifferently; i--)
            gleams[i] = Vector3.Max(default, Mean(LookAt(Textures.Grey, steep: i / (gleams.Length - 1f))) - gleams[^1]);
        gleams[^1] = default;
        // From so high up lines are broad enough for the map.
        if (floor.Lines is { } lines)
            painter.Learn(Pieces(lines.Mesh, floor, LookDown(lines.Material, new Vector3(0, 450, 0), Textures.White, Load(lines.Mesh).Draw)));
        Raylib.UnloadRenderTexture(map);

        // From far away, in an angle with this sine.
        uint[] LookAt(uint grain, float steep) =>
            LookDown(look, new Vector3(MathF.Sqrt(1 - steep * steep), steep, 0) * 1e5f, grain, () => quads.Draw(0, quads.Count));

        // The whole map.
        uint[] LookDown(Material material, Vector3 from, uint grain, Action draw)
        {
            var pixels = new uint[GroundPainter.MapSize * GroundPainter.MapSize];
            Raylib.BeginTextureMode(map);
            Raylib.ClearBackground(new Color(0, 0, 0, 0));
            Rlgl.DisableBackfaceCulling();
            Rlgl.DisableColorBlend();
            PrepareAlone(material, Matrix4x4.Identity, seenBy, from, world.Stage.Light, grain);
            draw();
            Rlgl.DisableVertexArray();
            Rlgl.DisableTexture();
            Rlgl.DisableShader();
            ProcessorGl.Read(pixels, 0, 0, GroundPainter.MapSize, GroundPainter.MapSize);
            Rlgl.EnableColorBlend();
            Rlgl.EnableBackfaceCulling();
            Raylib.EndTextureMode();
            return pixels;
        }
    }

    /// <summary>Lays out all tiles, and notes how far they reach.</summary>
    private void Spread(GroundPainter painter, FloorRenderer floor)
    {
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        quads.Clear();
        foreach (FloorRenderer.Tile tile in floor.Tiles)
        {
            (low, high) = (Vector2.Min(low, tile.From), Vector2.Max(high, tile.To));
            AddTile(tile, floor.Object.Position.Y, floor.Patch);
        }
        quads.Send();
        groundCorner = new Vector2(MathF.Floor(low.X / floor.Patch), MathF.Floor(low.Y / floor.Patch));
        painter.Extent = (low / floor.Patch - groundCorner, high / floor.Patch - groundCorner);
    }

    private static Vector3 Mean(uint[] pixels)
    {
        const int Some = 37;
        (Vector3 sum, int count) = (default, 0);
        for (int i = 0; i < pixels.Length; i += Some)
        {
            uint p = pixels[i];
            if (p >> 24 == 0) continue;
            sum += new Vector3(p & 255, p >> 8 & 255, p >> 16 & 255);
            count++;
        }
        return sum / Math.Max(1, count);
    }

    /// <summary>Each pair of corners goes on to the next, unless a line ends there.</summary>
    /// <param name="map">Shows what colour they have.</param>
    private List<GroundPainter.Line> Pieces(Corvane.Engine.Graphics.Mesh lines, FloorRenderer floor, uint[] map)
    {
        var pieces = new List<GroundPainter.Line>();
        float strength = map.Max() >> 24;
        for (int i = 0; i < lines.Indices.Length; i += 6)
        {
            Vector2 from = Place(lines.Indices[i]), way = Place(lines.Indices[i + 2]) - from;
            Vector2 middle = (from + way / 2) * (GroundPainter.MapSize / GroundPainter.Farthest);
            uint colour = map[(int)middle.Y * GroundPainter.MapSize + (int)middle.X];
// Where a line bends, its pieces reach a little over each other, up to its outer edge.
            float bend = Vector3.Dot(lines.Normals[lines.Indices[i]], lines.Normals[lines.Indices[i + 2]]), length = way.Length();
            float more = MathF.Sqrt(MathF.Max(0, (1 - bend) / (1 + bend))) * floor.LineWidth / 2 / floor.Patch;
            way /= length;
            pieces.Add(new(from - way * more, way, length + 2 * more, floor.LineWidth / 2 / floor.Patch,
                new Vector4(colour & 255, colour >> 8 & 255, colour >> 16 & 255, strength / 255)));
        }
        return pieces;

        Vector2 Place(int corner) => new Vector2(lines.Positions[corner].X, lines.Positions[corner].Z) / floor.Patch - groundCorner;
    }

    private void PaintGround()
    {
        if (ground == null) return;
        int width = (int)world.Input.ScreenSize.X, height = (int)world.Input.ScreenSize.Y;
        if (groundPicture.Texture.Width != width || groundPicture.Texture.Height != height)
        {
            if (groundPicture.Id != 0) Raylib.UnloadRenderTexture(groundPicture);
            groundPicture = FlatPicture.Load(width, height);
            ProcessorGl.StoreLikeWindow(groundPicture.Texture.Id, width, height);
            groundPixels = new uint[width * RowsAtOnce + 8];
        }
        Vector3 from = (eye with { Y = eye.Y - ground.Object.Position.Y }) / ground.Patch - new Vector3(groundCorner.X, 0, groundCorner.Y);
        var view = new GroundPainter.View(from, forward, up / lens.Y, right / lens.X);
        Colour back = world.Stage.Sky.Horizon;
        uint beyond = new Colour(back.B, back.G, back.R).Packed;
        int first = groundPainter!.FirstRow(view, width, height);
        groundPainter.Clear();
        groundPainter.FindLines(view, height);
        AddPavings(groundPainter, ground, view, height);
        if (BareGround != null) AddShadows(groundPainter, ground, view, height);
        for (int y = 0; y < height; y += RowsAtOnce)
        {
            int end = Math.Min(y + RowsAtOnce, height), sky = Math.Clamp(first, y, end);
            for (int row = y; row < sky; row++) groundPixels.AsSpan((row - y) * width, width).Fill(SkyAt(1 - (2 * row + 1f) / height));
            groundPainter.Paint(view, groundPixels.AsSpan((sky - y) * width), sky, end, width, height, beyond);
            ProcessorGl.Write(groundPixels, groundPicture.Texture.Id, 0, y, width, end - y);
        }
        EdgeSmoother.Copy(groundPicture.Id, 0, width, height, turned: true);
        Rlgl.DisableFramebuffer();
    }

    /// <summary>
    /// PERF: before an upright camera each row of the sky has one colour: that costs
    /// less than to look for free pixels between the stands.
    /// </summary>
    /// <param name="row">From -1 to 1.</param>
    private uint SkyAt(float row)
    {
        Colour colour = world.Stage.Sky.At(forward.Y + up.Y / lens.Y * row);
        return new Colour(colour.B, colour.G, colour.R).Packed;
    }

    private const string DarkerGround = "ground as painted, darker";

    /// <summary>Shadows of things need no grass of their own: they darken the picture of the ground, with its lines and mats.</summary>
    private bool ShowsPainted(Material material) => material.IsGround && ground != null;

    private static Surface AsPainted(Surface surface) => surface with
    {
        Name = DarkerGround,
        Fragment = """
            ivec2 pixel = ivec2(int(gl_FragCoord.x), textureSize(picture, 0).y - 1 - int(gl_FragCoord.y));
            result = vec4(texelFetch(picture, pixel, 0).rgb * shade.rgb, 1.0);
            """,
    };

    /// <summary>Mats of this frame, the lowest first.</summary>
    private readonly List<MeshRenderer> pavings = [];

    private void AddPaving(MeshRenderer mat)
    {
        int at = pavings.Count;
        while (at > 0 && pavings[at - 1].Order > mat.Order) at--;
        pavings.Insert(at, mat);
    }

    private void AddPavings(GroundPainter painter, FloorRenderer floor, in GroundPainter.View view, int height)
    {
        Matrix3x2 toMap = Matrix3x2.CreateScale(1 / floor.Patch) * Matrix3x2.CreateTranslation(-groundCorner);
        foreach (MeshRenderer one in pavings)
        {
            Paving shows = one.Paving!;
            Matrix4x4 m = one.Object.Matrix;
            Matrix3x2 place = Matrix3x2.CreateScale(shows.Size / 2) * new Matrix3x2(m.M11, m.M13, m.M31, m.M33, m.M41, m.M43) * toMap;
            if (shows.Frame > 0)
            {
                painter.AddFrame(view, height, place, shows.Frame / floor.Patch, Bytes(shows.One) with { W = shows.One.A });
                continue;
            }
            if (learntPlate != one.Material.Texture) painter.LearnPlate(GrainOf(learntPlate = one.Material.Texture!));
            painter.AddPlates(view, height, place, new Vector2(shows.Plates.X, shows.Plates.Z), Bytes(shows.One), Bytes(shows.Other));
        }

        static Vector4 Bytes(Colour c) => new Vector4(c.B, c.G, c.R, c.A) * 255;
    }

    private static readonly (Bone From, Bone To, float Radius)[] Limbs =
    [
        (Bone.Pelvis, Bone.Chest, 0.42f), (Bone.UpperArmL, Bone.UpperArmR, 0.24f), (Bone.Neck, Bone.Head, 0.2f),
        (Bone.UpperArmL, Bone.ElbowL, 0.2f), (Bone.ElbowL, Bone.HandL, 0.15f), (Bone.UpperArmR, Bone.ElbowR, 0.2f), (Bone.ElbowR, Bone.HandR, 0.15f),
        (Bone.ThighL, Bone.KneeL, 0.29f), (Bone.KneeL, Bone.FootL, 0.18f), (Bone.ThighR, Bone.KneeR, 0.29f), (Bone.KneeR, Bone.FootR, 0.18f),
    ];

    private void AddShadows(GroundPainter painter, FloorRenderer floor, in GroundPainter.View view, int height)
    {
        const float HeadSize = 0.42f;
        Light light = world.Stage.Light;
        Span<Vector3> ends = stackalloc Vector3[2 * Limbs.Length + 2];
        Span<float> radii = stackalloc float[Limbs.Length + 1];
        IReadOnlyList<Renderer> all = world.Stage.Renderers;
        for (int i = 0; i < all.Count; i++)
        {
            if (all[i] is not FigureRenderer { Visible: true, Pose: { } pose } body || !Sight.Reaches(planes, body.Object.Position, 6)) continue;
            Vector3 feet = body.Object.Position with { Y = world.Stage.Ground };
            Matrix4x4 place = body.Object.Matrix;
            for (int k = 0; k < Limbs.Length; k++)
            {
                ends[2 * k] = Vector3.Transform(pose.Joint(Limbs[k].From), place) - feet;
                ends[2 * k + 1] = Vector3.Transform(pose.Joint(Limbs[k].To), place) - feet;
                radii[k] = Limbs[k].Radius;
            }
            // A head is a ball above its joint.
            Vector3 neck = ends[4], head = ends[5];
            ends[^2] = ends[^1] = head + Vector3.Normalize(head - neck) * (HeadSize * 0.6f);
            radii[^1] = HeadSize;
            Vector2 at = new Vector2(feet.X, feet.Z) / floor.Patch - groundCorner;
            float dark = 0.64f * light.At(feet) * light.Sharpness, above = MathF.Max(0, body.Object.Position.Y - feet.Y - 0.3f);
            painter.AddShadow(view, height, ends, radii, at, floor.Patch, light.Direction, dark, 0.56f / (1 + above), 1);
            if (light.IsDouble) painter.AddShadow(view, height, ends, radii, at, floor.Patch, light.Direction, dark * 0.7f, 0, 0.85f);
        }
    }
}
