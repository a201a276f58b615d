namespace Corvane.Dravolin.Pitch;

/// <summary>
/// Players and the ball are drawn up to a few steps beside their real places, so a ball that just misses a player could seem to go through him. It is
/// drawn on a curve round him instead, on the side where it really passes.
/// </summary>
public sealed partial class SeenBall
{
    private const float Room = 1.75f; // units from a player's middle at which the ball visibly misses him
    private const float Meets = 0.7f; // a ball that really comes this close hits the player

    private const float Foresees = 0.4f; // seconds before passing a player at which the curve begins
    private const float FindsBack = 0.25f; // seconds in which the ball returns to its real way
    private const float Steepest = 0.5f; // share of its speed that may go sideways
    private const float Turns = 100; // how fast its sideways speed may change (units/s²)
    private const float JustTouched = 0.05f; // this soon after a kick or a touch it may change at once: they can send it in any direction

    /// <summary>How far the ball is drawn from its real place to get past players, and the speed of that.</summary>
    private Vector3 past, passing;
    private Vector3 paceBefore;
    private float sinceTouch;

    private void GetPastMen(bool wasMoved, in View view, float dt)
    {
        const float touch = 3; // units a second by which a touch changes its speed
        Ball? ball = Get<Ball>();
        Vector3 pace = ball?.Movement.Body.Velocity ?? default;
        sinceTouch = Vector3.Distance(pace, paceBefore) > touch ? 0 : sinceTouch + dt;
        paceBefore = pace;
        if (wasMoved) (past, passing) = (default, default);
        else if (ball is { HasOwner: false, IsMoving: true } && FindNext(ball, view) is { Lacks: var lacks, In: var time } && lacks != default)
        {
            Vector3 goes = AtMost(lacks / MathF.Max(time, dt), ball.Speed * Steepest);
            passing = sinceTouch < JustTouched ? goes : passing + AtMost(goes - passing, Turns * dt);
            past += passing * dt;
        }
        else past = Mathx.SmoothDamp(past, default, ref passing, ball is { HasOwner: true } ? Steps : FindsBack, dt);
    }

    /// <returns>How much farther aside the ball must be drawn to miss the next player, and the seconds until it passes him.</returns>
    private (Vector3 Lacks, float In) FindNext(Ball ball, in View view)
    {
        const float above = 0.3f; // units over his head
        const float justPassed = 0.04f; // seconds
        (Vector3 Lacks, float In) next = (default, Foresees);
        foreach (Man man in men)
        {
            if (man.Player is not { } player) continue;
            if (player.Type == FieldObjectType.Goalkeeper || player.Controller.IsOnTheGround)
            {
                if (!ball.CanBeTakenBy(player) && FindWayPast(man, ball, view) is var (lacks, soon) && soon < next.In) next = (lacks, soon);
                continue;
            }
            bool letsItPast = player != ball.PreviousOwner && (SolidBodies.IsPlayedPast(ball, player) || ball.IsShotOfHisSide(player));
            if (!letsItPast && !ball.MayMeet(player)) continue;
            Vector3 way = ball.Position - player.Position, pace = ball.Movement.Body.Velocity, comes = (pace - player.WayIn(1)).Flat();
            float time = -Vector3.Dot(way, comes) / MathF.Max(comes.LengthSquared(), 1);
            float height = way.Y + pace.Y * time + FootballMath.BallGravity.Y * time * time / 2;
            if (time < -justPassed || time > next.In || height > PitchMeasures.SeenHeight + above) continue;
            Vector3 misses = way.Flat() + comes * time;
            float by = misses.Length();
            bool meets = by < Meets || (by < SolidBodies.Grasp && ball.CanBeTakenBy(player));
            if (by < 0.01f || (meets && !letsItPast)) continue;
            float seen = by + Vector3.Dot(along + beside + past - man.Aside, misses / by);
            if (seen < Room) next = (misses * ((Room - seen) / by), MathF.Max(0, time));
        }
        return next;
    }
}
