using System.Numerics;
using Corvane.Engine.Desktop.Drawing;

namespace Corvane.Engine.Desktop.Ui;

/// <summary>Draws the interface's quads, with corners in pixels.</summary>
/// <remarks>PERF: they all have the same depth, so a software renderer needn't divide by it for each pixel.</remarks>
internal sealed class InterfaceShader
{
    private readonly GpuShader shader;
    private readonly int size;

    /// <param name="result">Calculates a pixel's colour from "colour" and "uv".</param>
    public InterfaceShader(string name, string uniforms, string result)
    {
        shader = new GpuShader(name, """
            #version 330
            layout(location = 0) in vec2 place;
            layout(location = 1) in vec2 texturePlace;
            layout(location = 3) in vec4 tint;
            uniform vec3 window;
            noperspective out vec2 uv;
            noperspective out vec4 colour;
            void main() {
                uv = texturePlace;
                colour = tint;
                gl_Position = vec4(place.x / window.x * 2.0 - 1.0, (1.0 - place.y / window.y * 2.0) * window.z, 0.0, 1.0);
            }
            """, $$"""
            #version 330
            noperspective in vec2 uv;
            noperspective in vec4 colour;
            {{uniforms}}
            out vec4 result;
            void main() { result = {{result}}; }
            """);
        size = shader.Find("window");
    }

    /// <param name="window">Its size, and 1, or -1 for an upside-down picture.</param>
    public void Use(Vector3 window)
    {
        Use();
        GpuShader.Set(size, window);
    }

    public void Use() => shader.Use();
}
