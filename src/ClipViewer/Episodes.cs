/*
 * Joins sightings made frame by frame into episodes and prints a table with one row per kind. See
 * keeps one running episode for each pair of what and who, and a gap between calls moves it to the
 * finished list. Print ends those still running, so it belongs after the last frame.
 */
namespace Corvane.Dravolin.ClipViewer;

/// <summary>Counts events that last: how often each was seen, the total time, and the longest one.</summary>
internal sealed class Episodes
{
    private const double Pause = 0.1;
    /// <summary>Seconds. Shorter events are hardly noticeable.</summary>
    private const double Long = 0.3;

    private readonly Dictionary<(string What, string Who), (double From, double Last)> open = [];
    private readonly List<(string What, string Who, double From, double Seconds)> all = [];

    /// <summary>Call this in every frame in which it happens.</summary>
    public void See(string what, string who, double now, float dt)
    {
        double from = now;
        if (open.TryGetValue((what, who), out var known))
        {
            // Last is the end of the latest frame seen. After a sighting at 2.00 with dt 0.02, one
            // at 2.08 continues the episode, while one at 2.15 closes it at 0.02 s.
            if (now - known.Last < Pause) from = known.From;
            else Close((what, who), known);
        }
        open[(what, who)] = (from, now + dt);
    }

    private void Close((string What, string Who) key, (double From, double Last) seen) =>
        all.Add((key.What, key.Who, seen.From, seen.Last - seen.From));

    public void Print(bool onlyLong = false)
    {
        foreach ((var key, var seen) in open) Close(key, seen);
        open.Clear();
        // Happens before the grouping, so counts and totals leave the short ones out too.
        if (onlyLong) all.RemoveAll(static e => e.Seconds <= Long);
        foreach (var kind in all.GroupBy(e => e.What).OrderByDescending(k => k.Sum(e => e.Seconds)))
        {
            string longest = string.Join(", ",
                kind.OrderByDescending(e => e.Seconds).Take(6).Select(e => $"{e.Who}@{e.From:0.0} ({e.Seconds:0.0} s)"));
            Console.WriteLine($"{kind.Count(),5} x, {kind.Sum(e => e.Seconds),6:0.0} s, "
                + $"{kind.Count(e => e.Seconds > Long),3} long  {kind.Key,-52} {longest}");
        }
    }
}
