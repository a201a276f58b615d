using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Sprint through the first field, past red fields whose gap changes every time.</summary>
internal sealed class TrickCareer2 : SkillLevel
{
    public static readonly Needs Needs = new(Places: "start", Zones: "skill next");

    protected override bool Shows => Me.Controller.IsSprinting;
    protected override HandState Gesture => HandState.TapAndHold;

    protected override void Place(bool first)
    {
        base.Place(first);
        MoveGaps(0);
    }

    protected override void Reached(PratciseCheckpoint next) => Success();
}
