namespace Corvane.Dravolin.Menu.Teams;

/// <summary>The kits that can be tried on, in the order in which a tap goes through them.</summary>
public sealed class KitCycle
{
    /// <param name="Id">Id of a special kit. 0 for the team's own two.</param>
    public readonly record struct Kit(KitType Type, int Id, bool IsForSale = false);

    private readonly List<Kit> kits = [new(KitType.Home, 0), new(KitType.Away, 0)];
    private int worn;

    public IReadOnlyList<Kit> All => kits;
    public int Index => worn;
    public Kit Worn => kits[worn];

    /// <summary>
    /// Updates the list, because the player may have bought kits meanwhile. The current kit stays on if it is still in the list, even if it has just
    /// been bought.
    /// </summary>
    /// <param name="ownOnly">Only the team's own two kits.</param>
    public void Refresh(bool ownOnly = false)
    {
        Kit before = Worn;
        kits.RemoveRange(2, kits.Count - 2);
        if (!ownOnly)
        {
            CosmeticsProgress wardrobe = CosmeticsProgress.Instance;
            kits.AddRange(wardrobe.GetUnlockedKits().Select(kit => new Kit(KitType.Alternative, kit.ID)));
            if (wardrobe.GetLockedExpensiveKit() is { } dream) kits.Add(new Kit(KitType.Alternative, dream.ID, IsForSale: true));
        }
        worn = Math.Max(0, kits.FindIndex(kit => (kit.Type, kit.Id) == (before.Type, before.Id)));
    }

    public void Choose(int index) => worn = Math.Clamp(index, 0, kits.Count - 1);

    /// <summary>Puts on a kit. A special kit that isn't owned is replaced by the default one.</summary>
    public void Choose(KitType type, int id, KitType otherwise = KitType.Home)
    {
        int index = kits.FindIndex(k => !k.IsForSale && k.Type == type && k.Id == (type == KitType.Alternative ? id : 0));
        worn = index >= 0 ? index : (int)otherwise;
    }
}
