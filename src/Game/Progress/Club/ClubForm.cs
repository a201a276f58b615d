namespace Corvane.Dravolin.Progress.Club;

/// <summary>
/// How the player gets on in the career. His opponents lack so many points of their strength, the same all season: a few
/// fewer after each way up, and more after a season that led nowhere, until it does. At the top a title costs more than the
/// years between bring back: nobody owns it.
/// </summary>
public static class ClubForm
{
    private const string Key = "realCareerEase";
    private const int AtFirst = 6, Most = 45, OfAPromotion = -1, OfAnotherSeason = 3, OfATitle = -2, OfAYearAtTheTop = 1;

    public static int OpponentsEase => GameData.GetInt(Key, out int ease) ? ease : AtFirst;

    internal static void Begin() => GameData.SetInt(Key, AtFirst);

    /// <summary>A season is over.</summary>
    internal static void Learn(int league, int place)
    {
        int change = league == 1 ? place == 1 ? OfATitle : OfAYearAtTheTop
            : place <= RealCareerProgressSave.Movers ? OfAPromotion : OfAnotherSeason;
        GameData.SetInt(Key, Math.Clamp(OpponentsEase + change, 0, Most));
    }
}
