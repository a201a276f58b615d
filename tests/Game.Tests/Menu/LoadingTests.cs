using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Translations;
using Corvane.Dravolin.UI;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class LoadingTests
{
    /// <summary>Nobody sees an empty screen while a match or level loads. On the way back to the menu, no old announcement appears.</summary>
    [Fact]
    public void A_loading_screen_announces_what_comes()
    {
        World world = Worlds.New();
        GameScenes.Register(world);
        world.Scenes.Register(Core.SceneMain, "match", _ => { });
        world.Scenes.Register(Core.ScenePratcise, "level", _ => { });
        world.Scenes.Register(Core.SceneMainMenu, "menu", _ => { });
        NewCompetition.BeginTournament(153);
        GameData.SetInt(Core.SelectedTournamentTeamIDKey, 153);
        Fixture next = Competitions.Next(GameType.Tournament)!;
        next.Prepare();
        TeamDefinition home = Database.Teams!.GetTeamById(next.Home)!, away = Database.Teams.GetTeamById(next.Away)!;

        string[] told = [.. WordsOnTheWayTo(Core.SceneMain)];
        Assert.Superset(new HashSet<string> { home.Name, away.Name, next.Title }, told.ToHashSet());
        Assert.DoesNotContain(told, word => word.Contains('{'));

        GameInfo.Instance.ResetGame();
        GameInfo.Instance.SetPratciseGame(1);
        string level = LevelOrder.FromMenu(GameInfo.Instance)!.CareerDef!.LocalizedTitle;
        Assert.Contains(level, WordsOnTheWayTo(Core.ScenePratcise));

        Assert.DoesNotContain(level, WordsOnTheWayTo(Core.SceneMainMenu));

        string[] WordsOnTheWayTo(int scene)
        {
            SceneSwitch.Go(scene);
            world.Run(0.1f);
            string[] words = [.. world.Words()];
            Assert.True(world.RunUntil(() => LoadingScreen.Instance.IsHidden, 3));
            world.Run(0.5f);
            return words;
        }
    }

    [Theory]
    [InlineData(Key.J, true, "Hold L longer for a harder shot.")]
    [InlineData(Key.PadA, true, "Hold B longer for a harder shot.")]
    [InlineData(null, true, "Hold the right button and your man runs to the pointer.")]
    [InlineData(null, false, "Hold Shoot longer for a harder shot.")]
    public void The_loading_tip_matches_the_input_device(Key? pressed, bool swipes, string tip)
    {
        World world = Worlds.New();
        GameScenes.Register(world);
        PlayerSettings.SetSwipe(swipes);
        if (pressed is { } key) world.Strike(key);
        else
        {
            world.Input.SetMouse(new(300, 300), true);
            world.Run(0.1f);
            world.Input.SetMouse(new(300, 300), false);
        }
        GameScenes.SetupQuickMatch(world);
        Assert.Equal([Loc.Get("tip_score"), tip], [Next(), Next()]);

        string Next() => LoadingScreen.Instance.Announces!(Core.SceneMain, world.Create("stage"))!.Words!;
    }

    /// <summary>Everything that the career map leads to, and all teams that can be chosen for a match.</summary>
    [Fact]
    public void Every_level_and_team_can_be_announced()
    {
        World world = Worlds.New();
        GameScenes.Register(world);
        SceneObject stage = world.Create("stage");
        foreach (CareerDefinition level in Database.Career!.AllLevels.Where(l => l.PratciseId > 0))
            Assert.Contains(level.LocalizedTitle, Words(level.Prepare()));
        foreach (TeamDefinition team in Database.Teams!.AllTeams)
        {
            GameScenes.SetupQuickMatch(world, team.ID);
            Assert.Contains(team.Name, Words(Core.SceneMain));
        }

        string[] Words(int scene) => [.. LoadingScreen.Instance.Announces!(scene, stage)!.Picture.Texts().Select(text => text.Value)];
    }
}
