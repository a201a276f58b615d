using Type = Corvane.Dravolin.Data.RealCareerCosmeticDefinitionType;

namespace Corvane.Dravolin.Progress.Club;

/// <summary>One that the club has bought.</summary>
public readonly record struct RealCareerCosmeticSimple(int Id, Type Type);

/// <summary>What the club is dressed with. Kits belong to the player and hang in <see cref="CosmeticsProgress"/>, for all his teams.</summary>
public sealed partial class RealCareerProgress
{
    public bool IsOwned(RealCareerCosmeticDefinition item) => item.UseDefault
        || (item.Type == Type.PlayerKits ? CosmeticsProgress.Instance.IsPurchased(item.ID) : save?.IsCosmeticUnlocked(item.ID, item.Type) == true);

    /// <summary>Sold only to clubs that play higher.</summary>
    public bool IsTooHigh(RealCareerCosmeticDefinition item) => item.LeagueUnlock > 0 && save?.MyLeagueId > item.LeagueUnlock;

    /// <summary>He could have it for its price.</summary>
    public bool IsOnSale(RealCareerCosmeticDefinition item) => item.Price > 0 && !IsOwned(item) && !IsTooHigh(item);

    /// <summary>Paid and owned in one stroke, or neither.</summary>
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

    /// <summary>From now on the club shows it. A kit that it wears elsewhere changes places with the one that it replaces.</summary>
    /// <param name="home">Of players' kits: for matches at home.</param>
    public void Use(RealCareerCosmeticDefinition item, bool home)
    {
        if (save == null || !IsOwned(item)) return;
        int before = save.GetUsedCosmeticIdByType(item.Type, home);
        if (item.Type == Type.PlayerKits && save.GetUsedCosmeticIdByType(item.Type, !home) == item.ID)
            save.SetUsedCosmeticIdByType(before, item.Type, !home);
        save.SetUsedCosmeticIdByType(item.ID, item.Type, home);
        SaveProgress();
    }

    /// <summary>Null before the career has begun.</summary>
    public RealCareerCosmeticDefinition? Used(Type type, bool home = true) =>
        save == null ? null : Database.RealCareerCosmetics?.GetCosmeticById(type, save.GetUsedCosmeticIdByType(type, home));
}
