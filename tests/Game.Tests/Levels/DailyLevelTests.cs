/*
 * Checks the rules of the daily levels, mostly by putting player, rival and ball where a rule
 * matters and reading the outcome. Begin opens a level with a fixed seed and returns it just after
 * the first press. Most tests then wait for HasWon, which is null while an attempt is undecided,
 * or compare objectives and points. Examine instead lets a LevelExam play a level many times and
 * returns its outcomes as text, one character for each. Hold presses a key for a chosen time,
 * since the length of a press decides some of the rules.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Corvane.Dravolin.Control.Devices;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.DevTools.Bots.Levels;
using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class DailyLevelTests
{
    /// <summary>Runners and barriers come from elsewhere each time, so blindly repeating the moves that won once seldom wins again.</summary>
    [Theory, InlineData("career-runners"), InlineData("daily-chase"), InlineData("career-trick-shot"), InlineData("career-dash-shot")]
    public void Nobody_wins_by_repeating_the_same_moves(string level)
    {
        string repeated = Examine(level, LevelExam.Parrot, "repeats");
        // A plus stands for a repeat that won again. The third is rounded down: of ten repeats,
        // three may win.
        Assert.InRange(repeated.Count(outcome => outcome == '+'), 0, repeated.Length / 3);
    }

    /// <summary>The card of this first lesson in defending says so, and beginners do what it says.</summary>
    [Fact]
    public void Holding_tackle_is_enough_to_win_the_tackling_drill()
    {
        string stars = Examine("drill-tackle", LevelExam.Holder, "stars");
        // Here each character is the number of stars of one try, so a single try with fewer than
        // two fails the test.
        Assert.All(stars, outcome => Assert.InRange(outcome, '2', '3'));
    }

    /// <summary>
    /// Runs the exam in a world of its own and reads one entry of its report, found by table, level
    /// and examiner. A missing entry throws.
    /// </summary>
    private static string Examine(string level, string examiner, string table)
    {
        World world = Worlds.New(1);
        GameScenes.Register(world);
        var exam = new LevelExam([level], examiner);
        // The exam has to outlive the scenes of the levels that it plays.
        world.KeepAcrossScenes(world.Create("exam").Add(exam).Object);
        world.RunUntil(() => exam.IsOver, 4000);
        var report = new JsonObject();
        exam.WriteInto(report);
        return report[table]![level]![examiner]!.GetValue<string>();
    }

    /// <summary>Otherwise a second try would begin at the last gate: three stars for a run of two seconds.</summary>
    [Theory]
    [InlineData("daily-passing-ring")]
    [InlineData("daily-cone-gates")]
    public void A_failure_resets_the_progress_with_the_clock(string level)
    {
        (World world, PratciseGame game) = Begin(level);
        // Reaches all objectives but the last, so the level isn't won: with five of them, one to
        // four.
        for (int i = 1; i < game.NumObjectives; i++) game.PratciseSuccess(i, checkpoint: true);
        Assert.Equal(game.NumObjectives - 1, game.ActualObjectives);
        game.Data!.Fail();
        world.Run(1);
        // This press begins the next attempt; the progress is read only once play is on again.
        world.Strike(Key.Space, after: 0.2f);
        Assert.False(game.WaitForTap);
        Assert.Equal(0, game.ActualObjectives);
        // One failure isn't the end of the level, so this really is a second try and not the final
        // result.
        Assert.Equal(LevelResult.None, game.Result);
    }

    /// <summary>Otherwise pressing one key in a steady rhythm wins the ring of passes.</summary>
    [Theory, InlineData(true, 100), InlineData(false, 0)]
    public void The_gate_in_the_ring_opens_only_from_the_front(bool fromFront, int points)
    {
        (World world, PratciseGame game) = Begin("daily-passing-ring");
        Vector3 red = world.All<PratciseCheckpoint>().First(z => z.Name == "red").Position;
        // The front is the side of the team-mate farthest from the red gate. The factor -1 turns
        // the order round, so that MaxBy finds the nearest one for the other case.
        SoccerPlayer holder = game.Data!.TeamA.Players.MaxBy(p => Vector3.Distance(p!.Position, red) * (fromFront ? 1 : -1))!;
        holder.GiveBall(game.Ball);
        game.SwitchControlledPlayer(holder, ignoreTimer: true, force: true);
        world.Run(0.5f);
        world.Strike(Key.K, after: 0.1f);
        world.RunUntil(() => game.ActualObjectives == 1, 4);
        // The objective is counted in both cases. Only the points tell whether the pass went
        // through the open gate.
        Assert.Equal((1, points), (game.ActualObjectives, game.ActualScore));
    }

    [Fact]
    public void When_time_is_over_the_rival_fetches_no_more_coins()
    {
        (World world, PratciseGame game) = Begin("daily-coins");
        const float pause = 2.4f; // seconds a coin: fast enough to stay ahead, too slow to get them all
        var level = (LevelFrame)game.Data!;
        while (level.HasWon == null)
        {
            // Looks for the coin anew each time, as the one that counts changes when it is
            // fetched.
            Vector3 coin = world.All<PratciseCheckpoint>().First(z => z is { Name: "coin", IntData: 1 }).Position;
            game.ControlledPlayer!.SetPosition(coin, useDefaultY: true);
            // Stops early when the level is decided, so the rival is observed from that moment and
            // not up to 2.4 seconds later.
            world.RunUntil(() => level.HasWon != null, pause);
        }
        // Makes sure that the clock ended the level and not the rival's coins.
        Assert.Equal(Why.Time, game.WhyFailed);
        SoccerPlayer rival = level.TeamB.Players[0]!;
        Vector3 was = rival.Position;
        world.Run(1);
        // He may run out for 2 units, but a run to the next coin would take him further.
        Assert.InRange(Vector3.Distance(was, rival.Position), 0, 2);
    }

    [Fact]
    public void Waiting_for_the_chaser_loses_the_ball_and_the_attempt()
    {
        (World world, PratciseGame game) = Begin("daily-chase");
        world.Strike(Key.Space);
        Assert.True(world.RunUntil(() => game.WhyFailed.Length > 0, 12));
        Assert.Equal(Why.Lost, game.WhyFailed);
    }

    [Fact]
    public void The_barriers_of_the_chase_leave_no_gap_but_the_marked_openings()
    {
        (World world, PratciseGame game) = Begin("daily-chase");
        // Restart lays out the barriers anew, so twelve different arrangements are looked at.
        for (int attempt = 0; attempt < 12; attempt++, game.Restart())
        {
            // Gates and openings at the same rounded x form one wall. Openings belong to it, as
            // only unmarked gaps are forbidden.
            var fields = world.All<PratciseCheckpoint>().Where(z => z is { Object.Active: true, Name: "gate" or "opening" })
                .ToLookup(z => MathF.Round(z.Position.X));
            Assert.Equal(4, fields.Count);
            foreach (var wall in fields)
            {
                // Follows the wall from one side line to the other and remembers how far it is
                // closed. A field may begin at most 0.6 beyond that: one centred on -20 and 8 wide
                // begins at -24, which is allowed after -24.5, and closes the wall up to -16.
                float reached = -24.5f;
                foreach (PratciseCheckpoint field in wall.OrderBy(z => z.Position.Z))
                {
                    Assert.InRange(field.Position.Z - field.Size.Y / 2, -100, reached + 0.6f);
                    reached = field.Position.Z + field.Size.Y / 2;
                }
                // The last field must end at the other side line, neither short of it nor beyond.
                Assert.InRange(reached, 24.4f, 24.6f);
            }
        }
    }

    /// <summary>
    /// With swiping on, the lesson stops time until the player slides. Swiping is on for every new player, including those with keys.
    /// </summary>
    [Theory]
    [InlineData("good", false)]
    [InlineData("good", true)]
    [InlineData("swiper", true)]
    public void Guarding_the_middle_can_be_won_with_any_controls(string player, bool beginsByFinger)
    {
        World world = Worlds.New(1);
        GameScenes.Register(world);
        // On for the bot with keys as well: that is the case in which the lesson could wait for a
        // swipe that never comes.
        PlayerSettings.SetSwipe(true);
        LevelEntry.Start(world, "daily-protect");
        // Begins the level by touch before there is a bot, so that a player who goes on with keys
        // has first used a finger. Otherwise the bot has to begin it.
        if (beginsByFinger)
        {
            world.Run(2);
            world.Input.SetFinger(0, world.Input.ScreenSize / 2, true);
            world.Run(0.1f);
            world.Input.SetFinger(0, world.Input.ScreenSize / 2, false);
            world.Run(0.1f);
        }
        world.Create("player").Add(LevelBot.OfSkill(player));
        // Looks once a second, for two minutes at most.
        for (int i = 0; i < 120 && PratciseGame.Instance is not { Result: not LevelResult.None }; i++) world.Run(1);
        Assert.Equal(LevelResult.Success, PratciseGame.Instance!.Result);
    }

    /// <summary>Before that the player may stand in the way of the hopping ball or leave the arena: play hasn't begun.</summary>
    [Fact]
    public void Nothing_is_won_or_lost_before_the_ball_has_an_owner()
    {
        (World world, PratciseGame game) = Begin("daily-protect");
        SoccerPlayer me = game.ControlledPlayer!;
        // Puts him on the hopping ball again and again for a second; he must not become its owner
        // by that.
        for (int i = 0; i < 20; i++)
        {
            me.SetPosition(game.Ball.Position, useDefaultY: true);
            world.Run(0.05f);
            Assert.False(game.Ball.HasOwner);
        }
        // Out of the arena, which would decide the attempt if play had begun.
        me.SetPosition(new Vector3(0, 0, 30), useDefaultY: true);
        world.Run(0.2f);
        Assert.Null(((LevelFrame)game.Data!).HasWon);
    }

    /// <summary>Hardly anybody ever sees this, but the level must end all the same.</summary>
    [Theory]
    [InlineData("daily-coins")]
    [InlineData("daily-duel")]
    public void An_opponent_who_leaves_the_arena_has_lost(string level)
    {
        (World world, PratciseGame game) = Begin(level);
        // Compared with the count before, so that exactly one objective is credited for the
        // rival's leaving.
        int reached = game.ActualObjectives;
        game.Data!.TeamB.Players[0]!.SetPosition(new Vector3(0, 0, 60), useDefaultY: true);
        world.Run(0.2f);
        Assert.True(((LevelFrame)game.Data).HasWon);
        Assert.Equal(reached + 1, game.ActualObjectives);
    }

    [Fact]
    public void Stepping_on_every_tile_loses_all_points_and_the_attempt()
    {
        (World world, PratciseGame game) = Begin("daily-tiles");
        for (int i = 0; i < 60 && ((LevelFrame)game.Data!).HasWon == null; i++)
        {
            PratciseCheckpoint? tile = game.Data.Object.AllInChildren<PratciseCheckpoint>()
                .FirstOrDefault(z => z is { IntData: -1, Object.Active: true, Position.X: > -50 and < 40 });
            // Jumps from tile to tile. If none is in reach, the level gets a whole second to bring
            // new ones instead of a tenth.
            if (tile != null) game.ControlledPlayer!.SetPosition(tile.Position, useDefaultY: true);
            world.Run(tile == null ? 1 : 0.1f);
        }
        // Null would fail here too, so running out of rounds isn't mistaken for a defeat.
        Assert.False(((LevelFrame)game.Data!).HasWon);
        Assert.Equal(0, game.ActualScore);
    }

    [Fact]
    public void No_lane_of_the_piano_stays_free_for_long()
    {
        (World world, PratciseGame game) = Begin("daily-tiles");
        // Fetched once, because the same tiles are switched on and off and moved during the level.
        var tiles = game.Data!.Object.AllInChildren<PratciseCheckpoint>().Where(zone => zone.Name == "tile").ToArray();
        var free = new Dictionary<float, int>();
        for (int i = 0; i < 40; i++, world.Run(0.5f))
            foreach (float lane in (ReadOnlySpan<float>)[-18.75f, -11.25f, -3.75f, 3.75f, 11.25f, 18.75f])
            {
                // Lanes are 7.5 apart, so a tile within 1 of the middle belongs to this lane and
                // no other.
                bool hasTile = tiles.Any(tile => tile.Object.Active && MathF.Abs(tile.Position.Z - lane) < 1);
                // Counts looks in a row without a tile, half a second apart. Three are allowed,
                // the fourth fails; a tile starts the count again.
                free[lane] = hasTile ? 0 : free.GetValueOrDefault(lane) + 1;
                Assert.True(free[lane] < 4, $"the lane at {lane}");
            }
    }

    /// <summary>Otherwise the result would show more points than three stars need, and no star.</summary>
    [Fact]
    public void Points_of_a_course_are_worth_nothing_before_its_end()
    {
        (_, PratciseGame game) = Begin("daily-tiles");
        Assert.False(game.HasReachedSomething);
        // Fails every attempt that the level grants, since only the final result shows what the
        // points are worth.
        for (game.Data!.Fail(); game.Result == LevelResult.None; game.Data.Fail()) game.Restart();
        Assert.Equal((LevelResult.Failure, 0), (game.Result, game.ActualScore));
    }

    /// <summary>
    /// Players may run into the goal with the ball instead of shooting. A plastic keeper takes the ball off anyone who runs into him.
    /// </summary>
    [Theory]
    [InlineData("mini goal")]
    [InlineData("dummy")]
    public void A_ball_dribbled_into_the_small_goal_or_its_keeper_counts_as_played(string where)
    {
        (World world, PratciseGame game) = Begin("daily-cross-shot");
        PratciseCheckpoint[] zones = [.. game.Data!.Object.AllInChildren<PratciseCheckpoint>()];
        PratciseCheckpoint mouth = zones.Single(z => z.Name == "mini goal");
        // There may be several dummies; the one nearest to the goal is its keeper.
        PratciseCheckpoint aim = where == mouth.Name ? mouth
            : zones.Where(z => z.Name == where).MinBy(z => Vector3.Distance(z.Position, mouth.Position))!;
        SoccerPlayer me = game.ControlledPlayer!;
        // Takes the ball 12 units in front of the goal, so that nothing is touched before he is
        // known to have it.
        me.SetPosition(mouth.Position - new Vector3(12, 0, 0), useDefaultY: true);
        me.GiveBall(game.Ball);
        world.Run(0.2f);
        Assert.True(me.HasBall);
        me.SetPosition(aim.Position - new Vector3(1, 0, 0), useDefaultY: true);
        world.Run(0.3f);
        // The ball must have been taken off him by the goal or the keeper, while the attempt
        // itself stays undecided.
        Assert.False(game.Ball.HasOwner);
        Assert.Equal(0, mouth.IntData);
        Assert.Null(((LevelFrame)game.Data).HasWon);
    }

    /// <summary>He shoots while running, from far away or from beside the goal, where the near post is in the way.</summary>
    [Theory]
    [InlineData(8, 0.6f)]
    [InlineData(23, -8)]
    public void A_shot_on_a_diagonal_run_hits_the_small_goal(float x, float z)
    {
        (World world, PratciseGame game) = Begin("daily-duel");
        // Takes the rival out of the way, so that only the shot decides.
        game.Data!.TeamB.Players[0]!.SetPosition(new Vector3(-10, 0, 15), useDefaultY: true);
        SoccerPlayer me = game.ControlledPlayer!;
        me.SetPosition(new Vector3(x, 0, z), useDefaultY: true);
        me.GiveBall(game.Ball);
        // Both keys stay down until the end, so he is still running diagonally when he shoots.
        foreach (Key key in (ReadOnlySpan<Key>)[Key.Up, Key.Left]) world.Input.SetKey(key, true);
        world.Run(0.1f);
        Hold(world, Key.PadB, 0.1f);
        world.RunUntil(() => ((LevelFrame)game.Data).HasWon != null, 4);
        Assert.True(((LevelFrame)game.Data).HasWon);
    }

    /// <summary>The dummy is gone, so the ball flies on and counts for whatever it hits behind.</summary>
    [Fact]
    public void A_ball_flies_through_the_place_of_a_dummy_already_hit()
    {
        (World world, PratciseGame game) = Begin("daily-dummies");
        // In the order of their numbers: the first is the target of both shots, the fourth is
        // moved behind it later.
        PratciseCheckpoint[] dummies = [.. game.Data!.Object.AllInChildren<PratciseCheckpoint>().Where(z => z.IntData > 0).OrderBy(z => z.IntData)];
        // Both places are kept from before the first shot, as the ball moves and the second shot
        // must take the same line.
        Vector3 spot = game.Ball.Position, first = dummies[0].Position;
        ShootAtFirst();
        Assert.Equal(250, game.ActualScore);
        world.Run(1);
        world.Strike(Key.PadA, after: 0.5f);
        // The attempt is open again, otherwise the wait in the second shot would end at once.
        Assert.Null(((LevelFrame)game.Data).HasWon);
        // Puts the fourth dummy 7 units behind the first on the line of the shot. With the ball at
        // (0, 0) and the first at (10, 0) it stands at (17, 0).
        dummies[3].Position = first + (first - spot).Flat().Normalized() * 7;
        ShootAtFirst();
        // The first shot's 250 and 1000 more, which only a ball that went on to the moved dummy
        // can bring.
        Assert.Equal(1250, game.ActualScore);

        void ShootAtFirst()
        {
            Vector3 way = first - spot;
            // The arrow's angle runs against that of Atan2: a way of 10 along x and 10 along z
            // needs -45 degrees.
            game.SetShootingArrow(-MathF.Atan2(way.Z, way.X) * Mathx.Rad2Deg, 8);
            Hold(world, Key.PadB, 0.5f);
            world.RunUntil(() => ((LevelFrame)game.Data).HasWon != null, 4);
        }
    }

    /// <summary>
    /// A tap only brings the next ball, which the player still has to aim. If he holds the button until the ball lies there, the same press shoots.
    /// </summary>
    [Theory]
    [InlineData(0.13f, false)]
    [InlineData(0.5f, true)]
    public void The_press_that_calls_a_ball_shoots_it_only_if_it_is_held(float held, bool shoots)
    {
        (World world, PratciseGame game) = Begin("daily-discs");
        Vector3 spot = game.Ball.Position;
        Hold(world, Key.PadB, 0.13f);
        Assert.True(world.RunUntil(() => !Lies(), 2));
        // Waits until just before the next ball lies there. The press has to begin in this short
        // gap, which the two checks around it confirm.
        world.Run(1.05f);
        Assert.False(Lies());
        world.Input.SetKey(Key.PadB, true);
        Assert.True(world.RunUntil(Lies, 0.1f));
        Assert.False(game.GameControls.IsDown(ControlAction.Shoot)); // or its button would light up
        world.Run(held);
        Assert.Equal(shoots, game.GameControls.IsDown(ControlAction.Shoot));
        world.Input.SetKey(Key.PadB, false);
        // After a tap the ball must still lie there when 1.5 seconds are over; after a held press
        // it must have gone.
        Assert.Equal(shoots, world.RunUntil(() => !Lies(), 1.5f));
        if (shoots) return;
        // A new press shoots, so the tap before hasn't blocked the button.
        Hold(world, Key.PadB, 0.13f);
        Assert.True(world.RunUntil(() => !Lies(), 1.5f));

        bool Lies() => Vector3.Distance(game.Ball.Position, spot) < 0.5f;
    }

    private static void Hold(World world, Key key, float seconds)
    {
        world.Input.SetKey(key, true);
        world.Run(seconds);
        world.Input.SetKey(key, false);
        // A little longer than a frame of 1/60 s, which makes two steps, so the release is noticed
        // before the caller goes on.
        world.Run(0.02f);
    }

    /// <summary>A tilted picture is ugly, and takes a third longer to draw without a graphics card.</summary>
    [Fact]
    public void The_camera_that_follows_a_kick_keeps_the_horizon_level()
    {
        (World world, PratciseGame game) = Begin("daily-discs");
        world.Create("player").Add(LevelBot.OfSkill("good"));
        // The camera's right-hand direction has no height while the horizon is level, so any rise
        // or fall beyond rounding counts as a tilt.
        Assert.False(world.RunUntil(() => MathF.Abs(world.Stage.Camera!.Object.Right.Y) > 1e-5f, 14));
        // Proves that there were kicks to follow. A bot that did nothing would leave the camera
        // level as well.
        Assert.True(game.ActualObjectives > 1);
    }

    /// <summary>
    /// The fixed seed gives each test the same layout every time. Play has been on for 0.2 seconds
    /// when this returns.
    /// </summary>
    private static (World World, PratciseGame Game) Begin(string level)
    {
        World world = Worlds.New(3);
        PratciseGame game = world.OpenLevel(level);
        world.Strike(Key.Space, after: 0.2f);
        return (world, game);
    }
}
