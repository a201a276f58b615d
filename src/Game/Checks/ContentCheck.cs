using System.Text.Json;
using Corvane.Engine.Content;

namespace Corvane.Dravolin.Checks;

/// <summary>Follows every reference in the content and reports all problems: file, line, entry and remedy.</summary>
public sealed class ContentCheck
{
    internal List<ContentProblem> Problems { get; } = [];
    internal ContentReader Files { get; private set; }
    internal Databases Data { get; private set; }

    private ContentCheck(ContentFolder folder)
    {
        Files = new ContentReader(folder, Problems);
        Data = new Databases(Files);
        Data.ReadAll();
    }

    /// <param name="isMade">The folder also contains everything that the build generates.</param>
    public static IReadOnlyList<ContentProblem> Run(ContentFolder folder, bool isMade = false)
    {
        var check = new ContentCheck(folder);
        check.TeamsCheck.CheckNationalities();
        check.TeamsCheck.CheckTeams();
        check.TeamsCheck.CheckPlayers();
        check.CheckFaces();
        check.CompetitionsCheck.CheckGroups();
        check.CompetitionsCheck.CheckTrophies();
        check.CompetitionsCheck.CheckAchievements();
        check.CompetitionsCheck.CheckQuests();
        check.CosmeticsCheck.CheckCosmetics();
        check.CompetitionsCheck.CheckSeasonObjectives();
        check.ProgressCheck.CheckProgress();
        check.CheckFormations();
        check.LevelsCheck.CheckLevels();
        check.TextsCheck.CheckTexts();
        check.MotionCheck.CheckClips();
        if (isMade) check.MotionCheck.CheckMade();
        return check.Problems;
    }

    internal Entries In(string path, string list) => new(this, path, list);

    internal static void Unique<T, TKey>(IReadOnlyList<T> all, Func<T, TKey> key, Action<int, TKey> complain) where TKey : notnull
    {
        HashSet<TKey> seen = [];
        for (int i = 0; i < all.Count; i++)
            if (!seen.Add(key(all[i]))) complain(i, key(all[i]));
    }

    internal static void UniqueIds<T>(Entries list, string kind, IReadOnlyList<T> all, Func<T, int> idOf) =>
        Unique(all, idOf, (i, id) => list.Wrong(i, $"{kind} {id}", $"the id is taken: give it a free one, such as {all.Max(idOf) + 1}"));

    internal static IEnumerable<string> NamesIn(JsonElement table) => table.EnumerateObject().Select(entry => entry.Name);

    /// <summary>Suggests a correction: the most similar name, or all names if there are only a few.</summary>
    internal static string Instead(string wrong, IEnumerable<string> names)
    {
        const int few = 40;
        string[] known = [.. names];
        string? best = known.MinBy(n => Distance(wrong, n));
        if (best != null && Distance(wrong, best) <= 2) return $"; did you mean '{best}'?";
        return known.Length is > 0 and <= few ? $": choose one of {string.Join(", ", known)}" : "";
    }

    private static int Distance(string a, string b)
    {
        int[] row = [.. Enumerable.Range(0, b.Length + 1)];
        for (int i = 1; i <= a.Length; i++)
        {
            int corner = row[0];
            row[0] = i;
            for (int j = 1; j <= b.Length; j++)
                (corner, row[j]) = (row[j], Math.Min(Math.Min(row[j], row[j - 1]) + 1, corner + (a[i - 1] == b[j - 1] ? 0 : 1)));
        }
        return row[^1];
    }

    internal string[] FilesOf(string folder)
    {
        string[] names = Files.Folder.Names(folder, ".json");
        if (names.Length == 0) Problems.Add(new ContentProblem(folder, 1, "", "there is no file in this folder: restore them"));
        return names;
    }

    private void CheckFormations()
    {
        foreach (string path in FilesOf("Formations").Union(["4-3-3", "4-4-2"]).Select(name => "Formations/" + name)) // teams use these two
        {
            if (Files.Read(path, FormationJson.Default.AITeamFormation) is not { } formation) continue;
            TeamPositionType[] places = [.. formation.Positions.Select(p => p.Type)];
            Entries list = In(path, "positions");
            if (places.Length != 11) list.Wrong(0, "positions", $"there are {places.Length} places: make them 11");
            else if (places[0] != TeamPositionType.Goalkeeper || places.Count(p => p == TeamPositionType.Goalkeeper) != 1)
                list.Wrong(0, "positions", "the first place, and no other, is the goalkeeper's: put him there");
            else if (PlayerRole.Squad.Zip(formation.Positions).FirstOrDefault(IsElsewhere) is { First: { } called })
                list.Wrong(0, "positions", $"the man whom squads have as {called} plays elsewhere: order the places as they do");
        }
    }

    private static bool IsElsewhere((PlayerRole Called, TeamFormationPosition Plays) man) =>
        man.Called.Side is PlayerRoleSide.Left or PlayerRoleSide.Right && man.Called.Side != (PlayerRoleSide)man.Plays.Side;

    /// <summary>Reads recipes that only the content builder has types for. Null if they can't be read, which is reported.</summary>
    internal JsonElement? Recipes(string file)
    {
        try
        {
            return Files.Folder.ReadJson(file);
        }
        catch (Exception e) when (e is JsonException or IOException)
        {
            Problems.Add(new ContentProblem(file, (int)((e as JsonException)?.LineNumber ?? 0) + 1, "", e.Message));
            return null;
        }
    }

    private void CheckFaces()
    {
        if (Data.Faces is not { } faces || Recipes("Skins/skins.json") is not { } recipes) return;
        HashSet<string> skins = [.. recipes.EnumerateArray().Select(s => s.GetProperty("name").GetString()!)];
        Entries list = In("Databases/faces", "levels");
        UniqueIds(list, "face", faces.Levels, f => f.Id);
        for (int i = 0; i < faces.Levels.Length; i++)
            foreach (string skin in faces.Levels[i].Skins)
                if (!skins.Contains(skin))
                    list.Wrong(i, $"face {faces.Levels[i].Id}", $"there is no skin '{skin}' in Skins/skins.json{Instead(skin, skins)}");
        foreach (string skin in (string[])[faces.HomeSkin, faces.AwaySkin])
            if (!skins.Contains(skin)) list.Wrong(0, "default skins", $"there is no skin '{skin}' in Skins/skins.json{Instead(skin, skins)}");
    }

    // ---------------------------------------------------------------- what it consists of

    internal TeamsCheck TeamsCheck => field ??= new(this);
    internal TextsCheck TextsCheck => field ??= new(this);
    internal ProgressCheck ProgressCheck => field ??= new(this);
    internal LevelsCheck LevelsCheck => field ??= new(this);
    internal CosmeticsCheck CosmeticsCheck => field ??= new(this);
    internal MotionCheck MotionCheck => field ??= new(this);
    internal CompetitionsCheck CompetitionsCheck => field ??= new(this);
}
