using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>
/// The user must show a trick or a sprint in the field "skill". Until then, nothing that follows counts. If he doesn't know how, time stops there
/// once until he has done it.
/// </summary>
internal abstract class SkillLevel : LevelFrame
{
    protected const string Skill = "skill", Then = "next", Out = "out";
    private const float RunsIntoIt = 0.3f;

    /// <summary>He has done it, but outside the field.</summary>
    private bool wasElsewhere;
    private bool hasBeenTaught, isLed;

    /// <summary>The field in which he is at the moment.</summary>
    protected PratciseCheckpoint? Inside { get; private set; }
    protected bool IsShown { get; private set; }

    /// <summary>He is doing it right now.</summary>
    protected abstract bool Shows { get; }
    /// <summary>How the hand shows the button: a tap, or a hold.</summary>
    protected abstract HandState Gesture { get; }

    protected string SkillFirst => wasElsewhere ? Why.Elsewhere(SkillName) : Why.NotBefore(SkillName);
    private string SkillName => Loc.Get(Gesture == HandState.Tap ? "control_trick" : "control_sprint");

    protected override void Place(bool first)
    {
        if (first) hasBeenTaught = false;
        (Inside, IsShown, wasElsewhere) = (null, false, false);
    }

    /// <summary>
    /// Puts the gap in each row of red fields on a random side, so that the user has to look. In the first attempt gaps stay as in the level file,
    /// because there is enough to learn.
    /// </summary>
    /// <param name="aside">Distance of the gap from the middle, if the level file has it in the middle.</param>
    protected void MoveGaps(float aside)
    {
        if (Game.ActualObjectives == 0) return;
        foreach (IGrouping<float, PratciseCheckpoint> row in Zones(Out).Where(z => z.Look == ZoneState.Danger).GroupBy(z => z.Position.X))
        {
            int side = Random.Value < 0.5f ? -1 : 1;
            foreach (PratciseCheckpoint red in row)
            {
                float before = red.Position.Z, now = side * (before + aside);
                red.Position = red.Position with { Z = now };
                if (MathF.Abs(now) > MathF.Abs(before)) red.Hide(); // this one would be outside the course
            }
        }
    }

    protected override void Begin()
    {
        isLed = IsTaught;
        Game.GameControls.SetupControls(isLed ? Can.SwipeSlide | Can.Trick : Layout.Can);
        if (isLed) Run(LeadThrough());
    }

    protected override void Tick(float dt)
    {
        wasElsewhere |= Inside is not { Name: Skill } && Shows;
        if (Inside is { Name: Skill } && !IsShown && Shows)
        {
            IsShown = true;
            Inside.GreenColors(audio: true);
            Game.Bubble.Hide();
            if (Zones(Then) is [var next, ..]) next.WhiteColors();
            Succeeded();
        }
        if (!Ball.HasOwner && Ball.IsSpent()) Fail(Why.Keep);
    }

    /// <summary>If he runs into the field without a clue, he gets one, once.</summary>
    protected virtual bool ExplainsInPlace => true;
    protected virtual void Succeeded() { }
    protected virtual void Reached(PratciseCheckpoint next) { }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (zone.Name == Out) Fail(zone, zone.Look == ZoneState.Danger ? Why.Red : Why.Left);
        if (who != Me.Object || BlockAll) return;
        Inside = zone;
        if (zone.Name == Then)
        {
            if (IsShown) Reached(zone); else Fail(zone, SkillFirst);
        }
        else if (zone.Name == Skill && ExplainsInPlace && !isLed) Explain();
    }

    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Me.Object || zone != Inside) return;
        Inside = null;
        if (zone.Name == Skill) Game.Bubble.Hide();
    }

    // ---------------------------------------------------------------- lessons

    /// <summary>The player runs on his own. In the field, time stops until the button is pressed.</summary>
    protected virtual IEnumerator<Wait> LeadThrough()
    {
        yield return Wait.For(LeadToSkill());
        while (true)
        {
            RunOn();
            yield return Wait.Frame;
        }
    }

    protected IEnumerator<Wait> LeadToSkill()
    {
        while (Inside is not { Name: Skill })
        {
            RunOn();
            yield return Wait.Frame;
        }
        yield return Wait.Seconds(RunsIntoIt);
        yield return Wait.For(TeachSkill());
    }

    /// <summary>Where he runs during the lesson.</summary>
    protected virtual Vector3 Ahead => Zone(Then).Position;

    protected void RunOn()
    {
        if (!Me.Controller.IsMoving && !Me.IsLocked) Me.MoveAndChangeState(Ahead, allowSprint: false);
    }

    protected IEnumerator<Wait> TeachSkill() => Ask(Can.Special | Can.Trick | (Layout.Can & Can.ForTricks));

    protected IEnumerator<Wait> TeachShot()
    {
        if (Game.AimsWithArrow)
        {
            Game.GameControls.SetupControls(Layout.Can); // the user has switched to the keys
            yield break;
        }
        ShowHand(HandState.Swipe, Me.Position, RightGoal);
        yield return Wait.For(StandStillUntil(() => !Me.Controller.CanShoot, Can.Shoot | Can.SwipeSlide | Can.Trick));
        Game.GameControls.SetupControls(Can.SwipeSlide | Can.Trick);
        while (Me.HasBall) yield return Wait.Frame;
        while (!Me.HasBall) yield return Wait.Frame;
        Game.GameControls.SetupControls(Layout.Can); // the shot was too weak: he has the ball again and must be able to go on
    }

    /// <summary>The first time, the game waits for users with keys. After that, and for touch, it only reminds them to tap.</summary>
    private void Explain()
    {
        bool isTap = Gesture == HandState.Tap, knows = isTap && Game.ActualObjectives > 0;
        if (!Game.AimsWithArrow || knows)
        {
            if (isTap && !IsShown) SayWhatToPress(Gesture, Can.ForTricks);
        }
        else if (!hasBeenTaught) Run(HintBubbleOnboarding());
    }

    /// <summary>Stops time for users who run into the field and don't press anything.</summary>
    private IEnumerator<Wait> HintBubbleOnboarding()
    {
        yield return Wait.Seconds(0.2f);
        if (IsShown || Inside is not { Name: Skill }) yield break;
        hasBeenTaught = true;
        yield return Wait.For(Ask(Layout.Can));
    }

    private bool CanShow => Gesture == HandState.Tap ? Me.Controller.CanSpecialMove : Me.Controller.CanSprint;

    private IEnumerator<Wait> Ask(Can can)
    {
        while (!CanShow) yield return Wait.Frame;
        if (IsSettled()) yield break; // he already knew it
        ShowHandAtSpecial(Gesture);
        SayWhatToPress(Gesture, Gesture == HandState.Tap ? Can.ForTricks : Can.Special);
        // A user who taps instead of holding would start a trick that never ends, because time stands still.
        yield return Wait.For(StandStillUntil(IsSettled, Gesture == HandState.Tap ? can : can & ~Can.Trick, () => CanShow));
        Game.GameControls.SetupControls(can);
        Game.Bubble.Hide();

        bool IsSettled() => IsShown || Shows || Inside is not { Name: Skill }; // or he has left the field
    }

    protected override void Ended(bool won) => Game.Bubble.Hide();
}
