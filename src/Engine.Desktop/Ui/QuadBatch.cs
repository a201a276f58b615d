using System.Numerics;
using System.Runtime.InteropServices;
using Corvane.Engine.Desktop.Drawing;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Ui;

/// <summary>The interface's quads of one frame: one buffer, one draw call for each change of texture or clip.</summary>
internal sealed class QuadBatch
{
    [StructLayout(LayoutKind.Sequential)]
    public struct Corner
    {
        public Vector2 Place, Texture;
        public uint Colour;
    }

    private readonly record struct Run(int Page, int First, Clip Clip, bool Solid);
    public readonly record struct Clip(int X, int Y, int Width, int Height);

    private readonly QuadBuffer<Corner> quads = new(new(0, 2), new(1, 2), new(3, 4, FieldKind.Shares));
    private readonly List<Run> runs = [];
    private readonly GpuShader shader = new("interface", """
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
    private readonly int window;

    public QuadBatch() => window = shader.Find("window");

    public void Begin()
    {
        quads.Clear();
        runs.Clear();
    }

    /// <summary>Room for the four corners of one more quad, running round it.</summary>
    public Span<Corner> Add(int page, Clip clip, bool solid = false)
    {
        var run = new Run(page, quads.Count, clip, solid);
        if (runs.Count == 0 || runs[^1] with { First = run.First } != run) runs.Add(run);
        return quads.Add();
    }

    public void Draw(Atlas atlas, FigureMirror mirror, Vector2 size)
    {
        if (quads.Count == 0) return;
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        shader.Use();
        GpuShader.Set(window, size);
        quads.Send();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableScissorTest();
        for (int i = 0; i < runs.Count; i++)
        {
            Run run = runs[i];
            int end = i + 1 < runs.Count ? runs[i + 1].First : quads.Count;
            Rlgl.Scissor(run.Clip.X, (int)size.Y - run.Clip.Y - run.Clip.Height, run.Clip.Width, run.Clip.Height);
            Rlgl.EnableTexture(run.Page < 0 ? mirror.TextureOf(run.Page) : atlas.Show(run.Page));
            if (run.Solid) Rlgl.DisableColorBlend();
            quads.Draw(run.First, end - run.First);
            if (run.Solid) Rlgl.EnableColorBlend();
        }
        Rlgl.DisableScissorTest();
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
    }
}
