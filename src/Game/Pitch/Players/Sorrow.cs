namespace Corvane.Dravolin.Pitch.Players;

/// <summary>How a player shows his disappointment. The animation graphs know the clips by these numbers.</summary>
public enum Sorrow
{
    HandsOnHead = 3,
    /// <summary>He sits or crouches on the grass.</summary>
    Sinks = 4,
    HangsHead = 10,
    KicksGrass = 11,
    /// <summary>He puts an arm round the shoulders of the player on his right.</summary>
    Consoles = 12,
    /// <summary>He thanks the fans for coming.</summary>
    Thanks = 13,
    /// <summary>Another player <see cref="Consoles"/> him.</summary>
    Consoled = 14,
}
