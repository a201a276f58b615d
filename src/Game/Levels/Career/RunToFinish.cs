using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Run to the chequered line without stepping on anything red. Only the runner counts, not his ball.</summary>
internal abstract class RunToFinish : LevelFrame
{
    private const string Finish = "finish";
    /// <summary>Units. With one foot on the line he has made it, even if something red reaches him.</summary>
    private const float Foot = 2.5f;

    /// <summary>What to say when he steps on something red.</summary>
    protected virtual string Caught(PratciseCheckpoint red) => Why.Red;

    protected sealed override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Me.Object) return;
        if (zone.Name == Finish || Zone(Finish).Depth(Me.Position) > -Foot) Success();
        else Fail(zone, zone.Look == ZoneState.Danger ? Caught(zone) : Why.Left);
    }

    /// <summary>Opponents stop at once, because the red fields they carry stay where the attempt ended.</summary>
    protected override void StopPlayers()
    {
        base.StopPlayers();
        foreach (SoccerPlayer rival in Rivals) rival.StopAll(force: true);
    }
}
