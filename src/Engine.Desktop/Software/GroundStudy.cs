using System.Numerics;
using Corvane.Engine.Desktop.Drawing;
using Corvane.Engine.Graphics;
using Corvane.Engine.Scenes;
using Raylib_cs;
using SkiaSharp;
using Material = Corvane.Engine.Graphics.Material;

namespace Corvane.Engine.Desktop.Software;

/// <summary>Teaches the <see cref="GroundPainter"/> what a floor looks like, by drawing the floor's own surface once from above.</summary>
internal sealed class GroundStudy(GroundPainter painter, MeshPainter things, FlatThings flat, World world)
{
    /// <summary>
    /// PERF: size of a map of which only the average matters, and the number of tiles in it. Each match waits for a hundred of them.
    /// </summary>
    private const int Few = 64, SomeTiles = 40;

    /// <summary>The floor's look when it was last drawn.</summary>
    private (FloorRenderer Floor, Surface? Surface, Colour Colour) learnt;
    private readonly Dictionary<string, Vector4> learntValues = [];
    private Texture? grain, plate;

    /// <summary>Corner of the floor and of the painter's map, in grain textures.</summary>
    public Vector2 Corner { get; private set; }

    /// <summary>Releases the floor and everything on it from memory.</summary>
    public void Forget() => learnt = default;

    public void Know(FloorRenderer floor)
    {
        if (!IsLearnt(floor)) Learn(floor);
    }

    public void KnowPlate(Texture? texture)
    {
        if (plate != texture) painter.LearnPlate(GrainOf(plate = texture!));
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
        // Enlarged, otherwise its pixels would be visible from close by.
        using SKBitmap small = TextureStore.Paint(world.Content, texture);
        using SKBitmap grain = small.Resize(TextureStore.Plain(GroundPainter.GrainSize, GroundPainter.GrainSize),
            new SKSamplingOptions(SKCubicResampler.Mitchell));
        ReadOnlySpan<byte> colours = grain.GetPixelSpan();
        var red = new byte[colours.Length / 4];
        for (int i = 0; i < red.Length; i++) red[i] = colours[i * 4];
        return red;
    }

    /// <summary>Draws the floor from above with its own surface, as a graphics card would.</summary>
    private void Learn(FloorRenderer floor)
    {
        Material look = floor.Material;
        learnt = (floor, look.Surface, look.Colour);
        learntValues.Clear();
        foreach ((string name, Vector4 value) in look.Values) learntValues[name] = value;
        if (grain != look.Texture) painter.Learn(GrainOf(grain = look.Texture!));

        Spread(floor);
        RenderTexture2D map = FlatPicture.Load(GroundPainter.MapSize, GroundPainter.MapSize);
        painter.Learn(LookAt(things.Textures.Black), LookAt(things.Textures.White));
        // From this height, lines are wide enough for the map.
        if (floor.Lines is { } lines)
        {
            uint[] seen = LookDown(map, floor, lines.Material, new Vector3(0, 450, 0), things.Textures.White, things.Load(lines.Mesh).Draw);
            painter.Learn(Pieces(lines.Mesh, floor, seen));
        }
        Raylib.UnloadRenderTexture(map);
        LearnGleams(floor);

        uint[] LookAt(uint grain) => LookDown(map, floor, look, Vector3.UnitY * Far, grain, () => flat.Draw(0, flat.Count));
    }

    private const float Far = 1e5f;

    /// <summary>Measures reflected light at different angles and directions.</summary>
    private void LearnGleams(FloorRenderer floor)
    {
        const float Slanting = 0.4f, Unseen = 3;
        (Vector3[] gleams, Vector3[] glares, float[] glaring) = (painter.Gleams, painter.Glares, painter.Glaring);
        foreach (Array known in (Array[])[gleams, glares, glaring]) Array.Clear(known);
        if (floor.Material.Surface is not { } surface || !surface.Vertex.Contains("eye")) return;
        RenderTexture2D map = FlatPicture.Load(Few, Few);
        int tiles = Math.Min(SomeTiles, flat.Count);
        Vector3 above = LookAt(1, 0);
        float[] light = [.. glaring.Select((_, i) => Vector3.Dot(LookAt(Slanting, i), Vector3.One))];
        (float least, float most) = (light.Min(), light.Max());
        bool hasGlare = most - least > Unseen;
        for (int i = 0; i < glaring.Length && hasGlare; i++) glaring[i] = (light[i] - least) / (most - least);
        for (int i = 0; i < gleams.Length - 1; i++)
        {
            float steep = i / (gleams.Length - 1f);
            Vector3 aside = LookAt(steep, Array.IndexOf(light, least));
            gleams[i] = Vector3.Max(default, aside - above);
            if (hasGlare) glares[i] = Vector3.Max(default, LookAt(steep, Array.IndexOf(light, most)) - aside);
        }
        Raylib.UnloadRenderTexture(map);

        // The floor from far away, at an angle with this sine and in one of the directions.
        Vector3 LookAt(float steep, int turned)
        {
            (float z, float x) = MathF.SinCos(turned * MathF.Tau / glaring.Length);
            float flatly = MathF.Sqrt(1 - steep * steep);
            return Mean(LookDown(map, floor, floor.Material, new Vector3(-x * flatly, steep, -z * flatly) * Far, things.Textures.Grey,
                () => flat.Draw((flat.Count - tiles) / 2, tiles)));
        }
    }

    /// <summary>The whole floor, as large as the map.</summary>
    private uint[] LookDown(RenderTexture2D map, FloorRenderer floor, Material material, Vector3 from, uint grain, Action draw)
    {
        float toMap = 2 / (GroundPainter.Farthest * floor.Patch);
        Vector2 move = -Corner * floor.Patch * toMap - Vector2.One;
        var seenBy = Matrix4x4.Transpose(new Matrix4x4(toMap, 0, 0, 0, 0, 0, 0, 0, 0, toMap, 0, 0, move.X, move.Y, 0, 1));
        (int width, int height) = (map.Texture.Width, map.Texture.Height);
        var pixels = new uint[width * height];
        Raylib.BeginTextureMode(map);
        Raylib.ClearBackground(new Color(0, 0, 0, 0));
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableColorBlend();
        things.PrepareAlone(material, Matrix4x4.Identity, seenBy, from, world.Stage.Light, grain);
        draw();
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        ProcessorGl.Read(pixels, 0, 0, width, height);
        Rlgl.EnableColorBlend();
        Rlgl.EnableBackfaceCulling();
        Raylib.EndTextureMode();
        return pixels;
    }

    /// <summary>Adds all tiles, and measures their extent.</summary>
    private void Spread(FloorRenderer floor)
    {
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        flat.Clear();
        foreach (FloorRenderer.Tile tile in floor.Tiles)
        {
            (low, high) = (Vector2.Min(low, tile.From), Vector2.Max(high, tile.To));
            flat.AddTile(tile, floor.Object.Position.Y, floor.Patch);
        }
        flat.Send();
        Corner = new Vector2(MathF.Floor(low.X / floor.Patch), MathF.Floor(low.Y / floor.Patch));
        painter.Extent = (low / floor.Patch - Corner, high / floor.Patch - Corner);
    }

    private static Vector3 Mean(uint[] pixels)
    {
        (Vector3 sum, int count) = (default, 0);
        foreach (uint p in pixels)
        {
            if (p >> 24 == 0) continue;
            sum += new Vector3(p & 255, p >> 8 & 255, p >> 16 & 255);
            count++;
        }
        return sum / Math.Max(1, count);
    }

    /// <summary>Each pair of corners connects to the next, unless a line ends there.</summary>
    /// <param name="map">Gives their colours.</param>
    private List<GroundPainter.Line> Pieces(Corvane.Engine.Graphics.Mesh lines, FloorRenderer floor, uint[] map)
    {
        var pieces = new List<GroundPainter.Line>();
        float strength = map.Max() >> 24;
        for (int i = 0; i < lines.Indices.Length; i += 6)
        {
            Vector2 from = Place(lines.Indices[i]), way = Place(lines.Indices[i + 2]) - from;
            Vector2 middle = (from + way / 2) * (GroundPainter.MapSize / GroundPainter.Farthest);
            uint colour = map[(int)middle.Y * GroundPainter.MapSize + (int)middle.X];
            // Where a line bends, its pieces overlap slightly, up to the outer edge.
            float bend = Vector3.Dot(lines.Normals[lines.Indices[i]], lines.Normals[lines.Indices[i + 2]]), length = way.Length();
            float more = MathF.Sqrt(MathF.Max(0, (1 - bend) / (1 + bend))) * floor.LineWidth / 2 / floor.Patch;
            way /= length;
            pieces.Add(new(from - way * more, way, length + 2 * more, floor.LineWidth / 2 / floor.Patch,
                new Vector4(colour & 255, colour >> 8 & 255, colour >> 16 & 255, strength / 255)));
        }
        return pieces;

        Vector2 Place(int corner) => new Vector2(lines.Positions[corner].X, lines.Positions[corner].Z) / floor.Patch - Corner;
    }
}
