using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>The input devices that the user currently has his hands on.</summary>
/// <param name="OnlyPoint">He plays by touch or mouse, without keys.</param>
/// <param name="KickByMouse">He kicks with the mouse, and his other hand may be on the keys.</param>
internal readonly record struct HandsNow(PlayerInputManager Controls, bool OnlyPoint, bool KickByMouse)
{
    public bool AreOnGamepad => Controls.World.Input.LastSource == InputSource.Gamepad;
    public bool AreOnMouseAlone => OnlyPoint && !Controls.World.Input.IsByTouch;
    /// <summary>Whether the controls allow this. Some players can only turn on the spot.</summary>
    public bool May(Can what) => Controls.Allowed.HasFlag(what)
        && !(what == Can.Move && Controls.CurrentController is { LockedMovement: true });
    /// <summary>Tricks are useful in every match, but only in some levels.</summary>
    public bool AreForTricks => May(Can.ForTricks) || (AreInMatch && May(Can.Trick));
    public bool AreInMatch => Controls.Game is { IsMatch: true };
    /// <summary>He has nobody to pass to.</summary>
    public bool SteerLoneMan => Controls.CurrentController?.GetPlayerComponent is SoccerPlayer { ParentTeam.Players.Length: 1 };
}

/// <summary>
/// Shows a key or gesture and what it does. Hints for open play are lessons, which disappear after they have been shown long enough. That doesn't
/// happen in the middle of a match, where they would be missed, unless another hint is waiting.
/// </summary>
internal abstract class ControlHint : Plate
{
    public const float High = 52;
    protected const float SignHeight = 32;
    // Seconds of play until a hint counts as learnt.
    private const float LearntAfter = 150; // about four matches, because a defender has little time to read
    private const float LearntAfterIfOthersWait = 15; // if another hint is waiting

    protected ControlHint() : base(Theme.Plate(Theme.Ink.Fade(0.92f))) => Height = High;

    protected void Say(Widget sign, string does)
    {
        var words = new Text(Loc.Get(does), Theme.Body(23));
        Children.Add(new Row(11) { Padding = new Vector2(20, 0), Children = { sign, words } });
    }

    protected static Text Cap() => new("", new TextStyle(20, 800), Theme.Ink) { Left = 10, Right = 10 };

    /// <summary>The bit that stores this lesson as learnt; use the next free one for a new lesson. Null if the hint is always shown.</summary>
    public int? Lesson { get; init; }
    /// <summary>What the controls must allow: levels don't allow everything.</summary>
    public Can Needs { get; init; }
    public Func<HandsNow, bool>? Suits { get; init; }
    /// <summary>Another hint is waiting for its place, so it disappears as soon as it is learnt.</summary>
    public bool GivesWay { get; init; }
    protected virtual float Lasts => GivesWay ? LearntAfterIfOthersWait : LearntAfter;

    /// <summary>Seconds for which it has been shown.</summary>
    public float Read { get; private set; }
    public bool IsLearnt => Read >= Lasts;
    /// <summary>It was already learnt in an earlier match.</summary>
    private bool isOldNews;
    public bool IsDue(HandsNow hands) => !(IsLearnt && (isOldNews || GivesWay)) && hands.May(Needs) && Suits?.Invoke(hands) != false;

    public virtual void Follow(HandsNow hands) => Visible = IsDue(hands);

    public void Teach(float seconds)
    {
        Read += seconds;
        if (GivesWay) Alpha = Math.Clamp((Lasts - Read) * 6, 0, 1);
    }

    public void Remember(bool isLearnt) => (isOldNews, Read, Alpha) = isLearnt ? (true, Lasts, 0) : (false, 0, 1);
}

/// <summary>Explains the stamina ring around the player: twice when it runs low, long enough to read, and then never again.</summary>
internal sealed class BreathHint : ControlHint
{
    private const float ShowsBelow = 0.35f, HidesAbove = 0.5f, Rested = 0.95f;
    // Seconds.
    private const float OneTelling = 5;
    private const float Glance = 2;
    private const float HasSprinted = 0.7f;
    private bool isTold, hasRested = true;
    private float readBefore, sprintedFor; // the latter with this player
    private AbstractController? man;

    protected override float Lasts => 2 * OneTelling - 0.1f; // sums aren't exact

    public BreathHint()
    {
        (Needs, Lesson, GivesWay) = (Can.Special, 25, true);
        Say(Widgets.Icon(Icons.Target, 30), "hint_breath");
    }

    public override void Follow(HandsNow hands)
    {
        float left = hands.Controls.CurrentController?.Stamina ?? 1;
        hasRested |= left > Rested;
        float read = Read - readBefore;
        if (isTold && (read >= OneTelling || (read > Glance && !IsShown))) // without the ball it disappears, and doesn't return with the next one
        {
            Teach(MathF.Max(0, OneTelling - read));
            isTold = false;
        }
        // After a run that he made by himself, the user wouldn't know what has emptied the ring.
        if (man != hands.Controls.CurrentController) (man, sprintedFor) = (hands.Controls.CurrentController, 0);
        if (man is { IsSprinting: true } && (hands.Controls.Special.SpecialDown || hands.AreOnMouseAlone)) sprintedFor += hands.Controls.World.Time.DeltaTime;
        if (!isTold && hasRested && sprintedFor > HasSprinted && left < ShowsBelow) (isTold, hasRested, readBefore) = (true, false, Read);
        Visible = isTold && sprintedFor > 0 && left < HidesAbove && IsDue(hands); // the next player has a full ring
    }
}

/// <summary>Explains the arrow at the player's feet while it points to the opponents' goal.</summary>
internal sealed class WayHint : ControlHint
{
    private const float PointsUp = 90; // degrees from the chevron's own picture to one that points to the right

    private readonly Image chevron = new(GroundPictures.Chevron.Texture) { Width = SignHeight, Height = SignHeight, Tint = Theme.Sun };
    private WayToGoal? way;

    public WayHint()
    {
        (Lesson, GivesWay) = (27, true);
        Say(chevron, "hint_way");
    }

    public override void Follow(HandsNow hands)
    {
        World world = hands.Controls.World;
        if (hands.AreInMatch) way ??= world.First<WayToGoal>();
        Visible = way is { PointsTo: not 0 } && IsDue(hands);
        if (Visible && world.Stage.Camera is { } camera) chevron.Rotation = PointsUp + GameScore.AsSeen(camera, way!.PointsTo);
    }
}

/// <summary>What the mouse or a finger does.</summary>
internal sealed class PointerHint : ControlHint
{
    public PointerHint(Texture icon, string does) => Say(Widgets.Icon(icon, 30), does);
}

/// <summary>A key that lights up when it is pressed, so that the user sees it worked even if the player's foot takes a moment.</summary>
internal sealed class KeyHint : ControlHint
{
    /// <summary>Seconds: a tap is over before the eye has reached the key.</summary>
    private const double GlowTime = 0.3;

    private readonly ControlAction action;
    private readonly Text cap = Cap();
    private readonly Plate key;
    private double pressed = double.NegativeInfinity;

    /// <summary>There is nothing else to do now, so in a match the key that passes does it too.</summary>
    public bool IsOnlyThing { get; init; }

    public KeyHint(ControlAction action, string does)
    {
        this.action = action;
        Say(key = Signs.KeyCap(cap, SignHeight), does);
    }

    public override void Follow(HandsNow hands)
    {
        base.Follow(hands);
        PlayerInputManager controls = hands.Controls;
        bool orPass = IsOnlyThing && controls.Keys.GoesOnByPass;
        cap.Value = hands.KickByMouse && action == ControlAction.Special ? ControlKeys.SprintBesideMouse
            : orPass ? $"{controls.Keys.CapOf(ControlAction.Pass)} / {controls.Keys.CapOf(action)}" : controls.Keys.CapOf(action);
        double now = controls.World.Time.UnscaledNow;
        if (controls.IsDown(action) || (orPass && controls.IsDown(ControlAction.Pass))) pressed = now;
        key.Tint = now - pressed < GlowTime ? Theme.Sun : Colour.White;
    }
}

/// <summary>The keys that run while the mouse kicks.</summary>
internal sealed class RunHint : ControlHint
{
    private readonly Text keys = Cap();

    public RunHint() => Say(Signs.KeyCap(keys, SignHeight), "control_run");

    public override void Follow(HandsNow hands)
    {
        base.Follow(hands);
        keys.Value = hands.Controls.Keys.CapsThatRunBesideMouse;
    }
}

/// <summary>The keys, or the stick of a gamepad, that aim a set piece.</summary>
internal sealed class AimHint : ControlHint
{
    private readonly bool lifts;
    private readonly Text keys = Cap();
    private readonly Plate key;
    private readonly Image stick = Widgets.Icon(Icons.Target, SignHeight); // looks like a stick

    /// <param name="lifts">It also aims up and down.</param>
    /// <param name="does">Another text, for a goalkeeper who moves there himself.</param>
    public AimHint(bool lifts = false, string? does = null)
    {
        this.lifts = lifts;
        Say(new Group { Children = { (key = Signs.KeyCap(keys, SignHeight)), stick } }, does ?? (lifts ? "hint_lift" : "hint_aim"));
    }

    public override void Follow(HandsNow hands)
    {
        base.Follow(hands);
        keys.Value = lifts ? hands.Controls.Keys.CapsThatRun : hands.Controls.Keys.CapsThatAim;
        (key.Visible, stick.Visible) = (!hands.AreOnGamepad, hands.AreOnGamepad);
    }
}
