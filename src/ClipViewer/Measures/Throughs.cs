namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Free balls that fly through a body, as drawn, without changing direction. Also the share of their flight that the ball is inside somebody.
/// </summary>
internal sealed class Throughs(MatchWatch match)
{
    /// <summary>Centimetres of overlap between ball and body.</summary>
    private const float Deep = 5;
    private const float Near = 4; // units around a player
    private const float Aftermath = 0.1f; // seconds until a deflection is visible
    private const float FollowThrough = 0.3f; // seconds in which the kicker's leg may follow the ball
    private const float Turned = 12; // degrees; more is a deflection
    private const float Slowed = 0.8f; // remaining share of the speed; less means it was touched

    private sealed class Passage(Man man, string what, Vector3 came, double time)
    {
        public readonly Man Man = man;
        public readonly string What = what;
        public readonly Vector3 Came = came;
        public readonly double Began = time;
        public double Last = time;
    }

    private static readonly SortedDictionary<string, List<string>> Causes = [];
    private static double free, inside, turnedAside;

    private readonly List<Passage> open = [];
    private Vector3 before, way;
    private double kickedAt;

    public void Watch(Game game, double now, float step)
    {
        match.LookAtAll();
        Ball ball = game.Ball;
        float dt = match.World.Time.DeltaTime;
        Vector3 from = before, last = way, at = before = ball.SeenAt;
        way = dt > 0 ? (at - from) / dt : default;
        foreach (Passage p in open.Where(p => !game.IsPlaying || ball.HasOwner || now - p.Last > Aftermath).ToArray())
        {
            open.Remove(p);
            bool isHis = !game.IsPlaying || ball.HasOwner || ReferenceEquals(ball.PreviousOwner, p.Man.Player);
            if (isHis || Mathx.Angle(p.Came.Flat(), way.Flat()) > Turned || way.Flat().Length() < p.Came.Flat().Length() * Slowed) turnedAside++;
            else (Causes.TryGetValue(p.What, out var all) ? all : Causes[p.What] = []).Add($"{p.Man.Name}@{p.Began:0.00}");
        }
        if (ball.HasOwner) kickedAt = now;
        if (!game.IsPlaying || ball.HasOwner || !ball.IsMoving || dt <= 0 || Ball.WasMoved(from, at)) return;
        free += dt;
        bool isInside = false;
        foreach (Man man in match.Men)
        {
            if (Vector3.DistanceSquared(man.Place, at) > Near * Near) continue;
            if (ReferenceEquals(ball.PreviousOwner, man.Player) && now - kickedAt < FollowThrough) continue;
            (float depth, string limb) = Flesh.InBall(man.Animator, from, at, Stage.BallRadius);
            if (depth < Deep) continue;
            isInside = true;
            if (open.Find(p => p.Man == man) is { } known) known.Last = now;
            else
            {
                string who = $"{limb}, {man.State}{(man.Player.IsPlayerControlled ? ", user" : "")}";
                open.Add(new Passage(man, who, last == default ? way : last, now));
            }
        }
        if (isInside) inside += dt;
    }

    public static void Tell()
    {
        int through = Causes.Sum(c => c.Value.Count);
        Console.WriteLine($"{free:0} s of free balls, {inside / free:0.0%} of it inside somebody; "
            + $"{through} go through a body with their way unchanged, one in {free / Math.Max(1, through):0} s; "
            + $"{turnedAside} are turned aside or taken");
        foreach ((string what, List<string> all) in Causes.OrderByDescending(c => c.Value.Count))
            Console.WriteLine($"{all.Count,5}  {what,-50} {string.Join(" ", all.Take(5))}");
    }
}
