using System.Numerics;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Match.Replay;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Tests;

public class SecondLookTests
{
    /// <summary>Saves and misses are seen once more, none of it for long, and nobody plays otherwise for that.</summary>
    [Fact]
    public void Television_shows_saves_and_misses_again_and_the_match_stays_the_same()
    {
        const float seconds = 150;
        (int looks, float longest) = (0, 0);
        for (ulong seed = 1; seed < 5; seed++)
        {
            PlayedMatch unseen = Filmed(seed, again: false, cpuVsCpu: true);
            unseen.Run(seconds);
            (long end, string places) = (unseen.World.Time.Frame, Places(unseen));
            PlayedMatch match = Filmed(seed, cpuVsCpu: true);
            float lasts = 0;
            Assert.True(match.RunUntil(() => match.World.Time.Frame == end, seconds + 60, () =>
            {
                bool isOn = match.Game.ReplayManager!.ReplayActive;
                if (isOn && lasts == 0) looks++;
                lasts = isOn ? lasts + 1 / 60f : 0;
                longest = MathF.Max(longest, lasts);
            }));
            Assert.Equal(places, Places(match));
        }
        Assert.InRange(looks, 1, 20);
        Assert.InRange(longest, 1, 2.2f);
    }

    [Theory, InlineData(Key.Space), InlineData(Key.Right), InlineData(Key.L), InlineData(Key.PadA), InlineData(Key.Escape), InlineData(null)]
    public void Any_press_leads_back_at_once(Key? key)
    {
        PlayedMatch match = Filmed(12);
        match.Run(6);
        match.KickOut(match.Mine, match.GoalLine(match.Theirs) with { Z = 15 });
        match.Until("the second look", () => match.Game.ReplayManager!.ReplayActive, 2);
        match.Run(0.3f);
        if (key is { } pressed) match.Press(pressed); else match.Touch(new Vector2(0.5f, 0.5f));
        Assert.False(match.Game.ReplayManager!.ReplayActive);
        Assert.False(match.Game.IsPaused);
        match.Until("the goal kick", () => match.Game.IsKickIn, 2);
    }

    private static PlayedMatch Filmed(ulong seed, bool again = true, bool cpuVsCpu = false)
    {
        var match = new PlayedMatch(seed: seed, cpuVsCpu: cpuVsCpu);
        match.Until("a match", () => match.Game != null);
        match.Game.ReplayManager = match.World.Create<ReplayManager>("replay");
        if (again)
        {
            match.Game.SecondLook = match.World.Create("second look").Add(new SecondLook { Game = match.Game });
            match.Game.NearLook = match.World.Create("near look").Add(new NearLook { Game = match.Game });
        }
        return match.KickOff();
    }

    private static string Places(PlayedMatch match) =>
        $"{match.Score} {match.Ball.Position} {string.Join(' ', match.Game.AllPlayers.Select(p => p.Position))}";
}
