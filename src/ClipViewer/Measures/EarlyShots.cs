using Corvane.Dravolin.Control.Orders;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Shots that the user's player takes with his first touch, because shoot was pressed before the ball came. They surprise if that was long ago, or if the
/// press was for another player.
/// </summary>
internal sealed class EarlyShots(MatchWatch match)
{
    private const float LongAgo = 0.8f; // seconds
    private const float FirstTouch = 0.15f; // seconds with the ball until he shoots

    private static int shots, late, passed, others;
    private static readonly List<string> Surprises = [];

    private InputState Input => match.World.Input;
    private bool IsPressed => Input.IsHeld(Key.L) || Input.Touches.Count > 0;

    private double released = double.NegativeInfinity, got;
    private readonly HashSet<SoccerPlayer> meant = [];
    private bool wasPressed, isNoted;
    private BallOwner? owner;

    public void Watch(Game game, double now, float dt)
    {
        if (game is not { IsPlaying: true, State: GameState.Match, IsThrowIn: false, ControlledPlayer: { } me }) return;
        if (game.Ball.Owner != owner) (owner, got, isNoted) = (game.Ball.Owner, now, false);
        if (IsPressed)
        {
            if (!wasPressed) meant.Clear();
            released = now;
            meant.Add(me);
            if (PlayerInputManager.Instance?.LikelyReceiver is { } next) meant.Add(next);
        }
        wasPressed = IsPressed;
        bool shoots = !isNoted && released < got && now - got < FirstTouch && owner == me && me.State == PlayerState.Shooting;
        if (!shoots) return;
        isNoted = true;
        shots++;
        double ago = got - released;
        bool isOther = !meant.Contains(me);
        if (ago > LongAgo) late++;
        if (isOther) others++;
        if (ago <= LongAgo && !isOther) return;
        if (game.Ball.IsPassed) passed++;
        Surprises.Add($"{match.Name}@{now:0.0} {ago:0.0} s{(isOther ? " another man" : "")}{(game.Ball.IsPassed ? " pass" : "")}");
    }

    public static void Tell() => Console.WriteLine($"{shots} shots with the first touch by an earlier press; {late} of them pressed more than {LongAgo} s before, "
        + $"{others} for another man; {passed} of these after a team-mate's pass: {string.Join(", ", Surprises)}");
}
