using Corvane.Dravolin.Levels.Pieces;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Daily;

/// <summary>Free kicks against a real goalkeeper. A ball that he holds is lost.</summary>
internal sealed class FreeKickRealGK : WalledKick
{
    private SoccerPlayer keeper = null!;

    protected override void Build()
    {
        base.Build();
        keeper = Keepers.Put(Game, TeamB);
        Rivals = [keeper];
    }

    protected override void Place(bool first)
    {
        base.Place(first);
        Keepers.SendHome(keeper);
    }

    protected override void Fly()
    {
        if (Ball.Owner == keeper) Fail(Why.Saved);
        else base.Fly();
    }
}
