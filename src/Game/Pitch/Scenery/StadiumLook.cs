using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>What tells one stadium from another.</summary>
public sealed record StadiumLook
{
    public required string Name { get; init; }
    /// <summary>The stands run round the corners in one bowl.</summary>
    public bool Bowl { get; init; }
    public int Tiers { get; init; } = 2;
    public bool Roof { get; init; } = true;
    /// <summary>Masts in the corners instead of lamps along the roof.</summary>
    public bool Masts { get; init; }
    public Colour Walls { get; init; } = Colour.Hex("#0D1F6B");
    public Colour Trim { get; init; } = Colour.Hex("#2FA8FF");
    public Colour RoofColour { get; init; } = Colour.Hex("#182459");

    /// <summary>A great bowl with two tiers under one roof.</summary>
    public static readonly StadiumLook Kingdom = new() { Name = "Kingdom", Bowl = true };

    /// <summary>Four separate stands, open corners, masts with floodlights.</summary>
    public static readonly StadiumLook Druhy = new()
    {
        Name = "Druhy", Tiers = 1, Masts = true,
        Walls = Colour.Hex("#4A1030"), Trim = Colour.Hex("#FFD60A"), RoofColour = Colour.Hex("#8A1A40"),
    };
}
