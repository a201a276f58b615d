using System.Text.Json.Serialization;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

public enum TeamType { Nation, Club }

[Flags]
public enum TeamTypeFlag { None = 0, Copa = 1, Europe = 2, America = 4, Other = 8, LoC = 16, Euro = 32, Qatar = 64 }

/// <summary>The national association a club belongs to.</summary>
public enum UEFAAssociation
{
    Unknown, Spain, England, Germany, Russia, Belgium, Serbia, France, Italy, Ukraine, Netherlands, Turkey, Portugal, Greece,
    Croatia, Austria, CzechRepublic, Hungary, Denmark, Sweden, Switzerland, Scotland, Israel, SaudiArabia,
}

/// <summary>A club or a nation. Clubs have their names in the data, nations in the translated texts.</summary>
public sealed class TeamDefinition : IJsonOnDeserialized
{
    public const string LocNameFormat = "nation_{0}";

    [JsonPropertyName("name")] public string RawName { get; set; } = "";
    [JsonInclude, JsonPropertyName("shortName")] internal string RawShortName { get; set; } = "";
    /// <summary>Three letters for the scoreboard, the same in all languages.</summary>
    [JsonRequired] public string ShortestName { get; init; } = "";

    [JsonPropertyName("id"), JsonRequired] public int ID { get; init; }
    /// <summary>Look of players who don't have their own. Below 1: none.</summary>
    public int FaceId { get; init; }
    public int SelectionFaceId { get; init; }
    [JsonRequired] public int Nationality { get; init; }
    public UEFAAssociation Association { get; init; }
    [JsonRequired] public TeamType Type { get; init; }
    [JsonInclude, JsonPropertyName("typeFlag"), JsonRequired] internal TeamTypeFlag TypeFlag { get; init; }

    /// <summary>How a club's crest is drawn. Nations have a <see cref="FlagCode"/> instead.</summary>
    public CrestRecipe? Crest { get; init; }
    public string? FlagCode { get; init; }

    [JsonPropertyName("color")] public Colour FlagColor { get; set; } = new(0, 230 / 255f, 235 / 255f, 80 / 255f);
    public Colour AlternateColor { get; set; } = new(1, 1, 1, 80 / 255f);
    [JsonRequired] public TeamJersey HomeJersey { get; init; } = new();
    [JsonRequired] public TeamJersey AwayJersey { get; init; } = new();
    [JsonInclude, JsonRequired] public TeamAttributes Stats { get; internal set; } = new();

    [JsonIgnore] public string Name => Type == TeamType.Club ? RawName : Loc.Get(string.Format(LocNameFormat, ID), "");

    [JsonIgnore]
    public string ShortName =>
        RawShortName.Length == 0 ? Name : Type == TeamType.Club ? RawShortName : Loc.Get(RawShortName);

    /// <summary>The crest or flag.</summary>
    [JsonIgnore] public Texture Flag => field ??= new Texture(Type == TeamType.Club ? $"Crests/{ID}" : $"Flags/{FlagCode}");
    [JsonIgnore] public Texture AlternateFlag => Flag;

    public bool HasType(TeamTypeFlag t) => (TypeFlag & t) != 0;

    public string GetTypeName() =>
        HasType(TeamTypeFlag.Europe) ? Loc.Get("label_europe") :
        HasType(TeamTypeFlag.America) ? Loc.Get("label_america") :
        HasType(TeamTypeFlag.Other) ? Loc.Get("label_others") : "No group type!";

    /// <summary>The same team with different strength.</summary>
    public TeamDefinition As(TeamAttributes stats)
    {
        var team = (TeamDefinition)MemberwiseClone();
        team.Stats = stats;
        return team;
    }

    /// <summary>The kit that contrasts with a dark or light opponent.</summary>
    public TeamJersey GetCorrectJersey(TeamJerseyType otherJersey) => HomeJersey.Type == otherJersey ? AwayJersey : HomeJersey;

    /// <summary>Tells the kits which team they belong to, because their textures are named after it.</summary>
    void IJsonOnDeserialized.OnDeserialized()
    {
        HomeJersey.PictureName = $"{ID}-home";
        AwayJersey.PictureName = $"{ID}-away";
    }
}

/// <summary>From 10 to 99.</summary>
public sealed class TeamAttributes
{
    public int Attack { get; set; } = 75;
    public int Midfield { get; set; } = 75;
    public int Defense { get; set; } = 75;

    [JsonIgnore] public int Overall => (Attack + Midfield + Defense) / 3;
}

/// <summary>A club's crest: its shape and pattern by number, and its charge by name.</summary>
public sealed record CrestRecipe(int Shape, int Pattern, string Charge, Colour Field, Colour Second, Colour ChargeColour, Colour Border);
