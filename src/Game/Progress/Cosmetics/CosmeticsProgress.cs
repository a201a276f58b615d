namespace Corvane.Dravolin.Progress.Cosmetics;

/// <summary>The kits that the player has bought or won, for all his teams.</summary>
public sealed class CosmeticsProgress : IGameModeProgressNoKit
{
    private CosmeticsProgressSave? save;

    protected override string SaveFileName => Core.CosmeticsSaveFileName;
    protected override string ProgressIndexKey => Core.CosmeticsProgressIndexKey;
    protected override string? VersionKey => Core.CosmeticsVersionKey;
    protected override object? Record => save;
    public override int CurrentVersion => 2;

    public static CosmeticsProgress Instance => ProgressManager.Instance.Get<CosmeticsProgress>();

    public override void Create() => save = new CosmeticsProgressSave { Version = CurrentVersion };
    public override bool LoadProgress(bool force) => LoadProgress(ref save, force);

    public bool IsPurchased(int kitId) => save?.Cosmetics.ContainsKey(kitId) == true;

    /// <summary>In the order in which they came.</summary>
    public IEnumerable<CosmeticDefinition> GetUnlockedKits() =>
        from id in save?.Cosmetics.Keys ?? Enumerable.Empty<int>() let kit = Database.Shop?.GetKitById(id) where kit != null select kit;

    /// <summary>The cheapest one that is still to be bought: to save for. None: he has them all.</summary>
    public CosmeticDefinition? NextKit => Database.Shop?.AllCosmetics.FirstOrDefault(kit => !IsPurchased(kit.ID));

    /// <summary>The dearest one that is still to be bought: to dream of.</summary>
    public CosmeticDefinition? GetLockedExpensiveKit() => Database.Shop?.AllCosmetics.LastOrDefault(kit => !IsPurchased(kit.ID));

    /// <summary>From now on it is the player's. False when it was before, when there is none, or when nothing can be saved now.</summary>
    public bool SetCosmetic(int kitId)
    {
        if (save == null || HasLoadError || IsPurchased(kitId) || Database.Shop?.GetKitById(kitId) is not { } kit) return false;
        save.Cosmetics.Add(kitId, new Cosmetic(kitId, kit.Type));
        return SaveProgress();
    }

    /// <summary>Paid and owned in one stroke, or neither.</summary>
    public bool Buy(CosmeticDefinition kit)
    {
        if (kit.Price <= 0 || Currency.Instance.Coins < kit.Price || !Currency.Instance.Save() || !SetCosmetic(kit.ID)) return false;
        Currency.Instance.UpdateByValue(-kit.Price);
        return true;
    }
}
