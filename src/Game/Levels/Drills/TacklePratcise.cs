using System.Numerics;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>An opponent carries the ball to the red field. Take it off him, and keep it.</summary>
internal sealed class TacklePratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start rivals", Zones: "target", Numbers: "spread");

    /// <summary>So long a ball may lie about that nobody fetches.</summary>
    private const float Patience = 4;
    private const float TargetIsNear = 25, BeforeFeet = 5;

    private float loose;
    private bool lostIt;
    /// <summary>Before his feet: the red field is often out of the picture still.</summary>
    private GroundArrow hisWay = null!;

    private SoccerPlayer Carrier => Rivals[0];

    protected override void Build() =>
        hisWay = Object.AddChild("his way").Add(new GroundArrow { Colour = GroundPictures.Coral, Count = 2 });

    protected override void Place(bool first)
    {
        (loose, lostIt) = (0, false);
        float spread = Number("spread");
        Carrier.SetPosition(Spot(RivalPlaces).At with { Z = Random.Range(-spread, spread) }, useDefaultY: true);
        Carrier.GiveBall(Ball);
        HandOver(Me);
        PointAhead();
        hisWay.Show();
    }

    private void PointAhead()
    {
        Vector3 way = Vector3.Normalize(Zone("target").Position.Flat() - Carrier.Position.Flat());
        hisWay.Object.Position = Carrier.Position.Flat() + way * BeforeFeet;
        hisWay.Object.Yaw = Mathx.YawOf(way);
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
            hisWay.FadeOut();
            Carrier.StopMovement();
        }
        if (!lostIt) PointAhead();
        if (lostIt && Ball is { HasOwner: false, HriskoHit: true } && (loose += dt) >= Patience) Fail(Why.Late);
    }

    private protected override void Compose(Framing frame)
    {
        base.Compose(frame);
        Vector3 target = Zone("target").Position with { Z = Ball.Position.Z };
        if (Ball.Position.X - target.X < TargetIsNear) frame.Add(target);
    }

    protected override void Ended(bool won) => hisWay.FadeOut();

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Carrier.Object && Carrier.HasBall) Fail(zone, Why.Through);
    }
}
