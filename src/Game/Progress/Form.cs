namespace Corvane.Dravolin.Progress;

/// <summary>
/// How the player gets on. His opponents lack so many points of their strength: many for a beginner, fewer with every win. A
/// defeat gives some back, so that nobody stands before the same wall all evening.
/// </summary>
public static class Form
{
    private const string Key = "opponentsEase";
    private const int AtFirst = 14, Most = 20, OfAWin = -3, OfADraw = 1, OfADefeat = 2;

    public static int OpponentsEase => GameData.GetInt(Key, out int ease) ? ease : AtFirst;

    /// <param name="difference">The user's goals less his opponent's.</param>
    public static void Learn(int difference) =>
        GameData.SetInt(Key, Math.Clamp(OpponentsEase + (difference > 0 ? OfAWin : difference < 0 ? OfADefeat : OfADraw), 0, Most));
}
