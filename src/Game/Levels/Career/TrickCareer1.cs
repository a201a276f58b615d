using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Do a trick in the first field, then run to the next, past red fields whose gap changes every time.</summary>
internal sealed class TrickCareer1 : SkillLevel
{
    public static readonly Needs Needs = new(Places: "start", Zones: "skill next", Numbers: "aside");

    protected override bool Shows => Me.Controller.IsSpecialMove;
    protected override HandState Gesture => HandState.Tap;

    protected override void Place(bool first)
    {
        base.Place(first);
        MoveGaps(Number("aside"));
    }

    protected override void Reached(PratciseCheckpoint next) => Success();
}
