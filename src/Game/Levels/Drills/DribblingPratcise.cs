using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>A trick in one field, a sprint in the next, each only where it is asked for.</summary>
internal sealed class DribblingPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start", Zones: "tasks:3");

    private const int SprintTask = 2;
    /// <summary>Seconds. A user who presses a step before the field, or lets go a step behind it, meant the field.</summary>
    private const float NearEnough = 0.5f;
    /// <summary>
    /// Units. A trick this close before the field counts for it, because from the camera behind him he already seems to stand in it.
    /// </summary>
    private const float OneStep = 8;
    /// <summary>Seconds. A player coming out of a sprint reaches the field as soon from farther away, so his trick counts there, too.</summary>
    private const float StepTakes = 1;
    /// <summary>Seconds. A user who sprints towards the field for sprinting has understood the task.</summary>
    private const float RunsIntoIt = 1.6f;
    /// <summary>Seconds in which he may go back into a field, because the turn of his own trick can carry him over its edge.</summary>
    private const float StepsBack = 1.5f;

    private PratciseCheckpoint[] tasks = [];
    private PratciseCheckpoint? actualCheckpoint;
    private double leftAt;
    private bool doingTrick, isEarly, hasSprinted;
    /// <summary>The number of tasks that are done.</summary>
    private int counter;
    /// <summary>Seconds for which he has sprinted where no sprint is asked for.</summary>
    private float astray;

    private string First(int number) => Why.NotBefore(tasks[number - 1].Label);
    /// <summary>What to say about a sprint in the field for a trick. If the trick is done, he should have waited for the next field.</summary>
    private string Mistake(PratciseCheckpoint zone) => counter < zone.IntData ? Why.TapOrHold : Why.Outside;
    /// <summary>He sprints in the wrong place. After the last task he may sprint home.</summary>
    private bool IsAstray => counter < tasks.Length - 1 && astray > (IsSprintDue ? RunsIntoIt : NearEnough);
    private bool IsSprintDue => counter == SprintTask - 1;
    private bool IsBeforeTrick => !IsSprintDue && tasks[counter].Depth(Me.Position) > -MathF.Max(OneStep, Me.Controller.RealAvgSpeed * StepTakes);

    private bool IsFinish(PratciseCheckpoint zone) => zone.IntData == tasks.Length;

    protected override void Build() => tasks = Zones("tasks");

    protected override void Place(bool first)
    {
        (actualCheckpoint, doingTrick, isEarly, hasSprinted, counter, astray) = (null, false, false, false, 0, 0);
        for (int i = 0; i < tasks.Length; i++) tasks[i].IntData = i + 1;
        tasks[0].WhiteColors();
    }

    protected override void Tick(float dt)
    {
        bool sprints = Me.Controller.IsSprinting, tricks = Me.Controller.IsSpecialMove && !doingTrick; // a trick counts where it begins
        doingTrick = Me.Controller.IsSpecialMove;
        // Users with a mouse are left out: for them a pointer far from the player means a sprint, which is no wrong press.
        astray = sprints && actualCheckpoint?.IntData != SprintTask && PlayerSettings.Hands != Hands.OnMouse ? astray + dt : 0;
        hasSprinted |= sprints && IsSprintDue; // he may let go before he gets there
        if (actualCheckpoint is not { } zone)
        {
            isEarly |= tricks && IsBeforeTrick;
            if ((tricks && !isEarly) || IsAstray) Fail(tasks[counter], Why.Outside);
        }
        else if (IsFinish(zone)) Success();
        else if (zone.IntData == SprintTask)
        {
            if (hasSprinted) Complete(zone);
            isEarly |= tricks && IsBeforeTrick; // one foot is still in the field before
            if (tricks && !isEarly) Fail(tasks[counter], counter < SprintTask ? Why.TapOrHold : Why.Outside);
        }
        else
        {
            if (isEarly || tricks) Complete(zone);
            isEarly = false;
            if (IsAstray) Fail(tasks[counter], Mistake(zone));
        }
    }

    private void Complete(PratciseCheckpoint zone)
    {
        if (counter >= zone.IntData) return;
        counter++;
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
