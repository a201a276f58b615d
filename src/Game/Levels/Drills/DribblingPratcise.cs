using Corvane.Dravolin.Practice;
using Corvane.Engine.Scenes;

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
    private const float OneStep = 6;
    /// <summary>Who sprints towards the field where he shall sprint has understood it.</summary>
    private const float RunsIntoIt = 1.6f;
    /// <summary>Seconds: the turn of his own trick carries him over the edge of its field; so soon he may go back in.</summary>
    private const float StepsBack = 1.5f;

    private PratciseCheckpoint[] tasks = [];
    private PratciseCheckpoint? here;
    private double leftAt;
    private bool doesTrick, isEarly, hasSprinted;
    private int done;
    /// <summary>So long he has sprinted where no sprint is asked for.</summary>
    private float astray;

    private string First(int number) => Why.NotBefore(tasks[number - 1].Label);
    /// <summary>What he did belongs elsewhere: before the field's own task, or after it.</summary>
    private string Mistake(PratciseCheckpoint zone) => done < zone.IntData ? First(zone.IntData) : Why.Outside;
    /// <summary>Whoever has done it all may sprint home.</summary>
    private bool IsAstray => done < tasks.Length - 1 && astray > (IsSprintDue ? RunsIntoIt : NearEnough);
    private bool IsSprintDue => done == SprintTask - 1;

    private bool IsFinish(PratciseCheckpoint zone) => zone.IntData == tasks.Length;

    protected override void Build() => tasks = Zones("tasks");

    protected override void Place(bool first)
    {
        (here, doesTrick, isEarly, hasSprinted, done, astray) = (null, false, false, false, 0, 0);
        for (int i = 0; i < tasks.Length; i++) tasks[i].IntData = i + 1;
        tasks[0].WhiteColors();
    }

    protected override void Tick(float dt)
    {
        bool sprints = Me.Controller.IsSprinting, tricks = Me.Controller.IsSpecialMove && !doesTrick; // where it begins counts
        doesTrick = Me.Controller.IsSpecialMove;
        // A pointer that lies far off is no button that somebody has pressed in the wrong place.
        astray = sprints && here?.IntData != SprintTask && PlayerSettings.Hands != Hands.OnMouse ? astray + dt : 0;
        hasSprinted |= sprints && IsSprintDue; // he may let go before he is there
        if (here is not { } zone)
        {
            isEarly |= tricks && !IsSprintDue && tasks[done].Depth(Me.Position) > -OneStep;
            if ((tricks && !isEarly) || IsAstray) Fail(tasks[done], Why.Outside);
        }
        else if (IsFinish(zone)) Success();
        else if (zone.IntData == SprintTask)
        {
            if (hasSprinted) Complete(zone);
            if (tricks) Fail(tasks[done], done < SprintTask ? Why.Tapped : Why.Outside);
        }
        else
        {
            if (isEarly || tricks) Complete(zone);
            isEarly = false;
            if (IsAstray) Fail(tasks[done], Mistake(zone));
        }
    }

    private void Complete(PratciseCheckpoint zone)
    {
        if (done >= zone.IntData) return;
        done++;
        zone.GreenColors();
        tasks[done].WhiteColors();
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Me.Object) return;
        bool isBack = zone.IntData == done && Time.Now - leftAt < StepsBack;
        if (zone.IntData != done + 1 && !isBack)
        {
            if (done + 1 < tasks.Length) Fail(zone, First(done + 1)); else Fail(tasks[done], Why.Outside);
        }
        here = zone;
    }

    protected override void Left(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Me.Object || here == null) return;
        if (zone.IntData == SprintTask && Me.Controller.IsHurrying) Complete(zone); // he has pressed in the field, only late
        if (done < zone.IntData) Fail(zone, First(zone.IntData));
        (here, leftAt) = (null, Time.Now);
    }
}
