namespace Corvane.Engine.Desktop;

/// <summary>How long frames took. They are counted in bins, each a hundredth wider than the one before, so a run may last for ever.</summary>
public sealed class FrameTimes
{
    private const double Shortest = 0.001, Step = 1.01;

    /// <summary>Up to half a second; the last bin is for all that took longer.</summary>
    private readonly long[] bins = new long[1320];

    public long Count { get; private set; }

    public void Add(double milliseconds)
    {
        double bin = Math.Log(Math.Max(milliseconds, Shortest) / Shortest) / Math.Log(Step);
        bins[(int)Math.Min(bin, bins.Length - 1)]++;
        Count++;
    }

    /// <summary>Milliseconds that this share of all frames stayed below; 0 before the first frame.</summary>
    public double At(double share)
    {
        if (Count == 0) return 0;
        long left = (long)(share * (Count - 1));
        int bin = 0;
        while (bin < bins.Length - 1 && (left -= bins[bin]) >= 0) bin++;
        return Shortest * Math.Pow(Step, bin + 0.5);
    }
}
