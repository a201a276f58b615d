/*
 * Records duels around the ball carrier in static tallies that all instances add to and Tell
 * prints. Watch takes one frame at a time: it first notes a change of owner, then, for every man,
 * finds his current act, updates his time beside the carrier and his time within reach of the
 * ball. The per-man dictionaries carry these spells from frame to frame, so the helpers report a
 * spell when it ends, not while it lasts. A stoppage drops open spells unreported.
 */
namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>What defenders do next to a carrier: how often they try to win the ball, who falls, and how soon the ball is lost again.</summary>
internal sealed class DuelWatch(MatchWatch match)
{
    private const float Beside = 5; // units; this close, he is next to the carrier
    private const float Long = 1.5f; // seconds; a duel without an attempt is noticeable
    private const float Pause = 0.3f; // seconds; a shorter break doesn't end the duel
    private const float PingPong = 1; // seconds; losing the ball this soon is ping-pong
    private const float Scramble = 2; // seconds; or a scramble

    private sealed class Escort
    {
        public required double Began { get; init; }
        public double Last;
        public bool Tries;
    }

    private static readonly Sightings Found = new();
    private static double played, beside;

    private const float ArmsLength = 4; // units from a player to the ball; any footballer would try to reach it
    private const float Gone = 5.5f; // units; out of reach again

    private readonly Dictionary<Man, Escort> escorts = [], byTheBall = [];
    /// <summary>
    /// The act each man was in last frame; a man without an act has no entry.
    /// </summary>
    private readonly Dictionary<Man, string> does = [];
    /// <summary>
    /// Last man known to have the ball. It stays set while the ball is loose, so picking up his own
    /// loose ball is no change of owner.
    /// </summary>
    private BallOwner? owner;
    private double changed = double.NegativeInfinity;

    public void Watch(Game game, double now, float dt)
    {
        // Clearing the owner as well means that the first man on the ball after a stoppage is not
        // counted as having won it.
        if (!game.IsPlaying || game.State != GameState.Match || game.IsThrowIn)
        {
            escorts.Clear();
            byTheBall.Clear();
            owner = null;
            return;
        }
        played += dt;
        if (game.Ball.Owner is { } has && !ReferenceEquals(has, owner)) ChangeOwner(has, now);
        var carrier = game.Ball.Owner as SoccerPlayer;
        foreach (Man man in match.Men)
        {
            string? act = Act(man, carrier);
            // Only the frame in which an act starts or changes is recorded, so a slide lasting 40
            // frames counts once.
            if (act != null && act != does.GetValueOrDefault(man)) Found.See(act, man, now);
            if (act == null) does.Remove(man); else does[man] = act;
            WatchEscort(man, carrier, act != null, now);
            WatchWhoComesBy(man, carrier, act != null || man.Animator.Body is { Lunges: true, Meets: > 0.4f }, now);
        }
        // Exact comparison works because WatchEscort stored this same value of now in this frame.
        // Several escorts together still add dt only once.
        if (escorts.Values.Any(e => e.Last == now)) beside += dt;
    }

    /// <summary>
    /// Barging the carrier takes precedence over whatever animation state the man is in.
    /// </summary>
    private static string? Act(Man man, SoccerPlayer? carrier) =>
        carrier != null && man.Player.Controller.IsBarging(carrier) ? "shoulder" : man.State switch
        {
            "tackle_L_move_R" or "tackle_R_move_L" => "tackle",
            "slide" => "slide",
            "stagger" or "fall" => "goes down or stumbles",
            _ => null,
        };

    private void WatchEscort(Man man, SoccerPlayer? carrier, bool tries, double now)
    {
        bool isBeside = carrier is { Type: FieldObjectType.FieldPlayer } && man.Player.Type == FieldObjectType.FieldPlayer
            && carrier.ParentTeam != man.Player.ParentTeam && Vector3.Distance(carrier.Position, man.Player.Position) < Beside;
        // The key is the defender, not the carrier, so a quick pass between opponents beside him
        // continues the same duel.
        if (isBeside && !escorts.ContainsKey(man)) escorts[man] = new Escort { Began = now };
        if (!escorts.TryGetValue(man, out Escort? escort)) return;
        if (isBeside) (escort.Last, escort.Tries) = (now, escort.Tries | tries);
        else if (now - escort.Last > Pause)
        {
            // Measured to the last moment beside him, without the pause. Beside from 10.0 to 11.8
            // s gives 1.8 s, over the limit, and is filed under 10.0 once more than 0.3 s have
            // passed.
            if (!escort.Tries && escort.Last - escort.Began > Long) Found.See("runs beside him, no try", man, escort.Began);
            escorts.Remove(man);
        }
    }

    /// <summary>He could reach the ball, but visibly does nothing.</summary>
    private void WatchWhoComesBy(Man man, SoccerPlayer? carrier, bool tries, double now)
    {
        bool isOpponent = carrier is { Type: FieldObjectType.FieldPlayer } && man.Player.Type == FieldObjectType.FieldPlayer
            && carrier.ParentTeam != man.Player.ParentTeam;
        // Without an opposing carrier the distance becomes the maximum, so no approach can start.
        float away = isOpponent ? Vector3.Distance(carrier!.Ball!.Position.Flat(), man.Player.Position.Flat()) : float.MaxValue;
        // An act less than a second before he came near counts as trying. The default of -9 keeps
        // a man who has not acted yet from passing this test at time zero.
        if (away < ArmsLength && !byTheBall.ContainsKey(man)) byTheBall[man] = new Escort { Began = now, Tries = now - acted.GetValueOrDefault(man, -9) < 1 };
        // Stored before the return below, so that attempts made out of reach are remembered too.
        if (tries) acted[man] = now;
        if (!byTheBall.TryGetValue(man, out Escort? comes)) return;
        comes.Tries |= tries;
        // Starting at 4 units and ending at 5.5 keeps a man who hovers around one limit from being
        // counted repeatedly.
        if (isOpponent && away < Gone) return;
        byTheBall.Remove(man);
        // If the opponents no longer have a field player on the ball, the approach is dropped
        // without a verdict.
        if (isOpponent) Found.See(comes.Tries ? "comes by the ball, and tries" : "comes by the ball as if he had not seen it", man, comes.Began);
    }

    private readonly Dictionary<Man, double> acted = [];

    private void ChangeOwner(BallOwner has, double now)
    {
        BallOwner? had = owner;
        owner = has;
        // Passes within a team and balls taken by a goalkeeper update the owner but leave the time
        // of the last win alone.
        if (had == null || had.ParentTeam == has.ParentTeam || has.Type != FieldObjectType.FieldPlayer) return;
        Man man = match.Men.First(m => ReferenceEquals(m.Player, has));
        Found.See("wins the ball", man, now);
        // Compares with the previous win by either team: wins at 20.0 and 21.4 s are 1.4 s apart,
        // hence a scramble; 0.6 s would be ping-pong. Both come on top of the plain win.
        if (now - changed < Scramble) Found.See(now - changed < PingPong ? "ping-pong" : "scramble", man, now);
        changed = now;
    }

    public static void Tell()
    {
        Console.WriteLine($"{played:0} s of play; for {beside / played:0%} of it somebody is beside the carrier");
        Found.Print(played);
    }
}
