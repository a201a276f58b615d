using Corvane.Engine.Animation;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>Share of play with no, one, two or more players within some distances of the ball, in metres.</summary>
internal sealed class NearTheBall(params float[] rings)
{
    private const int Told = 8;

    private readonly double[,] seconds = new double[rings.Length, 23];
    private double inPlay;

    public void Watch(Game game, float dt)
    {
        inPlay += dt;
        float[] metres = [.. game.AllPlayers.Select(man => (man.Position - game.Ball.Position).Flat().Length() / Skeleton.UnitsPerMetre)];
        for (int ring = 0; ring < rings.Length; ring++) seconds[ring, metres.Count(m => m < rings[ring])] += dt;
    }

    public void Print()
    {
        for (int ring = 0; ring < rings.Length; ring++)
            Console.WriteLine($"Men within {rings[ring]} m of the ball: "
                + string.Join(", ", Enumerable.Range(0, Told).Select(n => $"{n} {seconds[ring, n] / inPlay:0.0%}")));
    }
}
