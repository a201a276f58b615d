/*
 * Waits for a longer pass by the user's team to the controlled player, takes the controls from the
 * user and tries one of three orders while the ball is on its way. Watch works as a state machine:
 * without a receiver it looks for a pass, and Begin starts the trial. Later calls press the
 * inputs, add up how long he stands, and at the end file the result and give the controls back.
 * Cases and passes are shared by the matches, so the orders keep taking turns from one match to
 * the next.
 */
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Foundation;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Who gets the user's passes if he orders a shot while the ball is on its way, by key or by a stroke of the mouse that led the player until then,
/// compared with passes for which he presses nothing.
/// </summary>
internal sealed class Meeting(MatchWatch match)
{
    private const float Shortest = 12; // units: a shorter pass arrives before anybody could press
    private const float Seen = 0.2f, Tap = 0.1f; // seconds
    private const float StandsBelow = 1.5f; // units a second

    private static readonly SortedDictionary<string, List<(string Who, float Stood)>> Cases = [];
    private static int passes;

    private SoccerPlayer? receiver;
    private Vector3 place;
    private double since;
    /// <summary>
    /// The sequence matters, because Begin casts passes % 3 to this type: the first pass gets None,
    /// the second Key, the third Stroke, the fourth None again.
    /// </summary>
    private enum Order { None, Key, Stroke }
    private Order order;
    private float stood;

    public void Watch(Game game, double now, float dt)
    {
        Ball ball = game.Ball;
        if (receiver == null)
        {
            // Only a fresh kick counts, so that there is still time to press, and the passer
            // himself can't be the receiver.
            if (game is { IsPlaying: true, State: GameState.Match, ControlledPlayer: { Type: FieldObjectType.FieldPlayer } me } && ball is
                { HasOwner: false, IsPassed: true, WasReflected: false, SinceKick: < Seen, PreviousOwner.ParentTeam.IsPlayerControlled: true }
                && me != ball.PreviousOwner && Vector3.Distance(me.Position, ball.Position) > Shortest) Begin(me, now);
            return;
        }
        float after = (float)(now - since);
        // The key is down only between 0.2 and 0.3 s after the start, and is set in each frame so
        // that it also comes up again.
        if (order == Order.Key) match.World.Input.SetKey(Key.L, after > Seen && after < Seen + Tap);
        else if (order == Order.Stroke) LeadAndStroke(receiver, after);
        // The limit is a speed, so it is scaled by the frame time: at 60 frames a second, moving
        // less than 0.025 units counts as standing.
        if ((receiver.Position - place).Flat().Length() < StandsBelow * dt) stood += dt;
        place = receiver.Position;
        // The trial goes on while the ball is free and play runs, for 4 s at most.
        if (!ball.HasOwner && game.IsPlaying && after < 4) return;
        // Stopped play is tested first, whoever has the ball. "nobody" means that the 4 s ran out
        // with the ball still free.
        string who = !game.IsPlaying ? "out" : ball.Owner == receiver ? "he" : ball.Owner is not { } other ? "nobody"
            : other.ParentTeam == receiver.ParentTeam ? "a mate" : "an opponent";
        string key = order switch { Order.Key => "shot by key", Order.Stroke => "shot by mouse", _ => "nothing pressed" };
        if (!Cases.TryGetValue(key, out List<(string, float)>? some)) Cases[key] = some = [];
        some.Add((who, stood));
        if (order != Order.None && who == "an opponent") Console.WriteLine($"{match.Name}@{since:0.0} {key}: an opponent gets it, he stood for {stood:0.0} s");
        // A pass cut out after 0.25 s ends the trial in the middle of a press, so key and buttons
        // are released before the user plays again.
        match.World.Input.SetKey(Key.L, false);
        match.World.Input.SetKey(Key.MouseRight, false);
        match.World.Input.SetMouse(match.World.Input.Pointer, false);
        match.LetUserPlay(true);
        receiver = null;
    }

    private void Begin(SoccerPlayer me, double now)
    {
        match.LetUserPlay(false);
        // Keys that were still down would otherwise mix with the order under test.
        foreach (Key key in (Key[])[Key.J, Key.K, Key.L, Key.Left, Key.Right, Key.Up, Key.Down]) match.World.Input.SetKey(key, false);
        (receiver, since, stood, order) = (me, now, 0, (Order)(passes++ % 3));
    }

    /// <summary>He is led towards the goal, away from the ball, until the hand draws the shot.</summary>
    private void LeadAndStroke(SoccerPlayer me, float after)
    {
        const float ahead = 25, stroke = 200; // units; pixels
        Vector3 goal = new(PitchMeasures.HalfLength * me.ParentTeam!.FieldSide.Attack(), 0, 0);
        Vector2 from = Bot.Seen(match.World, me.Position + (goal - me.Position).Flat().Normalized() * ahead);
        // Only the direction on the screen is kept; the length of the stroke comes from the
        // constant.
        Vector2 way = Vector2.Normalize(Bot.Seen(match.World, goal) - Bot.Seen(match.World, me.Position));
        match.World.Input.SetKey(Key.MouseRight, after < Seen);
        // Until 0.2 s the pointer leads him, until 0.3 s it is drawn with the button down, then
        // the button is let go. Each frame adds 200 * Step / 0.1 pixels, which makes about 200 in
        // all if frames last Step.
        if (after < Seen) match.World.Input.SetMouse(from, false);
        else if (after < Seen + Tap) match.World.Input.SetMouse(match.World.Input.Pointer + way * (stroke * MatchWatch.Step / Tap), true);
        else match.World.Input.SetMouse(match.World.Input.Pointer, false);
    }

    public static void Tell()
    {
        // A list is created only together with its first entry, so the average always has
        // something to work on.
        foreach ((string key, List<(string Who, float Stood)> some) in Cases)
            Console.WriteLine($"  {key,-16}{some.Count,4} x  stands {some.Average(s => s.Stood):0.00} s  "
                + string.Join(", ", some.CountBy(s => s.Who).OrderByDescending(s => s.Value).Select(s => $"{s.Key} {(float)s.Value / some.Count:0%}")));
    }
}
