namespace Corvane.Engine.Desktop;

/// <summary>
/// How much memory the program takes over a run, in megabytes: all that lies in the machine's memory, the part that the
/// runtime manages, and the pictures. A long run is looked at less often, so that the list stays short.
/// </summary>
public sealed class MemoryLog
{
    private const int Most = 24;

    private readonly List<(int Resident, int Managed, int Pictures)> looks = [];
    private double next;

    /// <summary>Seconds of game time from one look to the next; the first is at the start.</summary>
    public double Interval { get; private set; } = 60;
    public IEnumerable<int> Resident => looks.Select(l => l.Resident);
    public IEnumerable<int> Managed => looks.Select(l => l.Managed);
    public IEnumerable<int> Pictures => looks.Select(l => l.Pictures);

    /// <summary>To be called in each frame.</summary>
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
