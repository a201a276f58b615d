namespace Corvane.Dravolin.Progress;

/// <summary>How a match has ended for one of the two.</summary>
public enum Ending { Drawn, Won, Lost }

public static class Endings
{
    extension(Ending)
    {
        public static Ending Of(int own, int other) => own == other ? Ending.Drawn : own > other ? Ending.Won : Ending.Lost;
    }
}
