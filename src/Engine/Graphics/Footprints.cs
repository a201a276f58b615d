using System.Numerics;

namespace Corvane.Engine.Graphics;

/// <summary>Places where boots have broken through the surface, around the world's origin. Each place is only stored once, in order.</summary>
/// <param name="ground">The colour below the surface.</param>
public sealed class Footprints(Colour ground)
{
    /// <summary>Number of places along each side, and the length of one.</summary>
    public const int Size = 1024;
    public const float Length = 0.27f;
    /// <summary>World position (x and z) of the first place.</summary>
    private static readonly Vector2 Corner = new(Size * Length / -2);

    private readonly bool[] trodden = new bool[Size * Size];
    private readonly List<(int X, int Z)> places = [];

    public Colour Ground => ground;
    public IReadOnlyList<(int X, int Z)> Places => places;

    /// <summary>World position of a place's centre.</summary>
    public Vector2 At((int X, int Z) place) => Corner + new Vector2(place.X + 0.5f, place.Z + 0.5f) * Length;

    public void Leave(Vector2 at)
    {
        Vector2 place = (at - Corner) / Length;
        (int x, int z) = ((int)place.X, (int)place.Y);
        if (place.X < 0 || place.Y < 0 || x >= Size || z >= Size || trodden[z * Size + x]) return;
        trodden[z * Size + x] = true;
        places.Add((x, z));
    }
}
