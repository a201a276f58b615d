using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Pitch.Scenery;

/// <summary>What distinguishes one stadium from another.</summary>
public sealed record StadiumLook
{
    public required string Name { get; init; }
    /// <summary>The stands form one bowl that includes the corners.</summary>
    public bool Bowl { get; init; }
    public int Tiers { get; init; } = 2;
    /// <summary>Masts in the corners instead of lamps along the roof.</summary>
    public bool Masts { get; init; }
    public Colour Walls { get; init; } = Colour.Hex("#152658");
    public Colour Trim { get; init; } = Colour.Hex("#4196D6");
    public Colour RoofColour { get; init; } = Colour.Hex("#1C2748");

    /// <summary>A large bowl with two tiers under one roof.</summary>
    public static readonly StadiumLook Kingdom = new() { Name = "Kingdom", Bowl = true };

    /// <summary>Four separate stands, open corners, masts with floodlights.</summary>
    public static readonly StadiumLook Druhy = new()
    {
        Name = "Druhy", Tiers = 1, Masts = true,
        Walls = Colour.Hex("#421A30"), Trim = Colour.Hex("#E6BC34"), RoofColour = Colour.Hex("#7C2743"),
    };
}
