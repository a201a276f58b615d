using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Marks;

/// <summary>The small white shapes that mark things on the grass, and how to put them there. They are computed from distance functions.</summary>
public static class GroundPictures
{
    public static readonly Colour Sun = Colour.Hex("#FFD60A"), Aqua = Colour.Hex("#83FFF4"), Coral = Colour.Hex("#FF4D5E");
    /// <summary>Outlines of light shapes.</summary>
    public static readonly Colour Dark = new(0, 0.04f, 0.08f);

    /// <summary>Above the grass, below everything else.</summary>
    public const float GroundHeight = 0.05f;
    public const float RingSize = 4.2f;

    /// <summary>The height for marks on the grass below a player, whose own object is a little higher.</summary>
    public static float GroundBelow(SceneObject player) => GroundHeight - (player.Position.Y is > 0 and < 1 ? player.Position.Y : 0.2f);

    public static readonly Material Ring = Shape("ring", p => Band(p.Length(), 0.80f, 0.085f));
    /// <summary>A ring of which this share is thick, from its lowest point up on both sides. The rest is a thin line.</summary>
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

    /// <summary>Light inside a ring: bright at its line, faint in the middle, where the ball is.</summary>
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
    /// <summary>Where a high ball will land: a slim ring with dark edges, which shows on grass, lines and snow.</summary>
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
    /// <summary>Points up. Without its dark edge and soft shade it would look like one more letter on the advertising boards.</summary>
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
    /// <summary>Dark almost to its edge, because the ball's shadow is small and seen from far away.</summary>
    public static readonly Material BallShadow = Blot("ball's shadow", edge: 0.55f, dark: 0.78f);
    /// <summary>The visible share of a line's width. The rest leaves room for smooth edges.</summary>
    public const float LineShare = 0.7f;
    public static readonly Material Line = Shape("line", p => MathF.Abs(p.X) - LineShare);

    /// <summary>A line with soft sides, for things that fly.</summary>
    public static readonly Material SoftLine = Picture("soft line", p => 1 - p.X * p.X, Colour.White);
    /// <summary>A thin ring around something. Its thickness is a share of its radius.</summary>
    public static Material Around(string name, float thick) => Shape(name, p => Band(p.Length(), AroundReaches - thick / 2, thick / 2));
    /// <summary>Distance from the middle to its outer edge, as a share of the picture.</summary>
    public const float AroundReaches = 0.95f;

    /// <summary>A soft dark shadow around something that stays bright itself and ends at <paramref name="edge"/>, a share of the picture.</summary>
    public static Material Shaded(string name, float edge, float dark) => Picture(name, p =>
    {
        float away = p.Length(), left = Mathx.Clamp01((1 - away) / (1 - edge));
        return Soft(edge - away) * dark * Mathx.Smooth(left);
    }, Dark);

    private static float Band(float d, float middle, float half) => MathF.Abs(d - middle) - half;

    /// <param name="distance">Negative inside the shape. The picture reaches from −1 to 1, with y upwards.</param>
    private static Material Shape(string name, Func<Vector2, float> distance) =>
        Picture(name, p => Soft(distance(p)), Colour.White);

    /// <summary>How much of a pixel at this distance from the shape is covered.</summary>
    private static float Soft(float outside) => Mathx.Clamp01(0.5f - outside * Size / 2 / 1.4f);

    private const int Size = 128;

    private static Material Picture(string name, Func<Vector2, float> alpha, Colour colour) => new("unlit")
    {
        Blend = Blend.Alpha,
        Texture = PixelTexture.Mask("marker:" + name, Size, p => alpha(new Vector2(p.X * 2 - 1, 1 - p.Y * 2)), colour),
    };

    /// <param name="edge">The share of its radius that is soft.</param>
    private static Material Blot(string name, float edge, float dark) =>
        Picture(name, p => Mathx.Smooth(Mathx.Clamp01((1 - p.Length()) / edge)) * dark, new Colour(0, 0.05f, 0.02f));

    /// <summary>Drawing order of all marks.</summary>
    public const int Order = -10;

    /// <summary>Whether this tells the user something about play. Everything else belongs to the scene itself.</summary>
    public static bool IsMark(Renderer thing) =>
        thing is LineRenderer || thing is SpriteRenderer mark
            && (mark.Material == Pointer || (mark.Order == Order && mark.Material != Shadow && mark.Material != BallShadow));

    /// <summary>Lays a sprite flat on the ground, with its top towards its object's front.</summary>
    /// <param name="above">Height above the object.</param>
    public static SpriteRenderer Lay(this SceneObject parent, string name, Material look, float size, Colour colour, float above, float ahead = 0)
    {
        SceneObject place = parent.AddChild(name, new Vector3(0, above, ahead));
        place.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2);
        return place.Add(new SpriteRenderer(look, new Vector2(size)) { Colour = colour, Order = Order, Visible = false });
    }
}
