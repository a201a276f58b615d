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

    /// <summary>In the order in which they were acquired.</summary>
    public IEnumerable<CosmeticDefinition> GetUnlockedKits() =>
        from id in save?.Cosmetics.Keys ?? Enumerable.Empty<int>() let kit = Database.Shop?.GetKitById(id) where kit != null select kit;

    /// <summary>The cheapest kit not owned yet: something to save for. Null if the player has them all.</summary>
    public CosmeticDefinition? NextKit => Database.Shop?.AllCosmetics.FirstOrDefault(kit => !IsPurchased(kit.ID));

    /// <summary>The most expensive kit not owned yet: something to dream of.</summary>
    public CosmeticDefinition? GetLockedExpensiveKit() => Database.Shop?.AllCosmetics.LastOrDefault(kit => !IsPurchased(kit.ID));

    /// <summary>Gives the player a kit. Returns false if he already has it, if it doesn't exist, or if nothing can be saved now.</summary>
    public bool SetCosmetic(int kitId)
    {
        if (save == null || HasLoadError || IsPurchased(kitId) || Database.Shop?.GetKitById(kitId) is not { } kit) return false;
        save.Cosmetics.Add(kitId, new Cosmetic(kitId, kit.Type));
        return SaveProgress();
    }

    /// <summary>Buys a kit. Payment and purchase are saved together.</summary>
    public bool Buy(CosmeticDefinition kit)
    {
        if (kit.Price <= 0 || Currency.Instance.Coins < kit.Price || !Currency.Instance.Save() || !SetCosmetic(kit.ID)) return false;
        Currency.Instance.UpdateByValue(-kit.Price);
        return true;
    }
}
