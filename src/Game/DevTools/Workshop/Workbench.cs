/*
 * Lists the developer tools and holds the file helpers that they share. A name leads through Find
 * to a Tool, whose Open starts it in a world and returns the observer that knows when it is over.
 * Tools hand their finished tables to Write, which gets its path from FileIn.
 */
using System.Text.Json.Nodes;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>A tool for developers.</summary>
/// <param name="Answers">The question that it answers.</param>
/// <param name="Open">Its second argument is the output folder.</param>
public sealed record Tool(string Name, string Answers, Func<World, string, IObserver> Open);

/// <summary>All tools for developers, opened with `--workshop NAME`.</summary>
public static class Workbench
{
    /// <summary>
    /// The lambdas fit openers of different shapes to one signature, and nothing starts until Open
    /// is called. "levels" and "numbers" ignore the folder. The text of "passes" repeats the range
    /// of ShotTest, so change both together.
    /// </summary>
    public static readonly Tool[] Tools =
    [
        new("ball", "does the ball fly as the table predicts? Writes the table, then you can shoot", static (world, folder) =>
            TrainingGround.Open(world, play => new TrajectorySamples { Scene = play, Folder = folder })),
        new("passes", "how far, how long and how high does a pass fly? Measures passes from 3 to 101 units", static (world, folder) =>
            TrainingGround.Open(world, play => new ShotTest { Scene = play, Folder = folder })),
        new("moves", "what does a footballer's body do, and for how long? Shows all states while you control him", static (world, folder) =>
            TrainingGround.Open(world, play => new MovesTool { Scene = play, Folder = folder })),
        new("kits", "which shirts are readable? Shows all kits, and saves their pictures", KitSnapshot.Open),
        new("levels", "how does a level play? Lists all levels to try out", static (world, _) => LevelsDebugUI.Open(world)),
        new("level-starts", "which levels take long to load? Starts them all",
            static (world, folder) => LevelStarts.Open(world, folder)),
        new("screens", "what does each screen of the menu cost, and does it open without a hitch? Opens them all", ScreenCosts.Open),
        new("year", "when does the game get dull? Simulates a year of evenings for three skill levels", YearTool.Open),
        new("numbers", "what does a frame cost? Shows a match with times, memory and statistics",
            static (world, _) => NumbersTool.Open(world)),
    ];

    /// <summary>
    /// The name must match exactly, including upper and lower case; an unknown one gives null.
    /// </summary>
    public static Tool? Find(string name) => Array.Find(Tools, t => t.Name == name);

    /// <summary>Writes a JSON table and prints its path.</summary>
    public static void Write(string folder, string name, JsonNode table)
    {
        // An existing table of the same name is overwritten.
        string file = FileIn(folder, name, ".json");
        File.WriteAllText(file, table.ToJsonString(new() { WriteIndented = true }) + "\n");
        Console.WriteLine($"written: {file}");
    }

    /// <summary>Turns a name from the game's data into a safe file name inside this folder.</summary>
    public static string FileIn(string folder, string name, string ending)
    {
        // Creates the folder if needed, so callers don't have to. Each character other than
        // letters, digits, '-' and '_' becomes '-': "Level 3/b" with ".json" gives
        // "Level-3-b.json". The ending is added afterwards and keeps its dot.
        Directory.CreateDirectory(folder);
        return Path.Combine(folder, string.Concat(name.Select(c => char.IsLetterOrDigit(c) || c is '-' or '_' ? c : '-')) + ending);
    }
}
