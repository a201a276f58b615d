using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>
/// Team-mates in their fields. A pass counts if it reaches one of them there, and he plays the next one. An arrow shows who would get the pass.
/// </summary>
internal sealed class PassPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start:2", Zones: "stands:2");

    /// <summary>A ball that is this far past its receiver won't reach anybody.</summary>
    private const float Gone = 7;
    private const float BeforeFeet = 4.5f;
    /// <summary>Distance from the middle of the square up to which the camera follows the ball. Beyond it, the players would get too small.</summary>
    private const float SeenWithin = 14;
    /// <summary>
    /// Players turn fast, because this is the user's first pass: with a slow turn he would pass before his player looks at the receiver.
    /// </summary>
    private const float TurnSpeed = 6;

    private PratciseCheckpoint[] stands = [];
    private Vector3 middle;
    private GroundArrow arrow = null!;
    private SoccerPlayer? passer;
    /// <summary>
    /// The next player round the square, but not the one who has just passed. The passer turns to him on his own until the user turns him.
    /// </summary>
    private SoccerPlayer next = null!;
    /// <summary>A pass is on its way.</summary>
    private bool ballFree;
    private bool isTurned;

    /// <summary>A player who gets the ball can pass it on at once.</summary>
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
        if (first || passer == null) (passer, next) = (Me, Mates[1]);
        ballFree = isTurned = false;
        passer.GiveBall(Ball);
        HandOver(passer);
        for (int i = 0; i < stands.Length; i++)
        {
            stands[i].Look = Mates[i] == passer ? ZoneState.Later : ZoneState.Receiver;
            Mates[i].Controller.LockMovement(true); // they can turn, but not move: the pass has to come to them
            Mates[i].Controller.SetLockedTurnSpeed(TurnSpeed);
        }
        PointTo(next);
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
        else if (!ballFree) Aim(dt);
    }

    private void Aim(float dt)
    {
        isTurned |= Game.GameControls.Keys.Axes != default || Game.GameControls.Joystick.JoystickEvent;
        if (!isTurned && passer is { IsReleasing: false })
        {
            float there = Mathx.YawOf(next.Position - passer.Position);
            passer.Controller.SetRotation(Mathx.LerpAngle(passer.Object.Yaw, there, 1 - MathF.Exp(-TurnSpeed * dt)));
        }
        PointTo(isTurned ? Game.GameControls.LikelyReceiver : next);
    }

    private SoccerPlayer After(SoccerPlayer from, SoccerPlayer to)
    {
        int at = Array.IndexOf(Mates, to);
        SoccerPlayer ahead = Mates[(at + 1) % Mates.Length];
        return ahead != from ? ahead : Mates[(at + Mates.Length - 1) % Mates.Length];
    }

    private void Arrived()
    {
        ballFree = false;
        if (Ball.Owner is SoccerPlayer receiver && receiver != passer)
        {
            (passer, next) = (receiver, After(passer!, receiver));
            Success();
        }
        else Fail(Missed);
    }

    /// <summary>The player with the ball may be about to pass it on, so players only stop after a failure.</summary>
    protected override void StopPlayers()
    {
        if (HasWon == false) base.StopPlayers();
    }

    private string Missed => Why.OfPass(passer!.Position, Meant.Position, Ball.Position);

    /// <summary>The player at whom the pass was aimed.</summary>
    private SoccerPlayer Meant => Mates.Where(mate => mate != passer).MaxBy(mate =>
        Vector3.Dot((mate.Position - passer!.Position).Flat().Normalized(), (Ball.Position - passer.Position).Flat()))!;

    /// <summary>If a player has to leave his field for the ball, the pass was bad.</summary>
    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        int index = Array.IndexOf(stands, zone);
        if (index >= 0 && Mates[index].Object == who) Fail(zone, Why.Stray);
    }
}
