namespace Corvane.Dravolin.Progress;

/// <summary>
/// How the player gets on. His opponents lack so many points of their strength: many for a beginner, fewer with every win. Each
/// match without a win gives more back than the one before it, so that nobody stands before the same wall all evening.
/// </summary>
public static class Form
{
    private const string Key = "opponentsEase", InVainKey = "matchesInVain";
    private const int AtFirst = 14, Most = 45, OfAWin = -3, OfADraw = 2, OfADefeat = 4;

    public static int OpponentsEase => GameData.GetInt(Key, out int ease) ? ease : AtFirst;

    /// <param name="difference">The user's goals less his opponent's.</param>
    public static void Learn(int difference)
    {
        GameData.GetInt(InVainKey, out int inVain);
        inVain = difference > 0 ? 0 : inVain + 1;
        int change = difference > 0 ? OfAWin : (difference < 0 ? OfADefeat : OfADraw) * inVain;
        GameData.SetInt(InVainKey, inVain);
        GameData.SetInt(Key, Math.Clamp(OpponentsEase + change, 0, Most));
    }
}
