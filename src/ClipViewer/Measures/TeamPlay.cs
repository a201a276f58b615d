using Corvane.Dravolin.Foundation;
using Corvane.Dravolin.Pitch.Teams;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Play without the ball: does the back line stay behind the attackers, does the carrier have somebody ahead to pass to, how often is a goal in
/// danger, and do goalkeepers find their own players?
/// </summary>
internal sealed class TeamPlay(string match)
{
    private const float LastThird = 66; // units to the goal line; an attack begins here
    private const float OwnThird = 133; // units; farther away, nobody needs a receiver ahead
    private const float BeforeGoal = 25; // units; closer, he shoots
    private const float Past = 1; // units closer to the goal; then he is past the other player
    private const float Seen = 0.3f; // seconds until that is noticeable
    private const float Gain = 8; // units that a receiver must be ahead
    private const float Shortest = 12; // units of a pass
    private const float Longest = 55; // units of a pass
    private const float Room = 4; // units around the receiver without an opponent
    private const float Girth = 1.5f; // units next to the pass without an opponent
    private const float Swerve = 0.12f; // additional space per unit of distance
    private const float Run = 10; // units that he runs to receive it
    private const float Wide = 28; // units from the centre; there the ball is on the wing
    private const float Unmarked = 8; // units without an opponent around him
    private const float SameChance = 5; // seconds; a second chance this soon is the same one
    private const float LongKick = 55; // units
    private const float Leaves = 1; // seconds until a ball that is out is lost

    private static readonly string[] KeepersWays = ["thrown", "short", "long"];

    /// <summary>Observations of one team.</summary>
    private sealed class Side
    {
        public int Attacks, Exposed, Chances;
        public double Carries, Options, Alone, Ahead, Crosses, Free;
        public readonly (int Found, int Of)[] Keeper = new (int, int)[3];
        public readonly List<(double Seconds, string When)> Holes = [], Lonely = [];
    }

    private static readonly Side[] Sides = [new(), new()];
    private static double inPlay;

    private SoccerPlayer[] men = [];
    private int attacking = -1;
    private readonly int[] shots = new int[2];
    private double exposed, lonely, kickedAt;
    private readonly double[] lastChance = [-100, -100];
    private SoccerPlayer? holder;
    private (int Side, int Way)? kick;

    public void Watch(Game game, double now, float dt)
    {
        if (men.Length == 0) men = [.. game.AllPlayers];
        WatchKeepers(game, now);
        if (!game.IsPlaying || game.State != GameState.Match || game.IsThrowIn)
        {
            EndAttack(now);
            return;
        }
        inPlay += dt;
        if ((game.Ball.Owner ?? game.Ball.PreviousOwner) is not SoccerPlayer { ParentTeam: { } team } last) return;
        WatchBackLine(game.Ball, team, now, dt);
        WatchBox(game.Ball, team, dt);
        WatchChances(game, last, now);
        if (game.Ball.Owner == last && last.Type == FieldObjectType.FieldPlayer) WatchCarrier(last, team, now, dt);
    }

    /// <summary>Distance to the goal line that this team attacks.</summary>
    private static float ToGoal(Vector3 at, Team team) => PitchMeasures.HalfLength - at.X * team.FieldSide.Attack();

    private IEnumerable<SoccerPlayer> Outfield(Team team, bool others = false) =>
        men.Where(m => m.Type == FieldObjectType.FieldPlayer && m.ParentTeam == team != others);

    private void WatchBackLine(Ball ball, Team team, double now, float dt)
    {
        int side = (int)team.TeamSide;
        float far = ToGoal(ball.Position, team);
        if (side != attacking || far > LastThird + 10) EndAttack(now);
        if (attacking < 0 && far < LastThird) (attacking, exposed) = (side, 0);
        if (attacking < 0) return;
        float back = Outfield(team, others: true).Min(m => ToGoal(m.Position, team)) - Past;
        if (far > back && Outfield(team).Count(m => ToGoal(m.Position, team) < back) >= 2) exposed += dt;
    }

    private void EndAttack(double now)
    {
        if (attacking < 0) return;
        Side victims = Sides[1 - attacking];
        victims.Attacks++;
        if (exposed > Seen)
        {
            victims.Exposed++;
            victims.Holes.Add((exposed, $"{match}@{now:0.0}"));
        }
        attacking = -1;
    }

    /// <summary>Whether an unmarked player waits for a cross.</summary>
    private void WatchBox(Ball ball, Team team, float dt)
    {
        if (MathF.Abs(ball.Position.Z) < Wide || ToGoal(ball.Position, team) > LastThird) return;
        SoccerPlayer[] box = [.. Outfield(team).Where(m => Stadium.Instance!.IsInPenaltyArea(m.Position, (int)team.FieldSide.Other()))];
        if (box.Length == 0) return;
        Side victims = Sides[1 - (int)team.TeamSide];
        victims.Crosses += dt;
        if (box.Any(m => Outfield(team, others: true).All(e => Vector3.Distance(e.Position, m.Position) > Unmarked))) victims.Free += dt;
    }

    /// <summary>Counts shots and carriers in the penalty area.</summary>
    private void WatchChances(Game game, SoccerPlayer last, double now)
    {
        for (int side = 0; side < 2; side++)
        {
            int total = game.Stats.Stats(side).GetShotsTotal;
            bool isChance = total > shots[side] || (game.Ball.Owner == last && (int)last.TeamSide == side && last.Type == FieldObjectType.FieldPlayer
                && Stadium.Instance!.IsInPenaltyArea(last.Position, (int)last.ParentTeam!.FieldSide.Other()));
            shots[side] = total;
            if (!isChance) continue;
            if (now - lastChance[side] > SameChance) Sides[side].Chances++;
            lastChance[side] = now;
        }
    }

    private void WatchCarrier(SoccerPlayer carrier, Team team, double now, float dt)
    {
        float far = ToGoal(carrier.Position, team);
        if (far is > OwnThird or < BeforeGoal) return;
        Side side = Sides[(int)team.TeamSide];
        SoccerPlayer[] enemies = [.. Outfield(team, others: true)];
        float line = enemies.Min(e => ToGoal(e.Position, team)) - Past;
        SoccerPlayer[] ahead = [.. Outfield(team).Where(m => m != carrier && far - ToGoal(m.Position, team) > Gain)];
        side.Carries += dt;
        side.Ahead += ahead.Length * dt;
        if (ahead.Length == 0) side.Alone += dt;
        Vector3 goal = new(PitchMeasures.HalfLength * team.FieldSide.Attack(), 0, 0);
        bool option = ahead.Any(m => ToGoal(m.Position, team) > Math.Min(line, far)
            && (Reaches(m.Position, Room) || Reaches(m.Position + (goal - m.Position).Normalized() * Run, Run + Past)));
        if (option) side.Options += dt;
        if (!option) lonely += dt;
        else
        {
            if (lonely > 1) side.Lonely.Add((lonely, $"{match}@{now:0.0}"));
            lonely = 0;
        }

        bool Reaches(Vector3 to, float room)
        {
            Vector3 way = to - carrier.Position;
            float length = way.Length();
            if (length is < Shortest or > Longest) return false;
            way /= length;
            foreach (SoccerPlayer enemy in enemies)
            {
                Vector3 there = enemy.Position - carrier.Position;
                float along = Vector3.Dot(there, way), aside = (there - way * along).Length();
                if (Vector3.Distance(enemy.Position, to) < room || (along > 0 && along < length && aside < Girth + Swerve * along)) return false;
            }
            return true;
        }
    }

    private void WatchKeepers(Game game, double now)
    {
        var owner = game.Ball.Owner as SoccerPlayer;
        if (kick is { } k && (owner != null || (now - kickedAt > Leaves && (!game.IsPlaying || game.IsThrowIn))))
        {
            ref (int Found, int Of) way = ref Sides[k.Side].Keeper[k.Way];
            way = (way.Found + (owner != null && (int)owner.TeamSide == k.Side ? 1 : 0), way.Of + 1);
            kick = null;
        }
        if (owner == null && holder is { Type: FieldObjectType.Goalkeeper, IsDummy: false } keeper)
        {
            Vector3 way = (game.Ball.Target - keeper.Position).Flat();
            kick = ((int)keeper.TeamSide, way.Length() > LongKick ? 2 : game.Ball.Position.Y > 1 ? 0 : 1);
            (holder, kickedAt) = (null, now);
        }
        if (owner != null) holder = owner;
    }

    public static void Tell()
    {
        Console.WriteLine($"{inPlay:0} s of play");
        foreach ((string name, Side s) in new[] { ("home", Sides[0]), ("away", Sides[1]) })
        {
            float holes = (float)s.Exposed / Math.Max(1, s.Attacks);
            Console.WriteLine($"{name}: two behind its back line in {s.Exposed} of {s.Attacks} attacks ({holes:0%}); its carriers have a pass ahead "
                + $"{s.Options / s.Carries:0%} of the time, {s.Ahead / s.Carries:0.0} men ahead, nobody {s.Alone / s.Carries:0%}; "
                + $"a chance every {inPlay / Math.Max(1, s.Chances):0} s; its keeper finds his men "
                + string.Join(", ", s.Keeper.Select((k, i) => $"{KeepersWays[i]} {k.Found} of {k.Of}")));
            double free = s.Free / Math.Max(0.1, s.Crosses);
            Console.WriteLine($"  with the ball on the wing somebody stands free in its penalty area {free:0%} of the time");
            Console.WriteLine($"  holes {Worst(s.Holes)}; no pass ahead {Worst(s.Lonely)}");
        }

        static string Worst(List<(double Seconds, string When)> list) =>
            string.Join(", ", list.OrderByDescending(l => l.Seconds).Take(8).Select(l => $"{l.When} ({l.Seconds:0.0} s)"));
    }
}
