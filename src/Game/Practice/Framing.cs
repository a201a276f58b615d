using System.Numerics;
using Corvane.Engine.Graphics;
using Corvane.Engine.Maths;
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Practice;

/// <summary>Keeps whoever counts in the picture, and as large as that allows. The follow camera looks at its object.</summary>
internal sealed class Framing(Camera camera) : Component
{
    private const float Narrowest = 20, Widest = 38, WidestToRead = 50, Glide = 4;
    /// <summary>How far off the camera stands, and how much of the pitch's depth its look from above leaves.</summary>
    private const float Distance = 53, Foreshortening = 0.65f;
    /// <summary>Room for the counters at the top, the buttons at the foot, and a step aside.</summary>
    private const float Beside = 8, Beyond = 8;

    private float widest = Widest;
    private Vector3 least, most, mustLeast, mustMost;

    /// <summary>Whom the user steers and the ball: they are there even when the others run too far apart.</summary>
    public void Begin(Vector3 man, Vector3 ball)
    {
        (least, most) = (Vector3.Min(man, ball), Vector3.Max(man, ball));
        (mustLeast, mustMost, widest) = (least, most, Widest);
    }

    public void Add(Vector3 place) => (least, most) = (Vector3.Min(least, place), Vector3.Max(most, place));

    /// <summary>A picture to read before play begins: it may show more, and has room at the left and at the foot.</summary>
    public void MakeRoom(float left, float foot)
    {
        least -= new Vector3(left, 0, foot);
        widest = WidestToRead;
    }

    /// <param name="share">Of the way from the last picture to this one: 1 is a cut.</param>
    public void Show(float share = 1)
    {
        Vector3 size = most - least;
        float aspect = Input.ScreenSize.X / Input.ScreenSize.Y;
        float high = MathF.Max((size.X + 2 * Beside) / aspect, (size.Z + 2 * Beyond) * Foreshortening);
        float lens = Math.Clamp(2 * MathF.Atan(high / 2 / Distance) * Mathx.Rad2Deg, Narrowest, widest);
        high = 2 * Distance * MathF.Tan(lens / 2 * Mathx.Deg2Rad);
        var room = new Vector3(high * aspect / 2 - Beside, 0, high / Foreshortening / 2 - Beyond);
        Vector3 one = mustMost - room, other = mustLeast + room;
        Object.Position = Vector3.Clamp((least + most) / 2, Vector3.Min(one, other), Vector3.Max(one, other)).Flat();
        camera.FieldOfView = Mathx.Lerp(camera.FieldOfView, lens, share);
    }

    public void Follow() => Show(Mathx.Clamp01(Glide * Time.DeltaTime));
}
