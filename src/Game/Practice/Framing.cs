using Corvane.Dravolin.Match.Cameras;
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// Keeps everything that matters in the picture, clear of counters and buttons, and as large as possible. The follow camera looks at this object from
/// a fixed side, so each place only limits how far to the side (x) and how far ahead (z) the object may be.
/// </summary>
internal sealed class Framing(Camera camera, CameraMode mode) : Component
{
    // Fields of view in degrees.
    private const float Narrowest = 22;
    private const float Widest = 38;
    private const float WidestToRead = 54; // while the instructions are shown
    private const float Precision = 0.2f;

    private const float Glide = 6; // the share of the remaining way that the camera covers each second
    /// <summary>Seconds by which the camera lags behind a runner.</summary>
    public const float Lag = 1 / Glide;
    // Zooming in is this much slower than zooming out: a zone must not slide away under the pointer of a player who aims at it.
    private const float ZoomInPace = 0.15f;

    // The usable part of the picture, as shares of half its size, measured from the centre.
    private const float Up = 0.72f; // below the counters
    private const float Foot = 0.76f;
    private const float FootOverButtons = 0.42f; // above the touch buttons
    private const float FootToRead = 0.5f; // above the prompt
    private const float Aside = 0.9f;
    private const float MustAside = 0.78f; // for the player and the ball: the camera lags behind a runner
    private const float LeftToRead = 0.28f; // right of the instructions
    private const float OverWords = 0.1f; // anything higher than this is above the instructions

    private const float LowInPicture = 0.94f; // 0 to 1: players stand low, so that the stands show above them and not grass in front
    private const float HardlySmaller = 0.88f;
    private const float HeadHeight = 3.6f;
    private const float CurtainHeight = 3;

    private readonly record struct Stretch(float Low, float High)
    {
        public static readonly Stretch All = new(float.MinValue, float.MaxValue);
        public float Middle => (Low + High) / 2;
        public bool IsPossible => Low <= High;
        public Stretch Within(float low, float high) => new(MathF.Max(Low, low), MathF.Min(High, high));
        /// <summary>The closest possible value.</summary>
        public float Nearest(float to) => IsPossible ? Math.Clamp(to, Low, High) : Middle;
    }

    /// <summary>The first player counts as two places: feet and head.</summary>
    private const int FirstPlaces = 2;

    /// <summary>Places in the camera's directions: x to the right, z ahead.</summary>
    private readonly List<Vector3> places = [];
    private readonly Matrix4x4 turn = Matrix4x4.CreateRotationY(-mode.RotationOffset.Y * Mathx.Deg2Rad);
    private readonly float sin = MathF.Sin(mode.RotationOffset.X * Mathx.Deg2Rad), cos = MathF.Cos(mode.RotationOffset.X * Mathx.Deg2Rad);
    private Vector3 away;
    /// <summary>The first places that must be in the picture, and the first ones that must not be behind the instructions.</summary>
    private int essential, beside;
    private float widest = Widest, foot = Foot;

    /// <summary>Starts a new picture with what must always be visible: the controlled player and the ball.</summary>
    /// <param name="hasButtons">The touch stick and buttons cover the lower corners.</param>
    public void Begin(Vector3 first, bool hasButtons, params ReadOnlySpan<Vector3> others)
    {
        places.Clear();
        away = Vector3.Transform(mode.DistanceOffset, turn);
        Add(first);
        foreach (Vector3 other in others) See(other.Flat());
        essential = places.Count;
        (widest, foot, beside) = (Widest, hasButtons ? FootOverButtons : Foot, 0);
    }

    /// <summary>Adds a player from feet to head, or something else that stands on the pitch.</summary>
    public void Add(Vector3 place, float height = HeadHeight)
    {
        See(place.Flat());
        See(place with { Y = height });
    }

    /// <summary>Adds a player who must be visible too, because the user may pass to him. Call this before adding anything else.</summary>
    public void Keep(Vector3 place)
    {
        See(place.Flat());
        essential = places.Count;
    }

    private void See(Vector3 place) => places.Add(Vector3.Transform(place, turn));

    /// <summary>Adds a whole zone, with the curtain of light over its far edge.</summary>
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
    /// Makes room for the instructions on the left and at the bottom; the picture may show more than usual. Places added after this call may be
    /// behind the text.
    /// </summary>
    public void MakeRoom() => (widest, foot, beside) = (WidestToRead, FootToRead, places.Count);

    /// <param name="share">How far to move from the last picture to this one. 1 cuts.</param>
    public void Show(float share = 1)
    {
        float near = Narrowest, lens = widest;
        while (lens - near > Precision)
        {
            float between = (near + lens) / 2;
            if (Fits(between, places.Count, out _)) lens = between; else near = between;
        }
        while (lens < WidestToRead && !Fits(lens, essential, out _)) lens += Precision; // the player and the ball are far apart
        if (beside > 0) lens = FromNearby(lens);
        Fits(lens, places.Count, out float all);
        // A ball cleared far away may leave the picture, the player may not.
        float z = Ahead(lens, FirstPlaces).Nearest(Ahead(lens, essential).Nearest(all));
        float x = Across(lens, FirstPlaces, z).Nearest(Across(lens, essential, z).Nearest(Across(lens, places.Count, z).Middle));
        Object.Position = Vector3.Transform(new Vector3(x, 0, z), Matrix4x4.Transpose(turn));
        if (share < 1 && lens < camera.FieldOfView) share *= ZoomInPace;
        camera.FieldOfView = Mathx.Lerp(camera.FieldOfView, lens, share);
    }

    /// <summary>
    /// A long lens from far away would put all players at the upper edge, above an empty lawn. A wider lens from nearby shows them hardly smaller,
    /// with the stands behind them.
    /// </summary>
    private float FromNearby(float lens)
    {
        float least = SizeWith(lens) * HardlySmaller;
        while (lens < Widest && SizeWith(lens + 1) >= least) lens++;
        return lens;
    }

    /// <summary>How large the first player appears. 0 if not everything fits.</summary>
    private float SizeWith(float lens)
    {
        if (!Fits(lens, places.Count, out float look)) return 0;
        float depth = (away.Y - places[0].Y) * sin + (places[0].Z - look - away.Z) * cos;
        return 1 / (depth * MathF.Tan(lens / 2 * Mathx.Deg2Rad));
    }

    public void Follow() => Show(Mathx.Clamp01(Glide * Time.DeltaTime));

    /// <param name="look">How far ahead the camera looks. While the instructions are shown, as far as possible, to show more of the stands.</param>
    private bool Fits(float lens, int count, out float look)
    {
        Stretch z = Ahead(lens, count);
        look = Mathx.Lerp(z.Low, z.High, LowInPicture);
        if (!z.IsPossible) return false;
        if (beside == 0) return Across(lens, count, look).IsPossible;
        for (look = z.High; look > z.Low; look--)
            if (Across(lens, count, look).IsPossible) return true;
        look = z.Low;
        return Across(lens, count, look).IsPossible;
    }

    /// <summary>How far ahead the camera may look so that the first places are neither above nor below the picture.</summary>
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

        // Where a line of sight at this height of the picture meets the ground: distance ahead for each unit of camera height.
        float Reach(float height) => (cos + height * sin) / MathF.Max(sin - height * cos, 0.001f);
    }

    /// <summary>How far to the side the camera may look when it looks this far ahead.</summary>
    private Stretch Across(float lens, int count, float lookAhead)
    {
        float half = MathF.Tan(lens / 2 * Mathx.Deg2Rad), wide = half * Input.ScreenSize.X / Input.ScreenSize.Y;
        Stretch x = Stretch.All;
        for (int i = 0; i < count; i++)
        {
            float below = away.Y - places[i].Y, ahead = places[i].Z - lookAhead - away.Z;
            float depth = below * sin + ahead * cos, up = (ahead * sin - below * cos) / (depth * half);
            float aside = i < essential ? MustAside : Aside, left = i < beside && up < OverWords ? LeftToRead : aside;
            x = x.Within(places[i].X - depth * wide * aside, places[i].X + depth * wide * left);
        }
        return x;
    }
}
