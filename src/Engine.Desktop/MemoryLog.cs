namespace Corvane.Engine.Desktop;

/// <summary>
/// Records the program's memory in megabytes: the total, the part managed by the runtime, and textures. In a long run the interval grows, so that the
/// list stays short.
/// </summary>
public sealed class MemoryLog
{
    private const int Most = 24;

    private readonly List<(int Resident, int Managed, int Pictures)> looks = [];
    private double next;

    /// <summary>Seconds of game time between two entries. The first is at the start.</summary>
    public double Interval { get; private set; } = 60;
    public IEnumerable<int> Resident => looks.Select(l => l.Resident);
    public IEnumerable<int> Managed => looks.Select(l => l.Managed);
    public IEnumerable<int> Pictures => looks.Select(l => l.Pictures);

    /// <summary>Call this in each frame.</summary>
    public void Look(double now, long pictures = 0)
    {
        if (now < next) return;
        if (looks.Count == Most)
        {
            for (int i = 1; i <= Most / 2; i++) looks.RemoveAt(i);
            Interval *= 2;
        }
        else looks.Add((Megabytes(Environment.WorkingSet), Megabytes(GC.GetGCMemoryInfo().TotalCommittedBytes), Megabytes(pictures)));
        next = looks.Count * Interval;
    }

    private static int Megabytes(long bytes) => (int)(bytes >> 20);
}
