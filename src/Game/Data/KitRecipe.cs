using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

/// <summary>What a kit is painted from. The second colour makes the pattern, the collar, the cuffs and the sock tops.</summary>
public sealed record KitRecipe(KitPattern Pattern, Colour First, Colour Second, Colour Shorts, Colour Socks)
{
    /// <summary>Only some patterns have one.</summary>
    public Colour? Third { get; set; }

    /// <summary>What the lighter bands of the grass look like in the sun.</summary>
    internal static readonly Colour Lawn = Colour.Hex("#62A34B");

    private static readonly Colour Snow = Colour.Hex("#B2C7CE");

    /// <summary>
    /// Whether two teams are told apart also by those who see no red and green, and neither vanishes on the grass: from 1 on. For them
    /// light stands against dark, and yellow against blue.
    /// </summary>
    public float ApartFrom(KitRecipe other)
    {
        const float enough = 0.25f;
        Vector3 difference = Seen(Shirt) - Seen(other.Shirt);
        float fromEachOther = new Vector2(difference.X, difference.Z / 2).Length() / enough;
        return MathF.Min(fromEachOther, MathF.Min(FromGrass, other.FromGrass));
    }

    /// <summary>Sand, beige and pale yellow are colours of skin: from afar he seems to wear nothing.</summary>
    [JsonIgnore]
    public bool LooksBare
    {
        get
        {
            const float reddest = 0.2f, palest = 0.2f, fullest = 0.8f;
            (float red, float green, float blue) = (First.R, First.G, First.B);
            return red > green && green - blue > reddest * (red - blue) && (red - blue) / red is > palest and < fullest;
        }
    }

    /// <summary>
    /// How well the eye tells two men apart from afar, by light and by hue: below about 1 it has to look twice. Most of a man is
    /// shirt, but shorts of another colour help.
    /// </summary>
    public float Contrast(KitRecipe other)
    {
        const float shorts = 0.2f;
        return MathF.Sqrt((1 - shorts) * Difference(Shirt, other.Shirt) + shorts * Difference(Shorts, other.Shorts)) / Clearly;
    }

    /// <summary>Squared. Slate beside royal blue: however much stronger one of them is, from afar both are blue.</summary>
    private static float Difference(Colour a, Colour b)
    {
        const float related = 0.8f, strengthCounts = 0.4f;
        Vector3 between = Seen(a) - Seen(b);
        return (IsSameHue(a, b, related) ? between * new Vector3(1, strengthCounts, strengthCounts) : between).LengthSquared();
    }

    /// <summary>Royal blue beside teal: other hues, and yet at a glance both are dark and cold.</summary>
    public bool IsAsBlue(KitRecipe other)
    {
        const float light = 0.3f;
        return IsBlue(Shirt) && IsBlue(other.Shirt) && MathF.Abs(Lightness - other.Lightness) < light;

        static bool IsBlue(Colour shirt) => Seen(shirt) is { Z: < -0.12f };
    }

    /// <summary>Navy with yellow shorts against yellow with navy ones: where men stand close, one looks twice whose leg it is.</summary>
    public bool Mirrors(KitRecipe other)
    {
        const float alike = 0.2f;
        return Difference(First, other.Shorts) < alike * alike && Difference(other.First, Shorts) < alike * alike;
    }

    private const float Clearly = 0.25f;

    /// <summary>
    /// The same for a man whose shirt alone says who he is, as a keeper's among those who attack him: also the colour that a pattern lies
    /// on must be another one.
    /// </summary>
    public float ShirtContrast(KitRecipe other) =>
        MathF.Min(Contrast(other),
            MathF.Min(Vector3.Distance(Seen(First), Seen(other.First)), Vector3.Distance(Seen(Shirt), Seen(other.Shirt))) / Clearly);

    /// <summary>Pink beside pale pink: far apart in light, and yet one takes both for the same team.</summary>
    public bool SharesHue(KitRecipe other) => IsSameHue(First, other.First);

    /// <summary>Yellow beside blue with yellow shorts: in their second colour he still seems to belong to them.</summary>
    public bool TakesSecondColour(KitRecipe other) => IsSameHue(First, other.Second) || IsSameHue(First, other.Shorts);

    /// <param name="alike">Cosine of the angle between them on the wheel of colours.</param>
    private static bool IsSameHue(Colour a, Colour b, float alike = 0.95f)
    {
        const float grey = 0.12f;
        Vector3 mine = Seen(a) with { X = 0 }, theirs = Seen(b) with { X = 0 };
        return mine.Length() > grey && theirs.Length() > grey && Vector3.Dot(Vector3.Normalize(mine), Vector3.Normalize(theirs)) > alike;
    }

    /// <summary>
    /// How much of the second and the third colour the eye sees in a shirt far away; measured on men photographed forty points tall, from
    /// before and behind.
    /// </summary>
    private static readonly Dictionary<KitPattern, (float Second, float Third)> Covers = new()
    {
        [KitPattern.Plain] = (0, 0), [KitPattern.Sleeves] = (0, 0), // the body has one colour
        [KitPattern.Hoop] = (0.2f, 0), [KitPattern.Sash] = (0.2f, 0), [KitPattern.Chevron] = (0.15f, 0), [KitPattern.Half] = (0.5f, 0),
        [KitPattern.Hoops] = (0.5f, 0), [KitPattern.Stripes] = (0.5f, 0), [KitPattern.Aurora] = (0.2f, 0.15f),
        [KitPattern.Belts] = (0.05f, 0.15f), [KitPattern.Blossom] = (0.15f, 0), [KitPattern.Bolt] = (0.4f, 0),
        [KitPattern.Braid] = (0.1f, 0), [KitPattern.Breton] = (0.35f, 0), [KitPattern.Brush] = (0.35f, 0),
        [KitPattern.Camo] = (0.05f, 0.2f), [KitPattern.Candy] = (0.35f, 0), [KitPattern.Checks] = (0.5f, 0),
        [KitPattern.Circuit] = (0.05f, 0), [KitPattern.Comet] = (0.15f, 0), [KitPattern.Diamonds] = (0.2f, 0.15f),
        [KitPattern.Facets] = (0.2f, 0.25f), [KitPattern.Fade] = (0.3f, 0), [KitPattern.Feathers] = (0.3f, 0.05f),
        [KitPattern.Flames] = (0.1f, 0), [KitPattern.Frost] = (0.05f, 0.05f), [KitPattern.Galaxy] = (0.25f, 0.05f),
        [KitPattern.Halftone] = (0.35f, 0), [KitPattern.Honeycomb] = (0.3f, 0), [KitPattern.Laurel] = (0.05f, 0.05f),
        [KitPattern.Leaves] = (0.55f, 0.1f), [KitPattern.Marble] = (0.05f, 0.2f), [KitPattern.Mosaic] = (0, 0.4f),
        [KitPattern.Patchwork] = (0.4f, 0.3f), [KitPattern.Peaks] = (0.1f, 0.1f), [KitPattern.Pinstripes] = (0.1f, 0),
        [KitPattern.Pixels] = (0.1f, 0.05f), [KitPattern.Rays] = (0.45f, 0), [KitPattern.Rings] = (0.2f, 0.25f),
        [KitPattern.Scales] = (0.65f, 0), [KitPattern.Skyline] = (0.25f, 0), [KitPattern.Splash] = (0.1f, 0.1f),
        [KitPattern.Stars] = (0.05f, 0), [KitPattern.Swirl] = (0.05f, 0.1f), [KitPattern.Tartan] = (0.55f, 0),
        [KitPattern.Teeth] = (0, 0.05f), [KitPattern.Tiger] = (0.1f, 0), [KitPattern.Waves] = (0.25f, 0),
        [KitPattern.Web] = (0.05f, 0.1f), [KitPattern.Wings] = (0.3f, 0.15f), [KitPattern.Zigzag] = (0.35f, 0),
    };

    /// <summary>One knows what its pattern looks like from afar, and so with whom it is mixed up.</summary>
    [JsonIgnore] public bool IsMeasured => Covers.ContainsKey(Pattern);

    /// <summary>The shirt from afar.</summary>
    private Colour Shirt
    {
        get
        {
            (float second, float third) = Covers[Pattern];
            return First.Mix(Second, second / (1 - third)).Mix(Third ?? Second, third);
        }
    }

    /// <summary>From 1 on one finds him there.</summary>
    [JsonIgnore] public float FromGrass => Vector3.Distance(Seen(Shirt), Seen(Lawn)) / 0.4f;

    [JsonIgnore] public float FromSnow => Vector3.Distance(Seen(Shirt), Seen(Snow)) / 0.35f;

    /// <summary>Of the shirt, 0 to 1 in even steps for the eye.</summary>
    [JsonIgnore] public float Lightness => Seen(Shirt).X;

    /// <summary>Lightness, red against green, yellow against blue: the same distance looks the same to the eye (CIE L*a*b*, 0 to 1).</summary>
    private static Vector3 Seen(Colour c)
    {
        float r = Linear(c.R), g = Linear(c.G), b = Linear(c.B);
        float x = Curve(0.4339f * r + 0.3762f * g + 0.1899f * b), z = Curve(0.0178f * r + 0.1095f * g + 0.8727f * b);
        float y = Curve(0.2126f * r + 0.7152f * g + 0.0722f * b);
        return new Vector3(1.16f * y - 0.16f, 5 * (x - y), 2 * (y - z));

        static float Linear(float v) => v <= 0.04045f ? v / 12.92f : MathF.Pow((v + 0.055f) / 1.055f, 2.4f);
        static float Curve(float v) => v > 0.008856f ? MathF.Cbrt(v) : 7.787f * v + 16 / 116f;
    }

    /// <summary>0 for the same colour, 3 from black to white.</summary>
    internal static float Distance(Colour a, Colour b) => MathF.Abs(a.R - b.R) + MathF.Abs(a.G - b.G) + MathF.Abs(a.B - b.B);
}
