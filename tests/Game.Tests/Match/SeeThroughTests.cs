using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

/// <summary>One always sees the man one steers.</summary>
public class SeeThroughTests
{
    [Fact]
    public void A_mate_before_the_users_man_turns_to_glass_and_an_opponent_does_not()
    {
        var match = new PlayedMatch(3).KickOff();
        match.Game.Object.Get<PersonalSpace>()!.Enabled = false; // it would draw them side by side
        foreach (SoccerPlayer man in match.Game.Men) man.Object.Add(new FigureRenderer(""));

        Assert.InRange(GlassOf(match.Mine.Players[2]!, aside: 0), 0.4f, 0.6f);
        Assert.Equal(0, GlassOf(match.Mine.Players[2]!, aside: 6));
        Assert.Equal(0, GlassOf(match.Theirs.Players[2]!, aside: 0));

        // After he has stood before him, or beside, for a moment.
        float GlassOf(SoccerPlayer other, float aside)
        {
            match.RunUntil(() => false, 0.4f, () =>
            {
                Vector3 steered = match.Game.ControlledPlayer!.Position;
                Vector3 towardsEye = (match.Game.Camera.Object.Position - steered).Flat().Normalized();
                other.Object.Position = steered + towardsEye * 3 + Vector3.Cross(Vector3.UnitY, towardsEye) * aside;
            });
            return other.Object.Get<FigureRenderer>()!.Glassy;
        }
    }
}
