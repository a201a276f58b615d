using System.Numerics;
using Corvane.Engine.Graphics;
using Raylib_cs;
using Material = Corvane.Engine.Graphics.Material;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>
/// A way to draw surfaces. Light is calculated per vertex, so a pixel only needs a texture access and a multiplication. Without a graphics card,
/// pixels are expensive.
/// </summary>
internal sealed class SurfaceShader
{
    private readonly GpuShader shader;
    private readonly int viewProjection, model, colour, textureMap, eye, sun, sunColour, fromSky, fromGround;
    private readonly Dictionary<string, int> values = [];

    public SurfaceShader(Surface surface)
    {
        shader = new GpuShader(surface.Name, Fill(Vertex, surface.Vertex), Fill(Fragment, surface.Fragment));
        (viewProjection, model, colour, textureMap) = (Find("viewProjection"), Find("model"), Find("colour"), Find("textureMap"));
        (eye, sun, sunColour, fromSky, fromGround) = (Find("eye"), Find("sun"), Find("sunColour"), Find("fromSky"), Find("fromGround"));

        string Fill(string frame, string body) => frame.Replace("/*uniforms*/", surface.Uniforms).Replace("/*body*/", body);
        int Find(string name) => shader.Find(name);
    }

    public void Begin(in Matrix4x4 viewAndProjection, Vector3 eyeAt, Light light, bool firstInFrame)
    {
        shader.Use();
        if (!firstInFrame) return;
        Rlgl.SetUniformMatrix(viewProjection, viewAndProjection);
        GpuShader.Set(eye, eyeAt);
        GpuShader.Set(sun, light.Direction);
        GpuShader.Set(sunColour, light.Colour);
        GpuShader.Set(fromSky, light.FromSky);
        GpuShader.Set(fromGround, light.FromGround);
    }

    public void Use(Material material, in Matrix4x4 place)
    {
        Rlgl.SetUniformMatrix(model, Matrix4x4.Transpose(place));
        GpuShader.Set(colour, material.Colour.Vector);
        GpuShader.Set(textureMap, new Vector4(material.TextureOffset, material.TextureScale.X, material.TextureScale.Y));
        foreach ((string name, Vector4 value) in material.Values)
        {
            if (!values.TryGetValue(name, out int at)) values[name] = at = shader.Find(name);
            if (at >= 0) GpuShader.Set(at, value);
        }
    }

    private const string Vertex = """
        #version 330
        layout(location = 0) in vec3 position;
        layout(location = 1) in vec3 normal;
        layout(location = 2) in vec2 texture0;
        layout(location = 3) in vec4 vertexColour;
        uniform mat4 viewProjection, model;
        uniform vec4 colour, textureMap;
        uniform vec3 eye, sun, sunColour, fromSky, fromGround;
        /*uniforms*/
        out vec4 shade, own;
        out vec2 uv, ground;
        void main() {
            vec3 place = (model * vec4(position, 1.0)).xyz;
            uv = texture0 * textureMap.zw + textureMap.xy;
            shade = vertexColour * colour;
            ground = place.xz;
            own = vec4(0.0);
            /*body*/
            gl_Position = viewProjection * vec4(place, 1.0);
        }
        """;

    private const string Fragment = """
        #version 330
        in vec4 shade, own;
        in vec2 uv, ground;
        uniform sampler2D picture;
        /*uniforms*/
        out vec4 result;
        void main() {
            /*body*/
        }
        """;

    private const string Light = """
        vec3 n = normalize(mat3(model) * normal);
        shade.rgb *= mix(fromGround, fromSky, n.y * 0.5 + 0.5) + sunColour * max(dot(n, sun), 0.0);
        """;

    private const string Paint = "vec4 t = texture(picture, uv); result = t * shade;";

    /// <summary>By the names that materials use.</summary>
    public static Dictionary<string, SurfaceShader> All() => new()
    {
        ["lit"] = new(new Surface("lit", "", Light, Paint)),
        ["unlit"] = new(new Surface("unlit", "", "", Paint)),
        // PERF: in software, reading a single white pixel takes as long as reading a texture.
        ["unlit, without a texture"] = new(new Surface("unlit, without a texture", "", "", "result = shade;")),
        ["plain"] = new(new Surface("plain", "", Light, "result = shade;")),
    };
}
