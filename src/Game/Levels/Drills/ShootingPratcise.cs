using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>Fetch the ball, take it into the field, and shoot into the half of the goal that lights up.</summary>
internal sealed class ShootingPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start ball sides:2", Zones: "from", Numbers: "width height");

    private const float OneStep = 4.5f;
    private const float LightSize = 7; // units

    private Pane[] sides = [];
    private PratciseCheckpoint shootCheckpoint = null!;
    /// <summary>Lies on the ball until he has it.</summary>
    private SceneObject light = null!;
    private int firstSide, side;
    private bool inCheckpoint, wasPicked, isGoal;

    protected override bool StartsWithBall => false;
    public override float SideMeant => sides[side].Zone.Position.Z;

    protected override void Build()
    {
        shootCheckpoint = Zone("from");
        sides = [.. Spots("sides").Select(spot => new Pane(this, "side", spot.At, new Vector2(Number("width"), Number("height"))))];
        firstSide = Random.Range(0, sides.Length);
        light = Object.AddChild("light on the ball", Spot("ball").At);
        GroundMarks.Halo(light, default, LightSize, GroundPictures.Sun, lies: true);
    }

    protected override void Place(bool first)
    {
        inCheckpoint = wasPicked = isGoal = false;
        Ball.Owner?.GiveBall(null);
        Ball.LieAt(Spot("ball").At with { Y = Core.BallZeroY });
        shootCheckpoint.WhiteColors();
        light.SetActive(true);
        side = (firstSide + Game.ActualObjectives) % sides.Length; // the other half only after a success
        for (int i = 0; i < sides.Length; i++)
        {
            sides[i].Appear(i == side);
            sides[i].Look = ZoneState.Next;
        }
    }

    private protected override void Compose(Framing frame)
    {
        base.Compose(frame);
        Vector3 half = new(0, 0, Number("width") / 2);
        foreach (Pane pane in sides) // the whole goal, even when he shoots from close by, and clear of the buttons in the corner
        {
            frame.Add(pane.Zone.Position - half, Number("height"));
            frame.Add(pane.Zone.Position + half, Number("height"));
        }
    }

    protected override void Tick(float dt)
    {
        if (!wasPicked && Me.Controller.IsMoving) TakeBallWithin(OneStep);
        light.SetActive(!wasPicked);
        if (Ball.HasOwner) wasPicked = true;
        else if (wasPicked && !inCheckpoint) Fail(shootCheckpoint, Why.Outside);
        else if (isGoal) Fail(sides[side].Zone, Why.Half);
        else if (wasPicked && Ball.WhyNoGoal() is { } why) Fail(why == Why.Blocked ? Why.Weak : why);
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (zone == shootCheckpoint && who == Me.Object && Me.HasBall) inCheckpoint = true; // still yellow: he has to shoot from there
        else if (zone == sides[side].Zone && who == Ball.Object) Success();
    }

    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        // A shot that was begun in the field counts, though he runs on while the gauge fills.
        if (zone == shootCheckpoint && who == Me.Object && Me.HasBall && !Game.GameControls.LoadsShot) inCheckpoint = false;
    }

    /// <summary>If it is a goal, the half that was hit decides. It reports before the next frame.</summary>
    protected override void BallLeft(BallExit exit)
    {
        isGoal = exit == BallExit.Goal;
        if (!isGoal) Fail(sides[side].Zone, Why.Wide);
    }

    /// <summary>After a miss it stays yellow, because the text calls it the yellow half.</summary>
    protected override void Ended(bool won) => sides[side].Look = won ? ZoneState.Done : ZoneState.Next;
}
