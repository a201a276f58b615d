/*
 * Runs a race over a course of sections, and turns zone contacts into points, penalties, opened
 * barriers or the end of the attempt. Entered sends the ball's contacts to BallAt; MeAt and HimAt
 * handle the player and the opponent. If the course has a mini goal, Tick also follows the ball
 * from pick-up to goal or miss, and there is no opponent. The fields lost, hadBall and watchesBall
 * belong to one attempt and are reset in Place.
 */
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Levels.Daily.Courses;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>A cross-country course with coins that open barriers, cones, beams and perhaps a shot at a small goal.</summary>
internal sealed class CrossRaceCareer : Race
{
    public static readonly Needs Needs = new(Places: "start", Zones: "finish");

    private const int Penalty = 50;

    private ObstacleMinigoal? shot;
    private Sparkles sparkles = null!;
    private int lost;
    private bool hadBall, watchesBall;

    protected override float RivalPace => 0.75f;
    protected override Vector3 Seen(Vector3 runner) => new(runner.X, 0, -1);

    /// <summary>Not even the lowest star can be reached any more.</summary>
    protected override bool IsLost => IsTimed ? Book.TimeLeft <= 0 : Course.MaxScore > 0 && lost > MayLose;
    /// <summary>
    /// With 300 points on the course and a lowest threshold of 200, 100 may be lost: two penalties
    /// of 50 are survived, the third ends the attempt. Without a Score challenge the allowance is
    /// 0, so in an untimed run with points to win the first penalty ends it.
    /// </summary>
    private int MayLose => ChallengeType == LevelChallengeType.Score ? Course.MaxScore - (Game.ChallengeDef?.GetRank(0)?.Threshold ?? 0) : 0;

    protected override void Build()
    {
        base.Build();
        sparkles = new Sparkles(Object);
        shot = Course.Of<ObstacleMinigoal>().LastOrDefault();
        // Without sections of his own, or with a shot to take, the player runs alone.
        if (shot != null || His.IsEmpty) Rival = null;
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        (lost, hadBall, watchesBall) = (0, false, shot != null);
        if (shot == null) return;
        Ball.Owner?.GiveBall(null);
        Ball.Object.SetActive(true);
        Ball.LieAt(shot.BallPosition with { Y = Core.BallZeroY });
        // WatchBall or LoseBall may have switched this off in the attempt before, and then he
        // could not pick up the ball.
        Ball.ObtainCollider!.Enabled = true;
        Game.GameControls.SetupControls(Layout.Can | Can.Shoot);
    }

    protected override void Tick(float dt)
    {
        if (watchesBall) WatchBall();
        // BlockAll is read after WatchBall, because a miss found there can end the attempt through
        // Pay.
        if (!BlockAll) base.Tick(dt);
    }

    private void WatchBall()
    {
        if (Ball.HasOwner) hadBall = true;
        // A ball that still lies untouched has no owner and does not move either; hadBall keeps it
        // from counting as a miss.
        if (!hadBall || Ball.HasOwner) return;
        Ball.ObtainCollider!.Enabled = false; // he only has one shot
        if (!Ball.IsMoving) Missed();
    }

    /// <summary>Takes the ball out of play.</summary>
    private void LoseBall()
    {
        watchesBall = false;
        Ball.Owner?.GiveBall(null);
        Ball.ObtainCollider!.Enabled = false;
    }

    /// <summary>A miss costs as much as a cone, but the way on opens all the same.</summary>
    private void Missed()
    {
        watchesBall = false;
        Ball.Object.SetActive(false);
        shot!.ObstacleState(fail: true);
        Pay(shot.GatePosition);
    }

    private void Pay(Vector3 at)
    {
        // Raised before IsLost is read, so that this penalty counts.
        lost += Penalty;
        Lose(at);
        if (IsLost) TimeUp();
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Ball.Object) BallAt(zone);
        else base.Entered(zone, who);
    }

    private void BallAt(PratciseCheckpoint zone)
    {
        if (!watchesBall) return;
        if (zone.IntData == CourseRun.Out && !Ball.HasOwner) Missed();
        if (zone.Name != ObstacleMinigoal.Mouth || zone.IntData != CourseRun.Bonus) return;
        // Ends the watch before scoring, otherwise the ball coming to rest in the goal would be
        // paid for as a miss, too.
        LoseBall();
        zone.Spend();
        sparkles.Burst(zone.Position + new Vector3(0, 2, 0), 5, 90);
        Gain(zone.Position);
        shot!.ObstacleState(fail: false);
    }

    public override Vector3? SmallGoal(Vector3 direction) => shot == null ? null : MiniGoal.Meant(shot.MouthPosition, Ball.Position, direction);

    /// <summary>
    /// Nothing to do here: a loose ball is judged by the Out zones in BallAt and by coming to rest
    /// in WatchBall.
    /// </summary>
    protected override void BallLeft(BallExit exit) { }

    protected override void MeAt(PratciseCheckpoint zone)
    {
        // Running into a closed gate of these two sections ends the attempt at once. The gates of
        // an ObstacleWall go on to the last branch and cost only a penalty.
        if (zone.IntData == CourseRun.Foul && zone.Name == Gate.Name && Course.Owner(zone) is CoinSection or ObstacleMinigoal)
            Fail(zone, Course.Owner(zone) is CoinSection ? Why.Coins : Why.Goal);
        else if (zone.IntData == CourseRun.Bonus && Coin.Of(zone) is { } coin) Take(zone, coin);
        else
        {
            // Noted before base.MeAt handles the contact, while the zone still has its code and he
            // still has the ball.
            bool dribbled = zone.IntData == CourseRun.Foul && watchesBall && Me.HasBall && shot!.Owns(zone);
            if (zone.IntData == CourseRun.Foul) lost += Penalty;
            base.MeAt(zone);
            if (!dribbled || BlockAll) return;
            LoseBall(); // the dummy has taken the ball off him
            shot!.UpdateObstacle();
        }
    }

    private void Take(PratciseCheckpoint zone, Coin coin)
    {
        zone.Spend();
        sparkles.Burst(zone.Position + Vector3.UnitY);
        Gain(zone.Position);
        coin.Take();
        // Lets the section count the coin, sink its barriers and show the next coin.
        Course.Owner(zone)?.UpdateObstacle();
    }

    /// <summary>
    /// Mirrors MeAt with the outcome turned round: the opponent's fall at a coin gate or his
    /// leaving the course is the player's win. His coins open his own barriers but bring no points.
    /// </summary>
    protected override void HimAt(PratciseCheckpoint zone)
    {
        if (zone.IntData == CourseRun.Foul && zone.Name == Gate.Name && His.Owner(zone) is CoinSection) Success();
        else if (zone.IntData == CourseRun.Bonus && Coin.Of(zone) is { } coin)
        {
            zone.Spend();
            coin.Take();
            His.Owner(zone)?.UpdateObstacle();
        }
        else if (zone.IntData == CourseRun.Out) Success();
        else base.HimAt(zone);
    }
}
