using System.Numerics;
using Corvane.Dravolin.Pitch;
using Corvane.Engine.Cameras;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>A picture of the pitch: its middle on the grass, half its height there, and how high the camera stands.</summary>
internal readonly record struct Frame(Vector3 Middle, float Size, float Height)
{
    /// <summary>
    /// Far away with a long lens, high in the main stand: who is near is hardly larger than who is far. And so low that men are seen
    /// upright, many of them one behind the other, and the far stand above them.
    /// </summary>
    private const float Away = 240;
    public const float UsualHeight = 30;
    /// <summary>From lower down less of the picture is lawn, but men hide each other more.</summary>
    public const float Lowest = 18;
    private const float Highest = 64;
    /// <summary>Nearer than this there is nothing.</summary>
    private const float LawnEnds = -75;
    private const float Smallest = 8, Largest = 19;

    /// <summary>The next one that shows neither where the lawn ends on this side nor more stand than pitch.</summary>
    /// <param name="up">For a high ball so much more of the stand may be seen.</param>
    /// <param name="lowest">The camera stands no lower.</param>
    /// <param name="farthest">To the left and right.</param>
    public Frame OnThePitch(float up, float lowest, float farthest)
    {
        float size = Math.Clamp(Size, Smallest, Largest);
        float height = Math.Clamp(Height, MathF.Min(UsualHeight, lowest + up), Highest); // from below a high ball leaves the picture sooner
        float nearest = MathF.Max(LawnEnds + size * Below(height, size), ShowsStand(height, size));
        return new(Vector3.Clamp(Middle, new(-farthest, 0, nearest),
            new(farthest, 0, MathF.Max(nearest, Boards + up * UsualHeight / height))), size, height);
    }

    /// <summary>
    /// From here on the far boards stand below score and clock, which then lie on the crowd: two texts through each other can't be read,
    /// and without a strip of the stand the picture is bare green.
    /// </summary>
    private static float ShowsStand(float height, float size)
    {
        float away = MathF.Sqrt(Away * Away + height * height), seen = BoardsFoot * size;
        return Boards - seen * away * away / (away * height - seen * Away);
    }

    /// <summary>Where the far boards stand, and how far above the middle of the picture their foot may be; 1 is its upper edge.</summary>
    private const float Boards = PitchMeasures.HalfWidth + PitchMeasures.BoardDistance - 1, BoardsFoot = 0.6f;

    /// <summary>While a picture gets larger faster than it moves: so large it may be here.</summary>
    public float LargestHere => (Middle.Z - LawnEnds + 4) / Below(Height, Size);

    /// <summary>So far below its middle it reaches, for each unit of its size. Turned, one of its corners reaches farther.</summary>
    private float Below(float height, float size) => Away / (height + size) + 1.7f * MathF.Sin(MathF.Abs(Turn) * Mathx.Deg2Rad);

    private float Turn => MainStand.Turn(Middle.X);

    public View FromMainStand()
    {
        Vector3 eye = Middle + Vector3.Transform(new Vector3(0, Height, -Away), Mathx.Turn(Turn));
        Vector3 way = Middle - eye;
        return new View(eye, Mathx.LookRotation(way), 2 * Mathx.Rad2Deg * MathF.Atan(Size / way.Length())) { Distance = way.Length() };
    }
}
