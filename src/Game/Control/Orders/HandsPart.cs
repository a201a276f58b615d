/*
 * Forwards reads from one shared PlayerInputManager, so that a part such as Kicks can name the
 * ball, the player or another part directly. Nothing is stored here except the manager: each
 * property asks it, or its Situation or World, anew on every read. A value can therefore change
 * between two reads, and code that needs the same player throughout takes him into a local first,
 * as Kicks does. Parts reach one another only through the manager, so it must have them ready
 * before they call each other.
 */
using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Control.Orders;

/// <summary>Base class for the parts of the user's controls. Gives them short access to each other and to the match.</summary>
internal abstract class HandsPart(PlayerInputManager hands)
{
    protected PlayerInputManager Hands => hands;

    protected bool AllowSprint => hands.Situation.AllowSprint;
    /// <summary>
    /// Null fails a pattern such as "Ball is { HasOwner: false }", so without a ball it counts as
    /// neither free nor owned.
    /// </summary>
    protected Ball? Ball => hands.Ball;
    protected bool CanPressPassButton => hands.Situation.CanPressPassButton;
    protected bool CanPressShootButton => hands.Situation.CanPressShootButton;
    protected bool CanThrowIn => hands.Situation.CanThrowIn;
    protected AbstractController? CurrentController => hands.CurrentController;
    protected Camera? Eyes => hands.Eyes;
    protected IControlledGame? Game => hands.Game;
    protected bool GameIsPlaying => hands.Situation.GameIsPlaying;
    protected bool HasBall => hands.Situation.HasBall;
    protected bool InputEnabled => hands.InputEnabled;
    protected bool IsLevelFreeKick => hands.Situation.IsLevelFreeKick;
    protected bool IsMatchPlay => hands.Situation.IsMatchPlay;
    protected bool IsPenaltyDefend => hands.Situation.IsPenaltyDefend;
    protected ControlKeys Keys => hands.Keys;
    protected bool MayPress(Can button) => hands.Situation.MayPress(button);
    protected bool OpenPlay => hands.Situation.OpenPlay;
    /// <summary>
    /// Takes null because a player may have no team, and may return null, so callers go on with
    /// "?." or a fallback.
    /// </summary>
    protected Team? OtherTeam(Team? t) => hands.OtherTeam(t);
    protected SoccerPlayer? Player => hands.Player;
    protected IPowerBar? PowerBooster => hands.PowerBooster;
    protected GameState State => hands.Situation.State;
    protected bool SteersOutfield => hands.Situation.SteersOutfield;

    /// <summary>
    /// From here on many properties share their type's name, so Kicks.BallHeight finds the constant
    /// and Kicks.ToGoal the instance.
    /// </summary>
    protected Situation Situation => hands.Situation;
    protected Steering Steering => hands.Steering;
    protected HeldStick HeldStick => hands.HeldStick;
    protected Pointing Pointing => hands.Pointing;
    protected Promise Promise => hands.Promise;
    protected Switching Switching => hands.Switching;
    protected HandingOver HandingOver => hands.HandingOver;
    protected Answers Answers => hands.Answers;
    protected BallsWay BallsWay => hands.BallsWay;
    protected LooseBall LooseBall => hands.LooseBall;
    protected Aiming Aiming => hands.Aiming;
    protected Straying Straying => hands.Straying;
    protected Receivers Receivers => hands.Receivers;
    protected SetPieceReceivers SetPieceReceivers => hands.SetPieceReceivers;
    protected Delivery Delivery => hands.Delivery;
    protected Kicks Kicks => hands.Kicks;
    protected FirstTime FirstTime => hands.FirstTime;
    protected PassPress PassPress => hands.PassPress;
    protected ShootPress ShootPress => hands.ShootPress;
    protected Chase Chase => hands.Chase;
    protected Special Special => hands.Special;
    protected Shielding Shielding => hands.Shielding;
    protected Dives Dives => hands.Dives;
    protected Gestures Gestures => hands.Gestures;
    protected TapsInPlay TapsInPlay => hands.TapsInPlay;
    protected SwipeShots SwipeShots => hands.SwipeShots;
    protected SetPieceTaps SetPieceTaps => hands.SetPieceTaps;
    protected World World => hands.World;
    /// <summary>
    /// Stored moments and later comparisons must both use this clock: a hand-over begun at 10.0 has
    /// waited 0.3 seconds at 10.3.
    /// </summary>
    protected Clock Time => hands.World.Time;
    protected InputState Input => hands.World.Input;
    protected RandomSource Random => hands.World.Random;
}
