using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>An opponent carries the ball to the red field. Take it off him, and keep it.</summary>
internal sealed class TacklePratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start rivals", Zones: "target", Numbers: "spread reach");

    /// <summary>So long a ball may lie about that nobody fetches.</summary>
    private const float Patience = 4;
    private const float TargetIsNear = 25, BeforeFeet = 5;
    /// <summary>A ball so near he takes by himself; to one farther off an arrow leads whoever thinks that the tackle was all.</summary>
    private const float OneStep = 6;
    /// <summary>Whoever waits for him to fetch it sees him go: he reaches farther with each second that it lies about.</summary>
    private const float Farther = 12;

    /// <summary>Seconds for which the ball has lain about.</summary>
    private float failTimer;
    /// <summary>
    /// And for which he has had it. He rejoices when it lies at his feet: sooner he would kick it on, to the man whom he has beaten.
    /// </summary>
    private float hasIt;
    private const float OutOfTheDuel = 0.35f, AStep = 4;
    /// <summary>The opponent has lost it.</summary>
    private bool hasTimer;
    /// <summary>Before his feet: the red field is often out of the picture still.</summary>
    private GroundArrow hisWay = null!;
    /// <summary>To the ball that he has won, and not yet fetched.</summary>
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
        Carrier.GiveBall(Ball);
        HandOver(Me);
        Point(hisWay, Carrier, StraightOn);
        hisWay.Show();
        myWay.Object.SetActive(false);
    }

    private static void Point(GroundArrow arrow, SoccerPlayer man, Vector3 to)
    {
        Vector3 way = Vector3.Normalize(to.Flat() - man.Position.Flat());
        arrow.Object.Position = man.Position.Flat() + way * BeforeFeet;
        arrow.Object.Yaw = Mathx.YawOf(way);
    }

    /// <summary>On his own lane, not into the arms of whoever only waits.</summary>
    private Vector3 StraightOn => Zone("target").Position with { Z = Carrier.Position.Z };

    protected override void Begin() => Carrier.MoveAndChangeState(StraightOn, allowSprint: false);

    protected override void Tick(float dt)
    {
        if (Me.HasBall)
        {
            if (hasIt == 0) StepAway();
            if ((hasIt += dt) > OutOfTheDuel) Success();
            return;
        }
        if (!Carrier.HasBall && !hasTimer)
        {
            hasTimer = true;
            hisWay.FadeOut();
            myWay.Show();
            Carrier.StopMovement();
        }
        TackleReach.Watch(Game, Me, Layout.Can, Number("reach"));
        if (!hasTimer) Point(hisWay, Carrier, StraightOn);
        else
        {
            float way = Vector3.Distance(Me.Position, Ball.Position);
            Point(myWay, Me, Ball.Position);
            myWay.Strength = Mathx.Clamp01(way - OneStep);
            TakeBallWithin(OneStep + failTimer * Farther);
        }
        if (hasTimer && Ball is { HasOwner: false, HriskoHit: true } && (failTimer += dt) >= Patience) Fail(Why.NotFetched);
    }

    private void StepAway()
    {
        hisWay.FadeOut();
        Me.MovePlayerTo(Me.Position + (Me.Position - Carrier.Position).Flat().Normalized() * AStep, allowSprint: false);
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

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Carrier.Object && Carrier.HasBall) Fail(zone, Why.Through);
    }
}
