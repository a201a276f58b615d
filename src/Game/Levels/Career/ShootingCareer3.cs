/*
 * Sets a drifting target in the goal and prepares the shot in one of two ways, chosen in Place:
 * with arrow aiming the player stands at the drawn spot, otherwise a StagedKick sets up the kick
 * there. In the staged case Next opens play once he has kicked, and Tick holds back the base tick
 * until the ball has left. The ball wins by touching the target in Entered, while BallLeft fails
 * any exit, even a goal.
 */
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>A target drifts about in the goal. Keys turn the player and shoot; with touch the user takes a free kick.</summary>
internal sealed class ShootingCareer3 : AimedShot
{
    public static readonly Needs Needs = new(Places: "start", Numbers: "speed");

    private const float Power = 0.75f;
    private const float Size = 3.6f; // of the target, which drifts within this area of the goal
    private const float TargetX = 98.6f;
    private const float Low = 3;
    private const float High = 4;
    private const float Near = -7.3f;
    private const float Far = 7.7f;

    private PratciseCheckpoint target = null!;
    private StagedKick kick = null!;
    private Drifter drifter = null!;
    private bool isStaged;

    protected override void Build()
    {
        base.Build();
        target = Object.AddChild("target").Add(new PratciseCheckpoint
        {
            Parent = this, Name = "target", Size = new Vector2(0.8f, Size), Height = Size, Unseen = true,
        });
        Toys.Put(target.Object, "target", new Vector3(0, Size / 2, 0), 270, solid: false);
        // Both corners give height first and Z second, the same ranges from which Draw takes its
        // points.
        drifter = new Drifter(target, new Vector2(Low, Near), new Vector2(High, Far));
        kick = new StagedKick(Game);
        Ball.Movement.SetShotHeightLerpValues(4, 7);
        Ball.Movement._shotAnglePowerMod = 0.8f;
    }

    protected override void Place(bool first)
    {
        // Kept for the whole attempt, so that Next and Tick stay with the way it was set up, even
        // if the user changes the controls midway.
        isStaged = !Game.AimsWithArrow;
        Vector3 spot = DrawSpot();
        if (isStaged) kick.Stage(Me, spot, Mathx.YawOf(RightGoal - spot));
        else StandAt(spot, RightGoal);
        Game.GameControls.SetShootMaxPower(Power);
        drifter.TargetSetup(Draw(), Draw());

        Vector3 Draw() => new(TargetX, Random.Range(Low, High), Random.Range(Near, Far));
    }

    public override void Next()
    {
        if (isStaged && kick.Kicked()) kick.OpenPlay(follow: false);
    }

    protected override void Tick(float dt)
    {
        drifter.TargetMovement(Number("speed") * dt);
        if (!isStaged || kick.HasLeft) base.Tick(dt);
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Ball.Object && zone == target) Success();
    }

    /// <summary>A goal that misses the target doesn't count.</summary>
    protected override void BallLeft(BallExit exit) => Fail(exit == BallExit.Goal ? Why.Target : Why.Wide);
}
