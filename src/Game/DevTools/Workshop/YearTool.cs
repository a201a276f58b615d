/*
 * Simulates 365 evenings for each entry of Habits.All and condenses them into tables. All the work
 * happens inside Open, before it returns, which is why IsOver is simply true. Live gives each
 * player a temporary save folder and a world with its own clock, and collects one Day per evening.
 * Tell then turns the days into rows for the JSON file and the console.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Corvane.Dravolin.DevTools.Year;

namespace Corvane.Dravolin.DevTools.Workshop;

/// <summary>A year of evenings for players of each skill level. Shows when there is nothing new, nothing to win and nothing to buy.</summary>
public sealed class YearTool : IObserver
{
    private const int Days = 365;
    private static readonly DateTime Begin = new(2027, 1, 4, 19, 0, 0, DateTimeKind.Utc);

    private readonly JsonObject tables = [];

    public bool IsOver => true;

    public static IObserver Open(World world, string folder)
    {
        var tool = new YearTool();
        foreach (Habits his in Habits.All) tool.tables[his.Name] = Live(his, world);
        // The simulation works through World.Current, so the caller's world has to become current
        // again before the game goes on.
        world.MakeCurrent();
        Workbench.Write(folder, "year", tool.tables);
        return tool;
    }

    /// <summary>
    /// Cloned because a JsonNode can have only one parent, and the report may be written more than
    /// once.
    /// </summary>
    public void WriteInto(JsonObject report) => report["year"] = tables.DeepClone();

    /// <summary>Each player gets his own world, with a calendar that can be advanced.</summary>
    private static JsonArray Live(Habits his, World world)
    {
        DirectoryInfo saves = Directory.CreateTempSubdirectory("dravolin-year-");
        try
        {
            var clock = new HeadlessPlatform { DataFolder = saves.FullName };
            _ = new World(platform: clock, content: world.Content);
            var player = new YearPlayer(his, clock);
            HashSet<string> met = [];
            List<Day> days = [];
            for (int day = 0; day < Days; day++)
            {
                // Each evening starts at the same hour, wherever the clock stopped on the evening
                // before.
                clock.UtcNow = Begin.AddDays(day);
                days.Add(player.PlayEvening(met));
            }
            // Must happen while this player's world is current and his folder exists, as Tell
            // still asks CosmeticsProgress for the next kit.
            return Tell(his, days);
        }
        finally
        {
            saves.Delete(recursive: true);
        }
    }

    /// <summary>One row for each day of the first week, then for three weeks, then for months.</summary>
    private static JsonArray Tell(Habits his, List<Day> days)
    {
        JsonArray table = [];
        Console.WriteLine($"{his.Name,-9}  coins   new  awards  least  gifts  bought  won  league  dull  in a row  empty  in vain");
        for (int from = 0, to; from < days.Count; from = to)
        {
            // With 365 days this makes 7 single days, 3 weeks and 12 longer rows. The last of them
            // holds only days 359 to 365, because Math.Min cuts it at the end of the list.
            to = Math.Min(days.Count, from + (from < 7 ? 1 : from < 28 ? 7 : 30));
            Day[] some = [.. days[from..to]];
            // Most values are averages per day, but "won" is a percentage of all matches in the
            // row, where Math.Max avoids dividing by zero if there were none. "league" is the
            // state on the last day. "dullInARow" starts from zero in each row, so a run that
            // crosses two rows is split.
            JsonObject row = new()
            {
                ["days"] = from + 1 == to ? $"{to}" : $"{from + 1}-{to}",
                ["coins"] = Math.Round(some.Average(d => d.Coins)),
                ["new"] = Math.Round(some.Average(d => d.New), 1),
                ["awards"] = Math.Round(some.Average(d => d.Awards), 1),
                ["leastAwards"] = some.Min(d => d.Awards),
                ["gifts"] = Math.Round(some.Average(d => d.Gifts), 1),
                ["bought"] = Math.Round(some.Average(d => d.Bought.Count), 1),
                ["won"] = Math.Round(100.0 * some.Sum(d => d.Wins) / Math.Max(1, some.Sum(d => d.Matches))),
                ["league"] = some[^1].League,
                ["dullDays"] = some.Count(d => d.IsDull),
                ["dullInARow"] = LongestRun(some),
                ["emptyDays"] = some.Count(d => d.IsEmpty),
                ["minutesInVain"] = Math.Round(some.Max(d => d.InVain.TotalMinutes)),
            };
            table.Add(row);
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{row["days"],-9} {row["coins"],6} {row["new"],5} {row["awards"],7}" +
                $" {row["leastAwards"],6} {row["gifts"],6} {row["bought"],7} {row["won"],3}% {row["league"],7}" +
                $" {row["dullDays"],5} {row["dullInARow"],9} {row["emptyDays"],6} {row["minutesInVain"],4} min"));
        }
        foreach ((string what, int price, TimeSpan at) in days[0].Bought) Console.WriteLine($"  {at:h\\:mm}  {what} for {price}");
        // FindLastIndex gives -1 if he has never bought anything, which becomes day 0.
        int last = days.FindLastIndex(d => d.Bought.Count > 0) + 1;
        string next = CosmeticsProgress.Instance.NextKit is { } kit ? $"{kit.Name} for {kit.Price} is next" : "all kits are his";
        Console.WriteLine($"  last bought on day {last}; {next}");
        return table;
    }

    /// <summary>The longest run of dull days.</summary>
    private static int LongestRun(Day[] days)
    {
        // Dull, dull, not dull, dull makes run 1, 2, 0, 1, and the result is 2.
        int longest = 0, run = 0;
        foreach (Day day in days) longest = Math.Max(longest, run = day.IsDull ? run + 1 : 0);
        return longest;
    }
}
