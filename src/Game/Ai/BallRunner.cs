using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>Chooses the one player of the team who runs for a loose ball, or nobody if the user's player goes for it.</summary>
internal sealed class BallRunner(AiTestTeam team) : TeamThought(team)
{
    // Everything here is squared, like the distances that are compared.
    private const float RecoveryPenalty = 30 * 30; // added for a player who is on the ground or has just lost a duel
    private const float ReceiverFactor = 0.5f * 0.5f; // for the player whom a pass was meant for: others only fetch it if it goes astray
    private const float RunnerFactor = 0.9f * 0.9f; // for the player who already runs for it, so that two equally close ones don't alternate

    private const float TurnsRound = 0.2f; // seconds until a player has changed direction

    /// <summary>The player who runs for the loose ball, and where he runs.</summary>
    public AiTestPlayer? PlayerMarkingBall { get; private set; }
    public Vector3 MarkedBallPos { get; private set; }

    /// <summary>A shot is flying at their own goal: he runs to where the goalkeeper would let it drop.</summary>
    public bool AwaitsParry { get; private set; }

    public void Drop()
    {
        PlayerMarkingBall?.ChangeMarkedPlayer(null, false);
        PlayerMarkingBall = null;
    }

    /// <param name="men">If two are equally close, the first one is sent.</param>
    public void Choose(Ball ball, AiTestPlayer[] men)
    {
        bool onItsWay = ball.IsBallMovingToTarget;
        Vector3? parried = WhereItIsParried(ball);
        AwaitsParry = parried != null;
        MarkedBallPos = parried ?? (onItsWay ? ball.Target : ball.Position);
        if (Stadium.Instance is { } stadium && !stadium.IsInsideField(MarkedBallPos, out _))
        {
            Drop();
            return;
        }

        // A goalkeeper's kick is left to the player whose place it comes to. Otherwise somebody would chase it across the pitch.
        bool byPlace = onItsWay && ball.PreviousOwner is { Type: FieldObjectType.Goalkeeper };
        (AiTestPlayer? runner, AiTestPlayer? before) = (null, PlayerMarkingBall);
        float least = float.MaxValue;
        foreach (AiTestPlayer p in men)
        {
            if (p is { IsPlayerControlled: true, Controller: { IsLockedOnBall: true, IsOnTheGround: false } }
                && ball is { WasReflected: false, PreviousOwner: { } passer } && passer.ParentTeam == ParentTeam)
            {
                Drop(); // the user's pass is meant for the user's player
                return;
            }
            if (p.IsPlayerControlled || (onItsWay && ball.IsPassed && p == ball.PreviousOwner)) continue; // nobody runs after his own pass
            // A loose ball rolls on, so the player closest to it now need not be the first to reach it.
            Vector3 from = byPlace ? p.TargetPosition : onItsWay ? p.Spot : p.SoonAt(TurnsRound);
            Vector3 to = onItsWay || AwaitsParry ? MarkedBallPos : ball.Movement.WhereToMeet(from);
            float distance = MathF.Round(Vector3.DistanceSquared(from, to), 3);
            if (p == before) distance *= RunnerFactor;
            if (p.IsPasee) distance *= ReceiverFactor;
            if (!p.Controller.ReachesForBall) distance += RecoveryPenalty;
            if (distance >= least) continue;
            (runner, least) = (p, distance);
        }
        runner?.ChangeMarkedPlayer(null, false);
        PlayerMarkingBall = runner;
    }

    /// <summary>Where a shot at the own goal will roughly drop if the goalkeeper doesn't hold it.</summary>
    private Vector3? WhereItIsParried(Ball ball)
    {
        const float beforeGoal = 9; // units from the goal line where a parried ball drops
        const float besidePosts = 3; // units: no goalkeeper parries a shot that goes wider than this
        const float shot = 20; // slowest shot that counts (units a second)
        if (ball is not { HasOwner: false, IsShot: true, PreviousOwner: { } shooter } || shooter.ParentTeam == ParentTeam) return null;
        Vector3 way = ball.Movement.Body.Velocity;
        float pace = -way.X * Side.Attack(), left = Team.FromOwnLine(ball.Position) - beforeGoal;
        if (pace < shot || left < 0) return null;
        Vector3 at = ball.Position + way * (left / pace);
        return MathF.Abs(at.Z) < PitchMeasures.GoalHalfWidth + besidePosts ? at with { Y = 0 } : null;
    }

    /// <summary>
    /// The user's player is closer to the ball than this one, and on his way to it. While he only runs after the carrier, players between the carrier
    /// and the goal still go to meet him.
    /// </summary>
    public bool UserGoesForBall(AiTestPlayer player)
    {
        const float toCarrier = 18; // units from the user's player to a carrier he goes for
        const float toFreeBall = 25; // units to a free ball
        const float goesThere = 0.3f; // cosine of the angle between where he runs and the ball
        if (!ParentTeam.IsPlayerControlled || (HasBall && Ball!.HasOwner)) return false;
        if (Array.Find(Men, p => p is { IsPlayerControlled: true, Type: FieldObjectType.FieldPlayer }) is not { Controller.IsMoving: true } user) return false;
        if (!Ball!.HasOwner && !user.Controller.CanUpdateMovement) return false; // he needs a moment
        if (Ball.HasOwner && !Team.Marking.IsGoalSide(user, Ball.Position) && Team.Marking.IsGoalSide(player, Ball.Position)) return false;
        Vector3 way = (Ball.Position - user.Spot).Flat();
        float far = way.Length();
        return far < (Ball.HasOwner ? toCarrier : toFreeBall) && far < Vector3.Distance(player.Spot, Ball.Position)
            && Vector3.Dot(way, user.Object.Forward) > far * goesThere;
    }
}
