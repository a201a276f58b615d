using System.Text.Json.Serialization;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Data;

/// <summary>A level of the daily challenges.</summary>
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

/// <summary>A match with a special rule, unlocked by winning a cycle of daily challenges.</summary>
public sealed class DailyChallengeSpecialDefinition : BaseCareerDefinition
{
    public const string SpecialChallengeTitleLocFormat = "specialchallenge_{0}_title",
        SpecialChallengeLongDescLocFormat = "specialchallenge_{0}_long";

    /// <summary>The career node that stores that it is unlocked permanently.</summary>
    [JsonPropertyName("uniqueID"), JsonRequired] public int UniqueID { get; init; }
    [JsonRequired] public int MatchId { get; init; }
    /// <summary>The division whose cycles offer it.</summary>
    [JsonRequired] public int Division { get; init; }
    [JsonRequired] public SpecialMode ModeType { get; init; }
    /// <summary>The reward for winning it.</summary>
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

    /// <summary>Possible opponents in special matches.</summary>
    [JsonInclude, JsonRequired] internal int[] SpecialRivals { get; set; } = [];

    [JsonIgnore] public int SpecialSize => Specials.Length;
    [JsonIgnore] public IEnumerable<DailyChallengeSpecialDefinition> AllSpecialModes => Specials;

    public DailyChallengeDefinition? GetChallengeByPratcise(int pratciseId) =>
        pratciseId <= 0 ? null : Array.Find(Levels, l => l.PratciseId == pratciseId);

    public DailyChallengeSpecialDefinition? GetSpecialModeById(int id) => Array.Find(Specials, s => s.Id == id);
    public DailyChallengeSpecialDefinition? GetSpecialModeByType(SpecialMode modeType) => Array.Find(Specials, s => s.ModeType == modeType);

    /// <param name="division">-1 for all.</param>
    public IEnumerable<DailyChallengeSpecialDefinition> SpecialModesByDivision(int division) =>
        Specials.Where(s => division == -1 || s.Division == division);

    public DailyChallengeSpecialDefinition? SpecialModeByDivision(int division) => SpecialModesByDivision(division).FirstOrDefault();
}
