using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer.Measures;

/// <summary>
/// Finds pairs of players who seem to run through each other. Either they swap sides without enough room between them, or they merge in the picture
/// and come out on opposite sides.
/// </summary>
internal sealed class Crossings
{
    /// <summary>Number of frames in which they swap sides.</summary>
    private const int Moment = 18;
    private const float Round = 120;
    /// <summary>Metres that two running players need between their centres.</summary>
    private const float Breadth = 0.9f;
    /// <summary>Units. Only players this close can swap sides within that time.</summary>
    public const float Sight = 12;

    private readonly Dictionary<(SoccerPlayer, SoccerPlayer), Track> tracks = [];

    private sealed class Track
    {
        public readonly Vector3[] Ways = new Vector3[Moment];
        public long Frame;
        public int Known;
        /// <summary>On which side the other player was in the picture when they began to overlap. 0 while they don't.</summary>
        public float Side;
    }

    private Track Of(SoccerPlayer one, SoccerPlayer other) =>
        tracks.TryGetValue((one, other), out Track? track) ? track : tracks[(one, other)] = new Track();

    /// <summary>The distance in metres between them if they have just swapped sides, otherwise null.</summary>
    /// <param name="apart">Vector from one to the other, as they are drawn.</param>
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

    /// <summary>Whether they have just separated in the picture, each on the other's former side.</summary>
    /// <param name="side">How far the other one is to the right in the picture.</param>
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
