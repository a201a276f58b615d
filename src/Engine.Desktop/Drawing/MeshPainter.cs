using System.Numerics;
using Corvane.Engine.Desktop.Figures;
using Corvane.Engine.Graphics;
using Raylib_cs;
using Material = Corvane.Engine.Graphics.Material;
using Mesh = Corvane.Engine.Graphics.Mesh;
using Texture = Corvane.Engine.Graphics.Texture;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>Draws meshes with their surfaces, and manages both on the graphics card.</summary>
internal sealed class MeshPainter(Viewpoint view, Stage stage, TextureStore textures, ShadowPainter shadows)
{
    private readonly Dictionary<string, SurfaceShader> shaders = SurfaceShader.All();
    /// <summary>Shaders that already have this frame's camera and light.</summary>
    private readonly HashSet<SurfaceShader> begun = [];
    private readonly SceneCache<Mesh, GpuMesh> meshes = new(m => m.Unload());

    /// <summary>The texture of the ground from <see cref="PaintedGround"/>; 0 if there is none.</summary>
    public uint PaintedGround { get; set; }

    public TextureStore Textures => textures;

    /// <summary>Everything is drawn at half the usual size, so textures use their next smaller version.</summary>
    public bool IsHalved { get; set; }

    private readonly Dictionary<HalvedTexture, HalvedTexture> halves = [];

    private Texture? PictureOf(Material material)
    {
        if (!IsHalved || material.Texture is not HalvedTexture whole) return material.Texture;
        if (!halves.TryGetValue(whole, out HalvedTexture? half)) halves[whole] = half = whole with { Times = whole.Times + 1 };
        return half;
    }

    public void NextFrame() => begun.Clear();
    public void NextScene() => meshes.NextScene();

    public GpuMesh Load(Mesh mesh) => meshes.TryGet(mesh, out GpuMesh? known) ? known : meshes.Add(mesh, new GpuMesh(mesh));

    /// <summary>The part of the window that contains the object; see <see cref="Viewpoint.Frame"/>.</summary>
    public Vector4 FrameOf(MeshRenderer thing, float margin = 0)
    {
        GpuMesh mesh = Load(thing.Mesh);
        Span<Vector3> box = stackalloc Vector3[8];
        for (int corner = 0; corner < box.Length; corner++) box[corner] = mesh.Corner(corner);
        return view.Frame(box, thing.Object.Matrix * view.ToWindow, margin);
    }

    private SurfaceShader ShaderOf(Material material)
    {
        string kind = ShowsPainted(material) ? DarkerGround : material.Kind;
        if (kind == "unlit" && material.Texture == null) kind = "unlit, without a texture";
        if (!shaders.TryGetValue(kind, out SurfaceShader? shader))
        {
            Surface surface = material.Surface ?? throw new InvalidOperationException($"no shader is called '{kind}'");
            shaders[kind] = shader = new SurfaceShader(kind == DarkerGround ? AsPainted(surface) : surface);
        }
        return shader;
    }

    public void Prepare(Material material, in Matrix4x4 place)
    {
        SurfaceShader shader = ShaderOf(material);
        shader.Begin(view.ToCard, view.Eye, stage.Light, begun.Add(shader));
        shader.Use(material, place);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(material == ShadowPainter.Look ? shadows.Picture
            : ShowsPainted(material) ? PaintedGround : textures.Id(PictureOf(material)));
    }

    public void Draw(MeshRenderer m)
    {
        Prepare(m.Material, m.Object.Matrix);
        if (m.Material.TwoSided) Rlgl.DisableBackfaceCulling();
        Load(m.Mesh).Draw();
        if (m.Material.TwoSided) Rlgl.EnableBackfaceCulling();
    }

    /// <summary>Draws an object outside the scene, with its own light. Only its rotation counts, not its position.</summary>
    public void DrawAlone(MeshRenderer m, in Matrix4x4 seenBy, Vector3 from, Light light)
    {
        PrepareAlone(m.Material, Matrix4x4.CreateFromQuaternion(m.Object.Rotation), seenBy, from, light, textures.Id(m.Material.Texture));
        Load(m.Mesh).Draw();
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
    }

    /// <summary>For a view that doesn't come from this frame's camera.</summary>
    public void PrepareAlone(Material material, in Matrix4x4 place, in Matrix4x4 seenBy, Vector3 from, Light light, uint texture)
    {
        SurfaceShader shader = ShaderOf(material);
        shader.Begin(seenBy, from, light, firstInFrame: true);
        begun.Remove(shader);
        shader.Use(material, place);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(texture);
    }

    // ---------------------------------------------------------------- on painted ground

    private const string DarkerGround = "ground as painted, darker";

    /// <summary>Shadows of objects need no grass of their own: they darken the picture of the ground, with its lines and mats.</summary>
    private bool ShowsPainted(Material material) => material.IsGround && PaintedGround != 0;

    private static Surface AsPainted(Surface surface) => surface with
    {
        Name = DarkerGround,
        Fragment = """
            ivec2 pixel = ivec2(int(gl_FragCoord.x), textureSize(picture, 0).y - 1 - int(gl_FragCoord.y));
            result = vec4(texelFetch(picture, pixel, 0).rgb * shade.rgb, 1.0);
            """,
    };
}
