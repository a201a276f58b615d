using System.Text.Json.Serialization;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Data;

/// <summary>A level as competitions refer to it, by id. <see cref="Data"/> names the file with its course and rules.</summary>
public sealed class PratciseDefinition : BaseDatabaseDefinition
{
    /// <summary>Difficulty: 0 and 1 are easy, 2 is medium, 3 is hard. Drills of one category share a row.</summary>
    public int CategoryId { get; init; }
    /// <summary>The skill that it trains. Levels with a value here are the menu's drills.</summary>
    public BasicsPracticeType Drill { get; init; }
    /// <summary>Above 0, this isn't a level but a match that the user joins at a given minute and score.</summary>
    public int MatchId { get; init; }
    /// <summary>Names of an icon and a picture.</summary>
    public string Logo { get; set; } = "";
    public string Image { get; set; } = "";
    public int NumObjectives { get; set; } = 3;
    public int NumAttempts { get; set; } = 10;
    /// <summary>Name of a file in content/Levels.</summary>
    public string Data { get; set; } = "";

    /// <summary>Played in the practice scene. Otherwise it is a match.</summary>
    [JsonIgnore] public bool IsLevel => MatchId < 1 && Data.Length > 0;
    [JsonIgnore] public string Title => Text("title");
    [JsonIgnore] public string Description => Text("desc");
    /// <summary>Taken from the career node, if there is one.</summary>
    [JsonIgnore] public string DescriptionLong => Said(Node?.LocalizedLongDescription) ?? Text("desclong");
    /// <summary>Instructions for swiping. If there are none, the usual ones.</summary>
    [JsonIgnore]
    public string DescriptionLongSwipe => Said(Node?.LocalizedLongDescriptionSwipe) ?? Loc.Get($"pratcise_{Id}_desclong_swipe", DescriptionLong);

    private static string? Said(string? text) => text is "" or Loc.NotTranslated ? null : text;
    private CareerDefinition? Node => Database.Career?.GetCareerByPratcise(Id);
    private string Text(string part) => Loc.Get($"pratcise_{Id}_{part}");
}

/// <summary>A match that the user joins in progress.</summary>
public sealed class PratciseMatchDefinition
{
    [JsonRequired] public int Id { get; init; }
    /// <summary>Minute at which play begins. Screens hide it above 89.</summary>
    public int StartTime { get; init; }
    public int GameTimeMult { get; init; }
    public int HomeScore { get; init; }
    public int AwayScore { get; init; }
    public int HomeTeam { get; init; }
    public int AwayTeam { get; init; }
    /// <summary>Replaces the usual opponent if that is the user's own team.</summary>
    public int AwayTeamAlt { get; init; }
}

public sealed class PratciseRewardDefinition
{
    [JsonRequired] public int Id { get; init; }
    /// <summary>Paid after this many finished drills.</summary>
    public int Position { get; init; }
    public int Coins { get; init; }
    public string LogoLocked { get; set; } = "";
    public string LogoUnlocked { get; set; } = "";
    public string LogoDone { get; set; } = "";
    public string Image { get; set; } = "";

    /// <summary>A reward may have its own text.</summary>
    [JsonIgnore] public string Title => Loc.Get($"pratcise_reward_{Id}_title", Loc.Get("pratcise_reward_title"));
    [JsonIgnore] public string Description => Loc.Get($"pratcise_reward_{Id}_desc", Loc.Get("pratcise_reward_desc"));
    [JsonIgnore] public string DescriptionLong => Loc.Get($"pratcise_reward_{Id}_desclong", Description);
}

/// <summary>All levels, from Databases/careerPratcises.</summary>
public sealed class PratciseDatabase
{
    [JsonInclude, JsonPropertyName("pratcises"), JsonRequired] internal PratciseDefinition[] Pratcises { get; set; } = [];
    [JsonInclude, JsonPropertyName("pratciseMatches")] internal PratciseMatchDefinition[] Matches { get; set; } = [];
    [JsonInclude, JsonPropertyName("pratciseRewards")] internal PratciseRewardDefinition[] Rewards { get; set; } = [];

    public PratciseDefinition[] GetPratcises() => Pratcises;
    public PratciseRewardDefinition[] GetPratciseRewards() => Rewards;
    public int GetNumberOfPratcises() => Pratcises.Length;
    public PratciseDefinition? GetPratciseById(int id) => Array.Find(Pratcises, p => p.Id == id);
    public PratciseMatchDefinition? GetPratciseMatchById(int id) => Array.Find(Matches, m => m.Id == id);
    public IEnumerable<PratciseDefinition> GetPratcisesByCategory(int categoryId) => Pratcises.Where(p => p.CategoryId == categoryId);
    public int GetPratcisesCountInCategory(int categoryId) => Pratcises.Count(p => p.CategoryId == categoryId);
}
