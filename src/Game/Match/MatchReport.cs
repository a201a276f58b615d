using Corvane.Dravolin.Audio;
using Corvane.Dravolin.Match.Rules;

namespace Corvane.Dravolin.Match;

/// <summary>What the competition learns about its match, and what the user learns in return: pay, awards, the next opponent.</summary>
internal sealed class MatchReport(Game game) : MatchPart(game)
{
    /// <summary>So many minutes of a match that no competition waits for are soon played again.</summary>
    private const int HardlyBegun = 10;
    /// <summary>Seconds of play.</summary>
    private const float MostLost = 5;

    private MatchOutcome outcome;
    private bool comforts;
    private float sinceKept;

    /// <summary>Of what the match is a part.</summary>
    public ICompetition Competition { get; private set; } = null!;
    /// <summary>Who scored, in the order of the goals: home side, player, own goal.</summary>
    public MatchStats Players { get; } = new();
    public bool WonTrophy => outcome.WonTrophy;
    public bool NeedsWinner => Competition.NeedsWinner(Game.Score.HomeScore, Game.Score.AwayScore);

    public void Open(GameInfo info)
    {
        Competition = Competitions.Of(info);
        _ = IRewards.Current; // is read now, and not at the first pass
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

    // ---------------------------------------------------------------- before the end

    private bool IsAwaited => !Competition.IsForFun && Competitions.Next(GameInfo.Instance.GameType) != null;

    /// <summary>He leaves, or may well do so in the break: from here it goes on the next time.</summary>
    public void Keep()
    {
        Keep(Game.Shootout.Leave());
        Game.World.Vault.Save();
    }

    /// <summary>To be called in every frame: whatever ends the game, some seconds are lost and no more.</summary>
    public void KeepNowAndThen()
    {
        sinceKept += Time.UnscaledDeltaTime;
        if (sinceKept > MostLost && Keep(Game.Shootout.Kicks)) Game.World.Vault.SaveSoon();
    }

    /// <returns>False: nobody waits for this match, or it has just begun.</returns>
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
            onlyPenalties ? MatchClock.PenaltiesOnly : Game.Clock.Moment, setting).Keep(info);
        return true;
    }

    /// <summary>False: nothing of it has been played.</summary>
    public bool GoesOn()
    {
        if (!IsAwaited || UnfinishedMatch.Of(GameInfo.Instance) is not { } before) return false;
        if (before.Moment is { } moment) Game.Clock.Moment = moment; else Game.Clock.SetGameTime(before.Minute, 0);
        Game.Score.SetScore(before.Goals.Home, before.Goals.Away);
        Game.Score.OriginalMatchResult = before.Regular;
        Game.Shootout.GoOnAfter(before.Kicks);
        for (int side = 0; side < 2; side++) Game.Stats.Stats(side).Figures = before.Figures[side];
        foreach ((int player, UnfinishedMatch.Deed what, int minute) in before.Deeds)
        {
            bool isHome = Database.Players!.GetTeamPlayerById(player, GameInfo.Instance.HomeTeamId) != null;
            Players.Add(player, what, minute, isHome ? TeamSide.Home : TeamSide.Away);
        }
        return true;
    }

    // ---------------------------------------------------------------- at the end

    public void HandIn()
    {
        if (IsAwaited) UnfinishedMatch.Forget(GameInfo.Instance.GameType);
        MatchResult result = Result;
        foreach (Team team in BothTeams) team.StopAllPlayers(force: false, includeGoalkeeper: true);
        Game.PenaltyArrow.Hide();
        outcome = Competition.Record(result);
        (int my, int their) = (result.Mine.Goals, result.Theirs.Goals);
        bool isInVain = my == their && GameInfo.Instance.IsMatchLost; // a cup asks for a win: the same opponent waits again
        comforts = Competition.OpponentsEase == null && Form.Learn(isInVain ? -1 : my - their) && result.Lost;
        if (Game.Winners is { } winners) Game.Surroundings.CheerFor(winners);
        if (my > 0 && DailyQuestsProgress.GetNodePoolIndex(GameInfo.Instance.GameType) is >= 0 and var pool)
            IRewards.Current.UpdateDailyQuest(Core.QuestSingleMatchGoals, my, pool);
        if (!result.Won) return;
        if (their == 0) IRewards.Current.UpdateDailyQuest(Core.QuestCleanSheetMatches);
        Sounds?.PlayRandomSoundOfType(SoundType.GoalCheer);
    }

    /// <summary>Beside the score, on the result window.</summary>
    public void Show(bool isOver)
    {
        bool hasRoom = isOver && outcome.Pay == null; // beside the pay there is none; the hub tells it at once
        Screens.Result.SetNext(hasRoom ? Competitions.Next(GameInfo.Instance.GameType) : null, tellsCoins: hasRoom && TellWhereCoinsAre());
        Screens.Result.SetAward(hasRoom ? Awards : null, hasRoom ? Quests : null);
        Screens.Result.SetValues(pause: false, isOver ? outcome.Pay : null);
        if (isOver && comforts) Screens.Result.Comfort();
        else if (isOver) Screens.Result.SetPlace(outcome.Place);
        bool? isMine = Game.UsersTeam.IsPlayerControlled ? Game.Winners == Game.UsersTeam : null;
        Screens.Result.ShowWinners(isOver && Game.Winners != null, isMine, Game.Score.FirstLeg != null);
    }

    /// <summary>
    /// Nobody shall wonder why a match pays nothing; nor does he where it has won an award that pays. After a few in competitions he knows it; who
    /// still plays the basics has not met his club yet.
    /// </summary>
    /// <returns>Whether it is still to be told. Each time counts.</returns>
    private bool TellWhereCoinsAre()
    {
        const string toldKey = "coinsWhereTold";
        const int enough = 3;
        GameType type = GameInfo.Instance.GameType;
        if (Awards.Won > 0 || Quests.News.Any(static quest => quest.IsClaimable)) return false;
        if (type is GameType.QuickMatch or GameType.Pratcise) return type == GameType.QuickMatch;
        int told = Game.World.Preferences.GetInt(toldKey);
        if (told < enough) Game.World.Preferences.SetInt(toldKey, told + 1);
        return told < enough;
    }

    private static AchievementProgress Awards => ProgressManager.Instance.Get<AchievementProgress>();
    private static DailyQuestsProgress Quests => ProgressManager.Instance.Get<DailyQuestsProgress>();

    // ---------------------------------------------------------------- before it

    public string? LeavingMeans => IsAwaited ? "leave_waits" : Game.Clock.GameMinutes >= HardlyBegun ? "leave_over" : null;
}
