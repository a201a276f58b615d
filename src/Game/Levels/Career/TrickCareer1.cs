using Corvane.Dravolin.Match.Windows;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>A trick in the first field, then on to the next, past red fields that leave their gap elsewhere each time.</summary>
internal sealed class TrickCareer1 : SkillLevel
{
    public static readonly Needs Needs = new(Places: "start", Zones: "skill next", Numbers: "aside");

    protected override bool Shows => Me.Controller.IsSpecialMove;
    protected override HandState Gesture => HandState.Tap;

    /// <summary>The first time the way is straight: there is enough to learn.</summary>
    protected override void Place(bool first)
    {
        base.Place(first);
        if (Game.ActualObjectives == 0) return;
        foreach (IGrouping<float, PratciseCheckpoint> row in Zones(Out).Where(z => z.Look == ZoneState.Danger).GroupBy(z => z.Position.X))
        {
            float aside = Random.Value < 0.5f ? -Number("aside") : Number("aside");
            foreach (PratciseCheckpoint red in row) red.Position += new Vector3(0, 0, aside);
        }
    }

    protected override void Reached(PratciseCheckpoint next) => Success();
}
