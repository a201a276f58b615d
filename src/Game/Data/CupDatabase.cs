using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Data;

/// <summary>What a cup's node is: a level with stars, the choice of a team, the qualification for the tournament, or a part of it.</summary>
public enum CupNodeType { Unknown, NormalMode, Interactive, QualifyFinal, GroupMatch, PlayoffMatch, Trophy }

/// <summary>Where a level borrows its texts from.</summary>
public enum LevelSourceType { None, Basics, DailyChallenge }

/// <summary>A level or match of a cup.</summary>
public sealed class CupDefinition : BaseChallengeDefinition
{
    [JsonRequired] public CupNodeType LevelType { get; init; }
    /// <summary>The match's starting minute and score.</summary>
    public int MatchId { get; init; }
    /// <summary>The node that must be won to open this one. 0: opened by the cup itself.</summary>
    public int PreviousNode { get; init; }
    public LevelSourceType SourceType { get; init; }
    public int SourceId { get; init; }

    /// <summary>
    /// Prefix of its text keys: "euro" for "euro_1_title". If empty, the texts come from the level that it borrows from, or from the practice level.
    /// </summary>
    internal string TextKey { get; set; } = "";
    internal int TextShift { get; set; }

    private BaseCareerDefinition? Source => !IsLocalized ? null : SourceType switch
    {
        LevelSourceType.Basics => Database.Career?.GetLevelDataById(SourceId),
        LevelSourceType.DailyChallenge => Database.DailyChallenges?.GetLevelDataById(SourceId),
        _ => null,
    };

    [JsonIgnore]
    public override string LocalizedTitle =>
        TextKey.Length == 0 ? Source?.LocalizedTitle ?? OfPractice("title") ?? Title
        : IsLocalized ? Text(Title.Length > 0 ? Title : Key("title"), "title") : Title.ToUpperInvariant();

    [JsonIgnore]
    public override string LocalizedLongDescription =>
        TextKey.Length == 0 ? Source?.LocalizedLongDescription ?? OfPractice("desclong") ?? "" : IsLocalized ? Text(Key("long"), "desclong") : "";

    [JsonIgnore]
    public override string LocalizedLongDescriptionSwipe =>
        TextKey.Length == 0 ? Source?.LocalizedLongDescriptionSwipe ?? LocalizedLongDescription
        : IsLocalized ? SwipeText(Key("long_swipe")) : "";

    /// <summary>The practice level's text, unless the texts are borrowed from another competition.</summary>
    private string? OfPractice(string part) => IsLocalized && PratciseId > 0 ? Text("", part) : null;

    private string Key(string what) => $"{TextKey}_{Id + TextShift}_{what}";
}

/// <summary>All nodes of one cup: levels, matches and the trophy.</summary>
public sealed class CupDatabase : BaseLevelDatabase<CupDefinition>, IJsonOnDeserialized
{
    /// <summary>Prefix of its text keys.</summary>
    [JsonInclude] internal string Texts { get; set; } = "";
    /// <summary>Offset between the numbers of levels and of their texts.</summary>
    [JsonInclude] internal int TextShift { get; init; }

    public CupDefinition? GetChallengeByPratcise(int pratciseId) =>
        pratciseId <= 0 ? null : Array.Find(Levels, l => l.PratciseId == pratciseId);

    void IJsonOnDeserialized.OnDeserialized()
    {
        foreach (CupDefinition level in Levels) (level.TextKey, level.TextShift) = (Texts, TextShift);
    }
}
