namespace Corvane.Dravolin.Progress;

/// <summary>
/// How the player gets on. His opponents lack so many points of their strength: many for a beginner, fewer with every win. Each
/// match without a win gives more back than the one before it, so that nobody stands before the same wall all evening.
/// </summary>
public static class Form
{
    private const string Key = "opponentsEase", InVainKey = "matchesInVain";
    private const int AtFirst = 20, Most = 45, OfAWin = -3, OfADraw = 2, OfADefeat = 4;

    /// <summary>He has not played a match yet.</summary>
    public static bool IsNew => !GameData.GetInt(Key, out _);

    public static int OpponentsEase => GameData.GetInt(Key, out int ease) ? ease : AtFirst;

    /// <summary>Points that his opponents have gained since his first match.</summary>
    public static int Grown => Math.Max(0, AtFirst - OpponentsEase);

    /// <param name="difference">The user's goals less his opponent's.</param>
    /// <returns>The next match will be easier.</returns>
    public static bool Learn(int difference)
    {
        int before = OpponentsEase;
        GameData.GetInt(InVainKey, out int inVain);
        inVain = difference > 0 ? 0 : inVain + 1;
        int change = difference > 0 ? OfAWin : (difference < 0 ? OfADefeat : OfADraw) * inVain;
        GameData.SetInt(InVainKey, inVain);
        GameData.SetInt(Key, Math.Clamp(before + change, 0, Most));
        return OpponentsEase > before;
    }
}
