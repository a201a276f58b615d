using System.Text.Json.Serialization;
using Type = Corvane.Dravolin.Data.RealCareerCosmeticDefinitionType;

namespace Corvane.Dravolin.Progress.Club;

public sealed partial class RealCareerProgressSave
{
    [JsonInclude] internal Dictionary<int, RealCareerCosmeticSimple> UnlockedLogos { get; private set; } = [];
    [JsonInclude] internal Dictionary<int, RealCareerCosmeticSimple> UnlockedBalls { get; private set; } = [];
    [JsonInclude] internal Dictionary<int, RealCareerCosmeticSimple> UnlockedGoalieKits { get; private set; } = [];

    public int UsedLogoId { get; set; } = 1;
    public int UsedBallId { get; set; } = 1;
    public int UsedPlayerKitHomeId { get; set; } = 1;
    public int UsedPlayerKitAwayId { get; set; } = 2;
    public int UsedGoalieKitId { get; set; } = 1;

    private Dictionary<int, RealCareerCosmeticSimple>? UnlockedOf(Type type) => type switch
    {
        Type.Logos => UnlockedLogos, Type.Balls => UnlockedBalls, Type.GoalieKits => UnlockedGoalieKits, _ => null,
    };

    public void AddCosmetic(int id, Type type) => UnlockedOf(type)?.TryAdd(id, new RealCareerCosmeticSimple(id, type));
    public bool IsCosmeticUnlocked(int id, Type type) => UnlockedOf(type)?.ContainsKey(id) == true;

    public int GetUsedCosmeticIdByType(Type type, bool home) => type switch
    {
        Type.Logos => UsedLogoId,
        Type.Balls => UsedBallId,
        Type.PlayerKits => home ? UsedPlayerKitHomeId : UsedPlayerKitAwayId,
        Type.GoalieKits => UsedGoalieKitId,
        _ => 1,
    };

    public void SetUsedCosmeticIdByType(int id, Type type, bool home)
    {
        if (type == Type.Logos) UsedLogoId = id;
        else if (type == Type.Balls) UsedBallId = id;
        else if (type == Type.GoalieKits) UsedGoalieKitId = id;
        else if (type == Type.PlayerKits && home) UsedPlayerKitHomeId = id;
        else if (type == Type.PlayerKits) UsedPlayerKitAwayId = id;
    }
}
