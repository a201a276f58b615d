using Corvane.Dravolin.DevTools;
using Corvane.Dravolin.DevTools.Bots.Levels;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Windows;
using Corvane.Dravolin.Screens.Practice;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

/// <summary>The drills as the menu offers them.</summary>
public sealed class PracticeTests
{
    private readonly World world = Worlds.New(3);

    private void Run(float seconds)
    {
        for (float t = 0; t < seconds; t += 1 / 60f) world.Step(1 / 60f);
    }

    private bool CanPlay(string drill)
    {
        Assert.True(world.Ui.Press(drill));
        Run(0.5f);
        return world.Ui.Find<Button>("play")!.Enabled;
    }

    [Fact]
    public void A_drill_that_is_won_opens_the_next_and_leads_back()
    {
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, "basics-done");
        Assert.True(GameScenes.OpenScreen(world, "pratcise"));
        Run(2);
        Assert.False(CanPlay("drill2"));
        Assert.True(CanPlay("drill1"));
        Assert.True(world.Ui.Press("play"));
        Run(3);
        world.Create("bot").Add(LevelBot.OfSkill("good"));
        PratciseGame game = PratciseGame.Instance!;
        for (int t = 0; t < 120 && game.Result == LevelResult.None; t++) Run(1);
        Assert.Equal(LevelResult.Success, game.Result);

        game.QuitClicked(true);
        Run(3);
        Assert.IsType<PracticeSelect>(MainMenu.Instance!.Current);
        Assert.True(CanPlay("drill2"));
        Assert.False(CanPlay("drill3"));
    }

    [Fact]
    public void In_a_daily_level_the_players_own_name_floats_over_his_man()
    {
        GameScenes.Register(world);
        ProfileMaker.Prepare(world, "daily-running");
        DailyChallengeProgressSave ladder = ProgressManager.Instance.Get<DailyChallengeProgress>().Save!;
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
}
