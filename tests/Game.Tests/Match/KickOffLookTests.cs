using System.Numerics;
using Corvane.Dravolin.Match.Interludes;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Tests;

public class KickOffLookTests
{
    /// <summary>The camera is somewhere else each time. A distant player must not seem to grow out of the one with the ball.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Before_a_kick_off_nobody_overlaps_the_player_with_the_ball(bool mineKickOff)
    {
        const float body = 0.7f; // units from his centre
        var match = new PlayedMatch(userIsHome: mineKickOff);
        match.Until("a match", () => match.Game != null);
        KickOffLook look = match.Game.KickOffLook!;
        match.Until("the kick-off", () => match.Game.IsWaitingForTap && match.Ball.HasOwner, 60);
        HashSet<Vector3> places = [];
        for (int i = 0; i < 4; i++)
        {
            match.Game.KickOff.Await(); // otherwise the referee wouldn't wait this long
            look.Begin(match.Ball.Owner!.ParentTeam!);
            if (!look.Object.Get<Camera>()!.Enabled) continue;
            places.Add(look.Object.Position);
            match.RunUntil(() => false, 4, StandsFree);
        }
        Assert.Equal(3, places.Count);

        void StandsFree()
        {
            Vector3 eye = look.Object.Position.Flat(), way = match.Ball.Owner!.Position.Flat() - eye;
            foreach (SoccerPlayer man in match.Game.AllPlayers)
                if (man != match.Ball.Owner && man.Position.Flat() - eye is var his && his.Length() > way.Length())
                    Assert.True(Mathx.Angle(way, his) > (body / way.Length() + body / his.Length()) * Mathx.Rad2Deg, $"{man.Object.Name} from {eye}");
        }
    }

    /// <summary>While the opponents have the ball there, nobody needs to find his own player.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void The_pointer_waits_for_the_opponents_kick_off(bool mineKickOff)
    {
        var match = new PlayedMatch(userIsHome: mineKickOff);
        match.Until("a match", () => match.Game != null);
        match.Until("the kick-off", () => match.Game.IsWaitingForTap && match.Ball.HasOwner, 60);
        match.Run(1);
        Assert.Equal(mineKickOff, IsSeen());
        match.KickOff();
        Assert.True(match.RunUntil(IsSeen, 2));

        bool IsSeen() => match.World.Ui.Find("marker of the controlled player") is { Alpha: > 0 };
    }

    /// <summary>Somebody who wants to play at once taps through everything. He must not run towards his own goal.</summary>
    [Fact]
    public void Whoever_taps_early_still_sees_which_way_he_attacks()
    {
        const float readable = 1; // seconds
        var match = new PlayedMatch(userIsHome: false);
        match.Until("a match", () => match.Game != null);
        int frames = 0;
        for (int i = 0; i < 100 && !match.Game.IsPlaying; i++)
        {
            match.Tap();
            match.RunUntil(() => match.Game.IsPlaying, 0.2f, () => frames += match.Game.Screens.FieldOverlay.IsSeen ? 1 : 0);
        }
        Assert.True(frames > readable * 60, $"for {frames} frames");
    }
}
