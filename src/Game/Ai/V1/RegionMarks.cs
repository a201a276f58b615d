namespace Corvane.Dravolin.Ai.V1;

/// <summary>The players who have chosen a cell.</summary>
public sealed class RegionMark<T>(int regionIndex) where T : class
{
    private const int TeamSize = 11;
    private readonly List<T> whoMarkedIt = new(TeamSize);

    public int RegionIndex => regionIndex;
    /// <summary>The cell is reserved for one player.</summary>
    public bool IsLocked { get; private set; }
    public int MarkedCount => whoMarkedIt.Count;

    /// <returns>Whether more than one player wants the cell now.</returns>
    public bool Mark(T who)
    {
        if (IsLocked) return false;
        whoMarkedIt.Add(who);
        return whoMarkedIt.Count > 1;
    }

    public T? GetMarkee(int i) => i < whoMarkedIt.Count ? whoMarkedIt[i] : null;

    /// <param name="unmarked">Receives the players who must choose another cell.</param>
    public void LockFor(T who, List<T> unmarked)
    {
        foreach (T other in whoMarkedIt)
            if (other != who) unmarked.Add(other);
        Clear();
        Mark(who);
        IsLocked = true;
    }

    public void Clear()
    {
        whoMarkedIt.Clear();
        IsLocked = false;
    }
}

/// <summary>The cells that the players of a team have chosen, so that no two run to the same one.</summary>
public sealed class RegionMarks<T>(int numRegions) where T : class
{
    private readonly RegionMark<T>[] marks = [.. Enumerable.Range(0, numRegions).Select(i => new RegionMark<T>(i))];
    private readonly List<int> marked = [], overmarked = [];

    public void MarkRegion(Region region, T who)
    {
        marked.Add(region.Index);
        if (marks[region.Index].Mark(who)) overmarked.Add(region.Index);
    }

    public bool RegionsAreOvermarked => overmarked.Count > 0;
    /// <summary>In the order in which they became contested. A cell is listed once for each additional player.</summary>
    public IEnumerable<RegionMark<T>> OvermarkedRegions => overmarked.Select(i => marks[i]);

    public bool RegionIsLocked(int index) => marks[index].IsLocked;
    public T? GetLockee(Region region) => marks[region.Index] is { IsLocked: true } mark ? mark.GetMarkee(0) : null;

    public void Clear()
    {
        foreach (int i in marked) marks[i].Clear();
        marked.Clear();
        overmarked.Clear();
    }
}
