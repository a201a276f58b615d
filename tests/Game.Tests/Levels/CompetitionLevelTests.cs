/*
 * Collects the playable levels of career, daily challenges and cups from the database and lets a
 * good bot play each under its own competition. Choose tells GameInfo what is played, then the
 * level scene is loaded and the world runs until there is a result. Two more tests look at what
 * changes sides after a goal in a cup and at the heading of the final window.
 */
using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.DevTools.Bots.Levels;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

/// <summary>Plays each level as its competition sets it up, with that competition's ranks. A good player must win it.</summary>
public class CompetitionLevelTests
{
    /// <summary>
    /// For one seed. A level that is never won can take three times as long before its test fails.
    /// </summary>
    private const int LongestSeconds = 400;

    public static TheoryData<GameType, int, string> Levels
    {
        get
        {
            // The tables of Database are read below, so there has to be a world first. This also
            // removes the world made before it.
            Worlds.New();
            var all = new TheoryData<GameType, int, string>();
            foreach (CareerDefinition level in Database.Career!.AllLevels) Add(GameType.Pratcise, level);
            foreach (DailyChallengeDefinition level in Database.DailyChallenges!.AllLevels) Add(GameType.DailyChallenge, level);
            foreach (CupRules cup in CupRules.All)
                foreach (CupDefinition level in cup.Levels) Add(cup.Type, level);
            return all;

            void Add(GameType type, BaseCareerDefinition level)
            {
                // Leaves out entries without a practice, those that belong to a match and those
                // without a level name, as there is nothing for the level scene to play.
                if (Database.Pratcises!.GetPratciseById(level.PratciseId) is { MatchId: 0, Data.Length: > 0 } practice)
                    all.Add(type, level.Id, practice.Data);
            }
        }
    }

    /// <summary>Otherwise every goal would make it easier, as nothing would stand in the way any more.</summary>
    [Fact]
    public void In_the_last_cup_everything_round_the_sprint_field_changes_sides_with_it()
    {
        World world = Worlds.New();
        GameScenes.Register(world);
        GameInfo.Instance.SetCupGame(GameType.Qatar, CupRules.Of(GameType.Qatar)!.Levels.First(l => l.PratciseId == 25).Id);
        world.Scenes.Load(Core.ScenePratcise);
        world.Run(2);
        world.Strike(Key.Space, after: 0.2f);
        PratciseGame game = PratciseGame.Instance!;
        // Scores without playing. The pause and the next press then lead into the following round,
        // where the sides are compared.
        game.Data!.Success();
        world.Run(1.2f);
        world.Strike(Key.Space, after: 0.2f);
        float field = game.Data.Object.AllInChildren<PratciseCheckpoint>().First(z => z.Name == "skill").Position.Z;
        SceneObject[] poles = [.. game.Data.Object.Children.Where(c => c.Name == "pole")];
        Assert.Equal(15, MathF.Abs(field));
        Assert.NotEmpty(poles);
        // The poles stand round the field, so their average must lie on it. Had they stayed on the
        // other side, it would be 30 off.
        Assert.Equal(field, poles.Average(p => p.Position.Z), 0.1f);
    }

    /// <summary>
    /// Must be called before the level scene is loaded, which takes its level and ranks from
    /// GameInfo. Whatever is neither career nor daily challenge is treated as a cup.
    /// </summary>
    private static void Choose(GameType type, int id)
    {
        GameInfo info = GameInfo.Instance;
        if (type == GameType.Pratcise) info.SetPratciseGame(id);
        else if (type == GameType.DailyChallenge) info.SetChallengeGame(id, SpecialMode.None);
        else info.SetCupGame(type, id);
    }

    [Theory]
    [InlineData(GameType.Pratcise, "Results"), InlineData(GameType.DailyChallenge, "Challenge result"), InlineData(GameType.LoC, "Cup result")]
    public void The_end_of_a_level_says_what_it_was_played_for(GameType type, string words)
    {
        // Must come before the world is made: reading Levels calls Worlds.New, which would destroy
        // the objects of this one.
        int first = (int)Levels.First(level => (GameType)level[0] == type)[1];
        World world = Worlds.New();
        GameScenes.Register(world);
        Choose(type, first);
        world.Scenes.Load(Core.ScenePratcise);
        world.Run(2);
        world.Strike(Key.Space, after: 0.2f);
        PratciseGame game = PratciseGame.Instance!;
        // One failure may leave further attempts, so it fails and restarts until the level gives
        // its final result.
        for (game.PratciseFailed(); game.Result == LevelResult.None; game.PratciseFailed()) game.Restart();
        world.Run(2);
        Assert.StartsWith(words, world.Ui.Find<Text>("header")!.Value);
    }

    [Theory, MemberData(nameof(Levels))]
    public void A_good_player_wins(GameType type, int id, string level)
    {
        var results = new List<string>();
        for (ulong seed = 1; seed <= 3; seed++)
        {
            World world = Worlds.New(seed);
            GameScenes.Register(world);
            PlayerSettings.SetSwipe(false);
            Choose(type, id);
            world.KeepAcrossScenes(world.Create("bot").Add(new LevelBot(Skill.Good)).Object);
            world.Scenes.Load(Core.ScenePratcise);
            world.RunUntil(() => PratciseGame.Instance is { Result: not LevelResult.None }, LongestSeconds);
            PratciseGame game = PratciseGame.Instance!;
            // One good run in three seeds is enough. Where the competition has a challenge,
            // success without a star doesn't count as a win.
            if (game is { Result: LevelResult.Success } && (game.ChallengeDef == null || game.Stars >= 1)) return;
            results.Add($"{game.Result} {game.Stars} after {world.Time.UnscaledNow:0} s");
        }
        Assert.Fail($"{type} {id} {level}: {string.Join(", ", results)}");
    }
}
