using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Finds two men who change sides so fast and so close that they seem to run through each other: what was before him is behind him
/// a moment later, and there was no room for it; or they melt together in the picture and come out on the other side.
/// </summary>
internal sealed class Crossings
{
    /// <summary>Frames in which it happens, and from how many degrees on they have changed sides.</summary>
    private const int Moment = 18;
    private const float Round = 120;
    /// <summary>Metres between their middles that two bodies on the run need.</summary>
    private const float Breadth = 0.9f;
    /// <summary>Units; whom one may reach within a moment.</summary>
    public const float Sight = 12;

    private readonly Dictionary<(SoccerPlayer, SoccerPlayer), Track> tracks = [];

    private sealed class Track
    {
        public readonly Vector3[] Ways = new Vector3[Moment];
        public long Frame;
        public int Known;
        /// <summary>On which side the other one was in the picture when they began to hide each other; 0 while they do not.</summary>
        public float Side;
    }

    private Track Of(SoccerPlayer one, SoccerPlayer other) =>
        tracks.TryGetValue((one, other), out Track? track) ? track : tracks[(one, other)] = new Track();

    /// <summary>Metres that were between them when they have just changed sides in the flesh; otherwise none.</summary>
    /// <param name="apart">From one to the other, as they are drawn.</param>
    public float? Through(SoccerPlayer one, SoccerPlayer other, Vector3 apart, long frame)
    {
        Track track = Of(one, other);
        if (track.Frame != frame - 1) track.Known = 0;
        track.Frame = frame;
        Vector3 way = apart.Flat(), before = track.Ways[track.Known % Moment];
        track.Ways[track.Known++ % Moment] = way;
        if (track.Known <= Moment || Mathx.Angle(before, way) < Round) return null;
        float nearest = track.Ways.Min(w => w.Length()) / Skeleton.UnitsPerMetre;
        if (nearest >= Breadth) return null;
        track.Known = 0;
        return nearest;
    }

    /// <summary>Whether they have just come apart in the picture, each on the side where the other was.</summary>
    /// <param name="side">How far the other one is to the right of him in the picture.</param>
    public bool InPicture(SoccerPlayer one, SoccerPlayer other, bool hidden, float side)
    {
        Track track = Of(one, other);
        if (hidden)
        {
            if (track.Side == 0) track.Side = side;
            return false;
        }
        bool changed = track.Side * side < 0;
        track.Side = 0;
        return changed;
    }
}
