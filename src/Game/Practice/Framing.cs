using Corvane.Dravolin.Match.Cameras;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// Keeps whoever counts in the picture, clear of counters and buttons, and as large as that allows. The follow camera looks at its
/// object, from a fixed side: so each place asks only for a stretch to its side (x) and one ahead (z) where that object may be.
/// </summary>
internal sealed class Framing(Camera camera, CameraMode mode) : Component
{
    private const float Narrowest = 22, Widest = 38, WidestToRead = 54, Glide = 6;
    /// <summary>So many seconds it comes after whoever runs.</summary>
    public const float Late = 1 / Glide;
    /// <summary>
    /// The lens widens at once and narrows slowly: whoever points at a field must not see it slide away under the pointer.
    /// </summary>
    private const float ComesNearer = 0.15f;
    /// <summary>Parts of the half picture, from its middle: up to the counters, the buttons and the sides.</summary>
    private const float Up = 0.72f, Foot = 0.76f, Aside = 0.9f;
    /// <summary>All stand rather low in the picture: stands over their heads are worth more than grass before their feet.</summary>
    private const float Low = 0.94f;
    /// <summary>Nearer to the middle: the camera comes a little late after a man who runs.</summary>
    private const float MustAside = 0.78f;
    /// <summary>Where the thumb's buttons cover the foot; with a prompt there, and words at the left.</summary>
    private const float FootOverButtons = 0.42f, FootToRead = 0.5f, LeftToRead = 0.28f;
    /// <summary>Whatever is higher up may stand at the left: the words end below it.</summary>
    private const float OverWords = 0.1f;
    private const float HardlySmaller = 0.88f;
    private const float HeadHeight = 3.6f, CurtainHeight = 3, Precision = 0.2f;

    private readonly record struct Stretch(float Low, float High)
    {
        public static readonly Stretch All = new(float.MinValue, float.MaxValue);
        public float Middle => (Low + High) / 2;
        public bool IsPossible => Low <= High;
        public Stretch Within(float low, float high) => new(MathF.Max(Low, low), MathF.Min(High, high));
        /// <summary>As near as this one lets it come.</summary>
        public float Nearest(float to) => IsPossible ? Math.Clamp(to, Low, High) : Middle;
    }

    /// <summary>What comes first, with feet and head.</summary>
    private const int FirstPlaces = 2;

    /// <summary>As the camera sees them: x to the right, z ahead.</summary>
    private readonly List<Vector3> places = [];
    private readonly Matrix4x4 turn = Matrix4x4.CreateRotationY(-mode.RotationOffset.Y * Mathx.Deg2Rad);
    private readonly float sin = MathF.Sin(mode.RotationOffset.X * Mathx.Deg2Rad), cos = MathF.Cos(mode.RotationOffset.X * Mathx.Deg2Rad);
    private Vector3 away;
    /// <summary>So many of them, from the first, must be in the picture, and so many beside the words.</summary>
    private int musts, beside;
    private float widest = Widest, foot = Foot;

    /// <summary>These are there even when the others run too far apart: whom the user steers and the ball.</summary>
    /// <param name="hasButtons">Stick and buttons cover the lower corners.</param>
    public void Begin(Vector3 first, bool hasButtons, params ReadOnlySpan<Vector3> others)
    {
        places.Clear();
        away = Vector3.Transform(mode.DistanceOffset, turn);
        Add(first);
        foreach (Vector3 other in others) See(other.Flat());
        musts = places.Count;
        (widest, foot, beside) = (Widest, hasButtons ? FootOverButtons : Foot, 0);
    }

    /// <summary>A man from his feet to his head, or something else that stands there.</summary>
    public void Add(Vector3 place, float height = HeadHeight)
    {
        See(place.Flat());
        See(place with { Y = height });
    }

    /// <summary>Told before all others: he must be there, too, for the user may pass to him.</summary>
    public void Keep(Vector3 place)
    {
        See(place.Flat());
        musts = places.Count;
    }

    private void See(Vector3 place) => places.Add(Vector3.Transform(place, turn));

    /// <summary>A whole field on the grass, with the light over its far edge.</summary>
    public void Add(PratciseCheckpoint zone)
    {
        Vector3 x = new(zone.Size.X / 2, 0, 0), z = new(0, 0, zone.Size.Y / 2);
        foreach (Vector3 corner in (ReadOnlySpan<Vector3>)[-x - z, x - z, -x + z, x + z])
        {
            bool isFar = Vector3.Dot(corner, -mode.DistanceOffset) > 0;
            See(zone.Position + corner + new Vector3(0, isFar ? CurtainHeight : 0, 0));
        }
    }

    /// <summary>
    /// A picture to read before play begins: it may show more, and has room at the left and at the foot. What is added after this
    /// may reach under the words.
    /// </summary>
    public void MakeRoom() => (widest, foot, beside) = (WidestToRead, FootToRead, places.Count);

    /// <param name="share">Of the way from the last picture to this one: 1 is a cut.</param>
    public void Show(float share = 1)
    {
        float near = Narrowest, lens = widest;
        while (lens - near > Precision)
        {
            float between = (near + lens) / 2;
            if (Fits(between, places.Count, out _)) lens = between; else near = between;
        }
        while (lens < WidestToRead && !Fits(lens, musts, out _)) lens += Precision; // he and the ball are far apart
        if (beside > 0) lens = FromNearby(lens);
        Fits(lens, places.Count, out float all);
        // A ball cleared far away may leave the picture, he may not.
        float z = Ahead(lens, FirstPlaces).Nearest(Ahead(lens, musts).Nearest(all));
        float x = Across(lens, FirstPlaces, z).Nearest(Across(lens, musts, z).Nearest(Across(lens, places.Count, z).Middle));
        Object.Position = Vector3.Transform(new Vector3(x, 0, z), Matrix4x4.Transpose(turn));
        if (share < 1 && lens < camera.FieldOfView) share *= ComesNearer;
        camera.FieldOfView = Mathx.Lerp(camera.FieldOfView, lens, share);
    }

    /// <summary>
    /// A long lens from far away would put all of them at the upper edge, over an empty lawn. From nearby with a wider one they are
    /// hardly smaller, and the stands are seen behind them.
    /// </summary>
    private float FromNearby(float lens)
    {
        float least = SizeWith(lens) * HardlySmaller;
        while (lens < Widest && SizeWith(lens + 1) >= least) lens++;
        return lens;
    }

    /// <summary>How large the first man is seen; 0: they do not all fit.</summary>
    private float SizeWith(float lens)
    {
        if (!Fits(lens, places.Count, out float look)) return 0;
        float depth = (away.Y - places[0].Y) * sin + (places[0].Z - look - away.Z) * cos;
        return 1 / (depth * MathF.Tan(lens / 2 * Mathx.Deg2Rad));
    }

    public void Follow() => Show(Mathx.Clamp01(Glide * Time.DeltaTime));

    /// <param name="look">So far ahead. A picture to read shows as much of the stands as it can.</param>
    private bool Fits(float lens, int count, out float look)
    {
        Stretch z = Ahead(lens, count);
        look = Mathx.Lerp(z.Low, z.High, Low);
        if (!z.IsPossible) return false;
        if (beside == 0) return Across(lens, count, look).IsPossible;
        for (look = z.High; look > z.Low; look--)
            if (Across(lens, count, look).IsPossible) return true;
        look = z.Low;
        return Across(lens, count, look).IsPossible;
    }

    /// <summary>How far ahead the camera may look with this lens, so that the first places are neither above the picture nor below it.</summary>
    private Stretch Ahead(float lens, int count)
    {
        float half = MathF.Tan(lens / 2 * Mathx.Deg2Rad);
        float top = Reach(half * Up), low = Reach(-half * foot);
        Stretch z = Stretch.All;
        for (int i = 0; i < count; i++)
        {
            float from = places[i].Z - away.Z, below = away.Y - places[i].Y;
            z = z.Within(from - below * top, from - below * low);
        }
        return z;

        // So far before the camera, for each unit that it is higher, lies what is seen there; over the horizon nothing does.
        float Reach(float height) => (cos + height * sin) / MathF.Max(sin - height * cos, 0.001f);
    }

    /// <summary>And how far to the side, if it looks so far ahead.</summary>
    private Stretch Across(float lens, int count, float lookAhead)
    {
        float half = MathF.Tan(lens / 2 * Mathx.Deg2Rad), wide = half * Input.ScreenSize.X / Input.ScreenSize.Y;
        Stretch x = Stretch.All;
        for (int i = 0; i < count; i++)
        {
            float below = away.Y - places[i].Y, ahead = places[i].Z - lookAhead - away.Z;
            float depth = below * sin + ahead * cos, up = (ahead * sin - below * cos) / (depth * half);
            float aside = i < musts ? MustAside : Aside, left = i < beside && up < OverWords ? LeftToRead : aside;
            x = x.Within(places[i].X - depth * wide * aside, places[i].X + depth * wide * left);
        }
        return x;
    }
}
