/*
 * Collects measured values by kind and prints the kinds with the largest sums. Note passes each
 * value to the Finding of its kind, which adds it to the running count and sum and separately
 * keeps a list of bad moments. Print cuts that list to the worst four.
 */
namespace Corvane.Dravolin.ClipViewer;

/// <summary>Counts how often something was seen, its average and its worst case.</summary>
internal sealed class Findings(string title)
{
    private sealed class Finding
    {
        public int Count;
        public double Sum;
        public readonly List<(float HowBad, double Time, string Who)> Worst = [];

        public void Add(float value, double time, string who)
        {
            Count++;
            Sum += value;
            // Values less than half a second apart for the same who share one entry, which keeps
            // the highest. After 3 at 10.0 and 5 at 10.3, only the 5 is listed, but Count is 2 and
            // Sum is 8.
            int same = Worst.FindIndex(w => w.Who == who && Math.Abs(w.Time - time) < 0.5);
            if (same >= 0)
            {
                if (Worst[same].HowBad >= value) return;
                Worst.RemoveAt(same);
            }
            Worst.Add((value, time, who));
            // Bounds the list: the 65th entry cuts it back to four.
            if (Worst.Count > 64) Trim();
        }

        public void Trim()
        {
            Worst.Sort((a, b) => b.HowBad.CompareTo(a.HowBad));
            if (Worst.Count > 4) Worst.RemoveRange(4, Worst.Count - 4);
        }
    }

    private readonly SortedDictionary<string, Finding> all = [];

    public void Note(string what, float value, double time, string who)
    {
        if (!all.TryGetValue(what, out Finding? finding)) all[what] = finding = new Finding();
        finding.Add(value, time, who);
    }

    public void Print()
    {
        Console.WriteLine($"\n{title}");
        foreach ((string what, Finding f) in all.OrderByDescending(f => f.Value.Sum).Take(45))
        {
            f.Trim();
            string worst = string.Join(", ", f.Worst.Select(w => $"{w.HowBad:0} {w.Who}@{w.Time:0.00}"));
            Console.WriteLine($"{f.Count,6} x {f.Sum / f.Count,7:0.0}  {what,-44} worst {worst}");
        }
    }
}
