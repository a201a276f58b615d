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
    private const float Turns = 200; // how fast its sideways speed may change (units/s²)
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
            Vector3 goes = AtMost(lacks / MathF.Max(time, dt), ball.Speed * SteepestTo(lacks, view));
            passing = sinceTouch < JustTouched ? goes : passing + AtMost(goes - passing, Turns * dt);
            past += passing * dt;
        }
        else past = Mathx.SmoothDamp(past, default, ref passing, ball is { HasOwner: true } ? Steps : FindsBack, dt);
        past.Y = MathF.Max(past.Y, MathF.Min(0, Core.BallZeroY - Object.Position.Y));
    }

    /// <summary>The camera looks so low that a turn into the picture hardly shows, so it may be twice as sharp.</summary>
    private static float SteepestTo(Vector3 way, in View view) => Steepest * (1 + MathF.Abs(Vector3.Dot(way.Normalized(), view.Into)));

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
            if (player == ball.PreviousOwner) continue;
            bool letsItPast = !ball.MayMeet(player) || SolidBodies.IsPlayedPast(ball, player) || ball.IsShotOfHisSide(player);
            Vector3 way = ball.Position - player.Position, pace = ball.Movement.Body.Velocity, comes = (pace - player.WayIn(1)).Flat();
            float time = -Vector3.Dot(way, comes) / MathF.Max(comes.LengthSquared(), 1);
            float height = way.Y + pace.Y * time + FootballMath.BallGravity.Y * time * time / 2;
            if (time < -justPassed || time > next.In || height > PitchMeasures.SeenHeight + above) continue;
            float by = (way.Flat() + comes * time).Length();
            bool meets = by < Meets || (by < SolidBodies.Grasp && ball.CanBeTakenBy(player));
            if (meets && !letsItPast) continue;
            Vector3 seen = way.Flat() + along + beside + past - man.Aside;
            if (FindWayRound(seen, comes, height, ball, view) is var aside && aside != default) next = (aside, MathF.Max(0, time));
        }
        return next;
    }

    /// <summary>
    /// The shortest way round a player in the picture. The camera looks so low that a ball behind him crosses his legs there, even two steps away. So
    /// it is rather drawn rolling past his toes.
    /// </summary>
    /// <param name="way">From where he is drawn to where the ball is.</param>
    /// <param name="comes">How the ball moves, as he sees it.</param>
    /// <param name="height">How high it is when it passes him.</param>
    private Vector3 FindWayRound(Vector3 way, Vector3 comes, float height, Ball ball, in View view)
    {
        const float toes = 1.3f; // units from his middle to a ball that rolls past them
        const float crossesLegs = 7; // what that costs, in units aside
        const float kickersLegs = 2; // the same for a way back through the legs of the kicker
        const float justKicked = 0.1f; // seconds
        const float knees = 1.4f, rolls = 0.3f; // heights
        Vector3 course = comes.Normalized(), side = new(-course.Z, 0, course.X);
        if (Vector3.Dot(side, view.Into) > 0) side = -side; // towards the camera
        float off = Vector3.Dot(way, side), isBeside = MathF.Abs(Vector3.Dot(side, view.Across));
        float near = MathF.Max(0, Mathx.Lerp(toes, Room, isBeside) - off), far = MathF.Max(0, Room + off);
        float reaches = MathF.Max(0, -Vector3.Dot(way, course)) / MathF.Max(1, comes.Length()) * ball.Speed * SteepestTo(side, view);
        float behind = height < knees ? crossesLegs * (1 - isBeside * isBeside) : 0;
        float meetsKicker = ball is { SinceKick: < justKicked, PreviousOwner: SoccerPlayer kicker }
            ? Vector3.Dot(side, (kicker.SeenAt - ball.SeenAt).Flat().Normalized()) * kickersLegs : 0;
        if (Costs(near) + meetsKicker >= Costs(far) + behind) return side * -far;
        return side * near - Vector3.UnitY * (height < knees ? MathF.Max(0, height + past.Y - rolls) : 0);

        float Costs(float lacks) => lacks + MathF.Max(0, lacks - reaches);
    }
}
