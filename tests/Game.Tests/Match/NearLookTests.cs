using System.Numerics;
using Corvane.Dravolin.Match.Interludes;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Pitch.Motion;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Tests;

public class NearLookTests
{
    /// <summary>Play afterwards is the same as without the close-up.</summary>
    [Theory, InlineData(9), InlineData(13), InlineData(14)]
    public void After_a_miss_the_close_up_fits_into_the_break(ulong seed)
    {
        PlayedMatch unseen = new PlayedMatch(seed).KickOff();
        unseen.Run(6);
        ShootWide(unseen);
        unseen.Run(12);
        string places = Places(unseen);

        PlayedMatch match = new PlayedMatch(seed) { HasCloseUps = true }.KickOff();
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
    public void A_press_ends_the_close_up_at_once()
    {
        PlayedMatch match = new PlayedMatch(seed: 12) { HasCloseUps = true }.KickOff();
        match.Run(6);
        ShootWide(match);
        match.Until("the near look", () => match.Game.NearLook!.IsOn, 2);
        match.Until("the keeper with the ball", () => !match.Game.Wipe.IsAhead, 0.5f);
        Assert.True(match.Game.NearLook!.IsOn);
        match.Press(Key.Right);
        Assert.False(match.Game.NearLook!.IsOn);
    }

    /// <summary>
    /// The user hasn't seen the corner yet, so he can't have aimed. The same is true if the close-up ends by itself at that moment.
    /// </summary>
    [Theory]
    [InlineData(Key.Space, false), InlineData(Key.Space, true), InlineData(Key.L, false), InlineData(Key.PadA, false), InlineData(null, false)]
    public void The_press_that_ends_a_close_up_does_not_take_the_corner(Key? key, bool isLate)
    {
        PlayedMatch match = new PlayedMatch(seed: 12, swipe: key == null) { HasCloseUps = true }.KickOff();
        match.Run(6);
        HaveSaved(match);
        match.Until("the near look", () => match.Game.NearLook!.IsOn, 3);
        match.Until("the user's corner", () => match.MyTurn && match.Game.NearLook!.IsOn != isLate, 2);
        Press();
        Assert.False(match.Game.NearLook!.IsOn);
        match.Run(1);
        Assert.True(match.MyTurn && match.Ball.HasOwner);
        Press();
        match.Until("the kick", () => !match.Ball.HasOwner, 2);

        void Press()
        {
            if (key is { } pressed) match.Press(pressed); else match.Touch(new Vector2(0.5f, 0.5f));
        }
    }

    /// <summary>
    /// The key is pressed before the close-up, at its end or right after it, and held. The corner must be taken, and the close-up must not hide the gauge.
    /// </summary>
    [Theory, InlineData(null), InlineData(false), InlineData(true)]
    public void A_held_key_takes_the_corner(bool? isLate)
    {
        PlayedMatch match = new PlayedMatch(seed: 12) { HasCloseUps = true }.KickOff();
        NearLook look = match.Game.NearLook!;
        match.Run(6);
        HaveSaved(match);
        match.Until("it is out", () => !match.Game.IsPlaying, 3);
        if (isLate is { } late)
        {
            match.Until("the near look", () => look.IsOn, 3);
            match.Until("the user's corner", () => match.MyTurn && look.IsOn != late, 2);
        }
        match.World.Input.SetKey(Key.L, true);
        match.Until("the power", () => !match.Game.PowerBooster.IsHidden, 3);
        match.Run(0.1f);
        Assert.False(look.IsOn);
        match.World.Input.SetKey(Key.L, false);
        match.Until("the kick", () => !match.Ball.HasOwner, 2);
    }

    /// <summary>The animator ignores unknown triggers, so the player would just stand there.</summary>
    [Fact]
    public void Every_emotion_has_an_animation()
    {
        IEnumerable<string> known = FootballerAnimation.Feeling(Worlds.New(1)).Graph.Parameters.Select(p => p.Name);
        Assert.Empty(Glimpse.All.SelectMany(g => g.Men).Select(man => man.Feels).Except(known));
    }

    private static void ShootWide(PlayedMatch match) => match.KickOut(match.Mine, match.GoalLine(match.Theirs) with { Z = 15 });

    private static void HaveSaved(PlayedMatch match)
    {
        (Ball ball, Vector3 line) = (match.Ball, match.GoalLine(match.Theirs) with { Z = 15 });
        ball.Owner?.GiveBall(null);
        ball.Stop();
        ball.Position = line * 0.97f + new Vector3(0, 4, 0);
        foreach (SoccerPlayer? touching in (SoccerPlayer?[])[match.Mine.Players[6], null, match.Theirs.Brankar, null])
        {
            ball.UpdateOwnership(touching, true);
            ball.OnOwnerChanged(touching);
        }
        ball.PassTo(line * 1.2f, 1, isThrow: false, updateMarker: false, updateStats: false);
    }

    private static string Places(PlayedMatch match) => $"{match.Ball.Position} {string.Join(' ', match.Game.AllPlayers.Select(p => p.Position))}";
}
