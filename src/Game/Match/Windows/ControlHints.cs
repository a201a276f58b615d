using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Input;
using Corvane.Engine.Storage;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// Explains the controls for the current input device. Each hint disappears after some time of play, and all come back at set pieces. In a match they
/// are beside the clock, over the crowd, where no player runs; otherwise at the lower right.
/// </summary>
internal sealed partial class ControlHints : Widget
{
    /// <summary>Separate for gamepads, because a player who starts using one doesn't know its buttons.</summary>
    private const string LearntKey = "hintsLearnt", LearntByPadKey = "hintsLearntByPad";
    // Seconds, unless stated otherwise.
    private const float NewLessonTime = 8; // new lessons stay visible this long, even if players run under them, but not over the ball
    private const float HesitationTime = 15; // a player who hasn't acted by then needs the hints again
    private const float CallsAfter = 5; // if the match waits for a user who does nothing, the hints then pulse
    private const double MouseMemory = 20; // mouse hints stay this long after the last use, unless a key kicks; the running keys don't count
    private const double DeviceSwitchDelay = 4; // minimum time before the hints switch to another device
    private const float MouseThreshold = 0.08f; // pointer movement that counts as using the mouse, as a share of the picture's height
    private const float Foresight = 0.4f; // hints disappear this long before a player runs under them
    private const float ReturnDelay = 2; // and come back after nobody has for this long
    private const float ReturnDelayBesideClock = 0.2f; // the same beside the clock, where players only run during far throw-ins

    // Canvas units.
    private const float Room = 24;
    private const float LeastRoom = 780; // between clock and pause; with less room, the text would be too small
    private const float BesideOthers = 28;

    private string learntBy = "";
    private double mouseUsed = double.NegativeInfinity;
    private Vector2 pointer;
    private float pointed;
    private Habit onlyPoints = new(), kicksByMouse = new();
    private float clear = 1, freeFor = ReturnDelay, comesBack = ReturnDelay;
    /// <summary>The hints shown now.</summary>
    private Advice told;
    private float toldFor, waitsFor; // seconds

    /// <param name="isQuiet">Something else needs the player's attention.</param>
    public void Follow(PlayerInputManager controls, bool touches, bool isQuiet)
    {
        World world = controls.World;
        if (world.IsUnseen) return;
        Remember(world.Preferences, world.Input.LastSource == InputSource.Gamepad ? LearntByPadKey : LearntKey);
        SetPieceTask setPiece = SetPieceOf(controls);
        bool comes = !Visible;
        Visible = !isQuiet && controls.InputEnabled && (setPiece != SetPieceTask.None || controls.IsOpenPlay || IsTheirCorner(controls));
        if (!Visible) return;
        double now = world.Time.UnscaledNow;
        FollowPointer(controls, isSetPiece: !comes && setPiece != SetPieceTask.None);
        var hands = new HandsNow(controls, OnlyPoint: onlyPoints.Now(touches, now), KickByMouse: kicksByMouse.Now(MouseKicksNow(controls, now), now));
        Advice advice = AdviceFor(controls, setPiece, byPointer: hands.OnlyPoint || hands.KickByMouse);
        Flow shown = Show(advice, byKeys: !hands.OnlyPoint && !hands.KickByMouse, controls.IsSwipe);
        // At a corner or throw-in, players stand everywhere below.
        Place(shown, world.Ui.Size.X,
            isInPlay: setPiece is SetPieceTask.None or SetPieceTask.Corner or SetPieceTask.Throw && controls.Game is { IsMatch: true });
        foreach (ControlHint hint in hints) hint.Follow(hands);
        Call(setPiece != SetPieceTask.None && !controls.IsBusy ? waitsFor + world.Time.DeltaTime : 0);
        toldFor = advice == told && !comes ? toldFor + world.Time.DeltaTime : 0;
        bool isAwaited = setPiece != SetPieceTask.None && toldFor is < NewLessonTime or > HesitationTime;
        MakeWay(world, shown.Seen.Grow(Room), isNew: advice != told, isAwaited);
        told = advice;
        if (setPiece == SetPieceTask.None && clear == 1) Teach(world);
    }

    private void Call(float waits)
    {
        const float swelling = 0.08f, beat = 1; // seconds
        waitsFor = waits;
        float swells = MathF.Sin(MathF.Max(0, waits - CallsAfter) / beat * MathF.PI);
        foreach (ControlHint hint in hints) hint.Scale = new Vector2(1 + swelling * swells * swells);
    }

    /// <summary>The player is reading something that he hasn't learnt yet.</summary>
    public bool IsRead => Visible && clear > 0 && hints.Exists(static hint => hint is { Lesson: not null, IsShown: true, IsLearnt: false });

    /// <summary>Distance from the right edge that other controls need.</summary>
    public float Aside { get; set; } = Theme.MarginX;

    private void Place(Flow shown, float picture, bool isInPlay)
    {
        float room = picture - HudReach.FromLeft - HudReach.FromRight - 2 * BesideOthers;
        bool isBesideClock = isInPlay && room >= LeastRoom;
        shown.MaxWidth = isBesideClock ? room : picture - Aside - Theme.MarginX;
        (shown.Top, shown.Bottom) = isBesideClock ? (0f, Auto) : (Auto, 0f); // a second line has room on this side
        comesBack = isBesideClock ? ReturnDelayBesideClock : ReturnDelay;
        (Top, Bottom) = isBesideClock ? (GameScore.Top + (GameScore.Height - ControlHint.High) / 2, Auto) : (Auto, Theme.MarginBottom);
        Right = isBesideClock ? HudReach.FromRight + BesideOthers : Aside;
    }

    /// <summary>A free kick in a level is aimed like a penalty. The dives are only named once they count.</summary>
    private static SetPieceTask SetPieceOf(PlayerInputManager controls) => controls.TakesLevelFreeKick ? SetPieceTask.Kick
        : controls.Task == SetPieceTask.Save && !controls.MayDive ? SetPieceTask.None : controls.Task;

    public static bool IsTheirCorner(PlayerInputManager controls) =>
        controls is { OnlyWatches: false, Task: SetPieceTask.None, Game: { IsMatch: true, State: GameState.Corner } };

    private Advice AdviceFor(PlayerInputManager controls, SetPieceTask setPiece, bool byPointer)
    {
        switch (setPiece)
        {
            case SetPieceTask.Throw: return throwIn;
            case SetPieceTask.Corner: return controls.Game is { State: GameState.Corner } ? corner : longKick;
            case SetPieceTask.Kick: return kick;
            case SetPieceTask.Save: return save;
            case SetPieceTask.GoalKick: return goalKick;
        }
        if (IsTheirCorner(controls)) return theirCorner;
        bool onlyDefends = (controls.Allowed & (Can.AlwaysChase | Can.AlwaysSwipeSlide)) != 0; // also while the ball is loose
        if (onlyDefends) return defence;
        Promise promise = controls.Promise;
        if (!(byPointer ? promise.Strokes : promise.Passes)) return defence;
        if (!byPointer && !promise.Shoots) return contest;
        return controls.CurrentController?.GetPlayerComponent is { Type: FieldObjectType.Goalkeeper, BallInHands: true } ? keepersBall : attack;
    }

    /// <summary>Shows one row, for the hand that kicks. The mouse row also contains the running keys.</summary>
    /// <returns>The visible row.</returns>
    private Flow Show(Advice advice, bool byKeys, bool swipes)
    {
        foreach (Advice each in all) (each.Keys.Visible, each.Pointer.Visible) = (each == advice && byKeys, each == advice && !byKeys && swipes);
        return byKeys ? advice.Keys : advice.Pointer;
    }

    /// <summary>Keeps the hints on one device for a while, so that players who use keys and mouse can finish reading.</summary>
    private struct Habit()
    {
        private double changed = double.NegativeInfinity;
        private bool was;

        public bool Now(bool isSo, double now)
        {
            if (isSo != was && now >= changed + DeviceSwitchDelay) (was, changed) = (isSo, now);
            return was;
        }
    }

    private bool MouseKicksNow(PlayerInputManager controls, double now)
    {
        InputSource last = controls.World.Input.LastSource;
        if (last == InputSource.Mouse) mouseUsed = now;
        if (last == InputSource.Gamepad || controls.Keys.IsHeld(ControlAction.Pass) || controls.Keys.IsHeld(ControlAction.Shoot))
            mouseUsed = double.NegativeInfinity;
        return controls.IsSwipe && (now - mouseUsed < MouseMemory || (last == InputSource.Keyboard && pointed > MouseThreshold));
    }

    /// <summary>
    /// While the match waits for the user, measures how far the pointer moves, because he looks around before he clicks. Using a key resets it.
    /// </summary>
    private void FollowPointer(PlayerInputManager controls, bool isSetPiece)
    {
        InputState input = controls.World.Input;
        bool playsByKey = controls.Keys.Arrows != default || controls.Keys.IsHeld(ControlAction.Pass) || controls.Keys.IsHeld(ControlAction.Shoot);
        pointed = isSetPiece && !playsByKey ? pointed + Vector2.Distance(input.Pointer, pointer) / input.ScreenSize.Y : 0;
        pointer = input.Pointer;
    }

    /// <param name="isNew">The situation has changed, so the hints are needed.</param>
    /// <param name="isAwaited">The match waits for the user, so he can read the hints even if players stand behind them.</param>
    private void MakeWay(World world, Rect ground, bool isNew, bool isAwaited)
    {
        if (isNew) freeFor = ReturnDelay;
        freeFor = Behind.Men(world, ground) + Behind.Men(world, ground, soon: Foresight) > 0 ? 0 : freeFor + world.Time.DeltaTime;
        bool isRead = hints.Exists(static hint => hint is { Lesson: not null, IsShown: true, Read: < NewLessonTime });
        if (isAwaited || (isRead && Behind.TheBall(world, ground) == 0)) freeFor = ReturnDelay;
        Alpha = clear = Mathx.MoveTowards(clear, freeFor < comesBack ? 0 : 1, world.Time.DeltaTime * 20);
    }

    private void Teach(World world)
    {
        int learnt = 0;
        foreach (ControlHint hint in hints)
        {
            if (hint.Lesson is not { } lesson) continue;
            if (hint.IsShown) hint.Teach(world.Time.DeltaTime);
            if (hint.IsLearnt) learnt |= 1 << lesson;
        }
        if (learnt != world.Preferences.GetInt(learntBy, 0)) world.Preferences.SetInt(learntBy, learnt);
    }

    private void Remember(PreferenceStore preferences, string key)
    {
        if (key == learntBy) return;
        learntBy = key;
        int learnt = preferences.GetInt(key, 0);
        foreach (ControlHint hint in hints)
            if (hint.Lesson is { } lesson) hint.Remember((learnt & 1 << lesson) != 0);
    }
}
