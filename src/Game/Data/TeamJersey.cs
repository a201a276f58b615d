using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

public enum TeamJerseyType { Dark, Light }

/// <summary>A kit. Each is classed as dark or light, so that opponents can wear different ones.</summary>
public sealed class TeamJersey
{
    [JsonRequired] public TeamJerseyType Type { get; init; }
    /// <summary>Colour of the name and number on the back.</summary>
    [JsonPropertyName("nameColor"), JsonRequired] public Colour NameColor { get; init; } = Colour.White;
    [JsonRequired] public KitRecipe Kit { get; init; } = new(KitPattern.Plain, Colour.White, Colour.Black, Colour.White, Colour.White);

    /// <summary>File name of the kit's texture, such as "3-home".</summary>
    [JsonIgnore] public string PictureName { get; internal set; } = "";

    /// <summary>Colour of the number on the shorts: the same as on the back, unless it would be invisible there.</summary>
    [JsonIgnore]
    public Colour ShortsNumberColor => KitRecipe.Distance(NameColor, Kit.Shorts) > 0.8f ? NameColor
        : Kit.Shorts.Lightness > 0.5f ? Colour.Hex("#141A33") : Colour.White;

    /// <summary>Colour of the number on the chest: the same as on the back, unless a band in that colour runs behind it.</summary>
    [JsonIgnore]
    public Colour ChestNumberColor => Kit.BehindChestNumber is { } band && Apart(Kit.First, band) > Apart(NameColor, band) ? Kit.First : NameColor;

    private static float Apart(Colour a, Colour b) => MathF.Abs(a.Lightness - b.Lightness);

    [JsonIgnore] public Texture Texture => field ??= new Texture($"Kits/{PictureName}");
    /// <summary>Picture of a player who wears the kit. Only exists for kits that are sold or won.</summary>
    [JsonIgnore] public Texture Worn => field ??= new Texture($"Kits/{PictureName}-worn");
    /// <summary>A small flat picture of the shirt.</summary>
    [JsonIgnore] public Texture RenderSprite => field ??= new Texture($"Kits/{PictureName}-preview");
}
