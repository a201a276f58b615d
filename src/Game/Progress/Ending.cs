namespace Corvane.Dravolin.Progress;

/// <summary>The result of a match for one of the teams.</summary>
public enum Ending { Drawn, Won, Lost }

public static class Endings
{
    extension(Ending)
    {
        public static Ending Of(int own, int other) => own == other ? Ending.Drawn : own > other ? Ending.Won : Ending.Lost;
    }
}
