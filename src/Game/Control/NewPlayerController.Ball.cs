using Corvane.Dravolin.Pitch;
using Corvane.Engine.Physics;

namespace Corvane.Dravolin.Control;

/// <summary>How he comes by a free ball.</summary>
public partial class NewPlayerController
{
    /// <summary>Touching a free ball takes it. Asked as long as they touch: just after a kick the ball refuses.</summary>
    protected override void OnTriggerStay(Collider other)
    {
        if (other.Object.Layer == Layers.Ball) TakeBall();
    }

    protected override void OnTriggerEnter(Collider other) => OnTriggerStay(other);

    private void TakeBall()
    {
        if (Ball is not { HasOwner: false } || Player.HasBall) return;
        if (!PlayRuns || Game is { State: GameState.MatchPreview } or { CanAcceptBall: false } || !Ball.CanCatch(Player) || LiesBeaten) return;
        if (Ball.IsShotOfHisSide(Player)) return;
        Ball.Stop();
        Player.GiveBall(Ball);
        if (NoBallState == Slide) Animator?.SetBool(SlideWon, true); // and up again with it
    }

    /// <summary>Who sits on the grass has no ball, even if it rolls against him.</summary>
    private bool LiesBeaten => NoBallState == slideMissed || NoBallState == fallen;

    public override bool ReachesForBall => PlayerCollider is { Enabled: true } && !LiesBeaten;

    /// <summary>
    /// A high ball of the opponents is not left to whoever waits below it: he leaps, and heads it away. So he does for a cross to him.
    /// </summary>
    private void LeapForBall()
    {
        const float arm = 1.5f, head = 3.2f;
        // PERF: the ball comes first, since it hardly ever flies like that, and everybody asks in every frame.
        if (Ball is not { HasOwner: false, IsPassed: true, HriskoHit: false, PreviousOwner: { } kicker }) return;
        bool isCross = kicker.ParentTeam == Player.ParentTeam;
        if (isCross ? !Player.LeapsForCross : Player.IsPlayerControlled) return;
        if (Ball.Position.Y is < head or > ComesDown || Ball.Movement.Body.Velocity.Y > 0) return;
        if (IsKeeper || !Player.IsAtTheBall || !CanUpdateMovement || !ReachesForBall) return;
        if (Ball.Position.Y > PhysicsBallMovement.LeapHigh || (Ball.Position - Position).Flat().Length() >= arm) LeapsSoon(arm);
        else TakeBall();
    }

    /// <summary>Only seen: he leaves the ground before the ball is there.</summary>
    private void LeapsSoon(float arm)
    {
        const float step = 0.03f, foresees = 0.24f;
        Vector3 at = Ball!.Position, velocity = Ball.Movement.Body.Velocity;
        for (float t = step; t < foresees; t += step)
        {
            velocity += FootballMath.BallGravity * step;
            at += velocity * step;
            if (at.Y > PhysicsBallMovement.LeapHigh || (at - Player.PlaceIn(t)).Flat().Length() >= arm) continue;
            Kicking.LeapFor(Player.PlaceIn(t), t);
            return;
        }
    }

    /// <summary>From there a ball is at his forehead in a moment.</summary>
    private const float ComesDown = 8;

    /// <summary>
    /// Whose ball it is lets none slip by at a hand's breadth: when it comes no nearer he stretches a leg; and nobody runs round one that
    /// lies there. The user sees it come and can hardly steer so exactly: his man makes half a step for it. In a lesson only he does.
    /// </summary>
    private void StretchForBall()
    {
        const float leg = 2.2f, surprised = 1.5f, aStep = 1.9f, halfAStep = 0.7f, chest = 2.4f, slow = 5;
        bool isLesson = Game is not { IsMatch: true };
        if (IsKeeper || (isLesson && !Player.IsPlayerControlled) || !Player.IsAtTheBall || !CanUpdateMovement || !ReachesForBall) return;
        if (Ball is not { HasOwner: false, PreviousOwner: { } kicker } || Ball.Position.Y > chest) return;
        float away = (Ball.Position - Position).Flat().Length() - (Player.IsPlayerControlled ? halfAStep : 0);
        if (Ball.Speed < slow)
        {
            bool runsAtIt = Vector3.Dot(Player.WayIn(1), (Ball.Position - Position).Flat()) > 0;
            if (away < aStep && (runsAtIt || !isLesson)) TakeBall(); // what a toy has taken off him is not his again
            return;
        }
        bool comes = away < ballWasAway, expectsIt = Player.IsPlayerControlled || kicker.ParentTeam == Player.ParentTeam;
        ballWasAway = away;
        if (kicker != Player && away < (expectsIt ? leg : surprised) && (!comes || IsAtTheirFeet())) TakeBall();
    }

    /// <summary>Whoever lets a ball come still nearer to him loses it to the opponent beside him: the user's man has put out his leg by then.</summary>
    private bool IsAtTheirFeet()
    {
        const float leg = 2.6f;
        if (!Player.IsPlayerControlled || Game is not { IsMatch: true } || Player.ParentTeam is not { } team) return false;
        foreach (SoccerPlayer? man in Game.OtherTeam(team)?.Players ?? [])
            if (man is { Controller.ReachesForBall: true } && (man.Position - Ball!.Position).Flat().Length() < leg) return true;
        return false;
    }

    private float ballWasAway;
}
