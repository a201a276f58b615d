/*
 * Holds the saved state of a cup: levels with their stars in one array, matches and the trophy in
 * another. CupProgress fills the arrays, then looks entries up by level id or match slot and
 * changes them in place. Unused places are null; Items and Matches skip them, so a position there
 * can differ from the slot.
 */
using System.Text.Json.Serialization;

namespace Corvane.Dravolin.Progress.Cups;

public enum CupMatchStage { Unknown, Group, PlayOff, Trophy }

/// <summary>A level and its stars.</summary>
public class CupProgressNode : BaseCareerProgressItem
{
    [JsonConstructor]
    internal CupProgressNode() { }
    public CupProgressNode(int levelId) : base(levelId) { }

    /// <summary>
    /// Needs JsonInclude to be saved and loaded, as neither the property nor its setter is public.
    /// </summary>
    [JsonInclude] internal int Stars { get; private set; }
    [JsonIgnore] public override int NumStars => Stars;
    public override void SetStars(int s) => Stars = s;
    /// <summary>
    /// A completed level that isn't open adds nothing to the cup's star total.
    /// </summary>
    [JsonIgnore] public bool IsDone => Open && Completed;
}

/// <summary>A match of the tournament, or its trophy.</summary>
public sealed class CupMatchProgressNode : CupProgressNode
{
    [JsonConstructor]
    internal CupMatchProgressNode() { }
    public CupMatchProgressNode(int levelId, CupMatchStage stage, int enemyTeamId) : base(levelId) => (Stage, EnemyTeamId) = (stage, enemyTeamId);

    [JsonInclude] public CupMatchStage Stage { get; private set; }
    /// <summary>0 while unknown.</summary>
    [JsonInclude] public int EnemyTeamId { get; private set; }
    /// <summary>Score of the last attempt.</summary>
    [JsonInclude] public int MyScore { get; private set; }
    [JsonInclude] public int TheirScore { get; private set; }
    [JsonInclude] public bool WasShootout { get; private set; }

    public void SetEnemy(int e) => EnemyTeamId = e;

    /// <summary>
    /// Replaces the last attempt and leaves Completed alone: after 1:2 PlayerLostMatch finds this
    /// match, after a replay won 2:0 it no longer does.
    /// </summary>
    public void SetScore(int myScore, int theirScore, bool wasShootout) =>
        (MyScore, TheirScore, WasShootout, WasPlayed) = (myScore, theirScore, wasShootout, true);
}

public sealed class CupProgressSave : IKitRecord
{
    /// <summary>
    /// Sized by LadderSlots: LoC puts 8 levels into 10 places, so the last two stay null.
    /// </summary>
    [JsonInclude, JsonPropertyName("nodes")] internal CupProgressNode?[] Ladder { get; set; } = [];
    [JsonInclude] internal CupMatchProgressNode?[] MatchNodes { get; set; } = [];
    public int Version { get; set; }
    public KitType KitType { get; set; }
    public int AlternativeKitId { get; set; }

    [JsonIgnore] public IEnumerable<CupProgressNode> Items => Ladder.OfType<CupProgressNode>();
    [JsonIgnore] public IEnumerable<CupMatchProgressNode> Matches => MatchNodes.OfType<CupMatchProgressNode>();
    /// <summary>
    /// Counts empty places too: 10 for LoC, where Items yields 8.
    /// </summary>
    public int NumItems => Ladder.Length;
    [JsonIgnore] public CupMatchProgressNode? FirstMatch => GetMatch(0);
    public CupMatchProgressNode? GetMatch(int index) => index >= 0 && index < MatchNodes.Length ? MatchNodes[index] : null;

    /// <summary>Finds a level or a match.</summary>
    public CupProgressNode? GetItem(int id) => Items.FirstOrDefault(n => n.LevelId == id) ?? Matches.FirstOrDefault(n => n.LevelId == id);
    /// <summary>
    /// Gives -1 for an unknown id, which GetMatch turns into null.
    /// </summary>
    public int GetMatchIndex(int id) => Array.FindIndex(MatchNodes, n => n?.LevelId == id);
}
