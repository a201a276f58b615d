using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

public enum TeamJerseyType { Dark, Light }

/// <summary>A kit. Opponents are told apart by lightness, so each is dark or light.</summary>
public sealed class TeamJersey
{
    [JsonRequired] public TeamJerseyType Type { get; init; }
    /// <summary>Of the name and number on the back.</summary>
    [JsonPropertyName("nameColor"), JsonRequired] public Colour NameColor { get; init; } = Colour.White;
    [JsonRequired] public KitRecipe Kit { get; init; } = new(KitPattern.Plain, Colour.White, Colour.Black, Colour.White, Colour.White);

    /// <summary>"3-home": file name of the painted kit.</summary>
    [JsonIgnore] public string PictureName { get; internal set; } = "";

    /// <summary>Of the number on the shorts: the same, unless it would vanish there.</summary>
    [JsonIgnore]
    public Colour ShortsNumberColor => KitRecipe.Distance(NameColor, Kit.Shorts) > 0.8f ? NameColor
        : Kit.Shorts.Lightness > 0.5f ? Colour.Hex("#141A33") : Colour.White;

    [JsonIgnore] public Texture Texture => field ??= new Texture($"Kits/{PictureName}");
    /// <summary>Only of kits that are sold and won: somebody who wears it, from head to hem.</summary>
    [JsonIgnore] public Texture Worn => field ??= new Texture($"Kits/{PictureName}-worn");
    /// <summary>The shirt laid flat, as small as a button.</summary>
    [JsonIgnore] public Texture RenderSprite => field ??= new Texture($"Kits/{PictureName}-preview");
}
