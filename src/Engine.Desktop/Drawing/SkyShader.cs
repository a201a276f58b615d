using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>A gradient behind everything, from the horizon up. The part below is already cleared in the horizon's colour.</summary>
internal sealed class SkyShader
{
    private readonly GpuShader shader = new("sky", """
        #version 330
        uniform vec3 top, horizon;
        uniform vec3 heights; // height in the sky: at the centre, and its change per half screen up and right
        out vec3 colour;
        void main() {
            int number = gl_VertexID < 3 ? gl_VertexID : gl_VertexID - 2; // two triangles: 0 1 2, 1 2 3
            vec2 corner = vec2(number & 1, number >> 1) * 2.0 - 1.0;
            corner.y = max(corner.y, min((-heights.x - abs(heights.z)) / heights.y, 1.0));
            float height = heights.x + heights.y * corner.y + heights.z * corner.x;
            colour = mix(horizon, top, clamp(height, 0.0, 1.0));
            gl_Position = vec4(corner, 0.99999, 1.0);
        }
        """, """
        #version 330
        in vec3 colour;
        out vec4 result;
        void main() { result = vec4(colour, 1.0); }
        """);
    private readonly uint nothing = Rlgl.LoadVertexArray();
    private readonly int top, horizon, heights;

    public SkyShader() => (top, horizon, heights) = (shader.Find("top"), shader.Find("horizon"), shader.Find("heights"));

    public void Draw(Sky sky, Vector3 forward, Vector3 up, Vector3 right, float fieldOfView, Vector2 window)
    {
        float half = MathF.Tan(fieldOfView * Mathx.Deg2Rad / 2);
        shader.Use();
        GpuShader.Set(top, sky.Top);
        GpuShader.Set(horizon, sky.Horizon);
        GpuShader.Set(heights, Sky.Darkens * new Vector3(forward.Y, up.Y * half, right.Y * half * window.X / window.Y));
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableVertexArray(nothing);
        Rlgl.DrawVertexArray(0, 6);
        Rlgl.EnableBackfaceCulling();
    }
}
