using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using static Corvane.Dravolin.Checks.ContentCheck;

namespace Corvane.Dravolin.Checks;

/// <summary>Checks that each level's file contains what its rules need.</summary>
internal sealed class LevelsCheck(ContentCheck check) : CheckPart(check)
{
    public void CheckLevels()
    {
        string[] names = FilesOf("Levels");
        foreach (string name in names) CheckLevel(name);
        // With no level files at all, each file name in the database would be reported as missing,
        // so the comparison is left out.
        if (names.Length == 0 || Data.Pratcises is not { } levels) return;
        Entries list = In("Databases/careerPratcises", "pratcises");
        UniqueIds(list, "practice", levels.Pratcises, p => p.Id);
        // A missing picture list becomes an empty array, which turns the picture test below off.
        string[] pictures = [.. Recipes("Posters/levels.json")?.EnumerateArray().Select(p => p.GetProperty("name").GetString()!) ?? []];
        for (int i = 0; i < levels.Pratcises.Length; i++)
        {
            string who = $"practice {levels.Pratcises[i].Id}", file = levels.Pratcises[i].Data, image = levels.Pratcises[i].Image;
            if (file.Length > 0 && !names.Contains(file)) list.Wrong(i, who, $"there is no file Levels/{file}.json{Instead(file, names)}");
            if (image.Length > 0 && pictures.Length > 0 && !pictures.Contains(image))
                list.Wrong(i, who, $"there is no picture '{image}' in Posters/levels.json{Instead(image, pictures)}");
        }
        CheckRewards(levels);
    }

    /// <summary>Each row of drills in the menu must end with a reward.</summary>
    private void CheckRewards(PratciseDatabase levels)
    {
        // The total runs on from row to row: rows of 4 and 3 drills need rewards at positions 4
        // and 7. GroupBy keeps the order in which categories first appear, and that order pairs
        // the rows with the entries of Rewards, so moving drills or rewards in the file can change
        // the pairs.
        IEnumerable<PratciseDefinition> drills = levels.Pratcises.Where(p => p.Drill != BasicsPracticeType.Unknown);
        int row = 0, last = 0;
        foreach (IGrouping<int, PratciseDefinition> drillsOfRow in drills.GroupBy(d => d.CategoryId))
        {
            last += drillsOfRow.Count();
            if (levels.Rewards.ElementAtOrDefault(row) is { } reward && reward.Position != last)
                In("Databases/careerPratcises", "pratciseRewards")
                    .Wrong(row, $"reward {reward.Id}", $"its row ends with drill number {last}: set position to {last}");
            row++;
        }
    }

    private void CheckLevel(string name)
    {
        string path = "Levels/" + name;
        if (Files.Read(path, LevelJson.Default.LevelLayout) is not { } level) return;
        // What a level must contain is asked of its script, so without one the remaining checks
        // are skipped.
        if (LevelScripts.Find(level.Script) is not { } script)
        {
            string cure = Instead(level.Script, LevelScripts.All.Keys);
            if (cure.Length == 0) cure = ": take those of another level, or name your class in DrillScripts, CareerScripts or DailyScripts";
            Complain("script", $"there are no rules '{level.Script}'{cure}");
            return;
        }
        foreach ((string member, string fault) in script.Needs.MissingIn(level)) Complain(member, fault);
        for (int i = 0; i < level.Props.Length; i++)
        {
            LevelProp prop = level.Props[i];
            if (!Toys.Knows(prop.Kind))
                In(path, "props").Wrong(i, prop.Name, $"there is no '{prop.Kind}': choose a cone, dummy-red, box or the like");
            if (prop.Count < 1) In(path, "props").Wrong(i, prop.Name, $"a row of {prop.Count}: count from 1, or take the entry out");
        }
        if (level.Bubble.Length > 0 && !level.Places.Any(p => p.Name == level.Bubble))
            Complain("bubble", $"there is no place '{level.Bubble}': add it or take the bubble out");
        if (level.Trial is { Type: not LevelChallengeType.Unknown, Ranks.Length: not 3 })
            Complain("trial", "ranks are three: for one, two and three stars");
        // The list pattern fits exactly three ranks, so the wrong number of ranks is reported
        // once, above. Ranks of 5, 3 and 1 with 7 attempts are reported, since a player who needs
        // 6 or 7 gets no star. Ranks that do not fall from first to second are not compared.
        if (level.Trial is { Type: LevelChallengeType.Unknown or LevelChallengeType.Attempts, Ranks: [var most, var fewer, _], Attempts: var attempts }
            && most > fewer && most != attempts)
            Complain("trial", $"one star allows {most} attempts, and there are {attempts}: the rest could win nothing, make them the same");

        void Complain(string entry, string text) => Problems.Add(new Engine.Content.ContentProblem(path + ".json", 1, entry, text));
    }
}
