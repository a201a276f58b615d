namespace Corvane.Dravolin.Ai.V1;

/// <summary>What a role of the first generation thinks of.</summary>
public sealed record AISettings
{
    /// <summary>The way ahead, or back in defence, is worth something by itself.</summary>
    public bool UseMovementBoundaryRegions { get; init; } = true;
    public bool UseGoalRegions { get; init; } = true;
    /// <summary>What the goal is worth to a carrier right in front of it.</summary>
    public int GoalWeight { get; init; } = 150;
}

public sealed record AIPositionSetting(PlayerRolePosition Position, PlayerRoleSide Side, AISettings Settings);

/// <summary>How often and how far the first generation thinks; one for both teams.</summary>
public sealed record AI
{
    /// <summary>Frames for each player's turn.</summary>
    public int UpdateFrameTimeout { get; init; } = 1;
    /// <summary>A player far from the ball thinks only at every second turn.</summary>
    public bool UseSkipUpdateBall { get; init; }
    /// <summary>Cells to the ball within which nobody misses his turn.</summary>
    public int SkipUpdateBallDistance { get; init; } = 7;
    /// <summary>Cells that each keeps to choose from; at least 3.</summary>
    public int NumBestRegions { get; init; } = 3;
    public AISettings DefaultSettings { get; init; } = new();
    public AIPositionSetting[] Settings { get; init; } = [];

    public AISettings GetSettingsForPosition(PlayerRole role) =>
        Array.Find(Settings, s => s.Position == role.Position && s.Side == role.Side)?.Settings ?? DefaultSettings;
}
