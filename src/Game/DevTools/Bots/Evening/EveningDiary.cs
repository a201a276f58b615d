/*
 * Samples the running game once per call of Watch and turns what it sees into console lines and a
 * final JSON report. Watch updates the clock, closes the old place through Turn when the place has
 * changed, then lets Book count a new result and Count follow coins and progress. EveningPlayer
 * calls Watch at the start of its Update, so Note and Lost are stamped with that frame's time.
 * WriteInto comes last: it closes the open place and writes the totals.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Corvane.Dravolin.Match;
using Corvane.Dravolin.Menu;
using Corvane.Dravolin.Practice;

namespace Corvane.Dravolin.DevTools.Bots.Evening;

/// <summary>
/// The log of an evening: one line for each place, with its start, duration and results, and at the end how much of the time was spent on the ball.
/// </summary>
public sealed class EveningDiary
{
    /// <summary>
    /// Seconds on the unscaled clock. longestIdleAt is when the longest stretch without the ball
    /// ended, whereas longestInVainAt below is when its stretch began.
    /// </summary>
    private double since, now, played, playedHere, idle, longestIdle, longestIdleAt;
    /// <summary>When something last grew, and the longest time without progress.</summary>
    private double gained, longestInVain, longestInVainAt, counted;
    private int stars, levelsWon, levelsLost, matchesWon, matchesDrawn, matchesLost;
    /// <summary>Finished seasons of the club career.</summary>
    private int seasons;
    /// <summary>Coins earned in each half hour, and the last balance.</summary>
    private readonly List<int> earned = [0];
    /// <summary>
    /// Null until the first Count, so the starting balance is neither earned nor spent.
    /// </summary>
    private int? purse, belongings;
    private int spent;
    /// <summary>
    /// isBooked keeps a result that stays on screen for many frames from being counted again.
    /// </summary>
    private bool isBooked, isSeasonOver;
    private string outcome = "";

    public string Place { get; private set; } = "start";
    /// <summary>Number of finished levels and matches.</summary>
    public int Games => levelsWon + levelsLost + matchesWon + matchesDrawn + matchesLost;
    /// <summary>Number of places so far.</summary>
    public int Turns { get; private set; }
    private int TimesLost { get; set; }

    public void Watch(World world)
    {
        double before = now;
        // Must be set before Turn, which uses it as the end of the old place and the start of the
        // new one.
        now = world.Time.UnscaledNow;
        string place = PlaceNow(world);
        // An empty place is skipped, so loading time still belongs to the place he came from.
        if (place != Place && place.Length > 0) Turn(place);
        if (IsPlaying())
        {
            (played, playedHere, idle) = (played + now - before, playedHere + now - before, 0);
        }
        else if ((idle += now - before) > longestIdle) (longestIdle, longestIdleAt) = (idle, now);
        Book();
        bool isOver = ProgressManager.Instance.Get<RealCareerSchedule>().SeasonEnded();
        // Counts only the step from running to over, since SeasonEnded can stay true for many
        // frames.
        if (isOver && !isSeasonOver) seasons++;
        isSeasonOver = isOver;
        Count(Currency.Instance.Coins);
    }

    /// <summary>
    /// Works on the net change since the last call: from 100 to 130 coins earns 30, then down to 90
    /// spends 40.
    /// </summary>
    private void Count(int coins)
    {
        // At 4000 s the index is 2, so the list grows to three entries. Half hours without income
        // stay in it as 0.
        const double halfAnHour = 1800;
        while (earned.Count <= (int)(now / halfAnHour)) earned.Add(0);
        earned[^1] += Math.Max(0, coins - (purse ?? coins));
        spent += Math.Max(0, (purse ?? coins) - coins);
        // Has to be compared before purse is overwritten. With a null purse it is false.
        bool isRicher = coins > purse;
        purse = coins;
        // Belongings goes through a lot of progress data, so without new coins it is summed at
        // most once a second.
        if (!isRicher && now - counted < 1) return;
        counted = now;
        int had = belongings ?? 0;
        belongings = Belongings();
        // Compares with the last sum, not the highest: after 50 and 45, a 47 counts as progress.
        if (isRicher || belongings > had) gained = now;
        else if (now - gained > longestInVain) (longestInVain, longestInVainAt) = (now - gained, gained);
    }

    /// <summary>Everything that the player sees growing, except coins.</summary>
    internal static int Belongings()
    {
        // The sum mixes unlike units and means nothing by itself; Count only checks whether it has
        // risen.
        CareerProgress career = ProgressManager.Instance.Get<CareerProgress>();
        int trophies = Database.Trophies!.Trophies.Count(t => career.IsTrophyClaimed(t.ID));
        int onTheWay = CupRules.All.Sum(cup => cup.Progress.TotalStars + (cup.Progress.Save?.Matches.Count(m => m.IsDone) ?? 0));
        int quests = ProgressManager.Instance.Get<DailyQuestsProgress>().AvailableQuests.Count(q => q.Completed);
        return Leveling.Instance.CurrentXp + trophies + onTheWay + quests + CosmeticsProgress.Instance.GetUnlockedKits().Count()
            + Errands.BoughtForTheClub + ProgressManager.Instance.Get<AchievementProgress>().FinishedStages;
    }

    private static string PlaceNow(World world)
    {
        // A level or match is tested before the menu, so it wins if both are ready.
        if (PratciseGame.Instance is { IsReady: true } level) return $"level {level.Title}";
        if (Game.Instance is { IsReady: true } game) return $"match {NameOf(GameInfo.Instance.HomeTeamId)} - {NameOf(GameInfo.Instance.AwayTeamId)}";
        if (MainMenu.Instance is { IsReady: true } menu) return menu.Current == null ? "hub" : $"menu {menu.Current.GetType().Name}";
        return world.Scenes.Loaded.Any(s => s.Name == "splash") ? "title" : ""; // loading screens don't count
    }

    private static string? NameOf(int team) => Database.Teams?.GetTeamById(team)?.ShortName;

    /// <summary>
    /// A shootout counts as time on the ball even without IsPlaying and while waiting for a tap.
    /// </summary>
    private static bool IsPlaying() =>
        PratciseGame.Instance is { IsReady: true, IsPlaying: true, WaitForTap: false, Screens.ResultUi.IsHidden: true }
        || Game.Instance is { IsReady: true, IsPenaltyShootout: true, IsOver: false }
        || Game.Instance is { IsReady: true, IsPlaying: true, IsWaitingForTap: false, IsOver: false };

    /// <summary>
    /// The line carries the time when the place began but is written when it ends, so it comes
    /// after the notes made there.
    /// </summary>
    private void Turn(string place)
    {
        Turns++;
        Write(since, $"{Place,-44} {now - since,5:0} s, {playedHere,4:0} with the ball  {outcome}");
        (Place, since, playedHere, outcome, isBooked) = (place, now, 0, "", false);
    }

    private void Book()
    {
        if (PratciseGame.Instance is { IsReady: true } level)
        {
            // Trying the level again in the same place clears the result, so the next one counts
            // too. Outcomes then add up, as in " lost won **".
            if (level.Result == LevelResult.None) isBooked = false;
            else if (!isBooked)
            {
                isBooked = true;
                bool won = level.Result == LevelResult.Success;
                if (won) levelsWon++; else levelsLost++;
                stars += level.Stars;
                outcome += won ? $" won {new string('*', level.Stars)}" : " lost";
            }
        }
        else if (Game.Instance is { IsReady: true, IsOver: true } game && !isBooked)
        {
            isBooked = true;
            // Positive if the player won. A 1:3 with HomeTeamIsPc false gives (1 - 3) * -1 = 2, a
            // win, though the log still shows home goals first.
            int difference = (game.Score.Final.Home - game.Score.Final.Away) * (GameInfo.Instance.HomeTeamIsPc ? 1 : -1);
            if (difference > 0) matchesWon++; else if (difference < 0) matchesLost++; else matchesDrawn++;
            outcome += $" {game.Score.Final.Home}:{game.Score.Final.Away}";
        }
    }

    public void Note(string what) => Write(now, $"   ({what})");

    public void Lost(string why)
    {
        TimesLost++;
        Write(now, $"   LOST in {Place}: {why}");
    }

    /// <summary>
    /// Splits seconds into minutes and seconds, so 3725 becomes 62:05. Coins and level are those at
    /// the time of writing, not at the given time.
    /// </summary>
    private static void Write(double at, string what) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
        $"{(int)at / 60,3}:{(int)at % 60:00}  {what}  | {Currency.Instance.Coins} coins, level {Leveling.Instance.CurrentLevel}"));

    public void WriteInto(JsonObject report)
    {
        // Without this the last place would get no line. It also adds to Turns and changes Place,
        // so call WriteInto only once, at the end.
        Turn("end");
        (report["minutesPlayed"], report["minutesElsewhere"]) = (Math.Round(played / 60, 1), Math.Round((now - played) / 60, 1));
        (report["longestWithoutBall"], report["longestWithoutBallAt"]) = (Math.Round(longestIdle), Math.Round(longestIdleAt));
        (report["stars"], report["levelsWon"], report["levelsLost"]) = (stars, levelsWon, levelsLost);
        report["matches"] = new JsonArray(matchesWon, matchesDrawn, matchesLost);
        // Both keys are left out if the club career has no save.
        if (ProgressManager.Instance.Get<RealCareerProgress>().Save is { } club) (report["seasons"], report["league"]) = (seasons, club.MyLeagueId);
        (report["coinsEarned"], report["coinsEachHalfHour"]) = (earned.Sum(), new JsonArray([.. earned.Select(coins => (JsonNode)coins)]));
        report["coinsSpent"] = spent;
        (report["longestInVain"], report["longestInVainAt"]) = (Math.Round(longestInVain), Math.Round(longestInVainAt));
        var quests = ProgressManager.Instance.Get<DailyQuestsProgress>();
        report["quests"] = new JsonArray([.. quests.AvailableQuests.Select(q =>
            (JsonNode)$"{q.Id}: {q.CurrentProgress}/{q.MaxProgress}{(q.IsClaimed ? " claimed" : "")}")]);
        report["questSteps"] = quests.AllRewards.Count(step => step.IsClaimed);
        var awards = ProgressManager.Instance.Get<AchievementProgress>();
        report["awardStages"] = Database.Achievements!.AllAchievements.Sum(awards.StageOf);
        var career = ProgressManager.Instance.Get<CareerProgress>();
        report["trophies"] = Database.Trophies!.Trophies.Count(t => career.IsTrophyClaimed(t.ID));
        report["bought"] = new JsonArray([.. CosmeticsProgress.Instance.GetUnlockedKits().Select(kit => (JsonNode)kit.Name)]);
        report["boughtForClub"] = Errands.BoughtForTheClub;
        (report["coins"], report["experience"], report["timesLost"]) = (Currency.Instance.Coins, Leveling.Instance.CurrentLevel, TimesLost);
    }
}
