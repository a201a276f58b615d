using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>To the chequered line without stepping on anything red. Only the runner himself counts, not his ball.</summary>
internal abstract class RunToFinish : LevelFrame
{
    private const string Finish = "finish";
    /// <summary>Whoever has set a foot on the line has made it, whatever red comes over it.</summary>
    private const float Foot = 2.5f;

    protected sealed override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Me.Object) return;
        if (zone.Name == Finish || Zone(Finish).Depth(Me.Position) > -Foot) Success();
        else Fail(zone, zone.Look == ZoneState.Danger ? Why.Red : Why.Left);
    }
}
