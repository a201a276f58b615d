using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>Team-mates in their fields: a pass counts that reaches one of them there. He plays the next one.</summary>
internal sealed class PassPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start:2", Zones: "stands:2");

    private PratciseCheckpoint[] stands = [];
    private SoccerPlayer? passer;
    private bool isOnItsWay;

    protected override void Build() => stands = Zones("stands");

    protected override void Place(bool first)
    {
        if (first || passer == null) passer = Me;
        isOnItsWay = false;
        passer.GiveBall(Ball);
        HandOver(passer);
        for (int i = 0; i < stands.Length; i++)
        {
            stands[i].Look = Mates[i] == passer ? ZoneState.Later : ZoneState.Receiver;
            Mates[i].Controller.LockMovement(true); // they turn, and stay: the pass has to come to them
        }
    }

    protected override void Tick(float dt)
    {
        if (Ball is { HasOwner: false, IsMoving: true }) isOnItsWay = true;
        else if (isOnItsWay && !Ball.IsMoving) Arrived();
    }

    private void Arrived()
    {
        isOnItsWay = false;
        if (Ball.Owner is SoccerPlayer receiver && receiver != passer)
        {
            passer = receiver;
            Success();
        }
        else Fail();
    }

    /// <summary>Whoever leaves his field to fetch the ball has got a bad pass.</summary>
    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        int index = Array.IndexOf(stands, zone);
        if (index >= 0 && Mates[index].Object == who) Fail(zone);
    }
}
