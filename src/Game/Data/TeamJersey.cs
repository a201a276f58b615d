using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

public enum TeamJerseyType { Dark, Light }

public enum KitPattern { Plain, Stripes, Hoop, Hoops, Sash, Half, Chevron }

/// <summary>What a kit is painted from. The second colour makes the pattern, the collar, the cuffs and the sock tops.</summary>
public sealed record KitRecipe(KitPattern Pattern, Colour First, Colour Second, Colour Shorts, Colour Socks)
{
    /// <summary>How well the eye tells two men apart from afar: below about 1 it has to look twice.</summary>
    public float Contrast(KitRecipe other)
    {
        Colour a = FromAfar, b = other.FromAfar;
        return 2 * MathF.Abs(a.Lightness - b.Lightness) + MathF.Abs(a.R - b.R) + MathF.Abs(a.G - b.G) + MathF.Abs(a.B - b.B);
    }

    private Colour FromAfar => First.Mix(Second, Pattern switch
    {
        KitPattern.Plain => 0, KitPattern.Hoop or KitPattern.Sash or KitPattern.Chevron => 0.25f, _ => 0.5f,
    }).Mix(Shorts, 0.3f);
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
