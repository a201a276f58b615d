using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>
/// A ring of team-mates around a gate. A pass through the gate to one of them counts, and then the gate turns. It is only open from the front. For
/// everybody else there is a red field in front of it, so the ball must first be passed round the ring.
/// </summary>
internal sealed class BagoCareer : PieceRun
{
    public static readonly Needs Needs = new(Places: "start:2", Zones: "area", Numbers: "halfWidth wing");

    private const float Step = 45; // degrees between two places of the gate
    private const float TurnSpeed = 0.5f;
    private const float RollsTo = 7; // a player this close to the ball gets it
    private const int Points = 100;
    private const int InARow = 10;
    // The aiming line.
    private const float LongLine = 49; // length for a player who faces the gate
    private const float Shortens = 0.75f; // share that it loses at a right angle to that
    /// <summary>Half the angle from which the gate is open: slightly more than one step of the ring.</summary>
    private const float Fov = 46;
    private const float RedDepth = 6.5f; // the red field behind the gate
    private const float RedBegins = 0.7f; // units behind it

    private ConeGate gate = null!;
    private Sparkles sparkles = null!;
    private SceneObject wings = null!;
    private PratciseCheckpoint red = null!;
    private int heading = -1;
    private GateTouch pass;
    /// <summary>Seconds for which somebody has had the ball.</summary>
    private float heldFor;
    private AimLine line = null!;
    /// <summary>Lies under the neighbour who should get the ball while the gate is closed.</summary>
    private SpriteRenderer neighbour = null!;
    private const float RingSize = 6;
    /// <summary>How many passes show that ring. By then the user knows.</summary>
    private const int Shown = 3;

    protected override void Build()
    {
        base.Build();
        gate = new ConeGate(this, Number("halfWidth"));
        sparkles = new Sparkles(Object);
        wings = Object.AddChild("wings");
        float from = gate.HalfWidth, to = from + Number("wing");
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            GroundMarks.Border(wings, new Vector3(side * from, 0, 0), new Vector3(side * to, 0, 0));
        red = Object.AddChild("red").Add(new PratciseCheckpoint
        {
            Parent = this, Name = "red", Size = new Vector2(2 * gate.HalfWidth, RedDepth), Look = ZoneState.Danger,
        });
        line = AimLine.On(this, Game);
        neighbour = Object.AddChild("neighbour").Lay("ring", GroundPictures.Ring, RingSize, GroundPictures.Aqua, GroundPictures.GroundHeight);
        foreach (SoccerPlayer mate in Mates)
        {
            mate.Controller.LockMovement(true);
            mate.Controller.SetLockedTurnSpeed(TurnSpeed);
        }
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        heading = -1;
        RotateGate();
        SoccerPlayer begins = Random.Pick(Mates);
        begins.GiveBall(Ball);
        HandOver(begins);
        CheckPosition(begins);
    }

    protected override void Tick(float dt)
    {
        ShortenLine();
        GateTouch touch = gate.Watch(Ball.Position, Number("wing"));
        neighbour.Visible = false;
        if (Ball.Owner is SoccerPlayer holder && pass == GateTouch.None) CheckPosition(holder);
        FaceGate(dt);
        if (!Ball.HasOwner) Watch(touch);
        else if (pass != GateTouch.None)
        {
            if (pass == GateTouch.Through)
            {
                sparkles.Burst(gate.Position, gate.Half * 2, gate.Yaw);
                Got(gate.Position, Points, InARow);
            }
            RotateGate();
        }
        if (!BlockAll && !Ball.HasOwner && !Ball.IsMoving) CheckDistanceFromPlayers();
        if (!BlockAll) base.Tick(dt);
    }

    /// <summary>Whoever has just got the ball turns from the passer to the gate, unless the user already aims.</summary>
    private void FaceGate(float dt)
    {
        const float turnsWithin = 0.3f; // seconds
        heldFor = Ball.HasOwner ? heldFor + dt : 0;
        if (Ball.Owner is not SoccerPlayer { IsReleasing: false } holder || heldFor > turnsWithin || Game.GameControls.Keys.Axes != default) return;
        float yaw = Mathx.YawOf(gate.Position - holder.Position);
        holder.SetAngle(Mathx.LerpAngle(holder.Object.Yaw, yaw, dt / (turnsWithin - heldFor + dt)));
    }

    private void ShortenLine()
    {
        int holder = Array.IndexOf(Mates, Game.ControlledPlayer);
        if (holder < 0) return;
        float aside = MathF.Min(MathF.Abs(Mathx.DeltaAngle(Spots(UserPlaces)[holder].Yaw, Mates[holder].Object.Yaw)) / 90, 1);
        line.Length = LongLine * (1 - Shortens * aside * aside);
    }

    /// <summary>A pass that goes through the gate and then hits a cone doesn't count.</summary>
    private void Watch(GateTouch touch)
    {
        if (touch == GateTouch.Cone) Spoil(Why.Cone);
        else if (touch == GateTouch.Beside) Spoil(Why.Gate);
        else if (touch == GateTouch.Through && pass == GateTouch.None) pass = touch;
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (zone == red && who == Ball.Object && pass != GateTouch.Through) Spoil(Why.Red);
    }

    private void Spoil(string why)
    {
        if (pass == GateTouch.Cone) return;
        pass = GateTouch.Cone;
        Wasted(gate.Position, why);
    }

    /// <summary>The gate is open for a player who stands in front of it.</summary>
    private void CheckPosition(SoccerPlayer holder)
    {
        float aside = Mathx.DeltaAngle(gate.Yaw, Mathx.YawOf(holder.Position - gate.Position));
        bool isInFront = MathF.Abs(aside) < Fov;
        neighbour.Visible = !isInFront && Spent < Shown;
        neighbour.Object.Position = NextTo(holder, aside > 0 ? -1 : 1).Position.Flat();
        if (isInFront == !red.IsShown) return;
        if (isInFront) red.Hide();
        else red.FadeIn();
    }

    private SoccerPlayer NextTo(SoccerPlayer holder, int step) => Mates[(Array.IndexOf(Mates, holder) + step + Mates.Length) % Mates.Length];

    /// <summary>A pass that has stopped close to somebody is his.</summary>
    private void CheckDistanceFromPlayers()
    {
        SoccerPlayer? near = Array.Find(Mates, m => Vector3.Distance(m.Position.Flat(), Ball.Position.Flat()) < RollsTo);
        if (near is null) Fail(Why.Beside);
        else near.GiveBall(Ball);
    }

    private void RotateGate()
    {
        int next = heading;
        while (next == heading) next = Random.Range(0, Mates.Length);
        heading = next;
        gate.PutAt(Zone("area").Position, heading * Step - 180);
        (wings.Position, wings.Yaw) = (gate.Position, gate.Yaw);
        (red.Position, red.Object.Yaw) = (gate.Position - wings.Forward * (RedBegins + RedDepth / 2), gate.Yaw);
        pass = GateTouch.None;
        gate.Show(HasMore);
    }

    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (zone != red) Fail(zone, Why.Out);
    }

    /// <summary>Players stay in their places. Only the one with the ball turns.</summary>
    protected override void StopPlayers() { }
}
