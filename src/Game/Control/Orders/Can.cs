namespace Corvane.Dravolin.Control.Orders;

/// <summary>The actions that are allowed now. Every level has its own set.</summary>
[Flags]
public enum Can
{
    None = 0,
    Pass = 1,
    Shoot = 2,
    /// <summary>Sprint, and slide without the ball.</summary>
    Special = 4,
    JumpLeft = 8,
    JumpRight = 16,
    Move = 32,
    /// <summary>The stick only aims, and the player stays where he is.</summary>
    Turn = 1024,
    /// <summary>Tricks. Without this, the special button only sprints.</summary>
    Trick = 64,
    /// <summary>A swipe without the ball slides, if <see cref="Special"/> is allowed too.</summary>
    SwipeSlide = 128,
    /// <summary>A swipe without the ball slides, even without <see cref="Special"/>.</summary>
    AlwaysSwipeSlide = 256,
    /// <summary>Holding the pitch chases the ball, even where shooting is not allowed.</summary>
    AlwaysChase = 512,
    /// <summary>The special button is there for its tricks, so hints name them.</summary>
    ForTricks = 2048,

    /// <summary>Moving without the ball.</summary>
    Run = Move | SwipeSlide | Trick,
    /// <summary>Everything that doesn't play the ball.</summary>
    Legs = Run | Special | ForTricks,
    Jump = JumpLeft | JumpRight,
    Play = Pass | Shoot | Special | Run,
}
