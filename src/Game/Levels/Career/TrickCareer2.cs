using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>The first field must be crossed at a sprint; each success puts two more red blocks in the way.</summary>
internal sealed class TrickCareer2 : SkillLevel
{
    public static readonly Needs Needs = new(Places: "start", Zones: "skill next");

    private const int MoreBlocks = 2;

    protected override void Place(bool first)
    {
        base.Place(first);
        int shown = Game.ActualObjectives * MoreBlocks;
        foreach (PratciseCheckpoint zone in Zones(Out))
            if (zone.Look == ZoneState.Danger && shown-- <= 0) zone.Hide();
    }

    protected override bool Shows => Me.Controller.IsSprinting;
    protected override HandState Gesture => HandState.TapAndHold;
    protected override void Reached(PratciseCheckpoint next) => Success();
}
