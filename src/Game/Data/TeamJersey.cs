using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

public enum TeamJerseyType { Dark, Light }

public enum KitPattern { Plain, Stripes, Hoop, Hoops, Sash, Half, Chevron }

/// <summary>What a kit is painted from. The second colour makes the pattern, the collar, the cuffs and the sock tops.</summary>
public sealed record KitRecipe(KitPattern Pattern, Colour First, Colour Second, Colour Shorts, Colour Socks)
{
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
        float fromGrass = MathF.Min(Distance(Cloth, Lawn), Distance(other.Cloth, Lawn)) / grass;
        return MathF.Min(fromEachOther, fromGrass);
    }

    /// <summary>How well the eye tells two men apart from afar: below about 1 it has to look twice.</summary>
    public float Contrast(KitRecipe other)
    {
        Colour a = Shirt.Mix(Shorts, 0.3f), b = other.Shirt.Mix(other.Shorts, 0.3f);
        return 2 * MathF.Abs(a.Lightness - b.Lightness) + Distance(a, b);
    }

    private bool IsHalfAndHalf => Pattern is KitPattern.Stripes or KitPattern.Hoops or KitPattern.Half;

    /// <summary>The shirt from afar, all its colours run together.</summary>
    private Colour Shirt => First.Mix(Second, Pattern == KitPattern.Plain ? 0 : IsHalfAndHalf ? 0.5f : 0.25f);
    /// <summary>What most of it is made of.</summary>
    private Colour Cloth => IsHalfAndHalf ? Shirt : First;

    /// <summary>Of the shirt, 0 to 1 in even steps for the eye.</summary>
    [JsonIgnore] public float Lightness
    {
        get
        {
            float light = 0.2126f * Linear(Shirt.R) + 0.7152f * Linear(Shirt.G) + 0.0722f * Linear(Shirt.B);
            return light > 0.008856f ? 1.16f * MathF.Cbrt(light) - 0.16f : 9.033f * light;

            static float Linear(float v) => v <= 0.04045f ? v / 12.92f : MathF.Pow((v + 0.055f) / 1.055f, 2.4f);
        }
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
    /// <summary>A picture of the worn shirt for the screens.</summary>
    [JsonIgnore] public Texture RenderSprite => field ??= new Texture($"Kits/{PictureName}-preview");
}
