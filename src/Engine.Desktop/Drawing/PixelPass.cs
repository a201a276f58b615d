using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>Runs shader code for each pixel of the current picture. The pixel's position, from 0 to 1, is in "uv".</summary>
internal sealed class PixelPass(string name, string code)
{
    /// <summary>Two triangles that cover everything.</summary>
    private const string Corners = """
        #version 330
        out vec2 uv;
        void main() {
            int corner = gl_VertexID < 3 ? gl_VertexID : gl_VertexID - 2; // 0 1 2, 1 2 3
            uv = vec2(corner & 1, corner >> 1);
            gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
        }
        """;

    private readonly uint nothing = Rlgl.LoadVertexArray();

    /// <summary>Set its values after <see cref="Begin"/>.</summary>
    public GpuShader Shader { get; } = new(name, Corners, code);

    public void Begin()
    {
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableColorBlend();
        Shader.Use();
    }

    /// <param name="pictures">In the order of the shader's samplers.</param>
    public void Paint(params ReadOnlySpan<uint> pictures)
    {
        for (int slot = pictures.Length - 1; slot >= 0; slot--) Bind(slot, pictures[slot]);
        Rlgl.EnableVertexArray(nothing);
        Rlgl.DrawVertexArray(0, 6);
        Rlgl.DisableVertexArray();
        for (int slot = pictures.Length - 1; slot >= 0; slot--) Bind(slot, 0);
        Rlgl.DisableShader();
        Rlgl.EnableColorBlend();
        Rlgl.EnableBackfaceCulling();

        static void Bind(int slot, uint picture)
        {
            Rlgl.ActiveTextureSlot(slot);
            Rlgl.EnableTexture(picture);
        }
    }
}
