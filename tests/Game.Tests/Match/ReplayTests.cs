/*
 * Checks on seeded matches that a replay can be entered and left without changing play, and that
 * its cameras show what matters. Each test brings a PlayedMatch into a situation, starts the
 * replay through the ReplayManager or a key, and runs frames until the state has changed. Pictures
 * are judged in the viewport of the enabled camera with the greatest depth, where 0 to 1 spans the
 * screen.
 */
using System.Numerics;
using Corvane.Dravolin.Match.Replay;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;

namespace Corvane.Dravolin.Tests;

public class ReplayTests
{
    /// <summary>Ball and players are where they were, and continue as if there had been no replay.</summary>
    [Fact]
    public void A_replay_leaves_the_match_as_it_was()
    {
        // Both matches share a seed and play 15 in total, one in a single run and the other as 9 +
        // 6, so they only agree if the replay in between leaves no trace.
        PlayedMatch undisturbed = new PlayedMatch(seed: 8).KickOff(), match = new PlayedMatch(seed: 8).KickOff();
        undisturbed.Run(15);
        match.Run(9);
        ReplayManager replay = match.Game.ReplayManager!;
        replay.ToggleReplay();
        // Read before the frame that starts the replay, because from then on the ball shows its
        // replayed position.
        Vector3 left = match.Ball.Position;
        match.World.Step(0); // the replay starts at the end of this frame
        match.Run(1);
        Assert.True(replay.ReplayActive);
        Assert.NotEqual(left, match.Ball.Position);
        match.Press(Key.Left, 1);
        replay.ToggleReplay();
        match.World.Step(0);
        Assert.False(replay.ReplayActive);
        Assert.Equal(left, match.Ball.Position);
        match.Run(6);
        Assert.Equal(Places(undisturbed), Places(match));
    }

    /// <summary>
    /// The first row asks for the replay right after the goal, the others once the canvas shows.
    /// The third scores an own goal, and the fourth starts the replay by direct calls instead of
    /// the key.
    /// </summary>
    [Theory]
    [InlineData(true, Key.R)]
    [InlineData(false, Key.Escape)]
    [InlineData(false, Key.Space, true)]
    [InlineData(false, Key.R, false, true)]
    public void A_goals_replay_starts_with_the_attack(bool pressedAtOnce, Key leaves, bool ownGoal = false, bool fromPause = false)
    {
        PlayedMatch match = new PlayedMatch(seed: 8).KickOff();
        match.Run(6);
        // The goal is the same in both cases and only the kicking team changes, so the check
        // against the goal line also fits an own goal.
        match.KickIn(ownGoal ? match.Theirs : match.Mine, match.Theirs);
        ReplayManager replay = match.Game.ReplayManager!;
        match.Until("a goal", () => match.Score != (0, 0));
        if (!pressedAtOnce) match.Until("the scorer's name", () => !replay.IsHidden);
        if (fromPause)
        {
            match.Run(4);
            replay.ToggleCanvas(false);
            replay.ToggleReplay();
        }
        else match.Press(Key.R);
        match.Until("the replay", () => replay.ReplayActive);
        match.Run(0.1f);
        // Shortly after the start the ball must still be more than 1 short of the goal line, which
        // fails if the replay opens on the goal itself.
        Assert.True(MathF.Abs(match.Ball.Position.X) < MathF.Abs(match.GoalLine(match.Theirs).X) - 1);
        match.Press(leaves);
        Assert.False(replay.ReplayActive);
        Assert.False(match.Game.IsPaused);
        match.Run(2);
        // Play must also go on after the replay, so a tap has to lead to the next kick-off.
        match.Tap();
        match.Until("the next kick-off", () => match.Game.State == GameState.Match && replay.IsHidden);
    }

    [Fact]
    public void The_replay_key_also_works_in_the_pause()
    {
        PlayedMatch match = new PlayedMatch(seed: 8).KickOff();
        match.Run(9);
        match.Press(Key.Escape);
        match.Press(Key.R);
        Assert.True(match.Game.ReplayManager!.ReplayActive);
        match.Press(Key.R);
        // The second press returns to the pause, not to play.
        Assert.Equal((false, true), (match.Game.ReplayManager.ReplayActive, match.Game.IsPaused));
    }

    /// <summary>Players who run between play and the touch-line camera are hidden.</summary>
    [Fact]
    public void Nobody_blocks_the_replay_camera()
    {
        int busts = 0, seen = 0;
        for (ulong seed = 8; seed < 11; seed++)
        {
            PlayedMatch match = new PlayedMatch(seed).KickOff();
            match.Run(15);
            match.Game.ReplayManager!.ToggleReplay();
            match.World.Step(0);
            // Looked up only after the step, since the replay starts at the end of that frame.
            Camera eye = match.World.All<Camera>().Where(c => c.Enabled).MaxBy(c => c.Depth)!;
            // The condition is never true, so the run lasts the full 8 and serves only to call
            // Count.
            match.RunUntil(() => false, 8, () => Count(match.Game.AllPlayers, eye));
        }
        // Without enough samples the share below would mean little; 3001 seen allow 120 busts.
        Assert.True(seen > 3000, $"{seen} were seen");
        Assert.True(busts < seen * 0.04, $"{busts} of {seen}");

        void Count(IEnumerable<SoccerPlayer> men, Camera eye)
        {
            foreach (SoccerPlayer man in men)
            {
                // Lower is subtracted so that a man sunk into the ground is judged where he is
                // drawn, not where he plays.
                Vector3 drawn = man.Position - new Vector3(0, man.Get<FigureRenderer>()!.Lower, 0);
                Vector3 feet = eye.WorldToViewport(drawn), head = eye.WorldToViewport(drawn + new Vector3(0, PitchMeasures.SeenHeight, 0));
                // Skips men behind the camera or wholly outside the picture.
                if (feet.Z <= 0 || head.Y < 0 || feet.Y > 1 || head.X is < 0 or > 1) continue;
                seen++;
                // A bust has over 40 % of its height below the lower edge: feet at -0.3 and head
                // at 0.3 hide 0.3 of 0.6, more than the allowed 0.24.
                if (-feet.Y > (head.Y - feet.Y) * 0.4f) busts++;
            }
        }
    }

    /// <summary>
    /// This is its first picture. The last one of a goal comes from behind the net and shows the ball in it.
    /// </summary>
    [Fact]
    public void Each_replay_begins_at_the_touchline()
    {
        PlayedMatch match = new PlayedMatch(seed: 8).KickOff();
        match.Run(6);
        match.KickIn(match.Mine, match.Theirs);
        ReplayManager replay = match.Game.ReplayManager!;
        match.Until("the scorer's name", () => !replay.IsHidden);
        match.Press(Key.R);
        match.Until("the replay", () => replay.ReplayActive);
        match.Until("the shot from behind the net", () => MathF.Abs(Eye().X) > PitchMeasures.HalfLength, 15);
        float high = 0; // in the net, the ball must be visible above the timeline
        Vector3 last = default;
        Assert.True(match.RunUntil(() => !replay.ReplayActive, 15, () =>
        {
            // Once the replay has ended, the match camera must not overwrite the last replay
            // picture.
            if (!replay.ReplayActive) return;
            last = Camera().WorldToViewport(match.Ball.Position);
            if (MathF.Abs(match.Ball.Position.X) > PitchMeasures.HalfLength) high = MathF.Max(high, last.Y);
        }));
        // If the ball never crossed the goal line, high is still 0 and this fails too.
        Assert.InRange(high, 0.15f, 0.6f);
        Assert.InRange(last.X, 0.3f, 0.7f);
        Assert.InRange(last.Y, 0.15f, 0.6f);
        match.Run(2);
        match.Tap();
        match.Until("the next kick-off", () => match.Game.State == GameState.Match && replay.IsHidden);
        // The previous replay ended behind the net, so this one shows that the camera goes back to
        // the touchline.
        replay.ToggleReplay();
        match.World.Step(0);
        Assert.True(replay.ReplayActive);
        Assert.True(MathF.Abs(Eye().Z) > PitchMeasures.HalfWidth && MathF.Abs(Eye().X) < PitchMeasures.HalfLength, $"it looks from {Eye()}");

        Camera Camera() => match.World.All<Camera>().Where(c => c.Enabled).MaxBy(c => c.Depth)!;
        Vector3 Eye() => Camera().Object.Position;
    }

    /// <summary>If the camera looked up at the ball, the picture would only show the stand.</summary>
    [Fact]
    public void The_grass_below_a_high_ball_stays_visible()
    {
        PlayedMatch match = new PlayedMatch(seed: 8).KickOff();
        match.Run(6);
        match.GetCorner();
        match.Game.SetShootingArrow(0, 40);
        match.Press(Key.L, 0.4f);
        match.Until("the kick", () => match.Game.State == GameState.Match, 4);
        match.RunUntil(() => match.Ball.HasOwner, 2.5f);
        ReplayManager replay = match.Game.ReplayManager!;
        replay.ToggleReplay();
        match.World.Step(0);
        float highest = 0, lowest = 1, top = 0;
        match.RunUntil(() => !replay.ReplayActive, 12, () =>
        {
            if (!replay.ReplayActive) return;
            highest = MathF.Max(highest, match.Ball.Position.Y);
            Camera eyes = match.World.All<Camera>().Where(c => c.Enabled).MaxBy(c => c.Depth)!;
            Vector3 grass = eyes.WorldToViewport(match.Ball.Position with { Y = 0 }), ball = eyes.WorldToViewport(match.Ball.Position);
            if (match.Ball.Position.Y < 6) return;
            (lowest, top) = (MathF.Min(lowest, grass.Y), MathF.Max(top, ball.Y));
        });
        // This also proves that balls above 6 were measured; otherwise lowest and top would keep 1
        // and 0 and pass the next two checks untested.
        Assert.True(highest > 15, $"it only rose to {highest:0}");
        Assert.True(lowest > 0.14f, $"the grass is at {lowest:0.00}, below the timeline");
        Assert.True(top < 0.98f, $"the ball is at {top:0.00}");
    }

    /// <summary>
    /// Joins clock, ball and players into one text, so a single comparison covers them and a
    /// failure shows which value differs.
    /// </summary>
    private static string Places(PlayedMatch match) =>
        $"{match.Game.Clock.GameMinutes} {match.Ball.Position} "
        + $"{string.Join(' ', match.Mine.Players.Concat(match.Theirs.Players).Select(p => p!.Position))}";
}
