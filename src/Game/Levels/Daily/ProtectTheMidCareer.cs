using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>
/// The ball hops round a ring of opponents like a roulette ball. The opponent at whom it stops runs to the middle with it. Take it off him before he
/// gets there.
/// </summary>
internal sealed class ProtectTheMidCareer : DailyChallengePratcise
{
    public static readonly Needs Needs = new(Places: "start rivals", Zones: "area mid");

    private const float BallBefore = 5; // units from a player to the ball in front of him
    private const float RivalPace = 0.75f; // share of his speed
    private const float SpotSize = 9;
    private const float LessonWithin = 8; // the lesson stops time when the runner is this close
    private const Can Slide = Can.AlwaysSwipeSlide | Can.Special | Can.Trick;

    private readonly Roulette roulette = new();
    private readonly SlideHelp slide = new();
    private int chosen;
    private PratciseCheckpoint mid = null!;
    private SpriteRenderer spot = null!;
    private bool hadOwner, rolls, taught;

    private SoccerPlayer Runner => Rivals[chosen];

    protected override bool StartsWithBall => false;
    protected override bool RunSpansAttempts => true;
    protected override bool FailureEarnsNothing => false;
    protected override bool ClockRuns => !rolls;

    private Vector3 Mid => mid.Position;

    protected override void Build()
    {
        base.Build();
        mid = Zone("mid");
        spot = GroundMarks.Halo(Object, default, SpotSize, GroundPictures.Sun, lies: true);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        Ball.Owner?.GiveBall(null);
        hadOwner = false;
        PlaceBall(0);
    }

    /// <summary>The light hops with the ball, and then follows the chosen opponent.</summary>
    protected override void LateUpdate()
    {
        bool runs = !rolls && !BlockAll;
        spot.Colour = runs ? ZoneMark.Danger : GroundPictures.Sun;
        spot.Object.Position = Runner.Position with { Y = GroundPictures.GroundHeight };
    }

    private void PlaceBall(int rival)
    {
        LevelPlace place = Spots(RivalPlaces)[rival];
        chosen = rival;
        Ball.LieAt((place.At + Mathx.Direction(place.Yaw) * BallBefore) with { Y = Core.BallZeroY });
    }

    protected override void Begin()
    {
        rolls = true;
        Ball.ObtainCollider!.Enabled = false; // nobody in the ring must stop the ball
        roulette.StartBallPlacing(Random);
        taught = Game.AimsWithArrow || Game.ActualObjectives > 0; // only now is it known which controls the user has
        if (!taught) Game.GameControls.SetupControls(Can.None);
    }

    protected override void Tick(float dt)
    {
        if (rolls)
        {
            if (roulette.Hops(dt, Random))
            {
                PlaceBall((chosen + 1) % Rivals.Length);
                Game.Sound(SoundType.ButtonClick);
            }
            rolls = !roulette.IsOver;
            if (rolls) return;
            Ball.ObtainCollider!.Enabled = true;
            Release();
            return;
        }
        if (Ball.HasOwner && !Me.HasBall) hadOwner = true;
        else if (hadOwner || Me.HasBall)
        {
            Won();
            return;
        }
        else if (Vector3.Distance(Runner.Position.Flat(), Mid) < Vector3.Distance(Ball.Position.Flat(), Mid)) Runner.GiveBall(Ball);
        if (!Runner.Controller.IsMoving) Release(); // he was busy when he was told to run, or stumbled without losing the ball
        slide.Watch(Me, Runner);
        if (!taught) Teach();
        base.Tick(dt);
    }

    private void Release()
    {
        Runner.Controller.SetMaxSpeed(RivalPace);
        Runner.MoveAndChangeState(Mid, allowSprint: false);
    }

    /// <summary>The user's player runs at the opponent on his own. Close by, time stops until the user slides.</summary>
    private void Teach()
    {
        if (!Me.Controller.IsMoving) Me.MoveAndChangeState(Runner.Position, allowSprint: false);
        if (!Runner.HasBall || Vector3.Distance(Me.Position, Runner.Position) > LessonWithin) return;
        taught = true;
        Run(Lesson());
    }

    private IEnumerator<Wait> Lesson()
    {
        // The hand points to where they will meet, because the opponent runs on during the slide.
        Vector3 meets = SlideHelp.Meeting(Runner), way = (meets - Me.Position).Normalized() * 5;
        ShowHand(HandState.Swipe, Me.Position - way, meets + way);
        yield return Wait.For(StandStillUntil(Me.Controller.IsSlideFull, Slide, () => Me.Controller.CanTackle));
        Game.GameControls.SetupControls(Layout.Can);
    }

    private void Won()
    {
        mid.GreenColors(audio: false);
        Success();
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (!rolls && zone.Name == "mid" && Rivals.Any(r => r.Object == who)) Fail(zone, Why.Through);
    }

    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (!rolls && zone.Name == "area" && who == Me.Object) Fail(zone, Why.Left);
    }

    /// <summary>Where attempts count, fewer are better, whether they were won or lost.</summary>
    protected override void Ended(bool won) => Book.Objectives++;
}
