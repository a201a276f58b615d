/*
 * Plays whole computer-only matches from fixed seeds and, in a callback that remembers the ball of
 * its previous call, counts whether high balls are taken from ahead or from behind.
 */
using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

/// <summary>How footballers of the computer take a ball that comes to them.</summary>
public class ReceivingTests
{
    [Fact]
    public void High_balls_are_taken_with_the_chest_and_not_with_the_back()
    {
        int ahead = 0, behind = 0;
        foreach (ulong seed in (ReadOnlySpan<ulong>)[4, 5, 6]) Watch(new PlayedMatch(seed, cpuVsCpu: true), ref ahead, ref behind);
        Assert.True(ahead >= 5, $"{ahead} ahead, {behind} behind");
        // Integer division rounds down: 14 ahead allow 2 behind, not 3.
        Assert.InRange(behind, 0, ahead / 5);
    }

    private static void Watch(PlayedMatch match, ref int ahead, ref int behind)
    {
        match.Until("the teams come", () => match.Game is { IsReady: true }, 30);
        Vector3 before = default;
        bool wasFree = false;
        // A local function cannot capture ref parameters, so Look counts in locals that are added
        // afterwards.
        int well = 0, badly = 0;
        match.PlayOut(Look);
        (ahead, behind) = (ahead + well, behind + badly);

        void Look()
        {
            // The angle uses where the ball was while still free, one call before the take.
            if (wasFree && match.Game.IsPlaying && before.Y > 1.4f && match.Ball.Owner is SoccerPlayer { Type: FieldObjectType.FieldPlayer } man)
                _ = Mathx.Angle(man.Object.Forward, (before - man.Position).Flat()) > 110 ? badly++ : well++;
            (wasFree, before) = (!match.Ball.HasOwner, match.Ball.Position);
        }
    }
}
