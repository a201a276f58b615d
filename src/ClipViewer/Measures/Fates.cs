/*
 * Follows the user's passes one at a time, from the choice of a receiver to the end of the flight,
 * and sorts the outcomes by kind of pass. Watch works as a small state machine: it remembers
 * passer and target while the user has the ball, Begin freezes the situation once the ball is
 * loose, and Follow waits for an outcome, files it and makes room for the next pass. The static
 * collections gather results from all instances until Tell prints them.
 */
namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>What becomes of the user's passes: whether they reach whom they are for, go out, or fly over him although nobody marks him.</summary>
internal sealed class Fates(MatchWatch match)
{
    private const float Free = 8; // units; no opponent is nearer
    private const float Wide = 35; // units from the middle line between the goals; farther out are wingers
    private const float Far = 35; // units
    private const float OverHim = 4; // units beside him

    private static readonly SortedDictionary<string, List<string>> Cases = [];
    private static readonly SortedDictionary<string, List<string>> Faults = [];
    /// <summary>Units from the receiver to where his pass is aimed.</summary>
    private static readonly List<float> Misses = [];

    private SoccerPlayer? passer, receiver;
    private string kind = "";
    private bool isFree, fliesOver, isOnItsWay;
    private double kicked;
    /// <summary>
    /// All three are taken at the kick: the ball's place, the receiver's place then, not where he
    /// gets the ball, and the ball's target.
    /// </summary>
    private Vector3 from, meets, aim;

    public void Watch(Game game, double now, float dt)
    {
        Ball ball = game.Ball;
        // A pass in flight comes first, so passer and receiver can't be replaced before its fate
        // is known.
        if (isOnItsWay) Follow(game, ball, now);
        else if (ball.Owner is SoccerPlayer { IsPlayerControlled: true, Type: FieldObjectType.FieldPlayer, PassTarget: { } target } owner && game.IsPlaying && !game.IsThrowIn)
            (passer, receiver) = (owner, target);
        else if (receiver != null && ball is { HasOwner: false, IsPassed: true } && ball.PreviousOwner == passer) Begin(game, ball, now);
        else if (ball.HasOwner) receiver = null;
    }

    private void Begin(Game game, Ball ball, double now)
    {
        float distance = Vector3.Distance(ball.Position.Flat(), receiver!.Position.Flat());
        // Judged once, at the kick; an opponent who closes in during the flight doesn't change it.
        isFree = game.OtherTeam(receiver.ParentTeam!)!.Players.Min(o => Vector3.Distance(o!.Position, receiver.Position)) > Free;
        // A receiver 40 units away, 38 from the middle line and with the nearest opponent at 10
        // gives "far winger, free".
        kind = $"{(distance > Far ? "far" : "near")} {(MathF.Abs(receiver.Position.Z) > Wide ? "winger" : "man inside")}, {(isFree ? "free" : "marked")}";
        (isOnItsWay, fliesOver, kicked, from, meets, aim) = (true, false, now, ball.Position, receiver.Position, ball.Target);
        if (distance > Far) Misses.Add((aim - meets).Flat().Length());
    }

    private void Follow(Game game, Ball ball, double now)
    {
        // In the first tenth of a second the ball may still count as the passer's; that must not
        // end the pass.
        if (ball.Owner == passer && now - kicked < 0.1f) return;
        // Once true it stays true for this pass. The ball must also be more than 8 units from the
        // kick, so one that is just rising beside a close receiver doesn't count.
        fliesOver |= ball.Position.Y > PhysicsBallMovement.ChestHigh && (ball.Position - receiver!.Position).Flat().Length() < OverHim
            && Vector3.Distance(ball.Position.Flat(), from.Flat()) > OverHim * 2;
        bool isOut = !game.IsPlaying || game.IsThrowIn || game.State != GameState.Match;
        // Keep waiting while play goes on and the ball is loose, but for 6 seconds at most; after
        // that it is nobody's.
        if (!isOut && ball.Owner is null && now - kicked < 6) return;
        isOnItsWay = false;
        bool byOther = ball.PreviousOwner != passer;
        // Leaving play is tested before the owner. If the passer himself gets the ball back, it
        // counts as a mate's.
        string fate = isOut ? byOther ? "out off somebody" : "out" : ball.Owner is not SoccerPlayer owner ? "nobody's" : owner == receiver ? "his"
            : owner.ParentTeam == receiver!.ParentTeam ? "a mate's" : "an opponent's";
        if (fliesOver && fate != "his") fate += ", over him";
        Add(Cases, kind, fate);
        // Losing the ball to an opponent is listed as a fault only if the receiver was free; with
        // a marked one it appears just in the shares.
        if (fate == "out" || (isFree && fate != "his"))
            Add(Faults, fate, $"{match.Name}@{kicked:0.0} {kind}: {(meets - from).Flat().Length():0} units, ball to ({aim.X:0} {aim.Z:0}), he was at ({meets.X:0} {meets.Z:0})");
        // Without this, the same loose ball could be taken for a new pass in the next frame.
        receiver = null;
    }

    private static void Add(SortedDictionary<string, List<string>> to, string key, string what)
    {
        if (!to.TryGetValue(key, out List<string>? some)) to[key] = some = [];
        some.Add(what);
    }

    public static void Tell()
    {
        foreach ((string kind, List<string> some) in Cases)
            Console.WriteLine($"{kind,-24}{some.Count,5} x  " + string.Join(", ", some.GroupBy(s => s).OrderByDescending(g => g.Count()).Select(g => $"{g.Key} {(float)g.Count() / some.Count:0%}")));
        // The positions read below are ranks, so the list must be in order: of 20 values, index 10
        // is the middle and index 18 the one-in-ten mark.
        Misses.Sort();
        if (Misses.Count > 0)
            Console.WriteLine($"far passes are aimed {Misses[Misses.Count / 2]:0} units beside the man, one in ten {Misses[Misses.Count * 9 / 10]:0}, the worst {Misses[^1]:0}");
        foreach ((string fate, List<string> some) in Faults) Console.WriteLine($"{some.Count} {fate}:\n    {string.Join("\n    ", some.Take(12))}");
    }
}
