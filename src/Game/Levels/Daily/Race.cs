/*
 * Runs a race for the user's player on one course and, if the level has a rival, for its first
 * rival on a second one. Build lays both courses and Place resets them, while Tick updates them
 * and sends the rival on to his next waypoint. Entered passes each touched zone to MeAt or HimAt,
 * depending on who touched it, and the zone's IntData decides between win, failure and penalty.
 */
using Corvane.Dravolin.Levels.Daily.Courses;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>A course without a ball, possibly next to an opponent on his own course.</summary>
internal abstract class Race : DailyChallengePratcise, IHasCourse
{
    /// <summary>
    /// A zone with this number fails the attempt if the user's player enters it, and wins it if the
    /// rival does.
    /// </summary>
    private const int HisOut = -3;

    private const float Pace = 0.85f;

    private SceneObject seen = null!;

    public Course Course { get; private set; } = null!;
    protected Course His { get; private set; } = null!;
    protected SoccerPlayer? Rival { get; set; }

    protected abstract float RivalPace { get; }
    /// <summary>What the camera looks at when the runner is here.</summary>
    protected abstract Vector3 Seen(Vector3 runner);
    protected override bool StartsWithBall => false;

    protected override void Build()
    {
        base.Build();
        Course = Course.Lay(this, "", Zone("finish").Position);
        // Laid even without a rival, with the origin as its finish, so that Place can reset it
        // without asking.
        His = Course.Lay(this, "rival-", Zones("rival-finish") is [var end, ..] ? end.Position : default);
        Me.Controller.SetMaxSpeed(Pace);
        Rival = Rivals is [var rival, ..] ? rival : null;
        Ball.Object.SetActive(false);
        seen = Object.AddChild("seen");
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        Course.ResetAll();
        His.ResetAll();
        // Moved before the camera is pointed at it, so that ForceUpdate doesn't show where the
        // last attempt ended.
        seen.Position = Seen(Me.Position);
        Camera.SetTarget(seen);
        Camera.ForceUpdate();
    }

    protected override void LateUpdate() => seen.Position = Seen(Me.Position);

    protected override void Tick(float dt)
    {
        Course.UpdateAll(dt, Me.Position);
        if (Rival is { } rival)
        {
            His.UpdateAll(dt, rival.Position);
            // Set again in each frame, so a RivalPace that changes on the way takes effect at
            // once.
            rival.Controller.SetMaxSpeed(RivalPace);
            if (MustWait(rival)) rival.Controller.StopCharacterAfter(0);
            else rival.MoveAndChangeState(His.GetNextEnemyWaypoint(rival.Position), allowSprint: false);
        }
        base.Tick(dt);
    }

    protected virtual bool MustWait(SoccerPlayer rival) => false;

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who == Me.Object) MeAt(zone);
        else if (Rival is { } rival && who == rival.Object) HimAt(zone);
    }

    protected virtual void MeAt(PratciseCheckpoint zone)
    {
        switch (zone.IntData)
        {
            case CourseRun.Finish:
                Success();
                break;
            case CourseRun.Out:
            case HisOut:
                Fail(zone, Why.Left);
                break;
            case CourseRun.Foul:
                zone.Spend();
                Course.Owner(zone)?.PanakHit(zone, Me.Position);
                Lose(zone.Position);
                // Asked only after Lose, so that this very penalty can end the attempt.
                if (IsLost) TimeUp();
                break;
        }
    }

    /// <summary>After a penalty, nothing can be won any more.</summary>
    protected abstract bool IsLost { get; }

    protected virtual void HimAt(PratciseCheckpoint zone)
    {
        if (zone.IntData == CourseRun.Finish) Fail(zone, Why.First);
        else if (zone.IntData == HisOut) Success();
        else if (zone.IntData == CourseRun.Foul)
        {
            zone.Spend();
            His.Owner(zone)?.PanakHit(zone, Rival!.Position);
        }
    }
}
