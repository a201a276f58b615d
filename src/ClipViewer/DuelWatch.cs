using System.Numerics;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Players;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>
/// What comes of a man who runs beside an opponent with the ball: where he runs, how often he tries for it, and how soon it is lost again.
/// </summary>
internal sealed class DuelWatch(MatchWatch match)
{
    /// <summary>Units: so near is beside him.</summary>
    private const int Beside = 5;
    /// <summary>Seconds: so soon lost again is ping-pong; so long without a try one notices; and after such a break it is another duel.</summary>
    private const float AtOnce = 1, Escorts = 1.5f, Break = 0.3f;
    /// <summary>Units: a pass that goes by between these two would have been worth a leg, if it is no higher than that.</summary>
    private const float Touches = 1.9f, Stretches = 6, Low = 1.5f;
    /// <summary>Where he runs: up to so many degrees from the carrier's front.</summary>
    private static readonly (float UpTo, string Name)[] Bearings =
        [(45, "ahead"), (75, "half ahead"), (120, "beside"), (150, "half behind"), (180, "behind")];

    private static readonly Sightings Found = new();
    /// <summary>Seconds by distance and bearing, of all who ran beside a carrier; then of them together, and of play with at least one.</summary>
    private static readonly double[,] Places = new double[Beside, Bearings.Length];
    private static double played, together, escorted, way;

    private sealed class Escort
    {
        public double Began, Last;
        public bool HasTried;
    }

    private readonly Dictionary<Man, Escort> escorts = [];
    private readonly Dictionary<Man, string?> deeds = [];
    /// <summary>From a pass of his opponents to him.</summary>
    private readonly Dictionary<Man, float> distances = [];
    private readonly HashSet<Man> missed = [];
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
        WatchOwner(game.Ball.Owner, now);
        foreach (Man man in match.Men)
        {
            WatchDeeds(man, now);
            WatchPass(game.Ball, man, now);
        }
        WatchEscorts(game.Ball.Owner as SoccerPlayer, now, dt);
    }

    private void WatchOwner(BallOwner? has, double now)
    {
        if (has == null || ReferenceEquals(has, owner)) return;
        if (owner != null && owner.ParentTeam != has.ParentTeam && has.Type == FieldObjectType.FieldPlayer)
        {
            Man man = match.Men.First(m => ReferenceEquals(m.Player, has));
            changes = now - lastChange < AtOnce ? changes + 1 : 0;
            if (changes > 0) Found.See(changes == 1 ? "ping-pong" : "ping-pong, again", man, now);
            Found.See("the other side has it", man, now);
            lastChange = now;
        }
        owner = has;
    }

    private void WatchDeeds(Man man, double now)
    {
        string? deed = man.State switch
        {
            "tackle_L_move_R" or "tackle_R_move_L" => "tackle",
            "slide" or "stagger" or "fall" or "shouldered" => man.State,
            _ => match.Men.Any(other => man.Player.Controller.IsBarging(other.Player)) ? "barge" : null,
        };
        if (deed != null && deed != deeds.GetValueOrDefault(man)) Found.See(deed, man, now);
        deeds[man] = deed;
    }

    private void WatchPass(Ball ball, Man man, double now)
    {
        bool isTheirs = ball is { HasOwner: false, IsPassed: true, Position.Y: <= Low } && man.Player.Type == FieldObjectType.FieldPlayer
            && ball.PreviousOwner?.ParentTeam != man.Player.ParentTeam;
        float distance = isTheirs ? (ball.Position - man.Player.Position).Flat().Length() : float.MaxValue;
        float before = distances.GetValueOrDefault(man, float.MaxValue);
        distances[man] = distance;
        if (ball.HasOwner) missed.Remove(man);
        else if (isTheirs && distance > before && before is > Touches and < Stretches && missed.Add(man)) Found.See("pass goes by", man, now);
    }

    private void WatchEscorts(SoccerPlayer? carrier, double now, float dt)
    {
        bool isEscorted = false;
        foreach (Man man in match.Men)
        {
            if (carrier is { Type: FieldObjectType.FieldPlayer } && IsBeside(carrier, man.Player))
            {
                isEscorted = true;
                Go(man, carrier, now, dt);
            }
            else if (escorts.TryGetValue(man, out Escort? old) && now - old.Last > Break)
            {
                if (!old.HasTried && old.Last - old.Began > Escorts) Found.See("escort without a try", man, old.Began);
                escorts.Remove(man);
            }
        }
        if (isEscorted) escorted += dt;
    }

    private static bool IsBeside(SoccerPlayer carrier, SoccerPlayer man) => man.ParentTeam != carrier.ParentTeam
        && man.Type == FieldObjectType.FieldPlayer && Vector3.Distance(carrier.Position, man.Position) < Beside;

    private void Go(Man man, SoccerPlayer carrier, double now, float dt)
    {
        if (!escorts.TryGetValue(man, out Escort? escort)) escorts[man] = escort = new Escort { Began = now };
        escort.Last = now;
        escort.HasTried |= man.Player.Controller.IsTackling;
        Vector3 aside = man.Player.Position - carrier.Position;
        float off = MathF.Abs(Mathx.Angle(aside, carrier.Object.Forward));
        Places[(int)aside.Length(), Array.FindIndex(Bearings, b => off <= b.UpTo)] += dt;
        way += carrier.Controller.RealAvgSpeed * dt;
        together += dt;
    }

    public static void Tell()
    {
        Console.WriteLine($"{played:0} s of play; somebody is beside the carrier for {escorted / played:0%}, who then runs at {way / together:0.0}; "
            + $"{Found.Count(what => what == "tackle") / escorted * 60:0.0} tackles a minute of it");
        Console.WriteLine($"units  {string.Concat(Bearings.Select(b => $"{b.Name,13}"))}");
        for (int far = 1; far < Beside; far++)
            Console.WriteLine($"{far} - {far + 1}  {string.Concat(Enumerable.Range(0, Bearings.Length).Select(b => $"{Places[far, b] / together,13:0%}"))}");
        Found.Print(played);
    }
}
