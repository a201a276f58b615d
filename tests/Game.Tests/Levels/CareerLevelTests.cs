/*
 * Plays the career levels to show that they can be won and lost and never hang, and checks single
 * rules of play in them. Tests of whole levels go through Play, which builds a world, adds a bot
 * of a named skill and steps until there is a result or the time is up; a watch callback can look
 * at the game or press keys after each step. The other tests open a level themselves, begin it
 * with a press and then move players, ball, keys or fingers by hand. Seeds make the runs differ,
 * so several tests try a number of them.
 */
using System.Numerics;
using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.DevTools.Bots.Levels;
using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Content;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>
/// The career's lessons, played by fingers, beginners and random keys. Good players with keys are in <see cref="CompetitionLevelTests"/>.
/// </summary>
public class CareerLevelTests
{
    /// <summary>
    /// Default step of Play. Watchers that add it up to measure seconds are right only while Play
    /// runs with this default.
    /// </summary>
    private const float Frame = 1 / 60f;
    /// <summary>Seconds. Windows split slower frames into several, so the game never gets a longer one.</summary>
    private const float LongestFrame = 0.025f;
    /// <summary>Levels that a team-mate may win without the user.</summary>
    private static readonly string[] WonByTeamMates = ["career-pair", "career-pair-slide", "career-pair-all"];

    public static TheoryData<string> Levels => [.. LevelEntry.Names(ContentFolder.Beside).Where(n => n.StartsWith("career-"))];

    [Theory, MemberData(nameof(Levels))]
    public void Swipes_can_win_it(string level)
    {
        // One win in four seeds is enough. A try that is lost, or still open after 200 seconds,
        // only moves on to the next seed.
        for (ulong seed = 1; seed <= 4; seed++)
            if (Play(level, "swiper", seed, 200).Result == LevelResult.Success) return;
        Assert.Fail("lost or stood still four times");
    }

    [Theory, MemberData(nameof(Levels))]
    public void Nobody_wins_by_waiting(string level)
    {
        // Stricter than not winning: after 40 seconds without input not even one objective may be
        // reached. For the exempt levels nothing is played at all.
        if (!WonByTeamMates.Contains(level)) Assert.Equal(0, Play(level, "idle", seed: 1, 40).ActualObjectives);
    }

    [Theory, MemberData(nameof(Levels))]
    public void It_can_be_lost(string level)
    {
        // Even seeds play with keys, odd ones with swipes, because Play turns swiping on for
        // skills ending in "swiper". Each way of playing gets up to six tries, and one defeat is
        // enough.
        for (ulong seed = 1; seed <= 12; seed++)
            if (Play(level, seed % 2 == 0 ? "hopeless" : "hopeless-swiper", seed, 200).Result == LevelResult.Failure) return;
        Assert.Fail("whoever does nearly everything wrong has won or stood still twelve times");
    }

    [Fact]
    public void A_receiver_fetches_a_pass_that_stops_short_of_him()
    {
        World world = Worlds.New(3);
        PratciseGame game = world.OpenLevel("career-gate");
        world.Strike(Key.Space, after: 0.2f);
        game.ControlledPlayer!.GiveBall(null);
        // The pass is aimed 3.6 short of the team-mate and starts another 3 behind that. With him
        // at x = 20 the ball lies at 13.4 and is sent to 16.4, so he has to come for it.
        Vector3 before = game.Data!.TeamA.Players[1]!.Position - new Vector3(3.6f, 0, 0);
        game.Ball.LieAt(before with { X = before.X - 3, Y = Core.BallZeroY });
        game.Ball.PassTo(before, 0.2f, isThrow: false, updateMarker: false, updateStats: false);
        world.Run(4);
        Assert.Equal(1, game.ActualObjectives);
    }

    /// <summary>They break off their run to the red field for it.</summary>
    [Fact]
    public void Attackers_fetch_a_ball_that_lies_loose_behind_them()
    {
        World world = Worlds.New(3);
        PratciseGame game = world.OpenLevel("career-pair");
        world.Strike(Key.Space, after: 0.5f);
        SoccerPlayer carrier = game.Data!.TeamB.Players[0]!;
        carrier.GiveBall(null);
        // This team attacks towards negative x, so 12 units added to x put the ball well behind
        // the carrier. Any player of the team may fetch it.
        game.Ball.LieAt(carrier.Position with { X = carrier.Position.X + 12, Y = Core.BallZeroY });
        Assert.True(world.RunUntil(() => game.Ball.Owner?.ParentTeam == game.Data.TeamB, 4));
    }

    /// <summary>He finishes his run, and doesn't drop the ball to celebrate.</summary>
    [Fact]
    public void An_attacker_who_gets_through_still_scores()
    {
        World world = Worlds.New(3);
        PratciseGame game = world.OpenLevel("career-pair");
        world.Strike(Key.Space);
        // When the level waits for a tap again, the attempt is over. Only from then on does the
        // ball have 2.5 seconds to cross the goal line, which shows that the run isn't cut off.
        Assert.True(world.RunUntil(() => game.WaitForTap, 40));
        Assert.True(world.RunUntil(() => game.Ball.Position.X < -PitchMeasures.HalfLength, 2.5f));
    }

    /// <summary>The player has just stepped on the edge when the tile behind him sinks.</summary>
    [Fact]
    public void The_edge_of_a_tile_holds_beside_one_that_has_sunk()
    {
        World world = Worlds.New();
        PratciseGame game = world.OpenLevel("career-lava");
        // This wait and the 7.4 units below belong together: they put the player on the edge just
        // as the tile behind him goes. Other timing or tile sizes in the level need new numbers
        // here.
        world.Strike(Key.Space, after: 4.6f);
        SoccerPlayer me = game.ControlledPlayer!;
        me.SetPosition(me.Position + me.Object.Forward * 7.4f, useDefaultY: true);
        world.Run(0.8f);
        // Null means neither won nor lost. A player who had sunk would have ended the attempt.
        Assert.Null(((LevelFrame)game.Data!).HasWon);
    }

    /// <summary>Otherwise a player who runs off at once finds the roads empty.</summary>
    [Fact]
    public void Runners_are_on_all_roads_from_the_start()
    {
        // Space isn't pressed here, so the runners are looked at while the level still waits for
        // its first tap.
        PratciseGame game = Worlds.New().OpenLevel("career-invaders");
        SoccerPlayer[] there = [.. game.Data!.TeamB.Players.OfType<SoccerPlayer>().Where(p => p.Object.Active)];
        // The roads are 13 apart and a runner may be 5 off, so the ranges don't overlap (-32 to
        // -22, -19 to -9, -6 to 4) and one runner can't stand in for two roads.
        foreach (float road in (float[])[-27, -14, -1]) Assert.Contains(there, p => MathF.Abs(p.Position.X - road) <= 5);
    }

    /// <summary>Some players press the trick button before the lesson asks for it.</summary>
    [Fact]
    public void A_lesson_does_not_stop_for_a_trick_already_shown()
    {
        // Defeat is as good as victory here. Only None fails, which means that 240 seconds passed
        // without a result.
        for (ulong seed = 1; seed <= 16; seed++)
            Assert.NotEqual(LevelResult.None, Play("career-trick-shot", "clumsy-swiper", seed, 240).Result);
    }

    /// <summary>Even random keys bring a lesson to its end: it never waits for something that the player can't do.</summary>
    [Theory]
    [InlineData("career-slide"), InlineData("career-trick"), InlineData("career-trick-shot")]
    [InlineData("career-dash"), InlineData("career-dash-shot")]
    public void Random_keys_never_get_a_lesson_stuck(string level)
    {
        // J is listed three times so that it is drawn more often than the other keys.
        Key[] wild = [Key.J, Key.J, Key.J, Key.K, Key.L, Key.Left, Key.Right, Key.Up, Key.Down];
        for (ulong seed = 1; seed <= 60; seed++)
        {
            var hands = new RandomSource(seed);
            // The frame length alternates with the seed and the bot changes with the remainder by
            // three. That makes six combinations, and sixty seeds play each of them ten times.
            float frozen = 0, lasts = 0, frame = seed % 2 == 0 ? Frame : LongestFrame;
            Play(level, seed % 3 == 0 ? "clumsy-swiper" : seed % 3 == 1 ? "clumsy" : "idle", seed, 120, frame: frame, watch: game =>
            {
                // The chance grows with the frame, so there are about five key changes a second at
                // either length: 1 in 12 for a frame of 1/60 s, 1 in 8 for 0.025 s. Some 40 % of
                // them press the key, the others release it.
                if (hands.Value < 5 * frame) game.World.Input.SetKey(hands.Pick(wild), hands.Value < 0.4f);
                // Both clocks measure unbroken stretches: one frame of moving time clears the
                // first, and waiting for a tap clears the second. They add the step itself, as the
                // game's own time stands still when frozen.
                frozen = game.World.Time.Scale == 0 ? frozen + frame : 0;
                lasts = game.WaitForTap ? 0 : lasts + frame;
                Assert.True(frozen < 20 && lasts < 75, $"seed {seed}: {(frozen < 20 ? "nothing happens" : "time stands still")}");
            });
        }
    }

    /// <summary>With long frames, a key that is tapped quickly is down whenever the game looks.</summary>
    [Theory, InlineData("career-trick"), InlineData("career-dash"), InlineData("career-slide")]
    public void A_lesson_understands_quick_taps_in_long_frames(string level) =>
        Assert.Equal(LevelResult.Success, Play(level, "good", seed: 1, 120, frame: LongestFrame).Result);

    [Theory, InlineData("career-trick", Key.Up), InlineData("career-slide", Key.Right)]
    public void A_long_press_shows_the_trick_or_slide_that_a_lesson_waits_for(string level, Key ahead)
    {
        float asked = 0;
        PratciseGame game = Play(level, "idle", seed: 1, 12, game =>
        {
            // The arrow is held whenever play is on and let go while the level waits for a tap, so
            // the direction is already there when the lesson stops time.
            game.World.Input.SetKey(ahead, !game.WaitForTap);
            // Adds up the frozen time before the first objective. J is down while this lies
            // between 0.5 and 2, a press of one and a half seconds.
            if (game.World.Time.Scale == 0 && game.ActualObjectives == 0) asked += Frame;
            game.World.Input.SetKey(Key.J, asked is > 0.5f and < 2);
        });
        // The lesson must go on within 0.2 seconds of J being released at 2. A smaller number
        // would mean that it reacted during the press.
        Assert.InRange(asked, 2, 2.2f);
        Assert.Equal(1, game.ActualObjectives);
    }

    /// <summary>Players keep the button pressed while they wait for the whistle.</summary>
    [Fact]
    public void A_sprint_button_held_since_before_the_attempt_counts()
    {
        World world = Worlds.New();
        // Chosen before the level opens, because what a level sets up can depend on it: players
        // who swipe meet no dummies, for example.
        PlayerSettings.SetSwipe(false);
        PratciseGame game = world.OpenLevel("career-sprint");
        // J goes down while the level still waits for its tap and is never pressed anew, so the
        // sprint has to follow from the key being down, not from the moment of pressing.
        world.Input.SetKey(Key.J, true);
        world.Run(0.5f);
        world.Input.SetKey(Key.Space, true);
        world.Run(0.1f);
        world.Input.SetKey(Key.Space, false);
        world.Run(1.5f);
        Assert.True(game.ControlledPlayer!.Controller.IsSprinting);
    }

    /// <summary>A slide would cost the player the race.</summary>
    [Theory, InlineData("career-sprint"), InlineData("daily-cross")]
    public void Without_a_ball_a_tap_on_sprint_is_no_slide(string level)
    {
        World world = Worlds.New();
        PlayerSettings.SetSwipe(false);
        PratciseGame game = world.OpenLevel(level);
        world.Strike(Key.Space, after: 1);
        world.Strike(Key.J, after: 0.2f);
        // Makes sure that the tap came without the ball, otherwise the next check would say
        // nothing about this case.
        Assert.False(game.ControlledPlayer!.HasBall);
        Assert.False(game.ControlledPlayer.Controller.IsSlideFull());
    }

    /// <summary>For players who swipe, the pass itself is the task.</summary>
    [Theory, InlineData("career-walls"), InlineData("career-shields")]
    public void Players_who_swipe_meet_no_dummies(string level) => Play(level, "swiper", seed: 1, 60, game =>
        Assert.DoesNotContain(game.Data!.Object.AllInChildren<PratciseCheckpoint>(), z => z is { Name: "dummy", Object.Active: true }));

    /// <summary>Where the screen shows no stick, the arrow keys don't turn the player either.</summary>
    [Theory, InlineData("career-walls", false), InlineData("career-spot", true)]
    public void Keys_do_what_the_stick_does(string level, bool turns)
    {
        (float Least, float Most) yaw = (float.MaxValue, float.MinValue);
        // The range starts inside out, with the largest number as its least, so the first reading
        // sets both ends.
        Play(level, "idle", seed: 1, 8, game =>
        {
            if (game.WaitForTap) return;
            game.World.Input.SetKey(Key.Down, true);
            float now = game.ControlledPlayer!.Object.Yaw;
            yaw = (MathF.Min(yaw.Least, now), MathF.Max(yaw.Most, now));
        });
        // Turning counts from 20 degrees between the extremes, so a small correction by the game
        // isn't taken for steering.
        Assert.Equal(turns, yaw.Most - yaw.Least > 20);
    }

    [Theory, InlineData(0.45f), InlineData(0.7f), InlineData(1)]
    public void A_pass_comes_to_rest_where_its_ring_lay(float held)
    {
        World world = Worlds.New();
        PratciseGame game = world.OpenLevel("career-spot");
        world.Strike(Key.Space, after: 0.5f);
        world.Input.SetKey(Key.K, true);
        world.Run(held);
        // Read while K is still down, because the ring foretells the pass that letting go would
        // play. Without a ring, Value throws and the test fails.
        Vector3 ring = game.GameControls.PassRestsAt!.Value;
        world.Input.SetKey(Key.K, false);
        // Gives the ball time to leave. If it weren't moving yet, the loop below would end at once
        // and measure the starting place. The loop itself waits 8 seconds at most.
        world.Run(0.6f);
        for (int i = 0; i < 80 && game.Ball.IsMoving; i++) world.Run(0.1f);
        Assert.InRange(Vector3.Distance(ring.Flat(), game.Ball.Position.Flat()), 0, 2.5f); // within the ring
    }

    [Fact]
    public void The_player_aims_where_the_stick_points_at_once()
    {
        World world = Worlds.New();
        PratciseGame game = world.OpenLevel("career-panes");
        world.Strike(Key.Space, after: 0.2f);
        // Taken once before the stick moves, so that both directions are measured from the same
        // view even if the camera turns.
        float ahead = world.Stage.Camera!.Object.Yaw;
        foreach (float aside in (float[])[10, -15])
        {
            (float x, float y) = MathF.SinCos(aside * Mathx.Deg2Rad);
            // Zero degrees is straight up on the stick and positive angles lean right: 10 gives
            // about (0.17, 0.98).
            world.Input.SetStick(new Vector2(x, y));
            world.Run(0.4f);
            // DeltaAngle compares the short way round, so 359 and 1 degrees are 2 apart.
            Assert.InRange(Mathx.DeltaAngle(ahead + aside, game.ControlledPlayer!.Object.Yaw), -3, 3);
        }
        world.Input.SetStick(default);
    }

    /// <summary>No finger lifts exactly where it came down. If only upward swipes counted, half of all taps would be lost.</summary>
    [Theory, InlineData(-0.004f), InlineData(0.004f)]
    public void A_trembling_tap_sends_the_keepers_kick_into_the_field(float trembles)
    {
        float waited = 0;
        bool flew = false;
        PratciseGame game = Play("career-keeper-kick", "idle", seed: 1, 14, swipes: true, watch: game =>
        {
            InputState input = game.World.Input;
            // Once the ball has moved, this stays true and the finger does nothing more, so the
            // objective must come from a single kick.
            if (flew |= game.Ball.IsMoving) return;
            waited += Frame;
            Vector2 at = input.ScreenSize / 2;
            // The finger is down for the first tenth of every second. Until play begins it taps
            // the middle of the screen, afterwards the field that is shown.
            if (game.WaitForTap) input.SetFinger(1, at, waited % 1 < 0.1f);
            else
            {
                PratciseCheckpoint field = game.Data!.Object.AllInChildren<PratciseCheckpoint>().First(z => z.Object.Active && z.IsShown);
                Vector3 seen = game.Camera.WorldToScreen(field.Position);
                bool down = waited % 1 < 0.1f;
                // The finger is lifted a little above or below the place where it came down: 0.4 %
                // of the height, about 4 pixels on a screen of 1080.
                input.SetFinger(1, new Vector2(seen.X, seen.Y + (down ? 0 : trembles * input.ScreenSize.Y)), down);
            }
        });
        Assert.True(flew);
        Assert.Equal(1, game.ActualObjectives);
    }

    [Fact]
    public void A_save_counts_while_the_goalkeeper_still_lies()
    {
        float held = 0, longest = 0;
        int saves = 0;
        for (ulong seed = 1; seed <= 4; seed++)
            Play("drill-penalty-save", "good", seed, 60, game =>
            {
                bool waits = game.Ball.Owner == game.ControlledPlayer && !game.WaitForTap;
                // A save is counted when the controlled player stops holding the ball, or the
                // level goes back to waiting for a tap, after at least one frame of holding it.
                if (!waits && held > 0) saves++;
                held = waits ? held + Frame : 0;
                longest = MathF.Max(longest, held);
            });
        // Without this, a bot that never caught a ball would leave the longest wait at 0 and pass
        // the next check.
        Assert.True(saves > 0);
        Assert.InRange(longest, 0, 1);
    }

    /// <summary>A full push turns the arrow to the other post in time; a short or gentle one is fine enough to aim at a corner.</summary>
    [Theory]
    [InlineData(0.2f, 0.3f, 0.1f, 2.5f)]
    [InlineData(0.8f, 0.2f, 2, 6)]
    [InlineData(0.8f, 0.7f, 20, 30)]
    public void A_thumb_turns_the_arrow_finely_and_fast(float push, float seconds, float least, float most)
    {
        World world = Worlds.New(1);
        GameScenes.Register(world);
        PlayerSettings.SetSwipe(false);
        LevelEntry.Start(world, "career-penalty");
        world.RunUntil(() => PratciseGame.Instance is { IsReady: true }, 5);
        PratciseGame game = PratciseGame.Instance!;
        // A touch in the middle of the screen begins the attempt. The stick is used only after
        // that, and the angle is read in between.
        Touch(world.Input.ScreenSize / 2, 0.1f);
        world.Run(1);
        float before = game.ShootingAngle.X;
        OnScreenStick stick = PlayerInputManager.Instance!.Joystick;
        // The thumb comes down beside the centre, by a share of the stick's radius, and stays
        // there without sliding.
        Touch(stick.Centre + new Vector2(push * stick.BaseRadius, 0), seconds);
        // Only the size of the turn matters, not its side.
        Assert.InRange(MathF.Abs(game.ShootingAngle.X - before), least, most);

        void Touch(Vector2 at, float seconds)
        {
            world.Input.SetFinger(1, at, true);
            world.Run(seconds);
            // The finger is lifted and the world runs on for a moment, so the game has seen the
            // release before the caller reads the angle or touches again.
            world.Input.SetFinger(1, at, false);
            world.Run(0.1f);
        }
    }

    /// <summary>
    /// Plays one level with a bot in a new world and returns the game, whose result is still None
    /// if the seconds ran out. The time is counted in steps, not on the game's clock, so a lesson
    /// that stands still comes to an end too.
    /// </summary>
    private static PratciseGame Play(string level, string skill, ulong seed, float seconds, Action<PratciseGame>? watch = null,
        bool swipes = false, float frame = Frame)
    {
        World world = Worlds.New(seed);
        GameScenes.Register(world);
        PlayerSettings.SetSwipe(swipes || skill.EndsWith("swiper"));
        LevelEntry.Start(world, level);
        // The bot is made before the level's scene is there, so it has to be kept when scenes
        // change.
        world.KeepAcrossScenes(world.Create("bot").Add(LevelBot.OfSkill(skill)).Object);
        // As long as there is no game the pattern doesn't match, so loading uses up part of the
        // seconds.
        for (float t = 0; t < seconds && PratciseGame.Instance is not { Result: not LevelResult.None }; t += frame)
        {
            world.Step(frame);
            // Watchers see only a game that is ready, and see it after the step: keys they set
            // take effect in the next one. They also get the frame that brings the result.
            if (PratciseGame.Instance is { IsReady: true } game) watch?.Invoke(game);
        }
        return PratciseGame.Instance!;
    }
}
