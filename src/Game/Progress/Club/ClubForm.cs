namespace Corvane.Dravolin.Progress.Club;

/// <summary>
/// Adapts the opponents in the club career to the player's success. They play <see cref="OpponentsEase"/> points below their real strength. The
/// number changes only between seasons: a good season makes the next one harder, a season without success makes it easier. Within a season, only
/// matches without a win make the next match easier.
/// </summary>
public static class ClubForm
{
    private const string Key = "realCareerEase";
    private const int AtFirst = 8;
    private const int Least = -3;
    private const int Most = 45;

    // How a season changes the ease. A title costs more than a year without one gives back, so nobody wins it every year.
    private const int AfterPromotion = -1;
    private const int AfterStayingDown = 2;
    private const int AfterTitle = -2;
    private const int AfterYearWithoutTitle = 1;

    // The league points count too, compared with a good season.
    private const int GoodPointsPerMatch = 2;
    private const int PointsAbove = 4; // so many points above it make the opponents one point stronger
    private const int PointsBelow = 2; // so many points below it make them one point weaker
    private const int StillHard = 20; // below this ease every missing point counts: beginners mustn't stay at the bottom for years

    // The first opponents of a career are weaker still, so that a beginner wins most of these matches.
    private const int Welcome = 11; // for each match left of the first ones
    private const int WelcomeMatches = 3;
    private const int LessForForm = 2; // for each point that the opponents have gained in other competitions
    private const int LessForGoals = 6; // for each goal of difference beyond one a match

    private const int MatchWithoutWin = 4; // for each of the last matches in a row without a win
    private const int MostWithoutWin = 4;

    /// <summary>Points that the opponents lack. Below 0 they play better than they really are.</summary>
    public static int OpponentsEase => GameData.GetInt(Key, out int ease) ? ease : AtFirst;

    /// <param name="isLowest">The club plays in the lowest league, where a career starts.</param>
    /// <param name="mine">The user's club before this match.</param>
    internal static int EaseOf(int round, bool isLowest, RealCareerProgressTeam mine) => OpponentsEase
        + (isLowest && OpponentsEase == AtFirst ? Math.Max(0, Welcome * (WelcomeMatches + 1 - round) - Known(mine)) : 0)
        + MatchWithoutWin * mine.Form(MostWithoutWin).TakeWhile(result => result != Ending.Won).Count();

    /// <summary>How much less help the player needs in the first matches, judged by other competitions and by his goals here.</summary>
    private static int Known(RealCareerProgressTeam mine) =>
        LessForForm * Form.Grown + LessForGoals * Math.Max(0, mine.GoalDiff - mine.NumMatches);

    internal static void Begin() => GameData.SetInt(Key, AtFirst);

    /// <summary>Adapts the ease at the end of a season.</summary>
    internal static void Learn(int league, int place, RealCareerProgressTeam mine)
    {
        int surplus = mine.NumPoints - GoodPointsPerMatch * mine.NumMatches;
        (int above, int below) = (Math.Max(0, surplus), Math.Max(0, -surplus));
        int change = (league, place) switch
        {
            (1, 1) => AfterTitle - above / PointsAbove,
            (1, _) => AfterYearWithoutTitle,
            (_, <= RealCareerProgressSave.Movers) => AfterPromotion - above / PointsAbove,
            _ => AfterStayingDown + below / (OpponentsEase < StillHard ? 1 : PointsBelow),
        };
        GameData.SetInt(Key, Math.Clamp(OpponentsEase + change, Least, Most));
    }
}
