using System.Text.Json.Serialization;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Data;

/// <summary>A practice level, or with a <see cref="MatchId"/> a match that begins in the middle.</summary>
public sealed class PratciseDefinition : BaseDatabaseDefinition
{
    public int CategoryId { get; init; }
    public int MatchId { get; init; }
    public string? Logo { get; init; }
    public string? Image { get; init; }
    public int NumObjectives { get; init; } = 3;
    public int NumAttempts { get; init; } = 10;
    /// <summary>The level's file in Levels; none for a match.</summary>
    public string? Data { get; init; }

    [JsonIgnore] public string Title => Text("title");
    [JsonIgnore] public string Description => Text("desc");
    [JsonIgnore] public string DescriptionLong => Database.Career?.GetCareerByPratcise(Id)?.LocalizedLongDescription ?? Text("desclong");
    [JsonIgnore] public string DescriptionLongSwipe => Database.Career?.GetCareerByPratcise(Id)?.LocalizedLongDescriptionSwipe ?? Text("desclong_swipe");

    private string Text(string what) => Loc.Get($"pratcise_{Id}_{what}", Loc.NotTranslated);
}

/// <summary>How a match of a level begins.</summary>
public sealed class PratciseMatchDefinition
{
    [JsonRequired] public int Id { get; init; }
    /// <summary>Minute of the match; from 120 on a shoot-out.</summary>
    public int StartTime { get; init; }
    public int GameTimeMult { get; init; }
    public int HomeScore { get; init; }
    public int AwayScore { get; init; }
    public int HomeTeam { get; init; }
    public int AwayTeam { get; init; }
    /// <summary>The opponent of whoever plays with <see cref="AwayTeam"/> himself.</summary>
    public int AwayTeamAlt { get; init; }
}

public sealed class PratciseDatabase
{
    [JsonInclude, JsonPropertyName("pratcises"), JsonRequired] internal PratciseDefinition[] All { get; init; } = [];
    [JsonInclude, JsonPropertyName("pratciseMatches"), JsonRequired] internal PratciseMatchDefinition[] Matches { get; init; } = [];

    public PratciseDefinition[] GetPratcises() => All;
    public PratciseDefinition? GetPratciseById(int id) => Array.Find(All, p => p.Id == id);
    public PratciseMatchDefinition? GetPratciseMatchById(int id) => Array.Find(Matches, m => m.Id == id);
    public IEnumerable<PratciseDefinition> GetPratcisesByCategory(int categoryId) => All.Where(p => p.CategoryId == categoryId);
    public int GetPratcisesCountInCategory(int categoryId) => GetPratcisesByCategory(categoryId).Count();
    public int GetNumberOfPratcises() => All.Length;
}
