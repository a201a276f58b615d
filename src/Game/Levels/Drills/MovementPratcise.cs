using Corvane.Dravolin.Practice;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Levels.Drills;

/// <summary>Run through the numbered fields in their order.</summary>
internal sealed class MovementPratcise : LevelFrame
{
    public static readonly Needs Needs = new(Places: "start", Zones: "checkpoints:2", Numbers: "shift");

    private const int MostSteps = 2;

    private PratciseCheckpoint[] checkpoints = [];
    private int next;

    protected override void Build() => checkpoints = Zones("checkpoints");

    protected override void Place(bool first)
    {
        next = 0;
        int before = int.MaxValue;
        foreach (PratciseCheckpoint zone in checkpoints[..^1])
        {
            int steps;
            do steps = Random.Range(-MostSteps, MostSteps + 1); while (steps == before);
            zone.Position += new System.Numerics.Vector3(0, 0, steps * Number("shift"));
            before = steps;
        }
        checkpoints[0].WhiteColors();
    }

    protected override void Entered(PratciseCheckpoint zone, SceneObject who)
    {
        if (zone != checkpoints[next])
        {
            Fail(zone);
            return;
        }
        zone.Mark();
        zone.GreenColors(audio: true);
        if (++next == checkpoints.Length) Success(); else checkpoints[next].WhiteColors();
    }
}
