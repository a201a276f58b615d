/*
 * Checks that past moments of a match can be shown and played on without changing its course.
 * Begin starts a match from a fixed seed with rewinding switched on, Play steps it and notes one
 * text per frame, and Seen makes that text from the clock, the ball, the players and the
 * scoreboard. The tests then steer ReplayManagerAiTest: they enter the replay, choose a frame and
 * leave or play on, with steps in between, and compare texts or counts of frames.
 */
using System.Numerics;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.DevTools.Rewind;
using Corvane.Dravolin.Match.Windows;
using Corvane.Engine.Input;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

public class RewindTests
{
    /// <summary>
    /// Frames in a second. Lengths in these tests are counted in frames, so 8 * Second is 480
    /// steps.
    /// </summary>
    private const int Second = 60;

    /// <summary>After a replay the game continues as if nothing had happened: ball, players, plans and random numbers are unchanged.</summary>
    [Fact]
    public void Looking_back_changes_nothing()
    {
        List<string> undisturbed = Play(Begin(), 15 * Second);

        PlayedMatch match = Begin();
        List<string> disturbed = Play(match, 9 * Second);
        match.World.Strike(Key.R);
        ReplayManagerAiTest replay = ReplayManagerAiTest.Instance;
        Assert.True(replay.ReplayActive);
        // Jumps forwards and backwards in mixed order, within the 540 frames just played, so no
        // jump can rely on the one before it.
        foreach (int frame in (ReadOnlySpan<int>)[1, 500, 13, 350])
        {
            replay.ChangeReplayFrame(frame);
            match.Run(0.1f);
        }
        replay.ToggleAutoPlay();
        match.Run(2);
        replay.ToggleReplay();
        // 9 and 6 seconds make up the 15 of the undisturbed match. What runs during the replay
        // isn't noted, so the two lists line up frame by frame if the replay has used up no time
        // of the match.
        disturbed.AddRange(Play(match, 6 * Second));
        Assert.False(replay.ReplayActive);

        for (int i = 0; i < disturbed.Count; i++) Assert.True(undisturbed[i] == disturbed[i], $"frame {i}: {undisturbed[i]} became {disturbed[i]}");
    }

    /// <summary>The same input always gives the same result, however often you go back. Other input gives another.</summary>
    [Fact]
    public void The_same_moment_leads_to_the_same_play()
    {
        PlayedMatch match = Begin();
        List<string> played = Play(match, 12 * Second);
        ReplayManagerAiTest replay = ReplayManagerAiTest.Instance;
        // Taken once, before going back. The first 4 of the 12 seconds lie before this frame and
        // are kept, so it stays valid for each return.
        int before = replay.ReplayableFrames - 8 * Second;
        for (int round = 0; round < 2; round++)
        {
            GoBack();
            Assert.Equal(played[^(8 * Second)..], Play(match, 8 * Second));
        }
        GoBack();
        // The keys stay down through the whole third round. If it still gave the old texts, the
        // match would only be repeating its recording instead of being played.
        match.World.Input.SetKey(Key.Left, true);
        match.World.Input.SetKey(Key.D, true);
        Assert.NotEqual(played[^(8 * Second)..], Play(match, 8 * Second));

        void GoBack()
        {
            replay.ReplayMode(true);
            match.World.Step(1 / 60f);
            replay.ChangeReplayFrame(before);
            match.World.Step(1 / 60f);
            replay.PlayOnFromHere();
            match.World.Step(1 / 60f);
            Assert.False(replay.ReplayActive);
            // Playing on drops the frames after the chosen one. Each round then records its own
            // 480 again, and the next return finds the same count as before.
            Assert.Equal(before, replay.ReplayableFrames);
        }
    }

    [Fact]
    public void A_running_replay_can_be_played_on()
    {
        PlayedMatch match = Begin();
        Play(match, 4 * Second);
        ReplayManagerAiTest replay = ReplayManagerAiTest.Instance;
        replay.ReplayMode(true);
        match.World.Step(1 / 60f);
        replay.ChangeReplayFrame(Second);
        replay.ToggleAutoPlay();
        // Enter is the key for playing on. It is pressed while the replay is running by itself,
        // and for one step only.
        match.World.Input.SetKey(Key.Enter, true);
        match.World.Step(1 / 60f);
        match.World.Input.SetKey(Key.Enter, false);
        int before = replay.ReplayableFrames;
        Play(match, Second);
        // Of the 240 frames, 60 are left after playing on, and the new second adds 60 more, which
        // makes 120.
        Assert.Equal((Second, 2 * Second), (before, replay.ReplayableFrames));
    }

    [Fact]
    public void The_last_forty_seconds_are_kept()
    {
        PlayedMatch match = Begin();
        List<string> played = Play(match, ReplayManagerAiTest.MaxFrames + 100);
        ReplayManagerAiTest replay = ReplayManagerAiTest.Instance;
        Assert.Equal(ReplayManagerAiTest.MaxFrames, replay.ReplayableFrames);
        replay.ReplayMode(true);
        match.World.Step(1 / 60f);
        replay.ChangeReplayFrame(1);
        match.World.Step(1 / 60f);
        // Frames are counted from 1, and the oldest 100 have been pushed out, so frame 1 is now
        // the entry with index 100.
        Assert.Equal(played[100], Seen(match));
    }

    private static PlayedMatch Begin()
    {
        // Goals are excluded: celebrations depend on which one was shown last, and rewinding doesn't reset that.
        var match = new PlayedMatch(seed: 3);
        MatchTools.Add(match.World, rewind: true);
        match.World.Scenes.Load(Core.SceneMain);
        return match.KickOff();
    }

    private static List<string> Play(PlayedMatch match, int frames)
    {
        List<string> seen = [];
        for (int i = 0; i < frames; i++)
        {
            match.World.Step(1 / 60f);
            seen.Add(Seen(match));
        }
        return seen;
    }

    /// <summary>
    /// Each position is weighted with the player's number before it is added, so two players who
    /// change places give another sum. The added 1 keeps a number 0 from dropping out.
    /// </summary>
    private static string Seen(PlayedMatch match)
    {
        Vector3 men = default;
        foreach (SoccerPlayer? p in match.Mine.Players.Concat(match.Theirs.Players)) men += p!.Position * (1 + p.PlayerNumber);
        return $"{match.Game.Clock.GameMinutes} {match.Ball.Position} {match.Ball.Owner?.Object.Name} {men} {Words(match.World.Ui)}";
    }

    /// <summary>The text on the scoreboard.</summary>
    private static string Words(UiRoot ui)
    {
        string words = "";
        foreach (Canvas canvas in ui.Canvases)
            if (canvas.Owner is GameScore) Read(canvas);
        return words;

        // Goes down the tree of widgets in order. A hidden widget ends the search there, so
        // visible text inside it isn't read either.
        void Read(Widget widget)
        {
            if (!widget.Visible) return;
            if (widget is Text text) words += text.Value + "|";
            for (int i = 0; i < widget.Children.Count; i++) Read(widget.Children[i]);
        }
    }
}
