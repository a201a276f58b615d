using Corvane.Dravolin.Pitch;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Control;

/// <summary>How a player wins a free ball.</summary>
public partial class NewPlayerController
{
    /// <summary>A player who touches a free ball takes it. Asked in every frame of the touch, because just after a kick the ball refuses.</summary>
    protected override void OnTriggerStay(Collider other)
    {
        if (other.Object.Layer == Layers.Ball) TakeBall();
    }

    protected override void OnTriggerEnter(Collider other) => OnTriggerStay(other);

    internal void TakeBall()
    {
        if (Ball is not { HasOwner: false } || Player.HasBall) return;
        if (!PlayRuns || Game is { State: GameState.MatchPreview } or { CanAcceptBall: false } || !Ball.CanCatch(Player) || SitsOnGrass) return;
        if (Ball.IsShotOfHisSide(Player)) return;
        Ball.Stop();
        Player.GiveBall(Ball);
        if (NoBallState == Slide) Animator?.SetBool(SlideWon, true); // he gets up with the ball
    }

    /// <summary>A player who sits on the grass can't take the ball, even if it rolls against him.</summary>
    private bool SitsOnGrass => NoBallState == slideMissed || NoBallState == fallen;

    public override bool ReachesForBall => PlayerCollider is { Enabled: true } && !SitsOnGrass;

    /// <summary>Lets a player leap for a high ball: to head away one that an opponent played, or to meet a cross from a team-mate.</summary>
    private void LeapForBall()
    {
        const float reach = 1.5f; // units over the ground
        const float headHeight = 3.2f;
        // PERF: the ball is checked first. It rarely flies this high, and every player asks in every frame.
        if (Ball is not { HasOwner: false, IsPassed: true, HriskoHit: false, PreviousOwner: { } kicker }) return;
        bool isCross = kicker.ParentTeam == Player.ParentTeam;
        if (isCross ? !Player.LeapsForCross : Player.IsPlayerControlled) return;
        if (Ball.Position.Y is < headHeight or > DropsSoonBelow || Ball.Movement.Body.Velocity.Y > 0) return;
        if (IsKeeper || !Player.IsAtTheBall || !CanUpdateMovement || !ReachesForBall) return;
        if (Ball.Position.Y > PhysicsBallMovement.LeapHigh || (Ball.Position - Position).Flat().Length() >= reach) PrepareLeap(reach);
        else TakeBall();
    }

    /// <summary>Starts the leap in time to meet the ball. This only moves the picture of the player, not the player himself.</summary>
    private void PrepareLeap(float reach)
    {
        const float step = 0.03f, lookAhead = 0.24f; // seconds
        Vector3 at = Ball!.Position, velocity = Ball.Movement.Body.Velocity;
        for (float t = step; t < lookAhead; t += step)
        {
            velocity += FootballMath.BallGravity * step;
            at += velocity * step;
            if (at.Y > PhysicsBallMovement.LeapHigh || (at - Player.PlaceIn(t)).Flat().Length() >= reach) continue;
            Kicking.LeapFor(Player.PlaceIn(t), t);
            return;
        }
    }

    private const float DropsSoonBelow = 8; // units: from this height a falling ball is at his head in a moment

    /// <summary>
    /// Lets a player reach for a ball that would just miss him, and pick up a slow one beside him. The user can't steer that exactly, so his
    /// player reaches half a step farther. In lessons only the user's player reaches.
    /// </summary>
    private void StretchForBall()
    {
        const float legReach = 2.2f, surprisedLegReach = 1.5f, slowBallReach = 1.9f, userBonus = 0.7f, chestHeight = 2.4f; // units
        const float slow = 5; // units a second
        const float returnsAfter = 0.4f; // seconds: earlier the ball is still leaving him
        // PERF: the ball is checked first, as for a leap.
        if (Ball is not { HasOwner: false, PreviousOwner: { } kicker } || Ball.Position.Y > chestHeight) return;
        bool isLesson = Game is not { IsMatch: true };
        if (IsKeeper || (isLesson && !Player.IsPlayerControlled) || !Player.IsAtTheBall || !CanUpdateMovement || !ReachesForBall) return;
        float away = (Ball.Position - Position).Flat().Length() - (Player.IsPlayerControlled ? userBonus : 0);
        if (Ball.Speed < slow)
        {
            bool runsAtIt = Vector3.Dot(Player.WayIn(1), (Ball.Position - Position).Flat()) > 0;
            if (away < slowBallReach && (runsAtIt || !isLesson)) TakeBall(); // a training toy has won it: he has to run for it
            return;
        }
        bool comes = away < ballWasAway, expectsIt = Player.IsPlayerControlled || kicker.ParentTeam == Player.ParentTeam;
        ballWasAway = away;
        bool comesBack = !isLesson && Player.IsPlayerControlled && Ball.SinceKick > returnsAfter; // poked off his foot, or off an opponent's leg
        if ((kicker != Player || comesBack) && away < (expectsIt ? legReach : surprisedLegReach) && (!comes || IsAtOpponentsFeet())) TakeBall();
    }

    /// <summary>An opponent is about to reach the ball. The user's player then puts out his leg instead of waiting for it to come nearer.</summary>
    private bool IsAtOpponentsFeet()
    {
        const float reach = 2.6f; // units
        if (!Player.IsPlayerControlled || Game is not { IsMatch: true } || Player.ParentTeam is not { } team) return false;
        foreach (SoccerPlayer? man in Game.OtherTeam(team)?.Players ?? [])
            if (man is { Controller.ReachesForBall: true } && (man.Position - Ball!.Position).Flat().Length() < reach) return true;
        return false;
    }

    private float ballWasAway;
}
