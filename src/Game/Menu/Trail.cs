namespace Corvane.Dravolin.Menu;

/// <summary>The places from which the player was led elsewhere. Back leads through them again, also after matches.</summary>
internal sealed class Trail : Component
{
    private readonly List<Spot> places = [];

    public static Trail Instance => GameInfo.Instance.Object.Get<Trail>() ?? GameInfo.Instance.Object.Add<Trail>();

    /// <summary>Whoever is led to where he has been is back there.</summary>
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
