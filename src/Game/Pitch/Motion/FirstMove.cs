using Corvane.Engine.Animation;

namespace Corvane.Dravolin.Pitch.Motion;

/// <summary>An action of a first-generation player.</summary>
/// <param name="Name">Name of its state and trigger.</param>
/// <param name="ContactEvent">The clip's event for the moment when he meets ball or opponent; empty if there is none.</param>
public sealed record FirstMove(string Name, string Clip, string ContactEvent = "")
{
    public static readonly FirstMove
        PassIn = new("pass_in", "pass", "PassingBall"), PassOut = new("pass_out", "passRight", "PassingBall"),
        Shoot = new("shoot", "shotR", "ShootingDoneEvent"), RunUp = new("penalta", "runUpR", "PenaltyDoneEvent"),
        Throw = new("throwin", "throw", "ThrowinDoneEvent"),
        Tackle = new("tackle", "tackleL", "TackleDoneEvent"),
        Slide = new("slide_tackle", "slide", "SlideDoneEvent"), SlideUp = new("slide_up", "slideUp"),
        Stagger = new("stagger", "stagger"), Fall = new("slide_fall", "fall"), StandUp = new("standup", "standUp"),
        TurnLeft = new("otocka left", "pivotL"), TurnRight = new("otocka right", "pivotR");

    public static readonly FirstMove[] Tricks =
        [new("trick_jump", "trickHop", "Trick"), new("trick_vortenka", "trickRoulette", "Trick"), new("trick_kastrelka", "trickFeintR", "Trick")];

    // Actions of a goalkeeper. Saves go to his right; mirrored, to his left.
    public static readonly FirstMove
        Dive = new("dive", "diveHigh", "Dummy"), DiveGround = new("dive_ground", "diveLow", "Dummy"), GetUp = new("dive_up", "diveUp"),
        PickJump = new("pick_jump", "catchJump", "Dummy"), PickDefault = new("pick_default", "catchChest", "Dummy"),
        PickGround = new("pick_ground", "catchLow", "Dummy"), LookBack = new("obzretie", "lookBack"),
        Zakrok = new("zakrok", "smother", "Zakrok"), ZakrokUp = new("zakrok_up", "smotherUp"),
        ShootHands = new("shoot_hands", "dropKick", "ShootHands"), ThrowHands = new("throw_hands", "handThrow", "PassHands");

    public static readonly FirstMove[] All =
    [
        PassIn, PassOut, Shoot, RunUp, Throw, Tackle, Slide, SlideUp, Stagger, Fall, StandUp, TurnLeft, TurnRight, .. Tricks,
        Dive, DiveGround, GetUp, PickJump, PickDefault, PickGround, LookBack, Zakrok, ZakrokUp, ShootHands, ThrowHands,
    ];

    public int Trigger { get; } = Animator.Id(Name);
    public bool IsTrick => Array.IndexOf(Tricks, this) >= 0;
    public bool IsOnTheGround =>
        this == Slide || this == SlideUp || this == Fall || this == Zakrok || this == ZakrokUp || this == Dive || this == DiveGround;
    public bool IsKick => this == PassIn || this == PassOut || this == Shoot
        || this == RunUp || this == Throw || this == ShootHands || this == ThrowHands;
    /// <summary>The action that gets him up again after he has gone down.</summary>
    public FirstMove? Next =>
        this == Slide ? SlideUp : this == Fall ? StandUp : this == Dive || this == DiveGround ? GetUp : this == Zakrok ? ZakrokUp : null;
}
