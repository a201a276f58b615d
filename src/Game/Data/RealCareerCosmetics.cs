using System.Text.Json.Serialization;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Data;

public enum RealCareerCosmeticDefinitionType { None, Logos, Balls, PlayerKits, GoalieKits }

/// <summary>Something to buy for the player's own club: a logo, a ball or a kit.</summary>
public sealed class RealCareerCosmeticDefinition
{
    /// <summary>Item 1 is what every club owns from the start. For outfield kits, 1 and 2 are its home and away kit.</summary>
    [JsonPropertyName("id"), JsonRequired] public int ID { get; init; }
    public int Price { get; set; }
    /// <summary>Only sold while the club plays in this league or a higher one. 0: always.</summary>
    public int LeagueUnlock { get; set; }

    /// <summary>How a logo is drawn.</summary>
    public CrestRecipe? Crest { get; set; }
    public BallRecipe? Ball { get; set; }
    /// <summary>A goalkeeper's kit, or a shop kit.</summary>
    public TeamJersey? Kit { get; set; }

    [JsonIgnore] public RealCareerCosmeticDefinitionType Type { get; internal set; }
    [JsonIgnore] public bool UseDefault => ID == 1 || ID == 2 && Type == RealCareerCosmeticDefinitionType.PlayerKits;
    /// <summary>Won by quests, never sold.</summary>
    [JsonIgnore] public bool IsFromDailyQuests { get; internal init; }

    /// <summary>The crest, or the texture of a ball. Kits have their own textures.</summary>
    [JsonIgnore] public Texture Texture => field ??= new Texture(Type == RealCareerCosmeticDefinitionType.Logos ? $"Crests/logo{ID}" : $"Balls/{ID}");
}

/// <summary>How a ball is painted.</summary>
public sealed record BallRecipe(BallPattern Pattern, Colour First, Colour Second, Colour Third);

/// <summary>Everything that a club can buy. Each list begins with what every club owns.</summary>
public sealed class RealCareerDatabase : IJsonOnDeserialized
{
    [JsonInclude, JsonPropertyName("logos"), JsonRequired] internal RealCareerCosmeticDefinition[] Logos { get; set; } = [];
    [JsonInclude, JsonPropertyName("balls"), JsonRequired] internal RealCareerCosmeticDefinition[] Balls { get; set; } = [];
    [JsonInclude, JsonPropertyName("goalieKits"), JsonRequired] internal RealCareerCosmeticDefinition[] GoalieKits { get; set; } = [];
    [JsonIgnore] internal RealCareerCosmeticDefinition[] PlayerKits { get; private set; } = [];

    public RealCareerCosmeticDefinition[] AllCosmeticsByType(RealCareerCosmeticDefinitionType type) => type switch
    {
        RealCareerCosmeticDefinitionType.Logos => Logos,
        RealCareerCosmeticDefinitionType.Balls => Balls,
        RealCareerCosmeticDefinitionType.PlayerKits => PlayerKits,
        RealCareerCosmeticDefinitionType.GoalieKits => GoalieKits,
        _ => [],
    };

    public RealCareerCosmeticDefinition? GetCosmeticById(RealCareerCosmeticDefinitionType type, int id) =>
        Array.Find(AllCosmeticsByType(type), c => c.ID == id);

    /// <summary>Adds all shop kits, with the same ids and prices.</summary>
    internal void Add(ShopDatabase shop) => PlayerKits =
    [
        .. new[] { 1, 2 }.Select(id => new RealCareerCosmeticDefinition { ID = id, Type = RealCareerCosmeticDefinitionType.PlayerKits }),
        .. from kit in shop.AllCosmetics.Concat(shop.AllExclusives)
           select new RealCareerCosmeticDefinition
           {
               ID = kit.ID, Type = RealCareerCosmeticDefinitionType.PlayerKits, Price = kit.Price, Kit = kit.Kit,
               IsFromDailyQuests = kit.Type == CosmeticProductType.ExclusiveKit,
           },
    ];

    void IJsonOnDeserialized.OnDeserialized()
    {
        Logos = Complete(Logos, RealCareerCosmeticDefinitionType.Logos);
        Balls = Complete(Balls, RealCareerCosmeticDefinitionType.Balls);
        GoalieKits = Complete(GoalieKits, RealCareerCosmeticDefinitionType.GoalieKits);
        foreach (RealCareerCosmeticDefinition item in GoalieKits)
            if (item.Kit != null) item.Kit.PictureName = $"keeper{item.ID}";

        static RealCareerCosmeticDefinition[] Complete(RealCareerCosmeticDefinition[] sold, RealCareerCosmeticDefinitionType type)
        {
            foreach (RealCareerCosmeticDefinition item in sold) item.Type = type;
            return [new() { ID = 1, Type = type }, .. sold];
        }
    }
}
