namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Whether a player visibly touches the ball whenever it changes direction: how far it is from the nearest bone of the player who played it, as
/// drawn, and whether that bone is on the side that pushes the ball. For deflections the game names no player, so the nearest one counts.
/// </summary>
internal sealed class Touches(MatchWatch match)
{
    /// <summary>Change of velocity between two short parts of the path, in units per second. Less isn't a touch.</summary>
    private const float Noticeable = 4;
    private const float Far = 0.35f; // metres between foot and ball; more is visible
    private const float Around = 6; // units; players farther away aren't checked
    private const float Nowhere = 9; // metres; stands for those players
    private const float WrongSide = 100; // degrees; then the bone is on the wrong side of the ball
    private const int Window = 6;

    /// <summary>The vector from each player to the ball.</summary>
    private readonly record struct Frame(Vector3 Ball, BallOwner? Owner, Vector3[] From);

    private static readonly SortedDictionary<string, List<(float Distance, float Aside, string When)>> Causes = [];

    private IReadOnlyList<Man> Men => match.Men;
    private readonly Frame[] frames = new Frame[Window];
    private int known;
    private float strongest;
    private Vector3 push;
    private double last;

    public void Watch(Game game, double now, float step)
    {
        Ball ball = game.Ball;
        float dt = match.World.Time.DeltaTime; // in slow motion, frames are shorter
        match.LookAtAll();
        if (!game.IsPlaying || dt <= 0 || ball.Owner is { BallInHands: true } || ball.WasJustThrown)
        {
            known = 0;
            return;
        }
        Array.Copy(frames, 0, frames, 1, Window - 1);
        frames[0] = new Frame(ball.SeenAt, ball.Owner, new Vector3[Men.Count]);
        for (int i = 0; i < Men.Count; i++)
            frames[0].From[i] = Vector3.DistanceSquared(Men[i].Player.Position, ball.Position) > Around * Around ? new Vector3(Nowhere)
                : Flesh.ToBall(Men[i].Animator, ball.SeenAt, Men[i].Player.Type == FieldObjectType.Goalkeeper);
        if (++known < Window) return;
        Vector3 after = (frames[0].Ball - frames[2].Ball) / (2 * dt), before = (frames[3].Ball - frames[5].Ball) / (2 * dt);
        float change = IsByItself(ball.Position, before, after) ? 0 : (after - before).Length();
        if (change > strongest)
        {
            (strongest, push) = (change, after - before);
            return;
        }
        if (strongest > Noticeable && now - last > 0.12)
        {
            last = now;
            Note(ball, $"@{now - 3 * dt:0.00}");
        }
        strongest = 0;
    }

    /// <summary>The change comes from grass, posts, boards or air: the ball only slows down, falls or bounces.</summary>
    private bool IsByItself(Vector3 at, Vector3 before, Vector3 after)
    {
        if (frames[0].Owner is not null || frames[^1].Owner is not null) return false;
        if (MathF.Abs(at.X) > PitchMeasures.HalfLength - 3 || MathF.Abs(at.Z) > PitchMeasures.HalfWidth + 1) return true;
        return after.Flat().Length() < before.Flat().Length() + 1 && Mathx.Angle(before.Flat(), after.Flat()) < 8;
    }

    private void Note(Ball ball, string when)
    {
        BallOwner? was = frames[^1].Owner, now = frames[0].Owner, by = now ?? (was is null ? null : ball.PreviousOwner);
        string what = (was, now) switch
        {
            (null, null) => "turned aside",
            (null, _) => frames[^1].Ball.Y > 1.2f ? "taken high" : "taken",
            (_, null) => by == was ? "leaves" : "won",
            _ => was == now ? "touch" : "taken off",
        };
        int man = -1, nearest = 0;
        for (int i = 0; i < Men.Count; i++)
        {
            if (ReferenceEquals(Men[i].Player, by)) man = i;
            if (frames.Min(f => f.From[i].Length()) < frames.Min(f => f.From[nearest].Length())) nearest = i;
        }
        if (man >= 0) what += $": {Men[man].State}{(by!.IsPlayerControlled ? ", user" : "")}";
        else man = nearest;
        if (!Causes.TryGetValue(what, out var all)) Causes[what] = all = [];
        Vector3 way = frames.MinBy(f => f.From[man].Length()).From[man];
        all.Add((way.Length(), frames.Min(f => Mathx.Angle(f.From[man].Flat(), push.Flat())), Men[man].Name + when));
    }

    public static void Tell()
    {
        Console.WriteLine(" count  median    90 %  over 0.35 m  "
            + "(metres from the middle of the ball to the nearest bone)  pushed from the wrong side");
        Print("ALL", [.. Causes.Values.SelectMany(c => c)]);
        foreach ((string cause, var all) in Causes.OrderByDescending(c => c.Value.Count(d => d.Distance > Far))) Print(cause, all);

        static void Print(string cause, List<(float Distance, float Aside, string When)> all)
        {
            all.Sort((a, b) => a.Distance.CompareTo(b.Distance));
            string worst = string.Join(" ", all.TakeLast(4).Reverse().Select(w => $"{w.Distance:0.00} {w.When}"));
            string wrong = string.Join(" ", all.OrderByDescending(w => w.Aside).Take(4).Select(w => $"{w.Aside:0} {w.When}"));
            Console.WriteLine($"{all.Count,6} {all[all.Count / 2].Distance,7:0.00} {all[all.Count * 9 / 10].Distance,7:0.00} "
                + $"{Share(d => d.Distance > Far),7:0} %      "
                + $"{cause,-36} {worst}   {Share(d => d.Aside > WrongSide):0} % {wrong}");

            float Share(Func<(float Distance, float Aside, string When), bool> isSo) => all.Count(isSo) * 100f / all.Count;
        }
    }
}
