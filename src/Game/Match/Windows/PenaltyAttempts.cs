namespace Corvane.Dravolin.Match.Windows;

/// <summary>One side's row of marks in a shoot-out.</summary>
public sealed class PenaltyAttempts
{
    public int CurrentAttempt { get; private set; }
    public bool IsMaxAttempt => CurrentAttempt == 5;
    public void AddAttempt(bool success) => CurrentAttempt++;
    public void SetAttempt(int index, bool success) { }
    public void ClearAttempts() => CurrentAttempt = 0;
}
