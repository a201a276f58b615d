using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Tests;

/// <summary>A new world for each test. The last one is cleared away, or its goals and cameras would still listen to every kick.</summary>
internal static class Worlds
{
    private static World? last;

    /// <param name="folder">That of another world: the game is started again.</param>
    public static World New(ulong seed = 1, string? folder = null)
    {
        if (last?.Scenes is { } scenes)
            foreach (SceneObject old in (SceneObject[])[.. scenes.Loaded.Append(scenes.Current).Append(scenes.Lasting).SelectMany(s => s.Objects)]) old.Destroy();
        return last = new World(seed, new HeadlessPlatform { DataFolder = folder ?? Folders.New() });
    }
}

/// <summary>Empty folders for stored games; gone when the tests end.</summary>
internal static class Folders
{
    private static readonly string Root = Directory.CreateTempSubdirectory("dravolin-tests-").FullName;
    private static int count;

    static Folders() => AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(Root, true);

    public static string New() => Directory.CreateDirectory(Path.Combine(Root, $"{++count}")).FullName;
}
