using Type = Corvane.Dravolin.Data.RealCareerCosmeticDefinitionType;

namespace Corvane.Dravolin.Progress.Club;

/// <summary>A cosmetic item that the club has bought.</summary>
public readonly record struct RealCareerCosmeticSimple(int Id, Type Type);

/// <summary>
/// The club's cosmetics. Kits are an exception: they belong to the player, for all his teams, and are stored in <see cref="CosmeticsProgress"/>.
/// </summary>
public sealed partial class RealCareerProgress
{
    public bool IsOwned(RealCareerCosmeticDefinition item) => item.UseDefault
        || (item.Type == Type.PlayerKits ? CosmeticsProgress.Instance.IsPurchased(item.ID) : save?.IsCosmeticUnlocked(item.ID, item.Type) == true);

    /// <summary>The item is only sold to clubs in a higher league.</summary>
    public bool IsTooHigh(RealCareerCosmeticDefinition item) => item.LeagueUnlock > 0 && save?.MyLeagueId > item.LeagueUnlock;

    /// <summary>The player could buy it, if he has the coins.</summary>
    public bool IsOnSale(RealCareerCosmeticDefinition item) => item.Price > 0 && !IsOwned(item) && !IsTooHigh(item);

    /// <summary>Buys an item. Payment and purchase are saved together.</summary>
    public bool BuyCosmetic(RealCareerCosmeticDefinition item)
    {
        if (save == null || HasLoadError || !IsOnSale(item)) return false;
        if (item.Type == Type.PlayerKits) return CosmeticsProgress.Instance.Buy(Database.Shop!.GetKitById(item.ID)!);
        if (Currency.Instance.Coins < item.Price || !Currency.Instance.Save()) return false;
        save.AddCosmetic(item.ID, item.Type);
        SaveProgress();
        Currency.Instance.UpdateByValue(-item.Price);
        return true;
    }

    /// <summary>Puts an item to use. A kit already worn at the other place swaps with the one it replaces.</summary>
    /// <param name="home">For kits: worn in home matches.</param>
    public void Use(RealCareerCosmeticDefinition item, bool home)
    {
        if (save == null || !IsOwned(item)) return;
        int before = save.GetUsedCosmeticIdByType(item.Type, home);
        if (item.Type == Type.PlayerKits && save.GetUsedCosmeticIdByType(item.Type, !home) == item.ID)
            save.SetUsedCosmeticIdByType(before, item.Type, !home);
        save.SetUsedCosmeticIdByType(item.ID, item.Type, home);
        SaveProgress();
    }

    /// <summary>The item in use. Null before the career has started.</summary>
    public RealCareerCosmeticDefinition? Used(Type type, bool home = true) =>
        save == null ? null : Database.RealCareerCosmetics?.GetCosmeticById(type, save.GetUsedCosmeticIdByType(type, home));
}
