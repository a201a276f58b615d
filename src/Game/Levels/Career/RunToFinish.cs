using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>To the chequered line without stepping on anything red. Only the runner himself counts, not his ball.</summary>
internal abstract class RunToFinish : LevelFrame
{
    private const string Finish = "finish";

    protected sealed override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (who != Me.Object) return;
        if (zone.Name == Finish) Success(); else Fail(zone, zone.Look == ZoneState.Danger ? Why.Red : Why.Left);
    }
}
