using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Data;

/// <summary>What kind of thing was acquired. Stored as a number.</summary>
public enum CosmeticProductType { Kit, Energy, ExclusiveKit }

/// <summary>A kit that all of the player's teams may wear once he owns it.</summary>
public sealed class CosmeticDefinition
{
    /// <summary>Unique across the whole game. 1 and 2 aren't shop kits: the club career uses them for a club's own kits.</summary>
    [JsonPropertyName("id"), JsonRequired] public int ID { get; init; }
    [JsonRequired] public string Name { get; init; } = "";
    /// <summary>Its card says "new" until it is bought.</summary>
    public bool IsNew { get; set; }
    [JsonRequired] public TeamJersey Kit { get; init; } = new();

    [JsonIgnore] public CosmeticProductType Type { get; internal set; }
    /// <summary>0: not for sale.</summary>
    [JsonIgnore] public int Price { get; internal set; }
}

/// <summary>Kits for sale, in shop order with rising prices, and kits that can only be won.</summary>
public sealed class ShopDatabase : IJsonOnDeserialized
{
    [JsonInclude, JsonPropertyName("cosmetics"), JsonRequired] internal CosmeticDefinition[] Cosmetics { get; init; } = [];
    [JsonInclude, JsonPropertyName("exclusives"), JsonRequired] internal CosmeticDefinition[] Exclusives { get; init; } = [];

    [JsonIgnore] public IEnumerable<CosmeticDefinition> AllCosmetics => Cosmetics;
    [JsonIgnore] public IEnumerable<CosmeticDefinition> AllExclusives => Exclusives;

    /// <summary>Finds any kit, whether sold or won. Null if the id is unknown.</summary>
    public CosmeticDefinition? GetKitById(int id) => Array.Find(Cosmetics, c => c.ID == id) ?? Array.Find(Exclusives, c => c.ID == id);

    void IJsonOnDeserialized.OnDeserialized()
    {
        for (int i = 0; i < Cosmetics.Length; i++) Cosmetics[i].Price = Core.cosmeticKitBasePrice + Core.cosmeticKitPriceStep * i;
        foreach (CosmeticDefinition won in Exclusives) won.Type = CosmeticProductType.ExclusiveKit;
        foreach (CosmeticDefinition kit in (CosmeticDefinition[])[.. Cosmetics, .. Exclusives]) kit.Kit.PictureName = $"shop{kit.ID}";
    }
}
