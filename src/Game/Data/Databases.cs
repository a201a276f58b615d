using System.Reflection;
using System.Text.Json.Serialization.Metadata;
using Corvane.Engine.Content;

namespace Corvane.Dravolin.Data;

/// <summary>All fixed data of a content folder. Each file is read when it is first needed. A file that can't be read gives null.</summary>
public sealed class Databases(ContentReader files)
{
    private readonly HashSet<string> unreadable = [];
    /// <summary>How levels are scored, by the ids of their practices.</summary>
    private readonly Dictionary<int, LevelTrial> trials = [];

    public TeamDatabase? Teams => field ?? Read(ref field, "teams_v3");
    public PlayerDatabase? Players => field ?? Read(ref field, "players_v2");
    public NationalityDatabase? Nationalities => field ?? Read(ref field, "nationalities");
    public TrophyDatabase? Trophies => field ?? Read(ref field, "trophies");
    public AchievementDatabase? Achievements => field ?? Read(ref field, "achievements");
    public RealCareerDatabase? RealCareerCosmetics => field ?? Read(ref field, "realCareerCosmetics", AddShop);
    public ShopDatabase? Shop => field ?? Read(ref field, "shopDatabase");
    public DailyQuestsDatabase? DailyQuests => field ?? Read(ref field, "dailyQuestsDatabase");
    public LadderNameDatabase? LadderNames => field ?? Read(ref field, "ladderNames");
    public LevelingSettings? Leveling => field ?? Read(ref field, "leveling");
    public StadiumDatabase? Stadiums => field ?? Read(ref field, "stadiums");
    public FaceDatabase? Faces => field ?? Read(ref field, "faces");

    public CareerDatabase? Career => field ?? Read(ref field, "career");
    public DailyChallengeDatabase? DailyChallenges => field ?? Read(ref field, "dailyChallenges", all => AddTrials(all.AllLevels));
    public PratciseDatabase? Pratcises => field ?? Read(ref field, "careerPratcises", ReadTrials);
    public CupDatabase? Copa => field ?? Read(ref field, "copaLevels2020", all => AddTrials(all.AllLevels));
    public CupDatabase? Euro => field ?? Read(ref field, "euroLevels", all => AddTrials(all.AllLevels));
    public CupDatabase? LoC => field ?? Read(ref field, "LocLevels", all => AddTrials(all.AllLevels));
    public CupDatabase? Qatar => field ?? Read(ref field, "qatarLevels", all => AddTrials(all.AllLevels));

    public DefaultTeamGroups? CopaGroups => field ?? Read(ref field, "copaTeams2020");
    public DefaultTeamGroups? LoCGroups => field ?? Read(ref field, "locTeams2022");
    public DefaultTeamGroups? EuroGroups => field ?? Read(ref field, "euroTeams2020");
    public DefaultTeamGroups? QatarGroups => field ?? Read(ref field, "qatarTeams2022");
    public DefaultTeamGroups? RealCareerGroups => field ?? Read(ref field, "realCareerTeams");
    public RealCareerSeasonObjectivesDatabase? SeasonObjectives => field ?? Read(ref field, "seasonObjectivesDatabase");

    /// <summary>Reads everything that nobody has needed yet.</summary>
    public void ReadAll()
    {
        foreach (PropertyInfo database in typeof(Databases).GetProperties()) database.GetValue(this);
    }

    /// <summary>Somebody else may be reading at the same time. Then this waits.</summary>
    /// <param name="complete">Adds what stands in other files.</param>
    private T? Read<T>(ref T? known, string name, Action<T>? complete = null) where T : class
    {
        lock (unreadable)
        {
            if (known != null || unreadable.Contains(name)) return known;
            T? read = files.Read("Databases/" + name, (JsonTypeInfo<T>)GameJson.Default.GetTypeInfo(typeof(T))!);
            if (read == null) unreadable.Add(name);
            else complete?.Invoke(read);
            return known = read;
        }
    }

    private void AddShop(RealCareerDatabase club)
    {
        if (Shop is { } shop) club.Add(shop);
    }

    private void ReadTrials(PratciseDatabase practices)
    {
        foreach (PratciseDefinition practice in practices.GetPratcises())
            if (practice.Data.Length > 0 && LevelTrial.Read(files.Folder, practice.Data) is { } trial)
            {
                trials[practice.Id] = trial;
                if (!trial.IsRanked) (practice.NumObjectives, practice.NumAttempts) = (trial.Objectives, trial.Attempts);
            }
    }

    private void AddTrials(IEnumerable<BaseChallengeDefinition> levels)
    {
        _ = Pratcises; // reads the trials
        foreach (BaseChallengeDefinition level in levels)
            if (level is { Type: LevelChallengeType.Unknown } && trials.TryGetValue(level.PratciseId, out LevelTrial? trial)) level.Take(trial);
    }
}
