using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>The user's player runs on his own to cut off the dribbler. The user only has to slide at the right moment.</summary>
internal sealed class DefenceCareer3 : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start rivals", Zones: "target");

    /// <summary>Where he meets the dribbler, as a share of the way to where the dribbler starts.</summary>
    private const float MeetsAt = 0.8f;
    private const float Near = 5; // units: he stops this far from the meeting place, and slides when the dribbler is this close
    private const float Pace = 0.85f; // share of their speed at which both run
    /// <summary>When the dribbler is this far past him, he can't win the ball any more, and the camera follows the dribbler.</summary>
    private const float Past = 3;

    private Vector3 meeting;
    private bool isLesson;

    private SoccerPlayer Dribbler => Rivals[0];
    private Can Slide => Can.AlwaysSwipeSlide | Can.Trick | (Game.AimsWithArrow ? Can.Special : Can.None);

    protected override void Place(bool first)
    {
        Dribbler.GiveBall(Ball);
        Dribbler.Controller.SetMaxSpeed(Pace);
        Me.Controller.SetMaxSpeed(Pace);
        Me.Controller.SetCanFocus(false);
        Camera.SetTarget(Me.Object);
        meeting = Vector3.Lerp(Spot(UserPlaces).At, Spot(RivalPlaces).At, MeetsAt);
        isLesson = Game.ActualObjectives == 0 && Game.GameType == GameType.Pratcise;
    }

    protected override void Begin() => Game.GameControls.SetupControls(isLesson ? Can.SwipeSlide | Can.Trick : Slide);

    protected override void Tick(float dt)
    {
        if (!Dribbler.HasBall)
        {
            Success();
            return;
        }
        bool slides = Me.Controller.IsSlideFull();
        if (!Dribbler.Controller.IsMoving) Dribbler.MoveAndChangeState(Zone("target").Position, allowSprint: false);
        if (Vector3.Distance(Me.Position, meeting) > Near && !slides) Me.MoveAndChangeState(meeting, allowSprint: false);
        if (Me.Position.X - Dribbler.Position.X > Past) Camera.SetTarget(Dribbler.Object);
        bool canSlideNow = Me.Controller.CanTackle; // time must not stop while he stumbles, or he could never slide
        if (!isLesson || !canSlideNow || Vector3.Distance(Me.Position, Dribbler.Position) > Near) return;
        isLesson = false;
        Run(Teach());
    }

    private IEnumerator<Wait> Teach()
    {
        Vector3 way = (Dribbler.Position - Me.Position).Normalized() * Near;
        if (Game.AimsWithArrow)
        {
            ShowHandAtSpecial(HandState.Tap);
            SayWhatToPress(HandState.Tap, Slide);
        }
        else ShowHand(HandState.Swipe, Me.Position - way, Dribbler.Position + way);
        yield return Wait.For(StandStillUntil(Me.Controller.IsSlideFull, Slide, () => Me.Controller.CanTackle));
        Game.Bubble.Hide();
    }

    protected override void Ended(bool won) => Game.Bubble.Hide();

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Dribbler.Object && Dribbler.HasBall) Fail(zone, Why.Through);
    }
}
