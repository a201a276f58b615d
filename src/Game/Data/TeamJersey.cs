using System.Numerics;
using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

public enum TeamJerseyType { Dark, Light }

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

    /// <summary>How well the eye tells two men apart from afar, by light and by hue: below about 1 it has to look twice.</summary>
    public float Contrast(KitRecipe other)
    {
        const float clearly = 0.25f;
        return Vector3.Distance(Seen(Shirt.Mix(Shorts, 0.2f)), Seen(other.Shirt.Mix(other.Shorts, 0.2f))) / clearly;
    }

    /// <summary>The shirt from afar: two halves run together, a sash or a hoop is too small to count.</summary>
    private Colour Shirt => First.Mix(Second, Pattern is KitPattern.Stripes or KitPattern.Hoops or KitPattern.Half ? 0.5f : 0);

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

/// <summary>A kit. Opponents are told apart by lightness, so each is dark or light.</summary>
public sealed class TeamJersey
{
    [JsonRequired] public TeamJerseyType Type { get; init; }
    /// <summary>Of the name and number on the back.</summary>
    [JsonPropertyName("nameColor"), JsonRequired] public Colour NameColor { get; init; } = Colour.White;
    [JsonRequired] public KitRecipe Kit { get; init; } = new(KitPattern.Plain, Colour.White, Colour.Black, Colour.White, Colour.White);

    /// <summary>"3-home": file name of the painted kit.</summary>
    [JsonIgnore] public string PictureName { get; internal set; } = "";

    [JsonIgnore] public Texture Texture => field ??= new Texture($"Kits/{PictureName}");
    /// <summary>Only of kits that are sold and won: somebody who wears it, from head to hem.</summary>
    [JsonIgnore] public Texture Worn => field ??= new Texture($"Kits/{PictureName}-worn");
    /// <summary>The shirt laid flat, as small as a button.</summary>
    [JsonIgnore] public Texture RenderSprite => field ??= new Texture($"Kits/{PictureName}-preview");
}
