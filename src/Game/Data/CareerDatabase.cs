using System.Text.Json.Serialization;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Data;

public enum CareerNodeType { Unknown, Info, Interactive, Pratcise, Reward, Special }

public enum BasicsPracticeType { Unknown, Movement, Pass, Shoot, Kick, Defend, Trick, Special }

/// <summary>One node of the career's map and the nodes that must be won before it opens.</summary>
public sealed class CareerDefinition : BaseCareerDefinition
{
    public const string CareerTitleLocFormat = "career_{0}_title", CareerDescLocFormat = "career_{0}_short",
        CareerLongDescLocFormat = "career_{0}_long", CareerLongDescSwipeLocFormat = "career_{0}_long_swipe",
        CareerLabelLocFormat = "career_{0}_label";

    /// <summary>This node tells again what the first one told.</summary>
    private const int RepeatOfFirst = 7;

    [JsonRequired] public CareerNodeType Type { get; init; }
    public BasicsPracticeType PratciseType { get; init; }
    /// <summary>Keys of its own texts; empty: those made of its id.</summary>
    public string Label { get; set; } = "";
    public string Description { get; set; } = "";
    /// <summary>The map moves on to this node when this one is won.</summary>
    public int NextNodeId { get; init; }
    [JsonInclude, JsonPropertyName("previousNodes")] internal int[] Previous { get; set; } = [];

    /// <summary>It waits for a trophy of another competition as well, best for this one; 0: for none.</summary>
    public int TrophyId { get; init; }

    [JsonIgnore] public IEnumerable<int> PreviousNodes => Previous;
    [JsonIgnore] public bool IsUsed => NextNodeId > 0 || Array.Exists(Previous, id => id > 0);

    [JsonIgnore]
    public string LocalizedLabel =>
        IsLocalized ? Loc.Get(Label.Length > 0 ? Label : Key(CareerLabelLocFormat), LocalizedTitle) : Label.ToUpperInvariant();
    [JsonIgnore] public override string LocalizedTitle => Own(Title, CareerTitleLocFormat, "title");
    [JsonIgnore] public string LocalizedDescription => Own(Description, CareerDescLocFormat, "desc");
    [JsonIgnore] public override string LocalizedLongDescription => IsLocalized ? Text(Key(CareerLongDescLocFormat), "desclong") : "";

    [JsonIgnore]
    public override string LocalizedLongDescriptionSwipe => IsLocalized ? SwipeText(Key(CareerLongDescSwipeLocFormat)) : "";

    private string Key(string format) => string.Format(format, Id == RepeatOfFirst ? 1 : Id);
    private string Own(string own, string format, string part) =>
        IsLocalized ? Text(own.Length > 0 ? own : Key(format), part) : own.ToUpperInvariant();
}

/// <summary>The nodes in the order in which they open.</summary>
public sealed class CareerDatabase : BaseLevelDatabase<CareerDefinition>
{
    public CareerDefinition? GetCareerByPratcise(int pratciseId) =>
        pratciseId <= 0 ? null : Array.Find(Levels, l => l.PratciseId == pratciseId);

    /// <summary>All of the family, won or not.</summary>
    public IEnumerable<CareerDefinition> AllPratcisesOfTypeComplete(BasicsPracticeType type) => Levels.Where(l => l.PratciseType == type);
}
