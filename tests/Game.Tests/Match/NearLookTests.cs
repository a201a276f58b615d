using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Tests;

public class NearLookTests
{
    /// <summary>It fits into the pause, and play after it is the same as without it.</summary>
    [Fact]
    public void Whom_a_miss_hurts_is_seen_from_nearby_while_play_rests_anyway()
    {
        PlayedMatch unseen = Seen(false);
        unseen.Run(6);
        ShootWide(unseen);
        unseen.Run(12);
        string places = Places(unseen);

        PlayedMatch match = Seen(true);
        match.Run(6);
        ShootWide(match);
        NearLook look = match.Game.NearLook!;
        match.Until("the near look", () => look.IsOn, 2);
        Assert.Contains(match.World.Stage.Renderers, r => r is FigureRenderer { IsLeftOut: true });
        match.Until("the goal kick", () => !look.IsOn, 1.7f);
        Assert.DoesNotContain(match.World.Stage.Renderers, r => r.IsLeftOut);
        match.Until("as much play", () => match.World.Time.Frame == unseen.World.Time.Frame, 12);
        Assert.Equal(places, Places(match));
    }

    [Fact]
    public void Whoever_presses_sees_the_pitch_at_once()
    {
        PlayedMatch match = Seen(true);
        match.Run(6);
        ShootWide(match);
        match.Until("the near look", () => match.Game.NearLook!.IsOn, 2);
        match.Until("the keeper with the ball", () => !match.Game.Wipe.IsAhead, 0.5f);
        Assert.True(match.Game.NearLook!.IsOn);
        match.Press(Key.Right);
        Assert.False(match.Game.NearLook!.IsOn);
    }

    /// <summary>An animator takes no notice of a trigger that it does not know: the man would just stand there.</summary>
    [Fact]
    public void Whatever_they_are_to_feel_can_be_played()
    {
        IEnumerable<string> known = FootballerAnimation.Feeling(Worlds.New(1)).Graph.Parameters.Select(p => p.Name);
        Assert.Empty(Glimpse.All.SelectMany(g => g.Men).Select(man => man.Feels).Except(known));
    }

    private static void ShootWide(PlayedMatch match) => match.KickOut(match.Mine, match.GoalLine(match.Theirs) with { Z = 15 });

    private static PlayedMatch Seen(bool nearby)
    {
        var match = new PlayedMatch(seed: 12);
        match.Until("a match", () => match.Game != null);
        if (nearby)
        {
            match.Game.NearLook = match.World.Create("near look").Add(new NearLook { Game = match.Game });
            match.Game.KickOffLook = match.World.Create("kick-off look").Add(new KickOffLook { Game = match.Game });
        }
        return match.KickOff();
    }

    private static string Places(PlayedMatch match) => $"{match.Ball.Position} {string.Join(' ', match.Game.Men.Select(p => p.Position))}";
}
