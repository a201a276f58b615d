namespace Corvane.Dravolin.Progress.Club;

/// <summary>
/// How the player gets on in the career. His opponents lack so many points of their strength, the same all season: a few
/// fewer after each way up, and more after a season that led nowhere, until it does.
/// </summary>
public static class ClubForm
{
    private const string Key = "realCareerEase";
    private const int AtFirst = 6, Most = 45, OfAPromotion = -1, OfAnotherSeason = 2;

    public static int OpponentsEase => GameData.GetInt(Key, out int ease) ? ease : AtFirst;

    internal static void Begin() => GameData.SetInt(Key, AtFirst);

    /// <summary>A season is over. In the highest league only the title leads on.</summary>
    internal static void Learn(int league, int place)
    {
        bool isUp = place <= (league > 1 ? RealCareerProgressSave.Movers : 1);
        GameData.SetInt(Key, Math.Clamp(OpponentsEase + (isUp ? OfAPromotion : OfAnotherSeason), 0, Most));
    }
}
