using System.Text.Json.Nodes;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>A tool for developers.</summary>
/// <param name="Answers">The kind of question that it is there for.</param>
/// <param name="Open">Where it writes to is the second value.</param>
public sealed record Tool(string Name, string Answers, Func<World, string, IObserver> Open);

/// <summary>All tools for developers, opened with `--workshop NAME`.</summary>
public static class Workbench
{
    public static readonly Tool[] Tools =
    [
        new("ball", "does the ball fly as the table foretells? Writes the table; then shoot yourself", static (world, folder) =>
            TrainingGround.Open(world, play => new TrajectorySamples { Scene = play, Folder = folder })),
        new("passes", "how far, how long, how high is a pass? Writes passes from 3 to 101 units", static (world, folder) =>
            TrainingGround.Open(world, play => new ShotTest { Scene = play, Folder = folder })),
        new("moves", "what does his body do, and how long? Every state of a footballer, and his values while you steer him", static (world, folder) =>
            TrainingGround.Open(world, play => new MovesTool { Scene = play, Folder = folder })),
        new("kits", "which shirt can be read? Tries on all kits, and writes a picture of each", KitSnapshot.Open),
        new("levels", "how does that level play? A list of all, one click away", static (world, _) => LevelsDebugUI.Open(world)),
        new("level-starts", "which level starts slowest? Starts them all, one after another",
            static (world, folder) => LevelStarts.Open(world, folder)),
        new("screens", "what does a screen of the menu cost, does it open without a hitch? Opens them all", ScreenCosts.Open),
        new("year", "does the game grow dull? Lives a year of evenings as players of three skills, and tells what each day brought", YearTool.Open),
        new("numbers", "what does a frame cost? A match with time, memory and statistics on the screen",
            static (world, _) => NumbersTool.Open(world)),
    ];

    public static Tool? Find(string name) => Array.Find(Tools, t => t.Name == name);

    /// <summary>A table for people and programs; where it lies is told.</summary>
    public static void Write(string folder, string name, JsonNode table)
    {
        string file = FileIn(folder, name, ".json");
        File.WriteAllText(file, table.ToJsonString(new() { WriteIndented = true }) + "\n");
        Console.WriteLine($"written: {file}");
    }

    /// <summary>A name out of the game's data becomes the name of a file in this folder, and of no other place.</summary>
    public static string FileIn(string folder, string name, string ending)
    {
        Directory.CreateDirectory(folder);
        return Path.Combine(folder, string.Concat(name.Select(c => char.IsLetterOrDigit(c) || c is '-' or '_' ? c : '-')) + ending);
    }
}
