using System.Globalization;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>How often a player turns far to one side and at once back again, which looks as if he had lost his mind.</summary>
internal sealed class Whirls(MatchWatch match)
{
    private const double Soon = 0.5; // seconds from looking one way until he looks that way again
    private const float Far = 80; // degrees that he turns, and turns back
    private const float NearBall = 16; // units; nobody looks at players farther from it

    private static readonly Sightings Found = new();
    private static double played;

    /// <summary>When each man's hips faced where, in the last moments. The angles go on beyond a full turn.</summary>
    private readonly Dictionary<Man, List<(double Time, float Yaw)>> turns = [];

    public void Watch(Game game, double now, float dt)
    {
        match.LookAtAll();
        if (!game.IsPlaying)
        {
            turns.Clear();
            return;
        }
        played += dt;
        foreach (Man man in match.Men)
        {
            if (!turns.TryGetValue(man, out var past)) turns[man] = past = [];
            past.RemoveAll(p => now - p.Time > Soon);
            float yaw = Mathx.YawOf(man.Front);
            if (past.Count > 0) yaw = past[^1].Yaw + Mathx.DeltaAngle(past[^1].Yaw, yaw);
            past.Add((now, yaw));
            if (Vector3.Distance(man.Place, game.Ball.SeenAt) > NearBall) continue;
            (double time, float turned) = past.Select(p => (p.Time, p.Yaw - yaw)).MaxBy(p => MathF.Abs(p.Item2));
            if (MathF.Abs(turned) < Far || !past.Any(p => p.Time < time && (p.Yaw - yaw - turned) * -MathF.Sign(turned) > Far)) continue;
            Found.See($"{man.State}{(man.Player.HasBall ? ", has the ball" : "")}{(man.Player.IsPlayerControlled ? ", user's" : "")}", man, time);
            past.Clear();
        }
    }

    public static void Tell()
    {
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{played:0} s of play: near the ball somebody whirls round and back {Found.Count(_ => true) / played * 60:0.00} times a minute"));
        Found.Print(played);
    }
}
