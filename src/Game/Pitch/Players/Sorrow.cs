namespace Corvane.Dravolin.Pitch.Players;

/// <summary>How a footballer shows that he has lost something. The numbers are those by which the animation graphs know the clips.</summary>
public enum Sorrow
{
    HandsOnHead = 3,
    /// <summary>He sits or crouches on the grass.</summary>
    Sinks = 4,
    HangsHead = 10,
    KicksGrass = 11,
    /// <summary>He lays an arm round the shoulders of the man on his right.</summary>
    Consoles = 12,
    /// <summary>Those on the stand, who have come all the same.</summary>
    Thanks = 13,
    /// <summary>Somebody <see cref="Consoles"/> him.</summary>
    Consoled = 14,
}
