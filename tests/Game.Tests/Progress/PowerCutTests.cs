using Corvane.Dravolin.DevTools;
using Corvane.Engine.Scenes;
using Corvane.Engine.Storage;

namespace Corvane.Dravolin.Tests;

/// <summary>If the game is killed at any moment, it has the old state or the new one: related data is saved together.</summary>
public class PowerCutTests : SavedGame
{
    private const int Club = 4;

    /// <summary>The files written by a change within one frame, in order.</summary>
    private List<(string Name, byte[] Bytes)> WritesOf(Action change)
    {
        List<(string, byte[])> writes = [];
        SafeFile.Written += Note;
        change();
        Assert.True(ProgressManager.Instance.SaveDirty());
        SafeFile.Written -= Note;
        return writes;

        void Note(string path)
        {
            if (Path.GetDirectoryName(path) == Folder) writes.Add((Path.GetFileName(path), File.ReadAllBytes(path)));
        }
    }

    /// <summary>Simulates a power cut while file number <paramref name="at"/> is being written, with only a part of it on the disk.</summary>
    private void Kill(Dictionary<string, byte[]> state, List<(string Name, byte[] Bytes)> writes, int at, float share)
    {
        Dictionary<string, byte[]> left = new(state);
        foreach ((string name, byte[] bytes) in writes[..at]) left[name] = bytes;
        if (at < writes.Count) left[writes[at].Name + ".new"] = writes[at].Bytes[..(int)(writes[at].Bytes.Length * share)];
        Put(left);
    }

    /// <summary>
    /// For a purchase, a reward, a won level and a match of the season: all files contain the old state, or all contain the new one.
    /// </summary>
    [Fact]
    public void Killed_at_any_moment_the_game_keeps_the_old_state_or_the_new_one()
    {
        Restart();
        GameData.SetInt(Core.SelectedSeasonTeamIDKey, Club);
        TeamDefinition[] clubs = [.. Database.Teams!.Clubs.Take(10)];
        SeasonProgress table = Get<SeasonProgress>();
        table.Create(10, clubs, Club);
        Get<SeasonSchedule>().Create(10, 1, clubs, Club);
        table.SaveProgress();
        Get<SeasonSchedule>().SaveProgress();
        AchievementProgress Achievements() => Get<AchievementProgress>();
        foreach (AchievementDefinition achievement in Database.Achievements!.AllAchievements) Achievements().AchievementUpdate(achievement.Id, 1e6f);
        Save(1);

        var chance = new Random(5);
        for (int round = 1; round <= 9; round++)
        {
            Restart();
            Dictionary<string, byte[]> state = Files();
            List<(string Name, byte[] Bytes)> writes = WritesOf(() =>
            {
                Assert.True(Achievements().ClaimProgress(Database.Achievements.AllAchievements.First(Achievements().IsClaimable)) > 0);
                Change(round + 1);
                CareerProgress career = Get<CareerProgress>();
                Assert.True(career.CompleteNode(career.Save!.Nodes.First(n => n.Value is { Open: true, Completed: false }).Key));
                Assert.True(Get<SeasonSchedule>().ContinueProgress(round, Club, 2, 1, false));
            });
            Assert.True(writes.Count >= 7);

            for (int kill = 0; kill < 34; kill++)
            {
                Kill(state, writes, chance.Next(writes.Count + 1), chance.NextSingle());
                (int coins, int number, int preference) = Load();
                int done = Get<SeasonSchedule>().Save!.AllGames.Count(g => g.WasPlayed);
                int won = Get<CareerProgress>().Save!.Nodes.Values.Count(n => n.Completed);
                Assert.True(coins == round || coins == round + 1, $"{coins} coins after round {round}");
                int claimed = Database.Achievements.AllAchievements.Sum(Achievements().StageOf);
                Assert.Equal((coins, coins, coins - 1, coins - 1, coins - 1), (number, preference, done, won, claimed));
                Assert.Equal(done, Get<SeasonProgress>().GetTeamById(Club)!.NumMatches);
            }
            foreach ((string name, byte[] bytes) in writes) state[name] = bytes;
            Put(state);
        }
    }

    /// <summary>This concerns a quest, its coins, and the step on the ladder that comes with it. The third quest also finishes a step.</summary>
    [Fact]
    public void Killed_while_a_quest_is_claimed_nothing_is_lost_or_paid_twice()
    {
        Assert.True(ProfileMaker.Prepare(Restart(), "basics-done"));
        static DailyQuestsProgress Quests() => Get<DailyQuestsProgress>();
        foreach (DailyQuestProgressItem quest in Quests().AvailableQuests)
            for (int i = 0; i < 200; i++) Quests().UpdateDailyQuest(quest.Id, quest.VariableOne, quest.VariableTwo, 100);
        Assert.True(ProgressManager.Instance.SaveDirty());

        var chance = new Random(7);
        for (int done = 0; done < 3; done++)
        {
            Restart();
            Dictionary<string, byte[]> state = Files();
            int before = Currency.Instance.Coins, after = 0;
            List<(string Name, byte[] Bytes)> writes = WritesOf(() =>
            {
                Assert.NotNull(Quests().Claim(Quests().AvailableQuests.First(q => q.IsClaimable)));
                after = Currency.Instance.Coins;
            });
            for (int kill = 0; kill < 34; kill++)
            {
                Kill(state, writes, chance.Next(writes.Count + 1), chance.NextSingle());
                Restart();
                int claimed = Quests().AvailableQuests.Count(q => q.IsClaimed);
                Assert.InRange(claimed, done, done + 1);
                Assert.Equal(claimed == done ? before : after, Currency.Instance.Coins);
                Assert.Equal(claimed, Quests().AllRewards.Sum(step => step.CurrentProgress));
            }
            foreach ((string name, byte[] bytes) in writes) state[name] = bytes;
            Put(state);
        }
    }

    /// <summary>Yesterday's unpaid quests, or today's until midnight, but never one day's list with the other's date.</summary>
    [Fact]
    public void Killed_while_new_quests_are_given_he_has_the_old_ones_or_the_new_ones()
    {
        Assert.True(ProfileMaker.Prepare(Restart(), "basics-done"));
        static DailyQuestsProgress Quests() => Get<DailyQuestsProgress>();
        static (string, DateTime) Day() => (string.Join(' ', Quests().AvailableQuests.Select(q => q.Id)), Quests().Save!.Timeout);
        Restart();
        ((HeadlessPlatform)World.Current.Platform).UtcNow += Quests().TimeLeft;
        Dictionary<string, byte[]> state = Files();
        (string, DateTime) before = Day();
        List<(string Name, byte[] Bytes)> writes = WritesOf(Quests().CreateQuests);
        (string, DateTime) after = Day();
        Assert.True(before.Item1 != after.Item1 && before.Item2 < after.Item2);
        for (int kill = 0; kill <= writes.Count; kill++)
        {
            Kill(state, writes, kill, 0.5f);
            Restart();
            Assert.Contains(Day(), ((string, DateTime)[])[before, after]);
        }
    }

    /// <summary>
    /// A round with a hundred clubs and its pay; or the coins for objectives, promotion, empty tables and new fixtures. In ten seasons, the game is
    /// killed ten times in a match and ten times during the change to the next season.
    /// </summary>
    [Fact]
    public void Killed_in_a_round_or_a_change_of_season_the_club_has_the_old_tables_or_the_new_ones()
    {
        Assert.True(ProfileMaker.Prepare(Restart(), "club-running"));
        RealCareerProgress Tables() => Get<RealCareerProgress>();
        RealCareerSchedule Schedule() => Get<RealCareerSchedule>();
        string Seen() => string.Join(' ', (object[])
        [
            Currency.Instance.Coins, Tables().Save!.MyLeagueId, ClubForm.OpponentsEase,
            Schedule().NextGame?.Round ?? 0, Schedule().Save!.Schedulers[0].TotalGamesPlayed,
            .. Tables().Save!.AllTeams.Select(t => $"{t.ClubId}:{t.NumPoints}"),
            .. Tables().AvailableSeasonObjectives.Select(o => $"{o.Id}{o.Claimed}"),
        ]);
        var chance = new Random(7);
        for (int season = 1; season <= 10; season++)
        {
            KillIn(() => Assert.True(Simulator.PlayNext(GameType.RealCareer, 2, 1)));
            while (Simulator.PlayNext(GameType.RealCareer, season % 4, 1)) { }
            Assert.True(ProgressManager.Instance.SaveDirty());
            KillIn(() => ClubCareer.StartNewSeason(Core.RealCareerDefaultTeamID));
            Assert.Equal(1, Schedule().NextGame!.Round);
        }

        void KillIn(Action change)
        {
            Dictionary<string, byte[]> state = Files();
            string before = Seen(), after = "";
            List<(string Name, byte[] Bytes)> writes = WritesOf(() =>
            {
                change();
                after = Seen();
            });
            Assert.NotEqual(before, after);
            for (int kill = 0; kill < 10; kill++)
            {
                int at = kill == 9 ? writes.Count : chance.Next(writes.Count);
                Kill(state, writes, at, chance.NextSingle());
                Restart();
                string found = Seen();
                Assert.True(found == after || found == before && at < writes.Count, $"killed at {at} of {writes.Count}: {found}");
            }
        }
    }

    /// <summary>For a kit from the shop and a crest of the club.</summary>
    [Theory]
    [InlineData(RealCareerCosmeticDefinitionType.PlayerKits), InlineData(RealCareerCosmeticDefinitionType.Logos)]
    public void Killed_while_he_buys_the_player_has_his_coins_or_the_goods(RealCareerCosmeticDefinitionType type)
    {
        Assert.True(ProfileMaker.Prepare(Restart(), "club-running"));
        RealCareerCosmeticDefinition item = Database.RealCareerCosmetics!.AllCosmeticsByType(type).First(i => !i.UseDefault);
        (int, bool) Seen() => (Currency.Instance.Coins, Get<RealCareerProgress>().IsOwned(item));
        int coins = Currency.Instance.Coins;
        Dictionary<string, byte[]> state = Files();
        List<(string Name, byte[] Bytes)> writes = WritesOf(() => Assert.True(Get<RealCareerProgress>().BuyCosmetic(item)));
        var found = new List<(int, bool)>();
        for (int at = 0; at <= writes.Count; at++)
            foreach (float share in (float[])[0, 0.5f, 1])
            {
                Kill(state, writes, at, share);
                Restart();
                found.Add(Seen());
            }
        Assert.Equal([(coins, false), (coins - item.Price, true)], found.Distinct()); // first without the item, then with it, and nothing else
    }

    /// <summary>The game is killed while the disk is still busy with the changes of the last frames.</summary>
    [Fact]
    public void Killed_after_any_frame_the_game_knows_what_it_has_shown()
    {
        World world = Restart();
        Save(1);
        for (int n = 2; n <= 30; n++)
        {
            Change(n);
            world.Step(0.02f);
            if (n % 3 > 0) // the next save starts during this one, and only changes a part
            {
                GameData.SetInt("state", ++n);
                GameData.ApplyChanges();
                world.Step(0.02f);
            }
            Dictionary<string, byte[]> left = Files();
            Assert.True(ProgressManager.Instance.SaveDirty());
            Dictionary<string, byte[]> safe = Files();
            (int, int, int) shown = (Currency.Instance.Coins, Currency.Instance.Coins, n);
            Put(left);
            Assert.Equal(shown, Load());
            Put(new(safe) { ["journal"] = left["journal"] });
            Change(n + 100);
            Assert.True(ProgressManager.Instance.SaveDirty());
            Put(new(Files()) { ["journal"] = left["journal"] }); // a journal that couldn't be deleted
            Assert.Equal((n + 100, n + 100, n + 100), Load());
            Put(safe);
            world = Restart();
        }
    }

    /// <summary>The disk is full at the next start, so not even the journal's changes can be written to their files.</summary>
    [Fact]
    public void Killed_before_the_disk_was_full_the_game_still_knows_what_it_has_shown()
    {
        World world = Restart();
        Save(1);
        Dictionary<string, byte[]> safe = Files();
        Change(2);
        world.Step(0.02f);
        byte[] journal = File.ReadAllBytes(Path.Combine(Folder, "journal"));
        Assert.True(ProgressManager.Instance.SaveDirty());
        Put(new(safe) { ["journal"] = journal });
        string[] full = [.. Files().Keys.Select(name => Path.Combine(Folder, name + ".new"))];
        foreach (string file in full) Directory.CreateDirectory(file); // a folder in the file's place prevents writing
        for (int start = 0; start < 2; start++)
        {
            Assert.Equal((2, 2, 2), Load());
            Assert.False(ProgressManager.Instance.SaveDirty()); // he is told
        }
        Change(3);
        foreach (string file in full) Directory.Delete(file);
        Assert.True(ProgressManager.Instance.SaveDirty());
        Assert.Equal((3, 3, 3), Load());
    }

    /// <summary>Nothing else is saved while he is in the settings, or when he returns to the menu.</summary>
    [Fact]
    public void Killed_after_a_change_of_settings_the_game_knows_them()
    {
        World world = Restart();
        PlayerSettings.SetMusic(false);
        world.Step(0.02f);
        Restart();
        Assert.False(PlayerSettings.Music);
    }
}
