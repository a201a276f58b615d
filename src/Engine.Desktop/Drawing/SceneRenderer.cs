using System.Numerics;
using Corvane.Engine.Desktop.Figures;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using Raylib_cs;
using Camera = Corvane.Engine.Graphics.Camera;
using Material = Corvane.Engine.Graphics.Material;
using Mesh = Corvane.Engine.Graphics.Mesh;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// Draws all renderers of the stage as its camera sees them: figures first, then solid things from near to far, so that few
/// pixels are painted twice, then the sky, then all that one can see through.
/// The world is left-handed and the graphics card is not: the one mirror stands in <see cref="View(Vector3, Vector3)"/>.
/// </summary>
internal sealed partial class SceneRenderer : IDisposable
{
    public const int FrontFace = 0, BackFace = 1; // as Rlgl counts them

    private readonly record struct Item(Renderer Renderer, int Order, float Distance, int FirstQuad, int Quads);

    private readonly World world;
    private readonly Dictionary<string, SurfaceShader> shaders = SurfaceShader.All();
    private readonly HashSet<SurfaceShader> begun = [];
    private readonly SceneCache<Mesh, GpuMesh> meshes = new(m => m.Unload());
    private readonly List<Item> solid = [], clear = [];
    private readonly Vector4[] planes = new Vector4[5];
    private Matrix4x4 viewProjection, toCard;
    private Vector2 lens;
    private Scene? scene;
    private Vector3 eye, right, up, forward;

    public TextureStore Textures { get; }

    public SceneRenderer(World world)
    {
        this.world = world;
        Textures = new TextureStore(world.Content);
        figures = new FigurePainter(world.Content, Textures);
    }

    private readonly FigurePainter figures;
    public FigurePainter Figures => figures;
    private readonly ShadowPainter shadows = new();
    private readonly EdgeSmoother? smoother = Display.HasGraphicsCard ? null : new EdgeSmoother();

    public void Draw()
    {
        Textures.NextFrame();
        if (scene != world.Scenes.Current)
        {
            scene = world.Scenes.Current;
            Textures.NextScene();
            meshes.NextScene();
            figures.NextScene();
            SystemHeap.GiveBack();
        }
        if (world.Stage.Camera is not { } camera)
        {
            Clear();
            return;
        }
        LookThrough(camera);
        shadows.Begin(world.Stage.Light.Direction);
        Sort();
        quads.Send();
        shadows.Paint(figures, world.Stage.Ground); // PERF: before the window is touched, which would else be put away and fetched again
        Clear();
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableDepthTest();
        Rlgl.EnableBackfaceCulling();
        Rlgl.SetCullFace(FrontFace); // clockwise faces are the front ones here
        begun.Clear();

        figures.Draw(world.Stage, camera, toCard, eye, planes);
        foreach (Item item in solid) DrawMesh((MeshRenderer)item.Renderer);
        DrawSky();

        Rlgl.DisableDepthMask();
        Rlgl.DisableBackfaceCulling();
        DrawClear();
        Rlgl.EnableDepthMask();

        // Back to what flat drawing expects.
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        Rlgl.DisableDepthTest();
        Rlgl.SetCullFace(BackFace);
        if (smoother != null)
        {
            FindEdges(smoother);
            smoother.Smooth((int)world.Input.ScreenSize.X, (int)world.Input.ScreenSize.Y);
        }
        Rlgl.EnableBackfaceCulling();
    }

    private void Clear()
    {
        Colour back = world.Stage.Sky.Horizon;
        Raylib.ClearBackground(new Color((byte)(back.R * 255), (byte)(back.G * 255), (byte)(back.B * 255), (byte)255));
    }

    /// <summary>Bodies, goals and the ball; larger things hardly show their steps and would cost the most.</summary>
    private void FindEdges(EdgeSmoother smoother)
    {
        const float Large = 14;
        Span<Vector3> places = stackalloc Vector3[Outline.Count];
        IReadOnlyList<Renderer> all = world.Stage.Renderers;
        for (int i = 0; i < all.Count; i++)
        {
            if (all[i] is not FigureRenderer { Visible: true, Pose: not null } f || !Sees(planes, f.Object.Position, 5)) continue;
            Outline.Of(f, places);
            Vector2 low = new(2), high = new(-2);
            foreach (Vector3 place in places)
            {
                Vector4 at = Vector4.Transform(new Vector4(place, 1), viewProjection);
                float near = 1 / MathF.Max(at.W, 0.5f);
                Vector2 seen = new Vector2(at.X, at.Y) * near, margin = lens * (Outline.Margin * near);
                (low, high) = (Vector2.Min(low, seen - margin), Vector2.Max(high, seen + margin));
            }
            smoother.Add(low, high);
        }
        foreach (Item item in solid)
        {
            var thing = (MeshRenderer)item.Renderer;
            GpuMesh mesh = Upload(thing.Mesh);
            if (mesh.Radius > Large || thing.Material.IsGround) continue;
            Matrix4x4 place = thing.Object.Matrix * viewProjection;
            Vector2 low = new(2), high = new(-2);
            for (int corner = 0; corner < 8; corner++)
            {
                var p = new Vector3((corner & 1) == 0 ? mesh.Low.X : mesh.High.X, (corner & 2) == 0 ? mesh.Low.Y : mesh.High.Y, (corner & 4) == 0 ? mesh.Low.Z : mesh.High.Z);
                Vector4 at = Vector4.Transform(new Vector4(p, 1), place);
                Vector2 seen = new Vector2(at.X, at.Y) / MathF.Max(at.W, 0.5f);
                (low, high) = (Vector2.Min(low, seen), Vector2.Max(high, seen));
            }
            smoother.Add(low, high);
        }
    }

    private void LookThrough(Camera camera)
    {
        SceneObject o = camera.Object;
        (eye, right, up, forward) = (o.Position, o.Right, o.Up, o.Forward);
        float lensAngle = camera.FieldOfView * Mathx.Deg2Rad, f = 1 / MathF.Tan(lensAngle / 2), aspect = world.Input.ScreenSize.X / world.Input.ScreenSize.Y;
        lens = new Vector2(f / aspect, f);
        viewProjection = View(eye, right, up, forward) * Projection(lensAngle, aspect, camera.Near, camera.Far);
        toCard = Matrix4x4.Transpose(viewProjection);
        Matrix4x4 m = viewProjection;
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        Span<Vector4> sides =
        [
            w + new Vector4(m.M11, m.M21, m.M31, m.M41), w - new Vector4(m.M11, m.M21, m.M31, m.M41),
            w + new Vector4(m.M12, m.M22, m.M32, m.M42), w - new Vector4(m.M12, m.M22, m.M32, m.M42),
            w + new Vector4(m.M13, m.M23, m.M33, m.M43),
        ];
        for (int i = 0; i < planes.Length; i++) planes[i] = sides[i] / new Vector3(sides[i].X, sides[i].Y, sides[i].Z).Length();
    }

    public static Matrix4x4 Projection(float lens, float aspect, float near, float far)
    {
        float f = 1 / MathF.Tan(lens / 2);
        return new Matrix4x4(
            f / aspect, 0, 0, 0,
            0, f, 0, 0,
            0, 0, -(far + near) / (far - near), -1,
            0, 0, -2 * far * near / (far - near), 0);
    }

    /// <summary>Upright.</summary>
    public static Matrix4x4 View(Vector3 eye, Vector3 forward)
    {
        Vector3 right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, forward));
        return View(eye, right, Vector3.Cross(forward, right), forward);
    }

    private static Matrix4x4 View(Vector3 eye, Vector3 right, Vector3 up, Vector3 forward) => new(
        right.X, up.X, -forward.X, 0,
        right.Y, up.Y, -forward.Y, 0,
        right.Z, up.Z, -forward.Z, 0,
        -Vector3.Dot(right, eye), -Vector3.Dot(up, eye), Vector3.Dot(forward, eye), 1);

    public static bool Sees(ReadOnlySpan<Vector4> planes, Vector3 centre, float radius)
    {
        foreach (Vector4 p in planes)
            if (p.X * centre.X + p.Y * centre.Y + p.Z * centre.Z + p.W < -radius) return false;
        return true;
    }

    private void Sort()
    {
        solid.Clear();
        clear.Clear();
        quads.Clear();
        IReadOnlyList<Renderer> all = world.Stage.Renderers;
        for (int i = 0; i < all.Count; i++)
        {
            Renderer r = all[i];
            if (!r.Visible) continue;
            if (r is MeshRenderer m)
            {
                GpuMesh mesh = Upload(m.Mesh);
                Vector3 scale = r.Object.Scale, centre = r.Object.ToWorld(mesh.Centre);
                float radius = mesh.Radius * MathF.Max(MathF.Abs(scale.X), MathF.Max(MathF.Abs(scale.Y), MathF.Abs(scale.Z)));
                if (!Sees(planes, centre, radius)) continue;
                float distance = Vector3.Dot(centre - eye, forward) - (m.Material.Blend == Blend.Solid ? radius : 0);
                (m.Material.Blend == Blend.Solid ? solid : clear).Add(new Item(r, r.Order, distance, 0, 0));
            }
            else
            {
                int first = quads.Count;
                AddQuads(r);
                int order = r is FigureRenderer ? ShadowOrder : r.Order;
                if (quads.Count > first) clear.Add(new Item(r, order, Vector3.Dot(r.Object.Position - eye, forward), first, quads.Count - first));
            }
        }
        solid.Sort(static (a, b) => a.Order != b.Order ? a.Order.CompareTo(b.Order) : a.Distance.CompareTo(b.Distance));
        clear.Sort(static (a, b) => a.Order != b.Order ? a.Order.CompareTo(b.Order) : b.Distance.CompareTo(a.Distance));
    }

    private GpuMesh Upload(Mesh mesh) => meshes.TryGet(mesh, out GpuMesh? known) ? known : meshes.Add(mesh, new GpuMesh(mesh));

    private SurfaceShader Prepare(Material material, in Matrix4x4 place)
    {
        if (!shaders.TryGetValue(material.Kind, out SurfaceShader? shader))
            shaders[material.Kind] = shader = new SurfaceShader(
                material.Surface ?? throw new InvalidOperationException($"no shader is called '{material.Kind}'"));
        shader.Begin(toCard, eye, world.Stage, begun.Add(shader));
        shader.Use(material, place);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(material == ShadowPainter.Look ? shadows.Picture : Textures.Id(material.Texture));
        return shader;
    }

    private void DrawMesh(MeshRenderer m)
    {
        Prepare(m.Material, m.Object.Matrix);
        if (m.Material.TwoSided) Rlgl.DisableBackfaceCulling();
        Upload(m.Mesh).Draw();
        if (m.Material.TwoSided) Rlgl.EnableBackfaceCulling();
    }

    private void DrawClear()
    {
        for (int i = 0; i < clear.Count; i++)
        {
            Item item = clear[i];
            if (item.Renderer is MeshRenderer mesh)
            {
                Rlgl.SetBlendMode(Mode(mesh.Material));
                DrawMesh(mesh);
                Rlgl.DisableBackfaceCulling();
                continue;
            }
            Material material = MaterialOf(item.Renderer);
            int count = item.Quads;
            // Neighbours with one look go in one call.
            while (i + 1 < clear.Count && clear[i + 1].Renderer is not MeshRenderer && MaterialOf(clear[i + 1].Renderer) == material
                && clear[i + 1].FirstQuad == item.FirstQuad + count) count += clear[++i].Quads;
            Rlgl.SetBlendMode(Mode(material));
            Prepare(material, Matrix4x4.Identity);
            quads.Draw(item.FirstQuad, count);
        }
    }

    private static BlendMode Mode(Material m) => m.Blend == Blend.Add ? BlendMode.Additive : BlendMode.Alpha;

    public void Dispose()
    {
        smoother?.Dispose();
        Textures.Dispose();
    }
}
