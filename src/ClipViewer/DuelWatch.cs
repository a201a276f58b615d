using System.Numerics;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Players;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>
/// What men do who run beside an opponent with the ball: how often they try for it, whether they get it, and how soon it is lost again.
/// </summary>
internal sealed class DuelWatch(MatchWatch match)
{
    /// <summary>Units: so near is beside him. Seconds: so soon lost again is ping-pong; and a duel without a try that one notices.</summary>
    private const float Beside = 5, AtOnce = 1, Escorts = 1.5f;

    private sealed class Escort
    {
        public double Began, Last;
        public bool Tried;
    }

    private static readonly SortedDictionary<string, List<string>> Found = [];
    private static double played, beside, paces, men;
    private static readonly double[,] Hist = new double[5, 5];

    private readonly Dictionary<Man, Escort> escorts = [];
    private readonly HashSet<Man> busy = [];
    private BallOwner? owner;
    private double lastChange = double.NegativeInfinity;
    private int changes;

    public void Watch(Game game, double now, float dt)
    {
        if (!game.IsPlaying || game.State != GameState.Match || game.IsThrowIn)
        {
            escorts.Clear();
            owner = null;
            return;
        }
        played += dt;
        if (game.Ball.Owner is { } has && !ReferenceEquals(has, owner)) ChangeOwner(has, now);
        bool any = false;
        foreach (Man man in match.Men)
        {
            Begins(man, now);
            if (game.Ball.Owner is not SoccerPlayer { Type: FieldObjectType.FieldPlayer } carrier || carrier.ParentTeam == man.Player.ParentTeam
                || man.Player.Type == FieldObjectType.Goalkeeper
                || Vector3.Distance(carrier.Position, man.Player.Position) > Beside)
            {
                if (escorts.TryGetValue(man, out Escort? old) && now - old.Last > 0.3)
                {
                    if (!old.Tried && old.Last - old.Began > Escorts) See("escort without a try", man, old.Began);
                    escorts.Remove(man);
                }
                continue;
            }
            any = true;
            Vector3 w = man.Player.Position - carrier.Position;
            float bear = MathF.Abs(Corvane.Engine.Maths.Mathx.Angle(w, carrier.Object.Forward));
            Hist[Math.Min(4, (int)w.Length()), bear < 45 ? 0 : bear < 75 ? 1 : bear < 120 ? 2 : bear < 150 ? 3 : 4] += dt;
            paces += carrier.Controller.RealAvgSpeed * dt; men += dt;
            if (!escorts.TryGetValue(man, out Escort? escort)) escorts[man] = escort = new Escort { Began = now };
            escort.Last = now;
            escort.Tried |= man.Player.Controller.IsTackling;
        }
        if (any) beside += dt;
        foreach (Man man in match.Men)
        {
            float d = (game.Ball.Position - man.Player.Position).Flat().Length(), was = away.GetValueOrDefault(man, 99);
            away[man] = d;
            if (game.Ball.HasOwner || !game.Ball.IsPassed || game.Ball.Position.Y > 1.5f || man.Player.Type != FieldObjectType.FieldPlayer || game.Ball.PreviousOwner?.ParentTeam == man.Player.ParentTeam) { away[man] = 99; continue; }
            if (was is > 1.9f and < 6 && d > was && !passed.Contains(man)) { passed.Add(man); See("pass goes by", man, now); }
        }
        if (game.Ball.HasOwner) passed.Clear();
    }

    private readonly Dictionary<Man, double> lastCharge = [];
    private readonly Dictionary<Man, float> away = [];
    private readonly HashSet<Man> passed = [];

    private void Begins(Man man, double now)
    {
        bool barges = match.Men.Any(m => man.Player.Controller.IsBarging(m.Player));
        if (barges && now - lastCharge.GetValueOrDefault(man) > 0.5) { lastCharge[man] = now; See("barge", man, now); }
        string what = man.State;
        bool acts = what is "tackle_L_move_R" or "tackle_R_move_L" or "slide" or "stagger" or "fall" or "shouldered";
        if (!acts) busy.Remove(man);
        else if (busy.Add(man)) See(what.StartsWith("tackle") ? "tackle" : what, man, now);
    }

    private void ChangeOwner(BallOwner has, double now)
    {
        if (owner != null && owner.ParentTeam != has.ParentTeam && has.Type == FieldObjectType.FieldPlayer)
        {
            changes = now - lastChange < AtOnce ? changes + 1 : 0;
            if (changes > 0) See(changes == 1 ? "ping-pong" : "ping-pong, again", match.Men.First(m => ReferenceEquals(m.Player, has)), now);
            See("the other side has it", match.Men.First(m => ReferenceEquals(m.Player, has)), now);
            lastChange = now;
        }
        owner = has;
    }

    private static void See(string what, Man man, double now)
    {
        if (!Found.TryGetValue(what, out List<string>? all)) Found[what] = all = [];
        all.Add(FormattableString.Invariant($"{man.Name}{(man.Player.IsPlayerControlled ? "*" : "")}@{now:0.0}"));
    }

    public static void Tell()
    {
        int tries = Found.GetValueOrDefault("tackle")?.Count ?? 0;
        Console.WriteLine(FormattableString.Invariant($"{played:0} s of play; somebody is beside the carrier for {beside / played:0%}; {tries / beside * 60:0.0} tackles a minute of it"));
        Console.WriteLine($"carrier's pace {paces / men:0.0}; share by distance (rows) and bearing from the carrier's front (ahead, half, beside, half behind, behind)");
        for (int d = 1; d < 5; d++) Console.WriteLine($"  {d}-{d + 1}: " + string.Join(" ", Enumerable.Range(0, 5).Select(b => $"{Hist[d, b] / men,5:0%}")));
        foreach ((string what, List<string> all) in Found)
            Console.WriteLine(FormattableString.Invariant($"{all.Count,5} {all.Count / played * 60,6:0.00}/min  {what,-24} {string.Join(" ", all.Take(Environment.GetEnvironmentVariable("ALL") != null ? 999 : 8))}"));
    }
}
