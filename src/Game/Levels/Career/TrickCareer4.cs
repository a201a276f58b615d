using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>
/// Past red fields whose gap changes every time. Then a trick in front of the goalkeeper leaves him standing, and only after that does a goal count.
/// </summary>
internal sealed class TrickCareer4 : SkillLevel
{
    public static readonly Needs Needs = new(Places: "start", Zones: "skill", Numbers: "aside");

    private const float KeeperPace = 0.85f; // share of his speed
    private const float BeforeKeeper = 5; // units: the trick is taught at twice this distance

    private SoccerPlayer keeper = null!;

    protected override bool Shows => Me.Controller.IsSpecialMove;
    protected override HandState Gesture => HandState.Tap;
    protected override bool ExplainsInPlace => false;
    protected override Vector3 Ahead => RightGoal;

    protected override void Build()
    {
        keeper = Keepers.Put(Game, TeamB);
        Ball.Movement.SetShotHeightLerpValues(1, 4); // he shoots from close by: keep it under the bar
        Rivals = [keeper];
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        MoveGaps(Number("aside"));
        Keepers.SendHome(keeper);
        keeper.Controller.SetMaxSpeed(KeeperPace);
    }

    protected override void Succeeded() => Keepers.Dazzle(keeper);

    protected override void Tick(float dt)
    {
        if (IsShown && !Ball.HasOwner && Ball.WhyNoGoal() is { } why) Fail(why);
        base.Tick(dt);
        if (keeper.HasBall || (!IsShown && !Ball.HasOwner)) Fail(keeper.HasBall ? Why.Saved : SkillFirst);
    }

    protected override void BallLeft(BallExit exit)
    {
        if (exit == BallExit.Goal && !IsShown) Fail(SkillFirst); else WinByGoal(exit);
    }

    protected override IEnumerator<Wait> LeadThrough()
    {
        while (Inside == null || Vector3.Distance(Me.Position, keeper.Position) > BeforeKeeper * 2)
        {
            RunOn();
            yield return Wait.Frame;
        }
        yield return Wait.For(TeachSkill());
        while (Me.Controller.IsSpecialMove || !Me.CanShoot) yield return Wait.Frame;
        yield return Wait.For(TeachShot());
    }
}
