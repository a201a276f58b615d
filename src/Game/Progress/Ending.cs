namespace Corvane.Dravolin.Progress;

/// <summary>How a match has ended for one of the two, as tables, ratings and lists number it.</summary>
public static class Ending
{
    public const int Drawn = 0, Won = 1, Lost = 2;

    public static int Of(int own, int other) => own == other ? Drawn : own > other ? Won : Lost;
}
