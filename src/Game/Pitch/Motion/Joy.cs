namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>How a player celebrates. Scorers on the run use KneeSlide to ArmsWide. Each clip is named after it: "joyHops".</summary>
public enum Joy
{
    AnyOnTheSpot, KneeSlide, Aeroplane, JumpAndPunch, ArmsWide,
    Fists,
    /// <summary>One player carries another on his back.</summary>
    Carries, OnBack,
    /// <summary>One player holds another up, or hugs him with both arms, or with one: from the right or from the left in the picture.</summary>
    LiftsRight, LiftsLeft, HugsRight, HugsLeft, PatsRight, PatsLeft,
    /// <summary>Held up, or in the arms of somebody on that side, round whom he lays one of his own.</summary>
    Lifted, HeldRight, HeldLeft,
    /// <summary>They hop with their arms round each other's shoulders. At the ends of the row they use only one arm.</summary>
    Hops, HopsRight, HopsLeft,
    Proud, Hails,
    /// <summary>To the fans, with his hands above his head.</summary>
    Claps,
    /// <summary>To a team-mate, in front of his chest.</summary>
    Applauds,
    ShakesHand,
    /// <summary>On an imaginary guitar.</summary>
    Strums,
    /// <summary>To the fans: his hands form a heart, one hand is behind his ear, or he salutes.</summary>
    Heart, Listens, Salutes,
    /// <summary>Goalkeepers never slide on their knees. In their graph this number is a celebration of their own.</summary>
    KeepersOwn = KneeSlide,
}
