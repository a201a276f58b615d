/*
 * Spots the frame in which a free, moving ball starts to get farther from a field player who had
 * it within reach. Watch compares each man's distance with that of the last frame, keeps the miss
 * in open, and moves it to Causes once Grace has passed without his getting the ball. Causes and
 * played are shared by all instances, and Tell prints them.
 */
using Corvane.Dravolin.Control;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>Free balls that pass a player within his reach without being touched: how close, and what he did instead.</summary>
internal sealed class SlipBys(MatchWatch match)
{
    private const float Reach = 1.9f; // units from his centre
    private const float Overhead = 2.6f; // units above the grass
    private const float Grace = 0.2f; // seconds in which he may still get it
    private const float LegAway = 1.05f;

    private sealed record Chance(SoccerPlayer Man, float Distance, string What, double Time, string Who);

    private static readonly SortedDictionary<string, List<(float Distance, string Who)>> Causes = [];
    private static double played;

    private readonly Dictionary<SoccerPlayer, float> before = [];
    private readonly List<Chance> open = [];

    public void Watch(Game game, double now, float dt)
    {
        Ball ball = game.Ball;
        if (game.IsPlaying) played += dt;
        // This comes before the check for Grace, so a man who gets the ball in the very frame in
        // which his time runs out hasn't missed it.
        open.RemoveAll(c => !game.IsPlaying || ReferenceEquals(ball.Owner, c.Man) || ReferenceEquals(ball.PreviousOwner, c.Man));
        foreach (Chance c in open.Where(c => now - c.Time > Grace).ToArray())
        {
            if (!Causes.TryGetValue(c.What, out var all)) Causes[c.What] = all = [];
            all.Add((c.Distance, c.Who));
            open.Remove(c);
        }
        if (!game.IsPlaying || ball.HasOwner || !ball.IsMoving)
        {
            // Distances from an earlier flight would make the next ball seem to move away from
            // him. Chances in open stay, as another man's winning the ball doesn't undo the miss.
            before.Clear();
            return;
        }
        foreach (Man man in match.Men)
        {
            SoccerPlayer player = man.Player;
            float distance = (ball.Position - player.Position).Flat().Length(), last = before.GetValueOrDefault(player, float.MaxValue);
            before[player] = distance;
            if (player.Type != FieldObjectType.FieldPlayer || ReferenceEquals(ball.PreviousOwner, player)) continue;
            // Distances of 2.4, 1.5, 0.9 and 1.3 give a chance at 1.3, the first that grows. It is
            // filed with the last one, 0.9, which is below LegAway and so "through him".
            if (last > Reach || distance <= last || ball.Position.Y > Overhead || open.Exists(c => c.Man == player)) continue;
            if (before.ContainsKey(player) && last == float.MaxValue) continue;
            bool sleeps = player.Controller is NewPlayerController { PlayerCollider.Enabled: false };
            string reach = last < LegAway ? "through him" : "past his leg", height = ball.Position.Y > 1 ? "high" : "low";
            string does = player.Controller.IsOnTheGround ? "lies" : sleeps ? $"sleeps in {man.State}" : man.State;
            // A pass from a mate that is meant for this man isn't labelled, as he should have
            // taken it. For the user's man, ", user" takes precedence.
            bool isMates = ball.PreviousOwner?.ParentTeam == player.ParentTeam && !player.IsPasee;
            string what = $"{reach}, {height}, {does}{(player.IsPlayerControlled ? ", user" : isMates ? ", mate's ball" : "")}";
            open.Add(new Chance(player, last, what, now, $"{man.Name}@{now:0.00}"));
            // The next frame then has nothing to compare with, and while the chance is open he
            // can't get a second one.
            before[player] = float.MaxValue;
        }
    }

    public static void Tell()
    {
        Console.WriteLine($"{played:0} s of play; a ball goes past a man within {Reach / Skeleton.UnitsPerMetre:0.0} m "
            + $"every {played / Math.Max(1, Causes.Sum(c => c.Value.Count)):0.0} s");
        foreach ((string what, var all) in Causes.OrderByDescending(c => c.Value.Count))
        {
            string nearest = string.Join(", ", all.OrderBy(a => a.Distance).Take(4).Select(a => $"{a.Distance:0.00} {a.Who}"));
            Console.WriteLine($"{all.Count,5}  {what,-60} {nearest}");
        }
    }
}
