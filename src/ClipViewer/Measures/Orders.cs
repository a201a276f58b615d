using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Foundation;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Presses pass or shoot while an opponent attacks the user's player, with the ball or before it arrives. Checks whether he plays it as soon as he
/// has it, and whether a long press gives a long pass.
/// </summary>
internal sealed class Orders(MatchWatch match)
{
    private const float Pause = 1; // seconds between two presses
    private const float Patience = 0.7f; // seconds with the ball under control until a press counts as ignored
    private const float Forgotten = 2.5f; // seconds until a press is forgotten
    private const float Shortest = 0.05f; // seconds of a press
    private const float Longest = 0.4f;
    private const float Duel = 4.5f; // units; an opponent this close makes it a duel
    private const string Nothing = "nothing";
    private const float LongBall = 0.55f; // seconds of a press for a long ball
    private const float Far = 30; // units that it should fly

    private static readonly SortedDictionary<string, List<string>> Cases = [];

    private readonly Random whims = new(int.Parse(match.Name));
    private InputState Input => match.World.Input;

    private double next = 3, pressed = -1, without;
    private float holds, hasIt;
    private Key key;
    private string moment = "";
    private bool isReady;
    /// <summary>Seconds that he had the ball before the press, and distance to the goal in units.</summary>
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

    /// <summary>A press right after he got the ball was still meant to win it.</summary>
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
        bool mayShoot = man.HasBall || toGoal < PitchMeasures.HalfLength / 2; // elsewhere this key chases a free ball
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
