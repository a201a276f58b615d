namespace Corvane.Dravolin.Progress;

/// <summary>
/// Adapts the opponents to the player's success, outside the club career. They play <see cref="OpponentsEase"/> points below their real strength: far
/// below for a beginner, and a little less with every win. Each further match without a win gives back more than the one before, so that nobody is
/// stuck for a whole evening.
/// </summary>
public static class Form
{
    private const string Key = "opponentsEase", InVainKey = "matchesInVain";
    private const int AtFirst = 14;
    private const int Most = 45;

    // How a match changes the ease. Draws and defeats count more with each match in a row without a win.
    private const int AfterWin = -3;
    private const int AfterClearWin = -6; // by two goals or more: nobody should need ten matches to meet somebody who can hurt him
    private const int AfterDraw = 2;
    private const int AfterDefeat = 6;

    /// <summary>The player hasn't played a match yet.</summary>
    public static bool IsNew => !GameData.GetInt(Key, out _);

    public static int OpponentsEase => GameData.GetInt(Key, out int ease) ? ease : AtFirst;

    /// <summary>Matches since the last win.</summary>
    public static int InVain => GameData.GetInt(InVainKey, out int matches) ? matches : 0;

    /// <summary>Points that the opponents have gained since the first match.</summary>
    public static int Grown => Math.Max(0, AtFirst - OpponentsEase);

    /// <param name="difference">The user's goals minus the opponent's.</param>
    /// <returns>How much easier the next match will be. Below 0 it will be harder.</returns>
    public static int Learn(int difference)
    {
        int before = OpponentsEase;
        int withoutWin = difference > 0 ? 0 : InVain + 1;
        int change = difference > 1 ? AfterClearWin : difference > 0 ? AfterWin : (difference < 0 ? AfterDefeat : AfterDraw) * withoutWin;
        GameData.SetInt(InVainKey, withoutWin);
        GameData.SetInt(Key, Math.Clamp(before + change, 0, Most));
        return OpponentsEase - before;
    }
}
