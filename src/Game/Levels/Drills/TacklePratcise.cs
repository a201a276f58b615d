using System.Numerics;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>An opponent carries the ball to the red field. Take it off him, and keep it.</summary>
internal sealed class TacklePratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start rivals", Zones: "target", Numbers: "spread");

    /// <summary>So long a ball may lie about that nobody fetches.</summary>
    private const float Patience = 4;
    private const float TargetIsNear = 25;

    private float loose;
    private bool lostIt;

    private SoccerPlayer Carrier => Rivals[0];

    protected override void Place(bool first)
    {
        (loose, lostIt) = (0, false);
        float spread = Number("spread");
        Carrier.SetPosition(Spot(RivalPlaces).At with { Z = Random.Range(-spread, spread) }, useDefaultY: true);
        Carrier.GiveBall(Ball);
        HandOver(Me);
    }

    protected override void Begin() => Carrier.MoveAndChangeState(Zone("target").Position, allowSprint: false);

    protected override void Tick(float dt)
    {
        if (Me.HasBall)
        {
            Success();
            return;
        }
        if (!Carrier.HasBall && !lostIt)
        {
            lostIt = true;
            Carrier.StopMovement();
        }
        if (lostIt && Ball is { HasOwner: false, HriskoHit: true } && (loose += dt) >= Patience) Fail(Why.Late);
    }

    private protected override void Compose(Framing frame)
    {
        base.Compose(frame);
        Vector3 target = Zone("target").Position with { Z = Ball.Position.Z };
        if (Ball.Position.X - target.X < TargetIsNear) frame.Add(target);
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Carrier.Object && Carrier.HasBall) Fail(zone, Why.Through);
    }
}
