using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Practice;
using Corvane.Engine.Input;
using Corvane.Engine.Scenes;
using Corvane.Engine.Ui;

namespace Corvane.Dravolin.Tests;

/// <summary>Creates a new world for each test. The last one is removed, otherwise its goals and cameras would still react to every kick.</summary>
internal static class Worlds
{
    private static World? last;

    /// <param name="folder">Folder of another world, to simulate a restart.</param>
    public static World New(ulong seed = 1, string? folder = null)
    {
        if (last?.Scenes is { } scenes)
        {
            SceneObject[] left = [.. scenes.Loaded.Append(scenes.Current).Append(scenes.Lasting).SelectMany(s => s.Objects)];
            foreach (SceneObject old in left) old.Destroy();
        }
        return last = new World(seed, new HeadlessPlatform { DataFolder = folder ?? Folders.New() });
    }

    public static void Run(this World world, float seconds) => world.RunUntil(static () => false, seconds);

    /// <returns>False if it didn't happen in time.</returns>
    public static bool RunUntil(this World world, Func<bool> done, float seconds, Action? eachFrame = null)
    {
        const float Frame = 1 / 60f;
        for (float t = 0; t < seconds; t += Frame)
        {
            if (done()) return true;
            eachFrame?.Invoke();
            world.Step(Frame);
        }
        return done();
    }

    /// <summary>Opens a level up to its instructions. The next press starts it.</summary>
    public static PratciseGame OpenLevel(this World world, string level, float seconds = 2)
    {
        GameScenes.Register(world);
        LevelEntry.Start(world, level);
        world.Run(seconds);
        return PratciseGame.Instance!;
    }

    /// <summary>Prepares a node as the career map does before a match.</summary>
    /// <returns>Number of the scene to load.</returns>
    public static int Prepare(this CareerDefinition level)
    {
        if (ScriptedMatch.Of(level) is { } match)
        {
            match.Prepare();
            return Core.SceneMain;
        }
        GameInfo.Instance.SetPratciseGame(level.Id);
        return Core.ScenePratcise;
    }

    /// <summary>All texts in open windows.</summary>
    public static IEnumerable<string> Words(this World world) =>
        world.Ui.Canvases.Where(c => c.IsOpen).SelectMany(c => c.Texts()).Where(t => t.IsShown && t.Value.Length > 0).Select(t => t.Value);

    public static IEnumerable<Text> Texts(this Widget widget)
    {
        if (widget is Text text) yield return text;
        foreach (Widget child in widget.Children)
            foreach (Text found in child.Texts()) yield return found;
    }

    /// <summary>Presses and releases a key.</summary>
    /// <param name="after">Seconds to wait for the effect.</param>
    public static void Strike(this World world, Key key, float after = 0.05f)
    {
        world.Input.SetKey(key, true);
        world.Run(0.05f);
        world.Input.SetKey(key, false);
        world.Run(after);
    }
}

/// <summary>Temporary folders for saved games. Deleted when the tests end.</summary>
internal static class Folders
{
    private static readonly string Root = Directory.CreateTempSubdirectory("dravolin-tests-").FullName;
    private static int count;

    static Folders() => AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(Root, true);

    public static string New() => Directory.CreateDirectory(Path.Combine(Root, $"{++count}")).FullName;
}
