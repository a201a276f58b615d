namespace Corvane.Dravolin.Progress;

/// <summary>Draws the results of matches that nobody plays.</summary>
public static class UnseenMatches
{
    private static RandomSource Random => World.Current.Random;

    extension(Utils)
    {
        /// <returns>False, with no goals, if a team is unknown.</returns>
        public static bool AutoPlayGame(int aId, int bId, out int scoreA, out int scoreB, RandomSource? dice = null)
        {
            scoreA = scoreB = 0;
            if (aId <= 0 || bId <= 0 || Database.Teams?.GetTeamById(aId) is not { } a || Database.Teams.GetTeamById(bId) is not { } b)
                return false;
            scoreA = Goals(a.Stats, b.Stats, dice ?? Random);
            scoreB = Goals(b.Stats, a.Stats, dice ?? Random);
            return true;
        }

        public static int RandomScore() => Random.Range(0, 100) switch
        {
            < 33 => 0,
            < 66 => 1,
            _ => Random.Range(0, 100) switch { < 60 => 2, < 90 => 3, _ => 4 },
        };

        public static int RandomPenaltyScore() => Random.Range(0, 100) switch
        {
            < 33 => 4,
            < 66 => 5,
            _ => Random.Range(0, 100) switch { < 60 => 6, < 90 => 3, _ => 2 },
        };
    }

    private static int Goals(TeamAttributes attackers, TeamAttributes defenders, RandomSource dice)
    {
        int chances = Math.Clamp((attackers.Midfield - defenders.Defense) / 4, -6, 6) + 8;
        int threshold = Math.Clamp((attackers.Attack - defenders.Defense) / 2, -20, 25) + 25;
        int goals = 0;
        for (int i = 0; i < chances; i++)
            if (dice.Range(0, 100) + 1 < threshold) goals++;
        return goals;
    }
}
