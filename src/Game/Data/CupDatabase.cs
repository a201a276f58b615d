using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Data;

/// <summary>What a cup's level is: a level with stars, the choice of a team, the gate to the tournament, or part of it.</summary>
public enum CupNodeType { Unknown, NormalMode, Interactive, QualifyFinal, GroupMatch, PlayoffMatch, Trophy }

/// <summary>The level from which another borrows its texts.</summary>
public enum LevelSourceType { None, Basics, DailyChallenge }

/// <summary>A level or match of a cup.</summary>
public sealed class CupDefinition : BaseChallengeDefinition
{
    [JsonRequired] public CupNodeType LevelType { get; init; }
    /// <summary>How a match begins.</summary>
    public int MatchId { get; init; }
    /// <summary>Winning that one opens this one; 0: the cup itself opens it.</summary>
    public int PreviousNode { get; init; }
    public LevelSourceType SourceType { get; init; }
    public int SourceId { get; init; }

    /// <summary>"euro" reads its texts under "euro_1_title"; without a word they come from the level it borrows from, or the practice.</summary>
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

    /// <summary>Of a level that borrows from no other competition.</summary>
    private string? OfPractice(string part) => IsLocalized && PratciseId > 0 ? Text("", part) : null;

    private string Key(string what) => $"{TextKey}_{Id + TextShift}_{what}";
}

/// <summary>The levels of one cup: its ladder, its matches and its trophy.</summary>
public sealed class CupDatabase : BaseLevelDatabase<CupDefinition>, IJsonOnDeserialized
{
    /// <summary>First word of its text keys.</summary>
    [JsonInclude] internal string Texts { get; set; } = "";
    /// <summary>Its texts may count from another number than its levels.</summary>
    [JsonInclude] internal int TextShift { get; init; }

    public CupDefinition? GetChallengeByPratcise(int pratciseId) =>
        pratciseId <= 0 ? null : Array.Find(Levels, l => l.PratciseId == pratciseId);

    void IJsonOnDeserialized.OnDeserialized()
    {
        foreach (CupDefinition level in Levels) (level.TextKey, level.TextShift) = (Texts, TextShift);
    }
}
