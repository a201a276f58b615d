/*
 * Builds one mesh per goal end, holding poles and cloths, and leaves all movement to the vertex
 * shader. Build picks a spot and a random number for each flag, Put turns these into two strips,
 * and Strip writes the corners in the encoding the shader expects. The shader swings each strip
 * about the hands, ripples the cloth and picks its pattern, so the mesh stays unchanged while the
 * flags wave.
 */
using Corvane.Engine.Graphics;
using static Corvane.Dravolin.Pitch.PitchMeasures;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>Supporters behind the goals wave large flags, harder when they have more to cheer about.</summary>
internal static class ClubFlags
{
    private const int EachEnd = 9;
    private const float Pole = 6.4f, Long = 5.4f, High = 3.3f;

    /// <summary>
    /// The position of a vertex is that of the hands on the pole. Its normal holds how far along the stand and above the hands it is. Red
    /// distinguishes the flags, and the texture coordinates span the cloth.
    /// </summary>
    private static readonly Surface Cloth = new("flags", "uniform vec4 _LeftColour, _RightColour, _Light, _Cheer;", $$"""
        float isLeft = step(place.x, 0.0), cheer = clamp(mix(_Cheer.z, _Cheer.y, isLeft), 0.0, 1.3), phase = vertexColour.r * 40.0;
        float swing = sin(_Cheer.x * 2.6 + phase) * (0.16 + 0.4 * cheer), fold = sin(_Cheer.x * 7.0 - uv.x * 5.0 + phase) * uv.x;
        vec2 out_ = mat2(cos(swing), -sin(swing), sin(swing), cos(swing)) * (normal.xy + vec2(0.0, fold * 0.35 - uv.x * uv.x * 0.5));
        place += vec3(fold * 0.7, out_.y, out_.x);
        vec3 club = mix(_RightColour.rgb, _LeftColour.rgb, isLeft);
        shade = vec4(_Light.rgb * (0.92 + 0.16 * cos(_Cheer.x * 7.0 - uv.x * 5.0 + phase)), floor(fract(vertexColour.r * 7.3) * 3.0));
        own = vec4(club, vertexColour.g);
        """, """
        // Three patterns: halves, checks or a diagonal band.
        vec2 checks = floor(uv * vec2(4.0, 3.0));
        float white = shade.a < 0.5 ? step(0.5, uv.y) : shade.a < 1.5 ? mod(checks.x + checks.y, 2.0) : step(abs(uv.y + uv.x - 1.0), 0.2);
        vec3 second = dot(own.rgb, vec3(0.3, 0.59, 0.11)) > 0.6 ? vec3(0.10, 0.14, 0.28) : vec3(0.96); // all white, it would look like a bed sheet
        result = vec4(shade.rgb * (own.w > 0.5 ? vec3(0.75) : mix(own.rgb, second, white)), 1.0);
        """);

    /// <param name="end">−1 behind the left goal, 1 behind the right one.</param>
    public static MeshRenderer Build(SceneObject parent, CrowdLook crowd, int end)
    {
        var flags = new MeshBuilder();
        // Fixed seeds repeat the same layout on each run, and differ so that the ends don't mirror
        // each other. Another draw inside the loop would shift all later flags.
        var random = new RandomSource(end < 0 ? 8u : 9u);
        for (int i = 0; i < EachEnd; i++)
        {
            // Flags are 11 apart and shift by at most 5, so neighbours keep about 6 between them:
            // the first lies from −44 to −39, the next from −33 to −28.
            float row = 3 + random.Range(0, 11), z = (i - (EachEnd - 1) / 2f) * 11 + 5 * random.Value;
            var hands = new Vector3(end * (HalfLength + Stands.Distance + row * Stands.RowDepth), 4.6f + row * 0.88f, z);
            // This number sets both phase and pattern: 0.5 gives phase 20 and, as fract(3.65) * 3
            // is 1.95, pattern 1, the checks.
            Put(hands, random.Value);
        }
        var cloth = new Material(Cloth) { TwoSided = true, Values = crowd.Values };
        return parent.AddChild("flags").Add(new MeshRenderer(flags.Build(), cloth) { Front = Stands.EndFront(end) });

        void Put(Vector3 hands, float own)
        {
            const int Folds = 6;
            // Green 1 makes the shader paint the pole grey instead of in club colours.
            Strip(hands, new Colour(own, 1, 0), 1, new(-0.07f, 0), 0.14f, Pole);
            Strip(hands, new Colour(own, 0, 0), Folds, new(0, Pole - High), Long, High);
        }

        void Strip(Vector3 hands, Colour colour, int pieces, Vector2 corner, float wide, float high)
        {
            flags.Colour = colour;
            for (int i = 0; i <= pieces; i++)
            {
                // The shader bends by uv.x, so the pole keeps 0 on both sides and stays straight.
                float along = (float)i / pieces, folds = pieces > 1 ? along : 0;
                // The normal carries an offset in units, so normalizing it would shrink the flag.
                int foot = flags.Corner(hands, new(corner.X + along * wide, corner.Y, 0), new(folds, 1));
                int top = flags.Corner(hands, new(corner.X + along * wide, corner.Y + high, 0), new(folds, 0));
                if (i == 0) continue;
                // Corners alternate foot and top, so two indices back lies the previous pair.
                flags.Triangle(foot - 2, top - 2, top);
                flags.Triangle(foot - 2, top, foot);
            }
        }
    }
}
