using System.Numerics;
using System.Text.RegularExpressions;
using Corvane.Engine.Graphics;
using Raylib_cs;

namespace Corvane.Engine.Desktop.Drawing;

/// <summary>A program of the graphics card, and how values are handed over to it.</summary>
internal sealed unsafe partial class GpuShader
{
    private readonly Shader shader;

    /// <exception cref="InvalidOperationException">The card refuses it; left alone, it would silently draw everything plainly.</exception>
    public GpuShader(string name, string vertex, string fragment)
    {
        if (!Display.HasGraphicsCard) (vertex, fragment) = HandOver(vertex, fragment);
        shader = Raylib.LoadShaderFromMemory(vertex, fragment);
        if (!Raylib.IsShaderValid(shader) || shader.Id == Rlgl.GetShaderIdDefault())
            throw new InvalidOperationException($"the shader '{name}' does not compile");
    }

    /// <summary>
    /// PERF: without a graphics card, pixels get their uniforms from the corners. By itself it would fetch each number anew for each
    /// pixel, all of them one by one, which takes longer than what most surfaces do with them.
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

    /// <summary>Number of a uniform; −1 for one that the program does without: setting that does nothing.</summary>
    public int Find(string uniform) => Raylib.GetShaderLocation(shader, uniform);

    public void Use() => Rlgl.EnableShader(shader.Id);

    // For the program in use.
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
