using Corvane.Dravolin.Control.Orders;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Shots that the user's player takes with his first touch, because shoot was pressed before the ball came. They surprise if the press was for another
/// player, or long ago and not for a team-mate's ball on its way to him.
/// </summary>
internal sealed class EarlyShots(MatchWatch match)
{
    private const float LongAgo = 0.8f; // seconds
    private const float FirstTouch = 0.15f; // seconds with the ball until he shoots
    private const float Forgotten = 3; // seconds; nothing that was pressed earlier has an effect

    private static int shots, late;
    private static readonly List<string> Surprises = [];

    private InputState Input => match.World.Input;

    private double released = double.NegativeInfinity, got;
    /// <summary>The players for whom the last press may have been meant.</summary>
    private readonly HashSet<SoccerPlayer> meant = [];
    private bool wasPressed, isCounted, comesFromMate;
    private BallOwner? owner;

    public void Watch(Game game, double now, float dt)
    {
        if (game is not { IsPlaying: true, State: GameState.Match, IsThrowIn: false, ControlledPlayer: { } me }) return;
        if (game.Ball.Owner != owner)
        {
            (owner, got, isCounted) = (game.Ball.Owner, now, false);
            comesFromMate = game.Ball.PreviousOwner is { } last && last != owner && last.ParentTeam == me.ParentTeam;
        }
        NotePress(me, now);
        bool isEarly = released < got && got - released < Forgotten;
        if (isCounted || !isEarly || owner != me || me.State != PlayerState.Shooting || now - got > FirstTouch) return;
        isCounted = true;
        shots++;
        bool isLate = got - released > LongAgo, isOther = !meant.Contains(me);
        if (isLate) late++;
        if (isOther || (isLate && !comesFromMate))
            Surprises.Add($"{match.Name}@{now:0.0} after {got - released:0.0} s{(isOther ? " by another player" : "")}");
    }

    private void NotePress(SoccerPlayer me, double now)
    {
        bool isPressed = Input.IsHeld(Key.L) || Input.Touches.Count > 0;
        if (isPressed && !wasPressed) meant.Clear();
        wasPressed = isPressed;
        if (!isPressed) return;
        released = now;
        meant.Add(me);
        if (PlayerInputManager.Instance?.LikelyReceiver is { } next) meant.Add(next);
    }

    public static void Tell() => Console.WriteLine($"{shots} shots with the first touch by an earlier press, {late} of them more than {LongAgo} s after it; "
        + $"{Surprises.Count} surprises: {string.Join(", ", Surprises)}");
}
