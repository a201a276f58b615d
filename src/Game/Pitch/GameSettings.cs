namespace Corvane.Dravolin.Pitch;

/// <summary>What computer-controlled players may do in this level or match.</summary>
public sealed class GameSettings : Component
{
    public bool AllowShooting { get; init; } = true;
    public bool AllowShortPass { get; init; } = true;
    public bool UseShortPassMaxRange { get; init; } = true;
    /// <summary>In regions of the pitch, like the maximum.</summary>
    public int ShortPassMinRange { get; init; } = 1;
    public int ShortPassMaxRange { get; init; } = 12;
    public bool AllowDirectPass { get; init; } = true;
    public bool AllowMovement { get; init; } = true;
    public bool AllowTackle { get; init; } = true;
    public bool AllowSprint { get; init; } = true;
}
