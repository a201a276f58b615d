using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Career;

/// <summary>Shields go round whoever passes, and walls of dummies drive behind them: both must leave a gap at once.</summary>
internal sealed class PassCareer4 : PassLevel
{
    public static readonly Needs Needs = new(Places: "start:2 walls", Zones: "stand:2");

    private const float Edge = 50;

    private DummyRow[] walls = [];
    private Turner shields = null!;

    protected override void Build()
    {
        base.Build();
        walls = [.. Spots("walls").Select(spot => new DummyRow(this, spot.At))];
        shields = Turner.Shields(this, Spot(UserPlaces).At);
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        foreach (DummyRow wall in walls)
            if (Taps) wall.Show(0); else wall.ShowSome(Random);
        for (int i = 0; i < 2; i++)
            if (Mates[i] == Passer) Stands[i].Hide();
        shields.Position = Passer.Position with { Y = 0 };
    }

    protected override void Tick(float dt)
    {
        foreach (DummyRow wall in walls) wall.Drive(dt, Edge, Random);
        shields.Turn(dt);
        base.Tick(dt);
    }
}
