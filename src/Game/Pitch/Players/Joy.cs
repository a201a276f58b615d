namespace Corvane.Dravolin.Pitch.Players;

/// <summary>What an outfield player does for joy; the first four after a goal of his own. Their clips stand in the same order in his graph.</summary>
public enum Joy
{
    AnyOnTheSpot, KneeSlide, Aeroplane, JumpAndPunch, ArmsWide,
    /// <summary>In the middle of two friends, an arm round each.</summary>
    Together,
    /// <summary>The arm of that side round the scorer.</summary>
    ArmRoundRight, ArmRoundLeft,
    /// <summary>On the shoulders of those before him.</summary>
    OverThem,
    Fists,
    /// <summary>Goalkeepers do not slide: there stands what only they do, and they know nothing else but that on the spot.</summary>
    KeepersOwn = KneeSlide,
}
