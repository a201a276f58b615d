using Corvane.Dravolin.DevTools.Bots.Evening;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Menu;

namespace Corvane.Dravolin.DevTools.Year;

/// <summary>
/// Spends his evenings in the game without playing: results are drawn as his <see cref="Habits"/> make them likely. What opens, counts, pays
/// and is sold is the game's own. So a year takes a minute, and shows where it grows dull.
/// </summary>
internal sealed class YearPlayer(Habits his, HeadlessPlatform clock)
{
    private const double Evening = 2 * 3600, Look = 15;

    private static readonly RandomSource Random = new(7);

    private readonly HashSet<int> tried = [];
    private int turn;

    private static GameInfo Info => GameInfo.Instance;
    private static T Get<T>() where T : IGameModeProgressNoKit, new() => ProgressManager.Instance.Get<T>();

    public Day Today { get; private set; } = null!;

    /// <param name="met">What he has seen on the days before.</param>
    public Day PlayEvening(HashSet<string> met)
    {
        Today = new Day(met, clock.UtcNow);
        DateTime end = clock.UtcNow.AddSeconds(Evening);
        tried.Clear();
        while (clock.UtcNow < end)
        {
            (DailyQuestProgressItem? quest, EveningPlayer.Wish wish) = Errands.Quests().FirstOrDefault(q => tried.Add(q.Quest.Id));
            if (quest == null) wish = EveningPlayer.WishAt(turn++, Get<CareerProgress>().IsFinished);
            Spend(Look);
            for (int games = 0; games < wish.Games && clock.UtcNow < end && quest is not { Completed: true } && Play(wish.Mode); games++) GoHome();
        }
        return Today;
    }

    private void Spend(double seconds) => clock.UtcNow = clock.UtcNow.AddSeconds(seconds);

    // ---------------------------------------------------------------- playing

    /// <returns>False: there is nothing for him to do.</returns>
    private bool Play(GameModeType mode)
    {
        EventNews news = EventNews.Of(mode);
        if (news.IsLocked || !Get<CareerProgress>().LastTrophyIsClaimed && mode is not (GameModeType.Career_Basics or GameModeType.QuickMatch)) return false;
        Today.Meets($"{mode}");
        return mode switch
        {
            GameModeType.Career_Basics => PlayBasics(),
            GameModeType.QuickMatch => PlayFriendly(),
            GameModeType.DailyChallenges => PlayDaily(),
            GameModeType.RealCareer => PlayForClub(),
            GameModeType.Season => PlaySeason(),
            GameModeType.Tournament => PlayTournament(),
            _ => PlayCup(CupRules.Of(ModeInfo.Of(mode).Game)!.Progress),
        };
    }

    private bool PlayBasics()
    {
        if (Get<CareerProgress>().Next is not { } level) return false;
        if (ScriptedMatch.Of(level) is { } match)
        {
            match.Prepare();
            PlayMatch();
        }
        else if (level.Type is CareerNodeType.Pratcise or CareerNodeType.Special)
        {
            Info.ResetGame();
            Info.SetPratciseGame(level.Id);
            PlayLevel(level.Id);
        }
        else Get<CareerProgress>().CompleteNode(level.Id);
        Leveling.Instance.ClaimXp();
        return true;
    }

    private bool PlayFriendly()
    {
        GameScenes.SetupQuickMatch(World.Current);
        PlayMatch();
        return true;
    }

    private bool PlayDaily()
    {
        DailyChallengeProgress daily = Get<DailyChallengeProgress>();
        if (!daily.HasName) daily.Begin("Ada");
        if (daily.IsTimeUp(out bool doubleRewards)) daily.EndCycle(doubleRewards);
        if (daily.Save!.Cycle!.Items.FirstOrDefault(i => i is { Open: true, Completed: false }) is not { } next) return false;
        Info.ResetGame();
        Info.SetChallengeGame(next.LevelId, SpecialMode.None);
        PlayLevel(next.LevelId);
        return true;
    }

    private bool PlayForClub()
    {
        const int club = Core.RealCareerDefaultTeamID;
        if (Get<RealCareerProgress>().Save == null)
        {
            GameData.SetInt(Core.SelectedRealCareerTeamIDKey, club);
            ClubCareer.Begin(club);
        }
        if (Get<RealCareerSchedule>().SeasonEnded()) ClubCareer.StartNewSeason(club);
        Today.Meets($"league {Get<RealCareerProgress>().Save!.MyLeagueId}");
        return PlayNext(GameType.RealCareer);
    }

    private bool PlaySeason() => PlayNext(GameType.Season)
        || BeginAnew(Core.SelectedSeasonTeamIDKey, Database.Teams!.Clubs, NewCompetition.BeginSeason) && PlayNext(GameType.Season);

    private bool PlayTournament() => PlayNext(GameType.Tournament)
        || BeginAnew(Core.SelectedTournamentTeamIDKey, Database.Teams!.Nations, NewCompetition.BeginTournament) && PlayNext(GameType.Tournament);

    /// <summary>With another team.</summary>
    private static bool BeginAnew(string key, TeamDefinition[] teams, Action<int> begin)
    {
        int team = Random.Pick(teams).ID;
        GameData.SetInt(key, team);
        begin(team);
        return true;
    }

    private bool PlayCup(CupProgress cup)
    {
        if (cup.TrophyIsOpenNotClaimed) cup.ClaimTrophy();
        if (cup.MyTeam <= 0 || cup.TrophyIsClaimed)
        {
            int team = Random.Pick([.. cup.Rules.Groups.Groups.SelectMany(g => g.Teams)]);
            GameData.SetInt(cup.Rules.TeamKey, team);
            foreach (CupProgressNode choice in cup.Save!.Items.Where(n => cup.Rules.Level(n.LevelId)?.LevelType == CupNodeType.Interactive))
                cup.CompleteNode(choice.LevelId);
            cup.ChooseTeam(team);
        }
        if (cup.IsQualified) return PlayNext(cup.Rules.Type);
        // What is open, and then whatever has the fewest stars.
        if (cup.Save!.Items.Where(n => n.Open && cup.Rules.Level(n.LevelId)?.LevelType == CupNodeType.NormalMode)
            .MinBy(n => n.Completed ? n.NumStars : 0) is not { } next) return false;
        Info.ResetGame();
        Info.SetCupGame(cup.Rules.Type, next.LevelId, 0, 0);
        PlayLevel(next.LevelId);
        return true;
    }

    private bool PlayNext(GameType competition)
    {
        if (Competitions.Next(competition) is not { } next) return false;
        next.Prepare();
        PlayMatch();
        return true;
    }

    private void PlayLevel(int id)
    {
        const int oneStar = BaseChallengeDefinition.Rank0BaseReward, most = 3;
        int stars = Math.Clamp((int)(his.Levels.Stars + Random.Value), 1, most);
        LevelResults.Record(Random.Range(0, 100) < his.Levels.Succeed, stars * oneStar);
        Today.Meets($"{Info.GameType} {id}");
        Spend(his.Levels.Seconds);
    }

    // ---------------------------------------------------------------- a match

    /// <summary>The one that is set up.</summary>
    private void PlayMatch()
    {
        ICompetition competition = Competitions.Of(Info);
        int ease = competition.OpponentsEase ?? Form.OpponentsEase;
        MatchOpening opening = competition.Opening;
        bool isHome = Info.HomeTeamIsPc;
        ((double, double) scores, (double, double) concedes) = Info.GameType == GameType.RealCareer ? his.InClub : his.Goals;
        int my = (isHome ? opening.HomeGoals : opening.AwayGoals) + Goals(Habits.At(ease, scores));
        int their = (isHome ? opening.AwayGoals : opening.HomeGoals) + Goals(Habits.At(ease, concedes));
        bool shootout = isHome ? competition.NeedsWinner(my, their) : competition.NeedsWinner(their, my);
        if (shootout && Random.Value < 0.5f) my++;
        else if (shootout) their++;

        TellDeeds(my);
        MatchResult result = Result(my, their, shootout);
        competition.Record(result);
        if (competition.OpponentsEase == null) Form.Learn(my == their && competition.MustBeWon ? -1 : my - their);
        if (my > 0 && DailyQuestsProgress.GetNodePoolIndex(Info.GameType) is >= 0 and var pool)
            IRewards.Current.UpdateDailyQuest(Core.QuestSingleMatchGoals, my, pool);
        if (result.Won && their == 0) IRewards.Current.UpdateDailyQuest(Core.QuestCleanSheetMatches);
        Today.Matches++;
        if (result.Won) Today.Wins++;
        Spend(Info.GameType == GameType.RealCareer ? Habits.ClubMatch : Habits.Match);
    }

    private static int Goals(double usual)
    {
        int goals = -1;
        for (double left = Math.Exp(-usual), chance = 1; chance > left; goals++) chance *= Random.Value;
        return goals;
    }

    private void TellDeeds(int goals)
    {
        Tell(Deed.Goal, goals);
        Tell(Deed.GoalIn(Info.GameType), goals);
        Tell(Deed.Pass, his.Does.Passes);
        Tell(Deed.Tackle, his.Does.Tackles);
        Tell(Deed.SlideTackle, his.Does.Slides);
        Tell(Deed.Trick, his.Does.Tricks);
        Tell(Deed.ThrowIn, 0.8);
        Tell(Deed.Corner, 0.8);
        if (Info.GameType != GameType.Pratcise) Deed.Metres.Tell(his.Does.Metres);
    }

    private static void Tell(Deed deed, double times)
    {
        for (double left = times + Random.Value; left >= 1; left--) deed.Tell();
    }

    private static MatchResult Result(int my, int their, bool shootout)
    {
        (int home, int away) = Info.HomeTeamIsPc ? (my, their) : (their, my);
        var result = new MatchResult
        {
            Home = Side(Info.HomeTeamId, home),
            Away = Side(Info.AwayTeamId, away),
            UserIsHome = Info.HomeTeamIsPc,
            Shootout = shootout ? (home, away) : null,
            Weather = Random.Range(1, 4),
        };
        foreach (MatchSide side in (MatchSide[])[result.Home, result.Away])
            for (int i = 0; i < side.Goals && side.Players.Count > 0; i++) result.Players.AddGoal(side.Players[^Random.Range(1, 5)].Id, false, 45);
        return result;

        static MatchSide Side(int team, int goals) => new(team, goals, 2, [.. Database.Players!.GetPlayersByTeamId(team).Take(11)
            .Select((p, i) => new PlayedBy(p.PlayerId, i == 0 ? PlayerRolePosition.Goalkeeper : i < 5 ? PlayerRolePosition.Defender
                : i < 8 ? PlayerRolePosition.Midfielder : PlayerRolePosition.Attacker))]);
    }

    // ---------------------------------------------------------------- at home

    /// <summary>Fetches his coins and spends them; and looks whether he has more than before.</summary>
    private void GoHome()
    {
        AchievementProgress awards = Get<AchievementProgress>();
        foreach (AchievementDefinition award in Database.Achievements!.AllAchievements)
            while (awards.ClaimProgress(award) > 0) { }
        foreach (PratciseRewardDefinition reward in DrillBook.Waiting.ToArray()) DrillBook.Claim(reward);
        if (Get<CareerProgress>().LastTrophyIsClaimed) DoQuests();
        if (Get<RealCareerProgress>().Save != null) Get<RealCareerProgress>().ClaimAllSeasonObjectives();
        Buy();
        Today.Look(clock.UtcNow);
    }

    private static void DoQuests()
    {
        DailyQuestsProgress quests = Get<DailyQuestsProgress>();
        if (quests.IsOver) quests.CreateQuests();
        foreach (DailyQuestProgressItem quest in quests.AvailableQuests.ToArray())
        {
            while (quest is { Id: Core.QuestEditPlayers, Completed: false }) IRewards.Current.UpdateDailyQuest(quest.Id, quest.VariableOne, 0);
            quests.Claim(quest);
        }
    }

    private void Buy()
    {
        while (Errands.NextKit is { } kit && CosmeticsProgress.Instance.Buy(kit)) Today.Buys(kit.Name, kit.Price, clock.UtcNow);
        while (Errands.NextForTheClub is { } thing && Get<RealCareerProgress>().BuyCosmetic(thing))
            Today.Buys($"{thing.Type} {thing.ID}", thing.Price, clock.UtcNow);
    }
}
