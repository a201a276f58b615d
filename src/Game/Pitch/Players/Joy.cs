namespace Corvane.Dravolin.Pitch.Players;

/// <summary>What an outfield player does for joy; the first four after a goal of his own. Their clips stand in the same order in his graph.</summary>
public enum Joy
{
    AnyOnTheSpot, KneeSlide, Aeroplane, JumpAndPunch, ArmsWide,
    Fists,
    /// <summary>He bears somebody on his back, and that one.</summary>
    Carries, OnBack,
    /// <summary>Somebody has leapt into his arms, and that one.</summary>
    Catches, InArms,
    /// <summary>Sits in a boat of many.</summary>
    Rows,
    /// <summary>Arms round the shoulders beside him; or only that arm.</summary>
    Hops, HopsRight, HopsLeft,
    Proud, Hails,
    /// <summary>Goalkeepers do not slide: there stands what only they do, and they know nothing else but that on the spot.</summary>
    KeepersOwn = KneeSlide,
}
