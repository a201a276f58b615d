using System.Numerics;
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
    /// <summary>How it looked when the painter learnt it.</summary>
    private (FloorRenderer Floor, Surface? Surface, Colour Colour) learnt;
    private readonly Dictionary<string, Vector4> learntValues = [];
    private Vector2 groundCorner;
    /// <summary>PERF: so many stay in the processor's own memory until they are handed over.</summary>
    private const int RowsAtOnce = 32;
    private uint[] groundPixels = [];
    private RenderTexture2D groundPicture;

    /// <summary>Rows of the window, from the lowest, that the ground covers.</summary>
    private int groundRows;

    /// <summary>Before anything else is gathered or painted.</summary>
    private void ChooseGround()
    {
        (ground, groundRows) = (null, 0);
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

    /// <summary>Looks at the floor from above, painted as a graphics card would: all light and colours come from its own surface.</summary>
    private void Learn(GroundPainter painter, FloorRenderer floor)
    {
        Material look = floor.Material;
        learnt = (floor, look.Surface, look.Colour);
        learntValues.Clear();
        foreach ((string name, Vector4 value) in look.Values) learntValues[name] = value;
        using (SKBitmap grain = TextureStore.Paint(world.Content, look.Texture!))
            painter.Learn([.. grain.GetPixelSpan().ToArray().Where((_, i) => i % grain.BytesPerPixel == 0)]);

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

        RenderTexture2D map = FlatPicture.Load(GroundPainter.MapSize, GroundPainter.MapSize);
        painter.Learn(LookDown(Textures.Black, 1), LookDown(Textures.White, 1));
        Vector3[] gleams = painter.Gleams;
        for (int i = gleams.Length - 1; i >= 0; i--) gleams[i] = Vector3.Max(default, Mean(LookDown(Textures.Id(look.Texture), i / (gleams.Length - 1f))) - gleams[^1]);
        gleams[^1] = default;
        Raylib.UnloadRenderTexture(map);

        // The whole map as it is seen from far away, in an angle with this sine.
        uint[] LookDown(uint grain, float steep)
        {
            float scale = 2 / (GroundPainter.Farthest * floor.Patch);
            Vector2 move = -groundCorner * floor.Patch * scale - Vector2.One;
            var toMap = new Matrix4x4(
                scale, 0, 0, 0,
                0, 0, 0, 0,
                0, scale, 0, 0,
                move.X, move.Y, 0, 1);
            var pixels = new uint[GroundPainter.MapSize * GroundPainter.MapSize];
            Raylib.BeginTextureMode(map);
            Raylib.ClearBackground(new Color(0, 0, 0, 0));
            Rlgl.DisableBackfaceCulling();
            Rlgl.DisableColorBlend();
            PrepareAlone(look, Matrix4x4.Identity, Matrix4x4.Transpose(toMap), new Vector3(MathF.Sqrt(1 - steep * steep), steep, 0) * 1e5f, world.Stage.Light);
            Rlgl.EnableTexture(grain);
            quads.Draw(0, quads.Count);
            Rlgl.DisableVertexArray();
            Rlgl.DisableTexture();
            Rlgl.DisableShader();
            ProcessorGl.Read(pixels, 0, 0, GroundPainter.MapSize, GroundPainter.MapSize);
            Rlgl.EnableColorBlend();
            Rlgl.EnableBackfaceCulling();
            Raylib.EndTextureMode();
            return pixels;
        }

        static Vector3 Mean(uint[] pixels)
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
        groundRows = height - first;
        if (groundRows == 0) return;
        for (int y = first; y < height; y += RowsAtOnce)
        {
            int end = Math.Min(y + RowsAtOnce, height);
            groundPainter.Paint(view, groundPixels, y, end, width, height, beyond);
            ProcessorGl.Write(groundPixels, groundPicture.Texture.Id, 0, y, width, end - y);
        }
        EdgeSmoother.Copy(groundPicture.Id, 0, width, height, turned: true, above: first);
        Rlgl.DisableFramebuffer();
    }
}
