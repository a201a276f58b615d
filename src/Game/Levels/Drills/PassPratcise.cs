using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>
/// Team-mates in their fields: a pass counts that reaches one of them there. He plays the next one. An arrow shows to whom it would go.
/// </summary>
internal sealed class PassPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start:2", Zones: "stands:2");

    /// <summary>Beyond his man by so much a ball comes to nobody any more.</summary>
    private const float Gone = 7;
    private const float BeforeFeet = 4.5f;
    /// <summary>From the middle of the square: a ball farther off may leave the picture, so that the men stay large.</summary>
    private const float SeenWithin = 14;
    /// <summary>His first pass, and his man stands nearly where a key points: who turns slowly would pass before he looks there.</summary>
    private const float TurnSpeed = 6;

    private PratciseCheckpoint[] stands = [];
    private Vector3 middle;
    private GroundArrow arrow = null!;
    private SoccerPlayer? passer;
    /// <summary>A pass is under way.</summary>
    private bool ballFree;

    /// <summary>Who has got the ball plays it on.</summary>
    public override bool FlowsOn => true;

    protected override Vector3 BallSeen =>
        Ball.Position.Flat() - middle is var off && off.Length() > SeenWithin ? middle + off.Normalized() * SeenWithin : Ball.Position;

    protected override void Build()
    {
        stands = Zones("stands");
        foreach (PratciseCheckpoint stand in stands) middle += stand.Position.Flat() / stands.Length;
        arrow = Object.AddChild("arrow").Add(new GroundArrow { Colour = GroundPictures.Aqua });
    }

    protected override void Place(bool first)
    {
        if (first || passer == null) passer = Me;
        ballFree = false;
        passer.GiveBall(Ball);
        HandOver(passer);
        for (int i = 0; i < stands.Length; i++)
        {
            stands[i].Look = Mates[i] == passer ? ZoneState.Later : ZoneState.Receiver;
            Mates[i].Controller.LockMovement(true); // they turn, and stay: the pass has to come to them
            Mates[i].Controller.SetLockedTurnSpeed(TurnSpeed);
        }
        PointTo(Mates[(Array.IndexOf(Mates, passer) + 1) % Mates.Length]); // at him he looks
    }

    private protected override void Compose(Framing frame)
    {
        base.Compose(frame);
        foreach (PratciseCheckpoint stand in stands) frame.Add(stand);
    }

    private void PointTo(SoccerPlayer? next)
    {
        if (next == null)
        {
            arrow.FadeOut();
            return;
        }
        Vector3 feet = passer!.Position.Flat(), way = (next.Position.Flat() - feet).Normalized();
        arrow.Object.Position = feet + way * BeforeFeet;
        arrow.Object.Yaw = Mathx.YawOf(way);
        arrow.Show();
    }

    protected override void Tick(float dt)
    {
        foreach (SoccerPlayer mate in Mates)
            if (mate != passer) mate.Controller.Watch(Ball.Position); // the pass may be for him
        if (Ball is { HasOwner: false, IsMoving: true })
        {
            ballFree = true;
            arrow.FadeOut();
            if (Vector3.Distance(passer!.Position, Ball.Position) > Vector3.Distance(passer.Position, Meant.Position) + Gone) Fail(Missed);
        }
        else if (ballFree && !Ball.IsMoving) Arrived();
        else if (!ballFree) PointTo(Game.GameControls.LikelyReceiver);
    }

    private void Arrived()
    {
        ballFree = false;
        if (Ball.Owner is SoccerPlayer receiver && receiver != passer)
        {
            passer = receiver;
            Success();
        }
        else Fail(Missed);
    }

    /// <summary>Who has the ball may be about to pass it on.</summary>
    protected override void StopPlayers()
    {
        if (HasWon == false) base.StopPlayers();
    }

    private string Missed => Why.OfPass(passer!.Position, Meant.Position, Ball.Position);

    /// <summary>Towards whom it was played.</summary>
    private SoccerPlayer Meant => Mates.Where(mate => mate != passer).MaxBy(mate =>
        Vector3.Dot((mate.Position - passer!.Position).Flat().Normalized(), (Ball.Position - passer.Position).Flat()))!;

    /// <summary>Whoever leaves his field to fetch the ball has got a bad pass.</summary>
    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        int index = Array.IndexOf(stands, zone);
        if (index >= 0 && Mates[index].Object == who) Fail(zone, Why.Stray);
    }
}
