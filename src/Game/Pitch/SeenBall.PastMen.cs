namespace Corvane.Dravolin.Pitch;

/// <summary>
/// Men are drawn up to a few steps beside their places, and the ball beside its own: so one that just misses a man would be seen to go
/// through him. Its way bends round him, on the side where it passes him in the game.
/// </summary>
public sealed partial class SeenBall
{
    /// <summary>Units from a man's middle to a ball that is seen to miss him; one that the game brings nearer than the second meets him.</summary>
    private const float Room = 1.75f, Meets = 0.7f;
    /// <summary>The same room beside a goalkeeper who flies past it: he is stretched out.</summary>
    private const float RoomOfDiver = 2.4f;
    /// <summary>Seconds before it is beside him that it begins to turn, and in which it finds back to its way.</summary>
    private const float Foresees = 0.4f, FindsBack = 0.25f;
    /// <summary>
    /// The part of its pace that goes aside at most, and by how many units a second that changes in each second: only at once after a kick,
    /// which may send it anywhere, it needs no curve.
    /// </summary>
    private const float Steepest = 0.5f, Turns = 100, JustKicked = 0.05f;

    /// <summary>How far the ball is drawn beside its place to get past men, and how that changes.</summary>
    private Vector3 past, passing;

    private void GetPastMen(bool wasMoved, float dt)
    {
        Ball? ball = Get<Ball>();
        if (wasMoved) (past, passing) = (default, default);
        else if (ball is { HasOwner: false, IsMoving: true } && FindNext(ball) is { Lacks: var lacks, In: var time } && lacks != default)
        {
            Vector3 goes = AtMost(lacks / MathF.Max(time, dt), ball.Speed * Steepest);
            passing = ball.SinceKick < JustKicked ? goes : passing + AtMost(goes - passing, Turns * dt);
            past += passing * dt;
        }
        else past = Mathx.SmoothDamp(past, default, ref passing, ball is { HasOwner: true } ? Steps : FindsBack, dt);
    }

    /// <returns>How much farther aside it must be drawn when it comes past the next man, and in how many seconds that is.</returns>
    private (Vector3 Lacks, float In) FindNext(Ball ball)
    {
        const float above = 0.3f, justPassed = 0.04f; // units, seconds
        (Vector3 Lacks, float In) next = (default, Foresees);
        foreach (Man man in men)
        {
            if (man.Player is not { } player || !ball.MayMeet(player)) continue;
            bool isDiver = player.Type == FieldObjectType.Goalkeeper;
            if (isDiver && player.Controller.ReachesForBall) continue; // he gets it
            Vector3 middle = isDiver ? man.Figure.Feet - man.Aside : player.Position; // in the air he is far from where he jumped off
            Vector3 way = ball.Position - middle, pace = ball.Movement.Body.Velocity, comes = (pace - player.WayIn(1)).Flat();
            float time = -Vector3.Dot(way, comes) / MathF.Max(comes.LengthSquared(), 1);
            float height = way.Y + pace.Y * time + FootballMath.BallGravity.Y * time * time / 2;
            if (time < -justPassed || time > next.In || height > PitchMeasures.SeenHeight + above) continue;
            Vector3 misses = way.Flat() + comes * time;
            float by = misses.Length();
            bool meets = !isDiver && (by < Meets || (by < SolidBodies.Grasp && ball.CanBeTakenBy(player)));
            if (by < 0.01f || (meets && !SolidBodies.IsPlayedPast(ball, player))) continue;
            float seen = by + Vector3.Dot(along + beside + past - man.Aside, misses / by), room = isDiver ? RoomOfDiver : Room;
            if (seen < room) next = (misses * ((room - seen) / by), MathF.Max(0, time));
        }
        return next;
    }
}
