using System.Numerics;
using Corvane.Engine.Cameras;
using Corvane.Engine.Maths;

namespace Corvane.Dravolin.Match.Cameras;

/// <summary>A picture of the pitch: its middle on the grass, and half its height there.</summary>
internal readonly record struct Frame(Vector3 Middle, float Size)
{
    /// <summary>
    /// Far away with a long lens, high in the main stand: who is near is hardly larger than who is far. And so low that men are seen
    /// upright, many of them one behind the other, and the far stand above them.
    /// </summary>
    private const float Away = 110, Height = 27.5f;
    /// <summary>Across the pitch the camera goes only a part of the way with play.</summary>
    private const float Follows = 0.6f;
    /// <summary>A few degrees towards the goal show its mouth instead of its post.</summary>
    private const float MostTurn = 16, TurnsFrom = 10, TurnedAt = 95;
    private const float Smallest = 8, Largest = 19, Farthest = 95;

    /// <summary>The next one that shows neither where the lawn ends on this side nor more stand than pitch; larger pictures reach both sooner.</summary>
    /// <param name="up">For a high ball so much more of the stand may be seen.</param>
    public Frame OnThePitch(float up)
    {
        float size = Math.Clamp(Size, Smallest, Largest);
        return new(Vector3.Clamp(Middle, new(-Farthest, 0, 2 * size - 75), new(Farthest, 0, 72 - 1.5f * size + up)), size);
    }

    public View FromMainStand()
    {
        float turn = Mathx.InverseLerp(TurnsFrom, TurnedAt, MathF.Abs(Middle.X));
        turn *= turn * (3 - 2 * turn) * MostTurn * MathF.Sign(Middle.X);
        Vector3 eye = Middle with { Z = Middle.Z * Follows } + Vector3.Transform(new Vector3(0, Height, -Away), Mathx.Turn(turn));
        Vector3 way = Middle - eye;
        return new View(eye, Mathx.LookRotation(way), 2 * Mathx.Rad2Deg * MathF.Atan(Size / way.Length()));
    }
}
