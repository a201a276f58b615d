namespace Corvane.Dravolin.Progress.Cosmetics;

/// <param name="Type">The kit's type when it was acquired.</param>
public sealed record Cosmetic(int Id, CosmeticProductType Type);

public sealed class CosmeticsProgressSave : IVersionedRecord
{
    public Dictionary<int, Cosmetic> Cosmetics { get; init; } = [];
    public int Version { get; set; }
}
