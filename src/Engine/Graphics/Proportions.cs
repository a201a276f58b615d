namespace Corvane.Engine.Graphics;

/// <summary>A build: the height in world units, the others as factors. One mesh serves every build, the bones stretch it.</summary>
public sealed record Proportions
{
    /// <summary>The height in which bodies are sculpted.</summary>
    public const float ModelHeight = 1.80f;

    public float Height { get; init; } = ModelHeight;
    public float Muscle { get; init; } = 1;
    public float Shoulders { get; init; } = 1;
    public float Legs { get; init; } = 1;
    public float HeadSize { get; init; } = 1;
}
