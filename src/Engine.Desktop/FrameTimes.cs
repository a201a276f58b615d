namespace Corvane.Engine.Desktop;

/// <summary>Statistics of frame times. They are counted in bins, each 1 % wider than the last, so a run can last forever.</summary>
public sealed class FrameTimes
{
    private const double Shortest = 0.001, Step = 1.01;

    /// <summary>Up to half a second. The last bin contains all longer frames.</summary>
    private readonly long[] bins = new long[1320];

    public long Count { get; private set; }

    public void Add(double milliseconds)
    {
        double bin = Math.Log(Math.Max(milliseconds, Shortest) / Shortest) / Math.Log(Step);
        bins[(int)Math.Min(bin, bins.Length - 1)]++;
        Count++;
    }

    /// <summary>The time in milliseconds that this share of frames stayed below. 0 before the first frame.</summary>
    public double At(double share)
    {
        if (Count == 0) return 0;
        long left = (long)(share * (Count - 1));
        int bin = 0;
        while (bin < bins.Length - 1 && (left -= bins[bin]) >= 0) bin++;
        return Shortest * Math.Pow(Step, bin + 0.5);
    }
}
