using Corvane.Dravolin.Pitch;

namespace Corvane.Dravolin.Ai;

/// <summary>Who runs for a loose ball: one man of the team, and none where the user's man goes for it.</summary>
internal sealed class BallRunner(AiTestTeam team) : TeamThought(team)
{
    /// <summary>Squared: so much farther from a loose ball is whoever lies there, or has just lost a duel.</summary>
    private const float FindsHisFeet = 30 * 30;
    /// <summary>
    /// Squared, too: to the man for whom a pass was meant it counts as so much nearer, and only if it has gone astray somebody else fetches it.
    /// </summary>
    private const float IsHis = 0.5f * 0.5f;

    /// <summary>Squared, too: of two who are about as soon there, he who is on his way goes on.</summary>
    private const float StaysOnIt = 0.9f * 0.9f;
    /// <summary>Seconds that he runs on as he does now.</summary>
    private const float TurnsRound = 0.2f;

    /// <summary>The one who runs for the loose ball, and where he runs.</summary>
    public AiTestPlayer? PlayerMarkingBall { get; private set; }
    public Vector3 MarkedBallPos { get; private set; }

    /// <summary>A shot flies at their goal: he runs to where the goalkeeper would let it drop.</summary>
    public bool AwaitsParry { get; private set; }

    public void Drop()
    {
        PlayerMarkingBall?.ChangeMarkedPlayer(null, false);
        PlayerMarkingBall = null;
    }

    /// <param name="men">Of two who are as near the first is sent.</param>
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

        // A goalkeeper's ball is left to the man to whose place it comes: nobody hunts it all over the pitch.
        bool byPlace = onItsWay && ball.PreviousOwner is { Type: FieldObjectType.Goalkeeper };
        (AiTestPlayer? runner, AiTestPlayer? before) = (null, PlayerMarkingBall);
        float least = float.MaxValue;
        foreach (AiTestPlayer p in men)
        {
            if (p is { IsPlayerControlled: true, Controller: { IsLockedOnBall: true, IsOnTheGround: false } }
                && ball is { WasReflected: false, PreviousOwner: { } passer } && passer.ParentTeam == ParentTeam)
            {
                Drop(); // the user's pass is for the user's man
                return;
            }
            if (p.IsPlayerControlled || (onItsWay && ball.IsPassed && p == ball.PreviousOwner)) continue; // who has won it runs after it
            // A loose ball runs on: who is first at it need not be who stands nearest to it now.
            Vector3 from = byPlace ? p.TargetPosition : onItsWay ? p.Spot : p.SoonAt(TurnsRound);
            Vector3 to = onItsWay || AwaitsParry ? MarkedBallPos : ball.Movement.WhereToMeet(from);
            float distance = MathF.Round(Vector3.DistanceSquared(from, to), 3);
            if (p == before) distance *= StaysOnIt;
            if (p.IsPasee) distance *= IsHis;
            if (!p.Controller.ReachesForBall) distance += FindsHisFeet;
            if (distance >= least) continue;
            (runner, least) = (p, distance);
        }
        runner?.ChangeMarkedPlayer(null, false);
        PlayerMarkingBall = runner;
    }

    /// <summary>A shot at the own goal drops about there, if the goalkeeper does not hold it.</summary>
    private Vector3? WhereItIsParried(Ball ball)
    {
        const float beforeGoal = 9, besidePosts = 3, shot = 20; // units, and units a second
        if (ball is not { HasOwner: false, IsShot: true, PreviousOwner: { } shooter } || shooter.ParentTeam == ParentTeam) return null;
        Vector3 way = ball.Movement.Body.Velocity;
        float pace = -way.X * Side.Attack(), left = Team.FromOwnLine(ball.Position) - beforeGoal;
        if (pace < shot || left < 0) return null;
        Vector3 at = ball.Position + way * (left / pace);
        return MathF.Abs(at.Z) < PitchMeasures.GoalHalfWidth + besidePosts ? at with { Y = 0 } : null;
    }

    /// <summary>
    /// The user's man is nearer to the ball than this one, and on his way to it. While he only runs after the carrier, whoever is
    /// between that one and the goal goes on to meet him.
    /// </summary>
    public bool UserGoesForBall(AiTestPlayer player)
    {
        const float toCarrier = 10, toFreeBall = 25, goesThere = 0.3f;
        if (!ParentTeam.IsPlayerControlled || (HasBall && Ball!.HasOwner)) return false;
        if (Array.Find(Men, p => p is { IsPlayerControlled: true, Type: FieldObjectType.FieldPlayer }) is not { Controller.IsMoving: true } user) return false;
        if (!Ball!.HasOwner && !user.Controller.CanUpdateMovement) return false; // he has just knocked it there, and needs a moment himself
        if (Ball.HasOwner && !Team.Marking.IsGoalSide(user, Ball.Position) && Team.Marking.IsGoalSide(player, Ball.Position)) return false;
        Vector3 way = (Ball.Position - user.Spot).Flat();
        float far = way.Length();
        return far < (Ball.HasOwner ? toCarrier : toFreeBall) && far < Vector3.Distance(player.Spot, Ball.Position)
            && Vector3.Dot(way, user.Object.Forward) > far * goesThere;
    }
}
