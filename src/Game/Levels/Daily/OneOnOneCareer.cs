/*
 * A duel for one ball between the user and a rival, each with a small goal. Every Tick picks the
 * rival's behaviour from who has the ball and where the user stands: attack, chase the loose ball,
 * wait at his place, or press the user. Entered and Left judge the attempt when the ball reaches a
 * goal or someone leaves the area. The goesBack flag links the branches: it's set while the rival
 * is on his way home or waiting, and the others clear it.
 */
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>One against one with two small goals. While the user is in his own half, the opponent waits. Beyond the line he attacks.</summary>
internal sealed class OneOnOneCareer : DailyChallengePratcise
{
    public static readonly Needs Needs = new(Places: "start rivals ball", Zones: "area my-goal rival-goal");

    private const float ShootsWithin = 20; // the rival shoots this close to the goal
    private const float Aside = 3; // and aims up to this far from its middle
    private const float OneStep = 4.5f;
    /// <summary>The camera looks ahead of the player. If the ball is this far behind him, the camera moves back with it.</summary>
    private const float Behind = 7;

    private Sparkles sparkles = null!;
    private SceneObject seen = null!;
    private bool goesBack;

    private SoccerPlayer Rival => Rivals[0];
    private Vector3 MyGoal { get; set; }
    private Vector3 RivalGoal { get; set; }

    protected override bool StartsWithBall => false;
    protected override bool RunSpansAttempts => true;
    protected override bool FailureEarnsNothing => false;

    protected override void Build()
    {
        base.Build();
        (MyGoal, RivalGoal) = (Zone("my-goal").Position, Zone("rival-goal").Position);
        sparkles = new Sparkles(Object);
        seen = Object.AddChild("seen");
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        goesBack = false;
        // Taken from its owner first, so that nobody keeps the ball from the last attempt when
        // it's put on its spot.
        Ball.Owner?.GiveBall(null);
        Ball.LieAt(Spot("ball").At with { Y = Core.BallZeroY });
        Camera.SetTarget(seen);
        // Moves the camera's target at once, so that it doesn't stay where the last attempt ended
        // until the next frame.
        LateUpdate();
    }

    /// <summary>
    /// With the player at X 10 and the ball at 0, the target is at 7; with the ball at 20 it stays
    /// with the player at 10. Only X is held back.
    /// </summary>
    protected override void LateUpdate() =>
        seen.Position = Me.Position with { X = MathF.Min(Me.Position.X, Ball.Position.X + Behind) };

    protected override void Tick(float dt)
    {
        base.Tick(dt);
        if (!Ball.IsMoving && Me.Controller.IsMoving) TakeBallWithin(OneStep); // nobody wants to run past the ball
        // The order matters: the later branches rely on the user having the ball. In the last one,
        // a rival who can't tackle yet gets no new order.
        if (Rival.HasBall) Attack();
        else if (!Me.HasBall)
        {
            goesBack = false;
            Rival.MoveAndChangeState(Ball.Position, allowSprint: false);
        }
        else if (Me.Position.X < 0) Wait();
        else if (Rival.Controller.CanTackle)
        {
            Rival.SetFocusTarget(Me, indicators: false);
            goesBack = false;
        }
    }

    private void Attack()
    {
        goesBack = false;
        Rival.MoveAndChangeState(MyGoal, allowSprint: false);
        // He keeps running at the goal until he is near enough and able to shoot.
        if (Vector3.Distance(Rival.Position, MyGoal) > ShootsWithin || !Rival.CanShoot) return;
        Rival.SetShotPower(Random.Range(0.25f, 0.75f));
        Rival.ShootBall(MyGoal + new Vector3(0, 0, Random.Range(-Aside, Aside)));
    }

    private void Wait()
    {
        // The order to go home is given once. Repeated each frame, StopAll would interrupt his
        // walk again and again.
        if (!goesBack)
        {
            Rival.StopAll();
            Rival.MoveAndChangeState(Spot(RivalPlaces).At, allowSprint: false);
            goesBack = true;
        }
        // Turns to the user only once he has arrived, as he would otherwise look away from his
        // path.
        if (!Rival.Controller.IsMoving) Rival.Controller.LookAt(Me.Position);
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Ball.Object) return;
        MiniGoal.Catch(Ball);
        if (zone.Name == "rival-goal") Won(zone.Position);
        else if (zone.Name == "my-goal") Fail(zone, Why.Scored);
    }

    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (zone.Name != "area") return;
        // A rival who leaves the area hands the user the win. For the user or the ball it's a
        // failure, and the reason depends on which of them left and where.
        if (who == Rival.Object) Won(Rival.Position);
        else Fail(zone, who != Ball.Object ? Why.Left : IsOverHisGoal ? Why.High : Why.Out);
    }

    /// <summary>
    /// Behind the goal line, between the posts and above the bar. The sideways test measures from Z
    /// = 0, so the goal has to stand in the middle: a width of 6 allows Z between -3 and 3.
    /// </summary>
    private bool IsOverHisGoal => Ball.Position is var at && Zone("rival-goal") is var goal
        && at.X > goal.Position.X && MathF.Abs(at.Z) < goal.Size.Y / 2 && at.Y > goal.Height;

    private void Won(Vector3 at)
    {
        sparkles.Burst(at + Vector3.UnitY, 5, 90);
        Book.Objectives++;
        Success();
    }

    public override Vector3? SmallGoal(Vector3 direction) => MiniGoal.Meant(RivalGoal, Ball.Position, direction);

    public override bool HasLocalRefDistance(Vector3 ballPos, out float refDistance)
    {
        // This is the squared distance: 50 units give 2500.
        refDistance = (ballPos - RivalGoal.Flat()).LengthSquared();
        return true;
    }
}
