using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>An opponent takes the ball to the red field. Win it and keep it.</summary>
internal sealed class TacklePratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start rivals", Zones: "target", Numbers: "spread pace");

    /// <summary>Seconds for which a loose ball may lie there.</summary>
    private const float Patience = 4;
    /// <summary>Seconds in which he should leave the red field with a ball that he has won. Then it counts wherever he is.</summary>
    private const float LeavesField = 1.5f;
    private const float TargetIsNear = 25; // this close, the carrier's target is in the picture
    /// <summary>
    /// He takes a ball this close on his own. To one farther away an arrow leads, in case the user thinks that the tackle was enough.
    /// </summary>
    private const float OneStep = 6;
    /// <summary>How much farther he reaches with each second that the ball lies there, for users who wait for him to fetch it.</summary>
    private const float Farther = 12;

    /// <summary>Seconds for which the ball has lain there.</summary>
    private float failTimer;
    /// <summary>
    /// Seconds for which he has had it. He may only celebrate when it lies at his feet: earlier he would kick it on, to the opponent he has beaten.
    /// </summary>
    private float hasIt;
    private const float OutOfTheDuel = 0.6f; // seconds that the player must keep the ball
    private const float AStep = 4;
    /// <summary>The opponent has lost the ball.</summary>
    private bool hasTimer;
    /// <summary>The opponent's direction. The red field is often still outside the picture.</summary>
    private GroundArrow hisWay = null!;
    /// <summary>Leads to a ball that was won but not yet fetched.</summary>
    private GroundArrow myWay = null!;

    private SoccerPlayer Carrier => Rivals[0];

    protected override void Build()
    {
        hisWay = Object.AddChild("his way").Add(new GroundArrow { Colour = GroundPictures.Coral, Count = 2 });
        myWay = Object.AddChild("my way").Add(new GroundArrow { Count = 1 });
    }

    protected override void Place(bool first)
    {
        (failTimer, hasTimer, hasIt) = (0, false, 0);
        float spread = Number("spread");
        Carrier.SetPosition(Carrier.Position + new Vector3(0, 0, Random.Range(-spread, spread)), useDefaultY: true);
        Carrier.Controller.SetMaxSpeed(Number("pace")); // so that a user who holds the key catches him in time
        Carrier.GiveBall(Ball);
        HandOver(Me);
        hisWay.Lead(Carrier.Position, StraightOn);
        hisWay.Show();
        myWay.Object.SetActive(false);
    }

    /// <summary>The opponent stays in his own lane, so that the user can't just wait for him.</summary>
    private Vector3 StraightOn => Zone("target").Position with { Z = Carrier.Position.Z };

    protected override void Begin() => Carrier.MoveAndChangeState(StraightOn, allowSprint: false);

    protected override void Tick(float dt)
    {
        if (Me.HasBall)
        {
            if (hasIt == 0) StepAway();
            bool isSafe = Zone("target").Depth(Me.Position) < -AStep / 2; // with both of them in the red field, nobody would believe in a success
            if ((hasIt += dt) > (isSafe ? OutOfTheDuel : LeavesField)) Success();
            return;
        }
        bool mayLoseIt = Me.Controller.IsTackling; // a tackle that has begun decides who wins
        if (Carrier.HasBall && Zone("target").Depth(Carrier.Position) > 0 && !mayLoseIt)
        {
            Fail(Zone("target"), Why.Through);
            return;
        }
        if (!Carrier.HasBall && !hasTimer)
        {
            hasTimer = true;
            hisWay.FadeOut();
            myWay.Show();
            Carrier.StopMovement();
        }
        if (!hasTimer) hisWay.Lead(Carrier.Position, StraightOn);
        else
        {
            float way = Vector3.Distance(Me.Position, Ball.Position);
            myWay.Lead(Me.Position, Ball.Position);
            myWay.Strength = Mathx.Clamp01(way - OneStep);
            TakeBallWithin(OneStep + failTimer * Farther);
        }
        if (hasTimer && Ball is { HasOwner: false, HriskoHit: true } && (failTimer += dt) >= Patience) Fail(Why.NotFetched);
    }

    /// <summary>He takes the ball away from the opponent, and out of the red field.</summary>
    private void StepAway()
    {
        hisWay.FadeOut();
        Vector3 place = Me.Position + (Me.Position - Carrier.Position).Flat().Normalized() * AStep;
        PratciseCheckpoint red = Zone("target");
        place.X = MathF.Max(place.X, red.Position.X + red.Size.X / 2 + AStep);
        Me.MovePlayerTo(place, allowSprint: false);
    }

    private protected override void Compose(Framing frame)
    {
        base.Compose(frame);
        Vector3 target = Zone("target").Position with { Z = Ball.Position.Z };
        if (Ball.Position.X - target.X < TargetIsNear) frame.Add(target);
    }

    protected override void Ended(bool won)
    {
        hisWay.FadeOut();
        myWay.FadeOut();
    }
}
