using Corvane.Dravolin.Pitch.Motion;

namespace Corvane.Dravolin.Pitch;

/// <summary>
/// In the game, a high ball meets a player anywhere above his feet, often in the middle of his head. So it is drawn flying to his forehead if he
/// heads it, and otherwise to his chest.
/// </summary>
public sealed partial class SeenBall
{
    /// <summary>How far the ball is drawn from its way to touch his body.</summary>
    private Vector3 met;

    /// <summary>It has touched his chest, and from there it falls, whatever the real ball does.</summary>
    private bool isOffChest;

    private void MeetBody(bool wasMoved, float dt)
    {
        const float quickest = 20; // units a second
        const float returns = 9; // how quickly the ball comes back to its way (1/s)
        const float touches = 0.3f; // units
        bool drops = false;
        if (wasMoved) met = default;
        else if (FindTouch(Object.Position + Aside) is var (lacks, time, isOnChest))
        {
            met += AtMost((lacks - met) * (dt / MathF.Max(time, dt)), quickest * dt);
            drops = isOnChest && (lacks - met).Length() < touches;
        }
        else met *= MathF.Exp(-dt * returns);
        Aside += met;
        if (drops) (isOffChest, falling, above, met) = (true, OffChest, above + met, default);
    }

    /// <returns>
    /// How far the ball would miss the forehead or chest of the player who takes it, the seconds until then, and whether it is already his and at his
    /// chest. Null if his feet play it.
    /// </returns>
    private (Vector3 Lacks, float In, bool IsOnChest)? FindTouch(Vector3 seen)
    {
        const float foresees = 0.25f; // seconds
        const float heads = 0.1f; // seconds from the moment when he has the ball until he heads it
        const float knees = 1.4f, overHead = 3.5f; // units above the grass
        const float belly = 0.6f; // units below the chest
        if (Get<Ball>() is not { } ball || seen.Y < knees) return null;
        (SoccerPlayer? taker, float time, bool isHis) = (null, foresees, ball.HasOwner);
        foreach (Man man in men)
            if (man.Player is { Type: FieldObjectType.FieldPlayer } player && man.IsHis == isHis
                && (isHis ? 0 : FallsOn(player, ball)) is var soon && soon < time) (taker, time) = (player, soon);
        if (taker?.Body is not { } body) return null;
        Vector3 comes = WayTo(taker, ball, time);
        seen += comes;
        bool willHead = !isHis && taker.LeapsForCross;
        if (ball.IsAboveFeet && (willHead || body.HeadsIn > -heads))
            return (body.AtForehead - seen, isHis ? MathF.Max(0, body.HeadsIn) : time + heads, false);
        Vector3 chest = body.OnChest;
        bool isForFeet = seen.Y < chest.Y - belly && (!isHis || Object.Parent?.Get<BallAnchor>() is { IsActing: true });
        if (isForFeet || isHis && isOffChest || !isHis && ball.Position.Y + comes.Y > overHead) return null;
        return (chest with { Y = MathF.Min(seen.Y, chest.Y) } - seen, time, isHis);
    }

    /// <returns>Seconds until a falling ball reaches the head or chest of a player who can take it.</returns>
    private static float FallsOn(SoccerPlayer player, Ball ball)
    {
        const float head = 3.3f, breast = 0.7f, reach = 1.1f; // units
        Vector3 pace = ball.Movement.Body.Velocity, from = ball.Position - player.Position, comes = (pace - player.WayIn(1)).Flat();
        float quick = MathF.Max(1, comes.Length()), time = MathF.Max(0, -Vector3.Dot(from, comes) / quick - breast) / quick;
        float g = -FootballMath.BallGravity.Y;
        if (from.Y > head) time = MathF.Max(time, (pace.Y + MathF.Sqrt(pace.Y * pace.Y + 2 * g * (from.Y - head))) / g);
        bool isTaken = ball.IsMoving && pace.Y <= 0 && ball.PreviousOwner != player && ball.SinceKick + time > Ball.CannotCatchTimeout;
        return isTaken && (from + WayTo(player, ball, time)).Flat().Length() < reach ? time : float.MaxValue;
    }

    /// <summary>How the ball moves in these seconds, as the player sees it.</summary>
    private static Vector3 WayTo(SoccerPlayer player, Ball ball, float time) =>
        ball.Movement.Body.Velocity * time + FootballMath.BallGravity * (time * time / 2) - player.WayIn(time);
}
