/*
 * Judges each low kick from the foot by the kicker's movement in the frames around it. Watch
 * notices a kick when the ball, owned a frame ago, has no owner, and keeps a Kick that ages by one
 * per frame. The private Watch takes its measurements at set ages, with Judge comparing foot and
 * body with the ball's way. The toes of all men are recorded beforehand, since the swing begins
 * before the kick is known. The static Findings collect the angles and speeds for Tell.
 */
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Whether it is visible who kicked the ball, and where to: the foot swings in the ball's direction, the body faces it, and nobody freezes
/// afterwards.
/// </summary>
internal sealed class KickLooks(MatchWatch match)
{
    private const int Before = 3, After = 6, Longest = 36; // frames
    private const float OffTheGround = 1.2f;

    private static readonly Bone[] Limbs = [Bone.FootL, Bone.FootR, Bone.HandL, Bone.HandR, Bone.Head];

    private static readonly Findings
        Swings = new("FOOT SWINGS ANOTHER WAY THAN THE BALL (degrees)"),
        Faces = new("BODY LOOKS ANOTHER WAY THAN THE BALL GOES (degrees)"),
        TurnsAway = new("BODY LOOKS ANOTHER WAY THAN THE BALL HAS GONE, 0.25 s AFTER IT (degrees)"),
        Lies = new("BALL LIES ASIDE OF HIS CHEST OR BEHIND HIM WHEN HE HITS IT (degrees)"),
        Moves = new("HANDS, FEET AND HEAD 0.25 TO 0.6 s AFTER IT (cm/s in the body's own space; little is a post)");

    private sealed record Kick(Man Man, string State, double Time, Vector3 Ball)
    {
        public int Age;
        public float Moved;
        public readonly Vector3[] Limbs = new Vector3[KickLooks.Limbs.Length];
    }

    /// <summary>
    /// One queue per place in match.Men, which Judge finds again by index, so the list must keep
    /// its order and hold no more than 22 men.
    /// </summary>
    private readonly Queue<(Vector3 Left, Vector3 Right)>[] toes = [.. Enumerable.Range(0, 22).Select(_ => new Queue<(Vector3, Vector3)>())];
    private readonly List<Kick> kicks = [];
    private BallOwner? owner;
    private string state = "";

    public static void Tell()
    {
        foreach (Findings found in (Findings[])[Swings, Faces, TurnsAway, Lies, Moves]) found.Print();
    }

    public void Watch(Game game, double now, float step)
    {
        match.LookAtAll();
        for (int i = 0; i < match.Men.Count; i++)
        {
            toes[i].Enqueue((match.Men[i].Joint(Bone.ToeL), match.Men[i].Joint(Bone.ToeR)));
            if (toes[i].Count > Before + After) toes[i].Dequeue();
        }
        Ball ball = game.Ball;
        if (owner is { BallInHands: false } kicker && ball.Owner is null && ball.Position.Y < OffTheGround && game.IsPlaying
            && match.Men.FirstOrDefault(m => ReferenceEquals(m.Player, kicker)) is { } man)
        {
            var kick = new Kick(man, state + (kicker.IsPlayerControlled ? ", user" : ""), now, ball.Position);
            kicks.Add(kick);
            Lies.Note(kick.State, man.OffFrom(ball.Position), now, man.Name);
        }
        // Must follow the test for a kick, which compares the owner of the last frame with the
        // present one. While the ball is free, state keeps what its last holder was doing.
        owner = ball.Owner;
        if (match.Men.FirstOrDefault(m => ReferenceEquals(m.Player, owner)) is { } holder) state = holder.State;
        kicks.ForEach(kick => Watch(kick, ball, step));
        kicks.RemoveAll(kick => kick.Age > Longest);
    }

    private void Watch(Kick kick, Ball ball, float step)
    {
        // A new kick gets age 1 in the frame that finds it. At age 6 the nine stored frames are
        // therefore three from before the kick and six from then on.
        if (++kick.Age == After) Judge(kick, (ball.Position - kick.Ball).Flat());
        const int settled = 15;
        if (kick.Age == settled && (ball.Position - kick.Ball).Flat() is var gone && gone.Length() > 1)
            TurnsAway.Note(kick.State, Mathx.Angle(kick.Man.Front, gone), kick.Time, kick.Man.Name);
        for (int i = 0; i < Limbs.Length; i++)
        {
            Vector3 at = kick.Man.Animator.Body.Joint(Limbs[i]);
            // The first positions would be compared with zero vectors, but summing starts at age
            // 16, when limbs hold the previous frame.
            if (kick.Age > settled) kick.Moved += (at - kick.Limbs[i]).Length();
            kick.Limbs[i] = at;
        }
        // Averages over five limbs and the 21 frames from age 16 to 36, taking the present step
        // for all of them: at 1/60 s that is 0.35 s.
        if (kick.Age == Longest)
            Moves.Note(kick.State, kick.Moved / Limbs.Length / ((Longest - settled) * step) * 100 / Skeleton.UnitsPerMetre, kick.Time, kick.Man.Name);
    }

    private void Judge(Kick kick, Vector3 way)
    {
        if (way.Length() < 0.5f) return; // somebody stopped it at once
        (Vector3 Left, Vector3 Right)[] seen = [.. toes[match.Men.ToList().IndexOf(kick.Man)]];
        // Too few frames are stored if the kick comes right after the start.
        if (seen.Length < Before + After) return;
        // Spans from two frames before the kick was found to four after it; the foot that moved
        // farther counts as the kicking one.
        Vector3 left = seen[^2].Left - seen[1].Left, right = seen[^2].Right - seen[1].Right; // the other foot is on the ground
        Swings.Note(kick.State, Mathx.Angle((left.Length() > right.Length() ? left : right).Flat(), way), kick.Time, kick.Man.Name);
        Faces.Note(kick.State, Mathx.Angle(kick.Man.Front, way), kick.Time, kick.Man.Name);
    }
}
