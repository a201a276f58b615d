using System.Globalization;
using Corvane.Engine.Animation;
using Corvane.Engine.Cameras;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// How often the ball seems to go through a player who does nothing: in the picture it reaches his body on one side and leaves on the other. It
/// rarely touches him (<see cref="Throughs"/>). Usually it is behind him, and a low camera doesn't show how far.
/// </summary>
internal sealed class Passages(MatchWatch match)
{
    private const float Beside = 4; // units across the picture
    private const float Deep = 26; // units into the picture
    private const float Grace = 0.25f; // seconds in which he may still play it
    private const float FollowThrough = 0.3f; // seconds in which a kicker's leg follows the ball
    private const float Just = 0.45f; // seconds after a kick that count as "just kicked"
    /// <summary>Heights above the grass.</summary>
    private const float Hips = 1.6f, Neck = 2.8f, Flies = 1;

    /// <summary>A player near the ball in the picture.</summary>
    private sealed class Track
    {
        /// <summary>Where the ball last was next to him.</summary>
        public float Side;
        /// <summary>Since when he covers it, and how.</summary>
        public (double Since, string How)? Covers;
    }

    private sealed record Passage(Man Man, string How, double Time, double Left);

    private static readonly Sightings Found = new();
    private static double played, covered, pitch;

    private readonly Dictionary<Man, Track> tracks = [];
    private readonly List<Passage> open = [];
    private double kickedAt;

    public void Watch(Game game, double now, float dt)
    {
        match.LookAtAll();
        Ball ball = game.Ball;
        if (ball.HasOwner) kickedAt = now;
        Judge(ball, now);
        if (!game.IsPlaying || dt <= 0 || game.Camera.Get<CameraBlender>() is not { Enabled: true } || ball.Owner is { BallInHands: true })
        {
            tracks.Clear();
            return;
        }
        Vector3 eye = game.Camera.Object.Position, at = ball.SeenAt, line = at - eye;
        Vector3 into = line.Flat().Normalized(), right = Vector3.Cross(Vector3.UnitY, into);
        float looksDown = -line.Y / line.Flat().Length();
        played += dt;
        pitch += MathF.Atan(looksDown) * Mathx.Rad2Deg * dt;
        bool isCovered = false;
        foreach (Man man in match.Men)
        {
            Vector3 way = at - man.Place;
            float side = Vector3.Dot(way, right), deep = Vector3.Dot(way, into);
            if (MathF.Abs(side) > Beside || MathF.Abs(deep) > Deep || HasIt(ball, man, now))
            {
                tracks.Remove(man);
                continue;
            }
            if (!tracks.TryGetValue(man, out Track? track)) track = tracks[man] = new Track { Side = side };
            if (Flesh.Between(man.Animator, default, eye, eye + line * (1 + Deep / line.Length())) != null)
            {
                isCovered = true;
                string comes = ball.HasOwner ? "dribbled" : at.Y > Flies ? "high" : "low";
                if (now - kickedAt is > 0 and < Just) comes += ", just kicked";
                track.Covers ??= (now, $"{Where(deep)}, {comes}, seen at his "
                    + ((at.Y + deep * looksDown) switch { < Hips => "legs", < Neck => "trunk", _ => "head" }));
                continue;
            }
            if (track.Covers is { } seen && track.Side * side < 0) open.Add(new Passage(man, seen.How, seen.Since, now));
            (track.Covers, track.Side) = (null, side);
        }
        if (isCovered) covered += dt;
    }

    private bool HasIt(Ball ball, Man man, double now) => ReferenceEquals(ball.Owner, man.Player)
        || (ReferenceEquals(ball.PreviousOwner, man.Player) && !ball.HasOwner && (ball.WasReflected || now - kickedAt < FollowThrough));

    /// <summary>If he plays the ball a moment later, he was only waiting for it.</summary>
    private void Judge(Ball ball, double now)
    {
        foreach (Passage p in open.ToArray())
        {
            bool plays = HasIt(ball, p.Man, now);
            if (!plays && now - p.Left <= Grace) continue;
            open.Remove(p);
            if (plays) continue;
            Found.See(p.How, p.Man, p.Time);
        }
    }

    private static string Where(float deep) => (deep / Skeleton.UnitsPerMetre) switch
    {
        < -0.4f => "before him",
        < 0.4f => "IN HIM",
        < 1 => "up to 1 m behind",
        < 2 => "up to 2 m behind",
        _ => "farther behind",
    };

    public static void Tell()
    {
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{played:0} s of play, seen {pitch / played:0.0} degrees from above: the ball "
            + $"seems to go through somebody {PerMinute(_ => true)} times a minute, "
            + $"through legs {PerMinute(how => how.EndsWith("legs", StringComparison.Ordinal))}; "
            + $"one lies over the other in {covered / played:0.0%} of the time"));
        Found.Print(played);

        static string PerMinute(Func<string, bool> how) => $"{Found.Count(how) / played * 60:0.00}";
    }
}
