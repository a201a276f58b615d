/*
 * Plays matches through PlayedMatch and checks what must hold from one to the next and over their
 * whole course: nothing stays in memory, time runs normally again, and no match gets stuck. The
 * tests wait with Until for a state, act as the user would, and wait for the next state. A match
 * that has been left destroys its Game, and PlayedMatch.Game then shows the next one, so the tests
 * keep the old Game in a local variable where they still need it.
 */
using System.Runtime.CompilerServices;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>Several matches in a row, as in a typical evening.</summary>
public class EveningTests
{
    [Fact]
    public void Ten_matches_in_a_row_leave_nothing_behind()
    {
        var match = new PlayedMatch(cpuVsCpu: true);
        Game? last = null;
        int things = 0;
        long memory = 0;
        for (int i = 1; i <= 10; i++)
        {
            // Being ready isn't enough: the game must also differ from the last one, or the loop
            // could go on with the match it has just left.
            match.Until($"match {i}", () => match.Game is { IsReady: true } next && next != last, 30);
            Game game = last = match.Game;
            Assert.Equal((0, 0, GameState.MatchPreview), (match.Score.Home, match.Score.Away, game.State));
            // The static instances must belong to this match. One left over from the match before
            // would show here.
            Assert.Equal((game.Ball, game.Stats), (Ball.Instance, GameStats.Instance));
            match.KickOff();
            int now = match.World.All<Component>().Count();
            // The argument true forces a collection first, so that garbage isn't counted as used
            // memory.
            long used = GC.GetTotalMemory(true);
            // The second match is the measure, so that what the first one loads for good isn't
            // taken for a leak. From the third on, the number of components may differ by 20
            // either way.
            if (i == 2) (things, memory) = (now, used);
            else if (i > 2) Assert.InRange(now, things - 20, things + 20);
            // Memory is compared only in the last match, when a leak has had eight matches to add
            // up. 4 << 20 bytes are 4 MiB.
            if (i == 10) Assert.InRange(used, 0, memory + (4 << 20));
            // Matches 3, 6 and 9 are abandoned, the others are played to their end, so both ways
            // out have to clean up.
            if (i % 3 == 0) game.QuitClicked(false); // some are abandoned
            else
            {
                // Late enough and with a clear lead, the end of the period is the end of the
                // match. The first match ends 3:0, the second 4:0.
                game.Clock.SetGameTime(60, 0);
                match.SetScore(i + 2, 0);
                match.EndPeriod();
                Assert.True(game.IsOver);
                match.Continue();
            }
            match.Until("the way out", () => game.Destroyed);
        }
    }

    [Fact]
    public void After_leaving_during_slow_motion_the_menu_runs_at_normal_speed()
    {
        PlayedMatch match = new PlayedMatch().KickOff();
        // Leaving needs a menu scene to go to. An empty one will do.
        match.World.Scenes.Register(Core.SceneMainMenu, "menu", static _ => { });
        match.KickIn(match.Mine, match.Theirs);
        // Quitting has to happen while time is slowed, or the last assertion would hold without
        // anything being reset.
        match.Until("the ball strikes the net", () => match.World.Time.Scale < 0.7f, 4);
        match.Game.QuitClicked(false);
        match.Until("the way out", () => match.Game == null);
        Assert.Equal(1, match.World.Time.Scale);
    }

    [Fact]
    public void A_finished_match_is_freed_from_memory()
    {
        var match = new PlayedMatch(cpuVsCpu: true);
        // Only weak references come back, so this method holds nothing of the old match itself.
        WeakReference[] past = Leave(match);
        // The next match must have begun before the collection, because static instances such as
        // Ball.Instance refer to the old one until they are replaced.
        match.Until("the next match", () => match.Game is { IsReady: true }, 30);
        match.KickOff();
        GC.Collect();
        Assert.All(past, p => Assert.False(p.IsAlive, $"{p.Target} is still held"));
    }

    /// <summary>A separate method, so that no local variable keeps the objects alive.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference[] Leave(PlayedMatch match)
    {
        match.KickOff();
        match.Run(5);
        Game game = match.Game;
        // A sample of the parts of a match. If something outside holds one of them, its reference
        // stays alive and the test names it.
        WeakReference[] things = [new(game), new(game.Ball), new(game.TeamA), new(game.TeamB), new(game.TeamA.Players[5]), new(game.Screens)];
        game.QuitClicked(false);
        match.Until("the way out", () => game.Destroyed);
        return things;
    }

    /// <summary>And nobody is still on his way from the tunnel.</summary>
    [Theory]
    [InlineData(0), InlineData(1.5f), InlineData(6)]
    public void Two_taps_are_enough_from_the_walk_out_to_the_kick_off(float patience)
    {
        var match = new PlayedMatch();
        match.Until("the teams come", () => match.Game is { IsReady: true }, 30);
        match.Run(patience);
        // Two taps at most, and none once the preview is over: if the first tap is enough, a
        // second one would already go to the match.
        for (int taps = 0; taps < 2 && match.Game.State == GameState.MatchPreview; taps++)
        {
            match.Tap();
            match.Run(0.6f); // until the line-ups appear
        }
        match.Until("kick-off", () => match.Game.State == GameState.Match, 4);
        match.Run(0.3f);
        foreach (Team team in (Team[])[match.Game.TeamA, match.Game.TeamB])
        {
            // Multiplied by the side, X is positive in a team's own half: a player of the left
            // team at -30 counts as 30. Both teams can then be held to the same range.
            int side = team.FieldSide == FieldSide.Left ? -1 : 1;
            const float overTheLine = 1.5f; // the taker stands slightly over the centre line, because he passes back
            Assert.All(team.Players, p => Assert.InRange(p!.Position.X * side, -overTheLine, PitchMeasures.HalfLength));
        }
        match.Begin();
    }

    /// <summary>A user who leaves the room finds the match waiting, and the screen always says what it waits for.</summary>
    [Theory]
    [InlineData(1), InlineData(2), InlineData(3)]
    public void A_match_waits_only_for_what_it_asks_for(int seed)
    {
        PlayedMatch match = new PlayedMatch((ulong)seed).KickOff();
        Game game = match.Game;
        for (int i = 0; i < 60 && !game.IsOver; i++)
        {
            string moment = match.ToString();
            // The text of the match stands for its moment. If it changes within the time limit,
            // the match goes on by itself and the user isn't needed.
            bool moves = match.RunUntil(() => match.ToString() != moment, 12);
            if (moves) continue;
            // A match that stands still must have a reason the user can see: it's his turn, a tap
            // is awaited, or the result is shown. Only then does the test act for him.
            Assert.True(match.MyTurn || game.IsWaitingForTap || !game.Screens.Result.IsHidden, $"waits for nothing: {moment}");
            match.GoOn();
        }
    }

    [Theory]
    [InlineData(SpecialMode.NoGoalies, true), InlineData(SpecialMode.NoGoalies, false), InlineData(SpecialMode.BouncyBall, false)]
    [InlineData(SpecialMode.FastPlayers, false), InlineData(SpecialMode.MaxPower, false), InlineData(SpecialMode.RandomPower, false)]
    public void Every_kind_of_match_ends(SpecialMode mode, bool cpuVsCpu)
    {
        var match = new PlayedMatch(1, cpuVsCpu: cpuVsCpu);
        // The mode has to be set before the wait, so that the game gets ready with it.
        GameInfo.Instance.SetGameParams(0, 0, 1, mode);
        match.Until("the teams come", () => match.Game is { IsReady: true }, 30);
        Game game = match.Game;
        (string moment, int since) = ("", 0);
        for (int i = 0; !game.IsOver; i++)
        {
            match.Run(0.8f);
            if (match.ToString() != moment) (moment, since) = (match.ToString(), i);
            // since is the last round in which the text changed. 30 rounds of 0.8 s without a
            // change, 24 s in all, count as standing still. This also ends the loop if a match
            // would never be over.
            Assert.True(i - since < 30, $"stands still: {match}");
            if (!game.IsOver) match.GoOn();
        }
    }
}
