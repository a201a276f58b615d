namespace Corvane.Dravolin.Control.Orders;

/// <summary>The actions that are allowed now: every level has its own set.</summary>
[Flags]
public enum Can
{
    None = 0,
    Pass = 1,
    Shoot = 2,
    /// <summary>Sprint and, without the ball, slide.</summary>
    Special = 4,
    JumpLeft = 8,
    JumpRight = 16,
    Move = 32,
    /// <summary>The stick only aims: the man stays where he is.</summary>
    Turn = 1024,
    /// <summary>Tricks; without this the special button only sprints.</summary>
    Trick = 64,
    /// <summary>A swipe without the ball slides, where <see cref="Special"/> is there too.</summary>
    SwipeSlide = 128,
    /// <summary>The same without it.</summary>
    AlwaysSwipeSlide = 256,
    /// <summary>Holding the pitch chases the ball, even where one cannot shoot.</summary>
    AlwaysChase = 512,
    /// <summary>Here the special button is there for its tricks: hints name them.</summary>
    ForTricks = 2048,

    /// <summary>To move about.</summary>
    Run = Move | SwipeSlide | Trick,
    /// <summary>No ball is played with these.</summary>
    Legs = Run | Special | ForTricks,
    Jump = JumpLeft | JumpRight,
    Play = Pass | Shoot | Special | Run,
}
