using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Rules;

namespace Corvane.Dravolin.Match;

/// <summary>Reports the match to its competition, and tells the user what follows: pay, awards, the next opponent.</summary>
internal sealed class MatchReport(Game game) : MatchPart(game)
{
    private const int HardlyBegun = 10; // minutes; before that, leaving a friendly match loses little
    private const float MostLost = 5; // seconds of play between two saves

    private MatchOutcome outcome;
    /// <summary>Key of the text that tells a loser that the next match will be easier, or a winner that it will be harder.</summary>
    private string? comfort, warning;
    private float sinceKept;

    /// <summary>The competition that the match belongs to.</summary>
    public ICompetition Competition { get; private set; } = null!;
    /// <summary>Goals in order, with side, player and own goal.</summary>
    public MatchStats Players { get; } = new();
    public bool WonTrophy => outcome.WonTrophy;
    public bool NeedsWinner => Competition.NeedsWinner(Game.Score.HomeScore, Game.Score.AwayScore);

    public void Open(GameInfo info)
    {
        Competition = Competitions.Of(info);
        if (!info.HasUser) return; // nobody earns anything
        _ = IRewards.Current; // load it now, and not at the first pass
        Awards.Moved.Clear();
        Quests.News.Clear();
    }

    private MatchResult Result => new()
    {
        Home = SideOf(Game.HomeTeam, Game.Score.Final.Home),
        Away = SideOf(Game.AwayTeam, Game.Score.Final.Away),
        UserIsHome = GameInfo.Instance.HomeTeamIsPc,
        Shootout = Game.IsPenaltyShootout ? Game.Score.Kicks : null,
        Weather = (int)Game.Surroundings.Sky,
        Players = Players,
    };

    private MatchSide SideOf(Team team, int goals) => new(team.ID, goals, Game.Stats.Stats((int)team.TeamSide).GetGkSavesTotal,
        [.. team.Players.OfType<SoccerPlayer>().Where(p => p.ID > 0).Select(p => new PlayedBy(p.ID, p.PositionType.Role()))]);

    // ---------------------------------------------------------------- saving an unfinished match

    private bool IsAwaited => !Competition.IsForFun && Competitions.Next(GameInfo.Instance.GameType) != null;

    /// <summary>Saves the match because the user leaves, or may do so at half-time. It continues from here the next time.</summary>
    public void Keep()
    {
        Keep(Game.Shootout.Leave());
        Game.World.Vault.Save();
    }

    /// <summary>Call this in every frame. If the game ends unexpectedly, only a few seconds are lost.</summary>
    public void KeepNowAndThen()
    {
        sinceKept += Time.UnscaledDeltaTime;
        if (sinceKept > MostLost && Keep(Game.Shootout.Kicks)) Game.World.Vault.SaveSoon();
    }

    /// <returns>False if no competition waits for this match, or if it has just begun.</returns>
    private bool Keep(IReadOnlyList<bool> kicks)
    {
        sinceKept = 0;
        (int Home, int Away) goals = (Game.Score.HomeScore, Game.Score.AwayScore);
        if (!IsAwaited || Game.IsOver || (Game.Clock.GameMinutes, goals) == (0, (0, 0))) return false;
        bool onlyPenalties = Game.IsPenaltyShootout || (Game.Clock.IsSecondOverTimeEnd && NeedsWinner);
        GameInfo info = GameInfo.Instance;
        var setting = (info.StadiumID, (int)Game.Surroundings.Sky, info.MatchLength);
        new UnfinishedMatch(onlyPenalties ? MatchClock.Penalties : Game.Clock.Shown.Minutes, goals, Game.Score.OriginalMatchResult,
            [.. kicks], [Game.Stats.Stats(0).Figures, Game.Stats.Stats(1).Figures], [.. Players.Deeds],
            onlyPenalties ? MatchClock.PenaltiesOnly : Game.Clock.Moment, setting,
            Game.TeamSheets.DrawnKeeperKits, Game.KickOff.AfterBreak?.TeamSide).Keep(info);
        return true;
    }

    /// <summary>Continues a saved match. Returns false if there is none.</summary>
    public bool GoesOn()
    {
        if (!IsAwaited || UnfinishedMatch.Of(GameInfo.Instance) is not { } before) return false;
        if (before.Moment is { } moment) Game.Clock.Moment = moment; else Game.Clock.SetGameTime(before.Minute, 0);
        Game.Score.SetScore(before.Goals.Home, before.Goals.Away);
        Game.Score.OriginalMatchResult = before.Regular;
        Game.Shootout.GoOnAfter(before.Kicks);
        Game.TeamSheets.DrawnKeeperKits = before.KeeperKits;
        if (before.HasBall is { } kicking) Game.KickOff.GoOnWith(kicking == TeamSide.Home ? Game.TeamA : Game.TeamB);
        for (int side = 0; side < 2; side++) Game.Stats.Stats(side).Figures = before.Figures[side];
        foreach ((int player, UnfinishedMatch.Deed what, int minute) in before.Deeds)
        {
            bool isHome = Database.Players!.GetTeamPlayerById(player, GameInfo.Instance.HomeTeamId) != null;
            Players.Add(player, what, minute, isHome ? TeamSide.Home : TeamSide.Away);
        }
        return true;
    }

    // ---------------------------------------------------------------- final result

    public void HandIn()
    {
        if (IsAwaited) UnfinishedMatch.Forget(GameInfo.Instance.GameType);
        foreach (Team team in BothTeams) team.StopAllPlayers(force: false, includeGoalkeeper: true);
        Game.PenaltyArrow.Hide();
        if (Game.Winners is { } winners) Game.Surroundings.CheerFor(winners);
        if (!GameInfo.Instance.HasUser) return;
        MatchResult result = Result;
        outcome = Competition.Record(result);
        (int my, int their) = (result.Mine.Goals, result.Theirs.Goals);
        bool isInVain = my == their && GameInfo.Instance.IsMatchLost; // a cup needs a win, so the same opponent waits again
        int easier = Competition.OpponentsEase == null ? Form.Learn(isInVain ? -1 : my - their) : 0;
        comfort = easier > 0 && result.Lost ? "match_comfort" : null;
        warning = easier < 0 ? "match_harder" : null;
        if (my > 0 && DailyQuestsProgress.GetNodePoolIndex(GameInfo.Instance.GameType) is >= 0 and var pool)
            IRewards.Current.UpdateDailyQuest(Core.QuestSingleMatchGoals, my, pool);
        if (!result.Won) return;
        if (their == 0) IRewards.Current.UpdateDailyQuest(Core.QuestCleanSheetMatches);
        Sounds?.PlayRandomSoundOfType(SoundType.GoalCheer);
    }

    /// <summary>Fills the result window.</summary>
    public void Show(bool isOver)
    {
        // With the pay there is no room for it; the menu shows it right after.
        bool hasRoom = isOver && outcome.Pay == null && GameInfo.Instance.HasUser;
        Screens.Result.SetNext(hasRoom ? Competitions.Next(GameInfo.Instance.GameType) : null, tellsCoins: hasRoom && TellWhereCoinsAre());
        Screens.Result.SetAward(hasRoom ? Awards : null, hasRoom ? Quests : null);
        Screens.Result.SetValues(pause: false, isOver ? outcome.Pay : null);
        if (isOver)
        {
            Screens.Result.Words.TellNext(comfort);
            Screens.Result.Words.SetPlace(outcome.Place);
            Screens.Result.Words.TellNext(warning);
        }
        bool? isMine = Game.UsersTeam.IsPlayerControlled ? Game.Winners == Game.UsersTeam : null;
        Screens.Result.ShowWinners(isOver && Game.Winners != null, isMine, Game.Score.FirstLeg != null);
    }

    /// <summary>
    /// Whether to explain which matches pay coins, so that nobody wonders why this one paid nothing. Not needed after a few matches in competitions,
    /// or in the basics.
    /// </summary>
    /// <returns>True if it should be shown. Each time is counted.</returns>
    private bool TellWhereCoinsAre()
    {
        const string toldKey = "coinsWhereTold";
        const int enough = 3;
        GameType type = GameInfo.Instance.GameType;
        if (type is GameType.QuickMatch or GameType.Pratcise) return type == GameType.QuickMatch;
        int told = Game.World.Preferences.GetInt(toldKey);
        if (told < enough) Game.World.Preferences.SetInt(toldKey, told + 1);
        return told < enough;
    }

    private static AchievementProgress Awards => ProgressManager.Instance.Get<AchievementProgress>();
    private static DailyQuestsProgress Quests => ProgressManager.Instance.Get<DailyQuestsProgress>();

    // ---------------------------------------------------------------- leaving

    public string? LeavingMeans => IsAwaited ? "leave_waits" : Game.Clock.GameMinutes >= HardlyBegun ? "leave_over" : null;
}
