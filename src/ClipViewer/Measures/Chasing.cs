using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Which player the game gives a user who steers or holds tackle without the ball: does he keep him during a duel, and soon get one close to the
/// next carrier?
/// </summary>
internal sealed class Chasing(string match)
{
    private const float Duel = 8; // units; this close, he is in a duel
    private const float Nearer = 4; // units; another player this much closer seems the better choice
    private const float Later = 0.5f; // seconds until a switch can be judged
    private const float Confuses = 1; // seconds; a second switch this soon is confusing
    private const float IsLate = 0.6f; // seconds; a switch after this is a pass too late
    private const float Answers = 0.3f; // seconds; a switch this soon after a press is what the user wanted

    private static double held, behind, away;
    private static int changes, judgedPasses;
    private static readonly List<string> Torn = [], Second = [], Idle = [], Undone = [], Behind = [], Late = [];

    private readonly List<(SoccerPlayer From, SoccerPlayer To, double At)> judged = [];
    private SoccerPlayer? steered, before;
    private BallOwner? carrier;
    private double changed = -1, carriedSince;
    private bool isTold;
    /// <summary>When the user last pressed for another player himself.</summary>
    private double asked = double.NegativeInfinity;

    public void Watch(Game game, double now, float dt)
    {
        if (game is not { IsPlaying: true, State: GameState.Match, IsThrowIn: false, ControlledPlayer: { Type: FieldObjectType.FieldPlayer } me }
            || PlayerInputManager.Instance is not { Keys: var keys } || !(keys.IsHeld(ControlAction.Shoot) || keys.Axes != default)
            || game.Ball.Owner?.ParentTeam == me.ParentTeam)
        {
            (steered, carrier, changed) = (null, null, -1);
            judged.Clear();
            return;
        }
        if (keys.IsHeld(ControlAction.Pass)) asked = now;
        held += dt;
        if (steered != null && steered != me && now - asked > Answers) Count(game, steered, me, now);
        steered = me;
        Judge(game, now);
        if (game.Ball.Owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } owner) WatchPlace(game, owner, me, now, dt);
    }

    private void Count(Game game, SoccerPlayer from, SoccerPlayer to, double now)
    {
        string what = $"{match}@{now:0.0} {Name(from)}>{Name(to)}";
        changes++;
        if (changed >= 0 && now - changed < Confuses) (to == before ? Undone : now - game.Ball.SinceKick > changed ? Second : Idle).Add(what);
        if (Nearest(game, to, WhereItGoes(game)) is var near && near != to) Behind.Add($"{what} not {Name(near)}");
        if (Away(from, game.Ball.Position) < Duel && !from.Controller.IsOnTheGround) judged.Add((from, to, now));
        (before, changed) = (from, now);
    }

    private static Vector3 WhereItGoes(Game game) => game.Ball.IsBallMovingToTarget ? game.Ball.Target : game.Ball.Position;

    /// <summary>Whether the ball has left the carrier, which is known by now.</summary>
    private void Judge(Game game, double now)
    {
        foreach ((SoccerPlayer from, SoccerPlayer to, double at) in judged)
            if (now - at >= Later && Away(from, game.Ball.Position) is var far && far < Duel && far < Away(to, game.Ball.Position))
                Torn.Add($"{match}@{at:0.0} {Name(from)}>{Name(to)}");
        judged.RemoveAll(j => now - j.At >= Later);
    }

    private void WatchPlace(Game game, SoccerPlayer owner, SoccerPlayer me, double now, float dt)
    {
        if (owner != carrier)
        {
            (carriedSince, isTold) = (now, carrier == null);
            carrier = owner;
        }
        bool isBehind = Nearest(game, me, owner.Position) != me;
        if (isBehind && Away(me, owner.Position) > Duel) behind += dt;
        if (isTold || now - carriedSince < IsLate) return;
        isTold = true;
        judgedPasses++;
        away += Away(me, owner.Position);
        if (!isBehind) return;
        Late.Add($"{match}@{now:0.0} {Name(me)}<{Name(Nearest(game, me, owner.Position))}");
    }

    /// <returns>The player who is visibly and clearly closer than this one, or himself.</returns>
    private static SoccerPlayer Nearest(Game game, SoccerPlayer man, Vector3 to) =>
        man.ParentTeam!.Players.Where(m => m is { Type: FieldObjectType.FieldPlayer, Controller.IsOnTheGround: false } && game.Camera.Sees(m.Position)
            && Away(m, to) < Away(man, to) - Nearer).MinBy(m => Away(m!, to)) ?? man;

    private static float Away(SoccerPlayer man, Vector3 from) => (man.Position - from).Flat().Length();

    private static string Name(SoccerPlayer man) => $"{Array.IndexOf(man.ParentTeam!.Players, man)}";

    public static void Tell()
    {
        Console.WriteLine($"tackle held, or steered without the ball, for {held:0} s: {changes / held * 60:0.0} changes a minute; "
            + $"{behind / held:0.0%} of the time behind a nearer mate");
        Print("taken out of a duel that went on", Torn, changes);
        Print($"a third man within {Confuses} s, for a further pass", Second, changes);
        Print($"a third man within {Confuses} s, for nothing", Idle, changes);
        Print($"undone within {Confuses} s", Undone, changes);
        Print("to one behind a nearer mate", Behind, changes);
        Print($"of their passes: {IsLate} s later behind a nearer mate", Late, judgedPasses);
        Console.WriteLine($"{away / judgedPasses:0.0} units from the new carrier by then");

        static void Print(string what, List<string> found, int of) =>
            Console.WriteLine($"{found.Count} of {of} {what}: {string.Join(", ", found.Take(25))}");
    }
}
