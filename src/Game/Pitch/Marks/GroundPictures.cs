using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Marks;

/// <summary>The small white shapes that lie on the grass, drawn from distances, and how to lay them there.</summary>
public static class GroundPictures
{
    public static readonly Colour Sun = Colour.Hex("#FFD60A"), Aqua = Colour.Hex("#83FFF4"), Coral = Colour.Hex("#FF4D5E");
    /// <summary>Edges of what is light.</summary>
    public static readonly Colour Dark = new(0, 0.04f, 0.08f);

    /// <summary>Above the grass, below everything else.</summary>
    public const float GroundHeight = 0.05f;
    public const float RingSize = 4.2f;

    /// <summary>Players stand a little above the grass, marks lie on it.</summary>
    public static float GroundBelow(SceneObject player) => GroundHeight - (player.Position.Y is > 0 and < 1 ? player.Position.Y : 0.2f);

    public static readonly Material Ring = Shape("ring", p => Band(p.Length(), 0.80f, 0.085f));
    /// <summary>A ring of which so much is broad, from its lowest point up on both sides; the rest is a fine line.</summary>
    /// <param name="share">0 to 1.</param>
    public static Material RingLeft(float share)
    {
        const float broad = 0.085f, fine = 0.038f;
        int steps = (int)MathF.Ceiling(share * (RingsLeft.Length - 1));
        return RingsLeft[steps] ??= Picture($"ring {steps}", p =>
        {
            float upwards = MathF.Abs(MathF.Atan2(p.X, -p.Y)) / MathF.PI, left = (float)steps / (RingsLeft.Length - 1);
            return Soft(Band(p.Length(), 0.80f, upwards <= left ? broad : fine));
        }, Colour.White);
    }

    /// <summary>Light from a ring inwards: bright beside its line, faint in the middle, where the ball lies.</summary>
    public static readonly Material Glow = Picture("glow", p =>
    {
        const float inner = 0.74f, faint = 0.3f;
        float away = p.Length();
        return Soft(away - inner) * Mathx.Lerp(faint, 1, away * away / (inner * inner));
    }, Colour.White);

    private static readonly Material?[] RingsLeft = new Material?[25];
    /// <summary>Eight dashes.</summary>
    public static readonly Material BrokenRing = Shape("broken ring", p =>
        MathF.Max(Band(p.Length(), 0.80f, 0.085f), (MathF.Abs(Mathx.Repeat(MathF.Atan2(p.Y, p.X) / MathF.Tau * 8, 1) - 0.5f) - 0.34f) * 0.62f));
    /// <summary>Corners of a square.</summary>
    public static readonly Material Brackets = Shape("brackets", p =>
    {
        Vector2 a = Vector2.Abs(p);
        return MathF.Max(Band(MathF.Max(a.X, a.Y), 0.78f, 0.085f), 0.42f - MathF.Min(a.X, a.Y));
    });
    /// <summary>Where a high ball comes down: a slim ring with dark edges, seen on grass, lines and snow.</summary>
    public static readonly Material Landing = new("unlit")
    {
        Blend = Blend.Alpha,
        Texture = PixelTexture.Of("marker:landing", Size, p =>
        {
            const float middle = 0.83f, half = 0.06f, edge = 0.05f, inside = 0.12f;
            float away = new Vector2(p.X * 2 - 1, 1 - p.Y * 2).Length(), off = Band(away, middle, half);
            float line = Soft(off), edged = Soft(off - edge), filled = away < middle ? inside : 0;
            return (edged > 0 ? Dark.Mix(Colour.White, line) : Colour.White).Fade(edged + (1 - edged) * filled);
        }),
    };
    /// <summary>Points up, with a dark edge and a soft shade round it: before a board it would be one more letter.</summary>
    public static readonly Material Pointer = new("unlit")
    {
        Blend = Blend.Alpha,
        Texture = PixelTexture.Of("marker:pointer", Size, p =>
        {
            const float edge = 0.1f, shade = 0.26f, dark = 0.55f;
            (float x, float y) = (MathF.Abs(p.X * 2 - 1), 1 - p.Y * 2);
            float outside = MathF.Max(x * 0.86f + y * 0.5f - 0.36f, -y - 0.55f);
            float left = Mathx.Clamp01(1 - outside / shade);
            return Dark.Mix(Colour.White, Soft(outside)).Fade(MathF.Max(Soft(outside - edge), dark * left * left));
        }),
    };
    public static readonly Material Chevron = Shape("chevron",
        p => MathF.Max(Band(p.Y + MathF.Abs(p.X) * 0.8f, 0.25f, 0.24f), MathF.Abs(p.X) - 0.8f));
    public static readonly Material Disc = Shape("disc", p => p.Length() - 0.9f);
    /// <summary>Soft and dark, for shadows.</summary>
    public static readonly Material Shadow = Blot("shadow", edge: 1, dark: 0.62f);
    /// <summary>As dark nearly to its edge: the ball's is small, and one looks for it from the stand.</summary>
    public static readonly Material BallShadow = Blot("ball's shadow", edge: 0.55f, dark: 0.78f);
    /// <summary>As much of its width is seen; beside it lies room for smooth edges.</summary>
    public const float LineShare = 0.7f;
    public static readonly Material Line = Shape("line", p => MathF.Abs(p.X) - LineShare);

    /// <summary>With soft sides, for what flies.</summary>
    public static readonly Material SoftLine = Picture("soft line", p => 1 - p.X * p.X, Colour.White);
    /// <summary>A fine line round something, as thick as this share of its radius.</summary>
    public static Material Around(string name, float thick) => Shape(name, p => Band(p.Length(), AroundReaches - thick / 2, thick / 2));
    /// <summary>To its outer edge, as a share of the whole.</summary>
    public const float AroundReaches = 0.95f;

    /// <summary>Dark and soft round something that stays as bright as it is; its own edge is a share of the whole.</summary>
    public static Material Shaded(string name, float edge, float dark) => Picture(name, p =>
    {
        float away = p.Length(), left = Mathx.Clamp01((1 - away) / (1 - edge));
        return Soft(edge - away) * dark * Mathx.Smooth(left);
    }, Dark);

    private static float Band(float d, float middle, float half) => MathF.Abs(d - middle) - half;

    /// <param name="distance">Negative inside the shape; the picture reaches from −1 to 1, y upwards.</param>
    private static Material Shape(string name, Func<Vector2, float> distance) =>
        Picture(name, p => Soft(distance(p)), Colour.White);

    /// <summary>How much of a pixel is inside, so far outside of a shape.</summary>
    private static float Soft(float outside) => Mathx.Clamp01(0.5f - outside * Size / 2 / 1.4f);

    private const int Size = 128;

    private static Material Picture(string name, Func<Vector2, float> alpha, Colour colour) => new("unlit")
    {
        Blend = Blend.Alpha,
        Texture = PixelTexture.Mask("marker:" + name, Size, p => alpha(new Vector2(p.X * 2 - 1, 1 - p.Y * 2)), colour),
    };

    /// <param name="edge">So much of its radius is soft.</param>
    private static Material Blot(string name, float edge, float dark) =>
        Picture(name, p => Mathx.Smooth(Mathx.Clamp01((1 - p.Length()) / edge)) * dark, new Colour(0, 0.05f, 0.02f));

    /// <summary>Of all marks.</summary>
    public const int Order = -10;

    /// <summary>Tells whoever plays something; the game would look the same without it.</summary>
    public static bool IsMark(Renderer thing) =>
        thing is LineRenderer || thing is SpriteRenderer mark
            && (mark.Material == Pointer || (mark.Order == Order && mark.Material != Shadow && mark.Material != BallShadow));

    /// <summary>A sprite that lies flat: its up is its object's forward.</summary>
    /// <param name="above">Height over the object.</param>
    public static SpriteRenderer Lay(this SceneObject parent, string name, Material look, float size, Colour colour, float above, float ahead = 0)
    {
        SceneObject place = parent.AddChild(name, new Vector3(0, above, ahead));
        place.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2);
        return place.Add(new SpriteRenderer(look, new Vector2(size)) { Colour = colour, Order = Order, Visible = false });
    }
}
