/*
 * Divides the picture into a grid of cells and measures the largest rectangle of visible lawn. The
 * constructor marks the cells whose centre shows lawn, Cover then clears those behind objects, and
 * LargestBarePiece reads what is left.
 */
using Corvane.Engine.Graphics;

namespace Corvane.Dravolin.ClipViewer;

/// <summary>Finds empty parts of the lawn in a picture.</summary>
internal sealed class Lawn
{
    private const int Columns = 32, Rows = 18;

    private readonly bool[,] isBare = new bool[Columns, Rows];

    public Lawn(Camera camera)
    {
        for (int x = 0; x < Columns; x++)
            for (int y = 0; y < Rows; y++)
            {
                (Vector3 eye, Vector3 way) = camera.ScreenRay(new Vector2((x + 0.5f) / Columns, (y + 0.5f) / Rows) * camera.World.Input.ScreenSize);
                // Where the ray meets height zero. A level ray divides by zero here, but the test
                // of way.Y below rejects it before the point is used.
                Vector3 at = eye - way * (eye.Y / way.Y);
                isBare[x, y] = way.Y < 0 && PitchMeasures.ToBoards(at) > 0;
            }
    }

    /// <summary>Marks the area of an object as not empty.</summary>
    public void Cover(Vector3 feet, Vector3 head)
    {
        int x = (int)MathF.Floor(feet.X * Columns);
        if (x is < 0 or >= Columns) return;
        // Needs feet.Y no greater than head.Y, or nothing is marked. Heights 0.25 to 0.5 cover
        // rows 4 to 9.
        for (int y = Math.Max(0, (int)MathF.Floor(feet.Y * Rows)); y <= Math.Min(Rows - 1, (int)MathF.Floor(head.Y * Rows)); y++)
            isBare[x, y] = false;
    }

    /// <returns>Share of the picture covered by the largest empty rectangle.</returns>
    public float LargestBarePiece()
    {
        int most = 0;
        var high = new int[Columns];
        for (int y = 0; y < Rows; y++)
        {
            for (int x = 0; x < Columns; x++) high[x] = isBare[x, y] ? high[x] + 1 : 0;
            for (int from = 0; from < Columns; from++)
                for (int to = from, lowest = Rows; to < Columns && high[to] > 0; to++)
                {
                    // The lowest column limits the rectangle: heights 3, 2, 4 give 2 * 3 = 6
                    // cells.
                    lowest = Math.Min(lowest, high[to]);
                    most = Math.Max(most, lowest * (to - from + 1));
                }
        }
        return (float)most / (Columns * Rows);
    }
}
