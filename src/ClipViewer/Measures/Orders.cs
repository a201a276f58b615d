using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Foundation;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Presses pass or shoot while an opponent is at the steered man, with the ball or as it comes, and looks whether it leaves as soon as he has it,
/// and whether a pass that was held for long goes far.
/// </summary>
internal sealed class Orders(MatchWatch match)
{
    /// <summary>Seconds between two presses, with the ball under control until one says that nothing came of it, and until nobody waits any more.</summary>
    private const float Pause = 1, Patience = 0.7f, Forgotten = 2.5f;
    /// <summary>Seconds of a press, and units within which it is a duel.</summary>
    private const float Shortest = 0.05f, Longest = 0.4f, Duel = 4.5f;
    private const string Nothing = "nothing";
    /// <summary>Seconds of a press for a long ball, and units that it flies at least.</summary>
    private const float LongBall = 0.55f, Far = 30;

    private static readonly SortedDictionary<string, List<string>> Cases = [];

    private readonly Random whims = new(int.Parse(match.Name));
    private InputState Input => match.World.Input;

    private double next = 3, pressed = -1, without;
    private float holds, hasIt;
    private Key key;
    private string moment = "";
    private bool isReady;
    /// <summary>Seconds for which he had the ball as he pressed, and units to the goal.</summary>
    private float hadItFor, toGoal;

    public void Watch(Game game, double time, float dt)
    {
        if (game.ControlledPlayer is not { HasBall: true }) without = time;
        if (game is not { IsPlaying: true, State: GameState.Match, IsThrowIn: false, ControlledPlayer: { Type: FieldObjectType.FieldPlayer } man })
        {
            if (pressed >= 0 || isReady) Leave(time, "play stops");
        }
        else if (pressed >= 0) Follow(game, man, time, dt);
        else if (isReady) Press(game, man, time);
        else if (time > next && Moment(game, man, time) != null && whims.NextDouble() < 0.15)
        {
            match.LetUserPlay(false);
            foreach (Key down in (Key[])[Key.J, Key.K, Key.L]) Input.SetKey(down, false);
            isReady = true;
        }
    }

    /// <summary>What is pressed before he has seen that the ball is his was still meant to win it.</summary>
    private string? Moment(Game game, SoccerPlayer man, double time)
    {
        const float sees = 0.25f;
        if (man.HasBall && time - without < sees) return null;
        float rival = game.OtherTeam(man.ParentTeam!)!.Players.Min(p => Vector3.Distance(p!.Position, man.Position));
        if (man.IsReleasing || rival > Duel) return null;
        if (man.HasBall) return man.Controller.IsTackling ? "just won" : "has it";
        return !game.Ball.HasOwner && PlayerInputManager.Instance!.IsForNextTouch ? "comes" : null;
    }

    private void Press(Game game, SoccerPlayer man, double time)
    {
        (isReady, pressed, hasIt) = (false, time, 0);
        hadItFor = (float)(time - without);
        toGoal = PitchMeasures.HalfLength - man.Position.X * man.ParentTeam!.FieldSide.Attack();
        bool mayShoot = man.HasBall || toGoal < PitchMeasures.HalfLength / 2; // elsewhere the key wins a free ball
        (key, string what) = whims.Next(mayShoot ? 3 : 2) switch { 0 => (Key.K, "pass"), 1 => (Key.K, "long pass"), _ => (Key.L, "shot") };
        holds = what == "long pass" ? LongBall : Shortest + (float)whims.NextDouble() * (Longest - Shortest);
        moment = $"{Moment(game, man, time) ?? "gone",-10}{what}{(toGoal < PitchMeasures.HalfLength / 2 ? " near the goal" : "")}";
        Input.SetKey(key, true);
    }

    private void Follow(Game game, SoccerPlayer man, double time, float dt)
    {
        float since = (float)(time - pressed);
        if (since > holds) Input.SetKey(key, false);
        bool isPlayed = game.Ball is { HasOwner: false, PreviousOwner: { } last } ball && last.ParentTeam == man.ParentTeam && ball.SinceKick < since;
        if (holds == LongBall && isPlayed)
            Leave(time, Vector3.Distance(game.Ball.Target, game.Ball.Position) > Far ? "far" : since < holds ? "near, too soon" : "near");
        else if (holds == LongBall && man.IsReleasing) return;
        else if (man.IsReleasing || isPlayed) Leave(time, "played");
        else if (since <= holds) return;
        else if (game.Ball.Owner is { } owner && owner.ParentTeam != man.ParentTeam) Leave(time, "they have it");
        else if (man.HasBall && (hasIt += dt) > Patience) Leave(time, Nothing);
        else if (since > Forgotten) Leave(time, "free for long");
    }

    private void Leave(double time, string what)
    {
        Input.SetKey(key, false);
        match.LetUserPlay(true);
        if (pressed >= 0)
        {
            if (!Cases.TryGetValue(moment, out List<string>? some)) Cases[moment] = some = [];
            some.Add(what);
            if (what == Nothing) Console.WriteLine($"{match.Name}@{pressed:0.0} {moment}, {holds:0.00} s; he had it for {hadItFor:0.00} s, {toGoal:0} units from the goal");
        }
        (pressed, next, isReady) = (-1, time + Pause, false);
    }

    public static void Tell()
    {
        foreach ((string key, List<string> some) in Cases)
            Console.WriteLine($"{key,-30}{some.Count,5} x  "
                + string.Join(", ", some.GroupBy(s => s).OrderByDescending(g => g.Count()).Select(g => $"{g.Key} {g.Count()}")));
    }
}
