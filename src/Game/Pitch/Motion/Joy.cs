namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>What a footballer does for joy; the first four after a goal of his own. Each has a clip of its name: "joyRows".</summary>
public enum Joy
{
    AnyOnTheSpot, KneeSlide, Aeroplane, JumpAndPunch, ArmsWide,
    Fists,
    /// <summary>One man carries another on his back.</summary>
    Carries, OnBack,
    /// <summary>Many sit behind each other and row.</summary>
    Rows,
    /// <summary>They hop with their arms round each other's shoulders; at the ends of the row with one arm only.</summary>
    Hops, HopsRight, HopsLeft,
    Proud, Hails,
    /// <summary>For those on the stand, hands over the head.</summary>
    Claps,
    ShakesHand,
    /// <summary>On a guitar that nobody sees.</summary>
    Strums,
    /// <summary>For those on the stand: his hands make a heart, one is behind his ear, or at his brow.</summary>
    Heart, Listens, Salutes,
    /// <summary>Goalkeepers never slide on their knees: under this number their graph has a cheer of their own.</summary>
    KeepersOwn = KneeSlide,
}
