/*
 * Ties a side's identity to its AI component. Awake looks up the AI and hands it this team; Setup
 * then stores id, side and half and has the AI set up its regions, so Awake must come first or
 * that step is silently skipped.
 */
using Corvane.Engine.Scenes;

namespace Corvane.Dravolin.Pitch;

/// <summary>One side on the pitch: its squad, the half it defends, its kit and its thinking.</summary>
public partial class Team : Component
{
    public TeamGeneration Generation { get; init; } = TeamGeneration.Second;
    public AITeamFormation? AiFormation { get; set; }
    /// <summary>The user's side.</summary>
    public bool IsPlayerControlled { get; private set; }
    public void SetIsPlayerControlled(bool pc) => IsPlayerControlled = pc;

    public int ID { get; private set; }
    public TeamSide TeamSide { get; set; }
    public FieldSide FieldSide { get; set; }
    public TeamAIBase? TeamAI { get; private set; }

    public bool IsPlaying { get; private set; }
    public bool IsCreatingPlayers { get; private set; }

    protected override void Awake()
    {
        TeamAI = Get<TeamAIBase>();
        TeamAI?.Setup(this);
    }

    public void Setup(int teamId, TeamSide side, FieldSide fieldSide)
    {
        (ID, TeamSide, FieldSide) = (teamId, side, fieldSide);
        // Comes after the assignment, so the AI sees the new half.
        TeamAI?.SetupRegions();
    }

    // ---------------------------------------------------------------- equality: home is home, whichever object speaks for it

    public static bool operator ==(Team? a, Team? b) => ReferenceEquals(a, b) || (a is not null && b is not null && a.TeamSide == b.TeamSide);
    public static bool operator !=(Team? a, Team? b) => !(a == b);
    public bool Equals(Team? other) => other is not null && this == other;
    public override bool Equals(object? other) => Equals(other as Team);
    /// <summary>
    /// Uses only TeamSide, as equality does: 391 for Home, 392 for Away. Changing TeamSide while
    /// the team is a dictionary key loses the entry.
    /// </summary>
    public override int GetHashCode() => 391 + (int)TeamSide;
}
