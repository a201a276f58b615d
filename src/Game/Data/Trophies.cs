using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Data;

public sealed class TrophyDefinition
{
    [JsonPropertyName("id"), JsonRequired] public int ID { get; init; }
    /// <summary>The career node, cup level or division that it belongs to, counted from the first of its mode.</summary>
    [JsonRequired] public int CareerId { get; init; }
    public int AchievementId { get; init; }
    public GameType Type { get; set; } = GameType.Pratcise;
    /// <summary>Text key of its name.</summary>
    [JsonRequired] public string Title { get; init; } = "";
    /// <summary>Name of its model.</summary>
    [JsonRequired] public string Mesh { get; init; } = "";
    /// <summary>Name of the model that stands next to the pitch before a final. Without one, there is no ceremony.</summary>
    public string? MatchTemplate { get; init; }
    public float RewardScreenYOffset { get; init; }
    public float RewardScreenScaleMod { get; set; } = 1;
    public Vector3 TrophyHolderLocalPos { get; init; }
    /// <summary>Doesn't count in the trophy room.</summary>
    public bool Hidden { get; init; }
}

public sealed class TrophyDatabase
{
    public const int
        DivisionStartId = 1100, CopaTrophyCareerStartId = 1200, LoCTrophyCareerStartId = 1300, EuroTrophyCareerStartId = 1400,
        QatarTrophyCareerStartId = 1500, RealCareerTrophyCareerStartId = 1600;

    [JsonInclude, JsonRequired] internal TrophyDefinition[] Trophies { get; init; } = [];

    [JsonIgnore] public int Size => Trophies.Count(t => !t.Hidden);
    [JsonIgnore] public IEnumerable<TrophyDefinition> AllTrophies => Trophies;

    public TrophyDefinition? GetTrophyByType(GameType t) => Array.Find(Trophies, x => x.Type == t);
    public TrophyDefinition? GetTrophyById(int id) => Array.Find(Trophies, x => x.ID == id);
    public TrophyDefinition? GetTrophyByChallengeDivision(int division) => Array.Find(Trophies, x => x.CareerId == division + DivisionStartId);

    /// <param name="career">The node, level or league, counted from 1.</param>
    public TrophyDefinition? GetTrophyByCareerId(int career, GameType t) => Array.Find(Trophies, x => x.Type == t && x.CareerId == career + Base(t));

    private static int Base(GameType t) => t switch
    {
        GameType.Copa => CopaTrophyCareerStartId,
        GameType.LoC => LoCTrophyCareerStartId,
        GameType.Euro => EuroTrophyCareerStartId,
        GameType.Qatar => QatarTrophyCareerStartId,
        GameType.RealCareer => RealCareerTrophyCareerStartId,
        _ => 0,
    };
}
