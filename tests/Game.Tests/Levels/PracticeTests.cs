using System.Numerics;
using Corvane.Dravolin.Control;
using Corvane.Dravolin.Control.Orders;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.DevTools.Bots.Levels;
using Corvane.Dravolin.Match.Markers;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Pitch;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using Corvane.Dravolin.Practice.Windows;
using Corvane.Dravolin.Screens.Practice;
using Corvane.Dravolin.Translations;
using Corvane.Engine.Graphics;
using Corvane.Engine.Input;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;
using Corvane.Engine.Storage;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

/// <summary>The drills, from their menu to the result.</summary>
public sealed class PracticeTests
{
    private readonly World world = Worlds.New(3);

    private void Run(float seconds) => world.Run(seconds);

    private bool CanPlay(string drill)
    {
        Assert.True(world.Ui.Press(drill));
        Run(0.5f);
        return world.Ui.Find<Button>("play")!.Enabled;
    }

    /// <summary>The menu opened the drill's panel by itself. Only players who opened it themselves close it by a press.</summary>
    [Fact]
    public void The_first_press_on_a_drill_shown_by_itself_keeps_it_open()
    {
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, "basics-done");
        Assert.Null(GameScenes.OpenScreen(world, "pratcise"));
        Run(2);
        string told = $"drill{DrillBook.Next!.Id}";
        Assert.True(CanPlay(told));
        Assert.True(world.Ui.Press(told));
        Run(0.5f);
        Assert.False(world.Ui.Find("play") is { IsShown: true });
    }

    [Fact]
    public void A_drill_that_is_won_opens_the_next_and_leads_back()
    {
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, "basics-done");
        Assert.Null(GameScenes.OpenScreen(world, "pratcise"));
        Run(2);
        Assert.True(CanPlay("drill5")); // won on the career's map
        Assert.False(CanPlay("drill7"));
        Assert.True(CanPlay("drill6"));
        Assert.True(world.Ui.Press("play"));
        Run(3);
        world.Create("bot").Add(LevelBot.OfSkill("good"));
        PratciseGame game = PratciseGame.Instance!;
        Assert.Equal(game.Def!.NumObjectives, game.NumObjectives); // as in the basics, where it counts as well
        for (int t = 0; t < 120 && game.Result == LevelResult.None; t++) Run(1);
        Assert.Equal(LevelResult.Success, game.Result);

        game.QuitClicked(true);
        Run(3);
        Assert.IsType<PracticeSelect>(MainMenu.Instance!.Current);
        Assert.Equal((72, true), (MainMenu.Instance.Here.Id, world.Ui.Find<Button>("play")!.Enabled)); // the next drill is ready
        Assert.False(CanPlay("drill7"));
    }

    /// <summary>A drill won in one place counts in both, even if the road on the map only reaches it later.</summary>
    [Fact]
    public void What_is_won_in_practice_is_won_on_the_map()
    {
        const int chooseClub = 12, dribbling = 2, afterDribbling = 14;
        CareerProgress career = ProgressManager.Instance.Get<CareerProgress>();
        foreach (PratciseDefinition drill in DrillBook.Drills.TakeWhile(d => d.Id != dribbling).ToArray()) LevelResults.RecordDrill(drill.Id);
        Assert.Equal((4, 4), (career.RoadToLastTrophy.Won, Leveling.Instance.CurrentXp));
        PratciseDefinition ahead = DrillBook.Next!;
        int learned = career.Lessons.Won;
        world.Vault.Flush();
        LevelResults.RecordDrill(ahead.Id);
        Assert.Equal(learned + 1, career.Lessons.Won);
        Assert.Equal((dribbling, false), (ahead.Id, career.HasWon(ahead)));
        int won = Array.IndexOf([.. DrillBook.Drills], ahead) + 1;
        Assert.True(world.RunUntil(() => new PreferenceStore(world.Platform.DataFolder).GetInt(Core.MaxFinishedPracticeIDKey) == won, 30));

        Assert.True(career.CompleteNode(chooseClub, out int[] opened));
        Assert.Contains(afterDribbling, LevelResults.PassLearned(opened));
        Assert.True(career.HasWon(ahead));
        Assert.Equal(afterDribbling, career.Next?.Id);
    }

    /// <summary>The reward says "Win all the drills up to here", so it must stand at the end of its row.</summary>
    [Fact]
    public void The_coins_of_a_row_wait_for_its_last_drill()
    {
        int before = 0;
        int[] ends = [.. DrillBook.Categories.Select(row => before += row.Count())];
        Assert.Equal(ends, DrillBook.Rewards.Select(reward => reward.Position));
        Assert.Equal(DrillBook.Drills, DrillBook.Categories.SelectMany(row => row));
    }

    [Fact]
    public void A_goal_from_outside_the_field_says_why_it_does_not_count()
    {
        PratciseGame game = world.OpenLevel("drill-attack", 3);
        Tap();
        game.Data!.CheckFlags(goal: true, behindGoal: false, aut: false);
        Run(0.2f);
        Assert.False(game.Screens.FailBlock.IsHidden);
        Assert.True(game is { WaitForTap: false, ActualObjectives: 0, GameControls.InputEnabled: true });
        game.ControlledPlayer!.GiveBall(null); // it lies in the net
        Run(2);
        Assert.True(game is { ActualAttempts: 1, ControlledPlayer.HasBall: true, Screens.FailBlock.IsHidden: true });
    }

    /// <summary>The defenders stand between the two. The pass goes past them, and the receiver doesn't run into them for it.</summary>
    [Theory, InlineData(1), InlineData(4), InlineData(5)]
    public void Two_against_two_a_pass_finds_the_free_man(ulong seed)
    {
        const float free = 6; // units to the nearest defender
        World world = Worlds.New(seed);
        PratciseGame game = world.OpenLevel("drill-attack", 3);
        world.Strike(Key.Space);
        world.Run(1.2f);
        SoccerPlayer passer = game.ControlledPlayer!, receiver = passer.ParentTeam!.Players.First(p => p != passer)!;
        world.Input.SetKey(Key.W, true);
        world.Run(0.6f);
        world.Strike(Key.K);
        Assert.True(world.RunUntil(() => game.ControlledPlayer == receiver, 1), "nobody gets the pass");
        Assert.True(world.RunUntil(() => receiver.HasBall, 3), $"the ball is at {game.Ball.Position}");
        SoccerPlayer defender = game.Data!.TeamB.GetClosestPlayer(receiver.Position)!;
        Assert.InRange(Vector3.Distance(defender.Position, receiver.Position), free, 100);
    }

    /// <summary>From beside the goal, left (with or without up) points past the post, but the player means the left side of the goal.</summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void Left_is_the_left_side_of_the_goal_also_from_beside_it(bool andUp)
    {
        PratciseGame game = world.OpenLevel("drill-shooting", 3);
        Tap();
        Vector3 left = -world.Stage.Camera!.Object.Right;
        SoccerPlayer man = game.ControlledPlayer!;
        man.SetPosition(new Vector3(MathF.CopySign(PitchMeasures.HalfLength - 26, man.Position.X), 0, MathF.Round(left.Z) * 8), true);
        man.GiveBall(game.Ball);
        Run(0.3f);
        world.Input.SetKey(Key.W, andUp);
        world.Input.SetKey(Key.A, true);
        Run(0.1f);
        world.Strike(Key.L, 0.2f);
        for (int t = 0; t < 120 && MathF.Abs(game.Ball.Position.X) < PitchMeasures.HalfLength; t++) Run(1 / 60f);
        Assert.InRange(game.Ball.Position.Z * left.Z, 2, PitchMeasures.GoalHalfWidth);
    }

    /// <summary>
    /// The stick points slightly past the middle of the goal, but the player runs towards the half that the drill asks for, so he means that half.
    /// </summary>
    [Fact]
    public void A_shot_about_at_the_middle_goes_into_the_half_that_is_asked_for()
    {
        PratciseGame game = world.OpenLevel("drill-shooting", 3);
        Tap();
        float side = MathF.Sign(game.SideMeant), right = MathF.Sign(world.Stage.Camera!.Object.Right.Z);
        SoccerPlayer man = game.ControlledPlayer!;
        man.SetPosition(new Vector3(MathF.CopySign(PitchMeasures.HalfLength - 27, man.Position.X), 0, side * 4), true);
        man.GiveBall(game.Ball);
        world.Input.SetStick(Vector2.Normalize(new Vector2(-0.2f * side * right, 1)));
        Run(0.1f);
        world.Strike(Key.PadB, 0.2f);
        for (int t = 0; t < 120 && MathF.Abs(game.Ball.Position.X) < PitchMeasures.HalfLength; t++) Run(1 / 60f);
        Assert.InRange(game.Ball.Position.Z * side, 2, PitchMeasures.GoalHalfWidth);
    }

    /// <summary>After a mistake or a lost series the player is back on the pitch before he gets impatient.</summary>
    [Theory]
    [InlineData("movement"), InlineData("dribbling"), InlineData("shooting"), InlineData("tackle"), InlineData("pass"), InlineData("attack")]
    [InlineData("defence"), InlineData("corner"), InlineData("free-kick"), InlineData("penalty"), InlineData("penalty-save")]
    public void Starting_again_takes_under_half_a_second(string drill)
    {
        PratciseGame game = world.OpenLevel($"drill-{drill}", 3);
        Tap();
        while (game.Result == LevelResult.None)
        {
            game.Data!.Fail();
            Run(1);
            if (game.Result != LevelResult.None) break;
            Tap();
            if (game.WaitForTap) Tap(); // instructions come back after two failures
            Run(0.46f);
            Assert.True(game is { WaitForTap: false, GameControls.InputEnabled: true });
            world.Strike(Key.Right); // everybody stands still until the player moves
        }
        Run(2);
        Assert.True(world.Ui.Press("continue"));
        Run(0.5f);
        Assert.True(game is { WaitForTap: true, Screens.ResultUi.IsHidden: true, ActualAttempts: 1 });
    }

    /// <summary>The prompt appears while the end of the attempt is still shown. A player who answers it at once need not press again.</summary>
    [Fact]
    public void An_early_answer_is_kept()
    {
        PratciseGame game = world.OpenLevel("drill-pass", 3);
        Tap();
        game.Data!.Fail();
        Run(0.3f);
        Tap();
        Assert.True(game is { ActualAttempts: 1, WaitForTap: true });
        Run(0.3f);
        Assert.True(game is { ActualAttempts: 2, WaitForTap: false });
    }

    /// <summary>The button says "continue", so it does that, also while the result is still being counted.</summary>
    [Fact]
    public void An_impatient_player_presses_once_at_a_result()
    {
        PratciseGame game = world.OpenLevel("drill-pass", 3);
        Tap();
        while (game.Screens.ResultUi.IsHidden)
        {
            if (game.WaitForTap) Tap();
            else if (game.Result == LevelResult.None) game.Data!.Fail();
            Run(0.1f);
        }
        Run(0.35f);
        Assert.True(world.Ui.Press("continue"));
        Run(0.25f);
        Assert.True(game is { Screens.ResultUi.IsHidden: true, ActualAttempts: 1 });
    }

    /// <summary>But nobody loses a lesson while away from the keyboard.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void The_next_attempt_begins_by_itself_only_while_somebody_plays(bool isThere)
    {
        PratciseGame game = world.OpenLevel("drill-shooting", 3);
        Tap();
        if (isThere) world.Strike(Key.L, after: 0.1f);
        game.Data!.Fail();
        Run(5);
        Assert.Equal(isThere ? (2, false) : (1, true), (game.ActualAttempts, game.WaitForTap));
    }

    /// <summary>The finger was on its way to the button that has just gone, so this is no pass.</summary>
    [Theory, InlineData(0.1f, true), InlineData(0.9f, false)]
    public void A_press_right_after_an_attempt_has_begun_by_itself_does_nothing(float late, bool keepsBall)
    {
        PratciseGame game = world.OpenLevel("drill-pass", 3);
        Tap();
        world.Strike(Key.PadA, after: 0.1f);
        game.Data!.Fail();
        Assert.True(world.RunUntil(() => game is { ActualAttempts: 2, WaitForTap: false }, 8));
        Run(late);
        world.Strike(Key.PadA, after: 0.6f);
        Assert.Equal(keepsBall, game.Ball.HasOwner && game.Ball.Owner == game.ControlledPlayer);
    }

    /// <summary>He may need more than a second to reach the button with the mouse, and clicks where it was.</summary>
    [Fact]
    public void A_click_where_the_prompt_has_just_been_kicks_nothing()
    {
        PratciseGame game = world.OpenLevel("drill-pass", 3);
        Tap();
        world.Strike(Key.MouseRight, after: 0.1f);
        game.Data!.Fail();
        Assert.True(world.RunUntil(() => game is { ActualAttempts: 2, WaitForTap: false }, 8));
        Run(0.9f);
        Vector2 lowerRight = world.Input.ScreenSize * new Vector2(0.9f, 0.07f);
        world.Input.SetMouse(lowerRight, true);
        Run(0.05f);
        world.Input.SetMouse(lowerRight, false);
        Run(0.6f);
        Assert.Equal(game.ControlledPlayer, game.Ball.Owner);
    }

    /// <summary>Unlike a press, a stroke is aimed at the goal and not at a button.</summary>
    [Fact]
    public void A_stroke_right_after_an_attempt_has_begun_by_itself_is_the_kick()
    {
        PratciseGame game = world.OpenLevel("drill-free-kick", 3);
        Tap();
        world.Strike(Key.MouseRight, after: 0.1f);
        game.Data!.Fail();
        Assert.True(world.RunUntil(() => game is { ActualAttempts: 2, WaitForTap: false }, 8));
        Run(0.1f);
        Vector2 from = Seen(game.Ball.Position), to = Seen(new Vector3(PitchMeasures.HalfLength, 5, 0));
        for (float way = 0; way <= 1; way += 0.1f)
        {
            world.Input.SetMouse(Vector2.Lerp(from, to, way), true);
            Run(0.02f);
        }
        world.Input.SetMouse(to, false);
        Assert.True(world.RunUntil(() => game.Mode == PratciseGameMode.Normal, 2));

        Vector2 Seen(Vector3 place) => world.Stage.Camera!.WorldToScreen(place) is var at ? new(at.X, at.Y) : default;
    }

    /// <summary>In the ring of passes one team-mate too far costs the series, and he may just be turning when the key goes down.</summary>
    [Theory, InlineData(0.3f), InlineData(0.45f), InlineData(0.9f)]
    public void A_pass_goes_to_whom_the_line_led_when_the_key_went_down(float pushed)
    {
        PratciseGame game = world.OpenLevel("daily-passing-ring", 3);
        Tap();
        Run(0.5f);
        for (int degrees = 0, passes = 0; passes < 40; degrees += 20)
        {
            if (game.WaitForTap)
            {
                Run(1);
                Tap();
            }
            SoccerPlayer[] ring = game.Data!.TeamA.Players!;
            SoccerPlayer passer = ring[degrees / 20 % ring.Length];
            passer.GiveBall(game.Ball);
            game.SwitchControlledPlayer(passer, ignoreTimer: true, force: true);
            world.Input.SetStick(default);
            Run(0.6f);
            world.Input.SetStick(new Vector2(MathF.Cos(degrees * Mathx.Deg2Rad), MathF.Sin(degrees * Mathx.Deg2Rad)));
            Run(pushed);
            Vector3 line = (game.Data.Object.GetInChildren<TackleLine>()!.GetEndPosion() - game.Ball.Position).Flat();
            SoccerPlayer shown = ring.Where(man => man != passer).MinBy(man => Mathx.Angle((man.Position - game.Ball.Position).Flat(), line))!;
            if (Mathx.Angle((shown.Position - game.Ball.Position).Flat(), line) > 10) continue; // he points out of the ring
            world.Input.SetKey(Key.PadA, true);
            Run(0.25f);
            world.Input.SetKey(Key.PadA, false);
            Assert.True(world.RunUntil(() => !passer.HasBall, 1));
            Run(0.1f);
            Assert.Same(shown, game.ControlledPlayer);
            world.RunUntil(() => game.Ball.HasOwner || game.WaitForTap, 3);
            passes++;
        }
    }

    /// <summary>The user only wanted to see which player has the ball.</summary>
    [Fact]
    public void A_click_on_the_users_own_player_kicks_nothing()
    {
        PratciseGame game = world.OpenLevel("daily-passing-ring", 3);
        Tap();
        Run(0.5f);
        SoccerPlayer me = game.ControlledPlayer!;
        Vector3 chest = world.Stage.Camera!.WorldToScreen(me.Position + new Vector3(0, 3, 0));
        Click(new(chest.X, chest.Y));
        Run(0.6f);
        Assert.True(me.HasBall);
    }

    /// <summary>The next attempt starts frozen. A push during that moment is the first move, without letting go and pushing again.</summary>
    [Fact]
    public void A_push_while_all_stands_still_begins_the_attempt()
    {
        PratciseGame game = world.OpenLevel("drill-tackle", 3);
        Tap();
        game.Data!.Fail();
        Run(1);
        world.Strike(Key.PadA, after: 0.1f);
        world.Input.SetStick(Vector2.UnitY);
        Run(0.6f);
        Assert.True(game is { ActualAttempts: 2, WaitForTap: false } && world.Time.Scale > 0, "he waits");
    }

    [Theory]
    [InlineData("daily-coins", "control_run"), InlineData("drill-tackle", "control_run")]
    [InlineData("drill-free-kick", "hint_lift"), InlineData("drill-corner", "hint_aim")]
    public void Key_hints_say_what_the_keys_do(string level, string does)
    {
        Assert.False(world.OpenLevel(level, 3).Bubble.IsHidden);
        Run(0.2f);
        Assert.Contains(Loc.Get(does), world.Words());
    }

    /// <summary>After a pause players want another look, at how the attempt ended or at what is about to begin.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Nothing_begins_the_moment_a_pause_ends(bool hasGoneOn)
    {
        PratciseGame game = world.OpenLevel("drill-tackle", 3);
        Tap();
        world.Strike(Key.L, after: 0.1f);
        game.Data!.Fail();
        Run(0.8f);
        if (hasGoneOn) Tap();
        Run(0.2f);
        game.PauseClicked();
        Run(6);
        game.ResumeClicked();
        Run(0.5f);
        Assert.Equal((hasGoneOn ? 2 : 1, hasGoneOn), (game.ActualAttempts, game.StandsBy));
    }

    /// <summary>In the pause the stick moved through the menu.</summary>
    [Fact]
    public void A_stick_pushed_in_a_pause_turns_nobody_after_it()
    {
        PratciseGame game = world.OpenLevel("drill-attack", 3);
        Tap();
        Run(1);
        SoccerPlayer me = game.ControlledPlayer!;
        float looks = me.Object.Yaw;
        game.PauseClicked();
        world.Input.SetStick(StickView.Towards(world, -me.Object.Forward));
        Run(0.5f);
        world.Input.SetStick(default);
        Run(0.1f);
        game.ResumeClicked();
        Run(0.5f);
        Assert.InRange(Mathx.DeltaAngle(looks, me.Object.Yaw), -10, 10);
    }

    /// <summary>
    /// It speaks of the controls that opened it. The second click must not count as a press on the pitch, which would open it again.
    /// </summary>
    [Fact]
    public void The_hint_opens_and_closes_by_its_button()
    {
        PratciseGame game = world.OpenLevel("drill-free-kick", 3);
        Tap();
        Run(1);
        string forKeys = game.HintBubble.GetCurrentText;
        foreach (bool opens in (ReadOnlySpan<bool>)[true, false])
        {
            foreach (bool down in (ReadOnlySpan<bool>)[false, true, false])
            {
                world.Input.SetMouse(world.Ui.ToPixel(world.Ui.Find("hint")!.Seen.Center), down);
                Run(0.1f);
            }
            Assert.Equal(opens, !game.HintBubble.IsHidden);
        }
        Assert.NotEqual(forKeys, game.HintBubble.GetCurrentText);
    }

    /// <summary>However the tackle ended, this picture stays until the player goes on.</summary>
    [Fact]
    public void After_a_tackle_no_player_stands_inside_the_other()
    {
        PratciseGame game = world.OpenLevel("drill-tackle", 3);
        Tap();
        SoccerPlayer me = game.ControlledPlayer!, rival = game.Data!.TeamB.Players[0]!;
        me.SetPosition(rival.Position + new Vector3(0.3f, 0, 0.2f), true);
        me.GiveBall(game.Ball);
        Run(1.5f);
        Assert.True(((LevelFrame)game.Data).HasWon);
        Assert.True(Vector3.Distance(me.Position, rival.Position) > 1.5f, $"{me.Position} {rival.Position}");
    }

    /// <summary>He has won the ball in the red field, and the user keeps him there. Soon it counts, or the user wouldn't know what else to do.</summary>
    [Fact]
    public void A_ball_won_in_the_red_field_soon_counts()
    {
        PratciseGame game = world.OpenLevel("drill-tackle", 3);
        Tap();
        SoccerPlayer me = game.ControlledPlayer!;
        Vector3 place = ((LevelFrame)game.Data!).Object.GetInChildren<PratciseCheckpoint>()!.Position;
        me.SetPosition(place, true);
        me.GiveBall(game.Ball);
        Assert.True(world.RunUntil(() =>
        {
            me.SetPosition(place, true);
            return ((LevelFrame)game.Data!).HasWon != null;
        }, 2));
        Assert.True(((LevelFrame)game.Data!).HasWon);
    }

    /// <summary>The power gauge empties again once it is full.</summary>
    [Fact]
    public void Aiming_goes_on_while_the_free_kick_button_is_held()
    {
        PratciseGame game = world.OpenLevel("drill-free-kick", 3);
        Tap();
        Run(0.5f);
        float aim = game.ShootingAngle.X;
        world.Input.SetKey(Key.L, true);
        Run(2.5f);
        world.Input.SetKey(Key.A, true);
        Run(0.5f);
        Assert.True(game is { Mode: PratciseGameMode.FreeKick, CanShoot: true } && game.ShootingAngle.X < aim);
        world.Input.SetKey(Key.L, false);
        Assert.True(world.RunUntil(() => !game.CanShoot, 2));
    }

    /// <summary>The player lets go too early, then too late. The help that follows two failures must not get in the way of the third kick.</summary>
    [Fact]
    public void Ignoring_the_ring_of_a_free_kick_fails_and_brings_help()
    {
        PratciseGame game = world.OpenLevel("drill-free-kick", 3);
        Tap();
        foreach (float held in (float[])[0.05f, 1.05f, 0.1f])
        {
            Run(0.5f);
            world.Input.SetKey(Key.L, true);
            Run(held);
            world.Input.SetKey(Key.L, false);
            world.RunUntil(() => game.WaitForTap, 5);
            Assert.False(((LevelFrame)game.Data!).HasWon);
            Run(0.6f);
            Tap();
        }
        Assert.Equal(4, game.ActualAttempts);
    }

    /// <summary>The same keys run in one level and aim in another. The hints must fit the level, even in a pause while the ball flies.</summary>
    [Theory, InlineData("movement", "control_run"), InlineData("free-kick", "hint_lift")]
    public void Card_and_pause_say_what_the_keys_do(string drill, string does)
    {
        world.OpenLevel($"drill-{drill}", 3);
        Assert.Contains(Loc.Get(does), world.Words());
        Tap();
        Run(0.5f);
        world.Strike(Key.L);
        Run(1);
        world.Strike(Key.Escape);
        Run(1);
        Assert.Contains(Loc.Get(does), world.Words());
    }

    /// <summary>Letting go while the ring is green scores; letting go at any other time doesn't.</summary>
    [Theory, InlineData(12, 0.4f), InlineData(16, 0.1f), InlineData(18, 0.4f), InlineData(21, 0.2f), InlineData(24, 0.5f), InlineData(28, 0.1f)]
    public void The_ring_of_a_free_kick_is_green_when_it_goes_in(float elevation, float held)
    {
        PratciseGame game = world.OpenLevel("drill-free-kick", 3);
        Tap();
        Run(0.5f);
        game.SetShootingArrow(0, elevation, noClamp: true);
        world.Input.SetKey(Key.L, true);
        Run(held);
        bool isGreen = world.First<CrossingMark>()!.GoesIn;
        world.Input.SetKey(Key.L, false);
        Assert.True(world.RunUntil(() => game.WaitForTap, 8));
        Assert.Equal(isGreen, ((LevelFrame)game.Data!).HasWon);
    }

    /// <summary>A ball that only brushes the shoulder of the dummy in front knocks that one over, and not the dearer one behind.</summary>
    [Fact]
    public void The_green_ring_lies_on_the_dummy_that_the_ball_hits()
    {
        const float shoulder = 1.12f; // units beside its middle
        int greens = 0;
        PratciseGame game = world.OpenLevel("daily-dummies", 3);
        for (float elevation = 6; elevation < 14; elevation += 0.5f)
        {
            if (game.Result != LevelResult.None) game = world.OpenLevel("daily-dummies", 3);
            Run(1);
            if (game.WaitForTap) Tap();
            Run(0.5f);
            Vector3[] dummies = [.. game.Data!.KickTargets];
            Vector3 way = (dummies[0] - game.Ball.Position).Flat();
            way += Vector3.Cross(way.Normalized(), Vector3.UnitY) * shoulder;
            game.SetShootingArrow(Mathx.DeltaAngle(game.PenaltyArrow.Object.Yaw + 90, Mathx.YawOf(way)), elevation, noClamp: true);
            world.Input.SetKey(Key.L, true);
            Run(0.3f);
            CrossingMark ring = world.First<CrossingMark>()!;
            Vector3? marked = ring.GoesIn ? dummies.MinBy(dummy => Vector3.Distance(dummy, ring.Place)) : null;
            world.Input.SetKey(Key.L, false);
            world.RunUntil(() => game.Data.KickTargets.Count() < dummies.Length || game.WaitForTap, 4);
            if (marked is { } hit)
            {
                Assert.DoesNotContain(hit, game.Data.KickTargets);
                greens++;
            }
            world.RunUntil(() => game.WaitForTap || game.Result != LevelResult.None, 5);
        }
        Assert.NotEqual(0, greens);
    }

    /// <summary>
    /// The player aims at the goal, with the arrow as high or low as he likes. From any spot he scores if he lets go a reaction time after the ring
    /// turns green.
    /// </summary>
    [Theory, InlineData(0), InlineData(1), InlineData(-1)]
    public void Letting_go_when_the_ring_turns_green_scores(float lifts)
    {
        const float reactionTime = 0.3f; // seconds
        PratciseGame game = world.OpenLevel("drill-free-kick", 3);
        Tap();
        world.Input.SetStick(new Vector2(0, lifts));
        while (game.Result == LevelResult.None)
        {
            Run(0.5f);
            game.SetShootingArrow(0, game.PenaltyArrow.Angle.Y);
            world.Input.SetKey(Key.L, true);
            Assert.True(world.RunUntil(() => game.Screens.PowerBooster.ShotPower > 0 && world.First<CrossingMark>()!.GoesIn, 1));
            Run(reactionTime);
            world.Input.SetKey(Key.L, false);
            Assert.True(world.RunUntil(() => game.WaitForTap, 8));
            Assert.True(((LevelFrame)game.Data!).HasWon);
            Run(1);
            if (game.Result == LevelResult.None) Tap();
        }
    }

    /// <summary>If the line ends at a dummy, the ball must end there too, even at the shoulder of the last dummy.</summary>
    [Theory, InlineData(0), InlineData(3.4f), InlineData(5), InlineData(8)]
    public void The_ball_goes_as_far_as_the_line(float aside)
    {
        PratciseGame game = world.OpenLevel("career-pass-shot", 3);
        Tap();
        world.Strike(Key.K);
        Assert.True(world.RunUntil(() => game.Ball.HasOwner && game.GameControls.Allowed.HasFlag(Can.Shoot), 4));
        Run(0.3f);
        game.ControlledPlayer!.Controller.LookAt(new Vector3(PitchMeasures.HalfLength, 0, aside));
        Run(0.1f);
        bool endsBefore = game.Data!.Object.GetInChildren<TackleLine>()!.GetEndPosion().X < PitchMeasures.HalfLength;
        world.Strike(Key.L);
        Assert.True(world.RunUntil(() => game.WaitForTap, 6));
        Assert.Equal(endsBefore, !((LevelFrame)game.Data).HasWon);
    }

    /// <summary>They wait for the player as they did the first time, with a prompt, and a pushed stick closes them as well.</summary>
    [Theory, InlineData("movement", Key.Right), InlineData("free-kick", Key.Left), InlineData("free-kick", Key.PadA)]
    public void Instructions_shown_again_close_by_any_control(string drill, Key key)
    {
        PratciseGame game = world.OpenLevel($"drill-{drill}", 3);
        Tap();
        for (int slip = 0; slip < 2; slip++)
        {
            Assert.False(game.WaitForTap);
            Run(2); // everybody stands still until the player moves, or has had time to
            game.Data!.Fail();
            Run(1);
            Tap();
        }
        Assert.True(game is { WaitForTap: true, ActualAttempts: 3, Bubble.IsHidden: false, Screens.TapToPlay.IsHidden: false });
        (Vector3 place, Vector2 aim) = (game.ControlledPlayer!.Position, game.ShootingAngle);
        world.Input.SetKey(key, true);
        Run(0.5f);
        Assert.True(game is { WaitForTap: false, Bubble.IsHidden: true });
        Assert.Equal(key != Key.PadA, game.ShootingAngle != aim || Vector3.Distance(place, game.ControlledPlayer.Position) > 1);
    }

    [Theory, InlineData("movement"), InlineData("defence"), InlineData("attack"), InlineData("corner")]
    public void The_users_player_never_leaves_the_picture(string drill)
    {
        PratciseGame game = world.OpenLevel($"drill-{drill}", 3);
        world.Create("bot").Add(LevelBot.OfSkill("clumsy"));
        for (int t = 0; t < 300 && game.Result == LevelResult.None; t++)
        {
            Run(0.2f);
            if (game.WaitForTap || game.Mode != PratciseGameMode.Normal) continue;
            Vector3 seen = world.Stage.Camera!.WorldToViewport(game.ControlledPlayer!.Position);
            Assert.True(seen is { X: > 0 and < 1, Y: > 0 and < 1 }, $"after {t / 5f} s he is at {seen}");
        }
    }

    [Fact]
    public void Running_to_the_wrong_field_says_which_comes_first()
    {
        PratciseGame game = world.OpenLevel("drill-movement", 3);
        Tap();
        SoccerPlayer man = game.ControlledPlayer!;
        PratciseCheckpoint wrong = game.Data!.Object.AllInChildren<PratciseCheckpoint>().Last(zone => zone.Label.Length > 0);
        Vector3 start = man.Position;
        man.SetPosition(wrong.Position, useDefaultY: true);
        Run(0.1f);
        Assert.True(game.WaitForTap);
        Assert.StartsWith("1", game.WhyFailed);
        Assert.Equal(ZoneState.Danger, wrong.Look);
        Run(1);
        Tap();
        Assert.Empty(game.WhyFailed);
        Run(0.5f);
        Tap(); // nothing counts before the player's first move
        man.SetPosition(start with { Z = start.Z - 40 }, useDefaultY: true); // behind the cones, where there is nothing
        Run(0.5f);
        Assert.True(game.WaitForTap && game.WhyFailed.Length > 0);
    }

    /// <summary>The player runs just outside its edge.</summary>
    [Fact]
    public void The_ball_inside_a_field_is_enough()
    {
        PratciseGame game = world.OpenLevel("drill-movement", 3);
        Tap();
        SoccerPlayer man = game.ControlledPlayer!;
        PratciseCheckpoint first = game.Data!.Object.AllInChildren<PratciseCheckpoint>().First();
        man.Object.Yaw = Mathx.YawOf(-Vector3.UnitZ);
        man.SetPosition(first.Position + new Vector3(0, 0, first.Size.Y / 2 + 0.7f), useDefaultY: true);
        Run(0.1f);
        Assert.True(!first.Holds(man) && first.Depth(game.Ball.Position) > 0, $"{first.Depth(man.Position)}, {first.Depth(game.Ball.Position)}");
        Assert.Equal(ZoneState.Done, first.Look);
    }

    /// <summary>Only the first half is random. After a miss, the user tries the same one again.</summary>
    [Fact]
    public void The_half_of_the_goal_to_hit_changes_with_each_success()
    {
        var begins = new HashSet<int>();
        for (ulong seed = 1; seed <= 6; seed++)
        {
            World pitch = Worlds.New(seed);
            PratciseGame game = pitch.OpenLevel("drill-shooting", 3);
            begins.Add(MathF.Sign(game.SideMeant));
            pitch.Strike(Key.Space, after: 1);
            foreach (bool scores in (bool[])[true, false, true])
            {
                float before = game.SideMeant;
                if (scores) game.Data!.Success(); else game.Data!.Fail();
                pitch.Run(2);
                pitch.Strike(Key.Space, after: 1);
                Assert.Equal(scores ? -before : before, game.SideMeant);
            }
        }
        Assert.Equal(2, begins.Count);
    }

    [Fact]
    public void The_straight_way_to_the_first_number_is_free()
    {
        PratciseGame game = world.OpenLevel("drill-movement", 3);
        Tap();
        for (int success = 0; success < 3; success++)
        {
            PratciseCheckpoint first = game.Data!.Object.AllInChildren<PratciseCheckpoint>().First();
            Vector3 start = game.ControlledPlayer!.Position;
            for (float way = 0; way < 1; way += 0.02f)
            {
                game.ControlledPlayer.SetPosition(Vector3.Lerp(start, first.Position, way), useDefaultY: true);
                Run(0.05f);
            }
            Assert.Empty(game.WhyFailed);
            game.Data.Success();
            Run(2);
            Tap();
        }
    }

    [Theory, InlineData("good"), InlineData("good-finger")]
    public void The_shoot_out_of_the_career_is_taught_and_played_to_its_end(string hands)
    {
        OpenShootout(swipe: hands != "good");
        Assert.True(Match.Game.Instance is { IsPratciseShootout: true, IsWaitingForTap: true, Screens.Lesson.IsHidden: false });
        Assert.All((int[])[0, 1], side => Assert.InRange(Pitch.GameStats.Instance!.Stats(side).GetShotsTotal, 3, 6)); // from the match
        world.KeepAcrossScenes(world.Create("bot").Add(Bot.OfStyle(hands)).Object);
        world.KeepAcrossScenes(world.Create("spectator").Add(new Spectator()).Object);
        for (int t = 0; t < 300 && MainMenu.Instance == null; t++) Run(1);
        Assert.NotNull(MainMenu.Instance);
    }

    private void OpenShootout(bool swipe)
    {
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, "everything");
        PlayerSettings.SetSwipe(swipe);
        Assert.Null(GameScenes.OpenScreen(world, "career-basics:40"));
        Run(2);
        Assert.True(world.Ui.Press("play"));
        Run(6);
    }

    [Theory, InlineData(Key.Space), InlineData(Key.Enter), InlineData(Key.PadA)]
    public void The_press_that_closes_the_instructions_does_not_take_the_penalty(Key key)
    {
        OpenShootout(swipe: false);
        Match.Game game = Match.Game.Instance!;
        Assert.True(game.IsWaitingForTap);
        world.Strike(key, after: 1);
        Assert.True(game is { IsWaitingForTap: false, Ball.HasOwner: true, Score.HomePenalties.CurrentAttempt: 0 });
        world.Strike(key, after: 3);
        Assert.True(game.Score.HomePenalties.CurrentAttempt == 0, "a tap so soon has not aimed");
        world.Input.SetKey(key, true);
        Run(0.3f);
        world.Input.SetKey(key, false);
        Run(3);
        Assert.True(game.Score.HomePenalties.CurrentAttempt == 1);
    }

    [Fact]
    public void The_hand_that_shows_a_swipe_does_not_cover_a_pause()
    {
        OpenShootout(swipe: true);
        foreach (bool down in (bool[])[true, false])
        {
            world.Input.SetFinger(1, world.Input.ScreenSize / 2, down);
            Run(0.1f);
        }
        Match.Windows.TutorialHand hand = Match.Game.Instance!.Screens.Hand;
        Assert.True(hand is { IsActive: true, Paused: false });
        world.SetFocus(false); // another window takes the focus, without a press on "pause"
        world.SetFocus(true);
        Run(0.1f);
        Assert.True(hand.Paused);
        Assert.True(world.Ui.Press("resume"));
        Assert.False(hand.Paused);
    }

    /// <summary>In open play, a finger that rests in this part of the screen becomes the stick.</summary>
    [Theory, InlineData("drill-corner"), InlineData("drill-penalty-save")]
    public void A_slow_tap_takes_a_set_piece_in_any_part_of_the_screen(string level)
    {
        PlayerSettings.SetSwipe(true);
        PratciseGame game = world.OpenLevel(level);
        Touch(0.05f);
        Run(0.5f);
        Touch(0.3f);
        Assert.True(world.RunUntil(() => game.Mode == PratciseGameMode.PenaltyDefending ? game.GameControls.HasChosenDive : !game.Ball.HasOwner, 1));

        void Touch(float seconds)
        {
            foreach (bool down in (bool[])[true, false])
            {
                world.Input.SetFinger(1, world.Input.ScreenSize * new Vector2(0.3f, 0.5f), down);
                Run(seconds);
            }
        }
    }

    private void Tap() => world.Strike(Key.Space);

    [Theory, InlineData("new", false), InlineData("basics-done", true)]
    public void Only_the_very_first_lesson_cannot_be_left_from_its_pause(string profile, bool canLeave)
    {
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, profile);
        GameInfo.Instance.SetPratciseGame(1);
        world.Scenes.Load(Core.ScenePratcise);
        Run(3);
        Tap();
        world.Strike(Key.Escape, after: 0.5f);
        Assert.True(world.Ui.Find("continue") is { IsShown: true });
        Assert.Equal(canLeave, world.Ui.Find("quit") is { IsShown: true });
    }

    /// <summary>The welcome comes only once.</summary>
    [Fact]
    public void A_newcomer_is_welcomed_before_he_is_told_what_to_do()
    {
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, "new");
        foreach (bool isWelcomed in (bool[])[true, false])
        {
            GameInfo.Instance.SetPratciseGame(1);
            world.Scenes.Load(Core.ScenePratcise);
            Run(3);
            PratciseGame game = PratciseGame.Instance!;
            Assert.Equal(isWelcomed, game.Bubble.GetCurrentText == Loc.Get("onboarding_welcome"));
            if (isWelcomed) Tap();
            Assert.True(game.WaitForTap);
            Assert.NotEqual(Loc.Get("onboarding_welcome"), game.Bubble.GetCurrentText);
            Tap();
            Assert.False(game.WaitForTap);
        }
    }

    [Fact]
    public void Corners_are_taken_from_all_four_flags_in_turn()
    {
        PratciseGame game = world.OpenLevel("drill-corner", 3);
        var corners = new List<(FieldSide, int)>();
        for (int attempt = 0; attempt < 5; attempt++)
        {
            corners.Add((game.StandardSide, game.CornerSide));
            game.Restart();
        }
        Assert.Equal([(FieldSide.Right, 0), (FieldSide.Right, 1), (FieldSide.Left, 0), (FieldSide.Left, 1), (FieldSide.Right, 0)], corners);
    }

    [Fact]
    public void Opponents_wear_the_other_kit_of_the_users_club()
    {
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, "everything");
        GameInfo.Instance.SetPratciseGame(Database.Career!.AllLevels.First(level => level.PratciseId == 18).Id);
        world.Scenes.Load(Core.ScenePratcise);
        Run(3);
        TeamDefinition mine = Database.Teams!.GetTeamById(Competitions.MyTeam(GameType.Pratcise))!;
        PratciseData level = PratciseGame.Instance!.Data!;
        foreach ((Team team, TeamJersey kit) in ((Team, TeamJersey)[])[(level.TeamA, mine.HomeJersey), (level.TeamB, mine.AwayJersey)])
            Assert.Same(kit.Texture, team.Players[0]!.Get<FigureRenderer>()!.Cloth.Texture);
    }

    [Fact]
    public void Escape_leads_from_a_result_to_the_map()
    {
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, "new");
        GameInfo.Instance.SetPratciseGame(1);
        world.Scenes.Load(Core.ScenePratcise);
        Run(3);
        Tap();
        while (PratciseGame.Instance!.Result == LevelResult.None) PratciseGame.Instance.PratciseSuccess();
        Run(3);
        world.Strike(Key.Escape, after: 4);
        Assert.Equal(GameModeType.Career_Basics, MainMenu.Instance?.Here.Mode);
    }

    /// <summary>A level-up is celebrated at once, before the next lesson.</summary>
    [Fact]
    public void Won_lessons_follow_each_other_until_something_is_to_be_done_on_the_map()
    {
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, "new");
        GameInfo.Instance.SetPratciseGame(1);
        world.Scenes.Load(Core.ScenePratcise);
        var lessons = new List<int>();
        for (; MainMenu.Instance == null; Run(4))
        {
            Run(3);
            PratciseGame game = PratciseGame.Instance!;
            Assert.True(game is { IsReady: true, WaitForTap: true });
            lessons.Add(game.CareerDef!.Id);
            Tap();
            while (game.Result == LevelResult.None) game.PratciseSuccess();
            Run(3);
            Assert.Equal(lessons.Count < 4, world.Ui.Find("quit") is { IsShown: true }); // leads to the map
            Assert.True(world.Ui.Press("continue"));
            if (lessons.Count != 2) continue;
            Run(2);
            Assert.Contains(Loc.Get("levelup_title"), world.Words());
            world.Strike(Key.Enter, after: 1);
            Assert.False(Leveling.Instance.HasNewLevel);
        }
        Assert.Equal([1, 8, 9, 10], lessons); // next the player chooses a club on the map
        Assert.Equal(GameModeType.Career_Basics, MainMenu.Instance.Here.Mode);
    }

    [Fact]
    public void In_a_daily_level_the_players_own_name_floats_over_his_man()
    {
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, "daily-running");
        DailyChallengeProgressSave ladder = Get<DailyChallengeProgress>().Save!;
        GameInfo.Instance.SetChallengeGame(ladder.Cycle!.Items.First(i => !i.Completed).LevelId, SpecialMode.None);
        world.Scenes.Load(Core.ScenePratcise);
        Run(3);
        PratciseGame game = PratciseGame.Instance!;
        PlayerNameDisplayDC label = world.First<PlayerNameDisplayDC>()!;
        game.CameraFollow.Setup(Core.CameraModeDefault);
        Run(0.1f);
        Assert.Equal(game.ControlledPlayer, label.TrackedPlayer);
        game.CameraFollow.Setup(Core.CameraModePenaltyAway);
        Run(0.1f);
        Assert.Null(label.TrackedPlayer);
    }

    /// <summary>A player alone on the pitch can't be mistaken for another, and the name would hide the points above his head.</summary>
    [Theory, InlineData(2, false), InlineData(13, true)]
    public void A_name_is_seen_only_among_others(int level, bool isSeen)
    {
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, "daily-running");
        GameInfo.Instance.SetChallengeGame(level, SpecialMode.None);
        world.Scenes.Load(Core.ScenePratcise);
        Run(3);
        PratciseGame.Instance!.CameraFollow.Setup(Core.CameraModeDefault);
        Run(0.1f);
        Assert.NotNull(world.First<PlayerNameDisplayDC>()!.TrackedPlayer);
        Assert.Equal(isSeen, world.Ui.Find("own name") != null);
    }

    /// <summary>Some players begin with nothing but a mouse in hand. Where the level only asks for running, either button works.</summary>
    [Theory, InlineData("career-guards", true), InlineData("career-guards", false), InlineData("drill-dribbling", false)]
    public void A_mouse_alone_can_run_where_the_level_asks_for_it(string level, bool byLeft)
    {
        World world = Worlds.New(6);
        PlayerSettings.SetSwipe(true);
        PlayerSettings.Hands = Foundation.Hands.OnLetters;
        PratciseGame game = world.OpenLevel(level);
        for (int i = 0; i < 8 && !game.IsPlaying; i++)
        {
            world.Input.SetMouse(world.Input.ScreenSize * new Vector2(0.3f, 0.6f), i % 2 == 0);
            world.Run(0.3f);
        }
        Assert.True(game.IsPlaying);
        Vector3 before = game.ControlledPlayer!.Position;
        world.Input.SetKey(Key.MouseRight, !byLeft);
        world.Input.SetMouse(world.Input.ScreenSize * new Vector2(0.9f, 0.6f), byLeft);
        world.Run(1);
        Assert.True(Vector3.Distance(before, game.ControlledPlayer.Position) > 5);
    }

    /// <summary>The button that begins is off to one side, and the player must not turn towards it.</summary>
    [Fact]
    public void The_click_that_begins_a_run_moves_nobody()
    {
        PlayerSettings.SetSwipe(true);
        PratciseGame game = world.OpenLevel("drill-dribbling");
        Vector3 before = game.ControlledPlayer!.Position, looks = game.ControlledPlayer.Transform.Forward;
        for (int i = 0; i < 8 && !game.IsPlaying; i++)
        {
            Run(0.5f);
            world.Input.SetMouse(world.Input.ScreenSize * new Vector2(0.9f, 0.6f), true);
            Run(0.1f);
            world.Input.SetMouse(world.Input.ScreenSize * new Vector2(0.9f, 0.6f), false);
        }
        Run(0.3f);
        Assert.True(game.IsPlaying);
        Assert.InRange(Vector3.Distance(before, game.ControlledPlayer.Position), 0, 0.1f);
        Assert.InRange(Vector3.Dot(looks, game.ControlledPlayer.Transform.Forward), 0.99f, 1.01f);
    }

    /// <summary>The press that closes the instructions is the one that they say to hold, so it must count without pressing again.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Holding_the_press_that_began_the_lesson_chases_at_once(bool byMouse)
    {
        World world = Worlds.New(3);
        PlayerSettings.SetSwipe(true);
        PratciseGame game = world.OpenLevel("career-tackle");
        if (byMouse) world.Input.SetMouse(world.Input.ScreenSize * new Vector2(0.7f, 0.6f), true);
        else world.Input.SetKey(Key.L, true);
        world.Run(0.6f);
        Assert.True(game.ControlledPlayer!.IsFocusing);
    }

    /// <summary>The ball may roll on a little after the tackle; the player then fetches it by himself.</summary>
    [Fact]
    public void Tackle_can_be_released_once_the_ball_is_won()
    {
        for (ulong seed = 1; seed <= 12; seed++)
        {
            World world = Worlds.New(seed);
            PratciseGame game = world.OpenLevel("drill-tackle");
            SoccerPlayer carrier = game.Data!.TeamB.Players[0]!;
            game.ControlledPlayer!.SetPosition(carrier.Position + carrier.Object.Forward * 12, true);
            world.Input.SetKey(Key.L, true);
            world.RunUntil(() => Ball.Instance is { HasOwner: false }, 15);
            world.Input.SetKey(Key.L, false);
            world.RunUntil(() => game.ActualObjectives > 0, 6);
            Assert.True(game.ActualObjectives > 0, $"seed {seed}");
        }
    }

    /// <summary>
    /// Seen from behind, the player seems to reach the field a step too early. Where a trick ends isn't his choice, so only its beginning counts.
    /// </summary>
    [Theory, InlineData(-9, false), InlineData(-5, true), InlineData(1, true), InlineData(14, true)]
    public void A_trick_counts_where_it_begins_and_a_step_before(float beyondTheEdge, bool counts)
    {
        PratciseGame game = world.OpenLevel("drill-dribbling");
        Tap();
        PratciseCheckpoint field = game.Data!.Object.AllInChildren<PratciseCheckpoint>().First();
        world.Input.SetKey(Key.Up, true);
        world.RunUntil(() => game.ControlledPlayer!.Position.X > field.Position.X - field.Size.X / 2 + beyondTheEdge, 5);
        world.Strike(Key.J, after: 1.5f);
        Assert.Equal(counts, field.Look == ZoneState.Done);
        Assert.Equal(counts, game.WhyFailed.Length == 0);
    }

    [Fact]
    public void Running_past_a_field_is_told_at_once()
    {
        PratciseGame game = world.OpenLevel("drill-dribbling");
        Tap();
        PratciseCheckpoint field = game.Data!.Object.AllInChildren<PratciseCheckpoint>().First();
        game.ControlledPlayer!.SetPosition(field.Position + new Vector3(field.Size.X / 2 + 1, 0, field.Size.Y / 2 + 2), true);
        Run(0.1f);
        Assert.Equal((Why.Outside, ZoneState.Next), (game.WhyFailed, field.Look));
    }

    /// <summary>The player already sits on the ground when the ball arrives, and it runs into him.</summary>
    [Theory, InlineData(13), InlineData(20)]
    public void A_slide_a_moment_too_soon_still_wins_a_learner_the_ball(float away)
    {
        PratciseGame game = world.OpenLevel("drill-tackle", 3);
        Tap();
        SoccerPlayer me = game.ControlledPlayer!, rival = game.Data!.TeamB.Players[0]!;
        rival.SetPosition(rival.Position with { Z = me.Position.Z }, true);
        rival.MoveAndChangeState(me.Position - Vector3.UnitX * 20, allowSprint: false);
        Assert.True(world.RunUntil(() => Vector3.Distance(game.Ball.Position.Flat(), me.Position.Flat()) < away, 8));
        world.Strike(Key.J);
        Assert.True(world.RunUntil(() => !rival.HasBall, 2));
    }

    /// <summary>The player still has a foot in the field where he had to sprint.</summary>
    [Fact]
    public void A_trick_a_step_too_soon_after_the_sprint_costs_nothing()
    {
        PratciseGame game = world.OpenLevel("drill-dribbling");
        Tap();
        SoccerPlayer man = game.ControlledPlayer!;
        PratciseCheckpoint[] fields = [.. game.Data!.Object.AllInChildren<PratciseCheckpoint>()];
        world.Input.SetKey(Key.Up, true);
        world.RunUntil(() => fields[0].Depth(man.Position) > 3, 5);
        world.Strike(Key.J, after: 0.8f);
        world.RunUntil(() => fields[1].Depth(man.Position) > 3, 5);
        world.Input.SetKey(Key.J, true);
        world.RunUntil(() => man.Position.X > fields[1].Position.X, 5);
        world.Input.SetKey(Key.J, false);
        world.RunUntil(() => man.Position.X > fields[1].Position.X + fields[1].Size.X / 2 - 2, 5);
        world.Strike(Key.J, after: 1.5f);
        Assert.Equal((ZoneState.Done, ""), (fields[2].Look, game.WhyFailed));
    }

    /// <summary>As in a match, where there is only one thing to do.</summary>
    [Theory, InlineData(Key.K), InlineData(Key.L)]
    public void Both_kicking_keys_take_a_corner(Key key)
    {
        PratciseGame game = world.OpenLevel("drill-corner", 3);
        Tap();
        Run(0.5f);
        world.Strike(key);
        Assert.True(world.RunUntil(() => !game.Ball.HasOwner, 3));
    }

    /// <summary>The ball is cleared to the halfway line, where there is nothing to see.</summary>
    [Fact]
    public void The_men_before_the_goal_stay_in_the_picture_when_the_ball_flies_off()
    {
        PratciseGame game = world.OpenLevel("drill-corner", 3);
        Tap();
        Run(0.5f);
        world.Strike(Key.L);
        Assert.True(world.RunUntil(() => !game.Ball.HasOwner && game.Mode == PratciseGameMode.Normal, 3));
        game.Ball.Stop();
        game.Ball.Position = new Vector3(88, 4, -3);
        game.Ball.PassTo(new Vector3(0, 0, -3), 1);
        Run(1);
        Assert.All(game.Data!.TeamA.Players.Skip(1), man => Assert.InRange(world.Stage.Camera!.WorldToViewport(man!.Position).X, 0.1f, 0.9f));
    }

    /// <summary>The power gauge fills while the player runs on, out of the yellow field.</summary>
    [Fact]
    public void A_shot_pressed_in_the_field_is_shot_from_there()
    {
        PratciseGame game = world.OpenLevel("drill-shooting", 3);
        Tap();
        SoccerPlayer man = game.ControlledPlayer!;
        PratciseCheckpoint field = game.Data!.Object.AllInChildren<PratciseCheckpoint>().First(zone => !zone.Unseen);
        man.SetPosition(field.Position - new Vector3(9, 0, 0), true);
        man.GiveBall(game.Ball);
        world.Input.SetKey(Key.Up, true);
        world.RunUntil(() => man.Position.X > field.Position.X + 3, 3);
        world.Input.SetKey(Key.L, true);
        world.RunUntil(() => field.Depth(man.Position) < -2, 3);
        world.Input.SetKey(Key.L, false);
        Assert.True(world.RunUntil(() => game.WaitForTap, 3));
        Assert.True(((LevelFrame)game.Data).HasWon);
    }

    [Fact]
    public void A_trick_that_leads_out_of_its_field_still_counts()
    {
        PratciseGame game = world.OpenLevel("drill-dribbling");
        Tap();
        SoccerPlayer man = game.ControlledPlayer!;
        PratciseCheckpoint field = game.Data!.Object.AllInChildren<PratciseCheckpoint>().First();
        world.Input.SetKey(Key.Up, true);
        world.RunUntil(() => field.Depth(man.Position) > 0, 5);
        world.Strike(Key.J);
        world.RunUntil(() => field.Look == ZoneState.Done, 1);
        Assert.True(man.Controller.IsSpecialMove);
        man.SetPosition(man.Position with { X = field.Position.X - field.Size.X / 2 - 2 }, useDefaultY: true);
        Run(1.5f);
        Assert.Empty(game.WhyFailed);
        Assert.True(field.Depth(man.Position) > 0);
    }

    /// <summary>The stick isn't a button, but somebody who pushes it wants to run on.</summary>
    [Fact]
    public void A_push_of_the_stick_closes_the_hint()
    {
        PratciseGame game = world.OpenLevel("drill-shooting", 3);
        world.Strike(Key.PadA, after: 0.5f);
        world.Strike(Key.PadY, after: 0.5f);
        Assert.False(game.HintBubble.IsHidden);
        Vector3 before = game.ControlledPlayer!.Position;
        world.Input.SetStick(-Vector2.UnitX);
        Run(1);
        Assert.True(game.HintBubble.IsHidden && Vector3.Distance(before, game.ControlledPlayer.Position) > 3);
    }

    /// <summary>Nobody else wants this ball, so a key that is held all the way to it is meant for the shot.</summary>
    [Fact]
    public void A_key_held_on_the_way_to_a_ball_that_lies_there_fills_the_gauge()
    {
        PratciseGame game = world.OpenLevel("drill-shooting", 3);
        Tap();
        world.Input.SetKey(Key.L, true);
        Run(0.3f);
        world.Input.SetKey(Key.W, true);
        Assert.True(world.RunUntil(() => game.ControlledPlayer!.HasBall, 3));
        Run(0.2f);
        Assert.False(game.Screens.PowerBooster.IsHidden);
    }

    /// <summary>The run-up must end where his foot meets the ball.</summary>
    [Theory, InlineData("drill-free-kick"), InlineData("drill-penalty")]
    public void A_kicker_stands_beside_the_ball_when_it_leaves(string level)
    {
        PratciseGame game = world.OpenLevel(level, 3);
        Tap();
        Run(0.5f);
        Vector3 spot = game.Ball.Position;
        world.Strike(Key.L);
        Assert.True(world.RunUntil(() => Vector3.Distance(game.Ball.Position, spot) > 0.1f, 3));
        Vector3 from = (spot - game.ControlledPlayer!.Position).Flat();
        Assert.True(from.Length() < 1.5f && from.X > 0, $"the ball is {from} from him");
    }

    /// <summary>One gamepad button both continues and passes, so the press that continues must not pass as well.</summary>
    [Theory, InlineData(Key.PadA), InlineData(Key.S)]
    public void The_press_that_closes_a_window_does_not_pass(Key pass)
    {
        PlayerSettings.Hands = Foundation.Hands.OnArrows;
        PratciseGame game = world.OpenLevel("drill-pass", 3);
        for (int attempt = 0; attempt < 2; attempt++)
        {
            world.Strike(Key.PadA, after: 1); // "play" first, then "continue"
            Assert.True(game is { WaitForTap: false, ControlledPlayer.HasBall: true });
            game.HintClicked();
            Run(0.5f);
            world.Strike(pass, after: 1); // closes the hint
            Assert.True(game is { HintBubble.IsHidden: true, ControlledPlayer.HasBall: true });
            if (attempt == 0) game.Data!.Fail();
            Run(1);
        }
        SoccerPlayer passer = game.ControlledPlayer!;
        world.Strike(pass, after: 1);
        Assert.False(passer.HasBall);
    }

    /// <summary>The second click hits the grass where "play" was, and a pass that far would be too strong.</summary>
    [Fact]
    public void A_double_click_that_begins_a_lesson_does_not_pass()
    {
        PratciseGame game = world.OpenLevel("drill-pass", 3);
        SoccerPlayer passer = game.ControlledPlayer!;
        var prompt = new Vector2(1150, 60);
        Click(prompt);
        Click(prompt);
        Run(1);
        Assert.True(game is { WaitForTap: false, WhyFailed: "" } && passer.HasBall);
        Click(prompt);
        Run(1);
        Assert.False(passer.HasBall);
    }

    private void Click(Vector2 at)
    {
        foreach (bool down in (bool[])[true, false])
        {
            world.Input.SetMouse(at, down);
            Run(0.08f);
        }
    }

    /// <summary>Clicks never turn the receiver, so the arrow would go on pointing back to the passer.</summary>
    [Theory, InlineData(1), InlineData(2), InlineData(3)]
    public void After_a_pass_the_arrow_points_on_round_the_square(int to)
    {
        PratciseGame game = world.OpenLevel("drill-pass", 3);
        Click(new(1150, 60));
        Run(0.5f);
        SoccerPlayer passer = game.ControlledPlayer!,
            mate = game.Data!.TeamA.Players.OfType<SoccerPlayer>().Where(p => p != passer).ElementAt(to - 1);
        Vector3 seen = world.Stage.Camera!.WorldToScreen(mate.Position);
        Click(new(seen.X, seen.Y));
        Run(2.5f);
        Assert.Equal((mate, ""), (game.ControlledPlayer, game.WhyFailed));
        GroundArrow arrow = game.Data.Object.AllInChildren<GroundArrow>().First(a => a.Object.Name == "arrow");
        Vector3 back = Vector3.Normalize(passer.Position - mate.Position);
        Assert.True(Vector3.Dot(arrow.Object.Forward, back) < 0.8f, "it shows back");
        Assert.True(Vector3.Dot(arrow.Object.Forward, mate.Object.Forward) > 0.95f, "he looks elsewhere");
    }

    /// <summary>
    /// Near the carrier the user's player goes for the ball by himself, even if the carrier has already run past him. Afterwards the ball must
    /// clearly lie at his feet.
    /// </summary>
    [Theory, InlineData(-6), InlineData(12)]
    public void Holding_tackle_wins_the_ball_from_in_front_and_from_behind(float ahead)
    {
        PratciseGame game = world.OpenLevel("drill-tackle", 3);
        Tap();
        while (game.Result == LevelResult.None)
        {
            SoccerPlayer me = game.ControlledPlayer!, carrier = game.Data!.TeamB.Players[0]!;
            world.RunUntil(() => carrier.Controller.RealAvgSpeed > 5, 2);
            me.SetPosition(carrier.Position + carrier.Object.Forward * ahead, true);
            world.Input.SetKey(Key.L, true);
            world.RunUntil(() => game.WaitForTap || game.Result != LevelResult.None, 8);
            world.Input.SetKey(Key.L, false);
            Assert.Empty(game.WhyFailed);
            if (game.Result != LevelResult.None) break;
            Run(1);
            (float mine, float his) = (Vector3.Distance(game.Ball.Position, me.Position), Vector3.Distance(game.Ball.Position, carrier.Position));
            Assert.True(mine < 3 && mine + 0.4f < his, $"it lies {mine} from him, {his} from the man whom he has beaten");
            Tap();
        }
    }

    /// <summary>
    /// The user pushes the stick towards the team-mate on the screen, where the pitch looks flatter than it is, and may hold the key for a moment.
    /// </summary>
    [Theory, InlineData(0, 0.05f), InlineData(0, 0.3f), InlineData(1, 0.3f), InlineData(2, 0.3f)]
    public void A_pass_finds_the_team_mate_the_stick_points_at(int to, float held)
    {
        PratciseGame game = world.OpenLevel("drill-pass", 3);
        world.Strike(Key.PadA, after: 1);
        SoccerPlayer passer = game.ControlledPlayer!;
        SoccerPlayer mate = passer.ParentTeam!.Players.Where(p => p is { Type: FieldObjectType.FieldPlayer } && p != passer).ElementAt(to)!;
        Vector3 way = world.Stage.Camera!.WorldToScreen(mate.Position) - world.Stage.Camera.WorldToScreen(passer.Position);
        world.Input.SetStick(Vector2.Normalize(new Vector2(way.X, way.Y)));
        Run(0.3f);
        world.Input.SetKey(Key.PadA, true);
        Run(held);
        world.Input.SetKey(Key.PadA, false);
        Assert.True(world.RunUntil(() => passer != game.ControlledPlayer, 1));
        world.Input.SetStick(default); // otherwise the receiver, who passes next, would turn with it at once
        Run(1);
        Assert.Equal((mate, 0), (game.ControlledPlayer, game.WhyFailed.Count()));
        Assert.Contains(mate.ParentTeam!.Players.OfType<SoccerPlayer>().Where(p => p != mate),
            p => Vector3.Dot(mate.Transform.Forward, Vector3.Normalize(p.Position - mate.Position)) > 0.9f); // he faces a team-mate
    }

    /// <summary>
    /// Arrow keys and pass key go down together. The passer hasn't turned yet, but the ball still goes to the team-mate that the arrows point at.
    /// </summary>
    [Theory]
    [InlineData(Key.S, Key.D, Key.W, Key.D, Key.W, Key.A, Key.S, Key.A)]
    [InlineData(Key.W, Key.D, Key.S, Key.D, Key.S, Key.A, Key.W, Key.A)]
    public void A_pass_needs_no_wait_for_the_turn(params Key[] arrows)
    {
        PratciseGame game = world.OpenLevel("drill-pass", 3);
        foreach (Key[] pair in arrows.Chunk(2))
        {
            world.Strike(Key.Space, after: 1);
            SoccerPlayer passer = game.ControlledPlayer!;
            foreach (Key arrow in pair) world.Input.SetKey(arrow, true);
            world.Strike(Key.K, 0.08f);
            foreach (Key arrow in pair) world.Input.SetKey(arrow, false);
            Run(2.5f);
            Assert.Empty(game.WhyFailed);
            Assert.NotEqual(passer, game.ControlledPlayer);
        }
        Assert.Equal(LevelResult.Success, game.Result);
    }
}
