/*
 * Plays the AI generations in whole matches, in shootouts and on the test pitch, and checks the
 * parts of their grid alone: formations, headings and marked cells. The tests with play build a
 * World from a fixed seed, register the scenes, open a match or the test pitch, and then step
 * simulated time until a condition holds or a limit in seconds runs out. AiTest.Instance is used
 * only after such a wait has found it ready. Input goes in as keys and fingers, as from a user.
 */
using System.Numerics;
using Corvane.Dravolin.Ai.V1;
using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.DevTools.Rewind;
using Corvane.Dravolin.DevTools.TestPitch;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class GenerationTests
{
    /// <summary>The first generation plays two matches alone, from the walk-out to the result, and the ball never stays free for long.</summary>
    [Fact]
    public void The_first_generation_plays_whole_matches()
    {
        // Summed over both seeds, so one of the matches may end without a shot. The passes are
        // checked for each match instead.
        int shots = 0;
        foreach (ulong seed in (ReadOnlySpan<ulong>)[5, 16])
        {
            World world = Worlds.New(seed);
            GameScenes.Register(world);
            MatchTools.Add(world, rewind: false, Generations.Of(1));
            GameScenes.SetupQuickMatch(world, cpuVsCpu: true);
            MatchObserver seen = world.Create<MatchObserver>("observer");
            // The spectator is created before the main scene is loaded, so it must be kept, or it
            // would not be there during the match.
            world.KeepAcrossScenes(world.Create("spectator").Add(new Spectator()).Object);
            world.Scenes.Load(Core.SceneMain);
            Assert.True(world.RunUntil(() => seen.IsOver, 600), $"no end after {seen.Score}");
            Assert.True(seen.LongestStandstill < 8, $"the ball lay for {seen.LongestStandstill} s");
            shots += seen.Home!.GetShotsTotal + seen.Away!.GetShotsTotal;
            Assert.True(seen.Home.GetPassesCompleted + seen.Away.GetPassesCompleted > 20);
        }
        Assert.True(shots > 1);
    }

    /// <summary>The user never dives. A ball straight at his goalkeeper is held, the save is visible, and the next player steps up.</summary>
    [Theory]
    [InlineData(1), InlineData(2)]
    public void Penalties_straight_at_a_standing_goalkeeper_are_saved(int generation)
    {
        int held = 0;
        for (ulong seed = 1; seed <= 4; seed++)
        {
            World world = Worlds.New(seed);
            GameScenes.Register(world);
            MatchTools.Add(world, rewind: false, Generations.Of(generation));
            GameScenes.SetupQuickMatch(world, 3, 4);
            GameInfo.Instance.SetPratciseGame(Database.Career!.AllLevels.First(StylesTests.IsShootout).Id);
            world.KeepAcrossScenes(world.Create("spectator").Add(new Spectator()).Object);
            Bot kicks = world.Create("user").Add(Bot.OfStyle("idle"));
            world.KeepAcrossScenes(kicks.Object);
            world.Scenes.Load(Core.SceneMain);
            float seen = 0;
            Assert.True(world.RunUntil(() =>
            {
                // This condition also does work while the world runs. It switches the bot off
                // while the user's side defends, so that the goalkeeper gets no input, and on
                // again for the kicks. Until the match exists there is nothing to count.
                if (Match.Game.Instance is not { } game) return false;
                bool defends = game.State == GameState.PenaltyDefending;
                kicks.Object.SetActive(!defends);
                // Adds up how long the goalkeeper is seen with the ball. Time under a screen
                // transition doesn't count, because the save is then covered.
                if (defends && game.Ball.HasOwner && game.Ball.Owner!.Type == FieldObjectType.Goalkeeper && !game.Screens.Transition.IsAnimating)
                    seen += world.Time.DeltaTime;
                else if (seen > 0)
                {
                    // Reached on the first step after a hold has ended, which closes one save. A
                    // hold of 1.5 s passes and raises held by one, one of 0.5 s fails. Setting
                    // seen back to 0 keeps the next save apart from this one and stops the same
                    // save from counting twice.
                    Assert.True(seen > 1, $"gone after {seen} s");
                    (held, seen) = (held + 1, 0);
                }
                return game.IsOver;
            }, 400));
        }
        // The limits are for all four shootouts together: at least one save in total, and at most
        // three per shootout on average.
        Assert.InRange(held, 1, 12);
    }

    /// <summary>He starts to run, turns round, and stops when the stick is released.</summary>
    [Fact]
    public void The_third_generations_player_follows_the_stick()
    {
        World world = Worlds.New(4);
        GameScenes.Register(world);
        AiTestScene.Open(world, 3, 12, generation: 3);
        Assert.True(world.RunUntil(() => AiTest.Instance is { IsReady: true }, 5));
        SoccerPlayer man = AiTest.Instance!.ControlledPlayer!;
        // Each key is held for two seconds, but only the second one is measured, so that turning
        // and speeding up don't count against him. The dot product takes just the part of the way
        // in the wanted direction: from x = 2 to x = 7 is 5 for the right key, however far he
        // drifts along z. The key is released before the next one, or two directions would mix.
        foreach ((Key key, Vector3 way) in ((Key, Vector3)[])[(Key.Right, Vector3.UnitX), (Key.Up, Vector3.UnitZ), (Key.Down, -Vector3.UnitZ)])
        {
            world.Input.SetKey(key, true);
            world.Run(1);
            Vector3 from = man.Position;
            world.Run(1);
            Assert.True(Vector3.Dot(man.Position - from, way) > 4, $"{key}: from {from} to {man.Position}");
            world.Input.SetKey(key, false);
        }
        // Gives him a second to slow down before he is expected to stand.
        world.Run(1);
        Assert.False(man.Controller.IsMoving);
    }

    /// <summary>Without a referee, both generations play on and on, and past moments can be played again.</summary>
    [Theory]
    [InlineData(1), InlineData(2)]
    public void Two_teams_play_on_the_test_pitch(int generation)
    {
        World world = Worlds.New(4);
        GameScenes.Register(world);
        AiTestScene.Open(world, 3, 12, generation);
        Assert.True(world.RunUntil(() => AiTest.Instance is { IsReady: true }, 5));
        world.Strike(Key.Space);
        AiTest test = AiTest.Instance!;
        List<Vector3> played = Play(40);
        // Forty seconds make five parts of 480 positions. Each part needs more than 60 different
        // ones, and a ball that lies still for a whole part has only one.
        Assert.True(played.Chunk(8 * 60).All(part => part.Distinct().Count() > 60), "the ball lies about");
        ReplayManagerAiTest replay = ReplayManagerAiTest.Instance;
        // The frame ten seconds before the end. It is worked out before the replay begins, from
        // the same count of frames that ChangeReplayFrame refers to.
        int moment = replay.ReplayableFrames - 10 * 60;
        // Entering the replay, choosing the frame and playing on each get a step of their own
        // before the next call. After the last one, the 600 new positions must equal the last 600
        // of the first run exactly, so the new steps must have the same length of 1/60 s.
        replay.ReplayMode(true);
        world.Step(1 / 60f);
        replay.ChangeReplayFrame(moment);
        world.Step(1 / 60f);
        replay.PlayOnFromHere();
        world.Step(1 / 60f);
        Assert.Equal(played[^(10 * 60)..], Play(10));

        // Notes the position after each step, so the first entry is already one frame past the
        // start. Both runs are noted in this way, which lets them be compared entry by entry.
        List<Vector3> Play(int seconds)
        {
            List<Vector3> places = [];
            for (int i = 0; i < seconds * 60; i++)
            {
                world.Step(1 / 60f);
                places.Add(test.Ball.Position);
            }
            return places;
        }
    }

    [Fact]
    public void A_click_on_the_test_pitch_gives_a_player_the_ball()
    {
        World world = Worlds.New(4);
        GameScenes.Register(world);
        AiTestScene.Open(world, 3, 12);
        Assert.True(world.RunUntil(() => AiTest.Instance is { IsReady: true }, 5));
        AiTest test = AiTest.Instance!;
        world.Strike(Key.Space, after: 3);
        world.Strike(Key.Space); // everybody stands still
        SoccerPlayer man = test.Teams[1].GetClosestPlayer(test.Ball.Position, test.Ball.Owner as SoccerPlayer)!;
        // The click needs a place on the screen, so his position on the pitch goes through the
        // camera. Nobody moves between this line and the release, or the finger would miss him.
        Vector3 seen = test.Camera.WorldToScreen(man.Position);
        world.Input.SetFinger(0, new(seen.X, seen.Y), true);
        world.Run(0.05f);
        world.Input.SetFinger(0, new(seen.X, seen.Y), false);
        Assert.Equal(man, test.Ball.Owner);
        // Play goes on again, and the ball must leave him within 20 seconds. This shows that the
        // click gave him the ball without tying it to him.
        world.Strike(Key.Space);
        Assert.True(world.RunUntil(() => test.Ball.Owner != man, 20), "he keeps it for ever");
    }

    [Fact]
    public void Formations_become_cells_of_the_left_team()
    {
        World world = Worlds.New();
        PitchBuilder.Build(world);
        // The factory takes its measures from the collider of the field, so the pitch must be
        // built first.
        RegionFactory grid = world.Create("regions").Add(new RegionFactory { FieldCollider = Stadium.Instance!.Field!.FieldCollider });
        FormationSO formation = FormationSO.From(AITeamFormation.Load("4-4-2"), grid);
        Assert.Equal(11, formation.Positions.Length);
        FormationPosition left = formation.GetPositionByRole(PlayerRolePosition.Midfielder, PlayerRoleSide.Left)!;
        Vector3 back = Place(left.DefenseRegionIndex), front = Place(left.AttackRegionIndex);
        Assert.True(back.X < front.X && back.X < 0 && back.Z > 0, $"{back} to {front}"); // he attacks towards +x, so +z is on his left
        Assert.True(formation.Positions[0].MoveStartIndex == formation.Positions[0].MoveEndIndex, "a goalkeeper roams");

        // Cells are numbered row by row along x: the remainder is the column and the quotient the
        // row. With 5 columns, index 7 is column 2 in row 1.
        Vector3 Place(int index) => grid.RegionToWorldPos(index % grid.NumRegionsX, index / grid.NumRegionsX);
    }

    /// <summary>
    /// Cells named twice count once. To the right at distance 2 this is 3 + 5 = 8, to the top left
    /// a square of 3 by 3 less the own cell, also 8, and at distance 1 just the row of 3.
    /// </summary>
    [Theory]
    [InlineData(Heading.Right, 2, 8)] // cones, 3 and 5 cells wide
    [InlineData(Heading.TopLeft, 2, 8)] // the square of a quarter, without the cell itself
    [InlineData(Heading.Bottom, 1, 3)]
    public void A_heading_covers_the_cells_ahead(Heading heading, int distance, int cells) =>
        Assert.Equal(cells, Regions.AngleOffsets(heading, distance).Distinct().Count());

    [Fact]
    public void If_two_players_want_a_cell_the_first_gets_it()
    {
        // Ten marks match the grid of 5 by 2 cells that Cell sets up, so the index of its cell
        // fits.
        var marks = new RegionMarks<string>(10);
        Region cell = Cell();
        marks.MarkRegion(cell, "first");
        Assert.False(marks.RegionsAreOvermarked);
        marks.MarkRegion(cell, "second");
        marks.MarkRegion(cell, "third");
        List<string> others = [];
        // Markees stand in the order in which they marked, so number 0 is the first. LockFor gives
        // him the cell and adds the rest to the list in that same order.
        foreach (RegionMark<string> contested in marks.OvermarkedRegions) contested.LockFor(contested.GetMarkee(0)!, others);
        Assert.Equal(["second", "third"], others);
        Assert.Equal("first", marks.GetLockee(cell));
        // Clearing must undo the lock as well as the marks, or the cell would stay taken in the
        // next round.
        marks.Clear();
        Assert.False(marks.RegionIsLocked(cell.Index));

        static Region Cell()
        {
            World world = Worlds.New();
            Regions grid = world.Create<Regions>("grid");
            grid.Setup(new RegionFactory { NumRegionsX = 5, NumRegionsY = 2 });
            return grid[2, 1]!;
        }
    }
}
