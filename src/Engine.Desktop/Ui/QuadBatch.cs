using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Ui;

/// <summary>The interface's quads of one frame: one buffer, one draw call for each change of texture or clip.</summary>
internal sealed unsafe class QuadBatch
{
    [StructLayout(LayoutKind.Sequential)]
    public struct Corner
    {
        public Vector2 Place, Texture;
        public uint Colour;
    }

    private readonly record struct Run(int Page, int First, Clip Clip);
    public readonly record struct Clip(int X, int Y, int Width, int Height);

    private const int MostQuads = 16383; // four corners each, counted in 16 bits
    private const int Float = 0x1406, Byte = 0x1401;

    private readonly Corner[] corners = new Corner[MostQuads * 4];
    private readonly List<Run> runs = [];
    private readonly Shader shader;
    private readonly int window;
    private readonly (uint Array, uint Buffer)[] halves = new (uint, uint)[2];
    private int count, half;

    public int Calls => runs.Count;
    public int Quads => count;

    public QuadBatch()
    {
        shader = Raylib.LoadShaderFromMemory("""
            #version 330
            layout(location = 0) in vec2 place;
            layout(location = 1) in vec2 texturePlace;
            layout(location = 3) in vec4 tint;
            uniform vec2 window;
            out vec2 uv;
            out vec4 colour;
            void main() {
                uv = texturePlace;
                colour = tint;
                gl_Position = vec4(place.x / window.x * 2.0 - 1.0, 1.0 - place.y / window.y * 2.0, 0.0, 1.0);
            }
            """, """
            #version 330
            in vec2 uv;
            in vec4 colour;
            uniform sampler2D page;
            out vec4 result;
            void main() { result = texture(page, uv) * colour; }
            """);
        window = Raylib.GetShaderLocation(shader, "window");
        var indices = new ushort[MostQuads * 6];
        for (int q = 0; q < MostQuads; q++)
            for (int k = 0; k < 6; k++) indices[q * 6 + k] = (ushort)(q * 4 + (k < 3 ? k : k == 3 ? 0 : k - 2));
        for (int i = 0; i < halves.Length; i++)
        {
            uint array = Rlgl.LoadVertexArray();
            Rlgl.EnableVertexArray(array);
            uint buffer = Rlgl.LoadVertexBuffer(null, corners.Length * sizeof(Corner), true);
            Attribute(0, 2, Float, false, 0);
            Attribute(1, 2, Float, false, 8);
            Attribute(3, 4, Byte, true, 16);
            fixed (ushort* data = indices) Rlgl.LoadVertexBufferElement(data, indices.Length * sizeof(ushort), false);
            Rlgl.DisableVertexArray();
            halves[i] = (array, buffer);
        }

        static void Attribute(uint index, int size, int type, bool normalised, int offset)
        {
            Rlgl.SetVertexAttribute(index, size, type, normalised, sizeof(Corner), offset);
            Rlgl.EnableVertexAttribute(index);
        }
    }

    public void Begin()
    {
        count = 0;
        half ^= 1;
        runs.Clear();
    }

    /// <summary>Room for the four corners of one more quad, running round it.</summary>
    public Span<Corner> Add(int page, Clip clip)
    {
        if (count >= MostQuads) return corners.AsSpan(0, 4);
        if (runs.Count == 0 || runs[^1].Page != page || runs[^1].Clip != clip) runs.Add(new Run(page, count, clip));
        return corners.AsSpan(count++ * 4, 4);
    }

    public void Draw(Atlas atlas, Vector2 size)
    {
        if (count == 0) return;
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        Rlgl.EnableShader(shader.Id);
        Rlgl.SetUniform(window, &size, (int)ShaderUniformDataType.Vec2, 1);
        fixed (Corner* data = corners) Rlgl.UpdateVertexBuffer(halves[half].Buffer, data, count * 4 * sizeof(Corner), 0);
        Rlgl.EnableVertexArray(halves[half].Array);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableScissorTest();
        for (int i = 0; i < runs.Count; i++)
        {
            Run run = runs[i];
            int end = i + 1 < runs.Count ? runs[i + 1].First : count;
            Rlgl.Scissor(run.Clip.X, (int)size.Y - run.Clip.Y - run.Clip.Height, run.Clip.Width, run.Clip.Height);
            Rlgl.EnableTexture(atlas.TextureOf(run.Page));
            Rlgl.DrawVertexArrayElements(run.First * 6, (end - run.First) * 6, null);
        }
        Rlgl.DisableScissorTest();
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
    }
}
