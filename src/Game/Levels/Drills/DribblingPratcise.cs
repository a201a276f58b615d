using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>A trick in one field, a sprint in the next: each where it is asked for, and nowhere else.</summary>
internal sealed class DribblingPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start", Zones: "tasks:3");

    private const int SprintTask = 2;
    /// <summary>Seconds: whoever presses a step before the field, or lets go a step behind it, has meant the field.</summary>
    private const float NearEnough = 0.5f;
    /// <summary>
    /// Who tricks so near before the field has meant it, and needs no second one there: seen from behind he stands on it already.
    /// </summary>
    private const float OneStep = 8;
    /// <summary>Seconds: who comes out of a sprint is there as soon from farther off.</summary>
    private const float StepTakes = 1;
    /// <summary>Who sprints towards the field where he shall sprint has understood it.</summary>
    private const float RunsIntoIt = 1.6f;
    /// <summary>Seconds: the turn of his own trick carries him over the edge of its field; so soon he may go back in.</summary>
    private const float StepsBack = 1.5f;

    private PratciseCheckpoint[] tasks = [];
    private PratciseCheckpoint? actualCheckpoint;
    private double leftAt;
    private bool doingTrick, isEarly, hasSprinted;
    /// <summary>Tasks that are done.</summary>
    private int counter;
    /// <summary>So long he has sprinted where no sprint is asked for.</summary>
    private float astray;

    private string First(int number) => Why.NotBefore(tasks[number - 1].Label);
    /// <summary>What he did belongs elsewhere: before the field's own task, or after it.</summary>
    private string Mistake(PratciseCheckpoint zone) => counter < zone.IntData ? First(zone.IntData) : Why.Outside;
    /// <summary>Whoever has done it all may sprint home.</summary>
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
        bool sprints = Me.Controller.IsSprinting, tricks = Me.Controller.IsSpecialMove && !doingTrick; // where it begins counts
        doingTrick = Me.Controller.IsSpecialMove;
        // A pointer that lies far off is no button that somebody has pressed in the wrong place.
        astray = sprints && actualCheckpoint?.IntData != SprintTask && PlayerSettings.Hands != Hands.OnMouse ? astray + dt : 0;
        hasSprinted |= sprints && IsSprintDue; // he may let go before he is there
        if (actualCheckpoint is not { } zone)
        {
            isEarly |= tricks && IsBeforeTrick;
            if ((tricks && !isEarly) || IsAstray) Fail(tasks[counter], Why.Outside);
        }
        else if (IsFinish(zone)) Success();
        else if (zone.IntData == SprintTask)
        {
            if (hasSprinted) Complete(zone);
            isEarly |= tricks && IsBeforeTrick; // he has one foot in it still
            if (tricks && !isEarly) Fail(tasks[counter], counter < SprintTask ? Why.Tapped : Why.Outside);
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
        if (zone.IntData == SprintTask && Me.Controller.IsHurrying) Complete(zone); // he has pressed in the field, only late
        if (counter < zone.IntData) Fail(zone, First(zone.IntData));
        (actualCheckpoint, leftAt) = (null, Time.Now);
    }
}
