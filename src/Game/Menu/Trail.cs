namespace Corvane.Dravolin.Menu;

/// <summary>Places from which the player was led elsewhere. Going back leads through them again, even after matches.</summary>
internal sealed class Trail : Component
{
    private readonly List<Spot> places = [];

    public static Trail Instance => GameInfo.Instance.Object.Get<Trail>() ?? GameInfo.Instance.Object.Add<Trail>();

    /// <summary>If the player is led to a place where he has been, everything after it is forgotten.</summary>
    public void Lead(Spot from, Spot to)
    {
        int known = places.FindIndex(p => (p.Context, p.Mode) == (to.Context, to.Mode));
        if (known >= 0) places.RemoveRange(known, places.Count - known);
        else if (from.Context != MenuContext.None) places.Add(from);
    }

    public bool TakeLast(out Spot place)
    {
        place = places.LastOrDefault();
        if (places.Count == 0) return false;
        places.RemoveAt(places.Count - 1);
        return true;
    }

    public void Forget() => places.Clear();
}
