using System.Collections.Concurrent;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Looks;

/// <summary>Trophies that players can lift.</summary>
public static class TrophyModel
{
    /// <summary>
    /// Polished metal reflects bright windows on both sides, a lamp and a dark floor. This is computed for each pixel, because trophies are also seen
    /// close up. The base is painted.
    /// </summary>
    private static readonly Surface Metal = new("metal", "", """
        vec3 n = normalize(mat3(model) * normal);
        float metal = step(0.35, max(vertexColour.r, vertexColour.g));
        shade.rgb *= mix(0.7 + 0.5 * max(dot(n, sun), 0.0), 1.0, metal);
        own = vec4(reflect(normalize(place - eye), n), metal);
        """, """
        vec3 way = normalize(own.xyz);
        float wall = 0.56 + 0.62 * exp(-pow((way.x + 0.55) / 0.28, 4.0)) + 0.42 * exp(-pow((way.x - 0.70) / 0.18, 4.0)) + 0.45 * max(way.y, 0.0);
        vec3 lamp = pow(max(dot(way, vec3(0.43, 0.64, 0.64)), 0.0), 24.0) * vec3(0.9, 0.85, 0.7);
        result = vec4(shade.rgb * mix(1.0, wall, own.w) + own.w * lamp, 1.0);
        """);

    private static readonly ConcurrentDictionary<string, Mesh> Known = [];
    /// <summary>Shown until the model is loaded.</summary>
    private static readonly Mesh Speck = new() { Positions = [default], Indices = [0, 0, 0] };

    /// <summary>The trophy appears once its model is loaded in the background. Otherwise a shelf full of trophies would freeze the picture.</summary>
    /// <param name="name">As in the trophy database, for example "Trophies/copa". The texture of the same name is its picture.</param>
    public static SceneObject Create(World world, string name)
    {
        SceneObject trophy = world.Create(name);
        if (!world.Content.Exists(name + ".mesh")) return trophy;               // headless play without made content
        MeshRenderer renderer = trophy.Add(new MeshRenderer(Known.GetValueOrDefault(name, Speck), new Material(Metal)));
        if (renderer.Mesh == Speck) Task.Run(() => renderer.Mesh = Known[name] = MeshFile.Load(world.Content, name));
        return trophy;
    }
}
