using System.Numerics;
using Corvane.Dravolin.Match.Cameras;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Practice;

/// <summary>
/// Keeps whoever counts in the picture, clear of counters and buttons, and as large as that allows. The follow camera looks at its
/// object, from a fixed side: so each place asks only for a stretch to its side (x) and one ahead (z) where that object may be.
/// </summary>
internal sealed class Framing(Camera camera, CameraMode mode) : Component
{
    private const float Narrowest = 22, Widest = 38, WidestToRead = 54, Glide = 6;
    /// <summary>Parts of the half picture, from its middle: up to the counters, the buttons and the sides.</summary>
    private const float Up = 0.72f, Foot = 0.76f, Aside = 0.9f;
    /// <summary>Nearer to the middle: the camera comes a little late after a man who runs.</summary>
    private const float MustAside = 0.78f;
    /// <summary>Where the thumb's buttons cover the foot; with a prompt there, and words at the left.</summary>
    private const float FootOverButtons = 0.42f, FootToRead = 0.5f, LeftToRead = 0.28f;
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
    /// <summary>So many of them, from the first, must be in the picture, and so many beside the words.</summary>
    private int musts, beside;
    private float widest = Widest, foot = Foot;

    /// <summary>These two are there even when the others run too far apart: whom the user steers and the ball.</summary>
    /// <param name="hasButtons">Stick and buttons cover the lower corners.</param>
    public void Begin(Vector3 first, Vector3 second, bool hasButtons)
    {
        places.Clear();
        Add(first);
        See(second.Flat());
        musts = places.Count;
        (widest, foot, beside) = (Widest, hasButtons ? FootOverButtons : Foot, 0);
    }

    /// <summary>A man from his feet to his head.</summary>
    public void Add(Vector3 place)
    {
        See(place.Flat());
        See(place with { Y = HeadHeight });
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
            if (Fits(between, places.Count, out _, out _)) lens = between; else near = between;
        }
        while (lens < WidestToRead && !Fits(lens, musts, out _, out _)) lens += Precision; // he and the ball are far apart
        Fits(lens, places.Count, out Stretch x, out Stretch z);
        Fits(lens, musts, out Stretch mustX, out Stretch mustZ);
        Fits(lens, FirstPlaces, out Stretch firstX, out Stretch firstZ); // a ball cleared far away may leave the picture, he may not
        var middle = new Vector3(firstX.Nearest(mustX.Nearest(x.Middle)), 0, firstZ.Nearest(mustZ.Nearest(z.Middle)));
        Object.Position = Vector3.Transform(middle, Matrix4x4.Transpose(turn));
        camera.FieldOfView = Mathx.Lerp(camera.FieldOfView, lens, share);
    }

    public void Follow() => Show(Mathx.Clamp01(Glide * Time.DeltaTime));

    /// <summary>Where the camera may look with this lens, so that the first places are all in the picture.</summary>
    private bool Fits(float lens, int count, out Stretch x, out Stretch z)
    {
        Vector3 away = Vector3.Transform(mode.DistanceOffset, turn);
        (float sin, float cos) = MathF.SinCos(mode.RotationOffset.X * Mathx.Deg2Rad);
        float half = MathF.Tan(lens / 2 * Mathx.Deg2Rad), wide = half * Input.ScreenSize.X / Input.ScreenSize.Y;
        (x, z) = (Stretch.All, Stretch.All);
        for (int i = 0; i < count; i++)
        {
            Vector3 place = places[i];
            float below = away.Y - place.Y;
            z = z.Within(place.Z - away.Z - below * Ahead(half * Up), place.Z - away.Z - below * Ahead(-half * foot));
        }
        float at = z.Middle + away.Z;
        for (int i = 0; i < count; i++)
        {
            Vector3 place = places[i];
            float aside = i < musts ? MustAside : Aside;
            float depth = (away.Y - place.Y) * sin + (place.Z - at) * cos;
            x = x.Within(place.X - depth * wide * aside, place.X + depth * wide * (i < beside ? LeftToRead : aside));
        }
        return x.IsPossible && z.IsPossible;

        // So far before the camera, for each unit that it is higher, lies what is seen there.
        float Ahead(float height) => (cos + height * sin) / (sin - height * cos);
    }
}
