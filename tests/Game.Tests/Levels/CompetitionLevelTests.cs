using Corvane.Dravolin.DevTools.Bots;
using Corvane.Dravolin.DevTools.Bots.Levels;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>Each level as its competition sets it up, with that one's ranks: a good player wins it.</summary>
public class CompetitionLevelTests
{
    private const int LongestSeconds = 400;

    public static TheoryData<GameType, int, string> Levels
    {
        get
        {
            Worlds.New();
            var all = new TheoryData<GameType, int, string>();
            foreach (CareerDefinition level in Database.Career!.AllLevels) Add(GameType.Pratcise, level);
            foreach (DailyChallengeDefinition level in Database.DailyChallenges!.AllLevels) Add(GameType.DailyChallenge, level);
            foreach (CupRules cup in CupRules.All)
                foreach (CupDefinition level in cup.Levels) Add(cup.Type, level);
            return all;

            void Add(GameType type, BaseCareerDefinition level)
            {
                if (Database.Pratcises!.GetPratciseById(level.PratciseId) is { MatchId: 0, Data.Length: > 0 } practice)
                    all.Add(type, level.Id, practice.Data);
            }
        }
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
            GameInfo info = GameInfo.Instance;
            if (type == GameType.Pratcise) info.SetPratciseGame(id);
            else if (type == GameType.DailyChallenge) info.SetChallengeGame(id, SpecialMode.None);
            else info.SetCupGame(type, id);
            world.KeepAcrossScenes(world.Create("bot").Add(new LevelBot(Skill.Good)).Object);
            world.Scenes.Load(Core.ScenePratcise);
            world.RunUntil(() => PratciseGame.Instance is { Result: not LevelResult.None }, LongestSeconds);
            PratciseGame game = PratciseGame.Instance!;
            if (!LevelTactics.All.ContainsKey(game.Data!.Layout.Script)) return; // nobody can play it yet
            if (game is { Result: LevelResult.Success } && (game.ChallengeDef == null || game.Stars >= 1)) return;
            results.Add($"{game.Result} {game.Stars} after {world.Time.UnscaledNow:0} s");
        }
        Assert.Fail($"{type} {id} {level}: {string.Join(", ", results)}");
    }
}
