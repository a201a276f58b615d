/*
 * Compares the direction in which the controlled player really ran with the push on the stick
 * while his team defends, and adds up the time astray by reason. Watch derives his run from two
 * successive places, asks Reason for the cause and passes it to GoesOn, which joins successive
 * frames into episodes. WatchPresses separately follows each press beside the carrier until
 * something answers it. The instance fields hold the previous frame of one match, so Watch has to
 * be called frame after frame; the static totals are shared by the matches and printed by Tell.
 */
using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Whether the user's player runs where the stick points while the opponents have the ball, and how he reacts to a press on tackle.
/// </summary>
internal sealed class Obeying(MatchWatch match)
{
    private const float Astray = 45; // degrees; more is a wrong direction
    private const float Step = 2; // units per second; less isn't a step
    private const float Soon = 0.1f; // seconds until a press must have a visible effect
    /// <summary>Distance to the carrier at which a press on tackle should make him stretch out a leg.</summary>
    private const float Beside = 4;

    private static double held;
    /// <summary>
    /// Seconds by reason, added frame by frame, whereas Longest holds whole episodes.
    /// </summary>
    private static readonly SortedDictionary<string, double> Why = [];
    private static readonly List<(double For, string When)> Longest = [];
    private static readonly SortedDictionary<string, int> Presses = [];
    private static readonly List<string> Unseen = [];

    private SoccerPlayer? steered;
    private Vector3 lastPlace;
    private Vector2 lastPush;
    /// <summary>
    /// For since and pressed, -1 means that no episode is running and no press is waiting for its
    /// answer.
    /// </summary>
    private double steeredSince, pushedSince, since = -1, pressed = -1;
    private string? lastWhy;
    private bool wasDown, wasLocked;

    public void Watch(Game game, double now, float dt)
    {
        if (game is not { IsPlaying: true, State: GameState.Match, IsThrowIn: false, ControlledPlayer: { Type: FieldObjectType.FieldPlayer } me }
            || PlayerInputManager.Instance is not { InputEnabled: true } hands)
        {
            // Closes a running episode, so that it doesn't stretch across the interruption.
            GoesOn(null, now);
            return;
        }
        Vector2 push = hands.Keys.Axes;
        // Resetting the last place gives the new man a run of zero in this frame, not a leap from
        // where the other man stood.
        if (me != steered) (steered, steeredSince, lastPlace) = (me, now, me.Position);
        // A cosine below 0.9 means a turn of more than about 26 degrees. Leaving the centre counts
        // as a new push too, while a change of strength alone doesn't.
        if (Vector2.Dot(push, lastPush) < 0.9f * push.Length() * lastPush.Length() || lastPush == default) pushedSince = now;
        lastPush = push;
        Vector3 run = (me.Position - lastPlace).Flat() / dt;
        lastPlace = me.Position;
        // A free ball counts for the team that had it last, and a ball in somebody's hands is left
        // out.
        bool defends = !me.HasBall && game.Ball.Owner is not { BallInHands: true }
            && (game.Ball.Owner ?? game.Ball.PreviousOwner)?.ParentTeam != me.ParentTeam;
        WatchPresses(game, hands, me, now, defends);
        bool isHeld = defends && push != default;
        // A man who hardly moves isn't astray, since so short a step gives no reliable direction.
        bool isAstray = isHeld && run.Length() > Step && Mathx.Angle(run, StickView.OnPitch(match.World, new Vector3(push, 0))) > Astray;
        string? why = isAstray ? Reason(hands, me, now) : null;
        GoesOn(why, now);
        if (isHeld) held += dt;
        if (why != null) Why[why] = Why.GetValueOrDefault(why) + dt;
    }

    /// <param name="why">Null if he runs in the right direction.</param>
    private void GoesOn(string? why, double now)
    {
        // The episode has to be listed before since is overwritten. It bears the reason of its
        // last frame, even if it began with another.
        if (why == null && since >= 0) Longest.Add((now - since, $"{match.Name}@{since:0.0} {lastWhy}"));
        since = why == null ? -1 : since < 0 ? now : since;
        lastWhy = why;
    }

    /// <summary>
    /// The first reason that holds wins, so the order decides. If the stick turned 0.1 s ago and he
    /// was taken over 0.2 s ago, the stick gets the blame.
    /// </summary>
    private string Reason(PlayerInputManager hands, SoccerPlayer me, double now) =>
        me.Controller.IsOnTheGround || me.IsLocked ? "tackles"
        : now - pushedSince < 0.25 ? "the stick has just moved"
        : now - steeredSince < 0.35 ? "he was another's man"
        : me.IsFocusing ? "chases" + (hands.Keys.IsHeld(ControlAction.Shoot) ? ", the key is held" : "")
        : me.Controller.IsLockedOnBall ? "runs to the ball"
        : !me.Controller.CanUpdateMovement ? "out of balance"
        : me.Controller is NewPlayerController { IsInDefending: true } ? "faces the carrier"
        : Ball.Instance is { HasOwner: false } ? "bent to a loose ball"
        : "anything else";

    private void WatchPresses(Game game, PlayerInputManager hands, SoccerPlayer me, double now, bool defends)
    {
        bool down = hands.Keys.IsHeld(ControlAction.Shoot);
        // Only the frame in which the key goes down starts a press, and not if he was already
        // locked in the frame before, as he couldn't have answered.
        if (down && !wasDown && defends && !wasLocked && game.Ball.Owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } carrier
            && Vector3.Distance(me.Position, carrier.Position) < Beside) pressed = now;
        (wasDown, wasLocked) = (down, me.IsLocked);
        if (pressed < 0) return;
        // Null means keep waiting. After a press at 20.00 s, a leg held out at 20.05 s is the
        // answer; if no case applies by the first frame after 20.10 s, it is "nothing".
        string? answer = me.HasBall ? "has it"
            : me.State == PlayerState.Tackling ? "tackles"
            : match.Men.First(m => m.Player == me).Animator.Body.IsPoking ? "holds out a leg"
            : game.Ball.Owner == null ? "the ball is free"
            : now - pressed > Soon ? "nothing" : null;
        if (answer == null) return;
        Presses[answer] = Presses.GetValueOrDefault(answer) + 1;
        if (answer == "nothing") Unseen.Add($"{match.Name}@{pressed:0.0}");
        // Each press is thus counted once, under its first answer.
        pressed = -1;
    }

    public static void Tell()
    {
        // Shares refer to the time with the stick held in defence: 10 s astray out of 200 s gives
        // 5 %.
        Console.WriteLine($"{held:0} s of defence with the stick held; he runs another way in {Why.Values.Sum() / held:0.0%} of them");
        foreach ((string why, double seconds) in Why.OrderByDescending(w => w.Value)) Console.WriteLine($"    {seconds / held,6:0.0%} {why}");
        Console.WriteLine($"longest: {string.Join(", ", Longest.OrderByDescending(l => l.For).Take(12).Select(l => $"{l.When} ({l.For:0.0} s)"))}");
        Console.WriteLine($"pressed beside the carrier, answer within {Soon} s: {string.Join(", ", Presses.Select(p => $"{p.Key} {p.Value}"))}");
        Console.WriteLine($"nothing: {string.Join(", ", Unseen.Take(30))}");
    }
}
