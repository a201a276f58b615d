namespace Corvane.Dravolin.Pitch;

/// <summary>
/// Players and the ball are drawn up to a few steps beside their real places, so a ball that just misses a player could seem to go through him. It is
/// drawn on a curve round him instead, on the side where it really passes.
/// </summary>
public sealed partial class SeenBall
{
    private const float Room = 1.75f; // units from a player's middle at which the ball visibly misses him
    private const float RoomOfDiver = 2.4f; // the same for a diving goalkeeper, who is stretched out
    private const float Meets = 0.7f; // a ball that really comes this close hits the player

    private const float Foresees = 0.4f; // seconds before passing a player at which the curve begins
    private const float FindsBack = 0.25f; // seconds in which the ball returns to its real way
    private const float Steepest = 0.5f; // share of its speed that may go sideways
    private const float Turns = 100; // how fast its sideways speed may change (units/s²)
    private const float JustKicked = 0.05f; // this soon after a kick it may change at once: a kick can go in any direction

    /// <summary>How far the ball is drawn from its real place to get past players, and the speed of that.</summary>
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

    /// <returns>How much farther aside the ball must be drawn to miss the next player, and the seconds until it passes him.</returns>
    private (Vector3 Lacks, float In) FindNext(Ball ball)
    {
        const float above = 0.3f; // units over his head
        const float justPassed = 0.04f; // seconds
        (Vector3 Lacks, float In) next = (default, Foresees);
        foreach (Man man in men)
        {
            if (man.Player is not { } player || !ball.MayMeet(player)) continue;
            bool isDiver = player.Type == FieldObjectType.Goalkeeper;
            if (isDiver && player.Controller.ReachesForBall) continue; // he will get the ball
            Vector3 middle = isDiver ? man.Figure.Feet - man.Aside : player.Position; // during a dive he is far from where he jumped off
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
