/*
 * Keeps a list of "name@seconds" entries for each event text. See adds to it, and Count and Print
 * take the length of a list as the number of events.
 */
using System.Globalization;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>Counts momentary events: how often each was seen, who was involved and when.</summary>
internal sealed class Sightings
{
    private const int Told = 8;

    private readonly Dictionary<string, List<string>> all = [];

    public void See(string what, Man man, double when)
    {
        // The list is created at the first sighting, so a kind that never occurred is missing from
        // the print.
        if (!all.TryGetValue(what, out List<string>? some)) all[what] = some = [];
        some.Add(string.Create(CultureInfo.InvariantCulture, $"{man.Name}@{when:0.00}"));
    }

    public int Count(Func<string, bool> what) => all.Where(a => what(a.Key)).Sum(a => a.Value.Count);

    /// <param name="played">Seconds of play.</param>
    public void Print(double played)
    {
        // Most frequent first: 30 sightings in 600 s are 3.00 a minute. Only the first eight are
        // named.
        foreach ((string what, List<string> some) in all.OrderByDescending(a => a.Value.Count))
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{some.Count,5} x {some.Count / played * 60,6:0.00} a minute  {what,-60} {string.Join(' ', some.Take(Told))}"));
    }
}
