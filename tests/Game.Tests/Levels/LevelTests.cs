using System.Numerics;
using Corvane.Dravolin.DevTools.Bots.Levels;
using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Content;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>Tests every level there is: a new level only needs its file to be included.</summary>
public class LevelTests
{
    public static TheoryData<string> Levels => [.. LevelEntry.Names(ContentFolder.Beside)];

    /// <summary>Nobody plays for a minute, then somebody restarts again and again.</summary>
    [Theory, MemberData(nameof(Levels))]
    public void Never_gets_stuck_and_leaves_nothing_behind(string level)
    {
        World world = Begin(level);
        PratciseGame game = PratciseGame.Instance!;
        for (int i = 0; i < 3 && game.WaitForTap; i++) world.Strike(Key.Space);
        Assert.True(game.IsPlaying, "taps do not begin it");
        Assert.DoesNotContain(world.Stage.Renderers.OfType<SpriteRenderer>(),
            mark => mark.Visible && mark.Material == GroundPictures.Disc && mark.Colour.A > 0.6f);
        world.Run(60);
        Assert.True(world.Time.Scale > 0 || game.Screens.TutorialHand.IsActive || !game.Bubble.IsHidden, "time stands still and nothing says what to do");

        game.RestartClicked();
        int things = Count(game.Data!.Object);
        for (int i = 0; i < 20; i++)
        {
            game.Restart();
            world.Run(0.1f);
        }
        game.RestartClicked();
        world.Run(0.1f);
        Assert.InRange(Count(game.Data!.Object), 0, things + 2); // sparks are created when first needed
        Assert.True(game.WaitForTap && world.Time.Scale > 0);
    }

    public static TheoryData<string> Drills => [.. LevelEntry.Names(ContentFolder.Beside).Where(n => n.StartsWith("drill-"))];

    /// <summary>In four of six series, with keys as well as with swipes.</summary>
    [Theory, MemberData(nameof(Drills))]
    public void A_good_player_wins_every_drill(string level)
    {
        foreach (string hands in (string[])["good", "swiper"])
            Assert.True(Enumerable.Range(1, 6).Count(seed => Wins(level, hands, (ulong)seed)) >= 4, $"{hands} has lost at least three times");
    }

    /// <summary>A shot pressed inside the field counts, even if the player runs out of it while the power gauge fills.</summary>
    [Fact]
    public void A_clumsy_player_mostly_wins_the_shot_after_a_sprint() =>
        Assert.True(Enumerable.Range(1, 6).Count(seed => Wins("career-dash-shot", "clumsy", (ulong)seed)) >= 4);

    private static bool Wins(string level, string hands, ulong seed)
    {
        World world = Begin(level, seed);
        world.Create("bot").Add(LevelBot.OfSkill(hands));
        PratciseGame game = PratciseGame.Instance!;
        for (int t = 0; t < 120 && game.Result == LevelResult.None; t++) world.Run(1);
        return game.Result == LevelResult.Success;
    }

    /// <summary>Nobody fetches a ball from behind the cones, so the attempt ends there and not only at the touch line.</summary>
    [Theory, InlineData("drill-attack"), InlineData("career-spot"), InlineData("career-chain"), InlineData("career-pass-shot")]
    [InlineData("career-gate")]
    public void A_ball_that_rolls_out_between_the_cones_ends_the_attempt(string level)
    {
        World world = Begin(level);
        PratciseGame game = PratciseGame.Instance!;
        world.Strike(Key.Space);
        Assert.True(game.IsPlaying && game.ControlledPlayer is { HasBall: true });
        float beside = MathF.Sign(game.Ball.Position.Z) is var side && side != 0 ? side : 1;
        game.ControlledPlayer!.GiveBall(null);
        game.Ball.Movement.Body.Velocity = new Vector3(0, 0, 45 * beside);
        world.RunUntil(() => game.Data is LevelFrame { HasWon: false }, 3);
        Assert.InRange(MathF.Abs(game.Ball.Position.Z), 0, PitchMeasures.HalfWidth - 20);
    }

    /// <summary>The player has just run to the pass by himself; he must not swing round to where the key points.</summary>
    [Fact]
    public void A_touch_of_a_key_turns_the_aim_a_little()
    {
        World world = Begin("career-pass-shot");
        PratciseGame game = PratciseGame.Instance!;
        SoccerPlayer shooter = ReceivePass(world, game);
        float before = shooter.Object.Yaw;
        world.Strike(Key.Left, after: 0.3f);
        Assert.InRange(MathF.Abs(Mathx.DeltaAngle(before, shooter.Object.Yaw)), 0.5f, 15);
    }

    /// <summary>The line leads past the outer dummy, so the ball must pass it too.</summary>
    [Theory, InlineData(0.3f), InlineData(0.45f)]
    public void A_ball_flies_along_the_line_that_shows_its_way(float turns)
    {
        World world = Begin("career-pass-shot");
        PratciseGame game = PratciseGame.Instance!;
        SoccerPlayer shooter = ReceivePass(world, game);
        Hold(shooter.Position.Z > 0 ? Key.Left : Key.Right, turns);
        world.Run(0.3f);
        Vector3 from = game.Ball.Position, way = shooter.Object.Forward.Flat().Normalized();
        Hold(Key.L, 0.25f);
        Assert.True(world.RunUntil(() => game.Ball.Position.X > 87, 2));
        Assert.InRange(Vector3.Cross(way, (game.Ball.Position - from).Flat()).Length(), 0, 0.2f);

        void Hold(Key key, float seconds)
        {
            world.Input.SetKey(key, true);
            world.Run(seconds);
            world.Input.SetKey(key, false);
        }
    }

    /// <summary>The gap was to the right of the dummy that he hit, so he must not be told that he aimed too far right.</summary>
    [Fact]
    public void A_shot_into_a_dummy_says_that_it_was_in_the_way()
    {
        World world = Begin("career-pass-shot");
        PratciseGame game = PratciseGame.Instance!;
        SoccerPlayer shooter = ReceivePass(world, game);
        shooter.ShootAtGoal(new Vector3(89, 1, MathF.CopySign(3.6f, shooter.Position.Z)), speed: 45, power: 0.5f);
        Assert.True(world.RunUntil(() => game.WhyFailed.Length > 0, 4), $"{game.Ball.Position}");
        Assert.Equal(Why.InTheWay, game.WhyFailed);
    }

    /// <summary>Only the disc counts, but a ball in the net must not be reported as out of play.</summary>
    [Fact]
    public void A_goal_beside_the_disc_has_missed_it()
    {
        World world = Begin("daily-drifting-disc");
        PratciseGame game = PratciseGame.Instance!;
        world.Strike(Key.Space);
        float disc = world.All<PratciseCheckpoint>().Single(z => z.Name == "target").Position.Z;
        game.SetShootingArrow(disc > 0 ? 6 : -8, 6);
        game.ControlledPlayer!.ShootBall(Vector3.Zero);
        Assert.True(world.RunUntil(() => game.WhyFailed.Length > 0, 4), $"{game.Ball.Position}");
        Assert.Equal(Why.Target, game.WhyFailed);
    }

    private static SoccerPlayer ReceivePass(World world, PratciseGame game)
    {
        world.Strike(Key.Space);
        SoccerPlayer passer = game.ControlledPlayer!;
        world.Strike(Key.K);
        Assert.True(world.RunUntil(() => game.ControlledPlayer is { HasBall: true } him && him != passer, 4));
        world.Run(0.5f);
        return game.ControlledPlayer!;
    }

    /// <summary>The camera changes when the ball arrives, so a direction held until then was meant for the old view.</summary>
    [Fact]
    public void A_direction_held_since_before_the_picture_changed_does_not_spoil_the_aim()
    {
        World world = Begin("career-pass-shot");
        PratciseGame game = PratciseGame.Instance!;
        world.Strike(Key.Space);
        SoccerPlayer passer = game.ControlledPlayer!;
        world.Strike(Key.K);
        foreach (Key key in (ReadOnlySpan<Key>)[Key.Up, Key.Right]) world.Input.SetKey(key, true);
        Assert.True(world.RunUntil(() => game.ControlledPlayer is { HasBall: true } him && him != passer, 4));
        world.Run(0.1f);
        float before = game.ControlledPlayer!.Object.Yaw;
        world.Run(0.35f);
        Assert.InRange(Turned(), 0, 5);
        world.Input.SetKey(Key.Up, false);
        world.Run(0.5f);
        Assert.InRange(Turned(), 10, 180);

        float Turned() => MathF.Abs(Mathx.DeltaAngle(before, game.ControlledPlayer!.Object.Yaw));
    }

    /// <summary>In the first attempt a hand demonstrates the shot, but nobody has to wait for it.</summary>
    [Fact]
    public void A_shot_drawn_as_soon_as_the_pass_has_arrived_counts()
    {
        World world = Worlds.New(3);
        GameScenes.Register(world);
        PlayerSettings.SetSwipe(true);
        GameInfo.Instance.SetPratciseGame(16);
        world.Scenes.Load(Core.ScenePratcise);
        world.RunUntil(() => PratciseGame.Instance is { IsReady: true }, 5);
        PratciseGame game = PratciseGame.Instance!;
        world.Strike(Key.Space, after: 0.5f);
        SoccerPlayer passer = game.ControlledPlayer!;
        Vector3 mate = world.Stage.Camera!.WorldToScreen(game.Data!.TeamA.Players.First(man => man != null && man != passer)!.Position);
        foreach (bool down in (ReadOnlySpan<bool>)[true, false])
        {
            world.Input.SetMouse(new(mate.X, mate.Y), down);
            world.Run(0.08f);
        }
        Assert.True(world.RunUntil(() => game.ControlledPlayer is { HasBall: true } him && him != passer, 4), "no pass");
        world.Run(0.2f);
        Vector2 from = world.Input.ScreenSize * new Vector2(0.5f, 0.65f);
        for (int i = 0; i <= 10; i++)
        {
            world.Input.SetMouse(from - new Vector2(0, 20 * i), true);
            world.Run(1 / 60f);
        }
        world.Input.SetMouse(from - new Vector2(0, 200), false);
        Assert.True(world.RunUntil(() => !game.Ball.HasOwner, 0.5f), "he does not shoot");
    }

    [Fact]
    public void A_press_brings_the_next_ball_while_the_clock_runs()
    {
        World world = Begin("daily-discs");
        PratciseGame game = PratciseGame.Instance!;
        world.Strike(Key.Space);
        Assert.True(world.RunUntil(() => game.CanShoot && game.IsPlaying, 1));
        world.Strike(Key.L, 0.3f);
        Assert.True(world.RunUntil(() => game.Ball.IsMoving, 3), "he does not kick");
        world.Run(1.1f);
        Assert.False(game.CanShoot);
        world.Strike(Key.L, 0.1f);
        Assert.True(game.CanShoot && !game.Ball.IsMoving, "he waits for the old one");
    }

    /// <summary>The ball may fly into the goal in the very frame in which the next attempt begins.</summary>
    [Fact]
    public void The_last_shot_does_not_end_the_next_attempt()
    {
        World world = Begin("daily-drifting-disc");
        PratciseGame game = PratciseGame.Instance!;
        world.Strike(Key.Space);
        for (float begins = 98; begins <= 102; begins++) // one of these places is where the ball counts as in the goal
        {
            game.Ball.Object.Position = new Vector3(92, 1, 0);
            game.Ball.Movement.ShootThrough(new Vector3(104, 1, 0), 60, 0.5f);
            world.Sequences.Run(null, BeginAgain(begins));
            world.Run(0.4f);
            Assert.Null(((LevelFrame)game.Data!).HasWon);
        }

        IEnumerator<Wait> BeginAgain(float x)
        {
            while (game.Ball.Position.X < x) yield return Wait.Frame;
            game.Restart();
        }
    }

    /// <summary>How high he kicks decides how far, so the hints must say that he can aim up.</summary>
    [Theory, InlineData("career-keeper-kick", "hint_lift"), InlineData("drill-corner", "control_cross")]
    public void Hints_fit_the_kick(string level, string says)
    {
        World world = Begin(level);
        world.Strike(Key.Space, after: 3);
        Assert.Contains(Loc.Get(says), world.Words());
    }

    /// <summary>The clock may reach zero while the ball flies.</summary>
    [Fact]
    public void A_ball_struck_in_time_may_still_hit_the_last_disc()
    {
        World world = Begin("daily-discs");
        PratciseGame game = PratciseGame.Instance!;
        world.Strike(Key.Space, after: 33.5f);
        world.Strike(Key.L);
        Assert.True(world.RunUntil(() => game.Ball.IsMoving, 3), "he does not kick");
        world.Run(game.ActualTime + 0.1f);
        PratciseCheckpoint[] discs = [.. game.Data!.Object.AllInChildren<PratciseCheckpoint>().Where(z => z is { Name: "targets", Object.Active: true })];
        foreach (PratciseCheckpoint disc in discs)
        {
            game.Ball.Object.Position = disc.Position + new Vector3(-2.5f, disc.Height / 2, 0);
            game.Ball.Movement.Body.Velocity = new Vector3(30, 0, 0);
            world.Run(0.12f);
        }
        Assert.Equal((LevelResult.Success, 1), (game.Result, game.Stars));
    }

    private static World Begin(string level, ulong seed = 3)
    {
        World world = Worlds.New(seed);
        GameScenes.Register(world);
        LevelEntry.Start(world, level);
        world.RunUntil(() => PratciseGame.Instance is { IsReady: true }, 5);
        return world;
    }

    private static int Count(SceneObject thing) => 1 + thing.Children.Sum(Count);
}
