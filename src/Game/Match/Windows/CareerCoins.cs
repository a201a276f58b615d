namespace Corvane.Dravolin.Match.Windows;

/// <summary>What a match of the club career pays. Better leagues pay more: level 0 is the lowest one.</summary>
public readonly record struct CareerCoins(int Win, int Draw, int Loss, int Goal, int CleanSheet, int HomeStadium, int ManOfTheMatch)
{
    public static CareerCoins At(int level) => new(10 + 2 * level, 4 + 2 * level, 2 + 2 * level, 4 + level, 3 + level, 20 + 2 * level, 10 + 2 * level);
}
