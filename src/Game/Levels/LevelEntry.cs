using Corvane.Dravolin.Practice;
using Corvane.Engine.Content;

namespace Corvane.Dravolin.Levels;

/// <summary>The result of a level, for tools.</summary>
public sealed record LevelReport(string Level, string Result, int Score, int Stars, double SimSeconds);

/// <summary>Starts any level by its file name, without a menu.</summary>
public static class LevelEntry
{
    /// <summary>All levels in content/Levels.</summary>
    public static IReadOnlyList<string> Names(ContentFolder content) => content.Names("Levels", ".json");

    /// <summary>Loads the practice scene with a level.</summary>
    /// <param name="name">One name, or several (A,B,C), each shown for a while.</param>
    /// <exception cref="ArgumentException">There is no level with this name.</exception>
    public static void Start(World world, string name)
    {
        string[] names = name.Split(',');
        Prepare(world, names[0]);
        world.Scenes.Load(Core.ScenePratcise);
        if (names.Length > 1) world.Sequences.Run(null, Tour(world, names));
    }

    private static IEnumerator<Wait> Tour(World world, string[] names)
    {
        const float Each = 10; // seconds
        foreach (string next in names.Skip(1))
        {
            yield return Wait.RealSeconds(Each);
            Start(world, next);
        }
    }

    /// <summary>Makes this level the one that the next practice scene plays.</summary>
    private static void Prepare(World world, string name)
    {
        if (!Names(world.Content).Contains(name)) throw new ArgumentException($"there is no level '{name}'");
        LoneLevel.Put(world, LevelOrder.Alone(world.Content, name));
    }

    /// <summary>Null if no level is being played.</summary>
    public static LevelReport? Report(World world) => world.First<PratciseGame>() is not { Def: { } def } game ? null
        : new LevelReport(def.Data, game.Result.ToString().ToLowerInvariant(), game.ActualScore, game.Stars, Math.Round(world.Time.Now, 2));
}
