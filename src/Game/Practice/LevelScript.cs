using System.Globalization;

namespace Corvane.Dravolin.Practice;

/// <summary>What the rules of a level need in its file: names separated by spaces. "guards:2" means at least two of them.</summary>
public sealed record Needs(string Places = "", string Zones = "", string Props = "", string Numbers = "")
{
    /// <summary>Which sections of the file lack something, and what.</summary>
    public IEnumerable<(string Member, string Fault)> MissingIn(LevelLayout level) =>
    [
        .. Missing("places", Places, level.Places.Select(p => p.Name)),
        .. Missing("zones", Zones, level.Zones.Select(z => z.Name)),
        .. Missing("props", Props, level.Props.SelectMany(p => Enumerable.Repeat(p.Name, p.Count))),
        .. Missing("numbers", Numbers, level.Numbers.Keys),
    ];

    private static IEnumerable<(string, string)> Missing(string member, string needs, IEnumerable<string> there)
    {
        foreach (string need in needs.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] parts = need.Split(':');
            int least = parts.Length > 1 ? int.Parse(parts[1], CultureInfo.InvariantCulture) : 1, count = there.Count(name => name == parts[0]);
            if (count >= least) continue;
            yield return (member, $"the rules need {least} named '{parts[0]}', there {(count == 1 ? "is" : "are")} {count}: add them");
        }
    }
}

/// <summary>The rules of a level, by the name used in the files of content/Levels.</summary>
public sealed record LevelScript(string Name, Func<PratciseData> Make, Needs Needs);
