using System.Numerics;
using System.Text.RegularExpressions;
using Corvane.Engine.Graphics;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>A shader program on the graphics card, and the way to set its values.</summary>
internal sealed unsafe partial class GpuShader
{
    private readonly Shader shader;

    /// <exception cref="InvalidOperationException">The graphics card rejects it. Without this exception, everything would silently be drawn without
    /// effects.</exception>
    public GpuShader(string name, string vertex, string fragment)
    {
        if (!Display.HasGraphicsCard) (vertex, fragment) = HandOver(vertex, fragment);
        shader = Raylib.LoadShaderFromMemory(vertex, fragment);
        if (!Raylib.IsShaderValid(shader) || shader.Id == Rlgl.GetShaderIdDefault())
            throw new InvalidOperationException($"the shader '{name}' does not compile");
    }

    /// <summary>
    /// PERF: without a graphics card, pixels get their uniforms through the vertices. Otherwise the driver would read each number again for each
    /// pixel, which takes longer than most surfaces themselves.
    /// </summary>
    private static (string Vertex, string Fragment) HandOver(string vertex, string fragment)
    {
        const string Version = "#version 330", Main = "void main() {";
        foreach (Match line in Uniforms().Matches(fragment))
        {
            string type = line.Groups["type"].Value;
            fragment = fragment.Replace(line.Value, "");
            foreach (string name in line.Groups["names"].Value.Split(',', StringSplitOptions.TrimEntries))
            {
                string word = $@"\b{name}\b", handed = $"handed_{name}";
                if (!Regex.IsMatch(vertex, word)) vertex = vertex.Replace(Main, $"uniform {type} {name};\n{Main}");
                vertex = vertex.Replace(Main, $"flat out {type} {handed};\n{Main}\n{handed} = {name};");
                fragment = Regex.Replace(fragment, word, handed).Replace(Version, $"{Version}\nflat in {type} {handed};");
            }
        }
        return (vertex, fragment);
    }

    [GeneratedRegex(@"uniform (?<type>float|vec\d) (?<names>[^;]+);")]
    private static partial Regex Uniforms();

    /// <summary>Location of a uniform; −1 if the program doesn't use it. Setting it then does nothing.</summary>
    public int Find(string uniform) => Raylib.GetShaderLocation(shader, uniform);

    public void Use() => Rlgl.EnableShader(shader.Id);

    // For the current program.
    public static void Set(int uniform, int value) => Rlgl.SetUniform(uniform, &value, (int)ShaderUniformDataType.Int, 1);
    public static void Set(int uniform, float value) => Rlgl.SetUniform(uniform, &value, (int)ShaderUniformDataType.Float, 1);
    public static void Set(int uniform, Vector2 value) => Rlgl.SetUniform(uniform, &value, (int)ShaderUniformDataType.Vec2, 1);
    public static void Set(int uniform, Vector3 value) => Rlgl.SetUniform(uniform, &value, (int)ShaderUniformDataType.Vec3, 1);
    public static void Set(int uniform, Vector4 value) => Rlgl.SetUniform(uniform, &value, (int)ShaderUniformDataType.Vec4, 1);
    /// <summary>Red, green and blue.</summary>
    public static void Set(int uniform, Colour value) => Set(uniform, new Vector3(value.R, value.G, value.B));

    public static void Set(int uniform, ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* first = values) Rlgl.SetUniform(uniform, first, (int)ShaderUniformDataType.Vec4, values.Length);
    }
}
