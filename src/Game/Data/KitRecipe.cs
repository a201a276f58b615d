using System.Numerics;
using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

/// <summary>What a kit is painted from. The second colour makes the pattern, the collar, the cuffs and the sock tops.</summary>
public sealed record KitRecipe(KitPattern Pattern, Colour First, Colour Second, Colour Shorts, Colour Socks)
{
    /// <summary>Only some patterns have one.</summary>
    public Colour? Third { get; set; }

    /// <summary>What the grass looks like in the floodlights.</summary>
    internal static readonly Colour Lawn = Colour.Hex("#299D45");

    /// <summary>
    /// Whether two teams are told apart at a glance, in rain and by those who see no colours: from 1 on. Their shirts differ by
    /// a quarter of lightness then, and neither vanishes on the grass.
    /// </summary>
    public float ApartFrom(KitRecipe other)
    {
        const float lightness = 0.25f, grass = 0.5f;
        float fromEachOther = MathF.Abs(Lightness - other.Lightness) / lightness;
        float fromGrass = MathF.Min(Distance(Shirt, Lawn), Distance(other.Shirt, Lawn)) / grass;
        return MathF.Min(fromEachOther, fromGrass);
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

    /// <summary>How well the eye tells two men apart from afar, by light and by hue: below about 1 it has to look twice.</summary>
    public float Contrast(KitRecipe other)
    {
        const float clearly = 0.25f;
        return Vector3.Distance(Seen(Shirt.Mix(Shorts, 0.2f)), Seen(other.Shirt.Mix(other.Shorts, 0.2f))) / clearly;
    }

    /// <summary>
    /// How much of the shirt the second and the third colour cover, as an eye far away mixes them; measured on painted kits. A sash or a
    /// hoop is too small to count.
    /// </summary>
    private static readonly Dictionary<KitPattern, (float Second, float Third)> Covers = new()
    {
        [KitPattern.Half] = (0.5f, 0), [KitPattern.Hoops] = (0.5f, 0), [KitPattern.Stripes] = (0.5f, 0),
        [KitPattern.Aurora] = (0.3f, 0.2f), [KitPattern.Belts] = (0.35f, 0), [KitPattern.Blossom] = (0.1f, 0.05f),
        [KitPattern.Bolt] = (0.6f, 0), [KitPattern.Braid] = (0.4f, 0.05f), [KitPattern.Breton] = (0.2f, 0.05f),
        [KitPattern.Brush] = (0.2f, 0.05f), [KitPattern.Camo] = (0.05f, 0.3f), [KitPattern.Candy] = (0.2f, 0),
        [KitPattern.Checks] = (0.3f, 0), [KitPattern.Circuit] = (0.25f, 0), [KitPattern.Comet] = (0.25f, 0.1f),
        [KitPattern.Diamonds] = (0.35f, 0.2f), [KitPattern.Facets] = (0.4f, 0), [KitPattern.Fade] = (0.25f, 0.3f),
        [KitPattern.Feathers] = (0.3f, 0.3f), [KitPattern.Flames] = (0.3f, 0.25f), [KitPattern.Frost] = (0.1f, 0),
        [KitPattern.Galaxy] = (0.25f, 0.2f), [KitPattern.Halftone] = (0.3f, 0.05f), [KitPattern.Honeycomb] = (0.3f, 0.4f),
        [KitPattern.Laurel] = (0.15f, 0.2f), [KitPattern.Leaves] = (0.4f, 0.35f), [KitPattern.Marble] = (0.05f, 0.2f),
        [KitPattern.Mosaic] = (0.15f, 0.4f), [KitPattern.Patchwork] = (0.35f, 0.3f), [KitPattern.Peaks] = (0.25f, 0.1f),
        [KitPattern.Pinstripes] = (0.25f, 0), [KitPattern.Pixels] = (0.45f, 0.3f), [KitPattern.Rays] = (0.7f, 0),
        [KitPattern.Rings] = (0.1f, 0.1f), [KitPattern.Scales] = (0.25f, 0.35f), [KitPattern.Skyline] = (0.2f, 0.1f),
        [KitPattern.Splash] = (0.1f, 0.05f), [KitPattern.Stars] = (0.3f, 0), [KitPattern.Swirl] = (0.4f, 0),
        [KitPattern.Tartan] = (0.4f, 0.2f), [KitPattern.Teeth] = (0.25f, 0.25f), [KitPattern.Tiger] = (0.1f, 0),
        [KitPattern.Waves] = (0.45f, 0.1f), [KitPattern.Web] = (0.25f, 0), [KitPattern.Wings] = (0.1f, 0.45f),
        [KitPattern.Zigzag] = (0.2f, 0.05f),
    };

    /// <summary>The shirt from afar.</summary>
    private Colour Shirt
    {
        get
        {
            (float second, float third) = Covers.GetValueOrDefault(Pattern);
            return First.Mix(Second, second / (1 - third)).Mix(Third ?? Second, third);
        }
    }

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
