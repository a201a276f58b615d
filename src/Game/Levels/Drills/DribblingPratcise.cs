using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>A trick in one field, a sprint in the next.</summary>
internal sealed class DribblingPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start", Zones: "tasks:3");

    private const int SprintTask = 2;
    /// <summary>Seconds for which he must sprint, in the field or a step before it. Less may be an accident.</summary>
    private const float SprintsEnough = 0.25f;
    /// <summary>Seconds. A user who lets go of the sprint a step too late meant no harm.</summary>
    private const float NearEnough = 0.5f;
    /// <summary>
    /// Units. A press this close before the field counts for it, because from the camera behind him he already seems to stand in it.
    /// </summary>
    private const float OneStep = 8;
    /// <summary>Seconds. A player coming out of a sprint reaches the field as soon from farther away, so his trick counts there, too.</summary>
    private const float StepTakes = 0.6f;
    /// <summary>Seconds in which he may go back into a field, because the turn of his own trick can carry him over its edge.</summary>
    private const float StepsBack = 1.5f;

    private PratciseCheckpoint[] tasks = [];
    private PratciseCheckpoint? actualCheckpoint;
    private double leftAt;
    private bool doingTrick, hasTricked;
    /// <summary>The number of tasks that are done.</summary>
    private int counter;
    /// <summary>Seconds for which he has sprinted at the field for sprinting, and without a break in one for a trick.</summary>
    private float sprinted, astray;

    private string First(int number) => Why.NotBefore(tasks[number - 1].Label);
    private bool IsSprintDue => counter == SprintTask - 1;
    private bool IsInNext => actualCheckpoint?.IntData == counter + 1;
    /// <summary>He has run past the field instead of through it.</summary>
    private bool IsPastNext => Me.Position.X > tasks[counter].Position.X + tasks[counter].Size.X / 2;
    private bool IsAtNext => tasks[counter].Depth(Me.Position) > -MathF.Max(OneStep, Me.Controller.RealAvgSpeed * StepTakes);

    private bool IsFinish(PratciseCheckpoint zone) => zone.IntData == tasks.Length;

    protected override void Build() => tasks = Zones("tasks");

    protected override void Place(bool first)
    {
        (actualCheckpoint, doingTrick, hasTricked, counter, sprinted, astray) = (null, false, false, 0, 0, 0);
        for (int i = 0; i < tasks.Length; i++) tasks[i].IntData = i + 1;
        tasks[0].WhiteColors();
    }

    /// <summary>
    /// In a field he must do what it says and nothing else. Between two fields, or in one that is done, neither a trick nor a sprint costs anything.
    /// </summary>
    protected override void Tick(float dt)
    {
        bool sprints = Me.Controller.IsSprinting, tricks = Me.Controller.IsSpecialMove && !doingTrick; // a trick counts where it begins
        doingTrick = Me.Controller.IsSpecialMove;
        // Users with a mouse are left out: for them a pointer far from the player means a sprint, which is no wrong press.
        astray = sprints && IsInNext && PlayerSettings.Hands != Hands.OnMouse ? astray + dt : 0;
        if (sprints && IsSprintDue && IsAtNext) sprinted += dt;
        hasTricked |= tricks && !IsSprintDue && IsAtNext;
        if (IsInNext && actualCheckpoint is { } zone)
        {
            if (IsFinish(zone)) Success();
            else if (IsSprintDue ? sprinted > SprintsEnough : hasTricked) Complete(zone);
            else if (tricks || astray > NearEnough) Fail(zone, Why.TapOrHold);
        }
        else if ((tricks && counter == 0 && !hasTricked) || IsPastNext) Fail(tasks[counter], Why.Outside);
    }

    private void Complete(PratciseCheckpoint zone)
    {
        if (counter >= zone.IntData) return;
        counter++;
        hasTricked = false;
        zone.GreenColors();
        tasks[counter].WhiteColors();
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Me.Object) return;
        bool isBack = zone.IntData == counter && Time.Now - leftAt < StepsBack;
        if (zone.IntData != counter + 1 && !isBack)
        {
            if (counter + 1 < tasks.Length) Fail(zone, First(counter + 1)); else Fail(tasks[counter], Why.Outside);
        }
        actualCheckpoint = zone;
    }

    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Me.Object || actualCheckpoint == null) return;
        if (zone.IntData == SprintTask && Me.Controller.IsHurrying) Complete(zone); // he pressed in the field, but late
        if (counter < zone.IntData) Fail(zone, First(zone.IntData));
        (actualCheckpoint, leftAt) = (null, Time.Now);
    }
}
