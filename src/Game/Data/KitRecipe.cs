using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

/// <summary>The colours and pattern of a kit. The second colour is used for the pattern, collar, cuffs and sock tops.</summary>
public sealed record KitRecipe(KitPattern Pattern, Colour First, Colour Second, Colour Shorts, Colour Socks)
{
    /// <summary>Only some patterns use it.</summary>
    public Colour? Third { get; set; }

    /// <summary>Colour of the grass's lighter stripes in the sun.</summary>
    internal static readonly Colour Lawn = Colour.Hex("#62A34B");

    /// <summary>
    /// Whether colour-blind people can tell two teams apart, and see both on the grass: true from 1 on. For them, only light against dark and yellow
    /// against blue make a difference.
    /// </summary>
    public float ApartFrom(KitRecipe other)
    {
        const float enough = 0.25f;
        Vector3 difference = Seen(Shirt) - Seen(other.Shirt);
        float fromEachOther = new Vector2(difference.X, difference.Z / 2).Length() / enough;
        return MathF.Min(fromEachOther, MathF.Min(FromGrass, other.FromGrass));
    }

    /// <summary>Sand, beige and pale yellow look like skin: from afar the player seems to be naked.</summary>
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
    /// How well two players can be told apart from afar, by lightness and hue. Below about 1 people have to look twice. The shirt counts most, but
    /// different shorts help.
    /// </summary>
    public float Contrast(KitRecipe other)
    {
        const float shorts = 0.2f;
        return MathF.Sqrt((1 - shorts) * Difference(Shirt, other.Shirt) + shorts * Difference(Shorts, other.Shorts)) / Clearly;
    }

    /// <summary>Squared. Strength of colour hardly counts: from afar, slate and royal blue are both just blue.</summary>
    private static float Difference(Colour a, Colour b)
    {
        const float related = 0.8f, strengthCounts = 0.4f;
        Vector3 between = Seen(a) - Seen(b);
        return (IsSameHue(a, b, related) ? between * new Vector3(1, strengthCounts, strengthCounts) : between).LengthSquared();
    }

    /// <summary>Both kits are blue, such as royal blue and teal, or sky blue. They have different hues, but look alike at a glance.</summary>
    public bool IsAsBlue(KitRecipe other)
    {
        const float light = 0.45f;
        return IsBlue(Shirt) && IsBlue(other.Shirt) && MathF.Abs(Lightness - other.Lightness) < light;

        static bool IsBlue(Colour shirt) => Seen(shirt) is { Z: < -0.12f };
    }

    /// <summary>
    /// The kits have swapped colours, such as navy with yellow shorts against yellow with navy shorts, or the legs of one look like the other's
    /// shirt, or half of its shirt does. In a crowd, it is hard to see whose leg is whose.
    /// </summary>
    public bool Mirrors(KitRecipe other) =>
        (IsLike(First, other.Shorts) && IsLike(other.First, Shorts)) || HasLegsLike(other.First) || other.HasLegsLike(First)
        || IsHalfLike(other.First) || other.IsHalfLike(First);

    /// <summary>Striped or halved shirts, of which one colour is the whole shirt of the others.</summary>
    private bool IsHalfLike(Colour shirt)
    {
        const float half = 0.4f;
        return Covers[Pattern].Second >= half && (IsLike(First, shirt) || IsLike(Second, shirt));
    }

    /// <summary>White legs go with every shirt.</summary>
    private bool HasLegsLike(Colour shirt)
    {
        const float white = 0.8f;
        return IsLike(Shorts, shirt) && IsLike(Socks, shirt) && Seen(shirt).X < white;
    }

    private static bool IsLike(Colour a, Colour b)
    {
        const float alike = 0.2f;
        return Difference(a, b) < alike * alike;
    }

    private const float Clearly = 0.25f;

    /// <summary>
    /// Contrast of the shirts alone, for example between a goalkeeper and the players around him. The base colours must differ too, not only the
    /// patterns.
    /// </summary>
    public float ShirtContrast(KitRecipe other) =>
        MathF.Min(Contrast(other),
            MathF.Min(Vector3.Distance(Seen(First), Seen(other.First)), Vector3.Distance(Seen(Shirt), Seen(other.Shirt))) / Clearly);

    /// <summary>Both have the same hue, such as pink and pale pink. Even if one is much lighter, they look like one team.</summary>
    public bool SharesHue(KitRecipe other) => IsSameHue(First, other.First);

    /// <summary>
    /// The first colour of one is the second colour of the other, such as yellow against blue with yellow shorts. He still seems to belong to them.
    /// </summary>
    public bool TakesSecondColour(KitRecipe other) => IsSameHue(First, other.Second) || IsSameHue(First, other.Shorts);

    /// <param name="alike">Cosine of the largest angle between two equal hues on the colour wheel.</param>
    private static bool IsSameHue(Colour a, Colour b, float alike = 0.95f)
    {
        const float grey = 0.12f;
        Vector3 mine = Seen(a) with { X = 0 }, theirs = Seen(b) with { X = 0 };
        return mine.Length() > grey && theirs.Length() > grey && Vector3.Dot(Vector3.Normalize(mine), Vector3.Normalize(theirs)) > alike;
    }

    /// <summary>
    /// How much of the second and third colour is visible on a distant shirt. Measured on pictures of players, 40 pixels tall, from the front and the
    /// back.
    /// </summary>
    private static readonly Dictionary<KitPattern, (float Second, float Third)> Covers = new()
    {
        [KitPattern.Plain] = (0, 0), [KitPattern.Sleeves] = (0, 0), // only one colour on the body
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

    /// <summary>The pattern is in the table above, so we know how it looks from afar.</summary>
    [JsonIgnore] public bool IsMeasured => Covers.ContainsKey(Pattern);

    /// <summary>The band across the chest on which the number stands. Null if the pattern has none.</summary>
    [JsonIgnore] public Colour? BehindChestNumber => Pattern is KitPattern.Hoop or KitPattern.Sash or KitPattern.Chevron ? Second : null;

    /// <summary>Average colour of the shirt from afar.</summary>
    private Colour Shirt
    {
        get
        {
            (float second, float third) = Covers[Pattern];
            return First.Mix(Second, second / (1 - third)).Mix(Third ?? Second, third);
        }
    }

    /// <summary>Contrast to the grass. From 1 on, the player is easy to see.</summary>
    [JsonIgnore] public float FromGrass => Vector3.Distance(Seen(Shirt), Seen(Lawn)) / 0.4f;

    /// <summary>Lightness of the shirt as the eye sees it, from 0 to 1.</summary>
    [JsonIgnore] public float Lightness => Seen(Shirt).X;

    /// <summary>Lightness, red to green, and yellow to blue. Equal distances look equally different (CIE L*a*b*, scaled to 0 to 1).</summary>
    private static Vector3 Seen(Colour c)
    {
        float r = Linear(c.R), g = Linear(c.G), b = Linear(c.B);
        float x = Curve(0.4339f * r + 0.3762f * g + 0.1899f * b), z = Curve(0.0178f * r + 0.1095f * g + 0.8727f * b);
        float y = Curve(0.2126f * r + 0.7152f * g + 0.0722f * b);
        return new Vector3(1.16f * y - 0.16f, 5 * (x - y), 2 * (y - z));

        static float Linear(float v) => v <= 0.04045f ? v / 12.92f : MathF.Pow((v + 0.055f) / 1.055f, 2.4f);
        static float Curve(float v) => v > 0.008856f ? MathF.Cbrt(v) : 7.787f * v + 16 / 116f;
    }

    /// <summary>0 for the same colour, 3 between black and white.</summary>
    internal static float Distance(Colour a, Colour b) => MathF.Abs(a.R - b.R) + MathF.Abs(a.G - b.G) + MathF.Abs(a.B - b.B);
}
