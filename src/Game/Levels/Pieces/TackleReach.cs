using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>
/// Held, tackle goes for the carrier only from nearby: one has to run into his way oneself. A finger that lies on him does both.
/// </summary>
internal static class TackleReach
{
    /// <param name="can">What he may do there.</param>
    public static void Watch(PratciseGame game, SoccerPlayer me, Can can, float reach)
    {
        bool gets = game.IsSwipe || !game.Ball.HasOwner || Vector3.Distance(me.Position, game.Ball.Position) < reach;
        Can now = gets ? can : can & ~(Can.Shoot | Can.AlwaysChase);
        if (game.GameControls.Allowed != now) game.GameControls.SetupControls(now);
    }
}
