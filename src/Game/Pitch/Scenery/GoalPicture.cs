using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>
/// Frame and net of a goal, on an object whose forward (+z) leads out of the goal into the pitch. The net gives way where
/// the ball has struck it and swings back.
/// </summary>
public sealed class GoalPicture : Component
{
    private const float MeshSize = 0.62f, Swing = 9, Calm = 2.2f;

    private static readonly Surface Net = new("net", "uniform vec4 _BallPosition, _MoveNet;", """
        vec3 away = place - _BallPosition.xyz;
        place += _MoveNet.xyz * exp(-dot(away, away) * 0.06) * vertexColour.r;
        shade = colour;
        """, "vec4 t = texture(picture, uv); result = vec4(shade.rgb + veil, t.a * shade.a);");

    private static readonly PixelTexture Cords = new("goal:cords", 64, 64)
    {
        Paint = () =>
        {
            var pixels = new byte[64 * 64 * 4];
            for (int i = 0; i < 64 * 64; i++)
            {
                // Diamonds: two families of slanted cords.
                float u = i % 64 / 64f, v = i / 64 / 64f;
                float near = MathF.Min(MathF.Abs(Mathx.Repeat(u + v, 1) - 0.5f), MathF.Abs(Mathx.Repeat(u - v, 1) - 0.5f));
                pixels[i * 4] = pixels[i * 4 + 1] = pixels[i * 4 + 2] = 255;
                pixels[i * 4 + 3] = (byte)(Mathx.Clamp01((0.075f - near) * 22) * 255);
            }
            return pixels;
        },
    };

    private readonly Material net = new(Net) { Texture = Cords, Blend = Blend.Alpha, TwoSided = true, Colour = Colour.White.Fade(0.78f) };
    private Vector3 struckAt, push;
    private float time = float.MaxValue;

    protected override void Awake()
    {
        const float Half = PitchMeasures.GoalHalfWidth, High = PitchMeasures.GoalHeight, Deep = PitchMeasures.GoalDepth, Post = 0.2f;
        var frame = new MeshBuilder { Colour = Colour.White };
        frame.Bar(new(-Half - Post, 0, 0), new(-Half - Post, High + Post * 2, 0), Post);
        frame.Bar(new(Half + Post, 0, 0), new(Half + Post, High + Post * 2, 0), Post);
        frame.Bar(new(-Half - Post * 2, High + Post, 0), new(Half + Post * 2, High + Post, 0), Post);
        frame.Colour = new Colour(0.62f, 0.68f, 0.8f);
        foreach (float x in (ReadOnlySpan<float>)[-Half - Post, Half + Post])
        {
            frame.Bar(new(x, High, 0), new(x, High * 0.93f, -Deep * 0.45f), 0.07f, 5);
            frame.Bar(new(x, High * 0.93f, -Deep * 0.45f), new(x, 0, -Deep), 0.07f, 5);
            frame.Bar(new(x, 0.05f, 0), new(x, 0.05f, -Deep), 0.07f, 5);
        }
        frame.Bar(new(-Half, 0.05f, -Deep), new(Half, 0.05f, -Deep), 0.07f, 5);
        Object.Add(new MeshRenderer(frame.Build(), new Material("plain")));
        Object.Add(new MeshRenderer(Weave(Half, High, Deep), net));
    }

    /// <summary>Fine enough to bulge. Red of the colours says how freely a corner moves: cords are tied to the frame.</summary>
    private static Mesh Weave(float half, float high, float deep)
    {
        var mesh = new MeshBuilder();
        Vector3 topFront = new(0, high, 0), topBack = new(0, high * 0.93f, -deep * 0.45f), foot = new(0, 0, -deep);
        Sheet(x => Vector3.Lerp(topFront, topBack, x), 2, (topBack - topFront).Length(), 0.35f);
        Sheet(x => Vector3.Lerp(topBack, foot, x), 6, (foot - topBack).Length(), 1);
        foreach (float side in (ReadOnlySpan<float>)[-half, half])
        {
            // The flanks: between the post and the slanted back.
            const int Parts = 4;
            for (int i = 0; i < Parts; i++)
                for (int k = 0; k < Parts; k++)
                {
                    Vector3 P(int a, int b)
                    {
                        float y = high * a / Parts;
                        float back = y < high * 0.93f ? Mathx.Lerp(deep, deep * 0.45f, y / (high * 0.93f)) : deep * 0.45f * (high - y) / (high * 0.07f);
                        return new Vector3(side, y, -back * b / Parts);
                    }
                    mesh.Colour = new Colour(0.3f, 0, 0);
                    Piece(P(i, k), P(i + 1, k), P(i + 1, k + 1), P(i, k + 1), static p => new Vector2(p.Z, p.Y));
                }
        }
        return mesh.Build();

        void Sheet(Func<float, Vector3> profile, int rows, float length, float free)
        {
            const int Columns = 10;
            for (int r = 0; r < rows; r++)
                for (int c = 0; c < Columns; c++)
                {
                    float from = -half + c * 2 * half / Columns, to = from + 2 * half / Columns, v = r * length / rows, w = (r + 1) * length / rows;
                    Vector3 a = profile((float)r / rows), b = profile((r + 1f) / rows);
                    mesh.Colour = new Colour(free, 0, 0);
                    mesh.Quad(a with { X = from }, b with { X = from }, b with { X = to }, a with { X = to },
                        new Vector2(from, v) / MeshSize, new Vector2(from, w) / MeshSize, new Vector2(to, w) / MeshSize, new Vector2(to, v) / MeshSize);
                }
        }

        void Piece(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Func<Vector3, Vector2> flat) =>
            mesh.Quad(a, b, c, d, flat(a) / MeshSize, flat(b) / MeshSize, flat(c) / MeshSize, flat(d) / MeshSize);
    }

    /// <summary>The ball has struck the net here, with this speed.</summary>
    public void Strike(Vector3 at, Vector3 speed)
    {
        (struckAt, time) = (at, 0);
        push = speed * 0.035f;
        if (push.Length() > 2.2f) push *= 2.2f / push.Length();
    }

    protected override void LateUpdate()
    {
        if (time > 4) return;
        time += Time.DeltaTime;
        // Out at once, then back and forth, always weaker.
        float swing = MathF.Min(1, time * 12) * MathF.Cos(MathF.Max(0, time - 0.12f) * Swing) * MathF.Exp(-time * Calm);
        net.Values["_BallPosition"] = new Vector4(struckAt, 0);
        net.Values["_MoveNet"] = new Vector4(push * (time > 4 ? 0 : swing), 0);
    }
}
