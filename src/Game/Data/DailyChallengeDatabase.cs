using System.Text.Json.Serialization;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Data;

/// <summary>One level of the daily cycles.</summary>
public sealed class DailyChallengeDefinition : BaseChallengeDefinition
{
    public const string ChallengeTitleLocFormat = "challenge_{0}_title", ChallengeLongDescLocFormat = "challenge_{0}_long";

    [JsonIgnore]
    public override string LocalizedTitle => !IsLocalized ? Title.ToUpperInvariant()
        : Text(Title.Length > 0 ? Title : string.Format(ChallengeTitleLocFormat, Id), "title");

    [JsonIgnore]
    public override string LocalizedLongDescription => !IsLocalized ? "" : Text(string.Format(ChallengeLongDescLocFormat, Id), "desclong");

    [JsonIgnore]
    public override string LocalizedLongDescriptionSwipe =>
        IsLocalized ? SwipeText(string.Format(ChallengeLongDescLocFormat, Id) + "_swipe") : "";
}

/// <summary>A match with a special rule, the prize of a cycle won.</summary>
public sealed class DailyChallengeSpecialDefinition : BaseCareerDefinition
{
    public const string SpecialChallengeTitleLocFormat = "specialchallenge_{0}_title",
        SpecialChallengeLongDescLocFormat = "specialchallenge_{0}_long";

    /// <summary>The career node that remembers that it is unlocked for good.</summary>
    [JsonPropertyName("uniqueID"), JsonRequired] public int UniqueID { get; init; }
    [JsonRequired] public int MatchId { get; init; }
    /// <summary>The cycles of this division offer it.</summary>
    [JsonRequired] public int Division { get; init; }
    [JsonRequired] public SpecialMode ModeType { get; init; }
    /// <summary>For winning it.</summary>
    [JsonRequired] public int AchievementId { get; init; }

    [JsonIgnore]
    public override string LocalizedTitle => !IsLocalized ? Title.ToUpperInvariant()
        : Loc.Get(Title.Length > 0 ? Title : string.Format(SpecialChallengeTitleLocFormat, Id));

    [JsonIgnore]
    public override string LocalizedLongDescription => !IsLocalized ? "" : Loc.Get(string.Format(SpecialChallengeLongDescLocFormat, Id));
}

public sealed class DailyChallengeDatabase : BaseLevelDatabase<DailyChallengeDefinition>
{
    [JsonInclude, JsonPropertyName("specialModes"), JsonRequired] internal DailyChallengeSpecialDefinition[] Specials { get; set; } = [];

    /// <summary>Teams that may be the opponent of a special match.</summary>
    [JsonInclude, JsonRequired] internal int[] SpecialRivals { get; set; } = [];

    [JsonIgnore] public int SpecialSize => Specials.Length;
    [JsonIgnore] public IEnumerable<DailyChallengeSpecialDefinition> AllSpecialModes => Specials;

    public DailyChallengeDefinition? GetChallengeByPratcise(int pratciseId) =>
        pratciseId <= 0 ? null : Array.Find(Levels, l => l.PratciseId == pratciseId);

    public DailyChallengeSpecialDefinition? GetSpecialModeById(int id) => Array.Find(Specials, s => s.Id == id);
    public DailyChallengeSpecialDefinition? GetSpecialModeByType(SpecialMode modeType) => Array.Find(Specials, s => s.ModeType == modeType);

    /// <param name="division">-1: all.</param>
    public IEnumerable<DailyChallengeSpecialDefinition> SpecialModesByDivision(int division) =>
        Specials.Where(s => division == -1 || s.Division == division);

    public DailyChallengeSpecialDefinition? SpecialModeByDivision(int division) => SpecialModesByDivision(division).FirstOrDefault();
}
