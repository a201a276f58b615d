using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.UI;
using Corvane.Engine.Input;
using Corvane.Engine.Storage;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Match.Windows;

/// <summary>
/// How to play, in the words of the device in use. Each hint goes after some time of play, so that those of the first match stand there
/// though the lessons have told others; all come back when the match waits for a set piece. In a match they stand beside the clock, over
/// the crowd, where no man ever runs; else at the lower right.
/// </summary>
internal sealed partial class ControlHints : Widget
{
    /// <summary>Whoever takes to a gamepad for the first time knows none of its buttons.</summary>
    private const string LearntKey = "hintsLearnt", LearntByPadKey = "hintsLearntByPad";
    /// <summary>So long lessons stand firm, whoever runs under them: he has never played with these keys.</summary>
    private const float AtFirst = 8;
    /// <summary>Whoever lets the match wait so long does not know what to do.</summary>
    private const float Hesitates = 15;
    /// <summary>A mouse that has played is told of for so many seconds, if no key kicks: those beside it run all the time.</summary>
    private const double MouseRests = 20;
    /// <summary>Seconds for which the words are those of one hand, whatever the other does.</summary>
    private const double HandStays = 4;
    /// <summary>Part of the picture's height: who moves the pointer so far at a set piece has taken the mouse, and not only knocked against it.</summary>
    private const float TakesMouse = 0.08f;
    /// <summary>They go before a man runs under them, and come back when nobody has for a while; seconds.</summary>
    private const float Ahead = 0.4f, ComesBack = 2;
    /// <summary>
    /// Beside the clock men run only when the ball is thrown in at the far line, and right after it the words are needed.
    /// </summary>
    private const float ComesBackBesideClock = 0.2f;
    private const float Room = 24;
    /// <summary>Between clock and pause; in a narrower window the words would be too small to read.</summary>
    private const float LeastRoom = 780, BesideOthers = 28;

    private string learntBy = "";
    private double mouseUsed = double.NegativeInfinity;
    private Vector2 pointer;
    private float pointed;
    private Habit onlyPoints = new(), kicksByMouse = new();
    private float clear = 1, freeFor = ComesBack, comesBack = ComesBack;
    /// <summary>What stands there, and what would if one could be sure of it; seconds.</summary>
    private Advice told, due;
    private float toldFor, dueFor;

    /// <summary>What a press would do now: play the ball, also one that is about to be his, or win it.</summary>
    private static bool UsersTeamAttacks(PlayerInputManager controls)
    {
        if (Ball.Instance is not { } ball) return true;
        if (!ball.HasOwner && controls.Game is { IsMatch: true }) return controls.IsForNextTouch;
        return (ball.Owner ?? ball.PreviousOwner) is not { ParentTeam.IsPlayerControlled: false };
    }

    /// <summary>
    /// A loose ball may change sides within a moment, and often somebody else gets it after all; as soon as somebody has it, there is no doubt
    /// any more. But what stands there is also what a press does: it may not lag behind.
    /// </summary>
    private Advice Calmly(Advice advice, float passed)
    {
        const float isSure = 0.35f;
        dueFor = advice == due ? dueFor + passed : 0;
        due = advice;
        bool isInDoubt = Ball.Instance is { HasOwner: false } && dueFor < isSure;
        return isInDoubt && IsInPlay(told) && IsInPlay(advice) ? told : advice;

        bool IsInPlay(Advice what) => what == attack || what == defence || what == looseBall || what == keepersBall;
    }

    /// <param name="isQuiet">Something else asks for the player's attention.</param>
    public void Follow(PlayerInputManager controls, bool touches, bool isQuiet)
    {
        World world = controls.World;
        Remember(world.Preferences, world.Input.LastSource == InputSource.Gamepad ? LearntByPadKey : LearntKey);
        SetPieceTask setPiece = SetPieceOf(controls);
        bool comes = !Visible;
        Visible = !isQuiet && controls.InputEnabled && (setPiece != SetPieceTask.None || controls.IsOpenPlay || IsTheirCorner(controls));
        if (!Visible) return;
        double now = world.Time.UnscaledNow;
        FollowPointer(controls, isSetPiece: !comes && setPiece != SetPieceTask.None);
        var hands = new HandsNow(controls, OnlyPoint: onlyPoints.Now(touches, now), KickByMouse: kicksByMouse.Now(MouseKicksNow(controls, now), now));
        Advice advice = AdviceFor(controls, setPiece, byPointer: hands.OnlyPoint || hands.KickByMouse);
        if (!comes) advice = Calmly(advice, world.Time.DeltaTime);
        Row shown = Show(advice, byKeys: !hands.OnlyPoint && !hands.KickByMouse, controls.IsSwipe);
        // At a corner or throw-in, too, men stand everywhere below.
        Place(shown, world.Ui.Size.X,
            isInPlay: setPiece is SetPieceTask.None or SetPieceTask.Corner or SetPieceTask.Throw && controls.Game is { IsMatch: true });
        foreach (ControlHint hint in hints) hint.Follow(hands);
        toldFor = advice == told && !comes ? toldFor + world.Time.DeltaTime : 0;
        bool isAwaited = setPiece != SetPieceTask.None && toldFor is < AtFirst or > Hesitates;
        MakeWay(world, shown.Seen.Grow(Room), isNew: advice != told, isAwaited);
        told = advice;
        if (setPiece == SetPieceTask.None && clear == 1) Teach(world);
    }

    /// <summary>Somebody reads here what he does not know yet.</summary>
    public bool IsRead => Visible && clear > 0 && hints.Exists(static hint => hint is { Lesson: not null, IsShown: true, IsLearnt: false });

    /// <summary>How far from the right the other controls leave room.</summary>
    public float Aside { get; set; } = Theme.MarginX;

    private void Place(Row shown, float picture, bool isInPlay)
    {
        float room = picture - HudReach.FromLeft - HudReach.FromRight - 2 * BesideOthers;
        bool isBesideClock = isInPlay && room >= LeastRoom;
        shown.MaxWidth = isBesideClock ? room : picture;
        comesBack = isBesideClock ? ComesBackBesideClock : ComesBack;
        (Top, Bottom) = isBesideClock ? (GameScore.Top + (GameScore.Height - ControlHint.High) / 2, Auto) : (Auto, Theme.MarginBottom);
        Right = isBesideClock ? HudReach.FromRight + BesideOthers : Aside;
    }

    /// <summary>A free kick of a level is aimed like a penalty.</summary>
    private static SetPieceTask SetPieceOf(PlayerInputManager controls) => controls.TakesLevelFreeKick ? SetPieceTask.Kick : controls.Task;

    public static bool IsTheirCorner(PlayerInputManager controls) =>
        controls is { OnlyWatches: false, Task: SetPieceTask.None, Game: { IsMatch: true, State: GameState.Corner } };

    private Advice AdviceFor(PlayerInputManager controls, SetPieceTask setPiece, bool byPointer)
    {
        switch (setPiece)
        {
            case SetPieceTask.Throw: return throwIn;
            case SetPieceTask.Corner: return corner;
            case SetPieceTask.Kick: return kick;
            case SetPieceTask.Save: return save;
            case SetPieceTask.GoalKick: return goalKick;
        }
        if (IsTheirCorner(controls)) return theirCorner;
        bool onlyDefends = (controls.Allowed & (Can.AlwaysChase | Can.AlwaysSwipeSlide)) != 0; // also while the ball lies loose
        if (onlyDefends) return defence;
        if (!byPointer && controls.TacklesForFreeBall && controls.IsForNextTouch) return looseBall;
        if (!UsersTeamAttacks(controls)) return byPointer && controls.IsStrokeAShot ? looseBall : defence;
        return controls.CurrentController?.GetPlayerComponent is { Type: FieldObjectType.Goalkeeper, BallInHands: true } ? keepersBall : attack;
    }

    /// <summary>One row, for the hand that kicks: the keys by which the other one runs stand in that of the mouse.</summary>
    /// <returns>The one that is shown.</returns>
    private Row Show(Advice advice, bool byKeys, bool swipes)
    {
        foreach (Advice each in all) (each.Keys.Visible, each.Pointer.Visible) = (each == advice && byKeys, each == advice && !byKeys && swipes);
        return byKeys ? advice.Keys : advice.Pointer;
    }

    /// <summary>Whoever plays with keys and mouse hears of one of them, and reads it to its end.</summary>
    private struct Habit()
    {
        private double changed = double.NegativeInfinity;
        private bool was;

        public bool Now(bool isSo, double now)
        {
            if (isSo != was && now >= changed + HandStays) (was, changed) = (isSo, now);
            return was;
        }
    }

    private bool MouseKicksNow(PlayerInputManager controls, double now)
    {
        InputSource last = controls.World.Input.LastSource;
        if (last == InputSource.Mouse) mouseUsed = now;
        if (last == InputSource.Gamepad || controls.Keys.IsHeld(ControlAction.Pass) || controls.Keys.IsHeld(ControlAction.Shoot))
            mouseUsed = double.NegativeInfinity;
        return controls.IsSwipe && (now - mouseUsed < MouseRests || (last == InputSource.Keyboard && pointed > TakesMouse));
    }

    /// <summary>While the match waits for him he looks for what to do before he clicks. A key that aims or kicks is an answer, too.</summary>
    private void FollowPointer(PlayerInputManager controls, bool isSetPiece)
    {
        InputState input = controls.World.Input;
        bool playsByKey = controls.Keys.Arrows != default || controls.Keys.IsHeld(ControlAction.Pass) || controls.Keys.IsHeld(ControlAction.Shoot);
        pointed = isSetPiece && !playsByKey ? pointed + Vector2.Distance(input.Pointer, pointer) / input.ScreenSize.Y : 0;
        pointer = input.Pointer;
    }

    /// <param name="isNew">Something else is to be done now: they are needed.</param>
    /// <param name="isAwaited">The match has stopped for him, just now or long ago: he reads them, whoever stands there.</param>
    private void MakeWay(World world, Rect ground, bool isNew, bool isAwaited)
    {
        if (isNew) freeFor = ComesBack;
        freeFor = Behind.Men(world, ground) + Behind.Men(world, ground, soon: Ahead) > 0 ? 0 : freeFor + world.Time.DeltaTime;
        if (isAwaited || hints.Exists(static hint => hint is { Lesson: not null, IsShown: true, Read: < AtFirst })) freeFor = ComesBack;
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
