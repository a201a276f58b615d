/*
 * Lets a simulated player spend two hours per evening on the modes that the game offers him.
 * PlayEvening picks a quest or the next wish, Play sends it to the method for that mode, and
 * GoHome collects and spends after each game. Time passes only through Spend, which moves the
 * platform's clock, so every loop over the evening depends on it. What happens is noted in Today,
 * which must exist before anything is played.
 */
using Corvane.Dravolin.DevTools.Bots.Evening;
using Corvane.Dravolin.Menu;

namespace Corvane.Dravolin.DevTools.Year;

/// <summary>
/// Plays a year of evenings in seconds: results are drawn at random from the player's <see cref="Habits"/>, everything else follows the game's own
/// rules. Shows when the game gets dull.
/// </summary>
internal sealed class YearPlayer(Habits his, HeadlessPlatform clock)
{
    private const double Evening = 2 * 3600, Look = 15;

    /// <summary>
    /// Ids of the quests picked this evening, so that one he can't finish isn't chosen again until
    /// the next.
    /// </summary>
    private readonly HashSet<int> tried = [];
    /// <summary>
    /// Runs on from evening to evening, so the wishes continue where they stopped instead of
    /// starting anew each day.
    /// </summary>
    private int turn;

    private static RandomSource Random => World.Current.Random;
    private static GameInfo Info => GameInfo.Instance;
    private static T Get<T>() where T : IGameModeProgressNoKit, new() => ProgressManager.Instance.Get<T>();

    public Day Today { get; private set; } = null!;

    /// <param name="met">What he has seen on earlier days.</param>
    public Day PlayEvening(HashSet<string> met)
    {
        Today = new Day(met, clock.UtcNow);
        DateTime end = clock.UtcNow.AddSeconds(Evening);
        tried.Clear();
        // The predicate below changes tried as it searches: it marks the first quest that wasn't
        // in the set and returns it. When none is left, quest is null and the wish comes from the
        // usual rotation.
        while (clock.UtcNow < end)
        {
            (DailyQuestProgressItem? quest, EveningPlayer.Wish wish) = Errands.Quests().FirstOrDefault(q => tried.Add(q.Quest.Id));
            if (quest == null) wish = EveningPlayer.WishAt(turn++, Get<CareerProgress>().IsFinished);
            // Paid even if nothing can be played. Without it the clock could stand still and the
            // evening would never end.
            Spend(Look);
            // A quest is left as soon as it is completed. The time is checked before each game, so
            // the last one may run past the end of the evening.
            for (int games = 0; games < wish.Games && clock.UtcNow < end && quest is not { Completed: true } && Play(wish.Mode); games++) GoHome();
        }
        return Today;
    }

    private void Spend(double seconds) => clock.UtcNow = clock.UtcNow.AddSeconds(seconds);

    // ---------------------------------------------------------------- playing

    /// <returns>False if there is nothing to play.</returns>
    private bool Play(GameModeType mode)
    {
        bool isForBeginners = mode is GameModeType.Career_Basics or GameModeType.QuickMatch;
        // Until the last trophy of the career is claimed, only the basics and friendly matches are
        // open to him.
        if (EventNews.Of(mode).IsLocked || !(isForBeginners || Get<CareerProgress>().LastTrophyIsClaimed)) return false;
        Today.Meets($"{mode}");
        // All modes not named here are taken for cups; one without CupRules would fail at the last
        // arm.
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
        // Nodes of the career are a scripted match, a level, or something without play that is
        // completed on the spot and takes no time.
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
        // A cycle that has run out is closed before the search, so that the next challenge comes
        // from the current one. If all open challenges are completed, the mode has nothing to
        // play.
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
        // Noted after a new season may have begun, so a change of league counts as new on the
        // evening when it happens.
        Today.Meets($"league {Get<RealCareerProgress>().Save!.MyLeagueId}");
        return PlayNext(GameType.RealCareer);
    }

    /// <summary>
    /// Goes on with the running season if it has a match left. Otherwise BeginAnew starts one, and
    /// the second PlayNext plays its first match. BeginAnew always returns true, just to fit into
    /// this chain.
    /// </summary>
    private bool PlaySeason() => PlayNext(GameType.Season)
        || BeginAnew(Core.SelectedSeasonTeamIDKey, Database.Teams!.Clubs, NewCompetition.BeginSeason) && PlayNext(GameType.Season);

    private bool PlayTournament() => PlayNext(GameType.Tournament)
        || BeginAnew(Core.SelectedTournamentTeamIDKey, Database.Teams!.Nations, NewCompetition.BeginTournament) && PlayNext(GameType.Tournament);

    /// <summary>Starts again with another team.</summary>
    private static bool BeginAnew(string key, TeamDefinition[] teams, Action<int> begin)
    {
        int team = Random.Pick(teams).ID;
        GameData.SetInt(key, team);
        begin(team);
        return true;
    }

    private bool PlayCup(CupProgress cup)
    {
        // Claimed first, because the next condition then sees a claimed trophy and starts the cup
        // again with another team.
        if (cup.TrophyIsOpenNotClaimed) cup.ClaimTrophy();
        if (cup.MyTeam <= 0 || cup.TrophyIsClaimed)
        {
            int team = Random.Pick([.. cup.Rules.Groups.Groups.SelectMany(g => g.Teams)]);
            GameData.SetInt(cup.Rules.TeamKey, team);
            foreach (CupProgressNode choice in cup.Save!.Items.Where(n => cup.Rules.Level(n.LevelId)?.LevelType == CupNodeType.Interactive))
                cup.CompleteNode(choice.LevelId);
            cup.ChooseTeam(team);
        }
        // Once qualified he plays the cup's matches; until then he plays its levels below.
        if (cup.IsQualified) return PlayNext(cup.Rules.Type);
        // First an open level, then the one with the fewest stars.
        if (cup.Save!.Items.Where(n => n.Open && cup.Rules.Level(n.LevelId)?.LevelType == CupNodeType.NormalMode)
            .MinBy(n => n.Completed ? n.NumStars : 0) is not { } next) return false;
        Info.ResetGame();
        Info.SetCupGame(cup.Rules.Type, next.LevelId, 0, 0);
        PlayLevel(next.LevelId);
        return true;
    }

    /// <summary>Plays the match that is set up in <see cref="GameInfo"/>.</summary>
    private void PlayMatch()
    {
        Today.Matches++;
        if (DrawnMatch.Play(his)) Today.Wins++;
        // A club match costs 315 seconds of the evening, any other 185.
        Spend(Info.GameType == GameType.RealCareer ? Habits.ClubMatch : Habits.Match);
    }

    private bool PlayNext(GameType competition)
    {
        // Prepare has to run before PlayMatch, which draws the match that GameInfo describes.
        if (Competitions.Next(competition) is not { } next) return false;
        next.Prepare();
        PlayMatch();
        return true;
    }

    private void PlayLevel(int id)
    {
        const int oneStar = BaseChallengeDefinition.Rank0BaseReward, most = 3;
        // Adding a random part before cutting off the decimals keeps the average: with 1.6, a draw
        // of 0.3 gives 1 star and 0.5 gives 2. The clamp keeps the result between 1 and 3.
        int stars = Math.Clamp((int)(his.Levels.Stars + Random.Value), 1, most);
        LevelResults.Record(Random.Range(0, 100) < his.Levels.Succeed, stars * oneStar);
        Today.Meets($"{Info.GameType} {id}");
        Spend(his.Levels.Seconds);
    }

    // ---------------------------------------------------------------- at home

    /// <summary>Collects and spends coins, and notes whether anything has grown.</summary>
    private void GoHome()
    {
        // Rewards are claimed before Buy, so their coins can be spent at once. Look comes last,
        // because it compares coins, belongings and purchases with the state after the previous
        // game.
        AchievementProgress awards = Get<AchievementProgress>();
        // An achievement can have several finished stages waiting, so it is claimed until nothing
        // more comes.
        foreach (AchievementDefinition award in Database.Achievements!.AllAchievements)
            while (awards.ClaimProgress(award) > 0) { }
        // Iterates over a copy, so claiming a reward can't disturb the list being walked.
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
        // The quest for editing players can't be met by playing, so it is advanced here until it
        // is complete. Claim is then called for every available quest.
        foreach (DailyQuestProgressItem quest in quests.AvailableQuests.ToArray())
        {
            while (quest is { Id: Core.QuestEditPlayers, Completed: false }) IRewards.Current.UpdateDailyQuest(quest.Id, quest.VariableOne, 0);
            quests.Claim(quest);
        }
    }

    /// <summary>
    /// Each purchase changes what comes next, so both loops ask again every time. They end when
    /// nothing is left or a purchase is refused.
    /// </summary>
    private void Buy()
    {
        while (CosmeticsProgress.Instance.NextKit is { } kit && CosmeticsProgress.Instance.Buy(kit)) Today.Buys(kit.Name, kit.Price, clock.UtcNow);
        while (Errands.NextForTheClub is { } thing && Get<RealCareerProgress>().BuyCosmetic(thing))
            Today.Buys($"{thing.Type} {thing.ID}", thing.Price, clock.UtcNow);
    }
}
