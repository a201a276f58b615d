/*
 * Times a goalkeeper's first visible movement towards the line of a shot. When the ball leaves its
 * owner as a shot, Begin stores where his limbs are and which way the ball will pass him. Follow
 * then compares the limbs with that in each frame until the shot is decided, and files the result
 * in static lists for Tell. One shot is followed at a time, and a new one replaces it.
 */
using System.Globalization;
using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>How soon a goalkeeper visibly reacts to a shot: a hand, a leg or his torso moves to the side where the ball comes.</summary>
internal sealed class Answering(MatchWatch match)
{
    private const float Seen = 0.25f; // metres of movement that everybody notices
    private const float AtHim = 0.5f; // metres from his centre; closer shots come straight at him
    private const float Near = 0.35f; // seconds; shots that pass him sooner come from close range
    private const float AtOnce = 0.1f; // seconds; a reaction this fast looks immediate

    private static readonly Bone[] Limbs =
        [Bone.HandL, Bone.HandR, Bone.FootL, Bone.FootR, Bone.ShinL, Bone.ShinR, Bone.Neck, Bone.Pelvis];

    private static readonly Sightings Found = new();
    private static readonly List<(float Flight, float? Answer, bool IsIn)> shots = [];
    private static double played;

    private sealed class Shot(Man keeper, Vector3 aside, double at)
    {
        public readonly Man Keeper = keeper;
        public readonly Vector3 Aside = aside;
        public readonly double At = at;
        public readonly Vector3[] Limbs = [.. Answering.Limbs.Select(keeper.Joint)];
        public double? Answer, Passed;
        public bool Dived;
    }

    private Shot? shot;
    private bool hadOwner;

    public void Watch(Game game, double now, float dt)
    {
        match.LookAtAll();
        Ball ball = game.Ball;
        if (game.IsPlaying) played += dt;
        // Needs the previous frame's owner, so hadOwner may be updated only after this line. It
        // makes the shot begin in the one frame in which the ball comes free.
        if (hadOwner && ball is { HasOwner: false, IsShot: true, PreviousOwner: SoccerPlayer shooter } && game.IsPlaying) Begin(shooter, ball, now);
        hadOwner = ball.HasOwner;
        if (shot != null) Follow(shot, ball, now);
    }

    private void Begin(SoccerPlayer shooter, Ball ball, double now)
    {
        if (match.Men.FirstOrDefault(m => m.Player is { Type: FieldObjectType.Goalkeeper } other && other.ParentTeam != shooter.ParentTeam)
            is not { } keeper) return;
        Vector3 way = ball.Movement.Body.Velocity.Flat().Normalized(), there = (keeper.Player.Position - ball.Position).Flat();
        // The shortest way from the keeper to the ball's line. With the ball flying along X and
        // the keeper 10 ahead and 3 to the side in Z, this gives -3 in Z: he must move back
        // towards the line.
        Vector3 aside = way * Vector3.Dot(there, way) - there;
        bool comesNear = aside.Length() > AtHim * Skeleton.UnitsPerMetre && Vector3.Dot(there, way) > 0;
        shot = comesNear ? new Shot(keeper, aside.Normalized(), now) : null;
    }

    private void Follow(Shot s, Ball ball, double now)
    {
        bool isIn = MathF.Abs(ball.Position.X) > PitchMeasures.HalfLength && MathF.Abs(ball.Position.Z) < PitchMeasures.GoalHalfWidth;
        float unit = s.Keeper.Animator.Body.Unit;
        // Measured from where the limb was at the shot, so a step of the whole body counts as well
        // as a stretched arm. The first limb to get there sets the time.
        for (int i = 0; i < Limbs.Length && s.Answer == null; i++)
            if (Vector3.Dot(s.Keeper.Joint(Limbs[i]) - s.Limbs[i], s.Aside) > Seen * unit) s.Answer = now;
        if (Vector3.Dot(s.Keeper.Player.Position - ball.Position, ball.Movement.Body.Velocity) < 0) s.Passed ??= now;
        bool dives = s.Keeper.State is "master_catch" or "dive_catch" or "medium_jump_catch" or "catch_easy_jump";
        if (isIn && dives && !s.Dived) Found.See("dives when it is in", s.Keeper, s.At);
        s.Dived |= dives;
        if (!isIn && !ball.HasOwner && !ball.WasReflected && MathF.Abs(ball.Position.X) < PitchMeasures.HalfLength && now - s.At < 2) return;
        // A ball that is in is followed until half a second after it passed him, so that a dive
        // which starts too late is still noticed.
        if (isIn && now - s.At < 2 && now - (s.Passed ?? now) < 0.5) return;
        shot = null;
        // Shots that are neither in nor touched by a goalkeeper, such as those that go wide, are
        // left out of the figures.
        if (!isIn && ball.PreviousOwner is not { Type: FieldObjectType.Goalkeeper } && ball.Owner is not { Type: FieldObjectType.Goalkeeper }) return;
        float flight = (float)((s.Passed ?? now) - s.At);
        // The extra 0.02 s lets an answer count that comes one frame after the ball has passed.
        float? answer = s.Answer is { } t && t < (s.Passed ?? now) + 0.02 ? (float)(t - s.At) : null;
        shots.Add((flight, answer, isIn));
        string answered = answer switch { null => "no answer before it is past", > AtOnce => "late", _ => "at once" };
        Found.See($"from {(flight < Near ? "near" : "farther")}, {answered}, {(isIn ? "in" : "saved")}", s.Keeper, s.At);
    }

    public static void Tell()
    {
        foreach (bool near in (bool[])[true, false])
            foreach (bool isIn in (bool[])[true, false])
            {
                (float Flight, float? Answer, bool)[] some = [.. shots.Where(s => s.Flight < Near == near && s.IsIn == isIn)];
                if (some.Length == 0) continue;
                // Shots without an answer become 9, beyond the two seconds or so that a shot is
                // followed, and sort last. A median of 9.00 s thus means that at least half had no
                // answer in time.
                float[] times = [.. some.Select(s => s.Answer ?? 9).Order()];
                Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{some.Length,4} {(near ? "from near" : "from farther")}, {(isIn ? "in" : "saved")}: "
                    + $"answered within {AtOnce} s {times.Count(t => t <= AtOnce) * 100 / some.Length} %, before it is past {times.Count(t => t < 9) * 100 / some.Length} %, "
                    + $"median {times[times.Length / 2]:0.00} s"));
            }
        Found.Print(played);
    }
}
