using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Data;

/// <summary>What a thing was when it was acquired; stored as a number.</summary>
public enum CosmeticProductType { Kit, Energy, ExclusiveKit }

/// <summary>A kit that any team of the player's may wear once he owns it.</summary>
public sealed class CosmeticDefinition
{
    /// <summary>One number means one kit everywhere. 1 and 2 are no kits of the shop: so the club career calls a club's own two.</summary>
    [JsonPropertyName("id"), JsonRequired] public int ID { get; init; }
    [JsonRequired] public string Name { get; init; } = "";
    /// <summary>The card says so until it is bought.</summary>
    public bool IsNew { get; set; }
    [JsonRequired] public TeamJersey Kit { get; init; } = new();

    [JsonIgnore] public CosmeticProductType Type { get; internal set; }
    /// <summary>0: it cannot be bought.</summary>
    [JsonIgnore] public int Price { get; internal set; }
}

/// <summary>The kits for sale in the order of the shop, each dearer than the one before, and those that are won.</summary>
public sealed class ShopDatabase : IJsonOnDeserialized
{
    [JsonInclude, JsonPropertyName("cosmetics"), JsonRequired] internal CosmeticDefinition[] Cosmetics { get; init; } = [];
    [JsonInclude, JsonPropertyName("exclusives"), JsonRequired] internal CosmeticDefinition[] Exclusives { get; init; } = [];

    [JsonIgnore] public IEnumerable<CosmeticDefinition> AllCosmetics => Cosmetics;
    [JsonIgnore] public IEnumerable<CosmeticDefinition> AllExclusives => Exclusives;

    /// <summary>Sold or won; null for a number that no kit has.</summary>
    public CosmeticDefinition? GetKitById(int id) => Array.Find(Cosmetics, c => c.ID == id) ?? Array.Find(Exclusives, c => c.ID == id);

    void IJsonOnDeserialized.OnDeserialized()
    {
        for (int i = 0; i < Cosmetics.Length; i++) Cosmetics[i].Price = Core.cosmeticKitBasePrice + Core.cosmeticKitPriceStep * i;
        foreach (CosmeticDefinition won in Exclusives) won.Type = CosmeticProductType.ExclusiveKit;
        foreach (CosmeticDefinition kit in (CosmeticDefinition[])[.. Cosmetics, .. Exclusives]) kit.Kit.PictureName = $"shop{kit.ID}";
    }
}
