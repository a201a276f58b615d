using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>A trick in the first field, then on to the next, past red fields that leave their gap elsewhere each time.</summary>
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
