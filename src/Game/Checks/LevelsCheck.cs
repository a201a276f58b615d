using Corvane.Dravolin.Levels;
using Corvane.Dravolin.Practice;
using Corvane.Dravolin.Practice.Props;
using static Corvane.Dravolin.Checks.ContentCheck;

namespace Corvane.Dravolin.Checks;

/// <summary>Each level's file is held against what its rules need.</summary>
internal sealed class LevelsCheck(ContentCheck check) : CheckPart(check)
{
    public void CheckLevels()
    {
        string[] names = FilesOf("Levels");
        foreach (string name in names) CheckLevel(name);
        if (names.Length == 0 || Data.Pratcises is not { } levels) return;
        Entries list = In("Databases/careerPratcises", "pratcises");
        UniqueIds(list, "practice", levels.Pratcises, p => p.Id);
        HashSet<string?>? pictures = Recipes("Posters/levels.json")?.EnumerateArray().Select(p => p.GetProperty("name").GetString()).ToHashSet();
        for (int i = 0; i < levels.Pratcises.Length; i++)
        {
            if (levels.Pratcises[i] is { Data: { Length: > 0 } file, Id: var id } && !names.Contains(file))
                list.Wrong(i, $"practice {id}", $"there is no file Levels/{file}.json{Nearest(file, names)}");
            if (levels.Pratcises[i] is { Image: { Length: > 0 } image } && pictures?.Contains(image) == false)
                list.Wrong(i, $"practice {levels.Pratcises[i].Id}", $"there is no picture '{image}' in Posters/levels.json");
        }
    }

    private void CheckLevel(string name)
    {
        string path = "Levels/" + name;
        if (Files.Read(path, LevelJson.Default.LevelLayout) is not { } level) return;
        if (LevelScripts.Find(level.Script) is not { } script)
        {
            Complain("script", $"there are no rules '{level.Script}'{Nearest(level.Script, LevelScripts.All.Keys)}");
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

        void Complain(string entry, string text) => Problems.Add(new Engine.Content.ContentProblem(path + ".json", 1, entry, text));
    }
}
