namespace Corvane.Dravolin.Progress.Club;

/// <summary>
/// How the player gets on in the career. His opponents lack so many points of their strength all season: fewer after
/// each way up, most of all after a walk, and more after a season that led nowhere, most of all after a poor one: the next
/// shall be worth playing. At the top a title costs more than a year without one brings back: nobody owns it. Only while he wins
/// nothing does each match make the next one easier: no evening shall pass without a win.
/// </summary>
public static class ClubForm
{
    private const string Key = "realCareerEase";
    private const int AtFirst = 8, Least = -3, Most = 45, OfAPromotion = -1, OfAnotherSeason = 2, OfATitle = -2, OfAYearAtTheTop = 1;
    /// <summary>
    /// Two points a match are a good season. So many beyond them are worth one of strength, and so many that are missing; each one that is
    /// missing while his opponents are hardly easier yet: a beginner shall not stay at the bottom for years.
    /// </summary>
    private const int Ample = 2, OfAWalk = 4, OfAPoorSeason = 2, HardlyEasier = 20;
    /// <summary>
    /// Against the first opponents of a career a beginner wins most matches: so many points more for each that is left of so many. Whoever has won
    /// elsewhere needs less of it, so much for each point that his opponents have gained there; and whoever wins by more than a goal a match
    /// less for each one beyond it: after a walk comes a match.
    /// </summary>
    private const int Welcome = 11, Welcomes = 3, OfOtherMatches = 3, OfAWalkover = 6;
    private const int OfAMatchInVain = 4, MostInVain = 4;

    /// <summary>Below 0 they surpass themselves.</summary>
    public static int OpponentsEase => GameData.GetInt(Key, out int ease) ? ease : AtFirst;

    /// <param name="isLowest">Of the leagues: there a career begins.</param>
    /// <param name="mine">The user's club, before this match.</param>
    internal static int EaseOf(int round, bool isLowest, RealCareerProgressTeam mine) => OpponentsEase
        + (isLowest && OpponentsEase == AtFirst ? Math.Max(0, Welcome * (Welcomes + 1 - round) - Known(mine)) : 0)
        + OfAMatchInVain * mine.Form(MostInVain).TakeWhile(result => result != Ending.Won).Count();

    private static int Known(RealCareerProgressTeam mine) =>
        OfOtherMatches * Form.Grown + OfAWalkover * Math.Max(0, mine.GoalDiff - mine.NumMatches);

    internal static void Begin() => GameData.SetInt(Key, AtFirst);

    /// <summary>A season is over.</summary>
    internal static void Learn(int league, int place, RealCareerProgressTeam mine)
    {
        bool isTop = league == 1, led = place <= (isTop ? 1 : RealCareerProgressSave.Movers);
        int beyond = mine.NumPoints - Ample * mine.NumMatches;
        int change = led ? (isTop ? OfATitle : OfAPromotion) - Math.Max(0, beyond) / OfAWalk
            : isTop ? OfAYearAtTheTop : OfAnotherSeason + Math.Max(0, -beyond) / (OpponentsEase < HardlyEasier ? 1 : OfAPoorSeason);
        GameData.SetInt(Key, Math.Clamp(OpponentsEase + change, Least, Most));
    }
}
