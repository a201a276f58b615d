/*
 * Makes one scripted shot attempt at a time in a running match and tallies how each ends. Watch
 * runs the cycle frame by frame: Moment names the situation or refuses it, Begin picks a target
 * and starts the input, Draw continues it on later frames, and Leave records the result and frees
 * the controls. A negative began means that no attempt is running. Results collect in a static
 * table shared by the instances, which Tell prints, so Tell belongs after the matches.
 */
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.Foundation;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Drags the mouse from the ball into the goal, as soon as the user can shoot or while a ball comes to him. Or points the stick at a corner and holds
/// shoot. Then checks where the ball crosses the line.
/// </summary>
internal sealed class Strokes(MatchWatch match)
{
    private const float Pause = 1; // seconds between two attempts
    private const float Sees = 0.25f; // seconds with the ball before he acts
    private const float Patience = 1.6f; // seconds to wait for the shot
    private const float Shortest = 0.12f; // seconds of a drag
    private const float Longest = 0.45f;
    private const float InRange = 52; // units from the goal
    private const float Inside = 1; // units inside the posts
    private const float Pressed = 4; // units; an opponent this close puts him under pressure

    private static readonly SortedDictionary<string, List<(string What, float After)>> Cases = [];

    /// <summary>
    /// The match name must be an integer, or the constructor throws. As the seed, it gives a match
    /// of the same name the same sequence of draws.
    /// </summary>
    private readonly Random whims = new(int.Parse(match.Name));
    private InputState Input => match.World.Input;

    /// <summary>
    /// Game time in seconds: the earliest next attempt, the start of the running one, and the last
    /// frame in which the controlled player lacked the ball.
    /// </summary>
    private double next = 3, began = -1, without;
    private float lasts;
    private Vector2 from;
    private Vector3 meant;
    private string moment = "";
    /// <summary>He has the ball and shoots by gamepad. This is where the aiming mark was in the last frame.</summary>
    private bool isByStick;
    /// <summary>
    /// Stays null in mouse attempts, so Judge skips its comparison with the mark.
    /// </summary>
    private Vector3? marked;

    public void Watch(Game game, double time, float dt)
    {
        // Comes before the branches so that it is also kept up to date during attempts and
        // stoppages; Moment measures possession from it.
        if (game.ControlledPlayer is not { HasBall: true }) without = time;
        if (game is not { IsPlaying: true, State: GameState.Match, IsThrowIn: false, ControlledPlayer: { Type: FieldObjectType.FieldPlayer } man })
        {
            if (began >= 0) Leave(time, "play stops");
        }
        else if (began >= 0) Draw(game, man, time);
        else if (time > next && Moment(game, man, time) is { } now && whims.NextDouble() < 0.1) Begin(game, man, now, time);
    }

    /// <summary>
    /// Returns the label under which the attempt is counted, or null if none may start now. The
    /// opposing team needs at least one field player, because Min throws on an empty sequence.
    /// </summary>
    private string? Moment(Game game, SoccerPlayer man, double time)
    {
        float line = PitchMeasures.HalfLength * man.ParentTeam!.FieldSide.Attack();
        float away = Vector3.Distance(new Vector3(line, 0, 0), game.Ball.Position.Flat());
        if (away > InRange || !IsSeen(game, line) || man.IsReleasing) return null;
        float rival = game.OtherTeam(man.ParentTeam)!.Players.Where(p => p!.Type == FieldObjectType.FieldPlayer)
            .Min(p => Vector3.Distance(p!.Position, man.Position));
        // Distances are rounded up to steps of 13, so 30 units count as 39 and the limit of 52
        // stays 52.
        string how = $"{MathF.Ceiling(away / 13) * 13:00} units, {(rival < Pressed ? "pressed" : "free")}";
        if (man.HasBall) return time - without < Sees ? null : $"has it,   {how}";
        return game.Ball.HasOwner || !PlayerInputManager.Instance!.IsForNextTouch ? null
            : $"{(game.Ball.Position.Y > PhysicsBallMovement.ChestHigh ? "air comes, " : "comes,    ")}{how}";
    }

    /// <summary>
    /// Both posts must be in view, because the aim is a point on the screen.
    /// </summary>
    private static bool IsSeen(Game game, float line) =>
        game.Camera.Sees(new Vector3(line, 2, PitchMeasures.GoalHalfWidth)) && game.Camera.Sees(new Vector3(line, 2, -PitchMeasures.GoalHalfWidth));

    private void Begin(Game game, SoccerPlayer man, string now, double time)
    {
        match.LetUserPlay(false);
        foreach (Key key in (Key[])[Key.J, Key.K, Key.L, Key.MouseRight]) Input.SetKey(key, false);
        float widest = PitchMeasures.GoalHalfWidth - Inside;
        meant = new Vector3(PitchMeasures.HalfLength * man.ParentTeam!.FieldSide.Attack(), 1 + 4 * (float)whims.NextDouble(),
            widest * (2 * (float)whims.NextDouble() - 1));
        lasts = Shortest + (float)whims.NextDouble() * (Longest - Shortest);
        // A stick attempt needs the ball at his feet; for a ball still coming, the mouse is used.
        // Must be set before the label is built, and Push needs the starting point set after it.
        isByStick = man.HasBall && whims.Next(2) == 0;
        (moment, began, from, marked) = ((isByStick ? "stick, " : "mouse, ") + now, time, Bot.Seen(match.World, game.Ball.Position), null);
        if (isByStick) Push(); else Input.SetMouse(from, true);
        if (!isByStick && whims.Next(2) == 0) Input.SetKey(Key.MouseRight, true); // the right button leads the player meanwhile
    }

    /// <summary>Points clearly to one side, because from afar the posts are too close together for a thumb.</summary>
    private void Push()
    {
        const float corner = 8.2f, least = 0.25f, more = 0.3f; // units, and radians from the centre
        meant.Z = MathF.CopySign(corner, meant.Z);
        Vector2 post = Bot.Seen(match.World, meant) - from, middle = Vector2.Normalize(Bot.Seen(match.World, meant with { Z = 0 }) - from);
        // The cross product tells on which side of the middle the post lies on the screen. With
        // middle (1, 0) and post (100, 20) it is 20, so the stick turns by a positive 0.25 to 0.55
        // radians.
        float aside = MathF.CopySign(least + more * (float)whims.NextDouble(), middle.X * post.Y - middle.Y * post.X);
        Input.SetStick(Vector2.Transform(middle, Matrix3x2.CreateRotation(aside)));
        Input.SetKey(Key.PadB, true);
    }

    private void Draw(Game game, SoccerPlayer man, double time)
    {
        float since = (float)(time - began);
        if (isByStick)
        {
            // Keeps the last known landing point when a frame has none.
            if (since < lasts) marked = game.Ball.Landing ?? marked;
            else Input.SetKey(Key.PadB, false);
        }
        else if (since <= lasts + Sees) Input.SetMouse(Vector2.Lerp(from, Bot.Seen(match.World, meant), MathF.Min(1, since / lasts)), since < lasts);
        // Only a kick younger than the attempt counts, so an earlier touch by a teammate isn't
        // taken for the shot.
        if (game.Ball is { HasOwner: false, IsPassed: false, PreviousOwner: { } last } ball && last.ParentTeam == man.ParentTeam && ball.SinceKick < since)
            Leave(time, Judge(ball), since - lasts);
        else if (game.Ball.Owner is { } owner && owner.ParentTeam != man.ParentTeam) Leave(time, "they have it");
        else if (since > lasts + Patience) Leave(time, man.HasBall ? "nothing" : "never came");
    }

    private string Judge(Ball ball)
    {
        PhysicsBallMovement.Course course = new(ball.Movement);
        // Multiplying by meant.X makes the test work for both goals: at -90 with the line at -100,
        // the product is positive and the ball still short. Ends at the line or when the course
        // does.
        while ((meant.X - course.At.X) * meant.X > 0 && course.GoesOn()) { }
        float wide = MathF.Abs(course.At.Z) - PitchMeasures.GoalHalfWidth, high = course.At.Y - PitchMeasures.GoalHeight;
        if ((meant.X - course.At.X) * meant.X > 0) return "too short";
        // Tested before the goal itself, so a goal in the wrong corner still counts as the other
        // corner.
        if (isByStick && course.At.Z * meant.Z < 0) return "other corner";
        if (marked is { } mark && mark.Z * course.At.Z < 0) return "not where the mark lay";
        if (wide < 0 && high < 0) return MathF.Abs(course.At.Z - meant.Z) < 3 ? "there" : "into the goal";
        // The larger overshoot decides: 1 unit inside the post but 1.5 over the bar just misses.
        return MathF.Max(wide, high) < 2 ? "just misses" : "misses";
    }

    /// <summary>
    /// Every ending of an attempt goes through here, to release the inputs and hand control back.
    /// Without a shot, after stays 0, which keeps the entry out of the median in Tell.
    /// </summary>
    private void Leave(double time, string what, float after = 0)
    {
        if (!Cases.TryGetValue(moment, out List<(string, float)>? some)) Cases[moment] = some = [];
        some.Add((what, after));
        if (what is "other corner" or "nothing" or "misses" or "just misses" or "too short") Console.WriteLine($"{match.Name}@{began:0.0} {moment}: {what}, meant {meant.Z:0.0}");
        Input.SetMouse(Input.Pointer, false);
        Input.SetStick(default);
        Input.SetKey(Key.PadB, false);
        Input.SetKey(Key.MouseRight, false);
        match.LetUserPlay(true);
        (began, next) = (-1, time + Pause);
    }

    public static void Tell()
    {
        foreach ((string key, List<(string What, float After)> some) in Cases)
        {
            // Shots that left before the input ended have negative times and are dropped too. The
            // middle element is the upper median: of 100, 200, 300 and 400 ms it is 300.
            float[] times = [.. some.Where(s => s.After > 0).Select(s => s.After * 1000).Order()];
            Console.WriteLine($"{key,-40}{some.Count,4} x  {(times.Length == 0 ? 0 : times[times.Length / 2]),4:0} ms  "
                + string.Join(", ", some.GroupBy(s => s.What).OrderByDescending(g => g.Count()).Select(g => $"{g.Key} {g.Count()}")));
        }
    }
}
