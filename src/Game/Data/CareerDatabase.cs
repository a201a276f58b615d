using System.Text.Json.Serialization;
using Corvane.Dravolin.Translations;

namespace Corvane.Dravolin.Data;

public enum CareerNodeType { Unknown, Info, Interactive, Pratcise, Reward, Special }

public enum BasicsPracticeType { Unknown, Movement, Pass, Shoot, Kick, Defend, Trick, Special }

/// <summary>A node of the career map, and the nodes that must be won to open it.</summary>
public sealed class CareerDefinition : BaseCareerDefinition
{
    public const string CareerTitleLocFormat = "career_{0}_title", CareerDescLocFormat = "career_{0}_short",
        CareerLongDescLocFormat = "career_{0}_long", CareerLongDescSwipeLocFormat = "career_{0}_long_swipe",
        CareerLabelLocFormat = "career_{0}_label";

    /// <summary>This node repeats the text of the first one.</summary>
    private const int RepeatOfFirst = 7;

    [JsonRequired] public CareerNodeType Type { get; init; }
    public BasicsPracticeType PratciseType { get; init; }
    /// <summary>Prefix of its text keys. If empty, they are made from its id.</summary>
    public string Label { get; set; } = "";
    public string Description { get; set; } = "";
    /// <summary>The node that the map moves to when this one is won.</summary>
    public int NextNodeId { get; init; }
    [JsonInclude, JsonPropertyName("previousNodes")] internal int[] Previous { get; set; } = [];

    /// <summary>To open, this node also needs a trophy from another competition, preferably this one. 0: none.</summary>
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

/// <summary>All nodes, in the order in which they open.</summary>
public sealed class CareerDatabase : BaseLevelDatabase<CareerDefinition>
{
    public CareerDefinition? GetCareerByPratcise(int pratciseId) =>
        pratciseId <= 0 ? null : Array.Find(Levels, l => l.PratciseId == pratciseId);

    /// <summary>All nodes of this type, won or not.</summary>
    public IEnumerable<CareerDefinition> AllPratcisesOfTypeComplete(BasicsPracticeType type) => Levels.Where(l => l.PratciseType == type);
}
