namespace Corvane.Dravolin.DevTools;

/// <summary>Completes competitions without playing: results are given, everything else happens as in the game. Used for profiles and tests.</summary>
public static class Simulator
{
    private const int ThreeStars = BaseChallengeDefinition.Rank2BaseReward;

    private static GameInfo Info => GameInfo.Instance;
    private static T Get<T>() where T : IGameModeProgressNoKit, new() => ProgressManager.Instance.Get<T>();

    /// <summary>Ends the match that is set up with this result.</summary>
    public static MatchOutcome EndMatch(int my, int their, bool shootout = false)
    {
        ICompetition competition = Competitions.Of(Info);
        (int home, int away) = Info.HomeTeamIsPc ? (my, their) : (their, my);
        return competition.Record(new MatchResult
        {
            Home = new MatchSide(Info.HomeTeamId, home, 0, []),
            Away = new MatchSide(Info.AwayTeamId, away, 0, []),
            UserIsHome = Info.HomeTeamIsPc,
            Shootout = shootout ? (home, away) : null,
            Weather = Info.WeatherID,
        });
    }

    /// <summary>Plays the user's next match in a competition. False if there is none.</summary>
    public static bool PlayNext(GameType competition, int my, int their)
    {
        if (Competitions.Next(competition) is not { } next) return false;
        next.Prepare();
        EndMatch(my, their);
        return true;
    }

    // ---------------------------------------------------------------- cups

    /// <summary>Wins the next open level, and chooses the team where necessary. False at the end.</summary>
    public static bool PlayCupLevel(CupProgress cup, int team, int points = ThreeStars)
    {
        CupProgressNode? next = cup.Save!.Items.FirstOrDefault(n => n is { Open: true, Completed: false });
        if (next == null || cup.Rules.Level(next.LevelId) is not { } level) return false;
        if (level.LevelType == CupNodeType.Interactive)
        {
            GameData.SetInt(cup.Rules.TeamKey, team);
            cup.CompleteNode(next.LevelId);
            cup.ChooseTeam(team);
            return true;
        }
        if (level.LevelType != CupNodeType.NormalMode) return false;
        Info.ResetGame();
        Info.SetCupGame(cup.Rules.Type, level.Id, 0, 0);
        LevelResults.Record(win: true, points);
        return true;
    }

    // ---------------------------------------------------------------- career and daily challenges

    /// <summary>Completes the next open node, or the one that leads to it. False if all are complete.</summary>
    public static bool PlayCareerNode(int upTo = 0)
    {
        CareerProgress career = Get<CareerProgress>();
        CareerDefinition? next = Database.Career!.AllLevels.FirstOrDefault(
            level => career.GetProgressById(level.Id, out CareerProgressNode? node) && node is { Open: true, Completed: false });
        if (next == null) return false;
        if (next.Type is CareerNodeType.Pratcise or CareerNodeType.Special)
        {
            Info.ResetGame();
            Info.SetPratciseGame(next.Id);
            LevelResults.Record(win: true, 0);
        }
        else career.CompleteNode(next.Id);
        return next.Id != upTo;
    }

    /// <summary>Wins the next level of the cycle. False if all five are won.</summary>
    public static bool PlayDailyLevel(int points = ThreeStars)
    {
        if (Get<DailyChallengeProgress>().Save?.Cycle?.Items.FirstOrDefault(i => i is { Open: true, Completed: false }) is not { } next) return false;
        Info.ResetGame();
        Info.SetChallengeGame(next.LevelId, SpecialMode.None);
        LevelResults.Record(win: true, points);
        return true;
    }
}
