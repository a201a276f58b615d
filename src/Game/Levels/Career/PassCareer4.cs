using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Shields turn round the passer, and walls of dummies move behind them. Both must leave a gap at the same time.</summary>
internal sealed class PassCareer4 : PassLevel
{
    public static readonly Needs Needs = new(Places: "start:2 walls", Zones: "stand:2");

    private Turner shields = null!;

    protected override void Build()
    {
        base.Build();
        shields = Turner.Shields(this, Spot(UserPlaces).At);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        for (int i = 0; i < 2; i++)
            if (Mates[i] == Passer) Stands[i].Hide();
        shields.Position = Passer.Position.Flat();
    }

    protected override void Tick(float dt)
    {
        shields.Turn(dt);
        base.Tick(dt);
    }
}
