/*
 * Opens the workshop's tools through Workbench and checks what comes out: a table of ball flights,
 * names of files, and a level started from the list. NewWorld uses a fixed seed and registers the
 * scenes before a tool is opened.
 */
using Corvane.Dravolin.DevTools.Workshop;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

public class WorkshopTests
{
    /// <summary>Goalkeepers use the table to predict penalties. It must match the current ball, and always be the same.</summary>
    [Fact]
    public void The_ball_flies_as_the_table_predicts()
    {
        string first = Folders.New(), second = Folders.New();
        // Each run gets a new world and a folder of its own, so the second can't take over
        // anything from the first and the files can be compared byte by byte.
        foreach (string folder in (string[])[first, second])
        {
            World world = NewWorld();
            var ball = (TrajectorySamples)Workbench.Find("ball")!.Open(world, folder);
            Assert.True(world.RunUntil(() => ball.IsOver, 120));
            Assert.True(ball.Furthest < 0.3f, $"a shot was {ball.Furthest} units away from where the table had it");
        }
        Assert.Equal(File.ReadAllBytes(Path.Combine(first, "trajectories.json")), File.ReadAllBytes(Path.Combine(second, "trajectories.json")));
    }

    [Theory]
    [InlineData("../../evil"), InlineData("/etc/x"), InlineData("C:\\x"), InlineData("Sankt Öl & Söhne")]
    public void File_names_from_data_stay_inside_their_folder(string name)
    {
        string folder = Folders.New(), file = Workbench.FileIn(folder, name, ".png");
        // GetFullPath resolves any ".." first, so a name that leads out of the folder, or into
        // another one below it, gives a different directory here.
        Assert.Equal(folder, Path.GetDirectoryName(Path.GetFullPath(file)));
    }

    [Fact]
    public void Every_level_starts_with_two_clicks()
    {
        World world = NewWorld();
        Workbench.Find("levels")!.Open(world, "");
        // The interface gets a moment to react before each press.
        world.Run(0.5f);
        Assert.True(world.Ui.Press("daily-boxes"));
        world.Run(0.2f);
        Assert.True(world.Ui.Press("play"));
        Assert.True(world.RunUntil(() => world.First<PratciseGame>() is { IsReady: true, Def.Data: "daily-boxes" }, 5));
    }

    private static World NewWorld()
    {
        World world = Worlds.New(3);
        GameScenes.Register(world);
        return world;
    }
}
