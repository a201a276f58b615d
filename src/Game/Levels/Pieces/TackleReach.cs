using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.Levels.Pieces;

/// <summary>
/// Holding the tackle button only chases a carrier who is close, so the user has to get in his way first. A finger on the carrier does both.
/// </summary>
internal static class TackleReach
{
    /// <param name="can">What the user may do in this level.</param>
    public static void Watch(PratciseGame game, SoccerPlayer me, Can can, float reach)
    {
        bool gets = game.IsSwipe || !game.Ball.HasOwner || Vector3.Distance(me.Position, game.Ball.Position) < reach;
        Can now = gets ? can : can & ~(Can.Shoot | Can.AlwaysChase);
        if (game.GameControls.Allowed != now) game.GameControls.SetupControls(now);
    }
}
