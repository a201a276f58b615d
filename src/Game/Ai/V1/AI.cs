namespace Corvane.Dravolin.Ai.V1;

/// <summary>What a role of the first generation considers.</summary>
public sealed record AISettings
{
    /// <summary>Cells ahead (or behind him, in defence) are worth something by themselves.</summary>
    public bool UseMovementBoundaryRegions { get; init; } = true;
    public bool UseGoalRegions { get; init; } = true;
    /// <summary>What the goal is worth to a carrier right in front of it.</summary>
    public int GoalWeight { get; init; } = 150;
}

public sealed record AIPositionSetting(PlayerRolePosition Position, PlayerRoleSide Side, AISettings Settings);

/// <summary>How often and how far the first generation thinks. Both teams share these settings.</summary>
public sealed record AI
{
    /// <summary>Frames for each player's turn.</summary>
    public int UpdateFrameTimeout { get; init; } = 1;
    /// <summary>A player far from the ball only thinks in every second turn.</summary>
    public bool UseSkipUpdateBall { get; init; }
    /// <summary>Nobody this close to the ball, in cells, skips his turn.</summary>
    public int SkipUpdateBallDistance { get; init; } = 7;
    /// <summary>How many of the best cells each player chooses from; at least 3.</summary>
    public int NumBestRegions { get; init; } = 3;
    public AISettings DefaultSettings { get; init; } = new();
    public AIPositionSetting[] Settings { get; init; } = [];

    public AISettings GetSettingsForPosition(PlayerRole role) =>
        Array.Find(Settings, s => s.Position == role.Position && s.Side == role.Side)?.Settings ?? DefaultSettings;
}
