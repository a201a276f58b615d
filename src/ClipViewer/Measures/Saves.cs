/*
 * Measures catches and deflections by the goalkeeper nearest to the ball, frame by frame. Watch
 * compares the ball with its state in the last frame to spot the moment, files a deflection at
 * once, and follows a catch until its time is up, he throws the ball out or it is no longer in
 * anybody's hands. Note sorts the results by cause into lists that all instances share, and Tell
 * prints them, so it belongs after the last Watch.
 */
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Whether a ball that a goalkeeper catches or deflects is at his hands, as drawn, how far it has to jump into them, and whether it stays there.
/// </summary>
internal sealed class Saves(MatchWatch match)
{
    private const float Far = 0.2f; // metres between hand and ball; more is visible
    private const float Settles = 0.25f, Watched = 1.2f; // seconds until he holds it, and until nobody looks any more
    private const float Near = 9; // units around the goalkeeper

    private static readonly SortedDictionary<string, List<(float Gap, float Leap, float Floats, string When)>> Causes = [];

    /// <summary>
    /// The ball as the last frame left it. Both ways out of Watch set all three, otherwise an old
    /// catch would look like a new one.
    /// </summary>
    private BallOwner? owner;
    private bool inHands, wasTurned;
    private (string What, float Gap, string When, double Time, Vector3 Off)? taken;
    private float leap, floats;

    public void Watch(Game game, double now, float step)
    {
        match.LookAtAll();
        Ball ball = game.Ball;
        Man? man = match.Men.Where(m => m.Player.Type == FieldObjectType.Goalkeeper)
            .MinBy(m => Vector3.DistanceSquared(m.Player.Position, ball.Position));
        if (man == null || !game.IsPlaying || Vector3.DistanceSquared(man.Player.Position, ball.Position) > Near * Near)
        {
            (owner, inHands, wasTurned) = (ball.Owner, ball.Owner is { BallInHands: true }, ball.WasReflected);
            return;
        }
        Vector3 hands = (man.Joint(Bone.FingersL) + man.Joint(Bone.FingersR)) / 2, off = (ball.SeenAt - hands) / Skeleton.UnitsPerMetre;
        if (taken is { } t)
        {
            bool throws = man.State is "rozohravka_rukou" or "vykop_z_ruk";
            // Up to Settles the largest shift from the offset at the catch counts: 0.30 m off at
            // first and 0 later is a leap of 0.30. After that it is the largest distance from his
            // hands.
            if (now - t.Time < Settles) leap = MathF.Max(leap, (t.Off - off).Length());
            else if (!throws) floats = MathF.Max(floats, off.Length());
            if (now - t.Time > Watched || throws || ball.Owner is not { BallInHands: true })
            {
                Note(t.What, t.Gap, leap, floats, t.When);
                taken = null;
            }
        }
        // Both are true only in the frame of the change, so that one save isn't counted again in
        // the next.
        bool takes = ball.Owner is { BallInHands: true } && !inHands && ReferenceEquals(ball.Owner, man.Player);
        bool turns = ball.WasReflected && !wasTurned && !ball.HasOwner && ReferenceEquals(ball.PreviousOwner, man.Player);
        if (takes || turns)
        {
            float gap = Flesh.ToBall(man.Animator, ball.SeenAt, withHands: true).Length();
            // Here owner is still that of the last frame. Null means that the ball was free; any
            // owner, even himself with the ball at his feet, gives "taken off".
            string from = turns ? "turned aside" : owner is null ? "caught" : "taken off";
            (string what, string when) = ($"{from}: {man.State}", $"{man.Name}@{now:0.00}");
            // Nobody holds a deflected ball, so its leap and floats are 0, and these zeros also
            // enter the figures for ALL.
            if (turns) Note(what, gap, 0, 0, when);
            else (taken, leap, floats) = ((what, gap, when, now, off), 0, 0);
        }
        (owner, inHands, wasTurned) = (ball.Owner, ball.Owner is { BallInHands: true }, ball.WasReflected);
    }

    private static void Note(string what, float gap, float leap, float floats, string when) =>
        (Causes.TryGetValue(what, out var all) ? all : Causes[what] = []).Add((gap, leap, floats, when));

    public static void Tell()
    {
        Console.WriteLine($" count  median    90 %  over {Far} m "
            + "(metres from the ball to the nearest bone, when it is his)  leap, and from his hands while he holds it (median, 90 %)");
        // Print can't index an empty list. The list of a cause has at least one entry, because
        // Note adds to it right after creating it.
        if (Causes.Count > 0) Print("ALL", [.. Causes.Values.SelectMany(c => c)]);
        foreach ((string cause, var all) in Causes.OrderByDescending(c => c.Value.Count)) Print(cause, all);

        static void Print(string cause, List<(float Gap, float Leap, float Floats, string When)> all)
        {
            // Each column is sorted by itself, so the figures in a row needn't come from the same
            // save. Indices round down: of 10 values, the sixth is the median and the tenth stands
            // for 90 %.
            float[] leaps = [.. all.Select(a => a.Leap).Order()], floats = [.. all.Select(a => a.Floats).Order()];
            all.Sort((a, b) => a.Gap.CompareTo(b.Gap));
            Console.WriteLine($"{all.Count,6} {all[all.Count / 2].Gap,7:0.00} {all[all.Count * 9 / 10].Gap,7:0.00} "
                + $"{all.Count(a => a.Gap > Far) * 100f / all.Count,7:0} %   "
                + $"{leaps[leaps.Length / 2]:0.00} {leaps[leaps.Length * 9 / 10]:0.00}  "
                + $"{floats[floats.Length / 2]:0.00} {floats[floats.Length * 9 / 10]:0.00}  {cause,-36} "
                + string.Join(" ", all.TakeLast(5).Reverse().Select(w => $"{w.Gap:0.00} {w.When}")));
        }
    }
}
