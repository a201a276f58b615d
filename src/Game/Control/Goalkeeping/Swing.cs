using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Control.Goalkeeping;

/// <summary>
/// Reads the shooter's swing. A shot from nearby has passed a goalkeeper before he can answer it, so he dives while the foot still comes down.
/// </summary>
internal sealed class Swing(NewBrankarController keeper) : LegsPart(keeper)
{
    /// <param name="After">Seconds until the kick.</param>
    /// <param name="From">Where the ball is then.</param>
    /// <param name="Pace">And its velocity.</param>
    public readonly record struct Kick(Branka.Prediction Shot, float After, Vector3 From, Vector3 Pace);

    private bool isRead;

    /// <summary>Whether the coming shot will beat him. Null if he hasn't read a swing.</summary>
    public bool? Beats { get; set; }

    /// <returns>What he sees coming, once for each swing from nearby.</returns>
    public Kick? Read(Branka? goal)
    {
        const float leavesNoTime = 0.45f; // seconds of flight; he sees where a slower shot goes
        const float headerTakes = 0.12f; // seconds; a longer swing is a volley
        if (Game is not { IsMatch: true, State: GameState.Match } || goal == null || Ball is not { Owner: SoccerPlayer shooter } ball
            || shooter.GoalAim is not var (aim, speed) || shooter.ParentTeam == Player.ParentTeam)
        {
            (isRead, Beats) = (false, null);
            return null;
        }
        if (isRead || !keeper.CanDive || !keeper.IsWithinPenalty(Position) || shooter.Controller is not NewPlayerController { Animator: { } moves }
            || moves.SecondsUntil("ShootingDoneEvent") is not { } after) return null;
        isRead = true;
        Vector3 from = ball.Position;
        if (after < headerTakes && moves.Body.HeadsIn > 0) speed = MathF.Min(speed, Pitch.Ball.HeaderSpeed(shooter.ShotPower));
        else from.Y = PitchMeasures.BallRadius; // a falling ball meets the foot just above the grass
        Vector3 pace = ball.Movement.VelocityThrough(from, aim, speed);
        Branka.Prediction shot = goal.PredictTrajectory(from, pace);
        return shot.IsGoal && shot.Time < leavesNoTime ? new Kick(shot, after, from, pace) : null;
    }
}
